import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** The invoicing state of an appointment's care act. */
export enum eRdvTreatmentCareState {
  Created = 0,
  Charged = 1,
  /** Passed through invoicing, but the rules left it out. */
  ChargedButExcludedByNgapEngine = 2,
  ChargedForFictionalHp = 3,
  /** Falls in an absence of the patient. */
  ChargedForArchived = 4,
  ChargedNotDone = 5,
}

export const eRdvTreatmentCareStateHelper = {
  toTooltipText: chooseBy<eRdvTreatmentCareState, string>(
    "kelm.enums.eRdvTreatmentCareState",
    {
      [eRdvTreatmentCareState.Charged]: "Facturé",
      [eRdvTreatmentCareState.ChargedButExcludedByNgapEngine]: "Ignoré par la NGAP",
      [eRdvTreatmentCareState.ChargedForFictionalHp]: "Facturé par un PS fictif",
      [eRdvTreatmentCareState.ChargedForArchived]: "Intervenant pendant l'absence du patient",
      [eRdvTreatmentCareState.ChargedNotDone]: "Non réalisé",
    },
    "",
  ),
};
