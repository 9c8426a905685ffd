/*
 * Gives tests a small tree of record classes and the plain data to build it from. Each class names
 * the classes of its children in `ctorMappings`, and their common base notes in `finished` when a
 * record is finalized. `receivedPrescription` returns bare objects without any of these classes.
 * The list is shared by the whole module and nothing here empties it, so entries of earlier builds
 * stay in it.
 */
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../records/core/CtorMappingInfo.js";
import { MedicalObject } from "../../records/core/MedicalObject.js";
import type { CtorMappings } from "./CtorMapping.js";

/** The records in the order in which they were finished. */
export const finished: object[] = [];

class StoredRecord extends MedicalObject {
  override finalizeCtorMappings(): void {
    finished.push(this);
  }
}

export class Patient extends StoredRecord {
  LastName = "";
  Birthday: string | null = null;
  VitaleReadDate: Date | null = null;

  override ctorMappings(): CtorMappings {
    // Named as String to match the declared type: `getFullName` puts the birthday into its text as
    // it stands.
    return { Birthday: new CtorMappingInfoObject(String) };
  }

  getFullName(): string {
    return `${this.LastName} (${this.Birthday})`;
  }
}

export class Ngap extends StoredRecord {
  NgapName = "";
}

class TreatmentCare extends StoredRecord {
  Ngap: Ngap | null = null;

  override ctorMappings(): CtorMappings {
    return { Ngap: new CtorMappingInfoObject(Ngap) };
  }
}

class Treatment extends StoredRecord {
  Hour: Date | null = null;
  Patient: Patient | null = null;
  TreatmentCares: TreatmentCare[] | null = null;

  override ctorMappings(): CtorMappings {
    return { Patient: new CtorMappingInfoObject(Patient), TreatmentCares: new CtorMappingInfoArray(TreatmentCare) };
  }
}

export class Formula extends StoredRecord {
  Code = "";
}

export class Support extends StoredRecord {
  AmcSupportFormula: Formula | null = null;

  override ctorMappings(): CtorMappings {
    return { AmcSupportFormula: new CtorMappingInfoObject(Formula) };
  }
}

export class Prescription extends StoredRecord {
  AmcSupport: Support | null = null;
  Patient: Patient | null = null;
  Treatments: Treatment[] | null = null;
  Absences: object[] | null = null;
  private _patientId: string | null = null;

  get PatientId(): string | null {
    // The Id of a patient that is present wins; the stored one only counts without a patient or
    // without its Id.
    return this.Patient?.Id ?? this._patientId;
  }

  set PatientId(id: string | null) {
    // Once a patient is set, only its own Id is accepted, so null is refused too if the patient
    // has an Id. An Id set before the patient isn't checked.
    if (this.Patient && this.Patient.Id !== id) throw new Error("PatientId");
    this._patientId = id;
  }

  override ctorMappings(): CtorMappings {
    return {
      AmcSupport: new CtorMappingInfoObject(Support),
      Patient: new CtorMappingInfoObject(Patient),
      Treatments: new CtorMappingInfoArray(Treatment),
      Absences: new CtorMappingInfoArray(StoredRecord),
    };
  }
}

/**
 * guid(1, 2) gives "00000001-4F3A-4C1B-9D2E-000000000002", so kind and index together make an Id
 * unique.
 */
const guid = (kind: number, index: number) =>
  `${String(kind).padStart(8, "0")}-4F3A-4C1B-9D2E-${String(index).padStart(12, "0")}`;

const stored = (kind: number, index: number) => ({
  Id: guid(kind, index),
  TimeStampDatas: `AAAAA${String(index).padStart(6, "0")}=`,
  TimeStamp: "/TtoS(2024-03-11-17-42-08-120)/",
  UserStamp: guid(9, 1),
  MedicalType: kind,
  ContainsHealthData: true,
});

/** A prescription as the server sends it: whole records wherever they belong, so its patient comes three times. */
export function receivedPrescription(index = 1) {
  // Each call makes a new object with the same Id and contents, so the copies are equal but never
  // the same instance.
  const patient = () => ({
    ...stored(1, index),
    LastName: "Lemoine",
    FirstName: "Élodie",
    Birthday: "1961-07-04",
    SocialSecurityNumber: "2610775116001",
    VitaleReadDate: "2024-03-11T17:40:00",
    Phone: null,
    Address: { Street: "12 rue des Lilas", ZipCode: "75011", City: "Paris" },
  });
  const care = (line: number) => ({
    ...stored(3, index * 10 + line),
    LineNumber: line,
    Quantity: 1,
    Comment: "Pansement à refaire tous les deux jours",
    Ngap: { ...stored(4, line), NgapName: "Pansement", Coefficient: 2.25, KeyLetter: "AMI" },
    NgapId: guid(4, line),
  });
  const treatment = (line: number) => ({
    ...stored(2, index * 10 + line),
    StartDate: "/DtoS(2024-03-12)/",
    EndDate: "/DtoS(2024-04-12)/",
    Hour: "08:30",
    CareLocation: 1,
    IsolatedCare: false,
    Patient: patient(),
    TreatmentCares: [care(line * 3), care(line * 3 + 1), care(line * 3 + 2)],
  });
  // `Patient` stands before `PatientId`, and both carry guid(1, index), which the setter accepts.
  // The support and its formula have the same Id, so only their classes tell them apart.
  return {
    Treatments: [treatment(1), treatment(2)],
    Patient: patient(),
    PatientId: guid(1, index),
    PrescriptionDate: "2024-03-11T00:00:00",
    PrescriberName: "Dr Martin",
    AmcSupport: {
      ...stored(5, index),
      TimeStampDatas: null,
      AmcSupportFormula: { ...stored(5, index), TimeStampDatas: null, Code: "021" },
    },
    ...stored(6, index),
  };
}
