import * as Strings from "../../foundation/texts/Strings.js";
import type { BoundElement, PageSection } from "../widgets/DataBinding.js";

/** The markup of the field whose entry becomes a popup's result. The given texts are no markup. */
export const entryField = (type: string, value = "", placeholder = ""): string =>
  `<input id="inputPopupResult" type="${type}" value="${Strings.htmlEncode(value)}" placeholder="${Strings.htmlEncode(placeholder)}" />`;

export const entryArea = (value: string, placeholder: string): string =>
  `<textarea id="inputPopupResult" placeholder="${Strings.htmlEncode(placeholder)}">${Strings.htmlEncode(value)}</textarea>`;

/** Tells what the field holds, a text or the chosen file, now and after every change. */
export function listenToEntry(section: PageSection, onEntry: (entry: unknown) => void): void {
  const field: (BoundElement & { files?: ArrayLike<object> | null; oninput?: () => void }) | null =
    section.querySelector("#inputPopupResult");
  if (!field) return;
  field.oninput = () => onEntry(field.files ? (field.files[0] ?? null) : field.value);
  field.oninput();
}
