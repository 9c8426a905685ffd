import type { HtmlElement } from "../../platform/elements.js";

/** A list that shows its empty choice looks like a placeholder. */
export function onDropDownListChanged(event: {
  target: { classList: Pick<HtmlElement["classList"], "toggle">; value: string };
}): void {
  event.target.classList.toggle("option-label", event.target.value === "");
}
