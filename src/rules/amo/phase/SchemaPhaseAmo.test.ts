/*
 * Runs the AMO phase over a simulated practice and compares its endings, amounts and lines with
 * expected ones. A test prescribes acts, builds invoices from them, starts the phase and presses
 * the buttons of the boxes that appear. A run that waits for an answer hands back an outcome
 * without endings, and the same object is filled in later, so tests read it again after a press.
 * Invoices are changed in place, so what a test sets on them must come before the run, and results
 * are read from the objects it already holds.
 */
import { describe, expect, it, vi } from "vitest";
import { settled } from "../../../../test/settled.fixture.js";
import { stubEngine } from "../../../../test/stubEngine.fixture.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { AmoPhaseMode } from "../../../codes/amo/AmoPhaseMode.js";
import { AmoPhaseStep } from "../../../codes/amo/AmoPhaseStep.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { eSuccess } from "../../../codes/runtime/eSuccess.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first, last } from "../../../foundation/lists/elements.js";
import { day } from "../../../records/acts/acts.fixture.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { TreatmentWorkAccident } from "../../../records/prescriptions/prescription/TreatmentWorkAccident.js";
import { CdcSvRuleCreateNewPrescriptionException } from "../../../records/ruleFailures/ruleFailureKinds.js";
import { chosenCard } from "../../../records/vitale/vitale.fixture.js";
import { globals } from "../../../shared.js";
import { describeLines } from "../../../simulation/practice/practice.fixture.js";
import { asStored } from "../../ngap/driver.fixture.js";
import { NgapRules } from "../../ngap/NgapRules.js";
import { openPhasePractice } from "./amoPhase.fixture.js";
import { getNextStep } from "./modes.js";

const success = [{ step: "Finish", result: "Success" }];
/**
 * The last two add up to the first, as in 11.90 + 7.93 = 19.83.
 */
const totalsOf = ({ TotalAmount, TotalAmo, TotalPatient }: Invoice) => [TotalAmount, TotalAmo, TotalPatient];

/**
 * Prepares one invoice but leaves the start to the caller, who can still change the invoice or the
 * billing context before calling run.
 */
async function open(...care: Parameters<ReturnType<typeof openPhasePractice>["prescribe"]>) {
  const practice = openPhasePractice();
  const built = await practice.invoice(await practice.prescribe(...care));
  return { ...practice, ...built, run: (mode?: AmoPhaseMode) => practice.runPhase(built, mode) };
}

describe("the AMO phase", () => {
  it("ranks and prices three acts of one passage", async () => {
    const { run, invoice, invoices, alerts } = await open({ "08:00": ["AMI 4", "AMI 3", "AMI 2"] });
    const outcome = await run();
    expect(outcome.endings).toEqual(success);
    expect(outcome.invoices).toBe(invoices);
    // AMI 4 is paid in full at 12.60, AMI 3 at half, 4.73, and AMI 2 not at all. With 2.50 for
    // travel that makes 19.83, of which 60 % is 11.90.
    expect(totalsOf(invoice)).toEqual([19.83, 11.9, 7.93]);
    expect(alerts()).toEqual([]);
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
  });

  it("pays the travel of a passage once", async () => {
    const practice = openPhasePractice();
    const patient = practice.patient({ kilometers: 10 });
    const built = await practice.invoice(await practice.prescribe({ "08:00": ["PLU", "IM"] }, { patient }));
    expect((await practice.runPhase(built)).endings).toEqual(success);
    expect(describeLines(built.invoice)).toEqual(["AMI 4", "AMI 1", "IFA >1", "IK x6 >1"]);
    // The second act is paid at half, 1.58 of 3.15. The two travel lines, 2.50 and 2.10, appear
    // once although the passage has two acts, and the sum is 18.78.
    expect(built.invoice.InvoiceItems.map((line) => line.TotalAmount)).toEqual([12.6, 1.58, 2.5, 2.1]);
    expect(totalsOf(built.invoice)).toEqual([18.78, 11.27, 7.51]);
  });

  // Gives two invoices for one patient, the second with the given acts from 2 March. The card, its
  // rights and the ALD mark on each line are set by hand before the phase starts.
  async function openSecuredAld(acts: string[]) {
    const practice = openPhasePractice();
    const patient = practice.patient();
    const options = { patient, withCps: true, values: { SecureType: SecureType.SV_Vitale } };
    const built = await practice.invoice(
      await practice.prescribe({ "08:00": ["AMI 4"] }, options),
      await practice.prescribe({ "08:00": acts }, { ...options, from: "02/03/2021" }),
    );
    const rights = { G105: [{ P01: "202001010000", P02: "000000000000" }], G106: [{ P03: "1", P04: "0100" }] };
    for (const invoice of built.invoices) {
      invoice.Patient?.setVitale(chosenCard(rights));
      invoice.vitaleReadDuringInvoicing = true;
      Object.assign(invoice.getAmo() ?? {}, { svRecipientCode: "349" });
      for (const line of invoice.InvoiceItems) line.aldRelated = true;
    }
    // The outcome may still be waiting for an answer here, and it is completed when the test
    // presses a button.
    return { ...practice, ...built, outcome: await practice.runPhase(built) };
  }

  it("asks once about the third paying of two secured ALD invoices", async () => {
    const { outcome, press, alerts, invoices } = await openSecuredAld(["AMI 4"]);
    // Empty endings show that the phase is waiting for the user and has not failed.
    expect(outcome.endings).toEqual([]);
    await press("Pratiquer le TP AMO");
    // One alert for two invoices: the single answer sets the third paying on both.
    expect(alerts().map(({ title }) => title)).toEqual(["R29.9"]);
    expect(invoices.map((invoice) => invoice.AmoPayingThird)).toEqual([true, true]);
    expect(outcome.endings).toEqual(success);
  });

  // The TLL problem arises in a later step, which runs inside the callback of the first box, long
  // after applyRules has returned. It must still be shown and reported through the phase's
  // callback.
  it("shows a problem that it meets after an answer, and ends once", async () => {
    const { outcome, press, alerts, alert } = await openSecuredAld(["TLL", "AMI 4"]);
    await press("Pratiquer le TP AMO");
    expect(alert().message).toContain("TLL");
    await press("Arrêter");
    expect(alerts()).toHaveLength(2);
    // The whole list is compared, so a second call of the callback would fail the test.
    expect(outcome.endings).toEqual([{ step: "CheckTllAndTldUse", result: "Stopped" }]);
    expect(outcome.failure).not.toBeNull();
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
  });

  it("logs and reports an act outside the nomenclature that has no fee", async () => {
    const { run, press, invoice } = await open({ "08:00": ["HN"] });
    first(invoice.InvoiceItems).AllowancePrice = 0;
    // One mock serves both log and error, so the test does not depend on which of them receives
    // the message.
    const log = vi.fn();
    vi.stubGlobal("tracer", { log, error: log });
    const outcome = await run();
    await press("Ok");
    expect(outcome).toEqual({
      endings: [{ step: "SchemaSB_SF_FirstPass", result: "Exception" }],
      failure: null,
      invoices: null,
    });
    expect(log).toHaveBeenCalledWith(expect.stringContaining("ne peut pas être 0 pour un acte HN"));
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
  });

  it("prices a work accident as a disease once the user has agreed", async () => {
    const accident = { AccidentDate: day("20/02/2021"), AmoCode: "013499881" };
    const values = {
      SecureType: SecureType.SV_Degraded,
      RiskType: RiskType.WorkAccident,
      AmoPayingThird: true,
      TreatmentWorkAccident: Object.assign(new TreatmentWorkAccident(), accident),
    };
    const { run, press, invoice, billingContext } = await open({ "08:00": ["AMI 4"] }, { withCps: true, values });
    // Cuts the invoice down to its act, so the expected total is 12.60 without travel.
    invoice.InvoiceItems.length = 1;
    Object.assign(invoice.getAmo() ?? {}, { svRecipientCode: "349" });
    billingContext.amoRegimeCoveringAtRisk = [];
    const outcome = await run();
    await press("Etablir la facture pour le risque Maladie");
    expect(outcome.endings).toEqual(success);
    // The disease split applies: 60 % of 12.60 is 7.56, and 5.04 is left to the patient.
    expect(totalsOf(invoice)).toEqual([12.6, 7.56, 5.04]);
  });
});

describe("the modes", () => {
  it.each([
    [AmoPhaseMode.Invoicing, Array.from({ length: 35 }, (_, i) => i + 1)],
    [AmoPhaseMode.AmcFormulaSelection, [1, 2, 8, 10, 11, 28, 29, 35]],
    [
      AmoPhaseMode.NgapInvoicingSimulate,
      [1, 6, 8, 9, 10, 11, 12, 13, 14, 15, 17, 18, 19, 20, 21, 22, 23, 28, 29, 31, 35],
    ],
  ])("mode %i has its own steps", (mode, expected) => {
    // Follows the chain from Start until it reaches Finish, which is number 35 and so closes each
    // expected list. Start itself is dropped before the comparison.
    const steps = [AmoPhaseStep.Start];
    while (last(steps) !== AmoPhaseStep.Finish) steps.push(getNextStep(mode, last(steps)));
    expect(steps.slice(1)).toEqual(expected);
  });

  it.each([AmoPhaseMode.AmcFormulaSelection, AmoPhaseMode.NgapInvoicingSimulate])(
    "mode %i gives the fees without a card or a question",
    async (mode) => {
      const { run, invoice, doubles } = await open({ "08:00": ["AMI 4"], "09:30": ["AMI 2"] });
      // No button is pressed, so a success here also proves that no question was asked.
      expect((await run(mode)).endings).toEqual(success);
      // Two separate passages: 12.60 + 2.50 and 6.30 + 2.50 make 23.90. The same sessions bring a
      // merging question in the Invoicing mode.
      expect(invoice.TotalAmount).toBe(23.9);
      expect(doubles.cardRead).not.toHaveBeenCalled();
    },
  );
});

describe("what the other checks answer", () => {
  it.each([
    [eSuccess.Canceled, "Cancelled"],
    [eSuccess.Stopped, "Stopped"],
    [eSuccess.Retry, "Restart"],
  ])("a card read that ends with %i gives %s", async (answer, result) => {
    // The double gets its answer between the building of the invoice and the run, since the check
    // is only called by the run.
    const { run, doubles } = await open({ "08:00": ["IM"] });
    doubles.cardRead.mockResolvedValue(answer);
    expect((await run()).endings).toEqual([{ step: "ReadVitaleCard", result }]);
  });

  it("a prescription that is verified after a changed card is invoiced under the copy that the save made of it", async () => {
    const { patient, prescribe, invoice, runPhase, press, server, doubles } = openPhasePractice();
    doubles.cardRead.mockRestore();
    const holder = patient();
    holder.setVitale(chosenCard());
    const options = { patient: holder, withCps: true, values: { SecureType: SecureType.SV_Vitale } };
    const built = await invoice(await prescribe({ "08:00": ["IM"] }, options));
    const editPrescription = vi.fn();
    stubEngine({
      Factory: { build: () => ({ getPrescriptionEditingWizard: () => ({ editPrescription }) }) },
      PatientManager: {
        // The card that is read now bears another P03 than the one the invoice was made with,
        // which is what makes it a changed card.
        readVitaleAndSelectBeneficiary: async () => chosenCard({ P03: "JEANNE" }),
        updatePatientsForVitale: async () => holder,
      },
    });
    const outcome = await runPhase(built);
    const [careId] = last(server.sent).params._rdvTreatmentCareIds as string[];
    // The server answers with a prescription for the care that was asked about, and that leads to
    // the box offering to verify it.
    last(server.sent).reply({ Data: { [`${careId}`]: "P1" } });
    await settled();
    await press("Vérifier la prescription");
    last(server.sent).reply({ Data: [] });
    // She first gives up, and then saves it.
    last(editPrescription.mock.calls)[3](false);
    await settled();
    await press("Revenir à la vérification");
    last(server.sent).reply({ Data: [] });
    // The save reports the record it made, whose Id differs from that of the prescription being
    // edited.
    last(editPrescription.mock.calls)[3](true, { Id: "copy" });
    await settled();
    expect(outcome.endings).toEqual([{ step: "ReadVitaleCard", result: "Restart" }]);
    // The phase ends with Restart, so the Id of the copy has to survive in the billing context for
    // the caller to find it.
    expect(built.billingContext.correctedPrescriptionIds).toEqual(["copy"]);
  });

  it("a card read that is rejected gives an exception", async () => {
    const { run, doubles, press } = await open({ "08:00": ["IM"] });
    // A rejected promise must end like a thrown error: a box with Ok, then a single Exception at
    // the step that was waiting.
    doubles.cardRead.mockRejectedValue(new TypeError("lecteur"));
    const outcome = await run();
    await press("Ok");
    expect(outcome.endings).toEqual([{ step: "ReadVitaleCard", result: "Exception" }]);
  });

  it("a refusal stops the phase", async () => {
    const { run, doubles } = await open({ "08:00": ["IM"] });
    // The check reports through its callback and not by a promise, and false becomes Stopped.
    doubles.adri.mockImplementation((_invoices, callback) => callback(false));
    expect((await run()).endings).toEqual([{ step: "RequestADRi", result: "Stopped" }]);
  });

  it("a prescription that was added for a remote consultation reaches the caller", async () => {
    const { run } = await open({ "08:00": ["IM"] });
    // The phase creates its own NgapRules, so the method is replaced on the prototype.
    const control = vi.spyOn(NgapRules.prototype, "controlUseOfTls");
    control.mockImplementation((_callback, restart) => restart(CdcSvRuleApplyResult.Restart, "prescription-2"));
    // Restored even when the run fails, otherwise later tests would meet the replaced control.
    const outcome = await run().finally(() => control.mockRestore());
    expect(outcome.endings).toEqual([{ step: "CheckTlsUse", result: "Restart" }]);
    // The callback has no parameter for a new prescription, so its Id travels in the failure that
    // comes with Restart.
    expect(outcome.failure).toBeInstanceOf(CdcSvRuleCreateNewPrescriptionException);
    expect(outcome.failure).toMatchObject({ newPrescriptionId: "prescription-2" });
  });
});

describe("starting over", () => {
  it("ranks merged sessions anew, with the same answers", async () => {
    const { run, press, invoice } = await open({ "08:00": ["AMI 4"], "09:30": ["AMI 2"] });
    const outcome = await run();
    await press("Regrouper les actes à 09:30");
    // The phase starts over internally: the caller sees one ending, and one press is enough
    // because the answer is kept.
    expect(outcome.endings).toEqual(success);
    // Merged into one passage, AMI 2 falls to half and one travel goes: 12.60 + 3.15 + 2.50 =
    // 18.25, against 23.90 when apart.
    expect(invoice.TotalAmount).toBe(18.25);
  });

  it("ranks equal acts as before, so that their passage keeps its travel", async () => {
    const equals = { "08:00": ["AMI 4", "AMI 4", "AMI 4"], "18:00": ["AMI 4"], "19:00": ["AMI 2"] };
    const { run, press, invoice } = await open(equals);
    await run();
    await press("Regrouper les actes à 18:00");
    // The three equal acts of 08:00 keep full, half and zero, followed by their travel of 2.50.
    // The merged passage gives 12.60, then half of 6.30, and a single travel.
    expect(invoice.InvoiceItems.map((line) => line.TotalAmount)).toEqual([12.6, 6.3, 0, 2.5, 12.6, 3.15, 2.5]);
  });

  it("pays an act that was free only beside one that is removed, although no line has an identifier", async () => {
    const { prescribe, invoice, runPhase, press } = openPhasePractice();
    const earlier = await invoice(await prescribe({ "08:00": ["AMI 4"] }));
    await runPhase(earlier);
    const built = await invoice(await prescribe({ "08:00": ["NUR1", "AMI 2"] }));
    // Without identifiers, the lines can only be told apart as objects when the phase restores
    // what was entered.
    for (const line of built.invoice.InvoiceItems) line.Id = null;
    // The earlier invoice joins the list as a stored one, so its AMI 4 counts in the ranking of
    // the same passage.
    built.invoices.push(asStored(earlier.invoice));
    const outcome = await runPhase(built);
    await press("Ne pas facturer les actes ajoutés");
    expect(outcome.endings).toEqual(success);
    expect(describeLines(built.invoice)).toEqual(["AMI 2"]);
    // With NUR1 gone, AMI 2 is priced anew beside the stored AMI 4: half of 6.30 is 3.15, and no
    // travel line is added.
    expect(built.invoice.InvoiceItems[0]).toMatchObject({ Ratio: Ratio.Half, QualifierCode: "", TotalAmount: 3.15 });
  });
});

describe("the list of invoices", () => {
  async function openDays(...firstDays: string[]) {
    const practice = openPhasePractice();
    const prescriptions = [];
    for (const from of firstDays)
      prescriptions.push(await practice.prescribe({ "08:00": ["AMI 4"] }, { from, days: 2 }));
    const built = await practice.invoice(...prescriptions);
    // Reads the list at each call, so it shows the state after the run. The day is undefined for
    // an invoice without lines.
    const summary = () =>
      built.invoices.map(({ InvoiceNumber, InvoiceItems }) => [InvoiceNumber, InvoiceItems[0]?.RdvDate.getDate()]);
    return { ...practice, ...built, summary, run: () => practice.runPhase(built) };
  }

  it("loses the stored ones and keeps an emptied one, although none has an identifier", async () => {
    const { run, invoices, summary } = await openDays("01/03/2021", "04/03/2021", "08/03/2021");
    for (const invoice of invoices) invoice.Id = null;
    asStored(first(invoices)).InvoiceNumber = 7;
    Object.assign(invoices[1] ?? {}, { InvoiceItems: [] });
    last(invoices).InvoiceNumber = 12;
    expect((await run()).endings).toEqual(success);
    // The stored invoice 7 is gone. The emptied one had come before number 12 but now follows it,
    // since the invoices to treat are put first.
    expect(summary()).toEqual([
      [12, 8],
      [0, undefined],
    ]);
  });

  /** Each day makes 15.10, so every invoice is cut in two. */
  async function openOversized(...numbers: number[]) {
    // The later prescription comes first on purpose, so that date order can only come from the
    // phase.
    const practice = await openDays("08/03/2021", "01/03/2021");
    practice.config.dbInvoiceTotalAmountMax = 20;
    for (const [i, invoice] of practice.invoices.entries()) invoice.InvoiceNumber = numbers[i] ?? 0;
    return { ...practice, outcome: await practice.run() };
  }

  it("is split and put in date order, without numbers before the invoices have any", async () => {
    const { outcome, summary, server } = await openOversized();
    expect(outcome.endings).toEqual(success);
    expect(summary().map(([, first]) => first)).toEqual([1, 2, 8, 9]);
    // All the numbers are 0 here, so the parts need none and nothing is requested from the server.
    expect(server.sent).toEqual([]);
  });

  it("gives numbers to the parts of numbered invoices, from 1 again after 999999", async () => {
    const { outcome, summary, server } = await openOversized(12, 13);
    expect(last(server.sent)).toMatchObject({ url: "Invoice/LockNextInvoiceCount" });
    last(server.sent).reply({ Data: 999999 });
    expect(outcome.endings).toEqual(success);
    // Two more numbers are needed, and they are 999999 and then 1. Together with 12 and 13 they
    // are dealt out in ascending order by date, so 12 moves from 8 March to 2 March.
    expect(summary()).toEqual([
      [1, 1],
      [12, 2],
      [13, 8],
      [999999, 9],
    ]);
  });

  it("keeps every act when the split of a later invoice throws", async () => {
    const { run, invoices, config, press } = await openDays("01/03/2021", "08/03/2021");
    config.dbInvoiceTotalAmountMax = 20;
    // Replaced on the last invoice alone, so the split of the first one works before the error
    // occurs.
    last(invoices).getValidatedSizeInvoices = () => {
      throw new Error("Panne");
    };
    const outcome = await run();
    await press("Ok");
    expect(outcome.endings).toEqual([{ step: "ValidateInvoiceSizes", result: "Exception" }]);
    // Both invoices still hold their two days, 2 × 15.10 = 30.20: the failure leaves no half-done
    // split behind.
    expect(invoices.map((invoice) => invoice.TotalAmount)).toEqual([30.2, 30.2]);
  });

  it("keeps every act when no number can be reserved", async () => {
    const { outcome, invoices, server, press } = await openOversized(12, 13);
    last(server.sent).reply({ Data: null });
    await press("Ok");
    // A missing number counts as a refusal already explained to the user, hence Stopped and not
    // Exception.
    expect(outcome.endings).toEqual([{ step: "ValidateInvoiceSizes", result: "Stopped" }]);
    expect(invoices.map((invoice) => invoice.TotalAmount)).toEqual([30.2, 30.2]);
    // The lines are checked too, since the total alone would not show that each act still has its
    // own travel.
    expect(describeLines(first(invoices))).toEqual(["AMI 4", "IFA >1", "AMI 4", "IFA >3"]);
  });
});
