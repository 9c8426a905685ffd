import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { logError } from "../../foundation/exceptions/logError.js";
import { singleOrDefault } from "../../foundation/lists/elements.js";
import { isSameValue } from "../../foundation/objects/comparer.js";
import { isObservableObject } from "../../platform/isObservableObject.js";
import type { PageElement } from "../../platform/page.js";
import { assignMember, type Members, readPath, writePath } from "../../platform/paths.js";
import { engine, globals } from "../../shared.js";
import { BoundRecords, RecordPaths } from "./BoundRecords.js";
import { setEnabled } from "./fieldBehaviours.js";
import { getWidget } from "./getWidget.js";
import { DatePicker } from "./inputs/DatePicker.js";
import { fieldOf, InputWidget } from "./inputs/InputWidget.js";
import { readNativeDate, showNativeDate, watchNativeDate } from "./inputs/nativeDates.js";
import { toPhoneText } from "./inputs/phoneInput.js";
import { isRadioChecked, type MemberType, readRadio, typeOfValue } from "./inputs/radio.js";
import { TimePicker } from "./inputs/TimePicker.js";
import { showVisibility } from "./visibility.js";

/** An element of a web page whose "data-bind" attribute binds it to a model. The phones have no such page. */
export interface BoundElement extends PageElement {
  value?: unknown;
  /** Only fields have one, such as "number". */
  type?: string;
  checked?: boolean;
  hidden: boolean;
  readonly dataset?: Readonly<Record<string, string | undefined>>;
  getAttribute(name: string): string | null;
  setAttribute(name: string, value: string): void;
  onchange: (() => void) | null;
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
  if (InputWidget.showIn(element, value)) return;
  if (element.type === "date" && (value == null || value instanceof Date)) showNativeDate(fieldOf(element), value);
  else element.value = value ?? "";
};

function showEnabled(element: BoundElement, isEnabled: boolean): void {
  const widget = getWidget(element, InputWidget);
  if (widget) widget.enable(isEnabled);
  else setEnabled(fieldOf(element), isEnabled);
}

const showTitle = (element: BoundElement, value: unknown) => fieldOf(element).setAttribute("title", textOf(value));

const boundClasses = new WeakMap<BoundElement, string[]>();

/** The classes of the markup stay; those of the former value go. */
function showClasses(element: BoundElement, value: unknown): void {
  const { classList } = fieldOf(element);
  classList.remove(...(boundClasses.get(element) ?? []));
  const names = (textOf(value || "").match(/\S+/g) ?? []).filter((name) => !classList.contains(name));
  classList.add(...names);
  boundClasses.set(element, names);
}

const writers = {
  text: (element: BoundElement, value: unknown) => {
    element.textContent = textOf(value);
  },
  html: (element: BoundElement, value: unknown) => {
    element.innerHTML = textOf(value);
  },
  value: showValue,
  uvalue: showValue,
  phone: (element: BoundElement, value: unknown) => showValue(element, toPhoneText(textOf(value))),
  radio: (element: BoundElement, value: unknown) => {
    element.checked = isRadioChecked(textOf(element.value), value, radioType(element, value)) ?? element.checked;
  },
  checked: (element: BoundElement, value: unknown) => {
    element.checked = element.type === "radio" ? textOf(value) === element.value : Boolean(value);
  },
  enabled: (element: BoundElement, value: unknown) => showEnabled(element, Boolean(value)),
  disabled: (element: BoundElement, value: unknown) => showEnabled(element, !value),
  tooltiptext: showTitle,
  title: showTitle,
  class: showClasses,
  visible: (element: BoundElement, value: unknown) => showVisibility(fieldOf(element), Boolean(value), element.dataset),
  invisible: (element: BoundElement, value: unknown) => showVisibility(fieldOf(element), !value, element.dataset),
};

/** The bindings of fields, and what the model keeps of a text that the user enters there. */
const entries: Readonly<Record<string, (text: string, type?: string) => unknown>> = {
  value: (text, type) => {
    if (type === "number") return text ? Number(text) : null;
    if (type === "date") return readNativeDate(text);
    return text;
  },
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
    element.onchange = () => {
      // Many pages build their pickers after the binding.
      pairDaysWithHours(elements);
      if (!getWidget(element, TimePicker)?.isPending()) keepEntry(element, model);
    };
    if (element.type === "date") watchNativeDate(fieldOf(element));
    element.onclick = (event) => runClicked(element, model, event);
  }
  const members = elements.map(boundMembers);
  const records = new BoundRecords(show);
  let refreshes = 0;
  function show(changed: readonly string[]): void {
    const refresh = ++refreshes;
    const paths = new RecordPaths([[model, new Set([""])]]);
    // What the model computes from a record of its own has no path that leads through it.
    for (const name of Object.keys(model)) {
      const child = readBinding(model, name);
      if (isObservableObject(child)) paths.note(child, name);
    }
    for (const bound of members) showModel(bound, model, changed, paths);
    // A change or an end within this refresh has settled already what to listen to.
    if (refresh === refreshes) records.follow(paths);
  }
  show([""]);
  return () => {
    refreshes++;
    records.follow(new RecordPaths());
    for (const element of elements) Object.assign(element, { onchange: null, onclick: null });
  };
}

/** An appointment's day and its hour may have a field each. */
function pairDaysWithHours(elements: readonly BoundElement[]): void {
  const days = elements.flatMap((element) => getWidget(element, DatePicker) ?? []);
  for (const day of days) day.hasHourBeside = false;
  for (const element of elements) {
    const hour = getWidget(element, TimePicker);
    const path = getDataBindFieldExpr(element);
    if (!hour || !path) continue;
    const daysBeside = days.filter((day) => getDataBindFieldExpr(day.element) === path);
    hour.dayBeside = daysBeside[0] ?? null;
    for (const day of daysBeside) day.hasHourBeside = true;
  }
}

/** The records whose dates the pickers show. */
const pickedRecords = new WeakMap<BoundElement, unknown>();

/** A picker keeps a wrong text, and the hour for its correction. Neither is the next record's. */
function forgetFormerRecord(element: BoundElement, model: object, path: string): void {
  const picker = getWidget(element, DatePicker) ?? getWidget(element, TimePicker);
  if (!picker) return;
  const record = readBinding(model, path.replace(/\.?[^.]*$/, ""));
  if (pickedRecords.has(element) && pickedRecords.get(element) !== record) picker.value = null;
  pickedRecords.set(element, record);
}

/** What the markup binds of an element, read once: a page refreshes all its elements at each change. */
function boundMembers(element: BoundElement) {
  const bindings = (Object.keys(writers) as (keyof typeof writers)[]).flatMap((binding) => {
    const path = getDataBindFieldExpr(element, binding);
    const shown: unknown = Symbol("nothing yet");
    return path ? [{ binding, path, shown }] : [];
  });
  return { element, bindings, converter: getConverter(element), attributes: boundAttributes(element) };
}

/** Notes the records on the way to each bound member. */
function showModel(
  { element, bindings, converter, attributes }: ReturnType<typeof boundMembers>,
  model: object,
  changed: readonly string[],
  records: RecordPaths,
): void {
  for (const bound of bindings) {
    const { binding, path } = bound;
    const value = readBinding(model, path, records);
    // The user may be typing into a field, which only a change of its own member may replace.
    const causes = changed.filter((other) => isOnSameBranch(other, path));
    const isOwn = causes.some((cause) => !isAbove(cause, path));
    const isSame = () => !causes.length || (value === bound.shown && isFocused(element));
    if (binding in entries && !isOwn && isSame()) continue;
    bound.shown = value;
    if (binding === "value") forgetFormerRecord(element, model, path);
    write(element, binding, value, converter);
  }
  for (const [attribute, path] of attributes) refreshAttribute(element, attribute, model, path, records);
}

/**
 * The markup may name a converter's class, and the one text that it is built with. One that fails only costs its
 * element the conversion: the rest of the page must still work.
 */
function getConverter(element: BoundElement): BindingConverter | null {
  const path = getDataBindFieldExpr(element, "converter");
  const argument = getDataBindFieldExpr(element, "converterArgs");
  if (!path) return null;
  const convertTo = (value: unknown) => {
    try {
      const Converter = classAt(path) as new (argument: string | null) => BindingConverter;
      return new Converter(argument).convertTo(value);
    } catch (error) {
      logError(error);
      return value;
    }
  };
  return { convertTo };
}

function classAt(path: string): unknown {
  const Type = evaluatePath(path, {});
  if (typeof Type === "function") return Type;
  throw new InvalidOperationException(`Impossible de déterminer le type à partir de ${path}`);
}

const isFocused = (element: BoundElement) => fieldOf(element).matches(":focus");

const stepsOf = (path: string): string[] => path.match(/[^.[\]]+/g) ?? [];

/** Whether two paths are the same, or one leads through the other. */
function isOnSameBranch(first: string, second: string): boolean {
  const [a, b] = [stepsOf(first), stepsOf(second)];
  return a.slice(0, b.length).every((step, index) => step === b[index]);
}

/** Whether a change on the way to a member may have left that as it was. */
const isAbove = (change: string, path: string) => stepsOf(change).length < stepsOf(path).length;

function keepEntry(element: BoundElement, model: object): void {
  const widget = getWidget(element, InputWidget);
  for (const [binding, read] of Object.entries(entries)) {
    const value = widget && binding === "value" ? widget.value : read(String(element.value), element.type);
    setModelValue(value, model, element, binding);
  }
  setModelValue(element.type === "radio" ? element.value : element.checked, model, element, "checked");
  const radioPath = element.checked ? getDataBindFieldExpr(element, "radio") : null;
  if (!radioPath) return;
  const Type = radioType(element, readPath(model, radioPath));
  setModelValue(readRadio(textOf(element.value), Type), model, element, "radio");
}

function radioType(element: BoundElement, value: unknown): MemberType {
  const path = getDataBindFieldExpr(element, "type");
  return path ? (classAt(path) as MemberType) : typeOfValue(value);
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
  write(element, binding, readBinding(source, path), converter);
}

function write(
  element: BoundElement,
  binding: keyof typeof writers,
  read: unknown,
  converter?: BindingConverter | null,
): void {
  const value = binding.endsWith("visible") ? Boolean(read) : read;
  writers[binding](element, converter ? converter.convertTo(value) : value);
}

export function refreshAttribute(
  element: BoundElement,
  attribute: string,
  source: object,
  path: string,
  records?: RecordPaths,
): void {
  element.setAttribute(attribute, textOf(readBinding(source, path, records)));
}

const textOf = (value: unknown) => String(value ?? "");

function readBinding(source: object, path: string, records?: RecordPaths): unknown {
  const expression = path.replace(/^this\.|^(?!global\.|me\.)/, "source.").replace(/^global\./, "");
  try {
    return evaluatePath(expression, { source, me: (source as Members).me }, (value, itsPath) =>
      records?.note(value, itsPath.replace(/^source\.?/, "")),
    );
  } catch (error) {
    return `Erreur d'évaluation de « ${expression} » : \n${(error as Error).message}`;
  }
}

const steps = /([\w$]+)(?:\(((?:[^()]|\(\))*)\))?|\[(\d+)\]/g;
const callWithinCall = /\((?:[^()]|\(\))*\((?!\))/;

/**
 * Reads a path such as "source.Items[0].getText(me.Name)", whose first name stands in `names` or is known to the
 * whole page. What lies behind a missing value is missing too. `onRead` gets each value on the way and its path.
 */
export function evaluatePath(path: string, names: Members, onRead?: (value: unknown, path: string) => void): unknown {
  if (callWithinCall.test(path)) {
    throw new InvalidOperationException(
      "Une expression avec une paranthèse ouvrante suivi d'une autre paranthèse ouvrante avant une paranthèse fermettante n'est pas gérée.",
    );
  }
  const first = /[\w$]+/.exec(path)?.[0] ?? "";
  let value: unknown = [names, engine, globals].find((known) => first in known);
  for (const step of path.matchAll(steps)) {
    if (value == null) return undefined;
    const [, name, argument, position] = step;
    const holder = value as Record<string, (...values: unknown[]) => unknown>;
    const key = name ?? position ?? "";
    value =
      argument === undefined
        ? holder[key]
        : holder[key]?.(...(argument ? [evaluatePath(argument, names, onRead)] : []));
    onRead?.(value, path.slice(0, step.index + step[0].length));
  }
  return value;
}

const bindingText = (element: BoundElement) => element.getAttribute("data-bind") ?? "";

/** The names and paths in "attr: { title: Tip, data-id: Id }". */
function boundAttributes(element: BoundElement): [name: string, path: string][] {
  const [, list = ""] = /(?:^|,)\s*attr\s*:\s*\{([^}]*)\}/.exec(bindingText(element)) ?? [];
  return [...list.matchAll(/([\w-]+)['"]?\s*:\s*([^,]+)/g)].map(([, name = "", path = ""]) => [name, path.trim()]);
}

/** The path that an element binds to a field, as "Phone" in "phone: Phone, visible: hasPhone()", or null. */
export function getDataBindFieldExpr(element: BoundElement, field = "value"): string | null {
  // The names between braces are those of attributes.
  const text = bindingText(element).replace(/\{[^}]*\}/g, "");
  const fields = text.split(",").map((item) => item.split(":"));
  const bound = singleOrDefault(fields, null, ([name]) => name?.trim() === field);
  return bound && (bound[1] ?? "").trim();
}

/** Writes to the model what a bound element shows. */
export function setModelValue(value: unknown, model: object, element: BoundElement, field?: string): void {
  const path = getDataBindFieldExpr(element, field);
  // The browser may tell of a date twice.
  const isHeld = (held: unknown) => value instanceof Date && isSameValue(held, value);
  if (path) writePath(model, path, (holder, name) => !isHeld(holder[name]) && assignMember(holder, name, value));
}
