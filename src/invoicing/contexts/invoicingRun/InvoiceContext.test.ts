/*
 * Builds contexts from plain replies with `buildWithProperties` and checks what finalizing and the
 * later preparation make of them. `reply` supplies one nurse, one patient, one AMO support and the
 * billing context, and `invoice` names these by identifier, so a test states only what differs.
 * Values given to either helper replace whole top-level keys and aren't merged into nested ones.
 * Spreading `stored(...)` into an invoice makes it an established one, which is how the tests tell
 * established invoices from new ones.
 */
import { expect, test } from "vitest";
import { AllowanceFunctionalGroup } from "../../../codes/acts/AllowanceFunctionalGroup.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first } from "../../../foundation/lists/elements.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { isObservableObject } from "../../../platform/isObservableObject.js";
import { PatientAmcSupport } from "../../../records/amc/support/PatientAmcSupport.js";
import { PrescriptionAmcSupport } from "../../../records/amc/support/PrescriptionAmcSupport.js";
import { anInvoice } from "../../../records/invoices/invoices.fixture.js";
import { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import { TreatmentWorkAccident } from "../../../records/prescriptions/prescription/TreatmentWorkAccident.js";
import { stored } from "../../../records/prescriptions/prescriptions.fixture.js";
import { aContextOf } from "../contexts.fixture.js";
import { InitAlreadyInvoicedInvoiceContext } from "./InitAlreadyInvoicedInvoiceContext.js";
import { InvoicingInvoiceContext } from "./InvoicingInvoiceContext.js";

const paris = { ...stored("amo-75"), RegimeCode: "01", CaisseCode: "751", CentreCode: "0001" };
/**
 * Its three codes joined, 01, 691 and 0001, give the `016910001` that the work accidents below
 * name, so those find this row.
 */
const lyon = { ...stored("amo-69"), RegimeCode: "01", CaisseCode: "691", CentreCode: "0001" };

const invoice = (values: object = {}) => ({
  HpId: "hp",
  PatientId: "patient",
  AmoSupportId: "amo-support",
  RiskType: RiskType.Disease,
  SecureType: SecureType.Paper,
  ...values,
});

/**
 * `amo-support` names `amo-75`, so an invoice starts with the Paris fund unless its risk calls for
 * another.
 */
const reply = (invoices: object[], values: object = {}) => ({
  invoices,
  hps: [{ ...stored("hp"), SpecialityCode: SpecialityCode.Infirmier }],
  patients: [stored("patient")],
  amoSupports: [{ ...stored("amo-support"), AmoId: "amo-75" }],
  billingContext: {
    amoes: [paris, lyon],
    allowances: [{ AllowanceCode: "AMI" }, { AllowanceCode: "IK", FunctionalGroup: AllowanceFunctionalGroup.Travel }],
    allowanceIkAbatements: [
      { AllowanceCode: "IK", AbatementRate: 50, StartApplicationDate: "2020-01-01T00:00:00" },
      { AllowanceCode: "IK", AbatementRate: 100, StartApplicationDate: "2025-01-01T00:00:00" },
      { AllowanceCode: "IKM", AbatementRate: 25 },
    ],
  },
  ...values,
});

const build = (...parts: Parameters<typeof reply>) => buildWithProperties(reply(...parts), InvoicingInvoiceContext);

test("what is named by its identifier and what is nested becomes one typed, observable record", () => {
  const agreement = { ...stored("agreement"), SendDate: "2024-03-02T00:00:00" };
  const accident = { ...stored("accident"), AccidentDate: "2024-02-01T00:00:00" };
  // The same line in two forms: this one only names its records, while `nested` carries them as
  // plain data. The lists passed to `build` hold the records that both must lead to.
  const byId = { NgapId: "ngap", HpExecuteId: "pair", TreatmentCareAgreementId: "agreement" };
  const nested = { Ngap: stored("ngap"), HpExecute: stored("pair"), TreatmentCareAgreement: agreement };
  const context = build(
    [
      invoice({ InvoiceItems: [byId], PrescriberId: "doctor", TreatmentWorkAccident: accident }),
      invoice({ InvoiceItems: [nested], Prescriber: stored("doctor"), TreatmentWorkAccident: accident }),
    ],
    {
      ngaps: [stored("ngap")],
      hpExecutes: [{ ...stored("pair"), HolderHpId: "hp" }],
      prescribers: [stored("doctor")],
      treatmentCareAgreements: [agreement],
      InvoicingPrescriptionActsData: [{ RdvDate: "2024-03-05T08:00:00" }],
    },
  );
  // The two classes checked by `slice(0, 2)` must stay at the head of this array, and its eight
  // entries match the `Array(8)` below.
  const [one = [], other = []] = context.getInvoices().map((built) => {
    const { Ngap, HpExecute, TreatmentCareAgreement } = first(built.InvoiceItems);
    const { Hp, Patient, Prescriber, AmoSupport, TreatmentWorkAccident } = built;
    return [TreatmentCareAgreement, TreatmentWorkAccident, Ngap, HpExecute, Hp, Patient, Prescriber, AmoSupport];
  });
  // Identity is compared, not content: an equal copy on the second invoice would fail. No
  // `workAccidents` list is sent, so the accident has to become one instance from nested data
  // alone.
  expect(one.map((record, i) => isObservableObject(record) && record === other[i])).toEqual(Array(8).fill(true));
  expect(one.slice(0, 2)).toEqual([expect.any(TreatmentCareAgreement), expect.any(TreatmentWorkAccident)]);
  // The received text has no time zone and is read as local time. Months count from zero, so
  // February is 1.
  expect(one[1]).toMatchObject({ AccidentDate: new Date(2024, 1, 1) });
  const built = first(context.getInvoices());
  // The pair's holder is linked before the records become observable and the invoice's `Hp` after
  // it, yet both must be the same object.
  expect(first(built.InvoiceItems).HpExecute?.HolderHp).toBe(built.Hp);
  expect(context.getShowInvoicesModel(true).patient).toBe(built.Patient);
  expect(context.InvoicingPrescriptionActsData?.[0]?.RdvDate).toEqual(new Date(2024, 2, 5, 8));
});

test("a listed complementary gets its own class and the invoice's AMO support, and is shared with its patient", () => {
  const amcSupports = [
    { ...stored("file"), RightsSupportType: RightsSupportType.PatientFile, AmcCode: "12345678" },
    { ...stored("own"), RightsSupportType: RightsSupportType.OrganizationCertificate },
  ];
  // The patient names `file` too, so the first invoice has to take the instance built for the
  // patient. Nobody but the second invoice names `own`.
  const patients = [{ ...stored("patient"), AttestationAmcSupportId: "file" }];
  const invoices = [invoice({ AmcSupportId: "file" }), invoice({ AmcSupportId: "own" }), invoice()];
  const [fromFile, own, none] = build(invoices, { amcSupports, patients }).getInvoices();
  expect(fromFile?.AmcSupport).toBeInstanceOf(PatientAmcSupport);
  expect(fromFile?.AmcSupport).toBe(fromFile?.Patient?.AttestationAmcSupport);
  expect(fromFile?.AmcSupport?.AmcCode).toBe("12345678");
  expect(own?.AmcSupport).toBeInstanceOf(PrescriptionAmcSupport);
  expect(own?.AmcSupport?.getAmoSupport()).toBe(own?.AmoSupport);
  expect(none?.AmcSupport).toBeFalsy();
});

/**
 * `values` is spread last, so a caller can also replace the support or turn the invoice into an
 * established one.
 */
const accidentAt = (AmoCode: string, values: object = {}) =>
  invoice({ RiskType: RiskType.WorkAccident, TreatmentWorkAccident: { AmoCode }, ...values });

test("a risk that another fund pays gets a copy of the support, with that fund", () => {
  // Three cases: the disease keeps its Paris support, `016910001` is the listed Lyon fund, and
  // `013310001` is in no row of `amoes`.
  const invoices = [invoice(), accidentAt("016910001"), accidentAt("013310001")];
  const [disease, known, unknown] = build(invoices).getInvoices();
  expect(disease?.AmoSupport).toMatchObject({ ...stored("amo-support"), AmoId: "amo-75" });
  expect(disease?.AmoSupport?.Amo).toMatchObject({ Name: "CPAM 751 0001", svRecipientCode: "751" });
  // The copy has its own identifier and no time stamp, and the invoice's `AmoSupportId` must
  // follow it. The support that the disease invoice uses stays untouched.
  expect(known?.AmoSupport).toMatchObject({ Id: known?.AmoSupportId, TimeStampDatas: null, AmoId: "amo-69" });
  expect(known?.AmoSupportId).toMatch(/^[\da-f-]{36}$/i);
  // A fund that isn't listed is made from the code alone: 01 331 0001 gives the name `CPAM 331
  // 0001`, under a new identifier that the support's `AmoId` repeats.
  expect(unknown?.AmoSupport?.Amo).toMatchObject({ Id: unknown?.AmoSupport?.AmoId, Name: "CPAM 331 0001" });
});

test("an invoice without a support gets a new one", () => {
  // With no support to copy, an empty one is created. It has no `Id` yet, but the fund is still
  // found from the accident's code.
  const built = first(build([accidentAt("016910001", { AmoSupportId: null })]).getInvoices());
  expect(built.AmoSupport).toMatchObject({ Id: null, AmoId: "amo-69" });
});

test.each([
  [InvoicingInvoiceContext, "amo-75"],
  [InitAlreadyInvoicedInvoiceContext, "amo-69"],
])("an established invoice in %o has the fund %s", (Class, AmoId) => {
  // The accident calls for Lyon while the stored support says Paris. Only the class whose
  // `initAlreadyInvoicedInvoices` returns true applies the fund of the risk to an established
  // invoice.
  const context = buildWithProperties(reply([accidentAt("016910001", stored("invoice"))]), Class);
  expect(first(context.getInvoices()).AmoSupport?.AmoId).toBe(AmoId);
  expect(context.isAnyInvoicesCreated()).toBe(false);
});

test("the kilometres of a nurse's new invoice get the abatements of their code and day", () => {
  // A function, so that each invoice gets line objects of its own and abatements set on one can't
  // show up on another.
  const visit = () => ({
    InvoiceItems: ["AMI", "IK"].map((AllowanceCode) => ({ AllowanceCode, RdvDate: "2024-03-05T08:00:00" })),
  });
  // A new invoice of the nurse, an established one, and one whose professional isn't in the reply
  // and so has no speciality to test.
  const invoices = [{}, stored("established"), { HpId: "unknown" }].map((other) => invoice({ ...visit(), ...other }));
  const rates = build(invoices)
    .getInvoices()
    .map(({ InvoiceItems }) => InvoiceItems.flatMap((line) => line.AutorizedAllowanceIkAbatements ?? []))
    .map((rows) => rows.map(({ AbatementRate }) => AbatementRate));
  // On 5 March 2024 the 50 row has begun, the 100 row starts only in 2025, and the 25 row is for
  // `IKM`, not `IK`. The `AMI` line adds nothing, as it isn't a kilometre code.
  expect(rates).toEqual([[50], [], []]);
});

test("a chosen secure type holds for new invoices only", () => {
  const context = build([invoice(), invoice(stored("established"))]);
  const { InvoicingExistingPrescription: mode } = InvoiceStepMode;
  context.initInvoicingSecureTypeAndVitaleReadDuringInvoicing(mode, SecureType.SV_Degraded, true);
  // The established invoice keeps its own paper type, and the delay flag passed as true doesn't
  // reach it either.
  expect(context.getInvoices().map((built) => [built.invoicingSecureType, built.delayedDegradedSecureType])).toEqual([
    [SecureType.SV_Degraded, true],
    [SecureType.Paper, false],
  ]);
});

test.each([
  [InvoiceStepMode.InvoicingNewPrescription, true, true],
  [InvoiceStepMode.InvoicingNewPrescription, false, undefined],
  [InvoiceStepMode.InvoicingExistingPrescription, true, undefined],
])("in mode %i a card that was read (%s) counts as read during the invoicing: %s", (mode, VitaleRead, expected) => {
  const context = aContextOf([anInvoice()]);
  const built = first(context.getInvoices());
  // The read is set on the patient after the context is built, since the method looks at the
  // card's state when it is called.
  Object.assign(built.Patient ?? {}, { VitaleRead, VitaleReadDate: new Date() });
  context.initInvoicingSecureTypeAndVitaleReadDuringInvoicing(mode);
  // The flag is only ever set to true. Where a condition fails it is left alone, hence undefined
  // and not false.
  expect(built.vitaleReadDuringInvoicing).toBe(expected);
});
