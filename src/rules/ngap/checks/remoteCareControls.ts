/*
 * Refuses a TLL or TLD beside care, and leads the user through a dialogue when a TLS stands
 * without care. Answering yes offers a second prescription through the wizard, and any other
 * answer offers a correction of the existing one. Both paths finish through the same pair of
 * exits, which either report false or restart the invoicing. The callback gets true only when
 * there is nothing to refuse or ask.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { reportError } from "../../../foundation/exceptions/reportError.js";
import { first } from "../../../foundation/lists/elements.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { CdcSvRulePrescriptionException } from "../../../records/ruleFailures/CdcSvRulePrescriptionException.js";
import { closeStackedWaitPopup, openStackedWaitPopup } from "../../../services/popups/WaitPopupMessageStackManager.js";
import { engine } from "../../../shared.js";
import type { NgapRules } from "../NgapRules.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { askToGoOn } from "./askToGoOn.js";
import { tlsWithoutCareMessageTitle } from "./controlTexts.js";
import { stopInvoicing } from "./stopInvoicing.js";

// Attending a remote consultation is a TLS beside other care, and a TLL or a TLD without.

type Callback = (success: boolean) => void;

/** Starts the invoicing again, with the prescription that the user has added, if any. */
export type Restart = (result: CdcSvRuleApplyResult, newPrescriptionId: string | null) => void;

/** The two ways out of a TLS without care. */
interface Exits {
  stop(): void;
  restart(newPrescriptionId: string | null): void;
}

/**
 * The remote-care codes are excluded, so a TLL with a TLS holds no care, while a TLL with an IM
 * does.
 */
const holdsCare = ({ careSessionItems }: NgapCareSession) =>
  careSessionItems.some(({ allowance }) => allowance.isSupport() && !allowance.isTlx());

const isTls = ({ allowance }: NgapCareSessionItem) => allowance.AllowanceCode === AllowanceCode.TLS;

/** Before TLS existed there was no other code to use. */
export function controlUseOfTldAndTll(this: NgapRules, callback: Callback): void {
  const message =
    "Vous ne pouvez pas facturer de <strong>TLL</strong> ou de <strong>TLD</strong> avec des actes de soins associés.\n" +
    "Vous devez modifier la prescription et utiliser des actes <strong>TLS</strong> à la place.";
  for (const session of this.getCareSessions()) {
    const act = session.careSessionItems.find(({ allowance }) => allowance.isTlWithoutCare());
    // All three conditions are needed: a TLL beside IM passes where the TLS control doesn't apply,
    // and so does one beside a TLS alone. stopInvoicing throws, which ends the loop and keeps the
    // callback below from reporting true.
    if (act && session.getTlsControlApplicable() && holdsCare(session)) stopInvoicing(act.invoice, { message });
  }
  callback(true);
}

/** Only the first such passage is asked about: whatever the answer, this invoicing ends. */
export function controlUseOfTls(this: NgapRules, callback: Callback, restart: Restart): void {
  const session = this.getCareSessions().find((session) => session.careSessionItems.some(isTls) && !holdsCare(session));
  if (!session) {
    callback(true);
    return;
  }
  // Fixes the result code and the meaning of stopping in one place, so the later steps only choose
  // an exit.
  const exits: Exits = { stop: () => callback(false), restart: (id) => restart(CdcSvRuleApplyResult.Restart, id) };
  // The session was selected for holding a TLS, so there is a match to find.
  const tls = first(session.careSessionItems, isTls);
  // The second of the Yes and No buttons is the default, so confirming without a choice leads to
  // the correction, not to a second prescription.
  showAndCallback(
    "L'acte <strong>TLS</strong> n'est associé à <strong>aucun autre soin</strong>.\n\n" +
      "Est-ce bien un <strong>TLS</strong> que vous souhaitez coter ?",
    tlsWithoutCareMessageTitle,
    MessageBoxButtons.YesNo,
    MessageBoxIcon.Warning,
    (answer) =>
      answer === DialogResult.Yes
        ? offerSecondPrescription(tls.invoice, session.careSessionDateTime, exits)
        : offerCorrection(tls, exits),
    MessageBoxDefaultButton.Button2,
  );
}

function offerSecondPrescription(invoice: Invoice, time: Date, exits: Exits): void {
  const title = "Je souhaite facturer un TLS";
  const message =
    "L’acte TLS est prévu lorsque l’accompagnement à la téléconsultation est réalisé avec au moins un soin infirmier." +
    "<br/><br/>Pour continuer il faut <b>créer une seconde prescription</b> avec le ou les soins concernés, à la même date, aux même horaires et avec le même prescripteur.";
  // The wizard starts from the callback that closes the wait popup, so the popup isn't left over
  // it. exits.stop can be handed over as it is, being an arrow function that doesn't use this.
  askToGoOn(
    { title, message, invoice, time, goOnText: "Créer une seconde prescription", goOnIcon: "plus-circle" },
    () => closeStackedWaitPopup(() => enterSecondPrescription(invoice, exits)),
    exits.stop,
  );
}

/** The AMO phase will close its wait popup, so that is opened again however the wizard ends. */
function enterSecondPrescription({ PatientId }: Invoice, exits: Exits): void {
  // The outcome is passed on from the popup's own callback, so it is open by then. A saved
  // prescription with the id "second" gives restart("second"); success without a prescription
  // restarts with null, and a failure stops.
  const end = (success: boolean, prescription?: Prescription | null) =>
    openStackedWaitPopup("Chargement...", () => (success ? exits.restart(prescription?.Id ?? null) : exits.stop()));
  try {
    engine.Factory.build().getPrescriptionEditingWizard().startPrescription(end, PatientId);
  } catch (error) {
    // A wizard that throws on starting never calls end, so it is called here after the error has
    // been reported. Without this the invoicing would wait for an answer that doesn't come.
    reportError(error, () => end(false));
  }
}

/** It is shown, not thrown: after an answer the AMO phase no longer catches anything. */
function offerCorrection({ invoice, invoiceItem }: NgapCareSessionItem, exits: Exits): void {
  const problem = new CdcSvRulePrescriptionException(
    invoice,
    invoiceItem,
    "Je ne souhaite pas facturer un TLS",
    "Vous devez <b>modifier la prescription existante</b> et remplacer le TLS (peut-être par un <b>TLD</b> ou <b>TLL</b>).",
  );
  // The id is read inside the callback, because problem receives it only during the correction. It
  // is null if no new prescription was stored, and the invoicing restarts all the same; any result
  // other than Restart stops it.
  problem.showProblem(InvoiceStepMode.CreatingPrescriptionWithValidation, (result) =>
    result === CdcSvRuleApplyResult.Restart ? exits.restart(problem.newPrescriptionId) : exits.stop(),
  );
}
