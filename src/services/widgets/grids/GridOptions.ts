import type { Attributes, HtmlElement } from "../../../platform/elements.js";
import type { MenuEntry } from "../menus/ClickContextMenu.js";
import type { Grid } from "./Grid.js";

/** Markup, or the function that gives it. */
export type Template = string | (() => string);

export interface HeaderMenu {
  /** Offers the spreadsheet export; a text names its file. */
  excel?: boolean | string | null;
  menus?: readonly MenuEntry[] | null;
}

/** The grid keeps this very object and reads it at each use, so its owner may change `editable` as it goes. */
export interface GridColumn<Item> {
  /** The path of the member that the column shows, sorts by and edits. */
  field?: string;
  /** Of the field, for its default editor. Without it the cell's value tells, and an empty cell is edited as a text. */
  type?: "string" | "number" | "date";
  /** Markup. */
  title?: string;
  headerTemplate?: Template;
  footerTemplate?: Template | null;
  /** In pixels. */
  width?: number;
  hidden?: boolean;
  /** Of each cell, such as `class` and `data-width`. */
  attributes?: Attributes;
  headerAttributes?: Attributes;
  /** A cell's markup; by default the field's value as a text. */
  template?(item: Item): string;
  /** Follows the item in a cell that is drawn, in place of drawing it again when the item changes. */
  update?(cell: HtmlElement, item: Item): void;
  /** The mask of a date that is shown without a template. */
  format?: string;
  /** By default, a column is editable when it has a field or an editor. */
  editable?: boolean | ((item: Item) => boolean);
  /** Fills the emptied cell: `new DatePicker(appendElement(cell, "input")).bindTo(item, "Date")`. */
  editor?(cell: HtmlElement, item: Item): void;
  sortable?: boolean;
  headerMenu?: HeaderMenu | false | null;
}

export interface GridEvent<Item extends object> {
  readonly sender: Grid<Item>;
}

export interface CellEvent<Item extends object> extends GridEvent<Item> {
  readonly cell: HtmlElement;
  readonly item: Item;
}

export interface GridEvents<Item extends object> {
  /** All rows have been drawn anew. */
  dataBound: GridEvent<Item>;
  /** The current cell has moved. Whether it may be edited is asked afterwards. */
  navigate: CellEvent<Item>;
  edit: CellEvent<Item>;
  cellClose: CellEvent<Item>;
}

export type GridHandlers<Item extends object> = {
  [Name in keyof GridEvents<Item>]?: (event: GridEvents<Item>[Name]) => void;
};

export interface ExcelOptions {
  fileName: string;
  filterable: boolean;
  allPages: boolean;
}

export interface GridOptions<Item extends object> extends GridHandlers<Item> {
  columns?: GridColumn<Item>[];
  dataSource?: readonly Item[];
  /** One row at a time. */
  selectable?: boolean;
  /** One cell at a time, in place. */
  editable?: boolean;
  /** By Tab, the arrow keys and Enter. */
  navigatable?: boolean;
  sortable?: boolean;
  scrollable?: boolean;
  resizable?: boolean;
  excel?: ExcelOptions;
  /** Writes the spreadsheet, which is the page's matter. It gets the texts on show, the titles first. */
  excelExport?(rows: string[][], options: ExcelOptions | undefined): void;
}
