import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { fsvDateToDate } from "../../groups/formats/fsvFields.js";

/** A bound of complementary rights, which the server stores as the empty date where the card leaves it open. */
export const readRightsBound = (field: string | null | undefined): Date =>
  (toInteger(field) === 0 ? null : fsvDateToDate(field, true)) ?? emptyDate();
