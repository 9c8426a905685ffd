import { orderBy, orderByDescending } from "../../../foundation/lists/ordering.js";
import type { Comparable } from "../../../foundation/objects/comparer.js";
import { addChangeListener } from "../../../platform/changes.js";
import {
  appendElement,
  createElement,
  focusedIn,
  type HtmlElement,
  query,
  setAttributes,
} from "../../../platform/elements.js";
import { attachWidget } from "../getWidget.js";
import { drawCell, drawEditor, isEditable, updateCell, valueIn } from "./cells.js";
import type { GridColumn, GridEvents, GridHandlers, GridOptions } from "./GridOptions.js";
import { cellsOf, GridTables, visibleCellsOf } from "./GridTables.js";
import { listenToUser } from "./gridGestures.js";

export type SortDirection = "ascending" | "descending";

/**
 * Shows a list as a table, and follows what the list and its items announce. Build it with `buildGrid`. The page's
 * styles draw it by the classes "grid", "selected" (a row), "current-cell" and "edit-cell".
 */
export class Grid<Item extends object = object> {
  readonly columns: readonly GridColumn<Item>[];
  readonly tables: GridTables<Item>;
  /** The list itself, whose order no sorting changes. */
  items: readonly Item[] = [];
  selectedItem: Item | null = null;
  /** Where the keyboard is. */
  currentCell: HtmlElement | null = null;
  editedCell: HtmlElement | null = null;
  sorting: { column: GridColumn<Item>; direction: SortDirection } | null = null;
  private readonly rowItems = new WeakMap<HtmlElement, Item>();
  private readonly itemRows = new Map<Item, HtmlElement>();
  private readonly handlers: GridHandlers<Item>[];
  private listenerEnds: (() => void)[] = [];

  constructor(
    readonly element: HtmlElement,
    readonly options: GridOptions<Item> = {},
  ) {
    this.columns = options.columns ?? [];
    this.handlers = [options];
    this.tables = new GridTables(element, this.columns, options.scrollable ?? true);
    element.classList.add("grid");
    attachWidget(element, this);
    listenToUser(this);
    if (options.dataSource) this.setDataSource(options.dataSource);
  }

  bind<Name extends keyof GridEvents<Item>>(name: Name, handler: (event: GridEvents<Item>[Name]) => void): void {
    this.handlers.push({ [name]: handler });
  }

  private raise<Name extends keyof GridEvents<Item>>(name: Name, event: GridEvents<Item>[Name]): void {
    for (const handlers of this.handlers) handlers[name]?.(event);
  }

  // Rows.

  setDataSource(items: readonly Item[]): void {
    this.items = items;
    this.refresh();
  }

  /** Draws all rows anew. The selected item stays so; the cell in edit is closed. */
  refresh(): void {
    this.closeCell();
    for (const end of this.listenerEnds) end();
    this.listenerEnds = [
      addChangeListener(this.items, () => this.refresh()),
      ...this.items.map((item) => addChangeListener(item, () => this.refreshRow(item))),
    ];
    this.itemRows.clear();
    this.currentCell = null;
    this.tables.body.replaceChildren(...this.sortedItems().map((item) => this.createRow(item)));
    this.select(this.selectedRow);
    this.raise("dataBound", { sender: this });
  }

  /** Brings an item's cells up to date, but for the one in edit. */
  refreshRow(item: Item): void {
    for (const cell of cellsOf(this.rowOf(item))) {
      const column = this.columnOf(cell);
      if (column && cell !== this.editedCell) updateCell(cell, column, item);
    }
  }

  private createRow(item: Item): HtmlElement {
    const row = createElement("tr");
    this.rowItems.set(row, item);
    this.itemRows.set(item, row);
    for (const column of this.columns) {
      const cell = setAttributes(appendElement(row, "td", { hidden: column.hidden ?? false }), column.attributes);
      if (this.options.navigatable) cell.setAttribute("tabindex", "-1");
      drawCell(cell, column, item);
    }
    return row;
  }

  /** In the order on show. */
  rows(): HtmlElement[] {
    return [...this.tables.body.children];
  }

  rowOf(item: Item | null): HtmlElement | null {
    return (item && this.itemRows.get(item)) ?? null;
  }

  /** The item of a row, or of anything inside one. */
  dataItem(element: HtmlElement | null | undefined): Item | null {
    return element ? (this.rowItems.get(element) ?? this.dataItem(element.parentElement)) : null;
  }

  /** The rows on show with their items. */
  view(): { row: HtmlElement; item: Item }[] {
    return [...this.itemRows].map(([item, row]) => ({ row, item }));
  }

  /** Without a direction, the rows come in the list's order again. */
  sort(column: GridColumn<Item>, direction: SortDirection | null): void {
    this.sorting = direction && { column, direction };
    for (const header of cellsOf(this.tables.headerRow)) {
      header.setAttribute("aria-sort", (this.columnOf(header) === column && direction) || "none");
    }
    this.refresh();
  }

  private sortedItems(): readonly Item[] {
    if (!this.sorting) return this.items;
    const { column, direction } = this.sorting;
    const order = direction === "ascending" ? orderBy : orderByDescending;
    return order(this.items, (item) => valueIn(column, item) as Comparable);
  }

  // Selection.

  get selectedRow(): HtmlElement | null {
    return this.rowOf(this.selectedItem);
  }

  select(row: HtmlElement | null | undefined): void {
    this.selectedRow?.classList.remove("selected");
    this.selectedItem = this.options.selectable ? this.dataItem(row) : null;
    this.selectedRow?.classList.add("selected");
  }

  clearSelection(): void {
    this.select(null);
  }

  // Columns.

  columnOf(cell: HtmlElement): GridColumn<Item> | undefined {
    return this.columns[cellsOf(cell.parentElement).indexOf(cell)];
  }

  cellOf(item: Item | null, column: GridColumn<Item> | undefined): HtmlElement | null {
    return (column && cellsOf(this.rowOf(item))[this.columns.indexOf(column)]) ?? null;
  }

  visibleColumns(): GridColumn<Item>[] {
    return this.columns.filter(({ hidden }) => !hidden);
  }

  /** A cell in edit stays open. */
  setColumnVisible(column: GridColumn<Item>, isVisible: boolean): void {
    if (Boolean(column.hidden) === !isVisible) return;
    column.hidden = !isVisible;
    this.tables.showColumns();
  }

  /** By its place among the visible columns. The column's own `width` stays. */
  setColumnWidth(visibleIndex: number, width: number): void {
    this.tables.setColumnWidth(visibleIndex, width);
  }

  // Cells.

  /** Closes another cell in edit. Gives the cell as it is then drawn, since closing may redraw the rows. */
  setCurrentCell(wanted: HtmlElement): HtmlElement | null {
    const [item, column] = [this.dataItem(wanted), this.columnOf(wanted)];
    if (wanted !== this.editedCell) this.closeCell();
    const cell = this.cellOf(item, column);
    if (!cell || !item) return null;
    const hasMoved = cell !== this.currentCell;
    this.currentCell?.classList.remove("current-cell");
    this.currentCell = cell;
    cell.classList.add("current-cell");
    if (!focusedIn(cell)) cell.focus();
    if (hasMoved) this.raise("navigate", { sender: this, cell, item });
    return cell;
  }

  /** Makes the cell the current one, selects its row, and opens its editor where its column allows it. */
  editCell(wanted: HtmlElement): void {
    const cell = this.setCurrentCell(wanted);
    if (!cell) return;
    this.select(cell.parentElement);
    const [item, column] = [this.dataItem(cell), this.columnOf(cell)];
    // A click beside the editor's field has taken the focus from it.
    if (cell === this.editedCell && focusedIn(cell) === cell) focusField(cell);
    if (cell === this.editedCell || !this.options.editable || !item || !column || !isEditable(column, item)) return;
    this.editedCell = cell;
    cell.classList.add("edit-cell");
    drawEditor(cell, column, item);
    // An editor may refuse the item by closing the cell.
    if (cell !== this.editedCell) return;
    focusField(cell);
    this.raise("edit", { sender: this, cell, item });
  }

  closeCell(): void {
    const cell = this.editedCell;
    if (!cell) return;
    this.editedCell = null;
    // A field hands over what was typed when it loses the focus.
    const focused = focusedIn(cell);
    focused?.blur();
    const [item, column] = [this.dataItem(cell), this.columnOf(cell)];
    if (!item || !column) return;
    cell.classList.remove("edit-cell");
    drawCell(cell, column, item);
    this.refreshRow(item);
    if (focused) cell.focus();
    this.raise("cellClose", { sender: this, cell, item });
  }

  saveAsExcel(): void {
    const textsOf = (row: HtmlElement) => visibleCellsOf(row).map((cell) => cell.textContent?.trim() ?? "");
    this.options.excelExport?.([this.tables.headerRow, ...this.rows()].map(textsOf), this.options.excel);
  }
}

const focusField = (cell: HtmlElement) => query("input:not([type=hidden]), select, textarea", cell)?.focus();
