/*
 * Finds a page's tabs by a selector and keeps one strip per selector in a static map. `init` runs
 * the base binding first, then calls `initTabStrip` unless the map already has the selector. That
 * builds the strip, stores it and hands its panels to `expandContentDivs`. The event and sizing
 * hooks do nothing here, so a subclass overrides those it needs.
 */
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { Hash } from "../../foundation/objects/Hash.js";
import { type HtmlElement, query } from "../../platform/elements.js";
import { type TabEvent, type TabSelection, TabStrip } from "../../platform/TabStrip.js";
import { PageController } from "./PageController.js";

/** A page with tabs. Controllers that name the same strip share it, and its events reach the one that built it. */
export abstract class WithTabStripPageController extends PageController {
  static readonly tabStrips = new Hash<string, TabStrip>();

  /**
   * Set to "0" only in the controller that builds the strip; one that finds it in the map keeps
   * undefined.
   */
  selectedTabstripIndex?: string;

  abstract getTabStripSelector(): string;

  override init(): void {
    super.init();
    if (!WithTabStripPageController.tabStrips.containsKey(this.getTabStripSelector())) this.initTabStrip();
  }

  getTabStrip(): TabStrip {
    return WithTabStripPageController.tabStrips.get(this.getTabStripSelector());
  }

  getTabStripElement(): HtmlElement | null {
    return query(this.getTabStripSelector());
  }

  initTabStrip(): void {
    const selector = this.getTabStripSelector();
    const element = this.getTabStripElement();
    if (!element) throw new InvalidOperationException(`La page ne contient pas les onglets « ${selector} ».`);
    const tabStrip = new TabStrip(element, {
      onActivate: (event) => this.onTabStripActivated(event),
      onSelect: (event) => this.onTabStripSelected(event),
    });
    // Must come before `resizeAll`, which reads the strip back from the map.
    WithTabStripPageController.tabStrips.add(selector, tabStrip);
    this.selectedTabstripIndex = "0";
    element.parentElement?.classList.add("tabstrip-parent");
    this.resizeAll();
  }

  onTabStripActivated(_event: TabEvent): void {}

  onTabStripSelected(_event: TabSelection): void {}

  expandContentDivs(_panels: readonly HtmlElement[]): void {}

  resizeAll(): void {
    this.expandContentDivs(this.getTabStrip().panels());
  }
}
