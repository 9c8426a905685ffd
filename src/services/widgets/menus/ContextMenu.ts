import { type HtmlElement, onPageEvent, queryAll } from "../../../platform/elements.js";
import { floatAt } from "../../../platform/measures.js";
import { attachWidget } from "../getWidget.js";

/** The lists directly inside an entry. */
const subMenusOf = (entry: HtmlElement) => queryAll(":scope > ul", entry);

/** Shows nested lists as a menu over the page. A choice, a press elsewhere and Escape close it. */
export class ContextMenu {
  /** Only one is open at a time, so the page needs one pair of listeners for all. */
  private static opened: ContextMenu | null = null;
  private static isListening = false;

  /** `target` is the button that the menu belongs to; `onOpen` hears of each list that is about to show. */
  constructor(
    readonly element: HtmlElement,
    readonly target: HtmlElement,
    private readonly onOpen: (list: HtmlElement) => void,
  ) {
    attachWidget(element, this);
    for (const entry of queryAll("li", element)) this.listenTo(entry);
    this.close();
  }

  /** Lays the menu out unseen where it is closed. */
  measureWidth(): number {
    if (this.isOpen()) return this.element.offsetWidth;
    this.element.hidden = false;
    floatAt(this.element, 0, 0);
    const width = this.element.offsetWidth;
    this.element.hidden = true;
    return width;
  }

  isOpen(): boolean {
    return !this.element.hidden;
  }

  /** At a point of the page. */
  open(left: number, top: number): void {
    ContextMenu.listenToPage();
    ContextMenu.opened?.close();
    ContextMenu.opened = this;
    this.show(this.element);
    floatAt(this.element, left, top);
  }

  close(): void {
    if (ContextMenu.opened === this) ContextMenu.opened = null;
    for (const list of [this.element, ...queryAll("ul", this.element)]) list.hidden = true;
  }

  private show(list: HtmlElement): void {
    list.hidden = false;
    list.style.width = "max-content";
    this.onOpen(list);
  }

  private listenTo(entry: HtmlElement): void {
    const [subMenu] = subMenusOf(entry);
    if (!subMenu) {
      entry.addEventListener("click", () => this.close());
      return;
    }
    entry.style.position = "relative";
    Object.assign(subMenu.style, { position: "absolute", left: "100%", top: "0" });
    entry.addEventListener("mouseenter", () => this.show(subMenu));
    entry.addEventListener("mouseleave", () => {
      subMenu.hidden = true;
    });
  }

  private static listenToPage(): void {
    if (ContextMenu.isListening) return;
    ContextMenu.isListening = true;
    onPageEvent("mousedown", ({ target }) => {
      if (!ContextMenu.opened?.element.contains(target)) ContextMenu.opened?.close();
    });
    onPageEvent("keydown", ({ key }) => {
      if (key === "Escape") ContextMenu.opened?.close();
    });
  }
}
