import { PrescriptionItem } from "./PrescriptionItem.js";

/** A prescription in a list to choose from. */
export class CheckablePrescriptionItem extends PrescriptionItem {
  isLocked = false;
  isChecked = false;
  isCheckable = true;
}
