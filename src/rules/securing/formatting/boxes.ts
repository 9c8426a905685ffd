/*
 * Builds the message boxes shown while an invoice is being secured: questions about a missing card
 * or reader, offers to go on without one, and notices about expired certificates, acts that are
 * too old or a reply without its invoice. Nothing is displayed here, since each function returns a
 * MessageBoxInfo that its caller shows. resolveFailure tries cardQuestion first, and a null sends
 * the failure on to the certificate test and then to the plain error display. The results that the
 * buttons give must match the keys under which the caller registers its answers.
 */
import { ApiResult } from "../../../codes/cards/ApiResult.js";
import { eClientOs, eClientOsHelper } from "../../../codes/runtime/eClientOs.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { sprintf } from "../../../foundation/texts/sprintf.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { globals } from "../../../shared.js";

/**
 * The second element completes "Avez-vous ... pour sécuriser la facture", so it needs its article.
 * A describe function may ignore its arguments, as those about the reader do.
 */
type CardProblem = [title: string, missing: string, describe: (signatory: string, number: string) => string];

const cps = "cette CPS";
const reader = "un lecteur de carte";

/** The failures that the user can mend by fetching a card or a reader. */
const cardProblems: Partial<Record<ApiResult, CardProblem>> = {
  [ApiResult.NoCpsInserted]: [
    "CPS absente",
    cps,
    (signatory) => `La CPS de ${signatory} n'est pas insérée.\nVérifiez que la CPS est correctement insérée.`,
  ],
  [ApiResult.ContextNotPresentInCps]: [
    "Situation de facturation absente de la CPS",
    cps,
    (signatory, number) =>
      `La CPS insérée ne contient pas la situation de facturation attendue devant contenir l'identifiant de facturation « ${number} » de ${signatory}.\nVérifiez la CPS insérée.`,
  ],
  [ApiResult.InvoicingIdNotPresentInCps]: [
    "Identifiant de facturation absent de la CPS",
    cps,
    (signatory, number) =>
      `La CPS insérée ne contient pas l'identifiant de facturation « ${number} » de ${signatory}.\nVérifiez la CPS insérée.`,
  ],
  [ApiResult.FormattingNotAllowedByCps]: [
    "Carte PS non habilitée à sécuriser une facture",
    cps,
    () =>
      "La Carte PS insérée ne permet pas de sécuriser une facture.\nVérifiez que la carte insérée est bien une CPS et non une CPE.",
  ],
  [ApiResult.TlaNotMatched]: [
    "Lecteur plus détecté",
    reader,
    () =>
      "Le lecteur n'est plus correctement détecté.\nVérifiez que le lecteur est toujours connecté, paramétré et n'attend pas une action de votre part.",
  ],
  [ApiResult.TlaLinkedNotFindForCom]: [
    "Lecteur non détecté",
    reader,
    () => "Le lecteur n'est pas détecté.\nVérifiez que le lecteur est correctement configuré et connecté.",
  ],
};

/** Whether the user has the card or the reader. Null for a code that is about neither. */
export function cardQuestion(code: ApiResult, invoice: Invoice): MessageBoxInfo | null {
  // The table is partial, so a code without an entry gives undefined here and the function returns
  // null.
  const problem = cardProblems[code];
  if (!problem) return null;
  const [title, missing, describe] = problem;
  const hp = invoice.getElectronicInvoiceSignatoryHp();
  // The description comes first and the question after a blank line. An invoice without a patient
  // still gets its question, with an empty name.
  const message = `${describe(`${hp.getFriendlyFullName()} (${hp.getInitials()})`, hp.formattedInvoicingNumber())}

Avez-vous ${missing} pour sécuriser la facture n° ${invoice.InvoiceNumber} de ${invoice.Patient?.getFullName() ?? ""} ?`;
  // The text is escaped once it is whole, because names from the records go into it and message
  // boxes can hold markup, as the other boxes here show.
  return new MessageBoxInfo(escapeText(message), title, MessageBoxButtons.YesNo, MessageBoxIcon.Warning);
}

/**
 * resolveNoCps asks this for an invoice whose real type is SV_Vitale. Yes leads to a new attempt
 * without the CPS, and No gives up.
 */
export const desynchroQuestion = (): MessageBoxInfo =>
  new MessageBoxInfo(
    `Il est possible de sécuriser partiellement la facture en mode désynchronisé sans insérer la CPS attendue.

Désirez-vous sécuriser la facture sans insérer de CPS ?`,
    "Sécuriser la facture sans CPS ?",
    MessageBoxButtons.YesNo,
    MessageBoxIcon.Question,
  );

/**
 * The refusal gives Cancel and not No, and resolveNoCps registers its answers under Yes and
 * Cancel. Changing a result here means changing the key there. Yes postpones the holder's
 * following invoices as well as this one.
 */
export const postponingQuestion = (): MessageBoxInfo =>
  new MessageBoxInfo(
    `Il est possible d'enregistrer la facture et de reporter la sécurisation qui pourra être réalisée lors de la télétransmission des factures.

Désirez-vous reporter la sécurisation ?`,
    "Report de la sécurisation",
    [
      { buttonText: "Oui, reporter la sécurisation", dialogResult: DialogResult.Yes },
      { buttonText: "Non, annuler la sécurisation", dialogResult: DialogResult.Cancel },
    ],
    MessageBoxIcon.Question,
  );

/**
 * The single button gives Ok, on which resolveFailure starts the download and then gives up the
 * run.
 */
export function expiredCertificatesBox(code: ApiResult): MessageBoxInfo {
  const { installerHelpUrlWindows, installerHelpUrlMac } = globals.KelmConfig;
  // Any system other than Windows gets the Mac address.
  const url = eClientOsHelper.getHostOs() === eClientOs.Windows ? installerHelpUrlWindows : installerHelpUrlMac;
  // Without a configured address the word stays plain text, so the sentence still reads well. The
  // address is encoded because it goes into an attribute.
  const procedure = url ? `<a href="${Strings.htmlEncode(url)}" target="_blank">procédure</a>` : "procédure";
  // The code appears twice, as at least four hexadecimal digits and in decimal: 255 would read
  // "00ff (255)".
  return new MessageBoxInfo(
    `Les certificats de chiffrement pour sécuriser les factures ont expirés.
Ils doivent être mis à jour.

Pour cela, <strong>lancez le téléchargement</strong> et suivez cette ${procedure}.

Le téléchargement démarre au bout de 30 secondes.
<strong>A la fin du téléchargement, lancez l'installation.</strong>


${sprintf("<i>Erreur SESAM-Vitale n° %04x (%d)</i>", code, code)}`,
    "Certificats de chiffrement expirés",
    [{ buttonText: "Lancer le téléchargement", dialogResult: DialogResult.Ok }],
    MessageBoxIcon.Error,
  );
}

/** Null while the acts can still be paid. */
export function tooOldActsBox(invoice: Invoice, isOneOfSeveral: boolean): MessageBoxInfo | null {
  const problem = invoice.checkInvoiceItemDatesValidity(true);
  if (!problem) return null;
  const cancel = "\n\n<strong>Annulez cette facture</strong> pour enlever les actes trop anciens.";
  const untick = "\n<strong>Décochez cette facture</strong> si vous ne souhaitez pas la traiter immédiablement.";
  // Unticking makes sense only where other invoices remain to be treated, so a lone invoice gets
  // just the advice to cancel it. No buttons or icon are passed, which leaves them to the defaults
  // of MessageBoxInfo.
  return new MessageBoxInfo(problem.message + cancel + (isOneOfSeveral ? untick : ""), problem.title);
}

export const missingOutputBox = (): MessageBoxInfo =>
  new MessageBoxInfo(
    "La réponse du service SESAM-Vitale ne contient pas la facture formatée.",
    "Erreur SESAM-Vitale",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Error,
  );
