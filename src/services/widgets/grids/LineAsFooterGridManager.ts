import type { HtmlElement } from "../../../platform/elements.js";
import type { GridEvent } from "./GridOptions.js";

/** Marks the rows of the data that are to look like footers. */
export class LineAsFooterGridManager<Item extends object = object> {
  static readonly ClassFooter = "lafRow";

  constructor(readonly isFooterFunc: (item: Item) => boolean) {}

  setup(element: HtmlElement): void {
    element.classList.add("line-as-footer-grid");
  }

  onDataBound({ sender }: GridEvent<Item>): void {
    for (const { row, item } of sender.view()) {
      if (this.isFooterFunc(item)) row.classList.add(LineAsFooterGridManager.ClassFooter);
    }
  }
}
