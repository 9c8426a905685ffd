/*
 * Checks how an invoice's complementary cover is reconciled with the one in the service's answer:
 * differing, absent from the answer, or known to the service alone. Each test builds invoices
 * whose AMO rights come from the service, runs a pass, presses a button if a question appears,
 * then reads the cover left on the invoices. Two invoices of one pass show that an answer is
 * shared, and a second pass shows what the invoice itself remembers.
 */
import { describe, expect, it, vi } from "vitest";
import { stubEngine } from "../../../../../test/stubEngine.fixture.js";
import { QualifierCode } from "../../../../codes/acts/QualifierCode.js";
import { AmcFlowType } from "../../../../codes/amc/AmcFlowType.js";
import { Mutnum } from "../../../../codes/amc/Mutnum.js";
import { AmoPhaseStep } from "../../../../codes/amo/AmoPhaseStep.js";
import { CdcSvRuleApplyResult } from "../../../../codes/amo/CdcSvRuleApplyResult.js";
import { RiskType } from "../../../../codes/amo/RiskType.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import { BillingContext } from "../../../../invoicing/contexts/BillingContext.js";
import {
  adriSupport,
  attestationSupport,
  patientSupport,
  rightsOfYear,
} from "../../../../records/amc/amcSupports.fixture.js";
import type { AmcSupportBase } from "../../../../records/amc/support/AmcSupportBase.js";
import { PrescriptionAmcSupport } from "../../../../records/amc/support/PrescriptionAmcSupport.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import { aConvention, anAmoSupport, march } from "../../../../records/invoices/invoices.fixture.js";
import type { Patient } from "../../../../records/people/patients/Patient.js";
import { aCardHolder, adriRights, answerFor, degradedInvoiceOf, securingPractice } from "../../securing.fixture.js";
import { InvoiceADRiAmcSupportChecker } from "./InvoiceADRiAmcSupportChecker.js";

/**
 * In most tests the invoice starts with the former number and the service answers with the recent
 * one.
 */
const [former, recent] = ["11111111", "22222222"];
/**
 * The kind sets where the cover comes from: the service by default, the patient's file or an
 * attestation. The questions depend on it.
 */
const mutual = (
  mutnum: string,
  kind: typeof patientSupport | typeof attestationSupport | typeof adriSupport = adriSupport,
) => kind({ mutnum, ...rightsOfYear(2024) }, anAmoSupport());

/** The rights service has answered with this complementary. */
function answered(complementary: AmcSupportBase | null, id?: string): Patient {
  // The answer is placed on the patient, so the checker finds it without any request to the
  // service.
  const patient = aCardHolder(id);
  patient.setADRiQueryResult(answerFor(march(11), complementary));
  return patient;
}

/**
 * The given values come last and override the defaults, including the rights from the service.
 */
const covered = (patient: Patient, AmcSupport: AmcSupportBase | null, values: Partial<Invoice> = {}) =>
  degradedInvoiceOf(patient, { AmoSupport: adriRights(), AmcFlowType: AmcFlowType.None, AmcSupport, ...values });

const numbersOf = (...invoices: Invoice[]) => invoices.map(({ AmcSupport }) => AmcSupport?.getOriginalMutnum() ?? null);

function open(isADRiFeatureActivated = true) {
  const practice = securingPractice();
  Object.assign(practice.config, { isADRiFeatureActivated });
  // A new checker for each call forgets the answers of the one before. If a second check stays
  // silent, the reason lies in the invoice.
  const check = (...invoices: Invoice[]) =>
    new InvoiceADRiAmcSupportChecker(undefined, new BillingContext()).processInvoices(invoices, practice.done);
  return { ...practice, check };
}

it.each([
  ["the app doesn't offer the service", false, adriRights()],
  ["the AMO rights aren't the service's", true, anAmoSupport()],
])("a complementary of the service silently becomes an attestation where %s", (_name, isOn, AmoSupport) => {
  const { check, alerts, done } = open(isOn);
  const [patient, support] = [aCardHolder(), mutual(former)];
  // Both invoices hold the very same cover object, which the assertions below rely on.
  const invoices = [patient, patient].map((holder) => covered(holder, support, { AmoSupport }));
  const another = covered(patient, mutual(recent, patientSupport));
  check(...invoices, another);
  const [first, second] = invoices.map(({ AmcSupport }) => AmcSupport);
  expect(first).toBeInstanceOf(PrescriptionAmcSupport);
  // The replacement is made once and shared as well, and the second invoice's id must follow it.
  expect([second === first, invoices[1]?.AmcSupportId]).toEqual([true, first?.Id]);
  expect([numbersOf(...invoices, another), alerts(), done.mock.calls]).toEqual([
    [former, former, recent],
    [],
    [[true]],
  ]);
});

describe("a complementary that the service returns otherwise", () => {
  it("is updated after one question, except on an invoice that has its own answer or is stored", () => {
    const { check, alerts, host, done } = open();
    const [patient, support] = [answered(mutual(recent)), mutual(former)];
    const [first, second, own] = [1, 2, 3].map(() => covered(patient, support)) as [Invoice, Invoice, Invoice];
    // This invoice's own answer still names the former number, so for it nothing has changed,
    // whatever the patient's answer says.
    own._invoiceADRiQueryResult = answerFor(march(12), mutual(former));
    // An id and a timestamp make the invoice a stored one, whose cover must stay as it is.
    const stored = covered(patient, support, { Id: "i", TimeStampDatas: "1" });
    // Another patient with another returned number: the first answer serves here too, and the
    // cover becomes 33333333 without a second box.
    const ofAnother = covered(answered(mutual("33333333"), "patient-2"), mutual(former));
    check(first, second, own, stored, ofAnother);
    // The former number must stand on the prescription's side and the recent one on the service's
    // side.
    expect(alerts()[0]?.message).toMatch(/a changé.*sur la prescription : .*11111111.*du service ADR : .*22222222/);
    host.press("Mettre à jour");
    expect(numbersOf(first, second, own, stored, ofAnother)).toEqual([recent, recent, former, former, "33333333"]);
    expect([alerts().length, done.mock.calls]).toEqual([1, [[true]]]);
  });

  // The columns are the button, the number left on the invoice and the outcome of the pass.
  // Cancelling changes nothing and ends it.
  it.each([
    ["Appliquer la complémentaire de la prescription", former, true],
    ["Ignorer la complémentaire", null, true],
    ["Annuler", former, false],
  ])("after '%s' is %s, and is asked about again unless settled", (button, number, success) => {
    const { check, alerts, host, done } = open();
    // An attestation is said to differ, where a cover that came from the service is said to have
    // changed.
    const invoice = covered(answered(mutual(recent)), mutual(former, attestationSupport));
    check(invoice);
    expect(alerts()[0]?.message).toContain("est différente");
    host.press(button);
    expect([numbersOf(invoice), done.mock.calls]).toEqual([[number], [[success]]]);
    check(invoice);
    // The count runs over both passes: a settled invoice stays at one box, and a cancelled
    // question is asked a second time.
    expect(alerts()).toHaveLength(success ? 1 : 2);
  });

  // A new number resets the flow to None and drops the convention. The same number keeps both,
  // because the decision still fits.
  it.each([
    [recent, AmcFlowType.None],
    [former, AmcFlowType.InFse],
  ])("%s leaves a decided flow as %i", (number, flow) => {
    const { check, alerts, host } = open();
    const returned = mutual(number);
    const invoice = covered(answered(returned), mutual(former), {
      AmcFlowType: AmcFlowType.InFse,
      amcConvention: aConvention(),
    });
    check(invoice);
    // The row with an unchanged number shows no box, so there is nothing to press.
    if (alerts().length) host.press("Mettre à jour");
    // Even with the same number, the returned object replaces the former one.
    expect(invoice.AmcSupport).toBe(returned);
    expect([invoice.AmcFlowType, invoice.amcConvention != null]).toEqual([flow, number === former]);
  });

  // Paper invoices are out of scope. In the other row the current rights and those of the
  // prescription's entry bear the same response date, 1 March, so the answer isn't a new one.
  it.each([
    ["a paper invoice", { SecureType: SecureType.Paper }],
    [
      "the answer of the prescription's entry",
      { _originalAmoSupport: adriRights({ ADRiQueryResponseDate: march(1) }) },
    ],
  ])("is left alone for %s", (_name, values) => {
    const { check, alerts, done } = open();
    const AmoSupport = adriRights({ ADRiQueryResponseDate: march(1) });
    const invoice = covered(answered(mutual(recent)), mutual(former), { AmoSupport, ...values });
    check(invoice);
    // The flag stays undefined: the check was skipped, not run and settled.
    expect([alerts(), invoice.adriAmcSupportCheckingExecuted, done.mock.calls]).toEqual([[], undefined, [[true]]]);
  });
});

// A null title means that no question is expected: an attestation is kept silently. The last
// column is the number left, null once the cover is dropped.
it.each([
  ["the service", adriSupport, "Complémentaire du service ADR incompatible", "Conserver la complémentaire", former],
  ["the patient's file", patientSupport, "Complémentaire absente du service ADR", "Poursuivre", former],
  ["the patient's file", patientSupport, "Complémentaire absente du service ADR", "Ignorer la complémentaire", null],
  ["an attestation", attestationSupport, null, null, former],
])("a complementary from %s that the service doesn't return", (_name, kind, title, button, number) => {
  const { check, titles, host, done } = open();
  const invoice = covered(answered(null), mutual(former, kind), { AmcPayingThird: true });
  check(invoice);
  if (button) host.press(button);
  expect([titles(), numbersOf(invoice), done.mock.calls]).toEqual([title ? [title] : [], [number], [[true]]]);
  // A cover that was kept may no longer pass for one of the service, since the service didn't
  // return it. Falsy also admits an invoice left without cover.
  expect(invoice.AmcSupport?.isVitaleADRiAmcSupport()).toBeFalsy();
});

describe("a complementary that only the service knows", () => {
  it("is offered with third paying, to the invoices that leave it something to pay", () => {
    const { check, host, titles } = open();
    const patient = answered(mutual(recent));
    // The third invoice is free care, which the offer leaves out; the first two share one answer.
    const invoices = [{}, {}, { RiskType: RiskType.FreeCare }].map((values) => covered(patient, null, values));
    const paidInFull = covered(patient, null);
    // With the AMO share equal to the total, nothing remains for a complementary to pay.
    paidInFull.TotalAmo = paidInFull.TotalAmount;
    check(...invoices, paidInFull);
    host.press("Pratiquer le TP AMC");
    // One box for four invoices: the first two take the returned cover and the others stay
    // without.
    expect([titles().length, numbersOf(...invoices, paidInFull)]).toEqual([1, [recent, recent, null, null]]);
    expect(invoices.map(({ AmcPayingThird }) => AmcPayingThird)).toEqual([true, true, false]);
  });

  // Without AMO third paying, a complementary run by the AMO is still offered, and accepting it
  // turns on both kinds of third paying. An ordinary one isn't offered and both stay off.
  it.each([
    [Mutnum.CmuOperatedByAmo, true],
    [recent, false],
  ])("%s without AMO third paying is offered: %s", (number, isOffered) => {
    const { check, host, alerts } = open();
    const invoice = covered(answered(mutual(number)), null, { AmoPayingThird: false });
    check(invoice);
    if (alerts().length) host.press("Pratiquer le TP AMC");
    expect([invoice.AmoPayingThird, invoice.AmcPayingThird]).toEqual([isOffered, isOffered]);
  });
});

// The first row goes from an ordinary cover to basic AME and expects the non-refundable qualifier.
// The second drops basic AME, so the qualifier must return to None.
it.each([
  ["enter", mutual(former), "Mettre à jour", QualifierCode.NonRemboursableAMO],
  ["leave", mutual(Mutnum.AmeBFromADRi), "Ignorer la complémentaire", QualifierCode.None],
])(
  "invoices that %s basic AME have their AMO phase again, and owe it after a failure",
  (name, support, button, code) => {
    const { check, host, done } = open();
    // The engine replies Stopped at once, which makes the rerun of the phase fail.
    const applyRules = vi.fn((_invoices, callback) => callback(AmoPhaseStep.SchemaST, CdcSvRuleApplyResult.Stopped));
    stubEngine({
      SchemaPhaseAmo: class {
        applyRules = applyRules;
      },
    });
    const patient = answered(mutual(name === "enter" ? Mutnum.AmeBFromADRi : recent));
    const invoices = [covered(patient, support), covered(patient, support)];
    // Invoices that leave basic AME start with its qualifiers, so that the test can see them
    // removed.
    for (const invoice of invoices) invoice.applyAmeBQualifiers(name === "leave");
    check(...invoices);
    host.press(button);
    // Both invoices go to the engine in a single call, and its failure becomes that of the pass.
    expect([applyRules.mock.lastCall?.[0].length, done.mock.calls]).toEqual([2, [[false]]]);
    // The new qualifiers stay in place despite the failure, and the pending flag records that the
    // phase must still be run.
    const owing = { isAmoPhaseRerunPending: true, InvoiceItems: [{ QualifierCode: code }] };
    expect(invoices).toMatchObject([owing, owing]);
  },
);
