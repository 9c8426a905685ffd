import { toInteger } from "../../../foundation/texts/conversions.js";
import { getFsvFieldValueString } from "../formats/fsvFields.js";

/** An amount of a line, in cents. */
export const toLineAmountField = (amount: number | null | undefined, emptyIfZero = false): string =>
  getFsvFieldValueString(amount, 7, true, emptyIfZero);

/** A total of an invoice, in cents. */
export const toTotalField = (amount: number | null | undefined, emptyIfZero = false): string =>
  getFsvFieldValueString(amount, 8, true, emptyIfZero);

/** In euros. An empty field is an amount that the STS have still to compute. */
export const readAmount = (field: string | null | undefined): number | null => (field ? toInteger(field) / 100 : null);
