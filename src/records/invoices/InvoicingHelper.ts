import { escapeText } from "../../foundation/texts/escapeText.js";

/** A paragraph to append to an invoicing message. */
export const getPatientSummaryMessage = (fullName: string): string =>
  `\n\nCela concerne le patient <strong>${escapeText(fullName)}</strong>.`;
