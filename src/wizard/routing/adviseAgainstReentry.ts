import { globals } from "../../shared.js";

/**
 * Ends the news that a prescription stays stored. A phone only invoices after an entry: she would enter the same care
 * again, and it would be billed twice.
 */
export const adviseAgainstReentry = (opening = ""): string =>
  globals.KelmConfig.isInHtml ? "" : `\n\n${opening}Ne la saisissez pas à nouveau : ses soins restent à facturer.`;
