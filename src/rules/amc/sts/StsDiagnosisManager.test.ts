/*
 * Plays through the questions that follow an STS answer and checks what each reply leaves on the
 * invoice. The first group covers the choice between two amounts, the second the choice of a
 * formula after a blocking diagnosis. Most cases prepare their state with one helper, which prices
 * an invoice and passes it to the manager; the last runs the whole phase, so that it can also see
 * the repeated pricing.
 */
import { describe, expect, it } from "vitest";
import { PhaseAmcAction } from "../../../codes/amcPhase/PhaseAmcAction.js";
import { StsCallManagerMode } from "../../../codes/amcPhase/StsCallManagerMode.js";
import { aVisit } from "../../../records/invoices/invoices.fixture.js";
import {
  type AmcPhasePractice,
  actOf,
  diagnoses,
  formulaCodes,
  offers,
  openAmcPhase,
} from "../phase/amcPhase.fixture.js";
import { StsCallManager } from "./StsCallManager.js";
import { StsDiagnosisManager } from "./StsDiagnosisManager.js";

/**
 * The manager starts inside the pricing callback, so the diagnoses are already on the invoice when
 * it reads them. The pricing's own success flag is ignored, because a blocking diagnosis makes it
 * false and is just what has to be managed.
 */
function manage(answer: Parameters<AmcPhasePractice["answerSts"]>[0]) {
  const p = openAmcPhase();
  const invoice = p.decided();
  const manager = new StsDiagnosisManager(p.context, StsCallManagerMode.Invoicing);
  new StsCallManager(StsCallManagerMode.Invoicing).callStsPricing(invoice, () =>
    manager.manageInvoiceAndInvoiceItemsDiagnosis(invoice, p.done),
  );
  p.answerSts(answer);
  return { p, invoice, act: actOf(invoice) };
}

describe("two amounts", () => {
  const differing = (codes: string[], message?: string) =>
    manage({
      amounts: [3, 1.1],
      lines: [{ G3710: { P01: "001", P02: "052", P03: "0" }, ...diagnoses(1, codes, message) }],
    });

  // The same button has opposite effects: 1U0305 and 2U0404 offer the computed amount, while
  // 2U0506 offers to keep the typed one. The last column therefore flips for 2U0506.
  it.each([
    ["1U0305", "Oui", true],
    ["1U0305", "Non", false],
    ["2U0404", "Oui", true],
    ["2U0404", "Non", false],
    ["2U0506", "Oui", false],
    ["2U0506", "Non", true],
  ])("%s, %s: the STS compute it = %s", (code, answer, isComputed) => {
    // The code is given twice behind one that asks nothing. A single question settles both copies,
    // and only the group of 2U0109 is left.
    const { p, invoice, act } = differing(["2U0109", code, code]);
    p.press(answer);
    // Leaving the amount to the STS resets it to 0 and puts on formula 052 from the answer;
    // keeping it leaves 3 and no formula.
    expect([act.TotalAmc, act.amcFormula?.Code]).toEqual(isComputed ? [0, "052"] : [3, undefined]);
    // Choosing the computed amount changes the act, so the marker is cleared and the invoice has
    // to be priced again. Keeping the typed one leaves the pricing valid.
    expect(invoice.isStsPricingExecuted()).toBe(!isComputed);
    expect([p.alerts().length, act.stsDiag?.groups3750.length, p.done.mock.calls]).toEqual([1, 1, [[true]]]);
  });

  it.each([
    [
      "1U0305",
      "Gardé",
      "Gardé\n\nDésirez-vous plutôt appliquer le montant qui sera calculé par le STS au lieu du montant saisi de 3.00 € ?",
    ],
    [
      "2U0404",
      "Calculé : 12,50",
      "supérieure à celle qui a été saisie.\n\n- montant calculé : 12.50\n- montant saisi : 3.00",
    ],
    [
      "2U0404",
      "Calculé : 3,00",
      "Acte n° 1 de la facture n° 57 : AMI 4\n\nLe service de tarification spécifique (STS) a calculé une part complémentaire inférieure",
    ],
    ["2U0506", "A : 5 %l : B", "A : 5 %l : B\n\nDésirez-vous appliquer le montant saisi ?"],
  ])("%s with the text %j", (code, message, expected) => {
    const { p, act } = differing([code], message);
    expect(p.alert().message).toContain(expected);
    // Cancelling settles nothing: the typed 3 and the diagnosis both remain, and the run reports
    // false.
    p.press("Annuler");
    expect([p.done.mock.calls, act.TotalAmc, act.stsDiag?.groups3750.length]).toEqual([[[false]], 3, 1]);
  });
});

describe("a blocking diagnosis", () => {
  // Line number 0 stands for the invoice itself, as in the first case below.
  const blocked = (lineNumber: number, ...codes: string[]) => ({
    ...diagnoses(lineNumber, ["4U0526"]),
    ...offers(lineNumber, ...codes),
  });
  // Keeps only the end of the question, which names its scope: all acts or just this one.
  const question = (p: AmcPhasePractice) => p.alert().message.split("formule de calcul pour ").at(-1);

  it("on the invoice takes one formula for all acts", () => {
    const { p, invoice } = manage({ invoice: blocked(0, "010", "020") });
    expect([p.alert().title, question(p)]).toEqual(["Facture n° 57", "tous les actes de la facture ?"]);
    p.press("Oui");
    p.chooseFormula("020");
    // The chosen formula reaches both acts, and the invoice's blocking diagnosis is gone with it.
    expect([formulaCodes(invoice), invoice.stsDiag, p.done.mock.calls]).toEqual([["020", "020"], null, [[true]]]);
  });

  it("on one act is put after its amount, and has the STS asked where they offered nothing", () => {
    // Only act 1 is blocked, so no formula for all acts is proposed. The answer holds no offer
    // either, which is why accepting leads to a second STS call, limited to act 1; act 2 ends
    // without a formula.
    const { p, invoice } = manage({ lines: [diagnoses(1, ["1U0305", "3U0413"])] });
    p.press("Non");
    expect(question(p)).toBe("cet acte ?");
    p.press("Oui");
    p.answerSts({ lines: [offers(1, "010")] });
    p.chooseFormula("010");
    expect(p.stsCalls()[1]).toMatchObject({ action: "STS_Assistance", reason: "E", scope: 1 });
    expect([formulaCodes(invoice), p.done.mock.calls]).toEqual([["010", null], [[true]]]);
  });

  it("on every act is put for all first, and stops the run if both are declined", () => {
    const { p } = manage({ lines: [blocked(1, "010"), blocked(2, "010")] });
    // Two refusals end the run at act 1: declining for all leads to the question for that act, and
    // declining that reports false. Act 2 is never asked about.
    const questions = [1, 2].map(() => {
      const asked = question(p);
      p.press("Non");
      return asked;
    });
    expect([questions, p.done.mock.calls]).toEqual([["tous les actes de la facture ?", "cet acte ?"], [[false]]]);
  });

  it("on acts that share no formula has one chosen for each", () => {
    // One Yes covers both acts although 010 and 020 have nothing in common. The list then opens
    // once per act, and act 2 gets no question of its own.
    const { p, invoice } = manage({ lines: [blocked(1, "010"), blocked(2, "020")] });
    p.press("Oui");
    p.chooseFormula("010");
    p.chooseFormula("020");
    expect([formulaCodes(invoice), p.alerts().length, p.done.mock.calls]).toEqual([["010", "020"], 1, [[true]]]);
  });

  // Act 1 takes 010, which act 2 also accepts and act 3 does not. Yes copies it to act 2, No has
  // act 2 choose for itself, and either way act 3 still needs 030. Cancelling keeps the 010 of act
  // 1 and leaves the others empty.
  it.each([
    ["Oui", ["010", "010", "030"], true],
    ["Non", ["010", "020", "030"], true],
    ["Annuler", ["010", null, null], false],
  ])("offers an act's formula to the others that take it: %s", (answer, expected, success) => {
    const p = openAmcPhase();
    const invoice = p.decided(undefined, { InvoiceItems: aVisit() });
    p.act(PhaseAmcAction.CalculateInvoiceAmcAmount, invoice);
    p.answerSts({ lines: [blocked(1, "010"), blocked(2, "010", "020"), blocked(3, "030")] });
    p.press("Oui");
    p.chooseFormula("010");
    p.press(answer);
    if (answer === "Non") p.chooseFormula("020");
    if (success) p.chooseFormula("030");
    // After a success the invoice goes to the STS again.
    expect([formulaCodes(invoice), p.stsCalls().length]).toEqual([expected, success ? 2 : 1]);
  });
});
