import { type HtmlElement, type PageEvent, queryAll, type Searchable } from "../../platform/elements.js";

/** An element with this class stays disabled, whatever its bindings say. */
export const DISABLED_CLASS = "kept-disabled";

export const DISABLED = "disabled";

export function setEnabled(field: HtmlElement, isEnabled: boolean): void {
  if (!isEnabled) field.setAttribute(DISABLED, DISABLED);
  else if (!field.classList.contains(DISABLED_CLASS)) field.removeAttribute(DISABLED);
}

function swallow(event: PageEvent): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}

/** Disables a field for good. A link has no such state, so its clicks are caught first. */
export function disableField(field: HtmlElement): void {
  field.classList.add(DISABLED_CLASS);
  setEnabled(field, false);
  field.addEventListener("click", swallow, { capture: true });
}

/** Spares what the page marks as "notReadOnly". */
export function disableFields(selector: string, section?: Searchable | null): void {
  for (const field of queryAll(selector, section)) {
    if (!field.classList.contains("notReadOnly")) disableField(field);
  }
}

/** What all fields of a section, or of the whole page, have in common. A user who only reads still needs the buttons. */
export function initFieldsComportment(isReadOnly: boolean, section?: Searchable | null): void {
  if (isReadOnly) disableFields("input:not([type=button], [type=submit]), textarea, select, a.readonlyable", section);
}
