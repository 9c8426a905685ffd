import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { singleOrDefault } from "../../foundation/lists/elements.js";
import { addChangeListener, type Change } from "../../platform/changes.js";
import type { PageElement } from "../../platform/page.js";
import { assignMember, type Members, readPath, writePath } from "../../platform/paths.js";
import { engine, globals } from "../../shared.js";

/** An element of a web page whose "data-bind" attribute binds it to a model. The phones have no such page. */
export interface BoundElement extends PageElement {
  value?: unknown;
  /** Only fields have one, such as "number". */
  type?: string;
  hidden: boolean;
  getAttribute(name: string): string | null;
  setAttribute(name: string, value: string): void;
  onchange: (() => void) | null;
  oninput: (() => void) | null;
  onclick: ((event: unknown) => void) | null;
}

/** A part of a web page, such as a popup's. */
export interface PageSection {
  querySelector(selector: string): BoundElement | null;
  querySelectorAll(selector: string): Iterable<BoundElement>;
}

/** Turns a model's value into the one to show. */
interface BindingConverter {
  convertTo(value: unknown): unknown;
}

const showValue = (element: BoundElement, value: unknown) => {
  element.value = value ?? "";
};

const writers = {
  text: (element: BoundElement, value: unknown) => {
    element.textContent = textOf(value);
  },
  html: (element: BoundElement, value: unknown) => {
    element.innerHTML = textOf(value);
  },
  value: showValue,
  uvalue: showValue,
  phone: showValue,
  visible: (element: BoundElement, value: unknown) => {
    element.hidden = !value;
  },
  invisible: (element: BoundElement, value: unknown) => {
    element.hidden = Boolean(value);
  },
};

/** The bindings of fields, and what the model keeps of a text that the user enters there. */
const entries: Readonly<Record<string, (text: string, type?: string) => unknown>> = {
  value: (text, type) => (type !== "number" ? text : text ? Number(text) : null),
  uvalue: (text) => text.toUpperCase(),
  phone: (text) => text.replace(/\s/g, ""),
};

/**
 * Shows a model in the bound elements of a section, and keeps in it what the user enters there. A click runs the
 * model's function that the element names. The result ends the binding.
 */
export function bindSection(section: PageSection, model: object): () => void {
  const elements = [...section.querySelectorAll("[data-bind]")];
  for (const element of elements) {
    element.onchange = () => keepEntry(element, model);
    element.onclick = (event) => runClicked(element, model, event);
  }
  const show = ({ field }: Change) => {
    for (const element of elements) showModel(element, model, field);
  };
  show({ field: "" });
  const stopListening = addChangeListener(model, show);
  return () => {
    stopListening();
    for (const element of elements) Object.assign(element, { onchange: null, onclick: null });
  };
}

function showModel(element: BoundElement, model: object, changed: string): void {
  for (const binding of Object.keys(writers) as (keyof typeof writers)[]) {
    const path = getDataBindFieldExpr(element, binding);
    // The user may be typing into a field, which only a change of its own member may replace.
    const isOther = binding in entries && changed !== "" && memberOf(changed) !== memberOf(path ?? "");
    if (path && !isOther) refreshElement(element, binding, model, path);
  }
}

const memberOf = (path: string) => path.split(/[.[]/)[0];

function keepEntry(element: BoundElement, model: object): void {
  for (const [binding, read] of Object.entries(entries)) {
    setModelValue(read(String(element.value), element.type), model, element, binding);
  }
}

function runClicked(element: BoundElement, model: object, event: unknown): void {
  const onClick = readPath(model, getDataBindFieldExpr(element, "click") ?? "");
  if (typeof onClick === "function") onClick.call(model, event);
}

/** Shows a model's value in an element. An expression that fails shows its error instead. */
export function refreshElement(
  element: BoundElement,
  binding: keyof typeof writers,
  source: object,
  path: string,
  converter?: BindingConverter | null,
): void {
  const read = readBinding(source, path);
  const value = binding.endsWith("visible") ? Boolean(read) : read;
  writers[binding](element, converter ? converter.convertTo(value) : value);
}

export function refreshAttribute(element: BoundElement, attribute: string, source: object, path: string): void {
  element.setAttribute(attribute, textOf(readBinding(source, path)));
}

const textOf = (value: unknown) => String(value ?? "");

function readBinding(source: object, path: string): unknown {
  const expression = path.replace(/^this\.|^(?!global\.|me\.)/, "source.").replace(/^global\./, "");
  try {
    return evaluatePath(expression, { source, me: (source as Members).me });
  } catch (error) {
    return `Erreur d'évaluation de « ${expression} » : \n${(error as Error).message}`;
  }
}

const steps = /([\w$]+)(?:\(((?:[^()]|\(\))*)\))?|\[(\d+)\]/g;
const callWithinCall = /\((?:[^()]|\(\))*\((?!\))/;

/**
 * Reads a path such as "source.Items[0].getText(me.Name)", whose first name stands in `names` or is known to the
 * whole page. What lies behind a missing value is missing too.
 */
export function evaluatePath(path: string, names: Members): unknown {
  if (callWithinCall.test(path)) {
    throw new InvalidOperationException(
      "Une expression avec une paranthèse ouvrante suivi d'une autre paranthèse ouvrante avant une paranthèse fermettante n'est pas gérée.",
    );
  }
  const first = /[\w$]+/.exec(path)?.[0] ?? "";
  let value: unknown = [names, engine, globals].find((known) => first in known);
  for (const [, name, argument, position] of path.matchAll(steps)) {
    if (value == null) return undefined;
    const holder = value as Record<string, (...values: unknown[]) => unknown>;
    const key = name ?? position ?? "";
    value = argument === undefined ? holder[key] : holder[key]?.(...(argument ? [evaluatePath(argument, names)] : []));
  }
  return value;
}

/** The path that an element binds to a field, as "Phone" in "phone: Phone, visible: hasPhone()", or null. */
export function getDataBindFieldExpr(element: BoundElement, field = "value"): string | null {
  const fields = (element.getAttribute("data-bind") ?? "").split(",").map((item) => item.split(":"));
  const bound = singleOrDefault(fields, null, ([name]) => name?.trim() === field);
  return bound && (bound[1] ?? "").trim();
}

/** Writes to the model what a bound element shows. */
export function setModelValue(value: unknown, model: object, element: BoundElement, field?: string): void {
  const path = getDataBindFieldExpr(element, field);
  if (path) writePath(model, path, (holder, name) => assignMember(holder, name, value));
}
