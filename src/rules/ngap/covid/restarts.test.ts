/*
 * Runs the phase with its questions answered, to see that supplement lines follow what the answers
 * do to their packages. Both tests build an invoice, start the phase, press a button, then read
 * how the run ended and which lines are paid; a line with a total of zero is left out.
 */
import { expect, it } from "vitest";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { openInvoicedPractice } from "../overInvoicing/earlierInvoicing.fixture.js";

const inNursingHome = { treatment: { EhpadSupplement: true } };
const success = [{ step: "Finish", result: "Success" }];

/** The acts that are paid, without the travel: "08:00 AMI 6.7". */
const paidActs = ({ InvoiceItems }: Invoice): string[] =>
  InvoiceItems.filter((line) => line.TotalAmount > 0 && !line.AllowanceCode.startsWith("IF")).map(
    (line) => `${formatDate(line.RdvDate, "HH:mm")} ${line.AllowanceCode} ${line.InvoiceCoefficient}`,
  );

// Each separate passage earns its own: 4 + 2.7 at 12:00 and 2 + 2.7 at 13:00. Grouped at 12:00
// they share one, and the AMI 2 falls to half, 1.
it.each([
  ["Continuer, je vérifierai avant d'enregistrer la facture", ["12:00 AMI 6.7", "13:00 AMI 4.7"]],
  ["Regrouper les actes à 12:00", ["12:00 AMI 6.7", "12:00 AMI 1"]],
])("the day's second package leaves its supplement, when other passages are answered %s", async (button, atNoon) => {
  const { build, runPhase, press, patient } = openInvoicedPractice();
  const visits = { "08:00": ["BSA"], "12:00": ["AMI 4"], "13:00": ["AMI 2"], "18:00": ["BSA"] };
  const built = await build(visits, { ...inNursingHome, patient: patient({ Birthday: "01/01/1930" }) });
  const run = await runPhase(built);
  await press(button);
  expect(run.endings).toEqual(success);
  // The 18:00 BSA is absent because it isn't paid, while its AMX line is.
  expect(paidActs(built.invoice)).toEqual(["08:00 BSA 1", "08:00 AMX 2.7", ...atNoon, "18:00 AMX 2.7"]);
});

it.each([
  ["Ne pas facturer les actes ajoutés", []],
  ["Rendre gratuit les actes ajoutés", []],
  ["Facturer les actes ajoutés à mes risques", ["08:00 BSA 1", "08:00 AMX 2.7"]],
])("the supplement of a package that includes an invoiced act follows the answer %s", async (button, expected) => {
  const { build, store, runBeside, press, patient } = openInvoicedPractice();
  const old = patient({ Birthday: "01/01/1930" });
  const stored = await store({ "08:00": ["AMI 4"] }, { patient: old });
  const built = await build({ "08:00": ["BSA"] }, { ...inNursingHome, patient: old });
  const run = await runBeside(built, stored);
  await press(button);
  // A package that the answer leaves unpaid keeps no AMX line here, unlike the day's second
  // package above.
  expect([run.endings, paidActs(built.invoice)]).toEqual([success, expected]);
});
