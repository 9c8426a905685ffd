import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { first } from "../../../foundation/lists/elements.js";
import { appendElement, type HtmlElement, type PageEvent, queryAll } from "../../../platform/elements.js";
import { contentSizeOf, rectangleOf, styleOf } from "../../../platform/measures.js";
import { bindSection } from "../DataBinding.js";
import { getWidget } from "../getWidget.js";
import { ContextMenu } from "./ContextMenu.js";

/** An entry needs a sub-menu or an action; the sub-menu wins. */
export interface MenuEntry {
  id?: string;
  /** In pixels. */
  width?: number;
  textHtml: string;
  subMenuItems?: readonly MenuEntry[];
  action?(event: PageEvent): void;
}

const marginUnderButton = 5;

/** A menu that opens beside the button that was clicked. It belongs to that one button. */
export class ClickContextMenu {
  static readonly ClickContextMenuCssClass = "clickContextMenu";
  static readonly GridRootMenuCssClass = "grid-menu";
  static readonly GridSubMenuCssClass = "grid-submenu";
  /** An opening waits this long, for the page's styles to fade out the former menu. */
  readonly CLOSE_ANIM_DURATION = 30;

  /** The root list. */
  readonly menu: HtmlElement;
  readonly contextMenu: ContextMenu;
  menuWidth: number | null = null;
  private endBinding: (() => void) | null = null;

  /** Takes entries to build in the container, or what `buildContextMenu` has built. */
  constructor(entries: readonly MenuEntry[], button: HtmlElement, container: HtmlElement);
  constructor(built: HtmlElement, button: HtmlElement);
  constructor(source: readonly MenuEntry[] | HtmlElement, button: HtmlElement, container: HtmlElement = button) {
    const navigation = "tagName" in source ? source : ClickContextMenu.buildContextMenu(source, container);
    this.menu = first(queryAll(":scope > ul", navigation));
    this.contextMenu = new ContextMenu(this.menu, button, (list) => this.showOrHideSpanIcon(list));
  }

  static buildContextMenu(entries: readonly MenuEntry[], container: HtmlElement): HtmlElement {
    const className = ClickContextMenu.ClickContextMenuCssClass;
    const navigation = appendElement(container, "nav", { id: Guid.newGuid(), className });
    buildList(entries, navigation, ClickContextMenu.GridRootMenuCssClass);
    return navigation;
  }

  static getAllClickContextInDom(): ContextMenu[] {
    return queryAll(`ul.${ClickContextMenu.GridRootMenuCssClass}`).flatMap(
      (list) => getWidget(list, ContextMenu) ?? [],
    );
  }

  /** Two elements without an identifier count as the same. */
  static isTheSame(contextMenu: ContextMenu, element: HtmlElement): boolean {
    return contextMenu.target.id === element.id;
  }

  /** The model serves the bindings in the entries' markup, until another is given. */
  open(button: HtmlElement, model: object | null, openUnderButton = false, openLeftOfButton = false): void {
    if (model) {
      this.endBinding?.();
      this.endBinding = bindSection(this.menu, model);
    }
    const { left, top } = rectangleOf(button);
    setTimeout(() => {
      const { width, height } = contentSizeOf(button);
      const leftEdge = openLeftOfButton ? left + width - this.getMenuWidth() : left + (openUnderButton ? 0 : width);
      this.contextMenu.open(leftEdge, openUnderButton ? top + height + marginUnderButton : top);
      this.menu.parentElement?.classList.add("k-context-menu-ontop");
    }, this.CLOSE_ANIM_DURATION);
  }

  close(): void {
    this.contextMenu.close();
  }

  /** An entry whose sub-entries are all hidden shows no arrow. */
  showOrHideSpanIcon(list: HtmlElement): void {
    for (const entry of list.children) {
      const display = queryAll("li", entry).some(isOffered) ? "block" : "none";
      for (const arrow of queryAll(":scope > span > .menu-arrow", entry)) arrow.style.display = display;
    }
  }

  private getMenuWidth(): number {
    this.menuWidth ||= this.contextMenu.measureWidth();
    return this.menuWidth;
  }
}

/** A binding in an entry's own markup can hide only its label. */
function isOffered(entry: HtmlElement): boolean {
  const isShown = (element: HtmlElement) => styleOf(element, "display") !== "none";
  const hiddenParts = queryAll(":scope > span > :not(.menu-arrow)", entry).filter((part) => !isShown(part));
  const hiddenText = hiddenParts.map(({ textContent }) => textContent).join("");
  return isShown(entry) && !(hiddenParts.length && hiddenText === entry.firstElementChild?.textContent);
}

function buildList(entries: readonly MenuEntry[], container: HtmlElement, className: string): void {
  const list = appendElement(container, "ul", { id: Guid.newGuid(), className, hidden: true });
  for (const { id, width, textHtml, subMenuItems, action } of entries) {
    const entry = appendElement(list, "li", { id: id ?? Guid.newGuid() });
    if (width != null) entry.style.width = `${Math.round(width)}px`;
    const label = appendElement(entry, "span", { className: "menu-label", innerHTML: textHtml });
    if (subMenuItems) {
      appendElement(label, "span", { className: "menu-arrow" });
      buildList(subMenuItems, entry, ClickContextMenu.GridSubMenuCssClass);
    } else if (action) {
      entry.addEventListener("click", action);
    } else {
      throw new InvalidOperationException(
        "L'action ou un sous-menu doit être défini sur l'élément du menu contextuel.",
      );
    }
  }
}
