/*
 * Checks the engine's static look-ups and its run over the acts of a simulated practice. The
 * favourites come from rules held in a static field that `install` replaces, so the test that
 * changes them puts the former ones back. The run stops at a question, which the test answers with
 * a button before it reads what the callback got.
 */
import { expect, it, onTestFinished, vi } from "vitest";
import { configure } from "../../../test/configure.fixture.js";
import { eNgapEngineMode } from "../../codes/acts/eNgapEngineMode.js";
import { Ratio } from "../../codes/acts/Ratio.js";
import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { first } from "../../foundation/lists/elements.js";
import { openPractice } from "../../simulation/practice/practice.fixture.js";
import { install } from "./install.js";
import { NgapEngine } from "./NgapEngine.js";

it("has the rules of the speciality for which it was last installed", () => {
  const { SpecificRules } = NgapEngine;
  onTestFinished(() => {
    NgapEngine.SpecificRules = SpecificRules;
  });
  const orders = () => ["AMI", "AMK"].map((code) => NgapEngine.getAllowanceCodeFavoriteOrder(code, false));
  // Configuring alone leaves the installed rules in force: AMI keeps place 14 and AMK sorts last,
  // at infinity, until `install` is called.
  configure({ specialityCode: SpecialityCode.MasseurKine });
  expect(orders()).toEqual([14, Number.POSITIVE_INFINITY]);
  install();
  expect(orders()).toEqual([Number.POSITIVE_INFINITY, 4]);
});

it("orders exemptions by importance, not by code", () => {
  expect(["0", "9", "1", "6", "5", "4", "X", null].map(NgapEngine.getExemptionCodeLevel)).toEqual([
    0, 1, 2, 5, 6, 7, -1, -1,
  ]);
});

it.each([
  ["Continuer, je vérifierai avant d'enregistrer la facture", true],
  ["Arrêter pour corriger la prescription", false],
])("ranks the acts only once they are consistent: %s", async (button, success) => {
  const practice = openPractice();
  const prescription = await practice.prescribe({ "08:00": ["AMI 4", "AMI 3"] });
  const { billingContext, invoices, invoice } = await practice.invoice(prescription);
  Object.assign(first(invoice.InvoiceItems), { Ratio: Ratio.Full, automaticRatio: false });
  const second = first(invoice.InvoiceItems, (line) => line.OriginalCoefficient === 3);
  const done = vi.fn();
  new NgapEngine(eNgapEngineMode.InvoiceCalculation).apply(billingContext, invoices, done);
  practice.host.press(button);
  // The coefficient 3 is halved only if the ranking ran. After a stop, `apply` calls back with
  // false and never reaches it.
  expect([done.mock.calls, second.Ratio === Ratio.Half]).toEqual([[[success]], success]);
});
