import { createElement, type HtmlElement, setAttributes } from "../../../platform/elements.js";
import { floatAt, rectangleOf } from "../../../platform/measures.js";
import { attachWidget } from "../getWidget.js";

export interface TooltipSettings {
  /** Markup. A function is asked at each showing. */
  content: string | ((event: { target: HtmlElement }) => string);
  position?: "top" | "right";
  /** In pixels. */
  width?: number;
}

/** Shows markup beside an element under the mouse or in focus. For a plain text, the `title` attribute is enough. */
export class Tooltip {
  private bubble: HtmlElement | null = null;

  constructor(
    readonly element: HtmlElement,
    private readonly settings: TooltipSettings,
  ) {
    attachWidget(element, this);
    for (const name of ["mouseenter", "focus"]) element.addEventListener(name, () => this.show());
    for (const name of ["mouseleave", "blur"]) element.addEventListener(name, () => this.hide());
  }

  show(): void {
    this.hide();
    const { content, position = "top", width } = this.settings;
    const innerHTML = typeof content === "string" ? content : content({ target: this.element });
    const bubble = setAttributes(createElement("div", { className: "widget-tooltip", innerHTML }), { role: "tooltip" });
    Object.assign(bubble.style, { position: "fixed", pointerEvents: "none", width: width ? `${width}px` : "" });
    // Beside its element, it leaves the page together with that one's row or popup.
    this.element.after(bubble);
    this.bubble = bubble;
    const target = rectangleOf(this.element);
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
}
