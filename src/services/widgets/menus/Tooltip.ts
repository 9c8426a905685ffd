import { createElement, type HtmlElement, onEventWithin, setAttributes } from "../../../platform/elements.js";
import { floatAt, rectangleOf } from "../../../platform/measures.js";
import { attachWidget } from "../getWidget.js";

export interface TooltipSettings {
  /** Markup. A function is asked at each showing. */
  content: string | ((event: { target: HtmlElement }) => string);
  position?: "top" | "right";
  /** In pixels. */
  width?: number;
  /** Selects the elements within that show it, in place of the element itself. */
  filter?: string;
  /** Stays while the mouse is on it, so that a link in it can be followed. */
  isReachable?: boolean;
}

/** Shows markup beside an element under the mouse or in focus. For a plain text, the `title` attribute is enough. */
export class Tooltip {
  private bubble: HtmlElement | null = null;

  constructor(
    readonly element: HtmlElement,
    private readonly settings: TooltipSettings,
  ) {
    attachWidget(element, this);
    if (settings.filter) {
      onEventWithin(element, "mouseover", settings.filter, (match) => this.show(match));
      element.addEventListener("mouseout", () => this.hide());
      return;
    }
    for (const name of ["mouseenter", "focus"]) element.addEventListener(name, () => this.show());
    for (const name of ["mouseleave", "blur"]) element.addEventListener(name, () => this.leave());
  }

  show(subject = this.element): void {
    this.hide();
    const { content, position = "top", width, isReachable } = this.settings;
    const innerHTML = typeof content === "string" ? content : content({ target: subject });
    const bubble = setAttributes(createElement("div", { className: "widget-tooltip", innerHTML }), { role: "tooltip" });
    const pointerEvents = isReachable ? "auto" : "none";
    Object.assign(bubble.style, { position: "fixed", pointerEvents, width: width ? `${width}px` : "" });
    bubble.addEventListener("mouseleave", () => this.leave());
    // Beside its element, it leaves the page together with that one's row or popup.
    subject.after(bubble);
    this.bubble = bubble;
    const target = rectangleOf(subject);
    const [left, top] =
      position === "top"
        ? [target.left + (target.width - bubble.offsetWidth) / 2, target.top - bubble.offsetHeight]
        : [target.left + target.width, target.top + (target.height - bubble.offsetHeight) / 2];
    floatAt(bubble, Math.max(left, 0), Math.max(top, 0));
  }

  hide(): void {
    this.bubble?.remove();
    this.bubble = null;
  }

  private leave(): void {
    const hideUnlessInUse = () => {
      if (!this.element.matches(":hover, :focus") && !this.bubble?.matches(":hover")) this.hide();
    };
    // The mouse needs a moment to get from the element to its tooltip.
    if (this.settings.isReachable) setTimeout(hideUnlessInUse, 300);
    else this.hide();
  }
}
