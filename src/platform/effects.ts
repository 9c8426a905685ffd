import type { HtmlElement, PageAnimation } from "./elements.js";
import { styleOf } from "./measures.js";

const flat = { height: "0px", paddingTop: "0px", paddingBottom: "0px", marginTop: "0px", marginBottom: "0px" };

/** What an element looks like while it is gone, and while it is there. */
const effects = {
  fade: (element: HtmlElement) => [{ opacity: "0" }, { opacity: styleOf(element, "opacity") }],
  // A panel that closes is out of reach at once, and only its room closes smoothly.
  slide: (element: HtmlElement, isVisible: boolean) =>
    [flat, { height: styleOf(element, "height") }].map((size) => ({
      ...size,
      overflow: "hidden",
      visibility: isVisible ? styleOf(element, "visibility") : "hidden",
    })),
};

export type Effect = keyof typeof effects;

export const isEffect = (name: string): name is Effect => Object.hasOwn(effects, name);

const milliseconds = 200;
const running = new WeakMap<HtmlElement, PageAnimation>();
const page = globalThis as { matchMedia?(query: string): { readonly matches: boolean } };

/**
 * Shows or hides an element, unless it already is. Its `hidden` changes at once, and only the eye has to wait.
 * `onShown` follows a showing.
 */
export function changeVisibility(element: HtmlElement, isVisible: boolean, effect: Effect, onShown?: () => void): void {
  if (element.hidden !== isVisible) return;
  running.get(element)?.cancel();
  element.hidden = false;
  const isStill = page.matchMedia?.("(prefers-reduced-motion: reduce)").matches ?? true;
  const animation = isStill ? null : play(element, isVisible, effect);
  element.hidden = !isVisible;
  if (animation) {
    running.set(element, animation);
    if (isVisible && onShown) animation.onfinish = onShown;
  } else if (isVisible) onShown?.();
}

function play(element: HtmlElement, isVisible: boolean, effect: Effect): PageAnimation {
  // Its own display keeps an element in sight that is hidden already. Older web views ignore that, and hide it at once.
  const display = styleOf(element, "display");
  const looks = effects[effect](element, isVisible).map((look) => ({ display, ...look }));
  return element.animate(isVisible ? looks : looks.reverse(), milliseconds);
}
