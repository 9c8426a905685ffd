import { type HtmlElement, onEventWithin } from "../../../platform/elements.js";
import type { GridColumn, GridEvent } from "./GridOptions.js";

const isSubRow = (row: HtmlElement | undefined) => row?.classList.contains("sggSubRow") ?? false;

/** Shows main rows and their sub-rows, such as a writing and its breakdown, as groups. The data stay flat. */
export class SimpleGroupableGridManager<Item extends object = object> {
  /** The cells that the page's styles erase in sub-rows. */
  static readonly ClassHideable = "sggHideable";

  /** The first `nbOfColumnsToHide` columns are common to a group. */
  constructor(
    readonly mainRowFunc: (item: Item) => boolean,
    readonly subRowFunc: (item: Item) => boolean,
    readonly nbOfColumnsToHide = 0,
  ) {}

  /** Comes before the grid is built, since it changes the columns. */
  setup(element: HtmlElement, columns: readonly GridColumn<Item>[]): void {
    element.classList.add("simple-groupable-grid");
    for (const column of columns.slice(0, this.nbOfColumnsToHide)) {
      const classes = `${column.attributes?.class ?? ""} ${SimpleGroupableGridManager.ClassHideable}`.trim();
      column.attributes = { ...column.attributes, class: classes };
    }
    this.attachHoverEvents(element);
  }

  /** A main row without sub-rows is also the last of its group. */
  onDataBound({ sender }: GridEvent<Item>): void {
    const view = sender.view();
    const isSubItem = (item: Item | undefined) => !!item && !this.mainRowFunc(item) && this.subRowFunc(item);
    for (const [index, { row, item }] of view.entries()) {
      const isMain = this.mainRowFunc(item);
      if (!isMain && !isSubItem(item)) continue;
      row.classList.add("sggElement");
      row.classList.toggle("sggMainRow", isMain);
      row.classList.toggle("sggSubRow", !isMain);
      row.classList.toggle("sggLastSubRow", !isSubItem(view[index + 1]?.item));
    }
  }

  attachHoverEvents(element: HtmlElement): void {
    onEventWithin(element, "mouseover", "tr.sggElement", (row) => this.addActiveClass(row));
    onEventWithin(element, "mouseout", "tr.sggElement", (row) => this.removeActiveClass(row));
  }

  addActiveClass(row: HtmlElement): void {
    for (const member of this.findGroupedRows(row)) member.classList.add("sggHoverActive");
  }

  removeActiveClass(row: HtmlElement): void {
    for (const member of this.findGroupedRows(row)) member.classList.remove("sggHoverActive");
  }

  /** Sub-rows whose main row isn't above them form a group by themselves. */
  findGroupedRows(row: HtmlElement): HtmlElement[] {
    if (!row.classList.contains("sggElement")) return [];
    const rows = [...(row.parentElement?.children ?? [])];
    let first = rows.indexOf(row);
    while (isSubRow(rows[first]) && rows[first - 1]?.classList.contains("sggElement")) first--;
    let end = first + 1;
    while (isSubRow(rows[end])) end++;
    return rows.slice(first, end);
  }
}
