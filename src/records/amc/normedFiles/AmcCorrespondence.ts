import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { AbsNormedFile } from "./AbsNormedFile.js";
import { matchesCode, requireText, wildcard } from "./storedCodes.js";

/** A line of the table of correspondences: the AMC number behind a mutual number, for an AMO organisation. */
export class AmcCorrespondence extends AbsNormedFile {
  AmcCode: string | null = "";
  AmcDesignation: string | null = "";
  private _mutnum: string | null = "";
  private _amoCode: string | null = "";

  get Mutnum(): string | null {
    return this._mutnum;
  }

  set Mutnum(value: string | null) {
    this._mutnum = requireText(value);
  }

  get AmoCode(): string | null {
    return this._amoCode;
  }

  set AmoCode(value: string | null) {
    this._amoCode = requireText(value);
  }

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), AmcDesignation: new CtorMappingInfoObject(String) };
  }

  /** With a wildcard in either code, the two make one pattern. */
  isLikeMutnumAndAmoCode(mutnum: string, amoCode: string): boolean {
    const codes = (this.Mutnum ?? "") + (this.AmoCode ?? "");
    if (codes.includes(wildcard)) return matchesCode(codes, mutnum + amoCode);
    return mutnum === this.Mutnum && amoCode === this.AmoCode;
  }

  getFormatedMutnum(): string {
    return this.formatAmoCode(this.Mutnum);
  }

  getFormatedAmoCode(): string {
    return this.formatAmoCode(this.AmoCode);
  }
}
