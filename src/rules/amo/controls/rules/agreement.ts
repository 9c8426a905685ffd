/*
 * Checks the prior agreement of an act that needs one and fails with the first problem found. The
 * finders return a message or null and go from the agreement itself to its sending date, the order
 * of the dates and the answer, so the user is told of one problem at a time. The failure is built
 * without a question or an action. An act that passes may still be forced, depending on its row
 * for the professional's speciality.
 */
import {
  TreatmentCareAgreementResponse,
  TreatmentCareAgreementResponseHelper,
} from "../../../../codes/acts/TreatmentCareAgreementResponse.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import { getAllowanceSpeciality } from "../../../../records/acts/lookups/rows.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../../records/invoices/line/InvoiceItem.js";
import { build } from "../../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePrescriptionException } from "../../../../records/ruleFailures/CdcSvRulePrescriptionException.js";
import type { LineControl } from "../Control.js";
import { isAfter } from "../isAfter.js";
import { forceUnlessPublished } from "../questions/forcing.js";
import { isPaperWithoutThirdPaying } from "./prescription.js";

const { None, NonSoumis } = TreatmentCareAgreementResponse;

/** The prior agreement was asked for in time and has an answer. A refusal passes: the act is then not reimbursed. */
export function r8({ tables, invoice, line }: LineControl): void {
  // These early exits also skip the forcing at the end, not just the checks of the agreement.
  if (!line.AgreementRequired || invoice.SecureType === SecureType.HadSsiad) return;
  if (isPaperWithoutThirdPaying(invoice)) return;
  const problem = findAgreementProblem(invoice, line);
  if (problem) throw build(CdcSvRulePrescriptionException, invoice, line, "R8", problem);
  const speciality = invoice.getHpHolderSpecialityCode();
  const row = getAllowanceSpeciality(tables.allowanceSpecialities, line.AllowanceCode, speciality);
  // A missing row is left to `r1`. Without this test `forceUnlessPublished` would take null as
  // unpublished and force the act.
  if (row) forceUnlessPublished(line, row);
}

function findAgreementProblem(invoice: Invoice, line: InvoiceItem): string | null {
  const agreement = line.TreatmentCareAgreement;
  if (!agreement) {
    return `La demande d'accord préalable n'est pas définie sur l'acte <strong>${escapeText(line.ngapName ?? line.toCotationExpression())}</strong> du ${Dates.getFullLittleDateTimeText(line.RdvDate)}.`;
  }
  if (Dates.isNullOrEmpty(agreement.SendDate)) return "La date d'accord préalable n'est pas saisie dans le traitement.";
  // A problem with the dates hides one with the answer. A response without a code counts as
  // `None`, that is, as not entered.
  return findDateProblem(invoice, line, agreement.SendDate) ?? findResponseProblem(agreement.ResponseCode ?? None);
}

function findDateProblem({ PrescriptionDate, InvoiceDate }: Invoice, line: InvoiceItem, sent: Date): string | null {
  const strong = (date: Date | null | undefined) => `<strong>${Dates.getDefaultDateText(date)}</strong>`;
  const start = `La date d'accord préalable saisie dans la prescription (${strong(sent)}) ne peut être`;
  // The request must not precede the prescription, nor follow the invoice or the act. Prescribed
  // on the 10th and sent on the 8th, it fails here; sent on the 12th for an invoice of the 15th
  // and an act of the 11th, it fails only the last test.
  if (isAfter(PrescriptionDate, sent)) {
    return `${start} antérieure à celle de la prescription (${strong(PrescriptionDate)}).`;
  }
  if (isAfter(sent, InvoiceDate)) return `${start} postérieure à celle de la facture (${strong(InvoiceDate)}).`;
  return isAfter(sent, line.RdvDate) ? `${start} postérieure à celle de l'acte ${strong(line.RdvDate)}.` : null;
}

/**
 * Only `None` and `NonSoumis` are problems; every other answer passes.
 */
function findResponseProblem(response: TreatmentCareAgreementResponse): string | null {
  if (response === None) return "La réponse à la Demande d'accord Préalable n'a pas été saisie dans la prescription.";
  if (response !== NonSoumis) return null;
  return `La réponse <strong>${TreatmentCareAgreementResponseHelper.toText(response)}</strong> à la Demande d'accord Préalable saisie dans la prescription est incorrecte.`;
}
