/*
 * Goes through the rows once they are drawn and adds a class to those for which no entry of the
 * menu column applies; a grid without such a column is left as it is.
 */
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import type { GridEvent } from "./GridOptions.js";
import { MenuGridColumn } from "./MenuGridColumn.js";

/** Marks the rows whose menu would offer nothing. */
export class MenuDisableManager {
  onDataBound<Item extends object>({ sender }: GridEvent<Item>): void {
    const menus = sender.columns.filter((column): column is MenuGridColumn<Item> => column instanceof MenuGridColumn);
    const menu = singleOrDefault(menus, null);
    if (!menu) return;
    for (const { row, item } of sender.view()) {
      // One entry is enough, and one without a condition counts for every row. An empty list of
      // entries marks all rows.
      const isOffered = menu.items.some((entry) => !entry.isCallbackActive || entry.isCallbackActive(item));
      if (!isOffered) row.classList.add("mdmDisabled");
    }
  }
}
