/*
 * Runs every mode through each question of the helper, so a new mode fails here until its traits
 * are listed.
 */
import { expect, test } from "vitest";
import { getValues } from "../../foundation/enums/Enum.js";
import { InvoiceStepMode, InvoiceStepModeHelper } from "./InvoiceStepMode.js";
import { PrescriptionValidationInputsMode } from "./PrescriptionValidationInputsMode.js";

test("what each mode of the wizard does", () => {
  const { forSaving, forInvoicing, forInvoicingOnlyValidation } = PrescriptionValidationInputsMode;
  const { isTunnel, isInvoicing, isEditingMode, isConsultingMode, toPrescriptionValidationInputsMode } =
    InvoiceStepModeHelper;
  const modes = getValues(InvoiceStepMode);
  // Mode 3, `EditingAmcSupport`, is the only one outside the tunnel.
  expect(modes.filter(isTunnel)).toEqual([1, 2, 4, 5, 6]);
  expect(modes.filter(isInvoicing)).toEqual([1, 2]);
  expect(modes.filter(isEditingMode)).toEqual([3, 4, 6]);
  expect(modes.filter(isConsultingMode)).toEqual([5]);
  // In the order of modes 1 to 6: two for invoicing, three for saving, and the last for validation
  // only.
  expect(modes.map(toPrescriptionValidationInputsMode)).toEqual([
    ...[forInvoicing, forInvoicing, forSaving, forSaving, forSaving],
    forInvoicingOnlyValidation,
  ]);
  // 0 is no mode, and the lookup throws instead of answering false.
  expect(() => isTunnel(0 as InvoiceStepMode)).toThrow();
});
