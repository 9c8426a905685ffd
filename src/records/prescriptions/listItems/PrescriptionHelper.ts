/*
 * Builds a one-line label from the date and the prescriber, leaving out what is unknown.
 */
import * as Dates from "../../../foundation/dates/Dates.js";
import * as PrescriberHelper from "../../people/prescribers/PrescriberHelper.js";

type Text = string | null | undefined;

/** A prescription in one line, for the lists of appointments. */
export function getDescription(
  date: Date | null | undefined,
  prescriberName: Text,
  phone: Text,
  cellPhone: Text,
): string {
  const dateText = Dates.isNullOrEmpty(date) ? "" : date.toLocaleDateString();
  const prescriber = PrescriberHelper.getDescriptionInfo(prescriberName, phone, cellPhone);
  // Blank parts go before joining, so no " du " is left dangling: without date or prescriber only
  // "Prescription" remains.
  return ["Prescription", dateText, prescriber].filter((text) => text.trim()).join(" du ");
}
