/*
 * Plays the practice's server in memory: answer looks a url up among the actions and hands a url
 * that it doesn't find there to the simulation. Patients and prescriptions are stamped with new
 * versions as they are stored, and a prescription is joined with its patient, supports, nurses and
 * acts only when it is read back. Building invoices prices the stored prescriptions through the
 * simulation and notes from which prescription each line comes. Saved invoices are matched through
 * these notes, so a prescription counts as invoiced only if its invoices were built here first and
 * then saved.
 */
import { randomUUID } from "node:crypto";
import { ePrescriptionSavingMode } from "../../src/codes/prescriptions/ePrescriptionSavingMode.js";
import { eTreatmentEditableLevel } from "../../src/codes/prescriptions/eTreatmentEditableLevel.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { ResultStatus } from "../../src/foundation/requests/ResultStatus.js";
import type { Invoice } from "../../src/records/invoices/invoice/Invoice.js";
import type { Json } from "./json.js";
import { accidentTables, withAllCovers } from "./referenceTables.js";
import { loadSimulation, type Simulation, today } from "./simulation.js";

/** An insurer that has signed two conventions, both priced by the STS. */
export const insurerCode = "0022222222";

/** A mutual in single management, whose convention the engine prices itself. */
export const mutualNumber = "12345674";

export const prescriber = {
  Id: "0f0e5c52-6d0a-4c57-9d53-2d1f4a8b7c01",
  TimeStampDatas: "v1",
  LastName: "Fontaine",
  FirstName: "henri",
  InvoicingNumber: "341100030",
  PracticeMode: 0,
  SpecialityCode: 1,
};

/** What the server sends beside the stored members. */
const invoiceAnswers = ["amoRightsForcing", "amcRightsForcing", "useVitaleCoverage", "ignoreADRiDatas"] as const;
/**
 * The same for each line. They are copied after the plain members and so win over one of the same
 * name.
 */
const lineAnswers = [
  "aldRelated",
  "aldForcing",
  "automaticRatio",
  "coefficientForcing",
  "allowanceForcing",
  "isParallelPrescriptionHadAuthorized",
] as const;

/**
 * Reads each name through the record itself, so getters and inherited members are found too, which
 * a spread would miss.
 */
const pick = <T>(record: T, names: readonly (keyof T)[]) =>
  Object.fromEntries(names.map((name) => [name, record[name]]));

/** Of a patient's file, which its prescriptions share. */
const supportNames = ["AmoSupport", "AttestationAmcSupport", "VitaleAmcSupport"];

/**
 * The ids of all cares across the treatments: two treatments with the cares 1, 2 and 3 give [1, 2,
 * 3]. buildInvoices looks in it for the care of an invoice line.
 */
const careIdsOf = ({ Treatments }: Json): unknown[] =>
  Treatments.flatMap(({ TreatmentCares }: Json) => TreatmentCares).map(({ Id }: Json) => Id);

/** The practice's server. It stores what it is sent and refuses nothing, so that a fault of the engine shows in it. */
export class PracticeServer {
  /**
   * By patient id. The record is handed out itself, not as a copy, and changed in place when a
   * support is saved on it.
   */
  readonly patients = new Map<string, Json>();
  /**
   * By prescription id, without the joined records that getPrescription adds to its copy.
   */
  readonly prescriptions = new Map<string, Json>();
  /** Each save once: one that is sent again unchanged is the same save. */
  readonly invoices: Json[] = [];
  /** The prescriptions that were deleted or replaced although they had saved invoices. */
  readonly orphaning: string[] = [];
  /** A save's answer then lists the patient's other prescriptions without an invoice, which leads to step 350. */
  offersStoredPrescriptions = false;
  /** As the real server does, it then refuses a support that the file holds in a later version. */
  refusesOutdated = false;
  /** By the prescriptions that are partly invoiced: the appointments that remain, which a copy takes over. */
  readonly remainders = new Map<string, object>();
  /**
   * The JSON texts of whole saves, by which saveInvoices knows one that is sent again.
   */
  private readonly saves = new Set<string>();
  /**
   * From the id of an invoice line to its prescription's id; buildInvoices fills it and isInvoiced
   * reads it.
   */
  private readonly prescriptionOfLine = new Map<string, string>();
  private readonly prescriptionOfCare = new Map<unknown, string>();
  /**
   * By full fund code, while stamp searches the values by their id.
   */
  private readonly funds = new Map<string, Json>();
  private lastNumber = 40;
  /**
   * One counter for all records, so no two stamps give the same version.
   */
  private version = 0;

  /**
   * Loading the simulation is asynchronous, which a constructor can't await; instances come from
   * open.
   */
  private constructor(private readonly simulation: Simulation) {}

  static async open(): Promise<PracticeServer> {
    return new PracticeServer(await loadSimulation());
  }

  /**
   * By url. An action may return its reply or a promise of it, as answer awaits both.
   */
  private readonly actions: Record<string, (params: Json) => object | Promise<object>> = {
    "Invoice/GetAmoRateGettingContext": (params) => this.referenceTables("Invoice/GetAmoRateGettingContext", params),
    "Invoice/GetTreatmentEditingContext": (params) =>
      this.referenceTables("Invoice/GetTreatmentEditingContext", params),
    "Amo/GetOrCreateItems": ({ _amoCodes }) => ({ Item: _amoCodes.map((code: string) => this.fund(code)) }),
    "Patient/GetItem": ({ id }) => ({ Data: this.patients.get(id) }),
    "Invoice/GetAmcNormedTablesManager": () => ({ Data: this.conventions() }),
    "Invoice/SavePrescription": ({ _prescriptionSavingInfo }) => this.savePrescription(_prescriptionSavingInfo),
    "Invoice/ReplacePrescription": ({ _prescriptionSavingInfo: info }) => {
      // Must come before the save: if the new record has the same id as the original, deleting
      // afterwards would remove what was just stored.
      this.delete(info.OriginalPrescriptionId);
      return this.savePrescription(info);
    },
    "Prescription/DeleteItem": ({ id }) => this.delete(id),
    "AmcSupport/SaveItem": ({ _toSave, _patientId }) => ({ Item: this.saveAttestation(_toSave, _patientId) }),
    "Invoice/GetPrescriptionIdFromRtcId": ({ _rdvTreatmentCareId: id }) => ({ Data: this.prescriptionOfCare.get(id) }),
    "Prescription/GetTreatmentsEditableLevel": ({ _prescriptionId: id }) => {
      const { Invoiced, FullEditable } = eTreatmentEditableLevel;
      // One level for the whole prescription: an entry in remainders marks each of its treatments
      // as invoiced.
      const EditableLevel = this.remainders.has(id) ? Invoiced : FullEditable;
      return {
        Data: this.prescriptions.get(id).Treatments.map(({ Id }: Json) => ({ TreatmentId: Id, EditableLevel })),
      };
    },
    "Prescription/GetInvoicablePrescriptionSummaryInfos": ({ _invoicingSummaryInfo: { PrescriptionIds } }) => ({
      Data: PrescriptionIds.flatMap((id: string) => this.remainders.get(id) ?? []).map(
        (InvoicableRdvPeriodInfo: object) => ({ InvoicableRdvPeriodInfo }),
      ),
    }),
    "Prescription/GetPrescriptionToEdit": ({ _gettingInfo }) => ({
      Data: this.getPrescription(_gettingInfo.PrescriptionId),
    }),
    "Invoice/GetInvoicesContext": (params) =>
      this.buildInvoices(params._invoicingPrescriptionSummaryInfo.PrescriptionIds),
    "Invoice/LockNextInvoiceCount": ({ _count }) => {
      // With 40 as the last number and a count of 3, the counter goes to 43 and the answer is 43 -
      // 3 + 1 = 41, the first of the locked numbers 41 to 43.
      this.lastNumber += _count;
      return { Data: this.lastNumber - _count + 1 };
    },
    "Invoice/SaveInvoices": ({ _invoices }) => this.saveInvoices(_invoices),
    "Invoice/AssertInvoicesExistence": ({ _invoiceNumbers }) => {
      const exists = (number: number) => this.invoices.some(({ InvoiceNumber }) => InvoiceNumber === number);
      // One unknown number fails the whole request, while an empty list passes.
      return _invoiceNumbers.every(exists) ? {} : { Status: ResultStatus.Error, Error: "Facture introuvable." };
    },
  };

  /** The text of the reply. The simulation gives the reference data. */
  async answer({ url, params }: Json): Promise<string> {
    const action = this.actions[url];
    // The records whose versions are checked: the invoices, or the one prescription. Other
    // requests give [undefined], in which findShared finds no support.
    const sent = params?._invoices ?? [params?._prescriptionSavingInfo?.PrescriptionToSave];
    // Checked before the action runs, so a refused save stores nothing.
    if (this.refusesOutdated && sent.some((record: Json) => this.isOutdated(record)))
      return JSON.stringify({ Status: ResultStatus.ConcurrencyAccessUpdated });
    return action ? JSON.stringify(await action(params)) : this.simulation.answer(url, params);
  }

  /** An act of the nomenclature, which a host has in its own tables. */
  ngap(name: string): Json {
    return this.simulation.ngaps.find(({ NgapName }) => NgapName === name);
  }

  /** The host saves its patients itself. */
  savePatient(patient: Json): Json {
    // stamp rebuilds objects and arrays, so the stored record is separate from the one passed in.
    // The caller gets the stored record itself and sees later changes to the file.
    const stored = this.stamp(this.simulation.identify(patient, "Patient"));
    this.patients.set(stored.Id, stored);
    return stored;
  }

  private saveAttestation(support: Json, patientId: string): Json {
    const AttestationAmcSupport = this.stamp(support);
    const file = this.patients.get(patientId);
    // Changes the file in place, so that whoever holds the patient sees the new support. The
    // patient must have been saved before, as assigning to undefined throws.
    Object.assign(file, { AttestationAmcSupport, AttestationAmcSupportId: AttestationAmcSupport.Id });
    return AttestationAmcSupport;
  }

  /** With all that the host must bring along to have it edited. */
  getPrescription(id: string): Json {
    // A copy, because the joins below would otherwise end up in the stored record. The id must be
    // a stored one.
    const prescription = structuredClone(this.prescriptions.get(id));
    const patient = this.patients.get(prescription.PatientId);
    prescription.Patient = patient;
    // A support that the prescription shares with the patient's file is one record.
    const { AmoSupport: amo, AttestationAmcSupport: amc, VitaleAmcSupport: ofCard } = patient;
    if (amo && prescription.AmoSupportId === amo.Id) prescription.AmoSupport = amo;
    if (amc && prescription.AmcSupportId === amc.Id) prescription.AmcSupport = amc;
    if (ofCard && prescription.AmcSupportId === ofCard.Id) prescription.AmcSupport = ofCard;
    prescription.Prescriber = prescriber;
    for (const treatment of prescription.Treatments) {
      // Looked up by their ids here, since the stored prescription needs to name only the id.
      treatment.CareBeginHp = this.simulation.nurses.find(({ Id }) => Id === treatment.CareBeginHpId);
      for (const care of treatment.TreatmentCares)
        care.ngap = this.simulation.ngaps.find(({ Id }) => Id === care.NgapId);
    }
    return prescription;
  }

  private savePrescription({ PrescriptionToSave: sent, SavingMode, OriginalPrescriptionId }: Json): object {
    const isCopy = SavingMode === ePrescriptionSavingMode.DuplicatePrescription;
    // The copy takes over the remaining appointments, so the original must no longer offer them.
    if (isCopy) this.remainders.delete(OriginalPrescriptionId);
    // A new id keeps the copy from overwriting the original in the map.
    const record = isCopy ? { ...sent, Id: randomUUID() } : sent;
    const stored = this.stamp(this.simulation.identify(record, "Prescription"));
    this.prescriptions.set(stored.Id, stored);
    if (this.refusesOutdated) {
      // stamp has just given the sent supports new versions. The file must take them over, or the
      // next save with these versions would be refused: a support saved as v9 would differ from
      // the file's v5.
      for (const { file, name, support } of this.findShared(stored)) file[name] = support;
    }
    const others = this.offersStoredPrescriptions ? this.othersToInvoice(stored) : [];
    // The prescription just saved comes last and is the one marked as created; the flags below
    // look at the others as well.
    const Prescriptions = [...others, { ...stored, createdPrescription: true }];
    const secureTypes = Prescriptions.map(({ SecureType }) => SecureType);
    const InvoicableRdvPeriodInfo = {
      PrescriptionIds: Prescriptions.map(({ Id }) => Id),
      Prescriptions,
      AnyInvoicesToBeLoadedInTla: secureTypes.includes(SecureType.SV_Visite),
      AnyInvoicesInPaperMode: secureTypes.includes(SecureType.Paper),
    };
    const { PatientId } = stored;
    const InvoicablePatientInfo = { VitaleReadDate: this.patients.get(PatientId)?.VitaleRead ? today : null };
    return { Item: { PatientId, InvoicablePatientInfo, InvoicableRdvPeriodInfo } };
  }

  private isOutdated(sent: Json): boolean {
    // A support's own version and that of its formula, compared as joined text such as "v3,v4".
    // Any difference counts as outdated, whichever side is later.
    const versionsOf = ({ TimeStampDatas, AmcSupportFormula }: Json) => [
      TimeStampDatas,
      AmcSupportFormula?.TimeStampDatas,
    ];
    return this.findShared(sent).some(
      ({ file, name, support }) => `${versionsOf(support)}` !== `${versionsOf(file[name])}`,
    );
  }

  /** The supports of a prescription or an invoice that are records of the patient's file. */
  private findShared(record: Json) {
    const file = this.patients.get(record?.PatientId);
    // Supports without an id must go first: undefined would equal the missing id of a support that
    // the file lacks, and they would pass as shared.
    const own = [record?.AmoSupport, record?.AmcSupport].filter((support) => support?.Id);
    return supportNames.flatMap((name) =>
      own.filter(({ Id }) => Id === file[name]?.Id).map((support) => ({ file, name, support })),
    );
  }

  private othersToInvoice({ Id, PatientId }: Json): Json[] {
    const ofPatient = [...this.prescriptions.values()].filter((other) => other.PatientId === PatientId);
    // The new prescription is already stored at this point, so it has to be left out by its id.
    return ofPatient.filter((other) => other.Id !== Id && !this.isInvoiced(other.Id));
  }

  private isInvoiced(id: string): boolean {
    // Only saved invoices are searched; invoices that were merely built don't make a prescription
    // invoiced.
    const lines = this.invoices.flatMap(({ InvoiceItems }) => InvoiceItems);
    return lines.some(({ Id }) => this.prescriptionOfLine.get(Id) === id);
  }

  private delete(id: string): object {
    // Records the loss and deletes all the same, so that a test can find it in orphaning
    // afterwards.
    if (this.isInvoiced(id)) this.orphaning.push(id);
    this.prescriptions.delete(id);
    return {};
  }

  private async referenceTables(url: string, params: Json): Promise<object> {
    // Only Data is widened; the other members of the reply pass through as they are.
    const { Data, ...reply } = JSON.parse(await this.simulation.answer(url, params));
    return { ...reply, Data: withAllCovers(Data) };
  }

  private async buildInvoices(ids: string[]): Promise<object> {
    const { toPlain } = this.simulation;
    const prescriptions = ids.map((id) => this.getPrescription(id));
    const { invoices, billingContext, ...records } = await this.simulation.invoice(prescriptions);
    for (const { Id, RdvTreatmentCare: link } of invoices.flatMap(({ InvoiceItems }) => InvoiceItems)) {
      // A line belongs to the prescription that holds its care. Without such a prescription it
      // stays out of both maps.
      const source = prescriptions.find((prescription) => careIdsOf(prescription).includes(link?.TreatmentCareId));
      if (source) this.prescriptionOfLine.set(`${Id}`, source.Id);
      if (source) this.prescriptionOfCare.set(link?.Id, source.Id);
    }
    const toSent = (invoice: Invoice) => ({
      ...toPlain(invoice),
      ...pick(invoice, invoiceAnswers),
      InvoiceItems: invoice.InvoiceItems.map((line) => ({ ...toPlain(line), ...pick(line, lineAnswers) })),
    });
    const amoes = toPlain(billingContext.amoes);
    // Later spreads win: the accident tables replace billing tables of the same name, and the
    // funds are those of this billing.
    const tables = { ...withAllCovers(this.simulation.billingTables), ...accidentTables, amoes };
    return { Context: { ...toPlain(records), invoices: invoices.map(toSent), billingContext: tables } };
  }

  private saveInvoices(invoices: Json[]): object {
    // The whole list is compared as text, so a repeat must agree in content and order. It is
    // answered like the first save but adds no invoices.
    const text = JSON.stringify(invoices);
    if (!this.saves.has(text)) this.invoices.push(...invoices);
    this.saves.add(text);
    return { Item: invoices.map((invoice) => ({ ...invoice, TimeStampDatas: "v1" })) };
  }

  private fund(code: string): object {
    // "017510001" splits into "01", "751" and "0001".
    const [RegimeCode, CaisseCode, CentreCode] = [code.slice(0, 2), code.slice(2, 5), code.slice(5)];
    const known = this.funds.get(code);
    // A known code keeps its record and id, since stored records refer to the fund by that id.
    const fund = known ?? this.stamp({ Id: randomUUID(), Name: "CPAM DE PARIS", RegimeCode, CaisseCode, CentreCode });
    this.funds.set(code, fund);
    return fund;
  }

  private conventions(): object {
    const tables = this.simulation.normedTables;
    const signed = tables.conventions.find(({ SignatoryCode }) => SignatoryCode === insurerCode);
    const priced = { ...signed, StsDeactivated: false, StsSwitchCode: "M" };
    // Two copies of the insurer's convention that differ in type and id. Of the other conventions
    // only those of type "RO" are kept.
    const ofInsurer = ["OC", "MU"].map((ConventionType) => ({ ...priced, Id: randomUUID(), ConventionType }));
    const inFse = tables.conventions.filter(({ ConventionType }) => ConventionType === "RO");
    return { ...tables, conventions: [...ofInsurer, ...inFse] };
  }

  /** Each record gets a new version and the fund that it names; those that are flagged as deleted go. */
  private stamp(value: Json): Json {
    // Deleted records go only where they are items of a list; a single member with the flag stays.
    if (Array.isArray(value)) return value.filter((item) => !item?.isDeleted).map((item) => this.stamp(item));
    if (typeof value !== "object" || !value) return value;
    // Members come before their owner: with the counter at 4, a support gets v5 and the
    // prescription around it v6.
    const members = Object.entries(value).map(([name, member]) => [name, this.stamp(member)]);
    const Amo = [...this.funds.values()].find(({ Id }) => Id === value.AmoId);
    // Amo replaces whatever was sent under that name, and is undefined where no fund matches. Only
    // objects with an id get a version.
    return { ...Object.fromEntries(members), Amo, ...(value.Id && { TimeStampDatas: `v${++this.version}` }) };
  }
}
