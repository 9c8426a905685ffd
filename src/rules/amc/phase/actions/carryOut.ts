/*
 * Routes one correction by the user to the function that performs it. The request is bundled into
 * a Correction, and a table keyed by the action picks the handler from the amount, formula, flow
 * or convention functions. Handlers return nothing: they answer through done, possibly much later,
 * after a screen has closed.
 */
import { AmcConventionSelectionAction } from "../../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { PhaseAmcAction } from "../../../../codes/amcPhase/PhaseAmcAction.js";
import { chooseBy } from "../../../../foundation/enums/chooseBy.js";
import { guarded } from "../../../../foundation/exceptions/guarded.js";
import type { SuccessCallback } from "../../../../invoicing/processing/InvoiceActionProcessor.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../../records/invoices/line/InvoiceItem.js";
import type { PhaseAmcManager } from "../PhaseAmcManager.js";
import * as amounts from "./amounts.js";
import type { Correction } from "./Correction.js";
import * as conventions from "./conventions.js";
import * as flows from "./flows.js";
import * as formulas from "./formulas.js";

/**
 * The outcome goes through the correction's done, so a handler that forgets to call it leaves the
 * caller waiting.
 */
type Action = (correction: Correction) => void;

/**
 * Hands on a copy without the line, so an act chosen on the screen can't narrow the action: a
 * typed total of 4 lands on the invoice and the act keeps its amount.
 */
const onWholeInvoice =
  (action: Action): Action =>
  (correction) =>
    action({ ...correction, line: null });

const changeFlowBy =
  (decision: AmcConventionSelectionAction): Action =>
  (correction) =>
    flows.changeFlow(correction, decision);

/**
 * Answers false because nothing was changed.
 */
const doNothing: Action = ({ done }) => done(false);

const Decision = AmcConventionSelectionAction;

/**
 * Handlers receive the correction but not the action. The two that serve a pair of switches must
 * therefore tell the direction from the invoice, and the three flow changes get their decision
 * bound in advance. A value without an entry, such as None, ends in a shown error.
 */
const perform = chooseBy<PhaseAmcAction, void, [Correction]>("KelmEnums.PhaseAmcAction", {
  [PhaseAmcAction.ForceRefoundableAmountApplyTicketModerateur]: amounts.applyTicketModerateur,
  [PhaseAmcAction.ForceRefoundableAmountPartMax]: amounts.applyMaximalAmount,
  [PhaseAmcAction.ForceRefoundableAmountByTypingAmount]: amounts.typeAmount,
  [PhaseAmcAction.ForceTotalRefoundableAmountByTyping]: onWholeInvoice(amounts.typeAmount),
  [PhaseAmcAction.DeleteForcedRefoundableAmount]: amounts.removeForcedAmount,
  [PhaseAmcAction.CalculateInvoiceAmcAmount]: amounts.priceAgain,

  [PhaseAmcAction.SelectAmcFormulaForAct]: formulas.chooseFormula,
  [PhaseAmcAction.SelectAmcFormulaForInvoice]: onWholeInvoice(formulas.chooseFormula),
  [PhaseAmcAction.CorrectAmcFormulaParam]: formulas.correctParams,
  [PhaseAmcAction.RemoveInvoiceItemAmcFormula]: formulas.removeFormulaAndDiagnosis,
  [PhaseAmcAction.KeepTypedAmount]: formulas.removeFormula,

  [PhaseAmcAction.CorrectAmcInfos]: flows.correctSupport,
  [PhaseAmcAction.SwitchToHtpAmo]: flows.switchAmoThirdPaying,
  [PhaseAmcAction.SwitchToTpAmo]: flows.switchAmoThirdPaying,
  [PhaseAmcAction.SwitchToHTP]: flows.switchAmcThirdPaying,
  [PhaseAmcAction.SwitchToTP]: flows.switchAmcThirdPaying,
  [PhaseAmcAction.DoNotTeletransAmc]: flows.stopTeletransmission,
  [PhaseAmcAction.PracticeCoordinateTP]: changeFlowBy(Decision.ActivateCoordinatedManagement),
  [PhaseAmcAction.AcsTpiFlowByCoordinatedPayment]: changeFlowBy(Decision.ActivateAcsTpiByCoordinatedPayment),
  [PhaseAmcAction.AcsTpiFlowByStandardSvProcedure]: changeFlowBy(Decision.ActivateAcsTpiBySvStandardProcedure),

  [PhaseAmcAction.SelectOtherTeletransConvention]: conventions.selectConvention,
  [PhaseAmcAction.ShowAmcConventionsList]: conventions.showConventions,
  [PhaseAmcAction.ShowSelectedAmcConvention]: conventions.editConvention,

  [PhaseAmcAction.Continue]: doNothing,
  [PhaseAmcAction.DoNothing]: doNothing,
});

export function carryOut(
  manager: PhaseAmcManager,
  action: PhaseAmcAction,
  invoice: Invoice,
  line: InvoiceItem | null,
  callback: SuccessCallback,
): void {
  // The list holds what the callback receives when the action fails, so an error is reported as
  // false. Handlers wrap later replies in resume, as the typed amount does with the host's answer.
  guarded(callback, [false], (done, resume) => perform(action, { manager, invoice, line, done, resume }));
}
