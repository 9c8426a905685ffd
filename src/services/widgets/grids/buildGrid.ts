import type { HtmlElement } from "../../../platform/elements.js";
import { Grid } from "./Grid.js";
import type { GridOptions } from "./GridOptions.js";
import { WidgetGridHeaderMenuManager } from "./WidgetGridHeaderMenuManager.js";

/** Builds a grid on an element, with the tools menu that one of its columns may ask for. */
export function buildGrid<Item extends object>(element: HtmlElement, options: GridOptions<Item> = {}): Grid<Item> {
  const headerMenu = WidgetGridHeaderMenuManager.build(options);
  const grid = new Grid(element, options);
  headerMenu?.activeToolsMenu(element);
  return grid;
}
