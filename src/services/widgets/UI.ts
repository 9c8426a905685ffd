import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import { toInteger } from "../../foundation/texts/conversions.js";
import { findElement, marginsOf, type PageElement } from "../../platform/page.js";

/** What the small tools of the web pages touch of an element. The phones show no page of the engine. */
export interface WidgetElement extends PageElement {
  readonly tagName: string;
  readonly offsetHeight: number;
  readonly firstElementChild: WidgetElement | null;
  readonly lastElementChild: WidgetElement | null;
  readonly parentElement: { querySelector(selector: string): { value: string } | null } | null;
  readonly classList: { toggle(name: string, isSet: boolean): unknown };
  hidden: boolean;
  disabled?: boolean;
}

const contexts = new WeakMap<object, Record<string, unknown>>();

/** The data that belong to an element of the page, or null. */
export const getContext = (element: object): Record<string, unknown> | null => contexts.get(element) ?? null;

export function getCreateContext(element: object): Record<string, unknown> {
  const context = getContext(element) ?? {};
  contexts.set(element, context);
  return context;
}

export function visible(element: WidgetElement, isVisible: boolean): void {
  element.hidden = !isVisible;
}

/** Without a second argument, shows what is hidden and hides what is shown. */
export const slideToggle = (element: WidgetElement, isVisible = element.hidden): void => visible(element, isVisible);

/** Elements that can't be disabled get a class that greys them out. */
export function enable(element: WidgetElement, isEnabled: boolean): void {
  if (["INPUT", "BUTTON", "TEXTAREA"].includes(element.tagName)) element.disabled = !isEnabled;
  else element.classList.toggle("disabled", !isEnabled);
}

/** The margins of the first and last child can reach beyond those of the element itself. */
export function outerHeightWithMargins(element: WidgetElement): number {
  const { firstElementChild: first, lastElementChild: last } = element;
  const own = marginOf(element, "marginTop") + marginOf(element, "marginBottom");
  const inner = marginOf(first, "marginTop") + marginOf(last, "marginBottom");
  return element.offsetHeight + Math.max(own, inner);
}

const marginOf = (element: WidgetElement | null, side: "marginTop" | "marginBottom"): number =>
  element ? toInteger(marginsOf(element)[side]) : 0;

/** Empties a combo box that shows the text of its empty choice, so that its placeholder appears. */
export function unselectedCbo(id: string, unselectedText: string): void {
  const origin = findElement(id) as WidgetElement | null;
  if (!origin) throw new ArgumentException(`Impossible de retrouver l'élément correspondant à #${id}`);
  const input = origin.parentElement?.querySelector("span input");
  if (!input) {
    throw new ArgumentException(`Impossible de retrouver le champ de la liste #${id} : la liste a-t-elle été créée ?`);
  }
  if (input.value === unselectedText) input.value = "";
}
