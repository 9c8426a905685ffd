import { type HtmlElement, raiseEvent } from "../../../platform/elements.js";
import { rectangleOf } from "../../../platform/measures.js";
import { getWidget } from "../getWidget.js";
import { KelmPeriodPicker } from "../inputs/KelmPeriodPicker.js";
import type { PeriodPickerOptions } from "../PeriodPickerModeHelper.js";

export { buildGrid } from "../grids/buildGrid.js";
export { getWidget };

export const getKelmPeriodPicker = (element: HtmlElement): KelmPeriodPicker | null =>
  getWidget(element, KelmPeriodPicker);

/** An element that has its picker keeps it, whatever the options. */
export const kelmPeriodPicker = (element: HtmlElement, options?: Partial<PeriodPickerOptions>): KelmPeriodPicker =>
  getKelmPeriodPicker(element) ?? new KelmPeriodPicker(element, options);

/** Raises "scrollh", with the new position as its `detail`, whenever the element scrolls sideways. */
export function enableHScroll(element: HtmlElement): void {
  if (element.dataset.hScrollEnabled) return;
  element.dataset.hScrollEnabled = "true";
  let position = element.scrollLeft;
  element.addEventListener("scroll", () => {
    if (element.scrollLeft === position) return;
    position = element.scrollLeft;
    raiseEvent(element, "scrollh", { detail: position });
  });
}

/** The share of the way that is covered after a share of the time. */
const easings = {
  linear: (time: number) => time,
  swing: (time: number) => (1 - Math.cos(Math.PI * time)) / 2,
};

export interface ScrollOptions {
  scrollTarget?: HtmlElement | number;
  /** The room left above an element, in pixels. */
  offsetTop?: number;
  duration?: number;
  easing?: keyof typeof easings;
}

type Arrival = (pane: HtmlElement) => void;

const frameLength = 16;

/** Glides a pane to a vertical position, or to an element. */
export function scrollTo(
  pane: HtmlElement,
  target: HtmlElement | number,
  optionsOrCallback?: ScrollOptions | Arrival | null,
  callback?: Arrival,
): void {
  const [options, onArrived] =
    typeof optionsOrCallback === "function" ? [null, optionsOrCallback] : [optionsOrCallback, callback];
  const { scrollTarget = target, offsetTop = 50, duration = 500, easing = "swing" } = options ?? {};
  const from = pane.scrollTop;
  const to =
    typeof scrollTarget === "number" ? scrollTarget : rectangleOf(scrollTarget).top + from - Math.trunc(offsetTop);
  const start = Date.now();
  const step = () => {
    const time = duration >= 1 ? Math.min((Date.now() - start) / Math.trunc(duration), 1) : 1;
    pane.scrollTop = from + (to - from) * easings[easing](time);
    if (time < 1) setTimeout(step, frameLength);
    else onArrived?.(pane);
  };
  step();
}

/** The number then changes only through the input's own arrows. */
export function disabledManuelInputForInputNumber(input: HtmlElement): void {
  for (const name of ["keypress", "paste"]) input.addEventListener(name, (event) => event.preventDefault());
}
