import { type PageElement, pageDocument } from "./page.js";

export interface PageEvent {
  readonly target: HtmlElement;
  /** Where the focus or the mouse comes from or goes to. */
  readonly relatedTarget?: HtmlElement | null;
  /** Of a click: whether it is the first, the second... of a fast hand. */
  readonly detail?: number;
  readonly key?: string;
  /** The key is held down. */
  readonly repeat?: boolean;
  readonly keyCode?: number;
  readonly clientX?: number;
  readonly pointerId?: number;
  readonly ctrlKey?: boolean;
  readonly altKey?: boolean;
  readonly shiftKey?: boolean;
  preventDefault(): void;
  stopPropagation(): void;
  stopImmediatePropagation(): void;
}

export interface PageAnimation {
  onfinish: (() => void) | null;
  cancel(): void;
}

/** An element of a web page. What only a field has is undefined on the others. */
export interface HtmlElement extends PageElement {
  readonly tagName: string;
  readonly isConnected: boolean;
  readonly parentElement: HtmlElement | null;
  readonly firstElementChild: HtmlElement | null;
  readonly lastElementChild: HtmlElement | null;
  readonly nextElementSibling: HtmlElement | null;
  readonly children: Iterable<HtmlElement>;
  readonly dataset: Record<string, string | undefined>;
  readonly style: Record<string, string>;
  readonly classList: {
    add(...names: string[]): void;
    remove(...names: string[]): void;
    contains(name: string): boolean;
    toggle(name: string, isSet: boolean): unknown;
  };
  hidden: boolean;
  title: string;

  readonly offsetHeight: number;
  readonly offsetWidth: number;
  readonly clientHeight: number;
  readonly clientWidth: number;
  readonly scrollHeight: number;
  scrollTop: number;
  scrollLeft: number;
  getBoundingClientRect(): { top: number; left: number; width: number; height: number };

  getAttribute(name: string): string | null;
  setAttribute(name: string, value: string): void;
  removeAttribute(name: string): void;
  contains(other: HtmlElement | null): boolean;
  matches(selector: string): boolean;
  closest(selector: string): HtmlElement | null;
  querySelector(selector: string): HtmlElement | null;
  querySelectorAll(selector: string): Iterable<HtmlElement>;
  prepend(child: HtmlElement): void;
  append(...children: HtmlElement[]): void;
  replaceChildren(...children: HtmlElement[]): void;
  after(sibling: HtmlElement): void;
  insertAdjacentHTML(place: "beforeend", markup: string): void;
  remove(): void;

  /** Bindings own these two; everything else adds a listener. */
  onchange: (() => void) | null;
  onclick: ((event: unknown) => void) | null;
  addEventListener(name: string, listener: (event: PageEvent) => void, options?: { capture?: true; once?: true }): void;
  dispatchEvent(event: object): boolean;
  animate(keyframes: readonly object[], milliseconds: number): PageAnimation;
  scrollIntoView(options: { block: "nearest" }): void;
  focus(): void;
  blur(): void;
  setPointerCapture(pointerId: number): void;
  click(): void;

  value: string;
  type?: string;
  checked?: boolean;
  disabled?: boolean;
  required?: boolean;
  selectedIndex?: number;
  readonly willValidate?: boolean;
  readonly validity?: { readonly valid: boolean; readonly valueMissing: boolean };
  readonly validationMessage?: string;
  readonly selectionStart?: number | null;
  select?(): void;
  setSelectionRange?(start: number, end: number): void;
}

/** The page, or a part of it. */
export interface Searchable {
  querySelectorAll(selector: string): Iterable<PageElement>;
}

/** Stands for a part of the page that isn't there. */
export const emptySection = { querySelector: () => null, querySelectorAll: () => [] };

/** The elements in a part of the page, or in the whole page; outside a web view there are none. */
export function queryAll(selector: string, within?: Searchable | null): HtmlElement[] {
  const section = within ?? (pageDocument() as unknown as Searchable | undefined) ?? emptySection;
  return [...section.querySelectorAll(selector)] as HtmlElement[];
}

export const query = (selector: string, within?: Searchable | null): HtmlElement | null =>
  queryAll(selector, within)[0] ?? null;

/** A new element, which the caller places. */
export const createElement = (tagName: string, members: Partial<HtmlElement> = {}): HtmlElement =>
  Object.assign(pageDocument().createElement(tagName) as HtmlElement, members);

/** A new element at the end of another. */
export function appendElement(parent: HtmlElement, tagName: string, members: Partial<HtmlElement> = {}): HtmlElement {
  const element = createElement(tagName, members);
  parent.append(element);
  return element;
}

export type Attributes = Readonly<Record<string, string | number | undefined>>;

export function setAttributes(element: HtmlElement, attributes: Attributes = {}): HtmlElement {
  for (const [name, value] of Object.entries(attributes)) {
    if (value !== undefined) element.setAttribute(name, String(value));
  }
  return element;
}

type MatchListener = (match: HtmlElement, event: PageEvent) => void;

/** Hears an event of the matching elements of a container, also of those that it gets later. */
export function onEventWithin(container: HtmlElement, name: string, selector: string, listener: MatchListener): void {
  container.addEventListener(name, (event) => {
    const match = event.target.closest(selector);
    if (match) listener(match, event);
  });
}

export const onClickWithin = (container: HtmlElement, selector: string, listener: (match: HtmlElement) => void): void =>
  onEventWithin(container, "click", selector, (match) => listener(match));

/** Raises an event as the user's doing would: the element's ancestors hear of it too. It carries the given members. */
export function raiseEvent(element: HtmlElement, name: string, members: object = {}): void {
  element.dispatchEvent(Object.assign(new Event(name, { bubbles: true }), members));
}

/** The element itself or the one inside it that has the focus, or null. */
export function focusedIn(element: HtmlElement): HtmlElement | null {
  const { activeElement } = pageDocument() as unknown as { activeElement: HtmlElement | null };
  return element.contains(activeElement) ? activeElement : null;
}

export const onPageEvent = (name: string, listener: (event: PageEvent) => void): void =>
  pageDocument().addEventListener(name, (event) => listener(event as PageEvent));

/** The z-index that the page's styles give an element; 0 where they give none. */
export function stackingOrderOf(element: HtmlElement): number {
  const page = globalThis as unknown as { getComputedStyle(element: HtmlElement): { zIndex: string } };
  return Number(page.getComputedStyle(element).zIndex) || 0;
}
