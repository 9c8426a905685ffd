import { AmcSupportAction } from "../../../codes/amc/AmcSupportAction.js";
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { InvoiceStepMode, InvoiceStepModeHelper } from "../../../codes/prescriptions/InvoiceStepMode.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../../records/core/CtorMappingInfo.js";
import type { Ged } from "../../../records/documents/Ged.js";
import type { TlaBeneficiaryCache } from "../../../records/groups/reader/unloading/TlaBeneficiaryCache.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { Prescriber } from "../../../records/people/prescribers/Prescriber.js";
import { Hp } from "../../../records/people/professionals/Hp.js";
import { HpSmartcard } from "../../../records/people/professionals/HpSmartcard.js";
import { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { type DateBounds, limitDates } from "../../../services/widgets/inputs/limitDates.js";
import type { HeaderAnswers } from "../../../wizard/steps/header/EditTrtPrescriptionHeaderModel.js";
import type { TreatmentJPCModel } from "../../../wizard/steps/treatment/TreatmentJPCModel.js";
import type { InvoicingPrescriptionSummaryInfo } from "../../../wizard/workflows/queries/InvoicingPrescriptionSummaryInfo.js";
import { AmoRateGettingContext } from "../../referenceData/AmoRateGettingContext.js";
import { IncreaseManager } from "../../referenceData/IncreaseManager.js";
import type { TreatmentEditingContext } from "../../referenceData/TreatmentEditingContext.js";
import * as acts from "./acts.js";
import * as agreements from "./agreements.js";
import * as coverage from "./coverage.js";
import * as firstSteps from "./firstSteps.js";
import { RadioButtonBinding } from "./RadioButtonBinding.js";
import * as treatmentEditing from "./treatmentEditing.js";

/** The state of one run of the wizard, which all its steps read and fill. */
export class InvoiceStepContext extends WithOperations(
  AmoRateGettingContext,
  firstSteps,
  coverage,
  treatmentEditing,
  acts,
  agreements,
) {
  invoiceStepMode = InvoiceStepMode.InvoicingNewPrescription;
  /** New treatments are entered as series of appointments only. */
  modeRdvOnly = false;
  /** While an invoice's complementary is corrected: where that support comes from. */
  amcSupportAction = AmcSupportAction.None;
  treatmentEditingContext: TreatmentEditingContext | null = null;
  isCancelled = false;
  progressionPercent = 0;
  hpHolder: Hp | null = null;
  hpSmartcard: HpSmartcard | null = null;
  /** The prescription that is being entered. */
  currentTreatment: Prescription = newPrescription();
  /** The prescriptions of the run; the first is the one that is validated and saved. */
  treatments: Prescription[] = [this.currentTreatment];
  radioButtonBinding = new RadioButtonBinding();
  /** Null while they aren't loaded: saving then leaves the prescription's documents alone. */
  documents: Ged[] | null = null;
  isInMassInvoicingMode = false;

  /** The beneficiary from a portable reader with whom the run starts. */
  tlaBeneficiaryCache?: TlaBeneficiaryCache | null;
  patientAlreadyKnown?: boolean;
  vitaleReadDuringPrescriptionEditing?: boolean;
  /** What the run has saved in order to invoice it, until that is deleted again. */
  serverPrescriptions?: Prescription[] | null;
  /** The reply to a save was lost, and none has succeeded since. */
  isSaveUnconfirmed?: boolean;
  /** An inner run has saved a correction of it, which the run's own copy lacks: the entry can't be taken up again. */
  isPrescriptionOutdated?: boolean;
  /** What the user has corrected or added since invoices were first built. Each building from then on takes it in. */
  correctedPrescriptionIds: string[] = [];
  invoicingLimitDate?: Date | null;
  invoicingPrescriptionSummaryInfo?: InvoicingPrescriptionSummaryInfo | null;
  currentTreatmentEditingModel?: TreatmentJPCModel | null;

  /** As last validated, while the header has been left without a validation. */
  headerBeforeLeaving?: HeaderAnswers | null;

  /** As the prescription had it when it was handed over. */
  _prescriptionInitialSecureType: SecureType | null = null;
  _defaultAmoSupportFromVitaleCard: AmoSupport | null = null;
  _defaultAmoSupportFromADRi: AmoSupport | null = null;
  private _increaseManager: IncreaseManager | null = null;
  private readonly _spareIncreaseManager = new IncreaseManager(Date);

  /** Until the tables are loaded, one that requests the holidays itself. */
  get increaseManager(): IncreaseManager {
    return this._increaseManager ?? this.treatmentEditingContext?.increaseManager ?? this._spareIncreaseManager;
  }

  set increaseManager(manager: IncreaseManager | null) {
    this._increaseManager = manager;
  }

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      hpHolder: new CtorMappingInfoObject(Hp),
      hpSmartcard: new CtorMappingInfoObject(HpSmartcard),
      treatments: new CtorMappingInfoArray(Prescription),
      currentTreatment: new CtorMappingInfoObject(Prescription),
    };
  }

  /** The prescription is observable already. */
  setPrescription(prescription: Prescription): void {
    this.currentTreatment = prescription;
    this.treatments = [prescription];
    this._prescriptionInitialSecureType = prescription.SecureType;
    this.headerBeforeLeaving = null;
  }

  /** Another patient drops all that was entered; the same one again keeps it. */
  setPatient(patient: Patient | null | undefined): void {
    if (!patient) throw new ArgumentNullException("_patient");
    const { PatientId } = this.currentTreatment;
    if (PatientId && PatientId !== patient.Id) {
      this.setPrescription(newPrescription());
      this.correctedPrescriptionIds = [];
      // The next prescription would start from the former patient's rights, and be saved with their scans.
      this._defaultAmoSupportFromVitaleCard = null;
      this._defaultAmoSupportFromADRi = null;
      this.documents = null;
    }
    this.currentTreatment.initWithPatient(patient);
    this.currentTreatment.setPatient(patient);
  }

  setKnownPatient(patient: Patient): void {
    this.setPatient(patient);
    this.patientAlreadyKnown = true;
  }

  isPrescriptionEditing(): boolean {
    return !InvoiceStepModeHelper.isConsultingMode(this.invoiceStepMode);
  }

  /** No prescriber is preset. */
  getFavoritePrescriber(): Prescriber | null {
    return null;
  }

  /** A phone has no portable reader. */
  isAnyTlaDeclared(): boolean {
    return false;
  }

  /** Those dates are the prescription's to give. */
  getRightsReferenceDate(): never {
    throw new NotImplementedException("En commentaire car plus de CareBeginDate sur Prescription");
  }

  setDatePickerLimit(picker: DateBounds, limit: DateBounds): void {
    limitDates(picker, limit);
  }
}

function newPrescription(): Prescription {
  const prescription = toObservable(new Prescription());
  // Not chosen yet, which differs from "None".
  prescription.SecureType = null;
  prescription.editingMode = ePrescriptionEditingMode.CreatePrescription;
  return prescription;
}
