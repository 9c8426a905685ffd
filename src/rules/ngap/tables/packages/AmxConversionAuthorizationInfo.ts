/*
 * Decides whether an act may be invoiced as AMX beside a package, by matching both codes, the
 * package's coefficient, the date and the prescription type against one stored rule.
 */
import { ePrescriptionType } from "../../../../codes/prescriptions/ePrescriptionType.js";

/** Allows an act to be invoiced as AMX beside a package. */
export class AmxConversionAuthorizationInfo {
  constructor(
    readonly toConvertAllowanceCode: string,
    readonly packageAllowanceCode: string,
    /** Null for any. */
    readonly packageCoefficient: number | null,
    readonly applicationStartDate: Date,
  ) {}

  isAmxConversionAuthorized(
    allowanceCode: string,
    packageAllowanceCode: string,
    packageCoefficient: number | null,
    date: Date,
    type: ePrescriptionType,
  ): boolean {
    // The start date itself qualifies, and the rule has no end. A rule with a coefficient refuses
    // a package whose coefficient is null.
    return (
      allowanceCode === this.toConvertAllowanceCode &&
      packageAllowanceCode === this.packageAllowanceCode &&
      (this.packageCoefficient === null || packageCoefficient === this.packageCoefficient) &&
      date >= this.applicationStartDate &&
      type !== ePrescriptionType.IPA
    );
  }
}
