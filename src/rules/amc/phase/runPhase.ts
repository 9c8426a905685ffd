/*
 * Runs the AMC phase over a list of invoices: a chain of checks on support, rights and flow, then
 * a conclusion that depends on the manager's mode. Every step is asynchronous and hands over by
 * calling done, so a step that never calls it would halt the phase. Invoicing ends in pricing,
 * formula selection in a choice for a single invoice.
 */
import { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { withCurrentAmoParts } from "../../../invoicing/processing/AmoPhaseRerun.js";
import type { SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import { runInTurn } from "../../../invoicing/processing/runInTurn.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { InvoiceADRiAmcSupportChecker } from "../../securing/adri/complementary/InvoiceADRiAmcSupportChecker.js";
import { InvoiceAmcFlowChecker } from "../checks/InvoiceAmcFlowChecker.js";
import { InvoiceAmcRightsChecker } from "../checks/InvoiceAmcRightsChecker.js";
import { InvoiceAmcSupportChecker } from "../checks/InvoiceAmcSupportChecker.js";
import { InvoiceFlowChecker } from "../checks/InvoiceFlowChecker.js";
import { ForcingIndicatorManager } from "../forcing/ForcingIndicatorManager.js";
import type { PhaseAmcManager } from "./PhaseAmcManager.js";
import { priceInvoices } from "./priceInvoices.js";
import { selectFormula } from "./selectFormula.js";

/** Each step takes all the invoices before the next one starts, and shows its own messages. */
export function runPhase(
  manager: PhaseAmcManager,
  invoices: readonly Invoice[],
  isSupportFormulaAllowed: boolean,
  callback: SuccessCallback,
): void {
  const { invoiceContext: context, mode } = manager;
  // The steps must use the list and the end callback received here, not the outer invoices and
  // callback, or they would bypass what withCurrentAmoParts does around the run.
  withCurrentAmoParts(context, invoices, callback, (list, end) => {
    const tables = context.requireBillingContext();
    // The order counts: letters are rechecked once the flow checks are through, and pricing or
    // selection comes last, on invoices already checked.
    runInTurn(
      [
        (done) => new InvoiceAmcSupportChecker().processInvoices(list, done),
        (done) => new InvoiceADRiAmcSupportChecker(tables.invoiceStepMode, tables).processInvoices(list, done),
        (done) => new InvoiceAmcRightsChecker(tables).processInvoices(list, done),
        (done) => new InvoiceAmcFlowChecker(tables, mode).checkAmcFlowType(list, isSupportFormulaAllowed, done),
        (done) => new InvoiceFlowChecker(context).processInvoices(list, done),
        (done) => new ForcingIndicatorManager(context).recheckInvoiceLevelAmcDomainForcingIndicators(list, done),
        (done) => conclude(mode, manager, list, done),
      ],
      end,
    );
  });
}

const conclude = chooseBy<PhaseAmcMode, void, [PhaseAmcManager, Invoice[], SuccessCallback]>("KelmEnums.PhaseAmcMode", {
  [PhaseAmcMode.Invoicing]: priceInvoices,
  // The null line means that the formula is chosen for the invoice as a whole. onlyOne is
  // evaluated first, so a wrong count throws before any selection starts, though after the checks
  // have run.
  [PhaseAmcMode.AmcFormulaSelection]: (manager, invoices, done) =>
    selectFormula(manager, onlyOne(invoices), null, done),
});

/**
 * One invoice is returned as it is. With two, another is set and the first message is thrown; with
 * an empty list invoice is undefined and the second one is.
 */
function onlyOne([invoice, another]: readonly Invoice[]): Invoice {
  if (invoice && !another) return invoice;
  throw new InvalidOperationException(
    another
      ? "La sélection d'une formule de calcul AMC pour une attestation ne sait pas gérer plusieurs factures."
      : "La sélection d'une formule de calcul AMC nécessite une facture sur laquelle les STS puissent s'appuyer.",
  );
}
