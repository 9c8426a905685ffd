/*
 * Draws the cells of a grid, refreshes them when their item changes and turns them into editors.
 * `drawCell` remembers the markup it wrote, and `updateCell` compares with that to avoid needless
 * drawing. `drawEditor` empties the cell but leaves the remembered markup, so a cell leaves
 * editing through `drawCell`, not `updateCell`, which could find no difference.
 */
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { defaultDateFormat } from "../../../foundation/objects/Values.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { appendElement, focusedIn, type HtmlElement } from "../../../platform/elements.js";
import { readPath } from "../../../platform/paths.js";
import { DatePicker } from "../inputs/DatePicker.js";
import { NumericBox } from "../inputs/NumericBox.js";
import { TextBox } from "../inputs/TextBox.js";
import type { GridColumn } from "./GridOptions.js";

/**
 * The browser may give back `innerHTML` in another form than it was set, so the markup is kept as
 * written. Weak keys let removed cells go.
 */
const drawnMarkup = new WeakMap<HtmlElement, string>();

export const valueIn = <Item>({ field }: GridColumn<Item>, item: Item): unknown =>
  field ? readPath(item, field) : null;

/**
 * A template's result is taken as markup, while a plain value is escaped. Null and undefined show
 * nothing, but 0 shows "0".
 */
function markupOf<Item>(column: GridColumn<Item>, item: Item): string {
  if (column.template) return column.template(item);
  const value = valueIn(column, item);
  return escapeText(
    value instanceof Date ? formatDate(value, column.format ?? defaultDateFormat) : String(value ?? ""),
  );
}

export function drawCell<Item>(cell: HtmlElement, column: GridColumn<Item>, item: Item): void {
  const markup = markupOf(column, item);
  drawnMarkup.set(cell, markup);
  cell.innerHTML = markup;
  // Runs last, since setting the markup would wipe out whatever it adds to the cell.
  column.update?.(cell, item);
}

/** Spares a cell that shows the same, and one whose own input the user is working in. */
export function updateCell<Item>(cell: HtmlElement, column: GridColumn<Item>, item: Item): void {
  // Focus on the cell itself doesn't count as use; only focus on something inside it does.
  const isInUse = (focusedIn(cell) ?? cell) !== cell;
  if (column.update) column.update(cell, item);
  else if (!isInUse && markupOf(column, item) !== drawnMarkup.get(cell)) drawCell(cell, column, item);
}

export function isEditable<Item>({ editable, editor, field }: GridColumn<Item>, item: Item): boolean {
  // Comes first, so even `editable: true` has no effect on a column with nothing to edit.
  if (!editor && !field) return false;
  return typeof editable === "function" ? editable(item) : (editable ?? true);
}

const inputOfType = { string: TextBox, number: NumericBox, date: DatePicker };

const typeOf = (value: unknown) => (value instanceof Date ? "date" : typeof value === "number" ? "number" : "string");

/** Without an editor of its own, a column gets the input that suits its type. */
export function drawEditor<Item extends object>(cell: HtmlElement, column: GridColumn<Item>, item: Item): void {
  cell.replaceChildren();
  if (column.editor || !column.field) {
    column.editor?.(cell, item);
    return;
  }
  // The declared type goes before the value's. An empty cell declared "number" thus gets a
  // `NumericBox`, where its null alone would give a `TextBox`.
  const Input = inputOfType[column.type ?? typeOf(valueIn(column, item))];
  const input = appendElement(cell, "input");
  Object.assign(input.style, { width: "100%", boxSizing: "border-box" });
  new Input(input).bindTo(item, column.field);
}
