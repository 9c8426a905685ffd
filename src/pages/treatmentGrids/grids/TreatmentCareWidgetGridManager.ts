import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { WidgetGridManager } from "../../../services/widgets/grids/WidgetGridManager.js";

/** The editable grid whose messages speak of acts. */
export class TreatmentCareWidgetGridManager extends WidgetGridManager<TreatmentCare> {
  getItemName(): string {
    return "acte";
  }

  isMaleItem(): boolean {
    return true;
  }
}
