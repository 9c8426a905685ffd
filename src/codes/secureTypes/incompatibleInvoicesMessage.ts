/*
 * Builds and shows the error box for a patient whose HAD/SSIAD invoices clash with other ones. The
 * invoices are split into two groups, each group is described line by line, and the blocks are
 * joined into one HTML message. The acts that escape the rule come from the engine at the time of
 * the call, so the engine must be ready before the box is shown.
 */
import * as Dates from "../../foundation/dates/Dates.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import { engine } from "../../shared.js";
import { InvoicingFlowType, InvoicingFlowTypeHelper } from "../invoices/InvoicingFlowType.js";
import { SecureType } from "./SecureType.js";
import { isHadSecureType } from "./secureTypeRequirements.js";
import { toText } from "./secureTypeTexts.js";

/**
 * Only the members that the message reads, so any object of this shape will do, as the plain
 * objects of the tests show.
 */
interface Invoice {
  Patient?: { getFullName(): string } | null;
  SecureType: SecureType;
  PeriodBegin?: Date | null;
  PeriodEnd?: Date | null;
  getPrescriptionDateText(): string;
  getPrescriberFullName(): string;
}

/**
 * Explains why one patient's HAD/SSIAD invoices and other invoices can't be made over the same period.
 * The callback receives false once the box is closed.
 */
export function showInvalideTypeSecureCombinaisonMessage(
  invoices: readonly Invoice[],
  callback: (isValid: false) => void,
): void {
  // With OK as the only button, there is no answer to examine and the callback receives false.
  showAndCallback(
    buildMessage(invoices),
    "Combinaison de factures incompatibles",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Error,
    () => callback(false),
  );
}

/**
 * The patient's name is taken from the first invoice, so all invoices must belong to the same
 * patient.
 */
function buildMessage(invoices: readonly Invoice[]): string {
  const flow = InvoicingFlowTypeHelper.toText(InvoicingFlowType.Dr_HadSsiad);
  const { SpecificRules } = engine.NgapEngine;
  const names = SpecificRules.getInvoicableWithHadSsiadPrescriptionNgapNames();
  // An empty list must leave no trace in the sentence. With Pansement and Injection, the
  // parenthesis ends in "des actes Pansement, Injection)".
  const exception = names.length ? ` (hormis celles contenant uniquement des actes ${names.join(", ")})` : "";
  // The two filters use one test and its negation, so each invoice lands in exactly one group and
  // the two counts add up to the total.
  const hadInvoices = invoices.filter((invoice) => isHadSecureType(invoice.SecureType));
  const otherInvoices = invoices.filter((invoice) => !isHadSecureType(invoice.SecureType));

  // The blocks are joined by two breaks, which leaves an empty line between them. The message is
  // HTML, hence the escaping of the patient's name.
  return [
    `<br/>Les factures pour le patient <strong>${escapeText(invoices[0]?.Patient?.getFullName())}</strong> ne peuvent pas être établies sur la période facturée, il existe ${invoices.length} factures ayant des modes de facturations incompatibles :`,
    describeGroup(hadInvoices, `en mode ${flow}`),
    describeGroup(otherInvoices, `hors mode ${flow}`),
    `<strong>En effet, il n'est pas possible de facturer des prescriptions ${flow} (${toText(SecureType.HadSsiad)}) et des prescriptions hors HAD-SSIAD${exception} sur une même période (jour complet).</strong>`,
    "Peut-être avez-vous oublié d'arrêter une ou plusieurs prescriptions liées à ces factures.<br/>Peut-être que le mode de sécurisation est erroné pour l'une de ces factures.",
    `<strong>Si toutefois vous voulez quand même facturer, vous pouvez cocher la case "Autoriser le cumul avec les prescriptions HAD / SSIAD" dans l'onglet "Prescription" des prescriptions hors mode HAD-SSIAD concernées.</strong>`,
  ].join("<br/><br/>");
}

function describeGroup(invoices: readonly Invoice[], mode: string): string {
  // The plural starts at two, as French wants: 0 and 1 give "facture", 2 gives "factures".
  const title = `${invoices.length} ${invoices.length > 1 ? "factures" : "facture"} ${mode} :`;
  // The separator precedes each invoice but not the title, so only the invoices are indented. An
  // empty group shows its title alone.
  return [title, ...invoices.map(describeInvoice)].join(`<br/>${"&nbsp;".repeat(6)}`);
}

function describeInvoice(invoice: Invoice): string {
  const begin = Dates.getFullLittleDateTimeText(invoice.PeriodBegin);
  const end = Dates.getFullLittleDateTimeText(invoice.PeriodEnd);
  return `- Facture du ${invoice.getPrescriptionDateText()} prescrite par ${escapeText(invoice.getPrescriberFullName())} pour les soins du ${begin} au ${end} (<strong>${toText(invoice.SecureType)}</strong>)`;
}
