/*
 * Assembles a prescription in memory from visits, or from hours and act ids. `buildPrescription`
 * first brings both forms to a list of `TreatmentCareInfos`, then looks the act names up in the
 * NGAP reference list, makes the care acts and wraps them in one daily treatment.
 * `buildInvoicablePaperPrescription` goes through it with the default prescriber and nurse, then
 * adds what invoicing on paper needs.
 */
import { RiskType } from "../../codes/amo/RiskType.js";
import type { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { ePrescriptionState } from "../../codes/prescriptions/ePrescriptionState.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import * as Guid from "../../foundation/identifiers/Guid.js";
import { toDictionary } from "../../foundation/lists/querying.js";
import type { Ngap } from "../../records/acts/ngap/Ngap.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import type { Prescriber } from "../../records/people/prescribers/Prescriber.js";
import type { HpExecute } from "../../records/people/professionals/HpExecute.js";
import type { TreatmentCare } from "../../records/prescriptions/cares/TreatmentCare.js";
import { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import * as ngapMockOptionsBig from "../referenceData/ngapMockOptionsBig.js";
import { buildCare, buildDailyTreatment } from "./buildTreatment.js";
import { HpExecuteBuilder } from "./HpExecuteBuilder.js";
import { PrescriberBuilder } from "./PrescriberBuilder.js";
import { TreatmentCareInfos } from "./TreatmentCareInfos.js";

/** The same acts at each hour. */
type ActsByHours = [hours: readonly Date[], ngapIds: readonly string[]];
/**
 * Only this form can give a prescription date of its own. With hours, the prescription is dated on
 * the day the treatment begins.
 */
type Visits = [visits: readonly TreatmentCareInfos[], prescriptionDate?: Date | null];

/**
 * The two forms are told apart by what the first list holds. An empty list would pass for visits.
 */
const isByHours = (acts: ActsByHours | Visits): acts is ActsByHours => acts[0].some((item) => item instanceof Date);

/** Builds a prescription of one daily treatment, without the wizard. Every date comes from the caller. */
export class PrescriptionBuilder {
  async buildPrescription(
    location: CareLocationType,
    days: number,
    patient: Patient,
    prescriber: Prescriber,
    hpExecute: HpExecute,
    state: ePrescriptionState,
    begin: Date,
    ...acts: ActsByHours | Visits
  ): Promise<Prescription> {
    // Comes before the forms are told apart, because an empty list shows neither and would end in
    // a treatment without care acts.
    if (!acts[0].length) throw new ArgumentException("La liste des passages est vide.");
    // `describeVisits` gives the visits only, so the date stays undefined in that case and `begin`
    // replaces it below.
    const [visits, prescriptionDate]: Visits = isByHours(acts) ? [await this.describeVisits(...acts)] : acts;
    const treatment = buildDailyTreatment(location, begin, days, hpExecute, await this.buildCares(visits, begin));
    const prescription = new Prescription();
    prescription.Id = Guid.newGuid();
    prescription.Patient = patient;
    prescription.PatientId = patient.Id;
    prescription.Prescriber = prescriber;
    prescription.PrescriberId = prescriber.Id;
    prescription.PrescriptionDate = prescriptionDate ?? begin;
    prescription.State = state;
    prescription.Treatments = [treatment];
    // The treatment was built before the prescription existed, so its link back can only be set
    // now.
    treatment.PrescriptionId = prescription.Id;
    return prescription;
  }

  /** For a disease, by the default prescriber and with the default nurse. */
  async buildInvoicablePaperPrescription(
    patient: Patient,
    location: CareLocationType,
    begin: Date,
    days: number,
    ...acts: ActsByHours | Visits
  ): Promise<Prescription> {
    const prescriber = new PrescriberBuilder().getDefaultLiberalPrescriber();
    const nurse = new HpExecuteBuilder().getDefaultTitularHpExecute();
    const state = ePrescriptionState.EditedFromTarvoOlva;
    const prescription = await this.buildPrescription(
      location,
      days,
      patient,
      prescriber,
      nurse,
      state,
      begin,
      ...acts,
    );
    prescription.IgnoreADRiDatas = true;
    prescription.IsolatedCare = false;
    prescription.RiskType = RiskType.Disease;
    prescription.SecureType = SecureType.Paper;
    prescription.SpecificExemption = false;
    prescription.UseVitaleCoverage = false;
    // The coverage is the patient's own record, not a copy. Both fields become null, not
    // undefined, for a patient without one.
    prescription.AmoSupport = patient.AmoSupport ?? null;
    prescription.AmoSupportId = patient.AmoSupport?.Id ?? null;
    return prescription;
  }

  async getNgaps(filter: (ngap: Ngap) => boolean): Promise<Ngap[]> {
    return ngapMockOptionsBig.getNgaps().filter(filter);
  }

  private async describeVisits(hours: readonly Date[], ngapIds?: readonly string[]): Promise<TreatmentCareInfos[]> {
    if (!ngapIds?.length) throw new ArgumentException("Les identifiants des actes sont manquants.");
    const ngaps = toDictionary(await this.getNgaps(({ Id }) => ngapIds.includes(Id ?? "")), ({ Id }) => Id);
    // The names follow the order of the ids given, not that of the reference list, and an id given
    // twice yields its name twice.
    const names = ngapIds.map((id) => ngaps.get(id).NgapName);
    // All visits receive the same array of names, so changing it in place through one visit would
    // change the others.
    return hours.map((hour) => new TreatmentCareInfos(hour, names));
  }

  /**
   * The names of all visits are looked up in one go, then the care acts are made visit by visit.
   * Two visits with the same two known acts give four care acts. A name without an entry in the
   * reference list gives none and raises no error.
   */
  private async buildCares(visits: readonly TreatmentCareInfos[], begin: Date): Promise<TreatmentCare[]> {
    const names = visits.flatMap((visit) => visit.ngapNames);
    const ngaps = toDictionary(
      await this.getNgaps(({ NgapName }) => names.includes(NgapName)),
      (ngap) => ngap.NgapName,
    );
    // Scenarios also name the supplements that nursing homes add to an AMX, which are no acts.
    return visits.flatMap((visit) =>
      visit.ngapNames.filter((name) => ngaps.containsKey(name)).map((name) => buildCare(ngaps.get(name), visit, begin)),
    );
  }
}
