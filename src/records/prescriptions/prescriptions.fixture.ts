import { RiskType } from "../../codes/amo/RiskType.js";
import { CareIntervalType } from "../../codes/prescriptions/CareIntervalType.js";
import { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { TreatmentEditingContext } from "../../invoicing/referenceData/TreatmentEditingContext.js";
import { ngap, row, secondaryRow, supportRow } from "../acts/acts.fixture.js";
import { AllowanceQualifier } from "../acts/allowances/AllowanceQualifier.js";
import { AllowanceSpeciality } from "../acts/allowances/AllowanceSpeciality.js";
import type { Ngap } from "../acts/ngap/Ngap.js";
import type { NgapRule } from "../acts/ngap/NgapRule.js";
import { Amo } from "../amo/Amo.js";
import { AmoSupport } from "../amo/support/AmoSupport.js";
import type { Patient } from "../people/patients/Patient.js";
import { aPatient } from "../people/people.fixture.js";
import { chosenCard } from "../vitale/vitale.fixture.js";
import { TreatmentCare } from "./cares/TreatmentCare.js";
import { Prescription } from "./prescription/Prescription.js";
import { Treatment } from "./treatments/Treatment.js";
import { TreatmentInterval } from "./treatments/TreatmentInterval.js";

/** A day of March 2024. */
export const march = (day: number, hours = 0): Date => new Date(2024, 2, day, hours);

/** A time of day as a rebuild gives it. */
export const receivedHour = (hours: number, minutes = 0): Date => new Date(1901, 0, 1, hours, minutes);

/** The identity of a record that the server has stored. */
export const stored = (Id: string) => ({ Id, TimeStampDatas: "v1" });

/** A nurse's act, AMI 1 unless its rules say otherwise. */
export const anNgap = (name: string, ...[rule, ...later]: Partial<NgapRule>[]): Ngap =>
  ngap(name, { Designation: `Acte ${name}`, ...rule }, ...later);

/** A care act at 08:00, quoted by that NGAP act. */
export function aCare(values: Partial<TreatmentCare> = {}, act = anNgap("INJ")): TreatmentCare {
  const care = Object.assign(new TreatmentCare(), { Hour: receivedHour(8), Counting: 1, LineNumber: 1 });
  care.setNgap(act, march(5));
  return Object.assign(care, values);
}

export const anInterval = (
  IntervalType: CareIntervalType,
  values: Partial<TreatmentInterval> = {},
): TreatmentInterval => Object.assign(new TreatmentInterval(), { IntervalType }, values);

/** Ten days from 5 March 2024, with one act a day at home. */
export const aTreatment = (values: Partial<Treatment> = {}): Treatment =>
  Object.assign(
    new Treatment(),
    {
      CareBeginDate: march(5),
      CareEndDate: march(14),
      CareDuration: 10,
      CareLocation: CareLocationType.Domicile,
      TreatmentCares: [aCare()],
      TreatmentIntervals: [anInterval(CareIntervalType.AllDays, { IntervalInDays: 1 })],
    },
    values,
  );

/** Entered AMO data; the first two digits of the code are the regime. */
export const anAmoSupport = (amoCode = "017510001", values: Partial<AmoSupport> = {}): AmoSupport =>
  Object.assign(new AmoSupport(), { Amo: new Amo(amoCode) }, values);

/** Prescribed on 1 March 2024 for a disease, with that treatment, invoiced in the degraded mode. */
export const aPrescription = (values: Partial<Prescription> = {}): Prescription =>
  Object.assign(
    new Prescription(),
    {
      SecureType: SecureType.SV_Degraded,
      RiskType: RiskType.Disease,
      PrescriptionDate: march(1),
      Patient: aPatient({ Id: "patient-1" }),
      AmoSupport: anAmoSupport(),
      Treatments: [aTreatment()],
    },
    values,
  );

/** A patient whose card of the general regime was read, with rights through 2024; the changes are to its group 104. */
export function aPatientWithCard(beneficiary: object = {}, values: Partial<Patient> = {}): Patient {
  const patient = aPatient({ Id: "patient-1", ...values });
  patient.setVitale(chosenCard({ G105: [{ P01: "202401010000", P02: "202412310000" }], G106: [], ...beneficiary }));
  return patient;
}

/** The tables of a nurse: AMI can be free, MAU is an increase, and these are the flat travel allowances. */
export function anEditingContext(ifdCodes = ["IFA"]): TreatmentEditingContext {
  const secondaries = ["MAU", "MCI", "MIE", ...ifdCodes];
  return Object.assign(new TreatmentEditingContext(), {
    allowances: [supportRow("AMI"), ...secondaries.map((code) => secondaryRow(code))],
    allowanceSpecialities: ifdCodes.map((code) => row(AllowanceSpeciality, code)),
    allowanceQualifiers: [row(AllowanceQualifier, "AMI", { QualifierCode: "G" })],
  });
}
