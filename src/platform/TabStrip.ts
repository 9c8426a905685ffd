import type { HtmlElement } from "./elements.js";

export interface TabEvent {
  readonly index: number;
  readonly item: HtmlElement;
  readonly contentElement: HtmlElement | null;
}

export interface TabSelection extends TabEvent {
  /** Keeps the tab that is on show. */
  preventDefault(): void;
}

interface TabStripHandlers {
  /** The user has clicked a tab, which isn't shown yet. */
  onSelect?(event: TabSelection): void;
  onActivate?(event: TabEvent): void;
}

/**
 * Makes tabs of an element that holds a list and then a panel for each of its items. The page's styles draw them by
 * the classes "active", "disabled" and "tab-content", and fade in the panel that gets "fadeIn".
 */
export class TabStrip {
  /** The first tab, unless the markup marks another as active. */
  selectedIndex: number;

  constructor(
    readonly element: HtmlElement,
    private readonly handlers: TabStripHandlers = {},
  ) {
    for (const panel of this.panels()) panel.classList.add("tab-content");
    for (const item of this.items()) item.addEventListener("click", () => this.onClick(item));
    const marked = this.items().findIndex((item) => item.classList.contains("active"));
    this.selectedIndex = Math.max(marked, 0);
    this.showSelected();
  }

  items(): HtmlElement[] {
    return [...(this.element.firstElementChild?.children ?? [])];
  }

  panels(): HtmlElement[] {
    return [...this.element.children].slice(1);
  }

  /** Shows a tab without asking `onSelect`. */
  activate(index: number): void {
    const item = this.items()[index];
    if (!item) return;
    this.selectedIndex = index;
    this.showSelected();
    this.handlers.onActivate?.(this.describe(item));
  }

  private onClick(item: HtmlElement): void {
    const tab = this.describe(item);
    if (tab.index === this.selectedIndex || item.classList.contains("disabled")) return;
    let isPrevented = false;
    const preventDefault = () => {
      isPrevented = true;
    };
    this.handlers.onSelect?.({ ...tab, preventDefault });
    if (!isPrevented) this.activate(tab.index);
  }

  private describe(item: HtmlElement): TabEvent {
    const index = this.items().indexOf(item);
    return { index, item, contentElement: this.panels()[index] ?? null };
  }

  private showSelected(): void {
    for (const [index, item] of this.items().entries()) item.classList.toggle("active", index === this.selectedIndex);
    for (const [index, panel] of this.panels().entries()) {
      panel.hidden = index !== this.selectedIndex;
      panel.classList.toggle("fadeIn", !panel.hidden);
    }
  }
}
