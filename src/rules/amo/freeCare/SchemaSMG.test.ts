/*
 * Runs the finalisation of free care on small priced invoices and checks the resulting lines, the
 * messages and the effect of each button. A new practice, context and schema are made before each
 * test, because the schema keeps the user's answers between runs. Within a test the same schema is
 * run again on purpose, to show that an answer is remembered or that a second run changes nothing
 * more. The outcome of a run is read after the button is pressed, since a run with an open
 * question is still waiting.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { RiskType } from "../../../codes/amo/RiskType.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import { row } from "../../../records/acts/acts.fixture.js";
import { AllowanceSmg } from "../../../records/acts/allowances/AllowanceSmg.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aLine, anInvoice, march, priced } from "../../../records/invoices/invoices.fixture.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { newPractice, type Practice } from "../../../records/settings/settings.fixture.js";
import { SchemaSP1 } from "../amounts/SchemaSP1.js";
import { aBillingContext, ngapContextOf, run } from "../rates/pricing.fixture.js";
import { SchemaSMG } from "./SchemaSMG.js";

let practice: Practice;
let context: BillingContext;
let schema: SchemaSMG;
beforeEach(() => {
  practice = newPractice();
  context = aBillingContext();
  schema = new SchemaSMG(context);
});

/** Lines of 12.60 at 100 %, unless they say otherwise. */
function freeCare(SmgAmount: number, lines: Partial<InvoiceItem>[], values: Partial<Invoice> = {}): Invoice {
  // The spread comes last, so a test can replace the line number or the rate as well as add
  // fields.
  const items = lines.map((line, i) => aLine({ LineNumber: i + 1, AmoRate: 100, ...line }));
  for (const item of items) item.setQualifierCode(item.QualifierCode);
  return priced(anInvoice(items, { RiskType: RiskType.FreeCare, SmgAmount, ...values }));
}

/** Code, qualifier, fees and AMO part; ">1" marks a line that goes with line 1. */
const linesOf = (invoice: Invoice) =>
  invoice.InvoiceItems.map(
    ({ AllowanceCode, MainLineNumber, QualifierCode, TotalAmount, TotalAmo }) =>
      `${AllowanceCode}${MainLineNumber ? `>${MainLineNumber}` : ""} ${QualifierCode || "-"} ${TotalAmount} ${TotalAmo}`,
  );

/**
 * The 5 comes on top of the 12.60 of the line: 17.60 in fees, with 12.60 still the AMO part.
 */
const excess = { QualifierCode: "E", ExceedingAmount: 5 };
const notReimbursed = { QualifierCode: "N" };

it("leaves alone what isn't free care under an agreed amount", () => {
  // One case per reason to be skipped: no agreed amount, another risk, and a line that already has
  // the code SGS.
  const others = [
    freeCare(0, [{}]),
    freeCare(1, [{}], { RiskType: RiskType.Disease }),
    freeCare(1, [{ AllowanceCode: "SGS" }]),
  ];
  const treated = freeCare(20, [excess]);
  const { result, invoices } = run(schema, ...others, treated);
  expect([result, ...invoices.flatMap(linesOf)]).toEqual([
    "Success",
    "AMI - 12.6 12.6",
    "AMI - 12.6 12.6",
    "SGS - 12.6 12.6",
    "AMI E 17.6 12.6",
  ]);
  // The final amount is the lower of 20 agreed and 17.60 in fees. The excess is cleared from its
  // own field, yet the line's total stays at 17.60.
  expect(treated).toMatchObject({ smgAmountFinal: 17.6, InvoiceItems: [{ ExceedingAmount: 0 }] });
});

describe("the agreed amount", () => {
  it("may be used up to the cent, and is never passed by the AMO part", () => {
    const acts = (count: number) =>
      Array.from({ length: count }, (_, i) => ({ OriginalCoefficient: 2, RdvDate: march(i + 1) }));
    // Each act costs 6.30, so three make exactly 18.90, and an equal amount passes.
    expect(run(schema, freeCare(18.9, acts(3))).result).toBe("Success");

    const outcome = run(schema, freeCare(18.9, acts(4)));
    practice.host.press("Arrêter");
    // In cents, 1890 less three times 630 leaves 0, and the fourth act brings it to -630. The
    // message must therefore name act 4, where a remainder in euros could already name act 3.
    expect(outcome.failure?.message).toBe(
      "Le montant total de la part AMO est supérieur au montant accordé par la prise en charge pour les Soins Médicaux Gratuits (SMG) : \n\n" +
        "- Total Part AMO : 25.20 €\n- Prise en charge SMG : 18.90 €\n- <strong>Montant du dépassement : 6.30 €</strong>\n\n" +
        "Le dépassement survient à partir de l'acte n° 4 <strong>AMI 2</strong> exécuté le 04/03/2024 à 08:30.\n" +
        "<strong>Réduisez le nombre d'actes facturés</strong>.",
    );
    expect(outcome).toMatchObject({ result: "Stopped", failure: { needPrescriptionEdition: true } });
  });

  it.each([
    ["Oui", "Success", "Success", 15],
    ["Non", "Stopped", "Stopped", 0],
    ["Annuler", "Cancelled", "waiting", 0],
  ])("that the fees pass takes an answer: %s", (button, result, nextResult, smgAmountFinal) => {
    // The AMO part of 12.60 fits in 15, but the fees of 17.60 pass it by 2.60, so the question is
    // about the fees alone. A single press settles both invoices.
    const outcome = run(schema, freeCare(15, [excess]), freeCare(15, [excess]));
    // The last line of the message starts with a line feed of its own, which gives two breaks in a
    // row. The s flag lets the dots match across lines.
    expect(practice.alert().message).toMatch(
      /honoraires : 17\.60 €.* 2\.60 €.*08:30\.<br \/><br \/><strong>Ce dépassement sera à/s,
    );
    practice.host.press(button);
    expect(outcome).toMatchObject({ result, invoices: [{ smgAmountFinal }, { smgAmountFinal }] });
    // A new invoice on the same schema shows what was kept: Yes passes and No stops without asking
    // again, while after Cancel the run waits on the question once more.
    expect(run(schema, freeCare(15, [excess])).result).toBe(nextResult);
  });
});

describe("the supplements", () => {
  it("close the day of the last act of each kind, and come off the fees", () => {
    const evening = new Date(2024, 2, 11, 18, 30);
    const lines = [excess, { ...notReimbursed, RdvDate: evening }, { ...notReimbursed, RdvDate: march(12) }];
    const invoice = freeCare(100, lines, { sdSmgAmount: 7 });
    const before = linesOf(invoice);
    // The second round must give the same lines as the first, which holds only if the supplements
    // of the earlier run are taken back before new ones are added.
    for (const _run of [1, 2]) {
      expect(run(schema, invoice).result).toBe("Success");
      expect(linesOf(invoice)).toEqual(["AMI E 12.6 12.6", "AMI N 10.6 0", "DAP>1 L 7 7", "AMI N 12.6 0", "SGA N 0 0"]);
    }
    expect(invoice.InvoiceItems[2]).toMatchObject({
      LineNumber: 3,
      RdvDate: evening,
      AmoRate: 100,
      ExemptionCode: "0",
    });
    // Adding supplements leaves the fees at 17.60 + 12.60 + 12.60 = 42.80, while the AMO part
    // grows from 12.60 to 19.60.
    expect(invoice).toMatchObject({ TotalAmount: 42.8, TotalAmo: 19.6 });

    // Pricing the invoice again must remove the supplements and give the acts back their first
    // amounts, the excess included.
    for (const line of invoice.InvoiceItems) line.updateReimbursableBasis(invoice, false);
    run(new SchemaSP1(ngapContextOf(context), context), invoice);
    expect(linesOf(invoice)).toEqual(before);
  });

  it.each([
    [true, true, "", 2],
    [true, false, "Z", 2],
    [false, false, "Z", 1],
  ])("follow table 30: subject %s, published %s", (IsSubjectToSmgExtraAmount, IsCdcSv, forcing, count) => {
    context.allowanceSmgs = [row(AllowanceSmg, "AMI", { IsSubjectToSmgExtraAmount, IsCdcSv })];
    const invoice = freeCare(100, [{}]);
    run(schema, invoice);
    // The count tells how many of the two expected lines remain: a code not subject to the
    // supplement keeps only its act, though it still gets the forcing code.
    expect([invoice.AmoForcingCode, linesOf(invoice)]).toEqual([
      forcing,
      ["AMI L 12.6 12.6", "DAP>1 L 0 0"].slice(0, count),
    ]);
  });

  it("need an act: a lone travel allowance that isn't reimbursed gets none", () => {
    const invoice = freeCare(100, [{}, { AllowanceCode: "IFA", MainLineNumber: 1, ...notReimbursed }], {
      sdSmgAmount: 1,
    });
    // The travel allowance is the only line with qualifier N, and no SGA line follows it. The DAP
    // line is due to the reimbursed act.
    expect(run(schema, invoice).result).toBe("Success");
    expect(linesOf(invoice)).toEqual(["AMI L 12.6 12.6", "IFA>1 N 2.15 0", "DAP>1 L 1 1"]);
  });

  it.each([
    ["Forcer cette règle", "Success", ["AMI", "AMI", "DAP", "SGA C"]],
    ["Arrêter", "Stopped", ["AMI", "AMI"]],
  ])("that a control refuses are asked about once: %s", (button, result, expected) => {
    // Without its SGA rows the table refuses that supplement, which the second line of each
    // invoice brings in. Two invoices then share one alert.
    context.allowanceBeneficiaries = context.allowanceBeneficiaries.filter((row) => row.AllowanceCode !== "SGA");
    const outcome = run(schema, ...[1, 2].map(() => freeCare(100, [{}, notReimbursed], { sdSmgAmount: 1 })));
    expect(practice.alert().message).toContain("la prestation <strong>SGA</strong>");
    practice.host.press(button);
    expect([outcome.result, practice.alerts().length]).toEqual([result, 1]);
    for (const { InvoiceItems, _ngapEngineExcludedInvoiceItems } of outcome.invoices) {
      // Forcing keeps the supplement and marks it with C. Stopping leaves only the acts, so the
      // DAP line that wasn't refused goes as well.
      expect(InvoiceItems.map((line) => `${line.AllowanceCode} ${line.AmoForcingCode}`.trim())).toEqual(expected);
      expect(_ngapEngineExcludedInvoiceItems).toBeUndefined();
    }
  });
});
