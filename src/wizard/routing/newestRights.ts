import { AmcSupportAction } from "../../codes/amc/AmcSupportAction.js";
import { RightsSupportTypeHelper } from "../../codes/amc/RightsSupportTypeHelper.js";
import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { toObservable } from "../../foundation/model/Observable.js";
import type { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { loadPatientAndVitaleCardDatas } from "../../invoicing/patients/saving.js";
import type { AmcSupportBase } from "../../records/amc/support/AmcSupportBase.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import type { InvoiceStepJumperUiManager } from "../stack/InvoiceStepJumperUiManager.js";
import { SelectPrescriptionAmcSupportActionModel } from "../steps/amc/SelectPrescriptionAmcSupportActionModel.js";
import { repeatsPatientSupport } from "../steps/amo/supportSources.js";
import { separateAmoSupport } from "./amoSupportCloning.js";

// A prescription shares supports with the patient's file. Once somebody has changed them there, each save is refused.

/** Has the prescription follow the file again after such a refusal. What was entered for itself stays. */
export function takeNewestRights(
  context: InvoiceStepContext,
  wizard: InvoiceStepJumperUiManager,
  callback: () => void,
): void {
  const { PatientId: id } = context.currentTreatment;
  if (!id) {
    callback();
    return;
  }
  const goOn = (isTaken: boolean) => {
    if (isTaken) leaveRightsSteps(wizard);
    callback();
  };
  wizard.whileStoring<[boolean]>(goOn, [false], (done, resume) => {
    const onLoaded = resume((patient: Patient | null) => {
      if (patient) followFile(context, toObservable(patient));
      done(patient !== null);
    });
    loadPatientAndVitaleCardDatas(id, (result) => onLoaded(result.isSuccess() ? result.Data : null));
  });
}

/** They hold the former rights. The way to the next view starts them again. */
function leaveRightsSteps(wizard: InvoiceStepJumperUiManager): void {
  const { EditPrescriptionHeader } = InvoiceStep;
  if ((wizard.peekJumper()?.getStep() ?? 0) > EditPrescriptionHeader) wizard.popJumper(EditPrescriptionHeader);
}

function followFile(context: InvoiceStepContext, saved: Patient): void {
  const prescription = context.currentTreatment;
  const { Patient: patient, AmoSupport: amo } = prescription;
  if (!patient) return;
  const hadAld = prescription.isAldCoverage();
  const isAmoOfFile = repeatsPatientSupport(prescription);
  updateSupports(patient, saved);

  if (amo) {
    const onFile = patient.AmoSupport;
    const isFollowed = isAmoOfFile && onFile && (prescription.isNew() || onFile.Id === amo.Id);
    // Another prescription may have renewed a support that the file no longer has.
    prescription.AmoSupport = isFollowed ? onFile : separateAmoSupport(amo);
    prescription.AmoSupportId = prescription.AmoSupport.Id;
  }
  // The AMO step would enter the former rights anew.
  prescription.amoDatasToEdit = null;
  if (!hadAld && prescription.isAldCoverage()) prescription.resetAldForcing();

  const wasAmoOutdated = isAmoOfFile && amo?.TimeStampDatas !== prescription.AmoSupport?.TimeStampDatas;
  followAmcChoice(context, wasAmoOutdated);
}

function updateSupports(patient: Patient, saved: Patient): void {
  const { AttestationAmcSupport, VitaleAmcSupport } = patient;
  for (const name of ["AmoSupport", "AttestationAmcSupport", "VitaleAmcSupport"] as const) {
    Object.assign(patient, { [name]: saved[name], [`${name}Id`]: saved[`${name}Id`] });
  }
  if (saved.getVitale()?.VitaleBeneficiary) {
    patient.setVitale(saved.getVitale());
    Object.assign(patient, { VitaleRead: saved.VitaleRead, VitaleReadDate: saved.VitaleReadDate });
  }
  keepAnswers(AttestationAmcSupport, patient.AttestationAmcSupport);
  keepAnswers(VitaleAmcSupport, patient.VitaleAmcSupport);
  // The server keeps one of the card's periods.
  patient.VitaleAmcSupport?.takeCardPeriods(patient.getVitale()?.VitaleBeneficiary);
}

/** The file holds neither an insurer's answer to a request for cover nor the user's about a CMU-C. */
function keepAnswers(former: AmcSupportBase | null | undefined, newest: AmcSupportBase | null | undefined): void {
  if (!former || former.getPayerKey() !== newest?.getPayerKey()) return;
  newest.setPecResponseDatas(former.getPecResponseDatas());
  newest.AmoCmuAttestation = former.AmoCmuAttestation ?? newest.AmoCmuAttestation;
}

function followAmcChoice(context: InvoiceStepContext, isRefusalExplained: boolean): void {
  const prescription = context.currentTreatment;
  const { AmcSupport: amc, Patient: patient } = prescription;
  const isOfService = prescription.amcSupportAction === AmcSupportAction.SelectAttestationAmo;
  if (!amc || amc.isVitaleADRiAmcSupport() || (amc.isNew() && !isOfService)) return;

  const onFile = amc.isVitaleCardAmcSupport() ? patient?.VitaleAmcSupport : patient?.AttestationAmcSupport;
  // A web page has it typed over the file's, whose type stays.
  const isTyped =
    RightsSupportTypeHelper.isPrescriptionAmcSupport(amc.RightsSupportType) ||
    prescription.amcSupportAction === AmcSupportAction.EditPrescriptionAmcSupport;
  const isOfFile = !isTyped && (prescription.isNew() || onFile?.Id === amc.Id);
  if (isOfFile) prescription.amcSupportAction = RightsSupportTypeHelper.toAmcSupportAction(amc.RightsSupportType);
  if (isOfFile || isOfService) new SelectPrescriptionAmcSupportActionModel(context, prescription).followChoice();
  else if (!isTyped || onFile?.Id === amc.Id || !isRefusalExplained) {
    // Nothing tells the newest version of what was typed, or has left the file: it becomes the prescription's own.
    prescription.AmcSupport = toObservable(amc.toAttestationAmcSupport());
    prescription.AmcSupportId = prescription.AmcSupport.Id;
    prescription.amcSupportAction = AmcSupportAction.EditPrescriptionAmcSupport;
  }
}
