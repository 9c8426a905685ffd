import { addDays, datePart } from "../../foundation/dates/arithmetic.js";
import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import type { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import { toInteger } from "../../foundation/texts/conversions.js";
import { changeVisibility } from "../../platform/effects.js";
import { createElement, type HtmlElement, type PageEvent } from "../../platform/elements.js";
import {
  contentSizeOf,
  heightWithMargins,
  isDisplayed,
  rectangleOf,
  scrollParentOf,
  styleOf,
  windowRectangle,
} from "../../platform/measures.js";
import { findElement, marginsOf } from "../../platform/page.js";
import { getWidget } from "./getWidget.js";
import type { DatePicker } from "./inputs/DatePicker.js";
import { NumericBox } from "./inputs/NumericBox.js";

const contexts = new WeakMap<object, Record<string, unknown>>();

/** The data that belong to an element of the page, or null. */
export const getContext = (element: object): Record<string, unknown> | null => contexts.get(element) ?? null;

export function getCreateContext(element: object): Record<string, unknown> {
  const context = getContext(element) ?? {};
  contexts.set(element, context);
  return context;
}

export function visible(element: HtmlElement, isVisible: boolean): void {
  element.hidden = !isVisible;
}

/** Without a second argument, shows what is hidden and hides what is shown. */
export const slideToggle = (element: HtmlElement, isVisible = element.hidden): void =>
  changeVisibility(element, isVisible, "slide");

/** Elements that can't be disabled get a class that greys them out. */
export function enable(element: HtmlElement, isEnabled: boolean): void {
  if (["INPUT", "BUTTON", "TEXTAREA"].includes(element.tagName)) element.disabled = !isEnabled;
  else element.classList.toggle("disabled", !isEnabled);
}

/** A button for the caller to place, which follows the changes of its description. */
export function createButton(info: ButtonInfo, onClick: (event: PageEvent) => void): HtmlElement {
  const className = info.isImportant ? "square-bt" : "square-bt not-important-bt";
  const button = createElement("button", { type: "button", className, innerHTML: info.imageHtml });
  const caption = createElement("span");
  button.appendChild(caption);
  const refresh = () => {
    visible(button, info.visible);
    button.style.display = info.visible ? "inline-block" : "none";
    enable(button, info.enabled);
    button.title = info.title;
    caption.innerHTML = info.text;
  };
  refresh();
  info.bind("change", refresh);
  button.addEventListener("click", onClick);
  return button;
}

/** The margins of the first and last child can reach beyond those of the element itself. */
export function outerHeightWithMargins(element: HtmlElement): number {
  const { firstElementChild: first, lastElementChild: last } = element;
  const own = marginOf(element, "marginTop") + marginOf(element, "marginBottom");
  const inner = marginOf(first, "marginTop") + marginOf(last, "marginBottom");
  return element.offsetHeight + Math.max(own, inner);
}

const marginOf = (element: HtmlElement | null, side: "marginTop" | "marginBottom"): number =>
  element ? toInteger(marginsOf(element)[side]) : 0;

/** Empties a combo box that shows the text of its empty choice, so that its placeholder appears. */
export function unselectedCbo(id: string, unselectedText: string): void {
  const origin = findElement(id) as HtmlElement | null;
  if (!origin) throw new ArgumentException(`Impossible de retrouver l'élément correspondant à #${id}`);
  const input = origin.parentElement?.querySelector("span input");
  if (!input) {
    throw new ArgumentException(`Impossible de retrouver le champ de la liste #${id} : la liste a-t-elle été créée ?`);
  }
  if (input.value === unselectedText) input.value = "";
}

/** Makes numeric boxes tell of each spin and keystroke, and not only when they are left. */
export function setSoonerChangeEvents(elements: Iterable<HtmlElement>): void {
  for (const box of [...elements].flatMap((element) => getWidget(element, NumericBox) ?? [])) {
    box.onSpin(() => box.raiseChange());
    box.field.addEventListener("keyup", () => {
      box.raiseChange();
      box.focus();
    });
  }
}

/** Keeps the end at least so many days after the start. */
export function setPeriodOnDatePicker(start: DatePicker, end: DatePicker, leastDays = 0): void {
  start.onChange((date) => {
    end.min = date ? addDays(datePart(date), leastDays) : new Date(1800, 0, 1);
  });
  end.onChange((date) => {
    start.max = date ? addDays(datePart(date), -leastDays) : new Date(2099, 11, 31);
  });
  start.raiseChange();
  end.raiseChange();
}

/** The room that the element's siblings take in the flow of the page. */
export function getSiblingsHeight(element: HtmlElement): number {
  const takesRoom = (other: HtmlElement) => isDisplayed(other) && styleOf(other, "position") !== "absolute";
  const siblings = [...(element.parentElement?.children ?? [])].filter((other) => other !== element);
  return siblings.filter(takesRoom).reduce((total, other) => total + heightWithMargins(other), 0);
}

export function centerElement(element: HtmlElement): void {
  element.style.top = `${(windowRectangle().height - heightWithMargins(element)) / 2}px`;
}

/** Whether the element meets, or lies wholly in, the pane that scrolls it. To touch is to meet. */
export function isOnScreen(element: HtmlElement, fullVisible = false): boolean {
  const pane = scrollParentOf(element);
  const view = pane ? { ...rectangleOf(pane), ...contentSizeOf(pane) } : windowRectangle();
  const own = rectangleOf(element);
  const fits = (start: number, length: number, viewLength: number) =>
    fullVisible ? start >= 0 && start + length <= viewLength : start + length >= 0 && start <= viewLength;
  return fits(own.left - view.left, own.width, view.width) && fits(own.top - view.top, own.height, view.height);
}
