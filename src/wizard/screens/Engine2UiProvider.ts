import type { AmcConventionSelectionAction } from "../../codes/amcPhase/AmcConventionSelectionAction.js";
import type { PhaseAmcAction } from "../../codes/amcPhase/PhaseAmcAction.js";
import type { AmcFormula } from "../../records/amc/formulas/AmcFormula.js";
import type { AmcConvention } from "../../records/amc/normedFiles/AmcConvention.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { ShowInvoiceItemsModel } from "../steps/invoices/ShowInvoiceItemsModel.js";
import type { EditInvoiceItemAmcModel } from "./EditInvoiceItemAmcModel.js";
import type { EditInvoiceItemAmoModel } from "./EditInvoiceItemAmoModel.js";
import type { EditInvoiceItemIkAbatementRateModel } from "./EditInvoiceItemIkAbatementRateModel.js";
import type { EditStsModel } from "./EditStsModel.js";

/** Called once, when the user leaves a screen. Without a success the value means nothing. */
export type ScreenAnswer<T> = (success: boolean, value?: T | null) => void;

/**
 * Opens the screens of the AMC phase and of the corrections of an invoice. While a screen is open its model is on
 * the stack, where the host reads it; it is taken off before the answer is handed on.
 */
export abstract class Engine2UiProvider {
  private readonly models: object[] = [];

  peekModel(): object | null {
    return this.models.at(-1) ?? null;
  }

  /** Counted from the bottom. */
  getModelAt(index: number): object | null {
    return this.models[index] ?? null;
  }

  peekModelIndex(): number {
    return this.models.length - 1;
  }

  pushModel(model: object): void {
    this.models.push(model);
  }

  popModel(): object | null {
    return this.models.pop() ?? null;
  }

  /** For the screens of a run that the host has left, which get no answer. */
  forgetModels(): void {
    this.models.length = 0;
  }

  abstract openSelectEditStsActionRequired(model: EditStsModel, callback: ScreenAnswer<PhaseAmcAction>): void;

  abstract openEditInvoiceItemsRequired(model: ShowInvoiceItemsModel, callback: ScreenAnswer<Invoice>): void;

  abstract openEditAmoPartRequired(model: EditInvoiceItemAmoModel, callback: ScreenAnswer<number>): void;

  abstract openEditAmcAmountRequired(model: EditInvoiceItemAmcModel, callback: ScreenAnswer<number>): void;

  abstract openEditIkAbatementRate(model: EditInvoiceItemIkAbatementRateModel, callback: ScreenAnswer<number>): void;

  abstract openSelectAmcFormulaRequired(
    formulas: readonly AmcFormula[],
    title: string,
    callback: ScreenAnswer<AmcFormula>,
  ): void;

  /** The screen edits the model of a formula's parameters in place. */
  abstract openEditParamsRequired<Model extends object>(model: Model, callback: ScreenAnswer<Model>): void;

  /** Answers with one of the relevant conventions. */
  abstract openRelevantConventionsRequired(
    relevantConventions: readonly AmcConvention[],
    allConventions: readonly AmcConvention[],
    callback: ScreenAnswer<AmcConvention>,
  ): void;

  /** Asks what to do where no convention applies. Without a success the action is `Cancelled`. */
  abstract openSelectAmcConventionAbsenceActionRequired(
    model: object,
    callback: (success: boolean, action: AmcConventionSelectionAction) => void,
  ): void;

  abstract openAmcConventionListRequired(conventions: readonly AmcConvention[], callback: () => void): void;

  abstract openEditAmcConventionRequired(convention: AmcConvention, callback: ScreenAnswer<AmcConvention>): void;
}
