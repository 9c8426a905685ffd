/*
 * Drives the NGAP steps over invoices billed in a simulated practice, from the building of care
 * sessions through ranking, supplements and consistency to over-invoicing and merging. The steps
 * change the invoices in place, so the tests read the outcome from the same invoice objects,
 * mostly as short strings. Steps that question the user are started with a mock callback, answered
 * through the host's buttons, then judged by the callback's arguments. One rules instance serves a
 * whole scenario, since its sessions carry state from one step to the next.
 */
import { describe, expect, it, vi } from "vitest";
import { AllowancePriceLocation } from "../../codes/acts/AllowancePriceLocation.js";
import { Ratio } from "../../codes/acts/Ratio.js";
import { eCndaMode } from "../../codes/runtime/eCndaMode.js";
import { first, last } from "../../foundation/lists/elements.js";
import { BillingContext } from "../../invoicing/contexts/BillingContext.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { InvoicingParameter } from "../../records/settings/InvoicingParameter.js";
import { describeLines } from "../../simulation/practice/practice.fixture.js";
import { asStored, openNgapPractice } from "./driver.fixture.js";
import type { NgapRules } from "./NgapRules.js";
import { NgapOverInvoicingPreviousResponses } from "./overInvoicing/NgapOverInvoicingPreviousResponses.js";

const goOn = "Continuer, je vérifierai avant d'enregistrer la facture";

/** The steps of the AMO phase that decide what is paid. */
function rank(rules: NgapRules): void {
  // The coefficients come before the removal, and the order matters to callers: the numbers and
  // main lines that `ranked` prints are those left after all three steps.
  rules.applyRulesForSchemaSC1();
  rules.calculateAllInvoiceCoefficients();
  rules.removeAllDuplicateOrIncompatibleInvoiceItems(() => {});
}

/**
 * Prints a line that hangs on another as "4: IFA >1" and one of its own as "2: AMI 1.5". A main
 * line number of 0 means none, so the coefficient is shown instead; the trim drops the blank left
 * by an empty qualifier.
 */
const ranked = ({ InvoiceItems }: Invoice): string[] =>
  InvoiceItems.map(({ LineNumber, MainLineNumber, AllowanceCode, InvoiceCoefficient, QualifierCode }) =>
    `${LineNumber}: ${AllowanceCode} ${MainLineNumber ? `>${MainLineNumber}` : InvoiceCoefficient} ${QualifierCode}`.trim(),
  );

const sessionsOf = (rules: NgapRules): string[] =>
  rules.getCareSessions().map(({ careSessionDateTime, careSessionItems }) => {
    // An item without a nomenclature entry yields an empty list, which `flatMap` drops, so travel
    // allowances don't appear among the names.
    const names = careSessionItems.flatMap(({ ngap }) => ngap?.NgapName ?? []);
    return `${careSessionDateTime.getHours()}h ${names.join("+")}`;
  });

describe("care sessions", () => {
  it("gather the acts of one patient, time and professional, in time order", async () => {
    const { bill, rulesOver, patient } = openNgapPractice();
    const evening = await bill({ "08:00": ["IM"], "18:00": ["IM"] });
    const merged = await bill({ "08:30": ["ISCI"] });
    // The appointment stays at 08:30, but the session time says 08:00, and it is the latter that
    // decides the passage. ISCI therefore joins IM and PLU.
    for (const line of merged.InvoiceItems) line.careSessionRdvDateTime = first(evening.InvoiceItems).RdvDate;
    const rules = rulesOver(
      evening,
      asStored(await bill({ "08:00": ["PLU"] })),
      merged,
      await bill({ "08:00": ["PSG"] }, { withCps: true }),
      await bill({ "08:00": ["OBSD"] }, { patient: patient({ Id: "another" }) }),
    );
    // Three sessions share the hour: PSG stands apart by its professional and OBSD by its patient.
    // The 18:00 act comes last although its invoice was given first.
    expect(sessionsOf(rules)).toEqual(["8h IM+PLU+ISCI", "8h PSG", "8h OBSD", "18h IM"]);
  });

  it("can't be built for a code that the tables lack", async () => {
    const { bill, rulesOver } = openNgapPractice();
    const invoice = await bill({ "08:00": ["IM"] });
    // The code is changed before the sessions exist. They are built at the first
    // `getCareSessions`, so that is the call that throws.
    first(invoice.InvoiceItems).AllowanceCode = "XYZ";
    expect(() => rulesOver(invoice).getCareSessions()).toThrow("allowance est null pour la prestation « XYZ ».");
  });

  it("follow their lines when invoices are split or dropped", async () => {
    const { bill, rulesOver } = openNgapPractice();
    const invoice = await bill({ "08:00": ["IM"], "18:00": ["PSG"] });
    const rules = rulesOver(invoice, await bill({ "08:00": ["PLU"], "12:00": ["PLU"] }));
    const list = rules.getInvoices();
    // Builds the sessions beforehand, so that the new list has to be followed by relinking them.
    // Otherwise they would simply be built from the new invoices.
    rules.getCareSessions();
    const evening = invoice.clone();
    // Each act is followed by its IFA, so the invoice holds four lines, and cutting at index 2
    // moves PSG and its travel to the evening invoice.
    evening.InvoiceItems = invoice.InvoiceItems.splice(2);
    rules.updateInvoicesList([invoice, evening]);
    rules.renumberAllInvoiceItems();

    // The array obtained before the split shows the new invoices, because the list is refilled and
    // not replaced by another.
    expect(list).toEqual([invoice, evening]);
    expect(sessionsOf(rules)).toEqual(["8h IM", "18h PSG"]);
    // Comparing the invoice itself matters: the hour and the names would look right even if the
    // acts still pointed to the invoice they left.
    expect(last(rules.getCareSessions()).careSessionItems.every((act) => act.invoice === evening)).toBe(true);
    expect(describeLines(evening)).toEqual(["AMI 1.5", "IFA >1"]);
  });
});

describe("ranking", () => {
  it("pays one act in full, one by half and one travel allowance", async () => {
    const { bill, rulesOver } = openNgapPractice();
    const invoice = await bill({ "08:00": ["AMI 2", "AMI 4", "AMI 3"] });
    rank(rulesOver(invoice));
    // Entered as 2, 4, 3, the acts are ranked by value: 4 is paid whole, 3 becomes 1.5, and 2
    // keeps its coefficient but is marked free. The IFA hangs on the first.
    expect(ranked(invoice)).toEqual(["1: AMI 4", "2: AMI 1.5", "3: AMI 2 G", "4: IFA >1"]);
  });

  it.each([
    ["30/04/2020", ["1: AIS 3", "2: AMI 1 G", "3: IFA >1"]],
    ["01/05/2020", ["1: AIS 3", "2: AMX 0.5", "3: IFA >1"]],
  ])("pays an injection beside nursing care as of %s", async (from, lines) => {
    const { bill, rulesOver } = openNgapPractice();
    const invoice = await bill({ "08:00": ["NUR1", "IM"] }, { from });
    rank(rulesOver(invoice));
    expect(ranked(invoice)).toEqual(lines);
  });

  it("leaves a stored invoice its numbers and totals, and only sorts its lines", async () => {
    const { bill, rulesOver } = openNgapPractice();
    const stored = await bill({ "08:00": ["AMI 4"] });
    rank(rulesOver(stored));
    const [act, ifa] = [first(stored.InvoiceItems), last(stored.InvoiceItems)];
    // A number that no fresh count would give: were the stored lines renumbered, the 7 would be
    // lost, and with it the link from the IFA to its act.
    act.LineNumber = ifa.MainLineNumber = 7;
    Object.assign(asStored(stored), { TotalAmount: 15.1 });
    const added = await bill({ "08:00": ["AMI 2"] });
    rank(rulesOver(stored, added));
    expect([ranked(stored), stored.TotalAmount]).toEqual([["2: IFA >7", "7: AMI 4"], 15.1]);
    // The stored AMI 4 counts in the ranking of the shared passage, so the added AMI 2 is halved
    // to 1. Its own IFA is gone, as the stored invoice already has the travel.
    expect(ranked(added)).toEqual(["1: AMI 1"]);
  });

  it("waits for the tariff zone", async () => {
    const { bill, rulesOver, host } = openNgapPractice();
    const invoice = await bill({ "08:00": ["AMI 4", "AMI 3"] });
    const before = ranked(invoice);
    InvoicingParameter.current().AllowancePriceLocation = AllowancePriceLocation.None;
    const done = vi.fn();
    // Without a callback the missing zone is only told by the result; with one the user is asked,
    // and cancelling must leave the lines as they were.
    expect(rulesOver(invoice).calculateAllInvoiceCoefficients()).toBe(false);
    rulesOver(invoice).calculateAllInvoiceCoefficients(done);
    host.press("Annuler");
    expect([done.mock.calls, ranked(invoice)]).toEqual([[[false]], before]);
  });
});

describe("Covid supplements", () => {
  it("are numbered when added, and can be taken away", async () => {
    const { bill, rulesOver } = openNgapPractice();
    const invoice = await bill({ "08:00": ["BSA"], "18:00": ["AMI 4"] });
    for (const line of invoice.InvoiceItems) line.IsEhpadSupplementAsked = ["BSA", "AMI"].includes(line.AllowanceCode);
    const rules = rulesOver(invoice);
    const done = vi.fn();
    rank(rules);
    const plain = ranked(invoice);

    rules.applyCovidSupplement(AllowancePriceLocation.Metropolitan, done);
    expect(done.mock.calls).toEqual([[true]]);
    // Six characters keep the number and the code. Both BSA and AMI ask for the supplement, but a
    // single AMX line is added, right after BSA, which shifts the later numbers by one.
    expect(ranked(invoice).map((line) => line.slice(0, 6))).toEqual(["1: BSA", "2: AMX", "3: IFI", "4: AMI", "5: IFA"]);

    rules.removeCovidSupplements();
    // Taking the AMX line out is followed by a renumbering before the comparison, since the
    // strings in `plain` include the line numbers.
    rules.renumberAllInvoiceItems();
    expect(ranked(invoice)).toEqual(plain);
    expect(invoice.InvoiceItems.some((line) => line.EhpadSupplementCoefficient)).toBe(false);
  });

  it("don't fail an invoicing without acts", () => {
    const done = vi.fn();
    openNgapPractice().rulesOver().applyCovidSupplement(AllowancePriceLocation.Metropolitan, done);
    expect(done.mock.calls).toEqual([[true]]);
  });
});

describe("consistency", () => {
  /** On each of two days an act with a forced ratio stands beside an automatic one. */
  async function mixedRatios() {
    const practice = openNgapPractice();
    const invoice = await practice.bill({ "08:00": ["PLU", "IM"] }, { days: 2 });
    // Only IM is forced, so PLU keeps its automatic ratio and both days have the same mixture to
    // ask about.
    for (const line of invoice.InvoiceItems.filter(({ ngapName }) => ngapName === "IM")) {
      Object.assign(line, { Ratio: Ratio.Full, automaticRatio: false });
    }
    return { ...practice, rules: practice.rulesOver(invoice), done: vi.fn() };
  }

  it.each([
    [goOn, [true, true]],
    ["Arrêter pour corriger la prescription", [false, false]],
  ])("asks once about mixed ratios: %s", async (button, outcome) => {
    const { rules, done, host, alerts } = await mixedRatios();
    rules.validateAllNgapConsistency(done);
    expect(done).not.toHaveBeenCalled();
    host.press(button);
    // One alert for two mixed days: going on also answers for the second, and stopping ends the
    // check at the first.
    expect([done.mock.calls, alerts().length]).toEqual([[outcome], 1]);
  });

  it("only hands the question over without a callback", async () => {
    const { rules, alerts } = await mixedRatios();
    expect([rules.validateAllNgapConsistency()?.title, alerts()]).toEqual(["Risque de facturation incorrecte", []]);
  });

  it("reports what a later session throws after the answer, and still calls back", async () => {
    const { rules, done, host, alert } = await mixedRatios();
    // The sessions are built once and kept, so the spy sits on the very object that the check will
    // reach after the first day's answer.
    vi.spyOn(last(rules.getCareSessions()), "validateNgapConsistency").mockImplementation(() => {
      throw new Error("Aucun NgapRule");
    });
    rules.validateAllNgapConsistency(done);
    host.press(goOn);
    expect(alert().message).toContain("Aucun NgapRule");
    host.press(first(alert().buttonsText));
    // The callback waits for the error message to be closed. Its second argument tells a failure,
    // `false, true`, from a user's stop, `false, false`.
    expect(done.mock.calls).toEqual([[false, true]]);
  });
});

describe("over-invoicing", () => {
  /** The package that is added in the evening includes an act that is invoiced already. */
  async function overInvoiced() {
    const practice = openNgapPractice();
    const stored = asStored(await practice.bill({ "08:00": ["AMI 2"], "18:00": ["AMI 2"] }));
    const added = await practice.bill({ "18:00": ["NUR1"], "19:30": ["PLU"] });
    const rules = practice.rulesOver(stored, added);
    rank(rules);
    const done = vi.fn();
    // Deferred, so that a test can change the configuration between the ranking and the check.
    const validate = () => rules.validateAllOverInvoicings(new NgapOverInvoicingPreviousResponses(), done);
    return { ...practice, rules, added, done, validate };
  }

  it("checks a session again after its answer, then drops what is left without new acts", async () => {
    const { rules, added, done, validate, host } = await overInvoiced();
    validate();
    host.press("Ne pas facturer les actes ajoutés");
    // Once NUR1 is dropped, the sessions at 08:00 and 18:00 hold stored acts alone and go too.
    // Only PLU is left to invoice.
    expect([done.mock.calls, sessionsOf(rules)]).toEqual([[[true]], ["19h PLU"]]);
    expect(added.InvoiceItems.map((line) => line.LineNumber)).toEqual([1, 2]);
  });

  it("ends where the user stops", async () => {
    const { rules, done, validate, host } = await overInvoiced();
    validate();
    host.press("Arrêter");
    expect([done.mock.calls, rules.getCareSessions().length]).toEqual([[[false]], 3]);
  });

  it("is skipped in the certification tests, as is the merging", async () => {
    const { rules, done, validate, alerts, config } = await overInvoiced();
    config.cndaMode = eCndaMode.Enabled;
    validate();
    // Here the callback gets two flags, merged and stopped. Both are false when the step is
    // skipped.
    rules.validateDurationBetweenCareSessions(new BillingContext(), [], done);
    expect([done.mock.calls, alerts()]).toEqual([[[true], [false, false]], []]);
  });
});

it.each([
  ["Regrouper les actes à 08:00", [true, false], 3],
  ["Arrêter", [false, true], 4],
])("a merging that is answered %s reports %j and leaves %i sessions", async (button, outcome, count) => {
  const { prescribe, invoice, rulesOver, host } = openNgapPractice();
  // Two passages on each of two days make four sessions, an hour apart within the day. A stop
  // leaves all four.
  const built = await invoice(await prescribe({ "08:00": ["IM"], "09:00": ["PSG"] }, { days: 2 }));
  const rules = rulesOver(built.invoice);
  const done = vi.fn();
  rules.validateDurationBetweenCareSessions(built.billingContext, [], done);
  host.press(button);
  // The answer is applied to the second day at once, and to its own at the next pass.
  expect([done.mock.calls, rules.getCareSessions().length]).toEqual([[outcome], count]);
});
