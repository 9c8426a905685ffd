import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../records/invoices/line/InvoiceItem.js";
import { globals } from "../../shared.js";
import type { ScreenAnswer } from "../../wizard/screens/Engine2UiProvider.js";
import type { Ui2EngineProviderBase } from "../../wizard/screens/Ui2EngineProviderBase.js";
import { UiProvider } from "../../wizard/screens/UiProvider.js";
import { ShowInvoiceItemsModel } from "../../wizard/steps/invoices/ShowInvoiceItemsModel.js";
import { ShowInvoicesModel } from "../../wizard/steps/invoices/ShowInvoicesModel.js";
import { InvoiceStepAdmWizard } from "../wizardDriver/InvoiceStepAdmWizard.js";
import { modelOnShow } from "../wizardDriver/stepOnShow.js";
import { itemAt } from "./screens/answerWith.js";

// The host names an invoice by its position on the invoices screen, and an act by its position on the acts screen.

type Callback = (success: boolean) => void;

/** Carries a correction out. It ends with `done`, or with `drop` where the host gets no answer. */
type Open = (done: Callback, drop: () => void) => void;

/** The copies on which a line is being corrected. */
const inCorrection = new WeakSet<Invoice>();

export function openEditInvoiceItems(
  this: Ui2EngineProviderBase,
  index: number,
  callback: ScreenAnswer<Invoice>,
): void {
  if (isBusy()) {
    callback(false, null);
    return;
  }
  const model = modelOnShow(ShowInvoicesModel);
  this.engineOpenEditInvoiceItems(model, at(model.invoices, index), (success, copy) => {
    // The copy must not take the place of an invoice that is being validated, secured or corrected.
    const isInTime = !isBusy() || (copy != null && inCorrection.has(copy));
    callback(success && isInTime, copy);
  });
}

export function openSelectEditStsActionOnInvoice(this: Ui2EngineProviderBase, index: number, callback: Callback): void {
  if (isBusy()) {
    callback(false);
    return;
  }
  const model = modelOnShow(ShowInvoicesModel);
  const invoice = at(model.invoices, index);
  const onCorrected = (success: boolean) => {
    model.calculateTotaux();
    callback(success);
  };
  correct(onCorrected, (done, drop) =>
    this.engineOpenSelectEditStsActionOnInvoice(model.phaseAmcManager, invoice, done, drop),
  );
}

export function openEditAmoPart(this: Ui2EngineProviderBase, index: number, callback: Callback): void {
  correctAct(index, callback, (model, line, done) => this.engineOpenEditAmoPart(model.invoice, line, done));
}

export function openEditAmcPart(this: Ui2EngineProviderBase, index: number, callback: Callback): void {
  correctAct(index, callback, (...args) => this.engineOpenEditAmcPart(...args));
}

export function openOtherActionsOnAmcPart(this: Ui2EngineProviderBase, index: number, callback: Callback): void {
  correctAct(index, callback, (...args) => this.engineOpenOtherActionsOnAmcPart(...args));
}

/** Asked of every run: while a complementary is corrected, the step on show is that of an inner one. */
const isBusy = (): boolean => InvoiceStepAdmWizard.contextStack.some(({ wizard }) => !wizard.acceptsMoves());

function correct(callback: Callback, open: Open, onEnded?: () => void): void {
  const end = (success: boolean | null) => {
    onEnded?.();
    if (success !== null) callback(success);
  };
  const work = (done: typeof end) => open(done, () => done(null));
  const wizard = globals.InvoiceStepWizard;
  if (wizard) wizard.whileEditing(end, [false], work);
  else work(end);
}

function correctAct(
  index: number,
  callback: Callback,
  open: (model: ShowInvoiceItemsModel, line: InvoiceItem, ...ends: Parameters<Open>) => void,
): void {
  if (isBusy()) {
    callback(false);
    return;
  }
  const [model, line] = actOnShow(index);
  inCorrection.add(model.invoice);
  correct(
    callback,
    (...ends) => open(model, line, ...ends),
    () => inCorrection.delete(model.invoice),
  );
}

function actOnShow(index: number): [ShowInvoiceItemsModel, InvoiceItem] {
  const model = UiProvider.singleton.engine2ui.peekModel();
  if (!(model instanceof ShowInvoiceItemsModel)) {
    throw new InvalidOperationException("L'écran des actes de la facture n'est pas affiché.");
  }
  return [model, at(model.invoice.InvoiceItems, index)];
}

function at<T>(list: readonly T[], index: number): T {
  const item = itemAt(list, index);
  if (!item) throw new ArgumentException(`L'index ${index} est en dehors de la liste.`);
  return item;
}
