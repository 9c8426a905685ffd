import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { all } from "../../../foundation/lists/querying.js";
import type { Checkable } from "../../../foundation/model/CheckableItem.js";
import { type HtmlElement, type PageEvent, query, raiseEvent } from "../../../platform/elements.js";
import { findElement, pageHandlers } from "../../../platform/page.js";
import { InputTypeHelper } from "../page/InputType.js";
import { buildGrid } from "./buildGrid.js";
import { checkBoxColumn, checkBoxSelector } from "./checkBoxColumn.js";
import type { Grid } from "./Grid.js";
import type { GridOptions, Template } from "./GridOptions.js";

/** A grid whose first column checks its rows. A locked row keeps its state whatever is clicked. */
export class CheckableDataGrid<Item extends Checkable = Checkable> {
  private readonly grid: Grid<Item>;
  private readonly masterCheckbox: HtmlElement | null = null;

  /**
   * `host` is an element or its identifier. `onChecked` runs after every handled click. Without
   * `useBindingInTemplate`, a single click reaches its item only through one of the last two flags, or a group.
   */
  constructor(
    host: string | HtmlElement,
    options: GridOptions<Item>,
    checkboxColumnEnabled: boolean,
    private readonly useGroupedItems: boolean,
    defaultMasterCheckboxChecked: boolean,
    private readonly onChecked?: (() => void) | null,
    useBindingInTemplate = true,
    footerTemplate: Template | null = null,
    private readonly toggleItemWhenChecked = false,
    private readonly selectOnlyOne = false,
  ) {
    const { sortable = true, editable = false, scrollable = true, resizable = true, columns = [] } = options;
    const isMasterChecked = selectOnlyOne ? null : Boolean(defaultMasterCheckboxChecked);
    const checkColumn = checkBoxColumn<Item>({ isMasterChecked, isBound: useBindingInTemplate, footerTemplate });
    this.grid = buildGrid(findHost(host), {
      ...options,
      ...{ sortable, editable, scrollable, resizable },
      columns: checkboxColumnEnabled ? [checkColumn, ...columns] : columns,
      dataBound: (event) => {
        options.dataBound?.(event);
        fitRowsIntoHost(event.sender);
      },
    });
    if (!checkboxColumnEnabled) return;
    this.masterCheckbox = query("#masterCheck", this.grid.element);
    this.masterCheckbox?.addEventListener("click", ({ target }) => this.onMasterClick(target));
    this.grid.tables.body.addEventListener("click", (event) => this.onRowClick(event));
  }

  getWidgetGrid(): Grid<Item> {
    return this.grid;
  }

  /** Locked ones too. */
  getSelectedItems(): Item[] {
    return this.grid.items.filter(({ isChecked }) => isChecked);
  }

  getItemsLength(): number {
    return this.grid.items.length;
  }

  /** A click in a row doesn't do this; the page does, from `onChecked`. */
  updateMasterCheckboxCheckedState(): void {
    if (!this.masterCheckbox) return;
    const checkable = this.grid.items.filter(({ isCheckable }) => isCheckable);
    this.masterCheckbox.checked = all(checkable, ({ isChecked, isLocked }) => isChecked || isLocked);
  }

  /** It also reaches the rows that show no box. */
  private onMasterClick(master: HtmlElement): void {
    this.setUnlocked(this.grid.items, () => Boolean(master.checked));
    this.onChecked?.();
  }

  private onRowClick(event: PageEvent): void {
    const { target } = event;
    const item = this.grid.dataItem(target);
    const isOnBox = InputTypeHelper.isCheckbox(target);
    if (!item || !(isOnBox || this.checkCellOf(item)?.contains(target))) return;
    event.stopPropagation();
    const box = isOnBox ? target : this.boxOf(item);
    if (!box || box.disabled || box.hidden) return;
    if (!isOnBox) box.checked = !box.checked;
    if (item.isLocked) {
      box.checked = !box.checked;
      pageHandlers.alert(item.lockedMessage);
    } else {
      // Each box is found by its item: the rows of a sorted grid don't stand in the list's order.
      for (const changed of this.check(item, Boolean(box.checked))) this.announce(changed);
    }
    this.onChecked?.();
  }

  /** Gives the items whose boxes tell of the change. */
  private check(clicked: Item, isChecked: boolean): Item[] {
    const { items } = this.grid;
    if (this.useGroupedItems && clicked.groupId) {
      const group = items.filter(({ groupId }) => groupId === clicked.groupId);
      return this.setUnlocked(group, () => isChecked);
    }
    if (this.selectOnlyOne) this.setUnlocked(items, (item) => item === clicked && isChecked);
    else if (this.toggleItemWhenChecked) clicked.isChecked = isChecked;
    return [clicked];
  }

  /** Writes silently and draws once, since a list may hold many rows. */
  private setUnlocked(items: readonly Item[], stateOf: (item: Item) => boolean): Item[] {
    const unlocked = items.filter(({ isLocked }) => !isLocked);
    for (const item of unlocked) item.isChecked = stateOf(item);
    this.grid.refresh();
    return unlocked;
  }

  private announce(item: Item): void {
    const box = this.boxOf(item);
    if (box) raiseEvent(box, "change");
  }

  private checkCellOf(item: Item): HtmlElement | null {
    return this.grid.cellOf(item, this.grid.columns[0]);
  }

  private boxOf(item: Item): HtmlElement | null {
    return this.checkCellOf(item)?.querySelector(checkBoxSelector) ?? null;
  }
}

function findHost(host: string | HtmlElement): HtmlElement {
  const element = typeof host === "string" ? (findElement(host) as HtmlElement | null) : host;
  if (!element) throw new ArgumentException(`Impossible de retrouver l'élément correspondant à #${host}`);
  return element;
}

/** A host without a height of its own follows its rows, so the former height must not count. */
function fitRowsIntoHost<Item extends object>({ element, tables: { content } }: Grid<Item>): void {
  const { scrollTop } = content;
  content.style.height = "";
  const others = [...element.children].filter((child) => child !== content);
  const height = others.reduce((rest, { offsetHeight }) => rest - offsetHeight, element.clientHeight);
  if (height > 0) content.style.height = `${height}px`;
  content.scrollTop = scrollTop;
}
