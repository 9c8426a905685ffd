import { ePatientPeriodType } from "../../../codes/people/patients/ePatientPeriodType.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { addDays, addMonths, datePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { min } from "../../../foundation/lists/ordering.js";
import { sortMax } from "../../../foundation/objects/Values.js";
import type { Patient } from "../../people/patients/Patient.js";
import type { PatientPeriod } from "../../people/patients/PatientPeriod.js";
import type { TreatmentCare } from "../cares/TreatmentCare.js";
import { notDeleted } from "../deletion.js";
import { firstRealDate } from "../firstRealDate.js";
import type { Treatment } from "./Treatment.js";

const noDate = () => null;

/** The first day after a treatment, where its unit tells. */
const dayAfter = chooseBy<CareDurationType, Date | null, [begin: Date, duration: number]>(
  "KelmEnums.CareDurationType",
  {
    [CareDurationType.None]: noDate,
    [CareDurationType.Unspecified]: noDate,
    [CareDurationType.Acts]: noDate,
    [CareDurationType.Rdvs]: noDate,
    [CareDurationType.Days]: addDays,
    [CareDurationType.Weeks]: (begin, weeks) => addDays(begin, 7 * weeks),
    [CareDurationType.Months]: addMonths,
  },
);

export function calculateCareEndDate(this: Treatment): Date | null {
  if (Dates.isNullOrEmpty(this.CareBeginDate)) return null;
  const after = dayAfter(this.CareDurationType, this.CareBeginDate, this.CareDuration);
  return after && addDays(after, -1);
}

/** The first session where these are counted, or else the day of an assessment. Today while no day is known. */
export function getFirstCareDate(this: Treatment): Date {
  const sessions = this.isRdvCareDurationType() ? notDeleted(this.TreatmentIntervals) : [];
  const assessments = this.getNotDeletedTreatmentCares().map(({ BDK }) => BDK?.InvoicingDate);
  return firstRealDate(
    earliest(sessions.map(({ PassingDate }) => PassingDate)),
    this.CareBeginDate,
    earliest(assessments),
  );
}

const earliest = (dates: readonly (Date | null | undefined)[]): Date | null =>
  min(dates.flatMap((date) => (Dates.isNullOrEmpty(date) ? [] : date)));

/** The date at which the NGAP rules of the acts are read. An act that has ended still tells what it was worth. */
export function getCareInfoRefDate(this: Treatment): Date {
  const ngaps = this.getNotDeletedTreatmentCares().flatMap(({ ngap }) => ngap ?? []);
  return ngaps.reduce((date, ngap) => ngap.toDayInForce(date), this.getFirstCareDate());
}

/** The date at which a single act is read. It may only begin when the one that it replaces has ended. */
export function getCareReadingDate(this: Treatment, { ngap }: TreatmentCare): Date {
  const date = this.getFirstCareDate();
  return ngap?.toDayInForce(date) ?? date;
}

export function isUnLimitedDurationCare(this: Treatment): boolean {
  return this.CareDuration >= sortMax;
}

export function getCovidPositiveTestPeriods(
  this: Treatment,
  patient: Patient,
  prescriptionDate: Date | null | undefined,
): PatientPeriod[] {
  const begin = datePart(firstRealDate(this.CareBeginDate, prescriptionDate));
  const { CareBeginDate, CareEndDate } = this;
  const end = Dates.isNullOrEmpty(CareBeginDate) || Dates.isNullOrEmpty(CareEndDate) ? null : datePart(CareEndDate);
  return patient.getDateRangePatientPeriods(ePatientPeriodType.CovidPositiveTest, begin, end);
}
