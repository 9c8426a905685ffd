/*
 * Finds, proposes and removes the complementary's support of a prescription. The exported
 * functions are mixed into `Prescription` as methods, hence their `this` parameter, and they share
 * its fields. Loading derives `amcSupportAction` from the stored support; for a new choice,
 * `getDefaultAmcSupportAction` proposes an action and `getSelectedAmcSupport` looks up the support
 * for the one it is given. That answer stays in `selectedAmcSupport`, so `clearSelectedAmcSupport`
 * has to run before another action can take effect.
 */
import { AmcDataTypeHelper } from "../../../codes/amc/AmcDataType.js";
import { AmcSupportAction } from "../../../codes/amc/AmcSupportAction.js";
import { AmoSupportedCareType } from "../../../codes/amo/AmoSupportedCareType.js";
import { type InvoiceStepMode, InvoiceStepModeHelper } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { engine, globals } from "../../../shared.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import type { AmcSupportFromVitaleCard } from "../../amc/support/AmcSupportFromVitaleCard.js";
import { ownCopyIfAnswered } from "../../amc/support/ownCopyIfAnswered.js";
import type { PatientAmcSupport } from "../../amc/support/PatientAmcSupport.js";
import type { BeneficiaryAmoServiceInfos } from "../../amo/BeneficiaryAmoServiceInfos.js";
import type { AmoSupportBase } from "../../amo/support/AmoSupportBase.js";
import type { Patient } from "../../people/patients/Patient.js";
import type { Prescription } from "./Prescription.js";

const { None, SelectVitaleCardAmc, SelectPatientFileAmc, SelectVitaleADRiAmc, SelectAttestationAmo } = AmcSupportAction;
const { EditPrescriptionAmcSupport, IgnoreAmcSupport } = AmcSupportAction;

/**
 * The care types that can't outlive the complementary: `removeAmcSupport` resets them.
 */
const isGrantedByComplementary = isOneOf(
  AmoSupportedCareType.AmeB,
  AmoSupportedCareType.AmeC,
  AmoSupportedCareType.CmuC,
);

export function getAmcSupport(this: Prescription): AmcSupportBase | null {
  return this.AmcSupport ?? null;
}

/** The chosen support, completed by what the card knows of it. Only an invoice can be in coordinated management. */
export function getMergedAmcSupport(this: Prescription): AmcSupportBase | null {
  return engine.AmcSupportManager.buildMergedAmcSupport(
    this.getAmcSupport(),
    this.getPatientVitale(),
    this.isAmoSupportFromADRiUsable(),
    this.getAmcRightsReferenceDate(),
  );
}

/**
 * Either the identifier or the object is enough. An identifier without its object is a broken
 * state, which `getPatientAmcSupport` reports by throwing.
 */
export function isComplementaryInPatient(this: Prescription): boolean {
  return !Guid.isNullOrEmpty(this.Patient?.AttestationAmcSupportId) || this.Patient?.AttestationAmcSupport != null;
}

export function isComplementaryInVitale(this: Prescription): boolean {
  return this.Patient?.isComplementaryInVitale() ?? false;
}

/**
 * Says nothing about open rights; the caller checks them at its own date.
 */
export function isADRiAmcSupportSelectable(this: Prescription): boolean {
  if (!globals.KelmConfig.isADRiFeatureActivated || !this.isElectronicSecureType()) return false;
  return this.ADRiAmcSupport?.isComplementary() ?? false;
}

/** Whether the user must say if the patient has shown the AMO's attestation of a CMU-C, before choosing. */
export function isAmoCmuAttestationCheckingRequired(this: Prescription): boolean {
  // A missing patient or card support ends in false: there is nothing to ask.
  const specificity = this.Patient?.VitaleAmcSupport?.getAmcSpecificityInfos(this.getAmcRightsReferenceDate());
  return specificity?.isAmoCmuAttestationRequired() ?? false;
}

/** Gives the patient's support the prescription's AMO support, unless only an invoice is being corrected. */
export function getVitaleAmcSupport(this: Prescription, mode: InvoiceStepMode): AmcSupportFromVitaleCard | null {
  const support = this.Patient?.VitaleAmcSupport ?? null;
  // This changes the patient's own object, not a copy, so whoever else holds that support sees the
  // new AMO support too.
  if (InvoiceStepModeHelper.isTunnel(mode)) support?.setAmoSupport(this.AmoSupport ?? null);
  return support;
}

/** Gives the attestation of the patient's file the prescription's AMO support. */
export function getPatientAmcSupport(this: Prescription): PatientAmcSupport | null {
  if (!this.isComplementaryInPatient()) return null;
  const support = this.Patient?.AttestationAmcSupport;
  // Answering null here would pass for a patient without a complementary and hide that the object
  // wasn't loaded.
  if (!support) {
    throw new InvalidOperationException(
      `AttestationAmcSupportId est renseigné à la valeur ${this.Patient?.AttestationAmcSupportId} mais l'objet AttestationAmcSupport est null.`,
    );
  }
  support.setAmoSupport(this.AmoSupport ?? null);
  return support;
}

/** Finds the source again that the user chose for a stored prescription. */
export function initAmcSupportAction(this: Prescription): void {
  // `sourceOf` may read the support's AMO support, so `finalizeCtorMappings` sets that first and
  // calls this last.
  this.amcSupportAction = this.AmcSupport ? sourceOf(this.AmcSupport, this.Patient) : IgnoreAmcSupport;
}

/** The most trusted source whose rights are open. */
export function getDefaultAmcSupportAction(this: Prescription, mode: InvoiceStepMode): AmcSupportAction {
  // One date for all the sources, so that the first open one wins by its rank alone. On a date in
  // 2024, a service with rights of 2023 is passed over for a card with rights of 2024.
  const date = this.getAmcRightsReferenceDate();
  if (this.isADRiAmcSupportSelectable() && this.ADRiAmcSupport?.isRightsOpened(date)) return SelectVitaleADRiAmc;
  const isInCard = this.isVitaleSecureType() && this.isComplementaryInVitale();
  // The getter also hands over the AMO support, before the rights are tested.
  if (isInCard && this.getVitaleAmcSupport(mode)?.isRightsOpened(date)) return SelectVitaleCardAmc;
  if (this.getPatientAmcSupport()?.isRightsOpened(date)) return SelectPatientFileAmc;
  // Reached when the service, the card and the file have all failed. A service that is workable
  // but closed gives `None` as well.
  return workableService(this.AmoSupport)?.isRightsOpened(date) ? SelectAttestationAmo : None;
}

/** The support that a source stands for. Once there is one, it is the answer until `clearSelectedAmcSupport`. */
export function getSelectedAmcSupport(
  this: Prescription,
  mode: InvoiceStepMode,
  action: AmcSupportAction | null | undefined,
): AmcSupportBase | null {
  // `action` counts only while nothing is held: after the file was chosen, a call with `None`
  // still returns the file's support. A null result isn't held, so the next call looks again.
  this.selectedAmcSupport ??= supportOf(action, this, mode);
  return this.selectedAmcSupport;
}

export function clearSelectedAmcSupport(this: Prescription): void {
  this.selectedAmcSupport = null;
}

/**
 * Leaves `amcSupportAction` and `selectedAmcSupport` as they are; a caller that starts a new
 * choice has to reset them itself.
 */
export function removeAmcSupport(this: Prescription): void {
  this.AmcSupport = null;
  this.AmcSupportId = null;
  // False and not null, because null would mean that the user has yet to choose.
  setPropertyValue(this, "AmcPayingThird", false);
  // A CMU-C, for example, becomes `Other`, whereas a care type outside the three stays.
  if (isGrantedByComplementary(this.amoSupportedCareType)) {
    setPropertyValue(this, "amoSupportedCareType", AmoSupportedCareType.Other);
  }
}

/**
 * After loading, `AmcSupport` can be the very same object; it stays in place.
 */
export function removeADRiAmcSupport(this: Prescription): void {
  this.ADRiAmcSupport = null;
  this.ADRiAmcSupportId = null;
}

/**
 * The order matters: the card and the rights service are recognised by the support itself, before
 * the looser test on its data type could claim them as edited by hand.
 */
function sourceOf(support: AmcSupportBase, patient: Patient | null | undefined): AmcSupportAction {
  if (support.isVitaleCardAmcSupport()) return SelectVitaleCardAmc;
  if (support.isVitaleADRiAmcSupport()) return SelectVitaleADRiAmc;
  // Compared by identity: a copy of the attestation falls through to the data type and counts as
  // the prescription's own.
  if (support === patient?.AttestationAmcSupport) return SelectPatientFileAmc;
  if (AmcDataTypeHelper.isComplementaryAtLeast(support.DataType)) return EditPrescriptionAmcSupport;
  // Reads the AMO support held by the complementary, whereas the default choice reads the
  // prescription's.
  return workableService(support.getAmoSupport()) ? SelectAttestationAmo : IgnoreAmcSupport;
}

/** The keyed-in service of the AMO, where it can stand for a complementary. */
function workableService(support: AmoSupportBase | null | undefined): BeneficiaryAmoServiceInfos | null {
  const service = support?.isBeneficiaryAmoService() ? support.toBeneficiaryAmoServiceInfos() : null;
  // Null covers three cases: no support, a support that is no such service, and a service that
  // isn't workable.
  return service?.isMutualInBeneficiaryAmoServiceWorkable() ? service : null;
}

const supportOf = chooseBy<
  AmcSupportAction,
  AmcSupportBase | null,
  [prescription: Prescription, mode: InvoiceStepMode]
>(
  "KelmEnums.AmcSupportAction",
  {
    [SelectVitaleCardAmc]: (prescription, mode) =>
      ownCopyIfAnswered(prescription.Patient?.VitaleAmcSupport ?? prescription.getVitaleAmcSupport(mode)),
    // A support that already carries an insurer's answer is replaced by a copy with a new
    // identifier, so that the patient's object stays as it was.
    [SelectPatientFileAmc]: (prescription) => ownCopyIfAnswered(prescription.Patient?.AttestationAmcSupport),
    // Needs no copy, since this support already belongs to the prescription.
    [EditPrescriptionAmcSupport]: (prescription) => prescription.getAmcSupport(),
  },
  null,
);
