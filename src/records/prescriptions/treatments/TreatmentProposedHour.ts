import { groupBy } from "../../../foundation/lists/groupBy.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { TreatmentCare } from "../cares/TreatmentCare.js";
import { notDeleted } from "../deletion.js";
import { firstRealDate } from "../firstRealDate.js";

/** An hour of passage that the web editor proposes, with the acts that another treatment gives then. */
export class TreatmentProposedHour {
  Hour: Date | null = null;
  CareBeginDate: Date | null = null;
  CareEndDate: Date | null = null;
  /** Empty for the prescription that is being edited. */
  PrescriptionDate: Date | null = null;
  CurrentPrescription = false;
  /** The other treatment isn't over when the edited one begins. */
  FutureTreatment = false;
  /** From the edited treatment's first day to the other's first (future) or last day (past). */
  DifferenceInDays = 0;
  TreatmentCares: TreatmentCare[] = [];
  Description = "";

  ctorMappings(): CtorMappings {
    return { TreatmentCares: new CtorMappingInfoArray(TreatmentCare), Description: new CtorMappingInfoObject(String) };
  }

  buildDescription(): void {
    const date = firstRealDate(this.CareBeginDate);
    this.Description = groupBy(notDeleted(this.TreatmentCares), (care) => care.getNgapOrCotationText(date))
      .map(({ key, items }) => (items.length > 1 ? `${items.length} X ${key}` : key))
      .join(" + ");
  }
}
