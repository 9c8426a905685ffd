/*
 * Builds a patient from the values in the options and selects it in the model; the base class then
 * checks the regime and completes the record. The patient owns an AMO support if the options say
 * anything about rights, and the support owns a fund if there is a code. Each of the three gets a
 * new Guid, and each owner holds both the object and its Id, which have to match.
 */
import type { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import type { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { Amo } from "../../../records/amo/Amo.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { Patient } from "../../../records/people/patients/Patient.js";
import type { ISSelectPatientModel } from "../../../wizard/steps/patient/ISSelectPatientModel.js";
import { enterSilently } from "../enter.js";
import type { UpdateCallback } from "../StepMockerBaseG.js";
import { SelectPatientMockerBase, type SelectPatientOptions } from "./SelectPatientMockerBase.js";

interface Options extends SelectPatientOptions {
  lastName?: string | null;
  firstName?: string | null;
  socialSecurityNumber?: string | null;
  birthday?: Date | null;
  birthRank?: number | null;
  beneficiaryType?: BeneficiaryType | null;
  /** Regime, fund and centre: nine digits. */
  amoCode?: string | null;
  amoRightDocumentType?: AmoRightsDocumentType | null;
  amoCoverageText?: string | null;
}

/** Selects a new patient whose Vitale card was never read. */
export class SelectPatientForDegradedOrPaperMocker extends SelectPatientMockerBase<Options> {
  protected updateModelCore(model: ISSelectPatientModel, report: UpdateCallback): void {
    model.setSelectedPatient(toObservable(buildPatient(this.options)));
    report(null);
  }
}

function buildPatient(options: Options): Patient {
  const { lastName, firstName, socialSecurityNumber, birthday, birthRank, beneficiaryType } = options;
  const patient = enterSilently(new Patient(), { Id: Guid.newGuid(), LastName: lastName, FirstName: firstName });
  // Values that weren't given are not assigned, so the patient keeps what it was constructed with.
  // Comparing with null lets a birthRank of 0 count as given.
  if (socialSecurityNumber != null) patient.SocialSecurityNumber = socialSecurityNumber;
  // The patient holds the birthday as text in the default date format, not as a Date.
  if (birthday) patient.Birthday = Dates.getDefaultDateText(birthday);
  if (birthRank != null) patient.BirthRank = birthRank;
  if (beneficiaryType != null) patient.BeneficiaryType = beneficiaryType;
  const support = buildAmoSupport(options);
  return support ? enterSilently(patient, { AmoSupport: support, AmoSupportId: support.Id }) : patient;
}

function buildAmoSupport({ amoCode, amoRightDocumentType, amoCoverageText }: Options): AmoSupport | null {
  // One of the three values is enough for a support. With a coverage text alone, the support has a
  // null Amo and so offers the base class no regime to compare.
  if (amoCode == null && amoRightDocumentType == null && amoCoverageText == null) return null;
  const support = new AmoSupport();
  support.Id = Guid.newGuid();
  if (amoRightDocumentType != null) support.AmoRightsDocumentType = amoRightDocumentType;
  if (amoCoverageText != null) support.AmoCoverageText = amoCoverageText;
  support.Amo = amoCode == null ? null : buildAmo(amoCode);
  if (support.Amo) support.AmoId = support.Amo.Id;
  return support;
}

function buildAmo(amoCode: string): Amo {
  const amo = new Amo(amoCode);
  amo.Id = Guid.newGuid();
  // No fund is looked up: the name is made up from the code itself.
  amo.Name = `Caisse ${amo.getAmoCode(" ")}`;
  return amo;
}
