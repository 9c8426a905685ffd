import type { Allowance } from "../allowances/Allowance.js";
import type { AllowanceDiverse } from "../allowances/AllowanceDiverse.js";
import type { AllowanceSpeciality } from "../allowances/AllowanceSpeciality.js";

/** The tables against which an act's code is checked; the contexts of editing and of billing hold them. */
export interface AllowanceTables {
  readonly allowances: readonly Allowance[];
  readonly allowanceSpecialities: readonly AllowanceSpeciality[];
  readonly allowanceDiverses: readonly AllowanceDiverse[];
}
