import type { MenuPage } from "../../codes/dialogs/MenuPage.js";
import type { eRdvType } from "../../codes/planning/eRdvType.js";
import type { RdvItem } from "../../records/planning/agenda/RdvItem.js";
import type { RdvPrescriptionItem } from "../../records/planning/agenda/RdvPrescriptionItem.js";
import type { InPrescriptionRdvPlanificationManagerClass } from "../../wizard/workflows/popups/InPrescriptionRdvPlanificationManager.js";

/** The form of one kind of appointment: with a patient, or personal. */
export interface RdvKindViewModel {
  /** Only the form of a patient's appointment has them. */
  selectedPrescriptions?: readonly Pick<RdvPrescriptionItem, "Actes">[];
  getTypeRdv(): eRdvType;
  setInformationToRdv(rdv: RdvItem): void;
  needReloadPage(): boolean;
}

export interface SchedulerManager {
  /** Removing an event also deletes its stored appointment. */
  scheduler: { removeEvent(rdv: RdvItem): void };
}

/** What the agenda's page brings, as `kelm.agenda`. */
export interface AgendaComponents {
  RdvPatientViewModel: new (rdv: RdvItem, onChanged?: () => void) => RdvKindViewModel;
  RdvPersoViewModel: new (rdv: RdvItem) => RdvKindViewModel;
  AlertsHelper: { getAllIcons(rdv: RdvItem, page: MenuPage): string };
  InPrescriptionRdvPlanificationManager?: InPrescriptionRdvPlanificationManagerClass;
}
