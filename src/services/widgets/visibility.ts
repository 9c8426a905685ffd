import { changeVisibility, isEffect } from "../../platform/effects.js";
import type { HtmlElement } from "../../platform/elements.js";
import { globals } from "../../shared.js";

/** Of a bound element's data attributes. */
interface VisibilityData {
  readonly visibleEffect?: string;
  readonly visibleAutoscroll?: string;
}

/** At once, or with the effect "fade" or "slide", after which the page scrolls to what has appeared. */
export function showVisibility(field: HtmlElement, isVisible: boolean, data: VisibilityData = {}): void {
  const { visibleEffect: effect, visibleAutoscroll } = data;
  if (effect && isEffect(effect)) {
    const scroll = () => visibleAutoscroll !== "false" && field.scrollIntoView({ block: "nearest" });
    changeVisibility(field, isVisible, effect, scroll);
    return;
  }
  if (effect) globals.tracer.log(`effect ${effect} not supported`);
  field.hidden = !isVisible;
}
