/*
 * Follows prescriptions from a simulated practice to the invoices that the engine receives.
 * `openPractice` sets up the server, host and patient; `prescribe` builds a prescription from
 * times and acts, and `invoice` runs the builder on one or more of them. The tests then read the
 * invoice lines, the billing context and `server.sent`, which lists the requests that no mock has
 * answered. The last group goes through `PrescriptionSaverMocker`, where a prescription is saved
 * first and invoiced from the server's copy.
 */
import { describe, expect, it } from "vitest";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { formatDate } from "../../foundation/dates/formatDate.js";
import { first } from "../../foundation/lists/elements.js";
import { AmcNormedTablesManager } from "../../invoicing/amc/normedTables/AmcNormedTablesManager.js";
import type { InvoiceContext } from "../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import { retriveInvoices } from "../../invoicing/helpers/requests/invoiceFetching.js";
import * as ObjectLoader from "../../invoicing/referenceData/loading/ObjectLoader.js";
import { day } from "../../records/acts/acts.fixture.js";
import { PrescriptionAmcSupport } from "../../records/amc/support/PrescriptionAmcSupport.js";
import { aNurse } from "../../records/people/people.fixture.js";
import { TreatmentWorkAccident } from "../../records/prescriptions/prescription/TreatmentWorkAccident.js";
import { anAmoSupport, aPatientWithCard, aPrescription } from "../../records/prescriptions/prescriptions.fixture.js";
import { WebViewBridge } from "../../shell/bridge/WebViewBridge.js";
import { PrescriptionSavingInfo } from "../../wizard/workflows/queries/PrescriptionSavingInfo.js";
import { describeLines, openPractice } from "../practice/practice.fixture.js";
import { collectAmoes } from "./collectAmoes.js";
import { InvoiceContextBuilder } from "./InvoiceContextBuilder.js";
import { PrescriptionSaverMocker } from "./PrescriptionSaverMocker.js";

// Each test opens its own practice, because prescriptions and mocks are altered along the way.
describe("InvoiceContextBuilder", () => {
  it("gives the engine invoices with all that they refer to", async () => {
    const practice = openPractice();
    // These values go to the first prescription only. The invoice made from it must carry the
    // forced AMO rights, while the AMC rights, which nothing sets, stay false.
    const values = { AmcSupport: new PrescriptionAmcSupport(), AmoRightsForcing: true };
    const prescription = await practice.prescribe({ "08:00": ["BSA"] }, { withCps: true, values });
    const { invoice, billingContext } = await practice.invoice(
      prescription,
      await practice.prescribe({ "09:00": ["IM"] }),
    );

    expect(invoice).toMatchObject({ amoRightsForcing: true, amcRightsForcing: false });
    expect(invoice.AmcSupport).toBeInstanceOf(PrescriptionAmcSupport);
    expect(invoice.Hp?.HpSmartcard?.HpSmartcardContext?.InvoiceSignatureAllowed).toBe(true);
    expect(invoice.AmoSupport?.Amo).toMatchObject({ Name: "CPAM CNDA", svRecipientCode: "349" });
    // The BSA brings its IFI with it, although only the BSA was prescribed. The IM of the second
    // prescription isn't among these lines.
    expect([...invoice.InvoiceItems].map((line) => line.ngapName)).toEqual(["BSA", "IFI"]);
    // The 13 is the sample price of the BSA in `nurseAllowances`, and 24 is the speciality of a
    // nurse.
    expect(billingContext.getAllowancePrice("BSA", day("01/03/2021"), 24)?.getNgapLocationAllowancePriceAmount()).toBe(
      13,
    );
    expect(billingContext.getLoadedAmcNormedTablesManager()).toBeInstanceOf(AmcNormedTablesManager);
    expect(billingContext.amoRegimeAcceptingAtFse).toHaveLength(4);
    expect(billingContext.increaseManager.isYearLoaded(2021)).toBe(true);
    // The invoice has to pass to the host as text, so its references must not stop it from being
    // written. Both lines have to arrive.
    expect(JSON.parse(new WebViewBridge().stringify(invoice)).InvoiceItems).toHaveLength(2);
  });

  it("leaves out holidays without asking for them", async () => {
    const practice = openPractice();
    // Five days from Friday 30 April 2021 take in Saturday 1 May, a public holiday, and Sunday 2
    // May. Both are left out, so three days of care remain.
    const options = { from: "30/04/2021", days: 5, treatment: { CareOnPublicHoliday: false } };
    const { invoice } = await practice.invoice(await practice.prescribe({ "08:00": ["IM"] }, options));

    // A line with a `MainLineNumber` is attached to an act, like a travel allowance. Without this
    // filter, such lines would repeat the dates.
    const acts = [...invoice.InvoiceItems].filter((line) => !line.MainLineNumber);
    expect(acts.map((line) => formatDate(line.RdvDate, "dd/MM HH:mm"))).toEqual([
      "30/04 08:00",
      "03/05 08:00",
      "04/05 08:00",
    ]);
    // The holidays of 2021 come with the reference data, so no request may be left waiting.
    expect(practice.server.sent).toEqual([]);
  });

  it("asks for the holidays up to two years after the care", async () => {
    const practice = openPractice();
    // Not awaited: the building stops until the holidays arrive, and the reply is given below.
    // Awaiting it here would block the test.
    const building = practice.invoice(await practice.prescribe({ "08:00": ["IM"] }, { from: "01/03/2039" }));

    // Care in 2039 needs the years up to 2041. The request goes out at some later moment, hence
    // the polling.
    await expect.poll(() => practice.server.sent).toMatchObject([{ params: { year: 2041 } }]);
    // An empty list is a valid answer and lets the building go on.
    practice.server.sent[0]?.reply({ Data: [] });
    await building;
  });

  it("takes a prescribed IFI for the stored one, however it differs", async () => {
    const practice = openPractice();
    const prescription = await practice.prescribe({ "08:00": ["IFI"], "18:00": ["BSA"] });
    // Changes the prescribed act so that it no longer equals the stored IFI. It must still be
    // recognised as an IFI.
    Object.assign(first(first(prescription.Treatments).TreatmentCares).ngap ?? {}, { NgapBaseOrder: "999" });

    // The first IFI is the one prescribed at 08:00; the last comes with the BSA of 18:00.
    expect(describeLines((await practice.invoice(prescription)).invoice)).toEqual(["IFI 1", "BSA 1", "IFI 1"]);
  });

  it("sends the holder of a substitute", async () => {
    const practice = openPractice();
    const prescription = await practice.prescribe({ "08:00": ["IM"] });
    // Only the nurse who gives the care is replaced. The holder remains, and the invoice has to be
    // in her name.
    Object.assign(first(prescription.Treatments).CareBeginHp ?? {}, { PhysicalHp: aNurse(), PhysicalHpId: "hp-1" });

    expect((await practice.invoice(prescription)).invoice.Hp?.LastName).toBe("LAMBERT");
  });

  it("refuses two patients", async () => {
    const practice = openPractice();
    // The only difference that counts is the patient's `Id`; the acts and times are the same.
    const other = await practice.prescribe({ "08:00": ["IM"] }, { patient: practice.patient({ Id: "other" }) });

    // The refusal arrives as a rejected promise and is recognised by the name of the exception,
    // not by its text.
    await expect(practice.invoice(other, await practice.prescribe({ "08:00": ["IM"] }))).rejects.toHaveProperty(
      "name",
      "InvalidOperationException",
    );
  });

  it("fails when the reference data can't be loaded", async () => {
    const { server, host, alert } = openPractice();
    // Reference data loaded earlier is kept in singletons. They are cleared and the mocks removed,
    // so that the builder really has to ask the server.
    ObjectLoader.resetSingletons();
    server.mocks.length = 0;
    // Started without awaiting, since the failure and the answer to the alert have to be played
    // first. An empty list of prescriptions will do, as the loading fails before they matter.
    const building = new InvoiceContextBuilder().buildInvoiceContextResult([]);
    server.sent[0]?.fail(500);
    // The failure opens an alert, and pressing its first button lets the building end with the
    // error.
    host.press(first(alert().buttonsText));

    await expect(building).rejects.toThrow("Erreur lors du chargement de TreatmentEditingContext.");
  });

  it("lists the invoices for tracking, and drops the beneficiaries of a card", async () => {
    const practice = openPractice();
    const patient = aPatientWithCard({}, { AmoSupport: anAmoSupport() });
    const prescription = await practice.prescribe({ "08:00": ["IM"] }, { patient });
    const { Context } = await new InvoiceContextBuilder().buildInvoiceTrackingContextResult([prescription]);

    // The tracking context gives summaries: the nurse is listed once beside the invoices, not
    // inside them.
    expect(Context).toMatchObject({
      invoices: [{ PatientId: patient.Id, SecureType: SecureType.Paper, AmoCaisseCode: "751" }],
      hps: [{ LastName: "LAMBERT" }],
    });
    // The beneficiaries are removed from the patient passed in, not from a copy, so a caller can't
    // read them afterwards.
    expect(patient.getVitale()?.VitaleBeneficiaries).toBeNull();
  });
});

// The code 913490001 is on the patient's support, on those of the prescriptions and on one
// accident, yet it is listed once. The accident's 021110001 comes last, although it belongs to the
// first prescription.
it("collects each AMO organisation once, those of the supports first", () => {
  const accident = (AmoCode: string) => Object.assign(new TreatmentWorkAccident(), { AmoCode });
  const Patient = aPatientWithCard({}, { AmoSupport: anAmoSupport("913490001") });
  const prescriptions = ["021110001", "913490001", ""].map((code) =>
    aPrescription({ Patient, AmoSupport: anAmoSupport("913490001"), TreatmentWorkAccident: accident(code) }),
  );
  const amoes = collectAmoes(prescriptions);

  expect(amoes.map((amo) => amo.getAmoCode())).toEqual(["913490001", "017510001", "021110001"]);
  // Supports with the same code must share one organisation object, not just equal ones.
  expect(Patient.AmoSupport?.Amo).toBe(prescriptions[0]?.AmoSupport?.Amo);
  // 36 characters is the length of a written GUID: the patient's support has been tied to its
  // organisation by identifier.
  expect(Patient.AmoSupport?.AmoId).toHaveLength(36);
});

describe("PrescriptionSaverMocker", () => {
  it("invoices what was last saved, in the secure type that the scenario wants", async () => {
    const practice = openPractice();
    const mocker = new PrescriptionSaverMocker({ desiredSecureType: SecureType.SV_Degraded });
    const option = mocker.getPerformPostMockOptions();
    // Registered with the practice's server, so that the later request for the invoices is
    // answered by the same mocker and finds what it has saved.
    practice.server.mocks.push(option);
    // Two saves in a row, to show that the second replaces the first.
    for (const act of ["IM", "PLU"]) {
      // A null `Id` marks the prescription as new, so the mocker has to give one to its own copy.
      const PrescriptionToSave = await practice.prescribe({ "08:00": [act] }, { values: { Id: null } });
      const _prescriptionSavingInfo = Object.assign(new PrescriptionSavingInfo(), { PrescriptionToSave });
      const answer = await option.response({ url: "Invoice/SavePrescription", params: { _prescriptionSavingInfo } });

      expect(answer).toHaveProperty("Item.InvoicableRdvPeriodInfo.PrescriptionIds", [mocker.serverPrescription?.Id]);
      // The prescription sent keeps its null `Id`; only the server's copy is numbered and marked
      // as created.
      expect([PrescriptionToSave.Id, mocker.serverPrescription?.createdPrescription]).toEqual([null, true]);
    }

    // `retriveInvoices` reports through callbacks, which the promise turns into a value or a
    // failure. No prescription is passed, so the content can only come from the last save.
    const context = await new Promise<InvoiceContext>((resolve, reject) =>
      retriveInvoices(InvoiceStepMode.InvoicingNewPrescription, [], null, resolve, reject),
    );
    // A coefficient of 4 is that of the PLU saved last; the IM would have given AMI 1.
    expect([...context.getInvoices()].map(describeLines)).toEqual([["AMI 4", "IFA >1"]]);
    expect(context.getInvoices()[0]?.invoicingSecureType).toBe(SecureType.SV_Degraded);
    // The mocker answers for invoices of a saved prescription, and leaves requests by invoice
    // identifier to others.
    expect(option.filter({ url: "Invoice/GetInvoicesContextByInvoiceId" })).toBe(false);
  });

  it("invoices a built prescription directly", async () => {
    const practice = openPractice();
    // The callback can still change the prescription before it is invoiced, even though no save
    // request is sent here.
    const mocker = new PrescriptionSaverMocker({
      beforeSavingPrescription: (prescription) => Object.assign(prescription, { AmoPayingThird: true }),
    });
    const result = await mocker.invoicePrescription(await practice.prescribe({ "08:00": ["IM"] }, { days: 2 }));

    expect(result.isSuccess()).toBe(true);
    // Two days from 1 March end on 2 March, so the end of the period is the last day of care
    // itself.
    expect(result.Context).toMatchObject({ invoices: [{ AmoPayingThird: true, PeriodEnd: day("02/03/2021") }] });
  });

  it("has nothing to invoice before a save", async () => {
    const request = { url: "Invoice/GetInvoicesContext", params: { _invoicingPrescriptionSummaryInfo: {} } };

    // The error comes as a rejection, since the mocker answers with a promise.
    await expect(new PrescriptionSaverMocker().getPerformPostMockOptions().response(request)).rejects.toThrow(
      "Aucune prescription n'a été enregistrée.",
    );
  });
});
