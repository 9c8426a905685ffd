import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { firstCharUp } from "../../../foundation/texts/casing.js";
import { appendElement, type HtmlElement, query, queryAll, setAttributes } from "../../../platform/elements.js";
import { endClick } from "../../../platform/endClick.js";
import { selectText } from "../inputs/selectText.js";
import { buildGrid } from "./buildGrid.js";
import type { Grid } from "./Grid.js";
import type { CellEvent, GridColumn } from "./GridOptions.js";
import { visibleCellsOf } from "./GridTables.js";
import { cellsBeyond } from "./gridGestures.js";

export interface NumberedItem {
  LineNumber?: number | null;
}

const addLinkClasses = "svg-button qfx-ajout-liste dsiReadonly onlyInvoicedReadonly svg-button-add-inline";

/** An empty grid is as high as one of two rows. */
const leastRows = 2;
const rowHeight = 37;

/** In milliseconds. */
const editorSettlesIn = 100;

const isTabStop = (cell: HtmlElement) => cell.classList.contains("grid-editable-cell");
const focusesItself = (cell: HtmlElement) => cell.classList.contains("grid-auto-focus");

/**
 * An editable grid over a list of numbered items. Tab stops at the cells of class "grid-editable-cell", and goes
 * into the own input of one that also has "grid-auto-focus".
 */
export abstract class WidgetGridManager<Item extends NumberedItem = NumberedItem> {
  form: HtmlElement | null = null;
  firstLineNumber = 1;
  items: Item[] = [];
  private builtGrid: Grid<Item> | null = null;
  private band: HtmlElement | null = null;
  private addLink: HtmlElement | null = null;

  /** The noun of one item in the messages, in lower case. */
  abstract getItemName(): string;
  abstract isMaleItem(): boolean;

  get grid(): Grid<Item> {
    if (!this.builtGrid) throw new InvalidOperationException("La propriété grid n'a pas été initialisée.");
    return this.builtGrid;
  }

  /** `onAdd` appends an item to the list. `onChanged` runs after each drawing of the rows and each closed cell. */
  buildEditableGrid(
    element: HtmlElement,
    form: HtmlElement | null,
    columns: GridColumn<Item>[],
    areLinesSelectable: boolean,
    onAdd: (() => unknown) | null,
    firstLineNumber = 1,
    resizeEditedColumn = false,
    onChanged?: ((event?: CellEvent<Item>) => void) | null,
  ): Grid<Item> {
    this.form = form;
    this.firstLineNumber = firstLineNumber;
    this.builtGrid = buildGrid(element, {
      columns,
      selectable: areLinesSelectable,
      navigatable: areLinesSelectable,
      editable: true,
      dataBound: () => {
        this.placeBand();
        onChanged?.();
      },
      cellClose: (event) => onChanged?.(event),
      edit: ({ cell }) => {
        for (const input of queryAll("input", cell)) selectText(input, editorSettlesIn);
        if (resizeEditedColumn) this.fitColumnsTo(cell);
      },
    });
    this.addBand(onAdd);
    this.listenToTab();
    return this.grid;
  }

  setDataSource(items: Item[]): void {
    this.items = items;
    this.grid.setDataSource(items);
  }

  // Items.

  /** An only item needs no selection. Where there is none to take, the user is told, with the verb of the action. */
  getGridSelectedItem(verb: string): Item | null {
    const [first, second] = this.items;
    const item = this.grid.selectedItem ?? (second ? null : first);
    if (item) return item;
    const [name, ending] = [this.getItemName(), this.isMaleItem() ? "" : "e"];
    if (first) {
      const title = `${firstCharUp(name)} non sélectionné${ending}`;
      showAndCallback(`Veuillez sélectionner un${ending} ${name} à ${verb}.`, title);
    } else showAndCallback(`Il n'y a aucun${ending} ${name} à ${verb}.`, `Aucun${ending} ${name}`);
    return null;
  }

  onUpItem(): void {
    this.moveSelectedItem("monter", -1);
  }

  onDownItem(): void {
    this.moveSelectedItem("descendre", 1);
  }

  private moveSelectedItem(verb: string, step: number): void {
    const item = this.getGridSelectedItem(verb);
    if (!item) return;
    const index = this.items.indexOf(item);
    if (this.items[index + step]) this.moveItem(index, index + step, item);
  }

  moveItem(oldIndex: number, newIndex: number, item: Item): void {
    if (this.items[oldIndex] !== item) return;
    this.items.splice(oldIndex, 1);
    this.items.splice(newIndex, 0, item);
    this.showNewOrder();
    this.grid.select(this.grid.rowOf(item));
  }

  /** The row that takes the item's place is selected, or else the one before. */
  onRemoveItem(given?: Item | null): void {
    const item = given ?? this.getGridSelectedItem("enlever");
    const index = item ? this.items.indexOf(item) : -1;
    if (index < 0) return;
    endClick();
    this.items.splice(index, 1);
    this.showNewOrder();
    const rows = this.grid.rows();
    this.grid.select(rows[index] ?? rows[index - 1]);
  }

  numberLineIndex(): void {
    for (const [index, item] of this.items.entries()) item.LineNumber = index + this.firstLineNumber;
  }

  private showNewOrder(): void {
    this.numberLineIndex();
    this.grid.refresh();
    this.scrollToEnd();
  }

  /** The buttons are under the grid, and must stay under the mouse. */
  private scrollToEnd(): void {
    const page = this.form?.closest(".popUpPage");
    if (page) page.scrollTop = page.scrollHeight;
  }

  // Cells.

  selectRowAndEditCell(cell: HtmlElement): void {
    this.grid.editCell(cell);
  }

  selectLastRowAndEditCell(): void {
    const cell = visibleCellsOf(this.grid.rows().at(-1)).find(isTabStop);
    if (cell) this.selectRowAndEditCell(cell);
  }

  /**
   * Tab moves on when it is released, or when the next letter is typed before: a fast typist rolls over the keys. Shift
   * may then belong to that letter already, so the direction is that of the press.
   */
  private listenToTab(): void {
    const { content, table } = this.grid.tables;
    let heldTab: { isBackward: boolean } | null = null;
    // From a field before the grid, the press itself isn't heard here. A click may give the table the focus too.
    table.addEventListener("focus", () => {
      heldTab ??= { isBackward: false };
    });
    content.addEventListener("click", () => {
      heldTab = null;
    });
    content.addEventListener("focusout", ({ relatedTarget = null }) => {
      if (!content.contains(relatedTarget)) heldTab = null;
    });
    const moveOn = (focused: HtmlElement, isBackward: boolean) => {
      if (focused === this.addLink) this.grid.clearSelection();
      else this.onTabReleased(isBackward);
      heldTab = null;
    };
    content.addEventListener("keydown", ({ key, target, shiftKey = false }) => {
      if (key === "Tab") {
        heldTab = { isBackward: shiftKey };
        const stop = target === this.addLink ? undefined : this.stopAhead(shiftKey);
        // The browser ticks a box only where it had the focus when the space was pressed.
        if (stop && focusesItself(stop)) this.focusOwnInput(stop);
      } else if (heldTab && key?.length === 1) moveOn(target, heldTab.isBackward);
    });
    content.addEventListener("keyup", ({ key, target, shiftKey = false }) => {
      if (key === "Tab") moveOn(target, heldTab?.isBackward ?? shiftKey);
    });
  }

  /** The grid has moved on by one cell when the key was pressed; that may be one to pass over. */
  private stopAhead(isBackward: boolean): HtmlElement | undefined {
    const { currentCell } = this.grid;
    if (currentCell && isTabStop(currentCell)) return currentCell;
    return cellsBeyond(this.grid, currentCell, isBackward).find(isTabStop);
  }

  private onTabReleased(isBackward: boolean): void {
    const { currentCell, editedCell } = this.grid;
    const stop = this.stopAhead(isBackward);
    if (!stop) this.leaveGrid(isBackward);
    else if (focusesItself(stop)) this.focusOwnInput(stop);
    else if (isBackward && stop === currentCell && stop !== editedCell) this.leaveGrid(isBackward);
    else this.selectRowAndEditCell(stop);
  }

  private focusOwnInput(stop: HtmlElement): void {
    const cell = this.grid.setCurrentCell(stop);
    if (!cell) return;
    this.grid.select(cell.parentElement);
    query("input", cell)?.focus();
  }

  private leaveGrid(isBackward: boolean): void {
    this.grid.closeCell();
    // From the table itself, the next Shift+Tab goes to what precedes the grid.
    if (isBackward) this.grid.tables.table.focus();
    else this.addLink?.focus();
    this.grid.clearSelection();
  }

  /** The last column may be wider than its editor needs. Narrower, the cell would slip from under a double click. */
  private fitColumnsTo(editedCell: HtmlElement): void {
    for (const [index, cell] of visibleCellsOf(editedCell.parentElement).entries()) {
      const { width = "0", editingWidth = "0" } = cell.dataset;
      const widths = cell === editedCell ? [width, editingWidth] : [width];
      const widest = Math.max(...widths.map(Number.parseFloat));
      if (widest) this.grid.setColumnWidth(index, widest);
    }
  }

  // The band under the rows.

  private addBand(onAdd: (() => unknown) | null): void {
    this.band = appendElement(this.grid.tables.content, "div", { id: "gridBottom" });
    if (!onAdd) return;
    this.band.setAttribute("style", "position: relative; height: 40px; overflow: hidden");
    const link = appendElement(this.band, "a", { id: "addInlineButton", className: addLinkClasses });
    this.addLink = setAttributes(link, { href: "#", "aria-label": "Ajouter" });
    link.addEventListener("click", (event) => {
      event.preventDefault();
      this.addRow(onAdd);
    });
    const strip = appendElement(this.band, "div");
    strip.setAttribute("style", "position: absolute; top: 0; left: 46px; width: 800px; height: 100%");
    strip.addEventListener("click", () => this.grid.closeCell());
  }

  private placeBand(): void {
    if (this.band) this.band.style.marginTop = `${Math.max(leastRows - this.grid.items.length, 0) * rowHeight}px`;
  }

  private addRow(onAdd: () => unknown): void {
    this.grid.closeCell();
    this.grid.clearSelection();
    setTimeout(() => {
      onAdd();
      // A plain list announces nothing.
      if (this.grid.rows().length !== this.items.length) this.grid.refresh();
      this.selectLastRowAndEditCell();
      // Fast clicks on the link add as many rows.
      endClick(this.band);
      this.scrollToEnd();
    });
  }
}
