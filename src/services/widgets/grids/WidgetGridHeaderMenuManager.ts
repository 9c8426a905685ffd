/*
 * Adds a link to a column's header and opens a menu of tools from it. The work has two steps
 * around the building of the grid: `build` changes the options and the column's header template
 * before the header is drawn, and `activeToolsMenu` finds the drawn link afterwards and listens to
 * it. The generated identifier joins the two steps.
 */
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { type HtmlElement, query } from "../../../platform/elements.js";
import { getWidget } from "../getWidget.js";
import { ClickContextMenu, type MenuEntry } from "../menus/ClickContextMenu.js";
import { Grid } from "./Grid.js";
import type { GridColumn, GridOptions, HeaderMenu } from "./GridOptions.js";
import { renderTemplate } from "./GridTables.js";

/** The tools menu in the header of the one column that asks for it. */
export class WidgetGridHeaderMenuManager<Item extends object = object> {
  /** The identifier of the menu's link. */
  menuHeaderIconSelectExpression = "";
  /** Built at the first click; entries that are added later don't show. */
  toolsMenu: ClickContextMenu | null = null;

  constructor(
    readonly options: GridOptions<Item>,
    readonly column: GridColumn<Item>,
  ) {}

  /** Completes the options of a grid that is about to be built. */
  static build<Item extends object>(options?: GridOptions<Item> | null): WidgetGridHeaderMenuManager<Item> | null {
    const [column, another] = options?.columns?.filter(({ headerMenu }) => headerMenu != null) ?? [];
    if (another) throw new InvalidOperationException("Impossible d'ajouter le menu tools à plusieurs colonnne.");
    if (!options || !column) return null;
    const manager = new WidgetGridHeaderMenuManager(options, column);
    manager.addToolsMenuToColumn();
    return manager;
  }

  private get headerMenu(): HeaderMenu {
    // Gives an object even when the column holds false or null, so that callers can take it apart
    // directly.
    return this.column.headerMenu || {};
  }

  addToolsMenuToColumn(): void {
    const { excel } = this.headerMenu;
    // With `true` the file is named "Export Excel"; a text such as "Stock" is the name itself. An
    // empty text counts as no export. This replaces any `excel` already in the options.
    if (excel) {
      this.options.excel = { fileName: excel === true ? "Export Excel" : excel, filterable: true, allPages: false };
    }
    // A new identifier for each manager keeps the links of several grids on one page apart.
    this.menuHeaderIconSelectExpression = Guid.newGuid();
    // Read before the template is replaced below, and only once: a title function isn't called
    // again at later drawings.
    const title = renderTemplate(this.column.headerTemplate ?? this.column.title);
    this.column.headerTemplate =
      `<div style="display: inline-block">${title}</div>` +
      `<a id="${this.menuHeaderIconSelectExpression}" href="#" class="svg-button qfx-more svgb-more" style="float: right"></a>`;
  }

  activeToolsMenu(element: HtmlElement): void {
    // The attribute form accepts any identifier, whereas `#` followed by a digit isn't a valid
    // selector, and a GUID may begin with one.
    const link = query(`[id="${this.menuHeaderIconSelectExpression}"]`, element);
    link?.addEventListener("click", (event) => {
      event.preventDefault();
      // The header would sort its column.
      event.stopPropagation();
      this.toolsMenu ??= new ClickContextMenu(this.entries(element), link, element.closest("form") ?? element);
      this.toolsMenu.open(link, null);
    });
  }

  private entries(element: HtmlElement): MenuEntry[] {
    const { excel, menus } = this.headerMenu;
    // The grid is looked up when the entry is chosen, so this object needs no reference to it. The
    // export comes before the column's own entries.
    const exporting = { textHtml: "Exporter pour Excel", action: () => getWidget(element, Grid)?.saveAsExcel() };
    return [...(excel ? [exporting] : []), ...(menus ?? [])];
  }
}
