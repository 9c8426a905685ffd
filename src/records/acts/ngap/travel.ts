import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { isBsiName } from "../../../codes/acts/isBsiName.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import type { AllowanceTables } from "../lookups/AllowanceTables.js";
import * as codeLists from "../lookups/codeLists.js";
import type { Ngap } from "./Ngap.js";

const { IFI, IFS } = AllowanceCode;

export function isIfiDefaultIfdCode(this: Ngap, date: Date): boolean {
  return isBsiName(this.NgapName) || this.getProperRule(date).isIfiDefaultIfdCode();
}

export function getDefaultIfdCode(this: Ngap, date: Date): string {
  return this.isIfiDefaultIfdCode(date) ? IFI : this.getProperRule(date).defaultIfdCode;
}

export function getSpecialityIfdCodes(this: Ngap, context: AllowanceTables): string[] {
  return codeLists.getSpecialityIfdCodes(context, this.SpecialityCode);
}

/** The flat travel allowances that the act may take, given those of its speciality or the tables that tell them. */
export function getApplicableIfdCodes(this: Ngap, source: readonly string[] | AllowanceTables, date: Date): string[] {
  const specialityCodes = "allowances" in source ? this.getSpecialityIfdCodes(source) : source;
  const { IfdCode } = this.getProperRule(date);
  if (IfdCode) {
    // A physiotherapist may always bill the travel for care that follows orthopaedic or trauma surgery.
    const addsIfs =
      this.SpecialityCode === SpecialityCode.MasseurKine && IfdCode !== IFS && specialityCodes.includes(IFS);
    return addsIfs ? [IfdCode, IFS] : [IfdCode];
  }
  return this.isIfiDefaultIfdCode(date) ? [IFI] : specialityCodes.filter((code) => !AllowanceCode.isIfiCode(code));
}

export function isIfdCodeApplicable(
  this: Ngap,
  ifdCode: string | null | undefined,
  context: AllowanceTables,
  date: Date,
): boolean {
  return this.getApplicableIfdCodes(context, date).includes(ifdCode ?? "");
}
