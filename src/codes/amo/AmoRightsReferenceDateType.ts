import { datePart } from "../../foundation/dates/arithmetic.js";
import * as Dates from "../../foundation/dates/Dates.js";
import type { DateRange } from "../../foundation/objects/DateRange.js";
import { dateNow } from "../../foundation/objects/Values.js";
import { twoDigits } from "../../foundation/texts/padding.js";
import { RegimeCode } from "./RegimeCode.js";

/** The date at which a patient's mandatory rights are checked. */
export enum AmoRightsReferenceDateType {
  /** The only date of isolated acts. */
  IsolatedRdvDate = 0,
  LastRdvDate = 1,
  PrescriptionDate = 2,
}

const { IsolatedRdvDate, LastRdvDate, PrescriptionDate } = AmoRightsReferenceDateType;

export interface AmoRightsReferenceDateInfo {
  readonly refDate: Date;
  /** In messages. */
  readonly refDateName: string;
  readonly refDateType: AmoRightsReferenceDateType;
  /** The date that the rule asks for was missing, and another one stands in for it. */
  readonly realRefDateNullOrEmpty: boolean;
}

export const AmoRightsReferenceDateTypeHelper = {
  /** The ranges hold the first and the last date of the acts. */
  getAmoRightsReferenceDateInfo(
    realPrescriptionDate: Date | null | undefined,
    realRdvDateRange: DateRange,
    isIsolatedItems: boolean | null | undefined,
    regimeCode: string | number,
    defaultPrescriptionDate: Date | null | undefined,
    defaultRdvDateRange: DateRange,
  ): AmoRightsReferenceDateInfo {
    const defaultDate = Dates.isNullOrEmpty(defaultPrescriptionDate) ? dateNow() : defaultPrescriptionDate;
    const atAct = (end: "min" | "max", refDateName: string, refDateType: AmoRightsReferenceDateType) => {
      const realRefDateNullOrEmpty = Dates.isNullOrEmpty(realRdvDateRange[end]);
      const date = (realRefDateNullOrEmpty ? defaultRdvDateRange : realRdvDateRange)[end];
      return { refDate: date ? datePart(date) : defaultDate, refDateName, refDateType, realRefDateNullOrEmpty };
    };

    if (isIsolatedItems) return atAct("min", "date de l'acte", IsolatedRdvDate);
    // Rule T3.1 of SESAM-Vitale; all others follow rule T1.
    const isLastActRule = twoDigits(regimeCode) === RegimeCode.Ampi;
    if (isLastActRule) return atAct("max", "date du dernier acte", LastRdvDate);
    const realRefDateNullOrEmpty = Dates.isNullOrEmpty(realPrescriptionDate);
    return {
      refDate: realRefDateNullOrEmpty ? defaultDate : realPrescriptionDate,
      refDateName: "date de prescription",
      refDateType: PrescriptionDate,
      realRefDateNullOrEmpty,
    };
  },
};
