/*
 * Draws a list of dates as option rows, of which at most one is selected. Both a click on a row
 * and a new list end in `select`, which settles the selection, redraws every row and then calls
 * the owner back, even if the selection stayed the same.
 */
import { formatDate } from "../../../foundation/dates/formatDate.js";
import type { HtmlElement } from "../../../platform/elements.js";
import { onClickWithin } from "../../../platform/elements.js";
import type { RdvItem } from "../../../records/planning/agenda/RdvItem.js";
import { startOf } from "../../../records/prescriptions/treatments/rhythms.js";

/** Lists the chosen dates, of which one can be selected. */
export class RythmeDatesList {
  private entries: readonly RdvItem[] = [];
  selected: RdvItem | null = null;

  constructor(
    private readonly element: HtmlElement,
    private readonly onSelectionChanged: () => void,
  ) {
    onClickWithin(element, "[data-index]", ({ dataset }) => this.select(this.entries[Number(dataset.index)]));
  }

  show(entries: readonly RdvItem[]): void {
    // The copy keeps each row's `data-index` valid if the caller later changes its own array.
    this.entries = [...entries];
    this.select(this.selected);
  }

  /** What isn't listed clears the selection. */
  select(entry: RdvItem | null | undefined): void {
    // Compared by identity: an equal date in another object clears the selection.
    this.selected = this.entries.find((other) => other === entry) ?? null;
    const rowOf = (other: RdvItem, index: number) =>
      `<div role="option" data-index="${index}" aria-selected="${other === this.selected}">${formatDate(startOf(other), "ddd dd/MM/yyyy")}</div>`;
    this.element.innerHTML = this.entries.map(rowOf).join("");
    this.onSelectionChanged();
  }
}
