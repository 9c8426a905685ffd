/*
 * Checks the accident data entered on the prescription: that there is a date, that a number, if
 * given, is well formed, and that the accident doesn't come after the care. Each control throws a
 * prescription failure or returns silently. The date order is checked per invoice line, the rest
 * once for the invoice.
 */
import * as Dates from "../../../../foundation/dates/Dates.js";
import { checkWorkAccidentNumber } from "../../../../foundation/identifiers/Checker.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import type { Control, LineControl } from "../Control.js";
import { prescriptionFailure } from "../failures.js";
import { isAfter } from "../isAfter.js";

export function r26({ invoice }: Control): void {
  if (!Dates.isNullOrEmpty(invoice.TreatmentWorkAccident?.AccidentDate)) return;
  throw prescriptionFailure(invoice, "R26", "La date de l'AT/MP doit être renseignée.");
}

/** The patient may not have a number yet. */
export function r27({ invoice }: Control): void {
  const number = invoice.TreatmentWorkAccident?.AccidentNumber;
  if (Strings.isNullOrWhiteSpace(number) || checkWorkAccidentNumber(number)) return;
  throw prescriptionFailure(invoice, "R27", "Le N° d'AT/MP n'est pas correct.");
}

export function r28({ invoice, line }: LineControl): void {
  // The time of day is dropped so that the day alone counts: an accident noted at 15:00 isn't
  // later than care given at 09:00 on the same day.
  const day = Dates.getDatePart(invoice.TreatmentWorkAccident?.AccidentDate);
  if (!isAfter(day, line.RdvDate)) return;
  const message = `La date de l'AT/MP (<strong>${Dates.getDefaultDateText(day)}</strong>) doit être antérieure ou égale à la date des soins (<strong>${Dates.getDefaultDateText(line.RdvDate)}</strong>).`;
  throw prescriptionFailure(invoice, "R28", message);
}
