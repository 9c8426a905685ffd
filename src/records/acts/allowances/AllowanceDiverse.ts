import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { comparer } from "../../../foundation/objects/comparer.js";
import type { InputProblem } from "../../core/InputProblem.js";
import { AllowanceObject } from "./AllowanceObject.js";

type Entered = number | null | undefined;

const isAllowedFor = chooseBy<RiskType, boolean, [row: AllowanceDiverse]>("svEnums.RiskType", {
  [RiskType.None]: false,
  [RiskType.Disease]: (row) => row.MaladyAllowed,
  [RiskType.Maternity]: (row) => row.MaternityAllowed,
  [RiskType.WorkAccident]: (row) => row.WorkAccidentAllowed,
  [RiskType.FreeCare]: (row) => row.FreeMedicalCareAllowed,
  [RiskType.Prevention]: false,
});

/** Table 4: the risks, coefficients, increases and base rates of a code. */
export class AllowanceDiverse extends AllowanceObject {
  MaladyAllowed = false;
  MaternityAllowed = false;
  WorkAccidentAllowed = false;
  FreeMedicalCareAllowed = false;
  PrescriptionRequired = true;
  CoefficientRequired = true;
  CoeffMinimumValue: number | null = 0;
  /** 0 sets no bound on an act's coefficient. */
  CoeffMaximumValue: number | null = 0;
  CompatibleWithTravelAllowance: boolean | null = null;
  CompatibleWithPublicHoliday: boolean | null = null;
  CompatibleWithNight: boolean | null = null;
  /** The base rates in percent: outside the regime of notaries' clerks, and in it. */
  AmoRate = 0;
  CrpcenRate = 0;

  isRiskTypeAllowed(riskType: RiskType | null | undefined): boolean {
    return isAllowedFor(riskType, this);
  }

  /** What the coefficient would have to be, or null where it is accepted. */
  describeBrokenBounds(coefficient: number): string | null {
    const minimum = this.CoeffMinimumValue ?? 0;
    const maximum = this.CoeffMaximumValue ?? 0;
    const isOutside = coefficient < minimum || (maximum > 0 && coefficient > maximum);
    if (!this.CoefficientRequired || !isOutside) return null;
    return maximum === 0 ? `supérieur ou égal à ${minimum}` : `situé entre ${minimum} et ${maximum}`;
  }

  /** An increase that is part of the unit price would be multiplied with it. */
  isCoefficientCompatibleWithIncreaseIncludedInAllowancePrice(quantity: Entered, coefficient: Entered): boolean {
    return quantity === 1 && coefficient === 1;
  }

  isPublicHolidayIncreaseIncludedInAllowancePrice(quantity: Entered, coefficient: Entered): boolean {
    return (
      this.AllowanceCode === AllowanceCode.VAC &&
      this.isCoefficientCompatibleWithIncreaseIncludedInAllowancePrice(quantity, coefficient)
    );
  }

  isPublicHolidayCompatibleOrIncludedInAllowancePrice(quantity: Entered, coefficient: Entered): boolean {
    return (
      this.CompatibleWithPublicHoliday || this.isPublicHolidayIncreaseIncludedInAllowancePrice(quantity, coefficient)
    );
  }

  /** No code takes the night into its price. */
  isNightIncreaseIncludedInAllowancePrice(): boolean {
    return false;
  }

  isNightCompatibleOrIncludedInAllowancePrice(): boolean {
    return this.CompatibleWithNight || this.isNightIncreaseIncludedInAllowancePrice();
  }

  protected override findInputProblem(): InputProblem | null {
    const problem = super.findInputProblem();
    const { CoeffMinimumValue: minimum, CoeffMaximumValue: maximum } = this;
    if (problem || maximum == null || comparer(maximum, minimum) >= 0) return problem;
    return [
      "CoeffMaximumValue",
      "Le coefficient maximum doit être supérieur ou égal au coefficient minimum.",
      "Coefficient incohérent",
    ];
  }
}
