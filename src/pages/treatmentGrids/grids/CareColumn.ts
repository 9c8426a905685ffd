import type { HtmlElement } from "../../../platform/elements.js";
import { appendElement, query } from "../../../platform/elements.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { GridColumn } from "../../../services/widgets/grids/GridOptions.js";
import { TextBox } from "../../../services/widgets/inputs/TextBox.js";

export type CareColumn = GridColumn<TreatmentCare>;

interface ColumnSettings extends CareColumn {
  /** The classes of its cells. */
  marks?: string;
  align?: "center" | "left";
  /** While one of its cells is edited. */
  editingWidth?: number;
}

export const tabStop = "grid-editable-cell";

/** Centred, and only editable with an editor of its own, unless it says otherwise. */
export function careColumn({ marks, align = "center", editingWidth, ...column }: ColumnSettings): CareColumn {
  const style = `text-align: ${align};`;
  const attributes = { style, class: marks, "data-width": column.width, "data-editing-width": editingWidth };
  return { editable: column.editor !== undefined, ...column, attributes, headerAttributes: { style } };
}

/** A column whose check box takes the focus itself. `box` is the class by which its handler finds it. */
export function checkColumn(
  box: string,
  isChecked: (care: TreatmentCare) => unknown,
  { isDisabled, ...settings }: ColumnSettings & { isDisabled?: () => boolean },
): CareColumn {
  return careColumn({
    ...settings,
    marks: `${tabStop} grid-auto-focus`,
    template: () => `<input type="checkbox" class="${box}">`,
    update(cell, care) {
      const input = query("input", cell);
      if (input) Object.assign(input, { checked: Boolean(isChecked(care)), disabled: isDisabled?.() ?? false });
    },
  });
}

export function addInput(cell: HtmlElement): HtmlElement {
  const input = appendElement(cell, "input");
  Object.assign(input.style, { width: "100%", boxSizing: "border-box" });
  return input;
}

/** An input that keeps a code in the care, for the page to make a list of. */
export const addCodeInput = (
  cell: HtmlElement,
  care: TreatmentCare,
  field: "AllowanceCode" | "IfdCode" | "CostQualifier",
): HtmlElement => new TextBox(addInput(cell)).bindTo(care, field).element;
