/*
 * Checks the start date of the pregnancy on maternity invoices: r30 refuses an invoice without it
 * and r31 one where it is later than the acts. Other risks pass both.
 */
import { RiskType } from "../../../../codes/amo/RiskType.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import type { Control } from "../Control.js";
import { prescriptionFailure } from "../failures.js";
import { isAfter } from "../isAfter.js";

export function r30({ invoice }: Control): void {
  if (invoice.RiskType !== RiskType.Maternity || !Dates.isNullOrEmpty(invoice.MaternityDate)) return;
  throw prescriptionFailure(invoice, "R30", "La date de début de grossesse n'a pas été saisie dans la prescription.");
}

export function r31({ invoice }: Control): void {
  // The comparison uses the beginning of the invoiced period, so a start date between the first
  // and the last act is refused too.
  if (invoice.RiskType !== RiskType.Maternity || !isAfter(invoice.MaternityDate, invoice.PeriodBegin)) return;
  const message = `La date de début de grossesse saisie dans la prescription (<strong>${Dates.getDefaultDateText(invoice.MaternityDate)}</strong>) ne peut être postérieure à celle de l'acte (<strong>${Dates.getDefaultDateText(invoice.PeriodBegin)}</strong>).`;
  throw prescriptionFailure(invoice, "R31", message);
}
