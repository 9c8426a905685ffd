import type { PageElement } from "../../platform/page.js";
import { assignMember, type Members, writePath } from "../../platform/paths.js";
import { engine, globals } from "../../shared.js";
import { InvalidOperationException } from "../exceptions/InvalidOperationException.js";
import { singleOrDefault } from "../lists/elements.js";

/** An element of a web page whose "data-bind" attribute binds it to a model. The phones have no such page. */
export interface BoundElement extends PageElement {
  value?: unknown;
  hidden: boolean;
  getAttribute(name: string): string | null;
  setAttribute(name: string, value: string): void;
}

/** Turns a model's value into the one to show. */
export interface BindingConverter {
  convertTo(value: unknown): unknown;
}

const writers = {
  text: (element: BoundElement, value: unknown) => {
    element.textContent = textOf(value);
  },
  html: (element: BoundElement, value: unknown) => {
    element.innerHTML = textOf(value);
  },
  value: (element: BoundElement, value: unknown) => {
    element.value = value;
  },
  visible: (element: BoundElement, value: unknown) => {
    element.hidden = !value;
  },
  invisible: (element: BoundElement, value: unknown) => {
    element.hidden = Boolean(value);
  },
};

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
