/*
 * Checks how wizard steps become page addresses and how the progress bar is divided.
 */
import { expect, test } from "vitest";
import { getValues } from "../../foundation/enums/Enum.js";
import { eShowInvoiceMode, eShowInvoiceModeHelper } from "../invoices/eShowInvoiceMode.js";
import { InvoiceStep, InvoiceStepHelper } from "./InvoiceStep.js";

test("a step, or a view that is no step, has its page on the server", () => {
  const { getViewUrl } = InvoiceStepHelper;
  expect(getViewUrl(InvoiceStep.EditBDKSynth)).toBe("InvoiceSteps/GetView?_viewName=EditBDKSynth");
  expect(getViewUrl("EditTreatmentCare")).toBe("InvoiceSteps/GetView?_viewName=EditTreatmentCare");
  // 45 is no member, so it has no name to build an address from.
  expect(() => getViewUrl(45 as InvoiceStep)).toThrow();
  // Keeps the two helpers in agreement on the address of this page.
  expect(eShowInvoiceModeHelper.toViewUrl(eShowInvoiceMode.HadSsiadInvoice)).toBe(
    getViewUrl(InvoiceStep.ShowInvoicesHADSSIAD),
  );
});

test("the stages share the whole progress", () => {
  const stages = getValues(InvoiceStep).filter(InvoiceStepHelper.isStageStep);
  // Written as numbers, so renumbering a stage fails here.
  expect(stages).toEqual([10, 20, 40, 42, 51, 85, 170, 240, 400, 410, 411]);
  // Eleven stages of 100 / 11, about 9.09 each; the rounding of fractions calls for a close
  // comparison.
  expect(stages.length * InvoiceStepHelper.getStageProgressionValue()).toBeCloseTo(100);
});
