/*
 * Holds which actions on the complementary part are on offer and turns them into the entries of a
 * choice list. One table ties each boolean flag to its action code, and both the list and the test
 * for an empty choice walk that table. A model starts with every flag false, so the AMC phase
 * manager has to set flags before either method says anything useful. `Ui2EngineProviderBase`
 * keeps to that order: it creates the model, has the flags set, and opens the screen only if one
 * of them is true.
 */
import { PhaseAmcAction, PhaseAmcActionHelper } from "../../codes/amcPhase/PhaseAmcAction.js";
import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../records/invoices/line/InvoiceItem.js";

/** The flag that offers each action, in the order of the screen. */
const actions = {
  CorrectAmcInfosIsVisible: PhaseAmcAction.CorrectAmcInfos,
  SelectAmcFormulaForInvoiceIsVisible: PhaseAmcAction.SelectAmcFormulaForInvoice,
  ForceTotalRefoundableAmountByTypingIsVisible: PhaseAmcAction.ForceTotalRefoundableAmountByTyping,
  SwitchToHTPIsVisible: PhaseAmcAction.SwitchToHTP,
  SwitchToTPIsVisible: PhaseAmcAction.SwitchToTP,
  SelectOtherTeletransConventionIsVisible: PhaseAmcAction.SelectOtherTeletransConvention,
  PracticeCoordinateTPIsVisible: PhaseAmcAction.PracticeCoordinateTP,
  AcsCoordinatedPaymentVisible: PhaseAmcAction.AcsTpiFlowByCoordinatedPayment,
  AcsStandardSvProcedureVisible: PhaseAmcAction.AcsTpiFlowByStandardSvProcedure,
  DoNotTeletransAmcIsVisible: PhaseAmcAction.DoNotTeletransAmc,
  CorrectAmcFormulaParamIsVisible: PhaseAmcAction.CorrectAmcFormulaParam,
  RemoveInvoiceItemAmcFormulaIsVisible: PhaseAmcAction.RemoveInvoiceItemAmcFormula,
  SelectAmcFormulaForActIsVisible: PhaseAmcAction.SelectAmcFormulaForAct,
  DeleteForcedRefoundableAmountIsVisible: PhaseAmcAction.DeleteForcedRefoundableAmount,
  KeepTypedAmountIsVisible: PhaseAmcAction.KeepTypedAmount,
  ContinueIsVisible: PhaseAmcAction.Continue,
  ForceRefoundableAmountApplyTicketModerateurIsVisible: PhaseAmcAction.ForceRefoundableAmountApplyTicketModerateur,
  ForceRefoundableAmountPartMaxIsVisible: PhaseAmcAction.ForceRefoundableAmountPartMax,
  ForceRefoundableAmountByTypingAmountIsVisible: PhaseAmcAction.ForceRefoundableAmountByTypingAmount,
  SwitchToHtpAmoIsVisible: PhaseAmcAction.SwitchToHtpAmo,
  SwitchToTpAmoIsVisible: PhaseAmcAction.SwitchToTpAmo,
  ShowAmcConventionsListIsVisible: PhaseAmcAction.ShowAmcConventionsList,
  ShowSelectedAmcConventionIsVisible: PhaseAmcAction.ShowSelectedAmcConvention,
  CalculateInvoiceAmcAmountIsVisible: PhaseAmcAction.CalculateInvoiceAmcAmount,
} as const;

/**
 * Taking the type from the table ties it to the class: under strict checking, a key added above
 * without a field of that name makes `this[flag]` fail to compile. Two of the names end in
 * `Visible` without `Is`, so a flag can't be derived from its action's name.
 */
export type ActionFlag = keyof typeof actions;

/**
 * `Object.keys` returns these names in the order they are written, so moving an entry of the table
 * moves it on the screen.
 */
const flags = Object.keys(actions) as ActionFlag[];

/** The choice of one action on the complementary part of an invoice or a line. The AMC phase sets its flags. */
export class EditStsModel {
  CorrectAmcInfosIsVisible = false;
  SelectAmcFormulaForInvoiceIsVisible = false;
  ForceTotalRefoundableAmountByTypingIsVisible = false;
  SwitchToHTPIsVisible = false;
  SwitchToTPIsVisible = false;
  SelectOtherTeletransConventionIsVisible = false;
  PracticeCoordinateTPIsVisible = false;
  AcsCoordinatedPaymentVisible = false;
  AcsStandardSvProcedureVisible = false;
  DoNotTeletransAmcIsVisible = false;
  CorrectAmcFormulaParamIsVisible = false;
  RemoveInvoiceItemAmcFormulaIsVisible = false;
  SelectAmcFormulaForActIsVisible = false;
  DeleteForcedRefoundableAmountIsVisible = false;
  KeepTypedAmountIsVisible = false;
  ContinueIsVisible = false;
  ForceRefoundableAmountApplyTicketModerateurIsVisible = false;
  ForceRefoundableAmountPartMaxIsVisible = false;
  ForceRefoundableAmountByTypingAmountIsVisible = false;
  SwitchToHtpAmoIsVisible = false;
  SwitchToTpAmoIsVisible = false;
  ShowAmcConventionsListIsVisible = false;
  ShowSelectedAmcConventionIsVisible = false;
  CalculateInvoiceAmcAmountIsVisible = false;

  /**
   * `Ui2EngineProviderBase` applies the action that the screen's callback hands over and doesn't
   * read this field.
   */
  selectedPhaseAmcAction = PhaseAmcAction.None;

  constructor(
    public invoiceObject: Invoice | InvoiceItem,
    public popupTitle: string,
  ) {}

  /**
   * Built anew from the current flags at each call. With only `ContinueIsVisible` true it gives
   * one entry, the `Continue` code with its text; with no flag set it gives an empty array.
   */
  getDataSource(): ValueTextTuple<PhaseAmcAction>[] {
    return flags
      .filter((flag) => this[flag])
      .map((flag) => new ValueTextTuple(actions[flag], PhaseAmcActionHelper.toText(actions[flag])));
  }

  isAnyActionVisible(): boolean {
    return flags.some((flag) => this[flag]);
  }
}
