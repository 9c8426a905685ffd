import { htmlEncode } from "../../foundation/tools/Strings.js";

/** The markup of the field whose entry becomes a popup's result. The given texts are no markup. */
export const entryField = (type: string, value = "", placeholder = ""): string =>
  `<input id="inputPopupResult" type="${type}" value="${htmlEncode(value)}" placeholder="${htmlEncode(placeholder)}" />`;

export const entryArea = (value: string, placeholder: string): string =>
  `<textarea id="inputPopupResult" placeholder="${htmlEncode(placeholder)}">${htmlEncode(value)}</textarea>`;
