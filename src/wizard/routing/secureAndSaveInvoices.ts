/*
 * Formats the invoices of a run, stores them on the server and ends the run. A successful
 * formatting leads on to the saving, and a failed saving to a question whose answer either sends
 * again or gives up. The loop between `save` and `offerRetry` never goes back to the formatting.
 * Both phases run inside the wizard's `whileStoring`, and each hands its outcome on through a
 * callback.
 */
import { guarded } from "../../foundation/exceptions/guarded.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import type { InvoiceContext } from "../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import { pushAndOpenWaitPopup } from "../../services/popups/WaitPopupMessageStackManager.js";
import type { InvoiceStepJumperUiManager } from "../stack/InvoiceStepJumperUiManager.js";
import { adviseAgainstReentry } from "./adviseAgainstReentry.js";
import { refuseOutdated } from "./outdatedInvoicing.js";

/**
 * The notice comes only with a failure, and goes on to `endRun` as its last argument.
 */
type End = (success: boolean, notice?: string) => void;

/**
 * `action` opens the sentence that ends in "a échoué", so it needs its article and a capital:
 * "L'archivage des actes a échoué."
 */
interface SaveTexts {
  readonly waiting: string;
  readonly action: string;
  readonly lostTitle: string;
  readonly lostMessage: string;
}

/**
 * For a run without any invoice, which is still sent to the server.
 */
const archiving: SaveTexts = {
  waiting: "Archivage des actes...",
  action: "L'archivage des actes",
  lostTitle: "Actes non archivés",
  lostMessage: "Les actes n'ont pas pu être archivés.",
};

const savingOne: SaveTexts = {
  waiting: "Enregistrement de la facture...",
  action: "L'enregistrement de la facture",
  lostTitle: "Facture non enregistrée",
  lostMessage: "La facture n'a pas pu être enregistrée.",
};

const savingSeveral = (count: number): SaveTexts => ({
  waiting: `Enregistrement des ${count} factures...`,
  action: "L'enregistrement des factures",
  lostTitle: "Factures non enregistrées",
  lostMessage: "Les factures n'ont pas être enregistrées.",
});

/** She won't find them any more, and could take them for lost. */
const storedAfterAll = " Si la facturation ne propose plus ces actes, ils ont été facturés malgré l'erreur.";

/** A failed formatting leaves the user on the invoices screen, with the same numbers. */
export function secureAndSaveInvoices(wizard: InvoiceStepJumperUiManager, invoices: InvoiceContext): void {
  const onFormatted = (success: boolean) => (success ? saveInvoicesWithRetry(wizard, invoices) : wizard.stayOnStep());
  // They would bill the former acts, and leave the corrected ones to be invoiced as well.
  if (invoices.requireBillingContext().areInvoicesOutdated) refuseOutdated(wizard);
  else wizard.whileStoring(onFormatted, [false], (done) => invoices.formatWithSSVApi((success) => done(success)));
}

/** Ends the run either way: secured invoices can't be changed, so there is no going back to their screen. */
export function saveInvoicesWithRetry(wizard: InvoiceStepJumperUiManager, invoices: InvoiceContext): void {
  // Success here means stored on the server; giving up ends the run as well, but as a failed one.
  const end: End = (success, notice) => (success ? wizard.endRun(true) : wizard.endRun(false, null, notice));
  wizard.whileStoring(end, [false], (done) => save(invoices, done));
}

function save(invoices: InvoiceContext, end: End): void {
  const count = invoices.getInvoicableItemsInvoices().length;
  // The count serves as the index: 0 gives the archiving, 1 the single invoice, while 3 finds
  // nothing in the list and gets "Enregistrement des 3 factures...".
  const texts = [archiving, savingOne][count] ?? savingSeveral(count);
  // Any answer but Yes gives up.
  const onAnswer = (answer: DialogResult) =>
    answer === DialogResult.Yes ? save(invoices, end) : giveUp(invoices, texts, (notice) => end(false, notice));
  // `end` is called once for the whole loop, after a success or after giving up, and not for each
  // failed try.
  const onSaveEnded = (success: boolean) => (success ? end(true) : offerRetry(texts, onAnswer));
  pushAndOpenWaitPopup(texts.waiting, onSaveEnded, (close) =>
    guarded(close, [false], (done) => invoices.saveFseDreOnServer(done)),
  );
}

function offerRetry({ action }: SaveTexts, onAnswer: (answer: DialogResult) => void): void {
  // The labels differ from the results they carry: "Recommencer" returns Yes and "Annuler" returns
  // No.
  showAndCallback(
    `${action} a échoué.\n\nQue désirez-vous faire ?`,
    "Echec serveur",
    [
      { buttonText: "Recommencer", dialogResult: DialogResult.Yes },
      { buttonText: "Annuler", dialogResult: DialogResult.No },
    ],
    MessageBoxIcon.Warning,
    onAnswer,
    MessageBoxDefaultButton.Button2,
  );
}

/**
 * The user first has to close the message; only then does the notice reach the end of the run.
 */
function giveUp(invoices: InvoiceContext, texts: SaveTexts, then: (notice: string) => void): void {
  const end = (title: string, message: string, notice: string) =>
    showAndCallback(message, title, MessageBoxButtons.Ok, MessageBoxIcon.Warning, () => then(notice));
  // Invoicing again what the server has accepted would bill the acts twice.
  if (invoices.isSaveConfirmed()) {
    // The title also serves as the notice, which here doesn't invite the user to invoice again.
    const title = "Enregistrement non vérifié";
    end(title, "L'enregistrement a été accepté par le serveur, mais n'a pas pu être vérifié.", title);
    return;
  }
  const { lostTitle, lostMessage } = texts;
  const advice = adviseAgainstReentry("La prescription reste enregistrée. ");
  // Added only when the outcome of a save is unknown, because the acts may then have been invoiced
  // although the run reports a failure.
  const doubt = invoices.isSaveUnconfirmed() ? storedAfterAll : "";
  // With one invoice the notice reads "Facture non enregistrée, retentez de facturer."
  end(
    lostTitle,
    `${lostMessage}\n\nVous pouvez tenter de refacturer.${advice}${doubt}`,
    `${lostTitle}, retentez de facturer.`,
  );
}
