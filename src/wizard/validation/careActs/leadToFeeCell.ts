import { type HtmlElement, query, queryAll } from "../../../platform/elements.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { silentFailure, type ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { engine } from "../../../shared.js";

/**
 * On a web page, closing the box of a missing HN fee opens the cell to fill. A box with a callback of its own
 * replaces the caller's, so the failure is reported again from here; without the grid the box gets none.
 */
export function leadToFeeCell(refusal: InputsValidationResult, callback: ValidateCallback): InputsValidationResult {
  const grid = query("#gridActes");
  if (!grid || !refusal.invalidMsgBoxInfo) return refusal;
  refusal.invalidMsgBoxInfo.dialogResultCallback = () => {
    findFeeCell(grid)?.click();
    callback(silentFailure());
  };
  return refusal;
}

const textOf = ({ textContent }: HtmlElement): string => textContent?.trim() ?? "";

/** The first that is empty, or else the last. */
function findFeeCell(grid: HtmlElement): HtmlElement | undefined {
  const title = engine.TreatmentCareGridManager.properties.EXCESS_AMOUNT_COLUMN_TITLE_HN;
  const column = queryAll("thead th", grid).findIndex((header) => textOf(header) === title);
  const cells = queryAll("tbody tr", grid).flatMap((row) => [...row.children][column] ?? []);
  return cells.find((cell) => textOf(cell) === "") ?? cells.at(-1);
}
