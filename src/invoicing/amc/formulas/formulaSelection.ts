/*
 * Prepares a trial invoice of one act and lets the two pricing phases choose its convention and
 * formula. The tables are loaded first, then the professionals, and only then is the invoice built
 * and passed through the AMO phase and the AMC phase. A choice is written to the support, and the
 * open form, if there is one, remembers for which payer it was made. When nothing comes of it, the
 * support is left alone and the caller gets false with no flow.
 */
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { eAcsTpiFlowType, eAcsTpiFlowTypeHelper } from "../../../codes/amc/eAcsTpiFlowType.js";
import { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import { AmoPhaseMode } from "../../../codes/amo/AmoPhaseMode.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { guarded } from "../../../foundation/exceptions/guarded.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { single } from "../../../foundation/lists/elements.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import { InvoicingParameter } from "../../../records/settings/InvoicingParameter.js";
import { getAllHp } from "../../../services/professionals/hpRequests.js";
import { engine, globals } from "../../../shared.js";
import { BillingContext } from "../../contexts/BillingContext.js";
import { InvoicingInvoiceContext } from "../../contexts/invoicingRun/InvoicingInvoiceContext.js";
import { EditAmcSupportModelBase } from "../edition/EditAmcSupportModelBase.js";
import { AmcSupportFormulaSelectionContext } from "./AmcSupportFormulaSelectionContext.js";
import { storeFormula } from "./storedFormula.js";
import { buildTrialInvoice } from "./trialInvoice.js";

/**
 * Null means that nothing was chosen, because the user gave up or a phase stopped.
 */
type Selected = (invoice: Invoice | null) => void;

/** Lets the user choose a support's convention and formula, as invoicing one act would. Saving is the caller's task. */
export function selectAmcSupportFormula(
  support: AmcSupportBase,
  patient: Patient,
  secureType: SecureType,
  callback: (success: boolean, flow: AmcFlowType) => void,
): void {
  const fail = () => callback(false, AmcFlowType.None);
  // This one date selects the tables and dates the whole trial invoice, so the act is priced with
  // the tables of its own day.
  const refDate = support.builAmcSupportRefDate();
  if (isAcsWithoutInsurer(support, refDate)) {
    explainAcsSetting(fail);
    return;
  }
  // Looked up before anything is loaded: a form that was left later on is still known here and can
  // tell so. It is undefined when no open form edits this support, and the choice is then stored
  // without that test.
  const form = formOf(support);
  const keepChoiceFor = (payer: string) => (invoice: Invoice | null) => {
    // Nothing covers the form while the professionals load: it may be left before the choice is made.
    if (!invoice || form?.isLeft) return fail();
    // The trial has a single act, and its formula is the choice. It may be missing, while the
    // convention is still stored.
    storeFormula(support, invoice.SelectedConventionCompositeKey ?? null, single(invoice.InvoiceItems).amcFormula);
    // Must follow the storing, because the validation later recognises this formula by identity.
    // The new entry starts without the mark of a dropped one.
    if (form) form.formerFormula = { formula: support.AmcSupportFormula, payer };
    callback(true, invoice.AmcFlowType);
  };
  AmcSupportFormulaSelectionContext.load(refDate, (_, tables) => {
    // The load has already shown its error.
    if (!tables) return fail();
    loadProfessionals((hps) => {
      if (!hps) return fail();
      // The payer is read before the phases run, so the formula is remembered for the insurer it
      // was priced with, even if the form names another one meanwhile.
      guarded(keepChoiceFor(support.getPayerKey()), [null], (done) => {
        const invoice = buildTrialInvoice(refDate, support, patient, secureType, holderAmong(hps));
        runPhases(invoice, toBillingContext(tables), done);
      });
    });
  });
}

/** The open form that edits the support. */
const formOf = (support: AmcSupportBase): EditAmcSupportModelBase | undefined =>
  globals.ThePopupManager.contexts
    .flatMap(({ model }) => (model instanceof EditAmcSupportModelBase ? [model] : []))
    .find(({ amcSupport }) => amcSupport === support);

/** Under the standard procedure an ACS is paid by its insurer, whom only an attestation can name. */
function isAcsWithoutInsurer(support: AmcSupportBase, refDate: Date): boolean {
  // The three conditions must hold together. An ACS whose management type is settled, or another
  // flow setting, lets the choice go on.
  const infos = support.getAmcSpecificityInfos(refDate);
  const needsAttestation = infos.computedManagementType === AmcManagementType.AttestationRequired;
  return infos.isAcsTpi() && needsAttestation && InvoicingParameter.isAcsTpiFlowBySvStandard();
}

function explainAcsSetting(callback: () => void): void {
  const { toText } = eAcsTpiFlowTypeHelper;
  showAndCallback(
    `Le type de dispositif de tiers-payant ACS « <strong>${toText(eAcsTpiFlowType.StandardSvProcedure)}</strong> » choisi dans les <strong>réglages de facturation</strong>` +
      " ne permet pas de sélectionner une formule de calcul pour le n° d'organisme complémentaire indiqué." +
      `\n\nEn choisissant le type de dispositif « <strong>${toText(eAcsTpiFlowType.AmoCoordinatedPayment)}</strong> », une formule de calcul sera appliquée automatiquement.` +
      "\n\nSi tel est votre souhait, enregistrez votre saisie actuelle <strong>sans la formule</strong> puis allez dans les « <strong>Réglages / Facturation</strong> ».",
    "Sélection de la formule impossible",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Information,
    callback,
  );
}

/** The conventions depend on the professional's category, and the STS read the data of a real card. */
function loadProfessionals(callback: (hps: Hp[] | null) => void): void {
  getAllHp(false, true, (failure, hps) => {
    // A reply without a list becomes an empty one, which then fails for lack of a holder and not
    // as a failed request.
    if (!failure) return callback(hps ?? []);
    // Set before the box is shown, so the caller hears of the failure only once the user has
    // closed it.
    failure.dialogResultCallback = () => callback(null);
    showAndCallback(failure);
  });
}

/**
 * Among the holders hp-0 and hp-1, a logged hp-1 is taken. If the one logged in isn't a holder,
 * the first holder, hp-0, stands in.
 */
function holderAmong(hps: readonly Hp[]): Hp {
  const holders = hps.filter((hp) => hp.isTitular());
  const hp = holders.find(({ Id }) => Id === globals.KelmConfig.logedHpId) ?? holders[0];
  // Reached when the list is empty or holds no holder. It is thrown inside the guarded call,
  // before any phase starts.
  if (!hp) throw new InvalidOperationException("La sélection d'une formule de calcul nécessite un titulaire.");
  return hp;
}

/**
 * The copy is shallow: the arrays are those of the tables kept in memory, so a phase that changed
 * one would change it for later selections too.
 */
const toBillingContext = (tables: AmcSupportFormulaSelectionContext): BillingContext =>
  Object.assign(new BillingContext(), { ...tables, invoiceStepMode: InvoiceStepMode.EditingAmcSupport });

/**
 * Runs the AMO phase and, if it succeeds, the AMC phase with the same billing context. A failure
 * is shown before the callback gets null, and a stop without one gives null at once.
 */
function runPhases(trial: Invoice, billingContext: BillingContext, callback: Selected): void {
  const amoPhase = new engine.SchemaPhaseAmo(billingContext, AmoPhaseMode.AmcFormulaSelection);
  amoPhase.applyRules([trial], (_step, result, failure, invoices) => {
    if (result === CdcSvRuleApplyResult.Success) {
      // The phase may hand back another instance than it was given.
      guarded(callback, [null], (done) => runAmcPhase(single(invoices ?? []), billingContext, done));
    } else if (failure) failure.show(() => callback(null));
    else callback(null);
  });
}

function runAmcPhase(invoice: Invoice, billingContext: BillingContext, callback: Selected): void {
  const context = new InvoicingInvoiceContext();
  // The billing context has to be in place before the phase is built on this context.
  context.setBillingContext(billingContext);
  const amcPhase = new engine.PhaseAmcManager(context, PhaseAmcMode.AmcFormulaSelection);
  // The phase writes its choice on the invoice it is given, so that same invoice is the result.
  amcPhase.selectAmcSupportFormula(invoice, (success) => callback(success ? invoice : null));
}
