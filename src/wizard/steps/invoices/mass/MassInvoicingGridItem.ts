import { CheckableItem } from "../../../../foundation/model/CheckableItem.js";

/** One patient in the list of a mass invoicing. */
export class MassInvoicingGridItem extends CheckableItem {
  PatientId?: string | null;
  override isCheckable = true;
  override isLocked = false;

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    this.isCheckable = true;
    this.isLocked = false;
    this.id = this.PatientId ?? "";
  }
}
