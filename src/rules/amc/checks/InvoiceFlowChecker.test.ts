/*
 * Checks which documents come out of a secure type, a complementary flow and an AMO amount, and
 * whether the real secure type turns to paper. Further cases cover the correction of a DRE and the
 * combinations that make no document.
 */
import { expect, it, vi } from "vitest";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { InvoicingFlowType as Flow } from "../../../codes/invoices/InvoicingFlowType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { InvoicingInvoiceContext } from "../../../invoicing/contexts/invoicingRun/InvoicingInvoiceContext.js";
import { anInvoice } from "../../../records/invoices/invoices.fixture.js";
import { newPractice } from "../../../records/settings/settings.fixture.js";
import { InvoiceFlowChecker } from "./InvoiceFlowChecker.js";

const { None, NoAmcFlow, InFse, InDre, InDrp } = AmcFlowType;
const { SV_Visite, Paper, HadSsiad, HorsNomenclature } = SecureType;

function check(
  secureType: SecureType,
  amcFlow: AmcFlowType,
  TotalAmo: number,
  context = new InvoicingInvoiceContext(),
) {
  const invoice = anInvoice(undefined, { SecureType: secureType, AmcFlowType: amcFlow, TotalAmo, FlowType: Flow.None });
  const callback = vi.fn();
  new InvoiceFlowChecker(context).processInvoices([invoice], callback);
  // Returned as a function because a failing check calls back only after its message is closed.
  // The test can thus press the button first and read the success, the flow and the real secure
  // type afterwards.
  return () => [...callback.mock.calls.flat(), invoice.FlowType, invoice.realSecureType];
}

// The two InDre rows for a visit show the effect of the amount: with 7 both an FSE and a DRE are
// made, with 0 the DRE alone.
it.each([
  [SV_Visite, NoAmcFlow, 0, Flow.Fse_Only, SV_Visite],
  [SV_Visite, InFse, 0, Flow.Fse_Only, SV_Visite],
  [SV_Visite, InDre, 7, Flow.Fse_And_Dre, SV_Visite],
  [SV_Visite, InDre, 0, Flow.Dre_Only, SV_Visite],
  [SV_Visite, InDrp, 0, Flow.Drp_Only, Paper],
  [Paper, NoAmcFlow, 0, Flow.Fsp_Only, Paper],
  [HadSsiad, InDre, 7, Flow.Dr_HadSsiad, Paper],
  [HorsNomenclature, NoAmcFlow, 0, Flow.Dr_HorsNomenclature, Paper],
])("secure type %i, AMC flow %i and an AMO part of %i make the documents %i", (type, amcFlow, amo, flow, realType) => {
  expect(check(type, amcFlow, amo)()).toEqual([true, flow, realType]);
});

// The same input makes a Dr_HadSsiad on paper in the table above. During a correction the secure
// type has no say and stays as it was.
it("makes nothing but a DRE to correct one", () => {
  const context = new InvoicingInvoiceContext();
  vi.spyOn(context, "isDreCorrectionProcessing").mockReturnValue(true);
  expect(check(HadSsiad, InDre, 7, context)()).toEqual([true, Flow.Dre_Only, HadSsiad]);
});

// The first case fails for want of a complementary flow, the second because a paper care sheet and
// a DRE don't go together. In both the invoice keeps its former flow and secure type.
it.each([
  [SV_Visite, None, "Le type de flux AMC doit d'abord être défini."],
  [Paper, InDre, "pas possible de combiner"],
])("shows why secure type %i and AMC flow %i make no document, and fails", (type, amcFlow, message) => {
  const { host, alert } = newPractice();
  const outcome = check(type, amcFlow, 7);
  expect(alert().message).toContain(message);
  host.press("Ok");
  expect(outcome()).toEqual([false, Flow.None, type]);
});
