/*
 * Works out the days on which an invoice's AMO and AMC rights are judged. The AMO day comes from
 * the rules, fed with the prescription date, the period of the acts and the regime. The AMC day is
 * the user's choice if there is one, else the start of the period or the AMO day, depending on how
 * the complementary is managed.
 */
import type { AmcRightsReferenceDateType } from "../../../codes/amc/AmcRightsReferenceDateType.js";
import {
  type AmoRightsReferenceDateInfo,
  AmoRightsReferenceDateTypeHelper,
} from "../../../codes/amo/AmoRightsReferenceDateType.js";
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { DateRange } from "../../../foundation/objects/DateRange.js";
import { isAmoAndAmcSameRightsReferenceDate } from "../../amo/rightsReferenceDates.js";
import type { Invoice } from "./Invoice.js";

export function getAmoRightsReferenceDateInfo(this: Invoice): AmoRightsReferenceDateInfo {
  // An empty regime code falls back to the general regime too, not just a missing AMO.
  const regimeCode = this.getAmo()?.RegimeCode || RegimeCode.General;
  const acts = new DateRange(this.PeriodBegin, this.PeriodEnd);
  return AmoRightsReferenceDateTypeHelper.getAmoRightsReferenceDateInfo(
    this.PrescriptionDate,
    acts,
    this.IsolatedItems,
    regimeCode,
    this.PrescriptionDate,
    acts,
  );
}

export function getAmoRightsReferenceDate(this: Invoice): Date {
  return this.getAmoRightsReferenceDateInfo().refDate;
}

/** The day on which the complementary rights are judged: the one that the user chose, or else the rules'. */
export function getAmcRightsReferenceDate(this: Invoice): Date {
  if (this._amcRightsReferenceDate) return this._amcRightsReferenceDate;
  const management = this.AmcSupport?.getComputedManagementType();
  // Null here means that the AMO day applies; a missing start of the period ends up there as well.
  const ownDate = isAmoAndAmcSameRightsReferenceDate(management, this.IsolatedItems) ? null : this.PeriodBegin;
  return datePart(ownDate ?? this.getAmoRightsReferenceDate());
}

/** Without a date, the rules decide again. */
export function setAmcRightsReferenceDate(
  this: Invoice,
  date: Date | null | undefined,
  type: AmcRightsReferenceDateType | null,
): void {
  this._amcRightsReferenceDate = Dates.getDatePart(date);
  // The type is dropped along with the date, so that no type outlives the choice it described.
  this._amcRightsReferenceDateType = date ? type : null;
}

/** Whether the user has chosen the date. */
export function isAmcRightsReferenceDateType(this: Invoice): boolean {
  return this._amcRightsReferenceDateType != null;
}
