/*
 * Opens the act's popup on a double of the popup manager and presses its button twice, to show
 * that one opening stores one act.
 */
import { expect, test, vi } from "vitest";
import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { closeNothing } from "../../../foundation/messages/clickHandlers.js";
import { UiElementType } from "../../../foundation/messages/UiElementType.js";
import { aCare } from "../../../records/prescriptions/prescriptions.fixture.js";
import { PopupDouble } from "../../../records/settings/PopupDouble.fixture.js";
import type { ManyTreatmentCareJPCModel } from "../../../wizard/steps/cares/ManyTreatmentCareJPCModel.js";
import { openCarePopup } from "./carePopup.js";

test("a double click on « Valider » adds the act once", () => {
  const popups = PopupDouble.install();
  const [rows, care] = [[aCare()], aCare()];
  const model = { treatmentCare: care } as ManyTreatmentCareJPCModel;
  // Unknown is the mode in which the button appends the act instead of updating a row.
  const { Unknown: mode } = PageControllerMode;
  openCarePopup({ view: "EditTreatmentCare", model, mode, rows, original: null, onStored: vi.fn() });
  const [button] = popups.getCurrentContext()?.uiElementManager.byType(UiElementType.ButtonInfo) ?? [];
  for (const _click of [1, 2]) button?.callback?.(closeNothing);
  expect([rows.length, care.LineNumber]).toEqual([2, 2]);
});
