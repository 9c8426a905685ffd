/*
 * Builds the page elements of a grid: a header area, a rows area and, where a column has a footer
 * template, a footer area, each with one fixed-layout table. The constructor empties the host,
 * adds the areas from top to bottom, fills the header and footer rows and leaves the body empty
 * for its user. Hiding and sizing then go through the shared list of tables, so that the columns
 * stay in line across the areas.
 */
import { appendElement, createElement, type HtmlElement, setAttributes } from "../../../platform/elements.js";
import type { GridColumn, Template } from "./GridOptions.js";

/**
 * A function is called anew at each use; null and undefined give an empty markup.
 */
export const renderTemplate = (template: Template | null | undefined): string =>
  typeof template === "function" ? template() : (template ?? "");

/**
 * Gives an array of its own, so a caller may change the row while going through it. A missing row
 * has no cells.
 */
export const cellsOf = (row: HtmlElement | null | undefined): HtmlElement[] => [...(row?.children ?? [])];

/**
 * An index in this list counts visible columns only, as the `col` elements and `setColumnWidth`
 * do.
 */
export const visibleCellsOf = (row: HtmlElement | null | undefined): HtmlElement[] =>
  cellsOf(row).filter((cell) => !cell.hidden);

/** The header, the rows and the footer are tables of their own, so that only the rows scroll. They share their widths. */
export class GridTables<Item> {
  /** The scrolling area of the rows. */
  readonly content: HtmlElement;
  readonly table: HtmlElement;
  readonly body: HtmlElement;
  readonly headerRow: HtmlElement;
  private readonly tables: HtmlElement[] = [];

  constructor(
    private readonly host: HtmlElement,
    private readonly columns: readonly GridColumn<Item>[],
    isScrollable: boolean,
  ) {
    host.replaceChildren();
    const header = this.addArea("grid-header", "thead");
    const { area, table, section } = this.addArea("grid-content", "tbody");
    // One column with a footer is enough; the others then get an empty cell, which keeps the cells
    // aligned with the columns.
    const footer = columns.some((column) => column.footerTemplate) ? this.addArea("grid-footer", "tfoot") : null;
    [this.content, this.table, this.body] = [area, table, section];
    this.headerRow = this.addRow(header.section, "th", (column) => column.headerTemplate ?? column.title);
    if (footer) this.addRow(footer.section, "td", (column) => column.footerTemplate);
    this.showColumns();
    if (isScrollable) this.scrollTogether(footer ? [header.area, footer.area] : [header.area]);
  }

  /** Applies the columns' `hidden` and `width`. A hidden cell keeps its place in its row. */
  showColumns(): void {
    for (const table of this.tables) {
      const [group, section] = table.children;
      // Hidden columns get no `col`, because the browser matches these by position with the cells
      // that are laid out. Widths of 50, 60 (hidden) and 80 leave two of them, 50 and 80.
      group?.replaceChildren(...this.columns.filter(({ hidden }) => !hidden).map(({ width }) => createColumn(width)));
      for (const row of section?.children ?? []) {
        // Here the index counts all columns, as each row keeps its hidden cells. A cell beyond the
        // last column stays visible.
        for (const [index, cell] of cellsOf(row).entries()) cell.hidden = this.columns[index]?.hidden ?? false;
      }
    }
  }

  /**
   * Lasts until the next `showColumns`, which makes the `col` elements again from the columns' own
   * widths. With the second of three columns hidden, index 1 is the third.
   */
  setColumnWidth(visibleIndex: number, width: number): void {
    for (const table of this.tables) {
      const column = cellsOf(table.firstElementChild)[visibleIndex];
      if (column) column.style.width = `${width}px`;
    }
  }

  setWidth(width: number): void {
    for (const table of this.tables) table.style.width = `${width}px`;
  }

  private addArea(className: string, sectionName: string) {
    const area = appendElement(this.host, "div", { className });
    const table = setAttributes(appendElement(area, "table"), { style: "table-layout: fixed; width: 100%" });
    appendElement(table, "colgroup");
    this.tables.push(table);
    return { area, table, section: appendElement(table, sectionName) };
  }

  private addRow(
    section: HtmlElement,
    cellName: "th" | "td",
    templateOf: (column: GridColumn<Item>) => Template | null | undefined,
  ): HtmlElement {
    const row = appendElement(section, "tr");
    for (const column of this.columns) {
      const cell = appendElement(row, cellName, { innerHTML: renderTemplate(templateOf(column)) });
      if (cellName === "th") setAttributes(cell, column.headerAttributes);
    }
    return row;
  }

  private scrollTogether(areas: readonly HtmlElement[]): void {
    // The same gutter is kept free in all areas, so the header and footer don't become wider than
    // the rows beside a scroll bar.
    Object.assign(this.content.style, { overflow: "auto", scrollbarGutter: "stable" });
    // An area with hidden overflow shows no scroll bar but still obeys `scrollLeft`, which the
    // listener below relies on.
    for (const area of areas) Object.assign(area.style, { overflow: "hidden", scrollbarGutter: "stable" });
    this.content.addEventListener("scroll", () => {
      for (const area of areas) area.scrollLeft = this.content.scrollLeft;
    });
  }
}

function createColumn(width: number | undefined): HtmlElement {
  const column = createElement("col");
  if (width !== undefined) column.style.width = `${width}px`;
  return column;
}
