/*
 * Lets a scenario write down what the simulated user does at a step before that step is shown.
 * Each `build` takes the options of its own mocker class and returns a new mocker, so two
 * scenarios don't share one through the catalogue. The mocker's `getMock` then gives the filter
 * that recognises the step by its number, and the update that fills the step's model and reports
 * the result. The options are read only at that moment, so an object changed after `build` is
 * played as it stands then.
 */
import { entryOf } from "./entryOf.js";
import { EditAmoSupportedCareTypeMocker } from "./steps/EditAmoSupportedCareTypeMocker.js";
import { EditFreeCareInfosMocker } from "./steps/EditFreeCareInfosMocker.js";
import { EditPrescriptionHeaderMocker } from "./steps/EditPrescriptionHeaderMocker.js";
import { EditThirdPayingModeMocker } from "./steps/EditThirdPayingModeMocker.js";
import { EditTreatmentAgreementMocker } from "./steps/EditTreatmentAgreementMocker.js";
import { EditTreatmentMocker } from "./steps/EditTreatmentMocker.js";
import { EditWorkAccidentInfosMocker } from "./steps/EditWorkAccidentInfosMocker.js";
import { SelectAmcSupportActionMocker } from "./steps/SelectAmcSupportActionMocker.js";
import { SelectAmoDataToEditMocker } from "./steps/SelectAmoDataToEditMocker.js";
import { SelectPatientForDegradedOrPaperMocker } from "./steps/SelectPatientForDegradedOrPaperMocker.js";
import { SelectPatientFromVitaleReadMoker } from "./steps/SelectPatientFromVitaleReadMoker.js";
import { SelectPatientMocker } from "./steps/SelectPatientMocker.js";
import { SelectSecureTypeMocker } from "./steps/SelectSecureTypeMocker.js";
import { ShowInvoicesMocker } from "./steps/ShowInvoicesMocker.js";

/** The wizard's steps that the simulated user can play. A scenario hands its choice to the bridge's `jumpToUiStep`. */
export const Mockers = {
  selectSecureType: entryOf(SelectSecureTypeMocker),
  selectPatient: {
    degraded: entryOf(SelectPatientMocker),
    forDegraded: entryOf(SelectPatientForDegradedOrPaperMocker),
    fromVitaleRead: entryOf(SelectPatientFromVitaleReadMoker),
  },
  selectAmoDataToEdit: entryOf(SelectAmoDataToEditMocker),
  selectAmcSupportAction: entryOf(SelectAmcSupportActionMocker),
  editPrescriptionHeader: {
    ...entryOf(EditPrescriptionHeaderMocker),
    /** Passes the step as it is. */
    get empty() {
      // A getter, so each read builds a fresh mocker, as `build` does. With null options its
      // update touches nothing and reports success, which leaves the header's values as they were.
      return new EditPrescriptionHeaderMocker(null);
    },
  },
  editAmoSupportedCareType: entryOf(EditAmoSupportedCareTypeMocker),
  editWorkAccidentInfos: entryOf(EditWorkAccidentInfosMocker),
  editFreeCareInfos: entryOf(EditFreeCareInfosMocker),
  editThirdPayingMode: entryOf(EditThirdPayingModeMocker),
  editTreatment: entryOf(EditTreatmentMocker),
  editTreatmentAgreement: entryOf(EditTreatmentAgreementMocker),
  showInvoices: entryOf(ShowInvoicesMocker),
};
