/*
 * Describes a public holiday record and turns its fields into the French texts shown for it. The
 * two static members hand over the functions of `regionalHolidays.js`, so callers can reach those
 * checks through the class. `isEditable` decides from `Type` alone, and both `toTypeLabel` and
 * `toEditableText` build on it.
 */
import { PublicHolidayType, PublicHolidayTypeHelper } from "../../../codes/planning/PublicHolidayType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { toOuiNon } from "../../../foundation/dates/formatDate.js";
import { getDayLabel } from "../../../foundation/dates/labels.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import * as regionalHolidays from "./regionalHolidays.js";

/** A day on which acts carry the holiday increase, if the practice has activated it. */
export class PublicHoliday extends MedicalObject {
  static readonly checkAllSpecificHolidaysAlreadySetted = regionalHolidays.checkAllSpecificHolidaysAlreadySetted;
  static readonly checkSpecificHolidaysActivationForInvoicingNumber =
    regionalHolidays.checkSpecificHolidaysActivationForInvoicingNumber;

  Type: PublicHolidayType = PublicHolidayType.None;
  Date: Date | null = null;
  Name: string | null = null;
  Activated = false;
  /** It comes back every year. */
  Perpetual = false;

  /**
   * Adds to the parent's mappings instead of replacing them, so what the parent maps stays in
   * force.
   */
  override ctorMappings(received: unknown): CtorMappings {
    return { ...super.ctorMappings(received), Name: new CtorMappingInfoObject(String) };
  }

  isEditable(): boolean {
    return this.Type === PublicHolidayType.UserDate || this.Type === PublicHolidayType.None;
  }

  /**
   * The condition groups as (editable or named), then `Name`. An editable day without a name
   * therefore gives null, while another type whose `Name` is blank falls back to the text of its
   * type.
   */
  toTypeLabel(): string | null {
    return this.isEditable() || this.Name?.trim() ? this.Name : PublicHolidayTypeHelper.toText(this.Type);
  }

  /**
   * Without a date the label is an empty string, not null.
   */
  toDayLabel(): string {
    return this.Date ? getDayLabel(this.Date) : "";
  }

  toFormattedDate(): string {
    return Dates.getDefaultDateText(this.Date);
  }

  override getFilterValue(): string {
    return this.toFormattedDate();
  }

  toPerpetualText(): string {
    return toOuiNon(this.Perpetual);
  }

  toActivatedText(): string {
    return toOuiNon(this.Activated);
  }

  toEditableText(): string {
    return toOuiNon(this.isEditable());
  }

  getDescription(): string {
    return "";
  }
}
