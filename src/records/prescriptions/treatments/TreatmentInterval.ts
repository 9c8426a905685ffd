import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import { WithIsDeletedMedicalObject } from "../WithIsDeletedMedicalObject.js";

/** One element of a treatment's rhythm: the rule itself, one of its week days, or one of its dates. */
export class TreatmentInterval extends WithIsDeletedMedicalObject {
  TreatmentId?: string | null;
  IntervalType: CareIntervalType | null = CareIntervalType.None;
  IntervalInDays: number | null = 0;
  /** Sunday is 0. */
  PassingDayOfWeek: number | null = 0;
  PassingDate: Date | null = emptyDate();

  /** Whether the server would generate other appointments than from the stored interval. It holds the same test. */
  isRdvsBuildDatasDifferent(existing: TreatmentInterval): boolean {
    const names = ["IntervalType", "IntervalInDays", "PassingDayOfWeek", "PassingDate"] as const;
    return names.some((name) => !isSameValue(this[name], existing[name]));
  }
}
