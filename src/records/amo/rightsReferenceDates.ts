import { type AmcManagementType, AmcManagementTypeHelper } from "../../codes/amc/AmcManagementType.js";
import { AmcRightsReferenceDateType } from "../../codes/amc/AmcRightsReferenceDateType.js";
import { AmoRightsReferenceDateTypeHelper } from "../../codes/amo/AmoRightsReferenceDateType.js";
import { StrVersion } from "../../codes/cards/StrVersion.js";
import { ComparerResult } from "../../codes/runtime/ComparerResult.js";
import { compareVersionNumber } from "../../codes/runtime/compareVersionNumber.js";
import { datePart } from "../../foundation/dates/arithmetic.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { DateRange } from "../../foundation/objects/DateRange.js";
import { dateNow } from "../../foundation/objects/Values.js";
import { globals } from "../../shared.js";

type OptionalDate = Date | null | undefined;

const { getAmoRightsReferenceDateInfo } = AmoRightsReferenceDateTypeHelper;

/** The date at which the patient's mandatory rights must be open. */
export const getAmoRightsReferenceDate = (...facts: Parameters<typeof getAmoRightsReferenceDateInfo>): Date =>
  getAmoRightsReferenceDateInfo(...facts).refDate;

/** Since STR 1.40.11, a series of acts whose complementary part is managed separately has a date of its own. */
export function isAmoAndAmcSameRightsReferenceDate(
  amcManagementType: AmcManagementType | null | undefined,
  isolatedItems: boolean | null | undefined,
): boolean {
  if (compareVersionNumber(globals.KelmConfig.STR, StrVersion.v14011) === ComparerResult.Smaller) return true;
  return !AmcManagementTypeHelper.isSeparateManagement(amcManagementType) || isolatedItems === true;
}

/** The day on which the patient's complementary rights must be open. */
export function getAmcRightsReferenceDate(
  prescriptionDate: OptionalDate,
  firstRdvDate: OptionalDate,
  lastRdvDate: OptionalDate,
  isolatedItems: boolean | null | undefined,
  regimeCode: string | number,
  amcManagementType: AmcManagementType | null | undefined,
): Date | null {
  if (!isAmoAndAmcSameRightsReferenceDate(amcManagementType, isolatedItems)) {
    return Dates.getDatePart(
      [firstRdvDate, lastRdvDate].find((date) => !Dates.isNullOrEmpty(date)) ?? prescriptionDate,
    );
  }
  const acts = new DateRange(firstRdvDate, lastRdvDate);
  return datePart(getAmoRightsReferenceDate(prescriptionDate, acts, isolatedItems, regimeCode, prescriptionDate, acts));
}

/** Which of the prescription's dates the complementary reference date is; where two fall on its day, the first holds. */
export function getAmcRightsReferenceDateType(
  amcRefDate: OptionalDate,
  prescriptionDate: OptionalDate,
  firstRdvDate: OptionalDate,
  lastRdvDate: OptionalDate,
): AmcRightsReferenceDateType {
  const isRefDay = (date: OptionalDate) => Dates.compare(Dates.getDatePart(amcRefDate), Dates.getDatePart(date)) === 0;
  if (isRefDay(firstRdvDate)) return AmcRightsReferenceDateType.ExecuteDate;
  if (isRefDay(prescriptionDate)) return AmcRightsReferenceDateType.PrescriptionDate;
  if (isRefDay(lastRdvDate)) return AmcRightsReferenceDateType.InvoiceDate;
  return isRefDay(dateNow()) ? AmcRightsReferenceDateType.ToDayDate : AmcRightsReferenceDateType.None;
}
