import type { WidgetElement } from "../../services/widgets/UI.js";

/** A list that shows its empty choice looks like a placeholder. */
export function onDropDownListChanged(event: { target: Pick<WidgetElement, "classList"> & { value: string } }): void {
  event.target.classList.toggle("option-label", event.target.value === "");
}
