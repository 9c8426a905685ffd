import type { GridColumn } from "./GridOptions.js";

export interface RowMenuEntry<Item> {
  /** Without it, the entry is offered for every row. */
  isCallbackActive?(item: Item): boolean;
}

/** The column of the rows' menu. The page draws its cells, by the options that it gives, and opens the menu. */
export class MenuGridColumn<Item> implements GridColumn<Item> {
  readonly editable = false;

  constructor(
    readonly items: readonly RowMenuEntry<Item>[],
    options: GridColumn<Item> = {},
  ) {
    Object.assign(this, options);
  }
}
