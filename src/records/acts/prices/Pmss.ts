import * as Dates from "../../../foundation/dates/Dates.js";
import { emptyDate } from "../../../foundation/objects/Values.js";
import { toCurrencyFormat } from "../../../foundation/texts/amounts.js";
import { MedicalObject } from "../../core/MedicalObject.js";

/** The monthly social-security ceiling, of which some complementary insurers pay a share. */
export class Pmss extends MedicalObject {
  /** The amount holds until the next row's date. */
  ApplicationDate = emptyDate();
  Amount = 0;
  Editable = false;

  getApplicationDateFormated(): string {
    return Dates.getDefaultDateText(this.ApplicationDate);
  }

  getAmountFormated(): string {
    return toCurrencyFormat(this.Amount);
  }

  override getFilterValue(): string {
    return this.getApplicationDateFormated();
  }
}
