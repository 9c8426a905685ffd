import type { HtmlElement } from "./elements.js";

/** In pixels, from the top left corner of the page. */
export interface Rectangle {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

const pageWindow = globalThis as unknown as {
  readonly scrollX: number;
  readonly scrollY: number;
  readonly innerWidth: number;
  readonly innerHeight: number;
  getComputedStyle(element: HtmlElement): Record<string, string>;
};

/** The value that the page's styles give a property, such as "overflowY". */
export const styleOf = (element: HtmlElement, property: string): string =>
  pageWindow.getComputedStyle(element)[property] ?? "";

const pixelsOf = (element: HtmlElement, ...properties: string[]): number =>
  properties.reduce((total, property) => total + (Number.parseFloat(styleOf(element, property)) || 0), 0);

/** Whether the element takes room in the page. */
export const isDisplayed = (element: HtmlElement): boolean => element.offsetWidth > 0 || element.offsetHeight > 0;

export const heightWithMargins = (element: HtmlElement): number =>
  element.offsetHeight + pixelsOf(element, "marginTop", "marginBottom");

/** With its borders, without its margins. */
export function rectangleOf(element: HtmlElement): Rectangle {
  const { left, top, width, height } = element.getBoundingClientRect();
  return { left: left + pageWindow.scrollX, top: top + pageWindow.scrollY, width, height };
}

/** Without its padding and borders. */
export const contentSizeOf = (element: HtmlElement): { width: number; height: number } => ({
  width: element.offsetWidth - pixelsOf(element, "paddingLeft", "paddingRight", "borderLeftWidth", "borderRightWidth"),
  height:
    element.offsetHeight - pixelsOf(element, "paddingTop", "paddingBottom", "borderTopWidth", "borderBottomWidth"),
});

/** The part of the page that the window shows. */
export const windowRectangle = (): Rectangle => ({
  left: pageWindow.scrollX,
  top: pageWindow.scrollY,
  width: pageWindow.innerWidth,
  height: pageWindow.innerHeight,
});

/** The nearest ancestor that scrolls; null where only the window does. */
export function scrollParentOf(element: HtmlElement): HtmlElement | null {
  const parent = element.parentElement;
  if (!parent || parent.matches("body, html")) return null;
  return /auto|scroll/.test(styleOf(parent, "overflow")) ? parent : scrollParentOf(parent);
}

/** Lays an element over the page with its corner at a point of the page, whatever holds it or would clip it. */
export function floatAt(element: HtmlElement, left: number, top: number): void {
  Object.assign(element.style, { position: "fixed", left: "0", top: "0" });
  const origin = rectangleOf(element);
  Object.assign(element.style, { left: `${left - origin.left}px`, top: `${top - origin.top}px` });
}
