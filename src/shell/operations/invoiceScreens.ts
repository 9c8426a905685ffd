import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../records/invoices/line/InvoiceItem.js";
import type { ScreenAnswer } from "../../wizard/screens/Engine2UiProvider.js";
import type { Ui2EngineProviderBase } from "../../wizard/screens/Ui2EngineProviderBase.js";
import { UiProvider } from "../../wizard/screens/UiProvider.js";
import { ShowInvoiceItemsModel } from "../../wizard/steps/invoices/ShowInvoiceItemsModel.js";
import { ShowInvoicesModel } from "../../wizard/steps/invoices/ShowInvoicesModel.js";
import { modelOnShow } from "../wizardDriver/stepOnShow.js";
import { itemAt } from "./screens/answerWith.js";

// The host names an invoice by its position on the invoices screen, and an act by its position on the acts screen.

type Callback = (success: boolean) => void;

export function openEditInvoiceItems(
  this: Ui2EngineProviderBase,
  index: number,
  callback: ScreenAnswer<Invoice>,
): void {
  const model = modelOnShow(ShowInvoicesModel);
  this.engineOpenEditInvoiceItems(model, at(model.invoices, index), callback);
}

export function openSelectEditStsActionOnInvoice(this: Ui2EngineProviderBase, index: number, callback: Callback): void {
  const model = modelOnShow(ShowInvoicesModel);
  this.engineOpenSelectEditStsActionOnInvoice(model.phaseAmcManager, at(model.invoices, index), (success) => {
    model.calculateTotaux();
    callback(success);
  });
}

export function openEditAmoPart(this: Ui2EngineProviderBase, index: number, callback: Callback): void {
  const [model, line] = actOnShow(index);
  this.engineOpenEditAmoPart(model.invoice, line, callback);
}

export function openEditAmcPart(this: Ui2EngineProviderBase, index: number, callback: Callback): void {
  this.engineOpenEditAmcPart(...actOnShow(index), callback);
}

export function openOtherActionsOnAmcPart(this: Ui2EngineProviderBase, index: number, callback: Callback): void {
  this.engineOpenOtherActionsOnAmcPart(...actOnShow(index), callback);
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
