/*
 * Tells which kinds of run show their prescription steps as tabs, and closes or reloads the popup
 * pages on top of the stack.
 */
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { closeThen, closeTopPage } from "../../foundation/messages/clickHandlers.js";
import { PopupPageController } from "../../services/pageControllers/PopupPageController.js";
import { globals } from "../../shared.js";

/** Whether the prescription steps of a run are the tabs of one page. */
export const usesTabbedEditor = chooseBy<InvoiceStepMode, boolean>("KelmEnums.InvoiceStepMode", {
  [InvoiceStepMode.InvoicingNewPrescription]: true,
  [InvoiceStepMode.CreatingPrescription]: true,
  [InvoiceStepMode.ConsultingPrescription]: true,
  [InvoiceStepMode.CreatingPrescriptionWithValidation]: true,
  [InvoiceStepMode.EditingAmcSupport]: false,
  [InvoiceStepMode.InvoicingExistingPrescription]: false,
});

/**
 * Closes one page at a time and goes on only when it has closed. A count of 2 closes two pages and
 * then calls `onClosed`; zero calls it at once.
 */
export function closePages(count: number, onClosed: () => void): void {
  if (count > 0) closeThen(() => closePages(count - 1, onClosed))(closeTopPage);
  else onClosed();
}

/**
 * Does nothing when no popup is open or the top one has another kind of controller.
 */
export function reloadTopPage(): void {
  const controller = globals.ThePopupManager.contexts.at(-1)?.controller;
  if (controller instanceof PopupPageController) controller.reload();
}
