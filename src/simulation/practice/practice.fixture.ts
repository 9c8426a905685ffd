/**
 * The simulated practice for a test: the day is 15/03/2021, mainland tariffs, the reference singletons loaded.
 *
 *     const practice = openPractice();
 *     const patient = practice.patient({ kilometers: 10 });
 *     const prescription = await practice.prescribe({ "08:00": ["PLU", "IM"], "18:00": ["AMI 4"] }, { patient, days: 3 });
 *     const { context, invoices, billingContext } = await practice.invoice(prescription);
 *     describeLines(invoices[0]);  // ["AMI 4", "IFA >1", "IK x6 >1", "AMI 1", ...]
 *
 * The invoices are as the server sends them: no price, no rank, no number, each act with its own travel lines.
 * Acts and tariffs are in `referenceData/nurse`. Everything is the test's own, and may be changed.
 */
import { onTestFinished, vi } from "vitest";
import { AllowancePriceLocation } from "../../codes/acts/AllowancePriceLocation.js";
import { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { emptyDate } from "../../foundation/dates/arithmetic.js";
import * as Guid from "../../foundation/identifiers/Guid.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import type { InvoicingInvoiceContext } from "../../invoicing/contexts/invoicingRun/InvoicingInvoiceContext.js";
import { retriveInvoices } from "../../invoicing/helpers/requests/invoiceFetching.js";
import { AmoRateGettingContext } from "../../invoicing/referenceData/AmoRateGettingContext.js";
import * as ObjectLoader from "../../invoicing/referenceData/loading/ObjectLoader.js";
import { TreatmentEditingContext } from "../../invoicing/referenceData/TreatmentEditingContext.js";
import { day, ngap } from "../../records/acts/acts.fixture.js";
import type { NgapRule } from "../../records/acts/ngap/NgapRule.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { Patient } from "../../records/people/patients/Patient.js";
import { Prescriber } from "../../records/people/prescribers/Prescriber.js";
import { HpExecute } from "../../records/people/professionals/HpExecute.js";
import { TreatmentCare } from "../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../records/prescriptions/treatments/Treatment.js";
import { InvoicingParameter } from "../../records/settings/InvoicingParameter.js";
import { PrescriptionParameter } from "../../records/settings/PrescriptionParameter.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import { globals } from "../../shared.js";
import * as invoiceMockOptionsBig from "../referenceData/invoiceMockOptionsBig.js";
import * as ngapMockOptionsBig from "../referenceData/ngapMockOptionsBig.js";
import { getAllowanceTables, nurseAllowances, type StoredAllowance } from "../referenceData/nurse/allowances.js";
import { cardNurse, paperNurse, toServerHpExecute } from "../referenceData/nurse/professionals.js";
import { InvoiceContextBuilder } from "../server/InvoiceContextBuilder.js";
import type { ComputedMockOptions } from "../server/PerformPostMockOptions.js";
import { LocalityBuilder } from "./LocalityBuilder.js";
import { initNavigationObjectId } from "./NavigationObjects.js";
import { PatientBuilder } from "./PatientBuilder.js";
import { PrescriptionBuilder } from "./PrescriptionBuilder.js";
import { TreatmentCareInfos } from "./TreatmentCareInfos.js";

export { secondary, support } from "../referenceData/nurse/allowances.js";

/** Answers what its mocks accept, at once where they can. Any other request waits in `sent` for the test's reply. */
class PracticeServer extends ServerDouble {
  readonly mocks: ComputedMockOptions[] = [];

  protected override call(...args: Parameters<ServerDouble["call"]>): void {
    const [request, onSuccess] = args;
    const mock = this.mocks.findLast((option) => option.filter(request));
    if (!mock) {
      super.call(...args);
      return;
    }
    const reply = (data: unknown) =>
      onSuccess(data, null, { status: 200, responseText: null, getResponseHeader: () => null });
    const answer = mock.response(request);
    if (answer instanceof Promise) answer.then(reply);
    else reply(answer);
  }
}

interface PrescribeOptions {
  /** By default the practice's patient, who has no locality and so no IK. */
  patient?: Patient;
  /** The first day of care and the prescription's date: "01/03/2021", a Monday. */
  from?: string;
  days?: number;
  location?: CareLocationType;
  /** The second nurse, who alone can invoice electronically; set `SecureType` in `values`. */
  withCps?: boolean;
  /** Lets the server add MAU, MCI and the holiday increase, which are off otherwise. */
  increases?: boolean;
  /** Over a paper prescription for a disease, without third paying. Set an act's fields on the result. */
  values?: Partial<Prescription>;
  treatment?: Partial<Treatment>;
}

/** `allowances` are added to the stored ones, with their rows in every table: `[support("VAC", 6.3)]`. */
export function openPractice({ allowances = [] }: { allowances?: readonly StoredAllowance[] } = {}) {
  const { host, config, alerts, alert } = newPractice();
  config.dateNow = day("15/03/2021");
  config.prescriptionParams = PrescriptionParameter.getDefault();
  InvoicingParameter.current().AllowancePriceLocation = AllowancePriceLocation.Metropolitan;
  const server = installServer([...nurseAllowances, ...allowances]);
  ObjectLoader.resetSingletons();
  onTestFinished(() => ObjectLoader.resetSingletons());
  ObjectLoader.startSingletonLoading(AmoRateGettingContext);
  ObjectLoader.startSingletonLoading(TreatmentEditingContext);
  const editingContext = present(ObjectLoader.getLoadedSingleton(TreatmentEditingContext));
  const usualPatient = patient();

  /** One daily treatment. An act that isn't stored is written as its quotation, "AMI 4", or added with `addAct`. */
  async function prescribe(
    visits: Readonly<Record<string, readonly string[]>>,
    { patient = usualPatient, from = "01/03/2021", days = 1, ...options }: PrescribeOptions = {},
  ): Promise<Prescription> {
    for (const name of Object.values(visits).flat()) requireAct(name);
    const prescription = await new PrescriptionBuilder().buildInvoicablePaperPrescription(
      patient,
      options.location ?? CareLocationType.Domicile,
      day(from),
      days,
      Object.entries(visits).map(([time, names]) => new TreatmentCareInfos(hour(time), [...names])),
    );
    return adapt(prescription, options);
  }

  /** What the engine holds once it has fetched the invoices of these prescriptions, before the AMO phase. */
  const invoice = (...prescriptions: Prescription[]) => fetchInvoices(server, prescriptions);

  /** `host`, `alerts` and `alert` are those of `newPractice`. */
  return { host, server, config, alerts, alert, editingContext, patient, addAct, prescribe, invoice };
}

function installServer(allowances: readonly StoredAllowance[]): PracticeServer {
  const editing = invoiceMockOptionsBig.getTreatmentEditingContextMockOptions();
  const Data = {
    ...invoiceMockOptionsBig.getTreatmentEditingContextServerData_IF(),
    ...getAllowanceTables(allowances),
  };
  const server = new PracticeServer();
  server.mocks.push(
    { ...editing, response: () => ({ Data }) },
    invoiceMockOptionsBig.getAmoRateGettingContextMockOptions(),
    invoiceMockOptionsBig.getAmcNormedTablesManagerMockOptions(),
    ngapMockOptionsBig.getNgapsMockOptions(),
  );
  vi.stubGlobal("KelmTools", { ...globals.KelmTools, Ajax: server });
  return server;
}

/** Born on 01/01/1950, general regime, "Non exonéré", no card. BSx acts and the BSI need the age of 90. */
function patient({ kilometers, ...values }: Partial<Patient> & { kilometers?: number } = {}): Patient {
  const built = buildWithProperties(new PatientBuilder().getDefaultSvDegradedPatient(), Patient);
  if (kilometers !== undefined) {
    built.Locality = new LocalityBuilder().buildLocalityWithIk(Guid.newGuid(), kilometers);
    built.LocalityId = built.Locality.Id;
  }
  return Object.assign(built, values);
}

/** Until the test ends. The rule is an AMI 1 unless it says otherwise. */
function addAct(name: string, rule: Partial<NgapRule> = {}): void {
  ngapMockOptionsBig.addNgap(ngap(name, rule));
  onTestFinished(() => ngapMockOptionsBig.removeNgap(name));
}

function requireAct(name: string): void {
  if (ngapMockOptionsBig.getNgaps().some(({ NgapName }) => NgapName === name)) return;
  const [code, coefficient] = name.split(" ");
  if (!coefficient) throw new Error(`No act is named "${name}"`);
  addAct(name, { AllowanceCodeList: code, Coefficient: Number(coefficient) });
}

/** The builders share their records between tests, so these are replaced by copies. */
function adapt(prescription: Prescription, options: PrescribeOptions): Prescription {
  const nurse = buildWithProperties(toServerHpExecute(options.withCps ? cardNurse : paperNurse), HpExecute);
  const isOff = !options.increases;
  for (const treatment of prescription.Treatments) {
    Object.assign(treatment, { CareBeginHp: nurse, CareBeginHpId: nurse.Id });
    Object.assign(treatment, {
      MauAddingDisabled: isOff,
      MciAddingDisabled: isOff,
      IncreaseOnPublicHolidayDisabled: isOff,
    });
    treatment.TreatmentCares = treatment.TreatmentCares.map((care) => buildWithProperties(care, TreatmentCare));
    Object.assign(treatment, options.treatment).splitCares();
  }
  prescription.Prescriber = buildWithProperties(prescription.Prescriber, Prescriber);
  const answers = { PrivacyAccidentDate: emptyDate(), AmoPayingThird: false, AmcPayingThird: false };
  return Object.assign(prescription, answers, options.values);
}

async function fetchInvoices(server: PracticeServer, prescriptions: Prescription[]) {
  initNavigationObjectId(prescriptions);
  const result = await new InvoiceContextBuilder().buildInvoiceContextResult(prescriptions);
  const context = await new Promise<InvoicingInvoiceContext>((resolve, reject) => {
    server.mocks.push({ filter: ({ url }) => url === "Invoice/GetInvoicesContext", response: () => result });
    retriveInvoices(InvoiceStepMode.InvoicingNewPrescription, prescriptions, null, resolve, reject);
    server.mocks.pop();
  });
  const invoices = context.getInvoices();
  return { context, invoices, invoice: present(invoices[0]), billingContext: present(context.getBillingContext()) };
}

/** "08:30" as a care act holds it. */
export function hour(time: string): Date {
  const [hours, minutes] = time.split(":").map(Number);
  return new Date(1901, 0, 1, hours, minutes);
}

/** Each line as it was entered: "AMI 4" is an act with its coefficient, "IK x6 >1" six kilometres that go with line 1. */
export const describeLines = (invoice: Invoice | undefined): string[] =>
  present(invoice).InvoiceItems.map((line) => {
    const quantity = line.OriginalQuantity === 1 ? "" : ` x${line.OriginalQuantity}`;
    return `${line.AllowanceCode}${quantity} ${line.MainLineNumber ? `>${line.MainLineNumber}` : line.OriginalCoefficient}`;
  });

function present<T>(value: T | null | undefined): T {
  if (value == null) throw new Error("The simulated practice gave nothing");
  return value;
}
