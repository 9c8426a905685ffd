const widgets = new WeakMap<object, object[]>();

/** An element may carry several widgets, of different classes. */
export function attachWidget(element: object, widget: object): void {
  const others = widgets.get(element)?.filter((other) => other.constructor !== widget.constructor) ?? [];
  widgets.set(element, [...others, widget]);
}

/** The first widget that was built on an element, or its first of a class; null where there is none. */
export function getWidget(element: object | null): object | null;
export function getWidget<W>(element: object | null, Widget: abstract new (...args: never[]) => W): W | null;
export function getWidget(element: object | null, Widget: abstract new (...args: never[]) => unknown = Object) {
  return (element && widgets.get(element)?.find((widget) => widget instanceof Widget)) ?? null;
}
