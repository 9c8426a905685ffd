import { type HtmlElement, queryAll } from "../../platform/elements.js";
import { fieldOf } from "../../services/widgets/inputs/InputWidget.js";

/** Those of the inputs that the page has. */
export const findInputs = (...ids: string[]): HtmlElement[] => ids.flatMap((id) => queryAll(`#${id}`));

/** The form's validation flags a required input while it is empty. */
export function setRequired(inputs: readonly HtmlElement[], isRequired: boolean): void {
  for (const input of inputs) fieldOf(input).required = isRequired;
}
