import { CategoryCode } from "../../../codes/people/professionals/CategoryCode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { toProperCase } from "../../../foundation/texts/casing.js";
import type { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { type InputProblem, toValidationResult } from "../../core/InputProblem.js";
import { AbsNormedFile } from "./AbsNormedFile.js";
import { singleManagementConventionType } from "./AmcHelper.js";
import { checkIdentity } from "./rowChecks.js";
import { matchesCode, requireText } from "./storedCodes.js";

export const AbsAmcGroupingConventionProperties = {
  AMC_CODE: "AmcCode",
  AMC_DESIGNATION: "AmcDesignation",
  CONVENTION_TYPE: "ConventionType",
  CONVENTION_DESIGNATION: "ConventionDesignation",
  SIGNATORY_CODE: "SignatoryCode",
  SIGNATORY_NAME: "SignatoryName",
  SECONDARY_END_POINT: "SecondaryEndPoint",
} as const;

const categoryTexts: Partial<Record<CategoryCode, string>> = {
  [CategoryCode.Infirmier]: "IF",
  [CategoryCode.Etablissement]: "CS",
  [CategoryCode.MasseurKine]: "MK",
  [CategoryCode.Orthophoniste_Orthoptiste]: "OO",
};

/** What conventions and groupings share: who signed, for which professionals, and under which criteria. */
export abstract class AbsAmcGroupingConvention extends AbsNormedFile {
  CategoryCode: CategoryCode | null = CategoryCode.None;
  SpecialityCode: SpecialityCode | null = SpecialityCode.None;
  AmcDesignation: string | null = "";
  /** "RO" for single management; any other, or none, is separate management. */
  ConventionType: string | null = "";
  ConventionDesignation: string | null = "";
  SignatoryCode: string | null = "";
  SignatoryName: string | null = "";
  private _amcCode: string | null = "";
  private _secondaryEndPoint: string | null = "";

  /** The insurer's AMC, RNM or SIRET number. */
  get AmcCode(): string | null {
    return this._amcCode;
  }

  set AmcCode(value: string | null) {
    this._amcCode = requireText(value);
  }

  /** In single management the code of the AMO organisation, else up to three characters. It may hold wildcards. */
  get SecondaryEndPoint(): string | null {
    return this._secondaryEndPoint;
  }

  set SecondaryEndPoint(value: string | null) {
    this._secondaryEndPoint = requireText(value);
  }

  override ctorMappings(received: object): CtorMappings {
    const text = new CtorMappingInfoObject(String);
    return { ...super.ctorMappings(received), AmcDesignation: text, ConventionDesignation: text, SignatoryName: text };
  }

  override isRO(): boolean {
    return this.ConventionType === singleManagementConventionType;
  }

  isSingleManagement(): boolean {
    return this.isRO();
  }

  isSeparateManagement(): boolean {
    return !this.isRO();
  }

  /** Whether the row meets an access criterion of a beneficiary. An empty half of the criterion asks for nothing. */
  isLikeCriterion(conventionType: string, secondaryEndPoint: string): boolean {
    if (conventionType && conventionType !== this.ConventionType) return false;
    return !secondaryEndPoint || matchesCode(this.SecondaryEndPoint ?? "", secondaryEndPoint);
  }

  /** Reports the first problem. The checks that passed before it have brought their codes to the stored form. */
  validateInputs(onValidated: (result: ModelInputsValidationResult) => void): void {
    onValidated(toValidationResult(checkIdentity(this) ?? this._checkOwnInputs()));
  }

  protected abstract _checkOwnInputs(): InputProblem | null;

  getAmcText(): string {
    return `${this.AmcCode ?? ""} ${toProperCase(this.AmcDesignation)}`;
  }

  getSignatoryText(): string {
    return `${this.SignatoryCode ?? ""} ${toProperCase(this.SignatoryName)}`;
  }

  getCategoryText(): string {
    const category = this.CategoryCode ?? CategoryCode.None;
    return categoryTexts[category] ?? String(category);
  }

  formatedSecondaryEndPoint(): string {
    return this.isRO() ? this.formatAmoCode(this.SecondaryEndPoint) : (this.SecondaryEndPoint ?? "");
  }

  getTypeAndSecondaryEndPoint(): string {
    const endPoint = this.SecondaryEndPoint && this.formatedSecondaryEndPoint();
    return [this.ConventionType, endPoint].filter(Boolean).join(" / ");
  }

  uiGetCriterionsText(): string {
    const type = this.ConventionType ?? "";
    return this.SecondaryEndPoint?.trim() ? `${type} / ${this.SecondaryEndPoint}` : type;
  }
}
