/*
 * Turns each request for an AMC screen into a message to the host and the host's reply into the
 * answer that the wizard expects. The common path pushes the model on the stack, sends the step
 * with the model's index, and on the reply removes the model before the answer is handed on.
 * Replies refer to list entries by position, so the list that was pushed must also be the one that
 * the position is looked up in. Cancelled, empty and incomplete replies mostly end as an
 * unsuccessful answer without a value.
 */
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import type { PhaseAmcAction } from "../../../codes/amcPhase/PhaseAmcAction.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import type { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import type { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { globals } from "../../../shared.js";
import type { EditInvoiceItemAmcModel } from "../../../wizard/screens/EditInvoiceItemAmcModel.js";
import type { EditInvoiceItemAmoModel } from "../../../wizard/screens/EditInvoiceItemAmoModel.js";
import type { EditStsModel } from "../../../wizard/screens/EditStsModel.js";
import { Engine2UiProvider, type ScreenAnswer } from "../../../wizard/screens/Engine2UiProvider.js";
import type { ShowInvoiceItemsModel } from "../../../wizard/steps/invoices/ShowInvoiceItemsModel.js";
import { AmcPhaseUiStep } from "./AmcPhaseUiStep.js";
import { answerWith, itemAt, type Reply } from "./answerWith.js";

/** Has the host show the screens. Their models don't travel: the host reads them on the stack. */
export class Engine2UiObjCProvider extends Engine2UiProvider {
  showUiStep<R>(step: AmcPhaseUiStep, modally: boolean, callback: (reply: R) => void): void {
    globals.tracer.log(`AMC phase UI requested: ${step}`);
    if (!globals.WebViewBridge) {
      throw new NotImplementedException("Le simulateur de tunnel ObjC ne sait pas traiter la phase AMC !");
    }
    // The index is read at sending time, so the model must already be on the stack. With the acts
    // at index 0, an amount screen opened above them is sent with 1.
    const request = { step, modelAmcStackIndex: this.peekModelIndex(), isAmc: true, modally };
    globals.WebViewBridge.callHandler("JumpToUiStep", request, callback);
  }

  openSelectEditStsActionRequired(model: EditStsModel, callback: ScreenAnswer<PhaseAmcAction>): void {
    this.open<{ action: PhaseAmcAction }>(AmcPhaseUiStep.SelectEditStsAction, model, (reply) =>
      answerWith(callback, reply, reply.action),
    );
  }

  openEditInvoiceItemsRequired(model: ShowInvoiceItemsModel, callback: ScreenAnswer<Invoice>): void {
    // The reply carries no invoice. The one that is handed on belongs to the model, where the
    // corrections made while the screen was open are found.
    this.open(AmcPhaseUiStep.EditInvoiceItems, model, ({ success }) => callback(Boolean(success), model.invoice));
  }

  openEditAmcAmountRequired(model: EditInvoiceItemAmcModel, callback: ScreenAnswer<number>): void {
    this.askAmount(AmcPhaseUiStep.EditAmcAmount, model, callback);
  }

  openEditAmoPartRequired(model: EditInvoiceItemAmoModel, callback: ScreenAnswer<number>): void {
    this.askAmount(AmcPhaseUiStep.EditAmoPart, model, callback);
  }

  openEditIkAbatementRate(): void {
    throw new NotImplementedException("La gestion de l'abattement n'est pas encore géré côté mobile");
  }

  openSelectAmcFormulaRequired(
    formulas: readonly AmcFormula[],
    _title: string,
    callback: ScreenAnswer<AmcFormula>,
  ): void {
    // With three formulas, index 2 gives the last one, while index 3 finds nothing and counts as
    // cancelled even if the host reports a success.
    this.open<{ formulaIndex: number }>(AmcPhaseUiStep.SelectAmcFormula, formulas, (reply) =>
      answerWith(callback, reply, itemAt(formulas, reply.formulaIndex)),
    );
  }

  openRelevantConventionsRequired(
    conventionsToDisplay: readonly AmcConvention[],
    allConventions: readonly AmcConvention[],
    callback: ScreenAnswer<AmcConvention>,
  ): void {
    const model = { conventionsToDisplay, allConventions };
    // The position counts in the displayed conventions, not in the full list that travels along in
    // the model.
    this.open<{ amcConventionIndex: number }>(AmcPhaseUiStep.AmcConventionList, model, (reply) =>
      answerWith(callback, reply, itemAt(conventionsToDisplay, reply.amcConventionIndex)),
    );
  }

  openSelectAmcConventionAbsenceActionRequired(
    model: object,
    callback: (success: boolean, action: AmcConventionSelectionAction) => void,
  ): void {
    const step = AmcPhaseUiStep.SelectAmcConventionAbsenceAction;
    // Here a cancellation is an action of its own instead of null. An action sent without a
    // success is dropped too, and the comparison with null lets an action numbered 0 through.
    this.open<{ action: AmcConventionSelectionAction }>(step, model, ({ success, action }) =>
      success && action != null ? callback(true, action) : callback(false, AmcConventionSelectionAction.Cancelled),
    );
  }

  openAmcConventionListRequired(conventions: readonly AmcConvention[], callback: () => void): void {
    const conventionsToDisplay = orderBy(conventions, ({ SignatoryName }) => SignatoryName);
    // This list is for consultation: the callback runs whatever the reply says, and no convention
    // is handed on.
    this.open(AmcPhaseUiStep.AmcConventionList, { conventionsToDisplay }, () => callback());
  }

  /** The answer is the host's plain data. */
  openEditAmcConventionRequired(convention: AmcConvention, callback: ScreenAnswer<AmcConvention>): void {
    // The type promises a record, but the reply has only its data. A receiver that needs the
    // methods of the class must build a record from it first.
    this.open<{ amcConvention: AmcConvention }>(AmcPhaseUiStep.EditAmcConvention, convention, (reply) =>
      answerWith(callback, reply, reply.amcConvention),
    );
  }

  openEditParamsRequired<Model extends object>(model: Model, callback: ScreenAnswer<Model>): void {
    // The very object that was pushed goes back to the caller, so changes made to it during the
    // screen are already in it.
    this.open(AmcPhaseUiStep.EditParams, model, ({ success }) => callback(Boolean(success), model));
  }

  private askAmount(step: AmcPhaseUiStep, model: object, callback: ScreenAnswer<number>): void {
    // A text such as "5,67" is not a finite number and becomes null, which cancels. An amount of 0
    // is kept, since the answer tests for null and not for a falsy value.
    this.open<{ amount: number }>(step, model, (reply) =>
      answerWith(callback, reply, Number.isFinite(reply.amount) ? reply.amount : null),
    );
  }

  /** The model leaves the stack first, so that a screen which the answer opens takes its place. */
  private open<Members>(step: AmcPhaseUiStep, model: object, onReply: (reply: Reply<Members>) => void): void {
    this.pushModel(model);
    // The acts of an invoice stay on show under the screens that correct them.
    this.showUiStep<Reply<Members> | null>(step, step !== AmcPhaseUiStep.EditInvoiceItems, (reply) => {
      // A null reply is replaced by an empty one below, so the handlers can read members without a
      // test and find no success.
      this.popModel();
      onReply(reply ?? {});
    });
  }
}
