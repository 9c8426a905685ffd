/*
 * Defines the prescription filter and its entries, whose text ids are the enum numbers.
 */
import { toInteger } from "../../foundation/texts/conversions.js";

export enum ePrescriptionFilterState {
  New = 0,
  Living = 1,
  Archived = 2,
}

/** One entry of the prescription filter. */
export class PrescriptionFilterStateItem {
  readonly id: string;

  constructor(
    readonly state: ePrescriptionFilterState,
    readonly text: string,
  ) {
    // The helper is declared further down, so no item can be built before this module has finished
    // loading.
    this.id = ePrescriptionFilterStateHelper.toId(state);
  }
}

export const ePrescriptionFilterStateHelper = {
  toId: (state: ePrescriptionFilterState): string => String(state),
  // Reverses `toId`: "2" gives `Archived`.
  fromId: (id: string): ePrescriptionFilterState => toInteger(id),
};
