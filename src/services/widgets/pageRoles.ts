import { type HtmlElement, queryAll, type Searchable } from "../../platform/elements.js";
import { getWidget } from "./getWidget.js";
import { DatePicker } from "./inputs/DatePicker.js";
import { DropDownList } from "./inputs/DropDownList.js";
import { buildTimePicker } from "./inputs/Inputs.js";
import { InputWidget } from "./inputs/InputWidget.js";
import { maskAsDeclared } from "./inputs/maskedText.js";
import { NumericBox } from "./inputs/NumericBox.js";
import { parseDate } from "./inputs/parseDate.js";
import { TextBox } from "./inputs/TextBox.js";
import { Collapsible } from "./page/Collapsible.js";
import { InputType } from "./page/InputType.js";

const toBound = (text = "") => parseDate(text, ["dd/MM/yyyy", "yyyy-MM-dd"]);
const toNumber = (text = "") => (text ? Number(text) : undefined);

const datePickerOf = (withTime: boolean) => (element: HtmlElement) =>
  new DatePicker(element, { withTime, min: toBound(element.dataset.min), max: toBound(element.dataset.max) });

/** "data-min", "data-max" and "data-decimals" give an input its limits. */
const inputs = new Map<string | undefined, (element: HtmlElement) => unknown>([
  ["maskedtextbox", maskAsDeclared],
  ["datepicker", datePickerOf(false)],
  ["datetimepicker", datePickerOf(true)],
  ["timepicker", buildTimePicker],
  ["dropdownlist", DropDownList.fromMarkup],
  ["combobox", (element) => (element.tagName === "SELECT" ? DropDownList.fromMarkup(element) : new TextBox(element))],
  [
    "numerictextbox",
    (element) => {
      const { min, max, decimals } = element.dataset;
      return new NumericBox(element, { min: toNumber(min), max: toNumber(max), decimals: toNumber(decimals) });
    },
  ],
]);

/** Builds the pickers, lists and other inputs that the markup declares with "data-role" and that aren't built yet. */
export function createDeclaredWidgets(page: Searchable): void {
  for (const element of queryAll("[data-role]", page)) {
    if (!getWidget(element, InputWidget)) inputs.get(element.dataset.role)?.(element);
  }
}

/** Builds the engine's own roles of a page over its model, and guards the card's PIN fields. */
export function init(page: Searchable, model: object): void {
  for (const element of queryAll("[data-role^=kelm]", page)) kelmRole(element, model);
  // As a password field from the start, the browser would fill it with the login's password.
  for (const field of queryAll(".carrierpincode", page)) {
    field.addEventListener("focus", () => field.setAttribute("type", InputType.Password));
  }
}

/** Several controllers may prepare one page; the first builds the panel. */
export function kelmRole(element: HtmlElement, model: object): void {
  if (element.dataset.role === "kelm-collapsible" && !getWidget(element, Collapsible)) new Collapsible(element, model);
}
