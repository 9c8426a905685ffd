/*
 * Plays answers of the STS into invoices and checks what they leave there. An answer is made from
 * the invoice's own outgoing groups, so that its line numbers match, and then goes through the
 * doubled host, where the transfer of the groups comes before the update of the amounts. The tests
 * of transfer, lookup and preparation skip the host and build the groups straight from plain
 * objects. The last test checks that groups stored for a later formatting regain their class.
 */
import { describe, expect, test } from "vitest";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { SsvInvoiceFormatMode } from "../../../codes/invoices/SsvInvoiceFormatMode.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { engine } from "../../../shared.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { cardSupport, rightsOfYear } from "../../amc/amcSupports.fixture.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { aLine, anInvoice, march, priced } from "../../invoices/invoices.fixture.js";
import { STSAssistanceContent } from "./STSAssistanceContent.js";
import { SVDegradedDesynchoData } from "./SVDegradedDesynchoData.js";

type Json = Record<string, unknown>;

/** An AMI 4 of 12.60, of which the AMO pays 7.56, and a mutual in third paying. */
function toPrice(lines = [aLine()]) {
  const AmcSupport = cardSupport({ mutnum: "12345678", ...rightsOfYear(2024) });
  return priced(anInvoice(lines, { AmcSupport, AmcFlowType: AmcFlowType.InFse, AmcPayingThird: true }));
}

/** The invoice's groups with 5.04 on its first line and as its total. */
function answer(invoice: Invoice, line: Json = {}, changes: Json = {}): Json {
  const groups = asSent(invoice.toStsGroups());
  // Amounts are in cents: 12.60 - 7.56 = 5.04 gives 0000504, on seven digits. The line's amount is
  // taken only if P01 of its G3790 is filled, so without these tops the line would stay unpriced.
  // The caller's fields come last and can replace both.
  Object.assign(groups.G16X0[0], { P15: "0000504", G3790: { P01: "16" } }, line);
  // The totals have eight digits, one more than a line's amount, and are read without regard to
  // the tops.
  Object.assign(groups.G1910, { P05: "00000504", P06: "00000504", G3790: { P01: "6" } });
  return { ...groups, G1450: { P01: "M", P02: "0740" }, G3720: null, G3750: null, G3760: null, ...changes };
}

/**
 * The host must be doubled before the call, since the message is looked up among those that the
 * double has recorded.
 */
function price(invoice: Invoice, Data: Json): void {
  const host = HostDouble.install();
  const client = engine.SanteApiManagerFactory.getSanteApiManagerInstance();
  client.STS_Tarification(invoice.getStsCallReason(null), invoice.toStsGroups(), ({ Data: buffer }) => {
    // The transfer has to come first: the update works from invoice.stsBuffer and the groups of
    // the lines, which the transfer sets.
    buffer?.transferStsOutputToInvoice(invoice);
    buffer?.updateInvoiceWithStsPricing(invoice);
  });
  // Replying runs the callback, so the invoice is already updated when this function returns.
  host.sent.find(({ name }) => name === "SV-Api")?.reply({ Result: 0, ApiResult: 0, Data });
}

/**
 * Gives plain objects the methods of the class, which the tests below call directly.
 */
const buffer = (groups: Json) => buildWithProperties(groups, STSAssistanceContent);

describe("an answer of the STS", () => {
  test("prices the line and the invoice, and is then formatted without cards and tops", () => {
    const line = aLine();
    const invoice = toPrice([line]);
    price(invoice, answer(invoice));
    // The patient owes nothing because the two insurers cover the whole price: 7.56 + 5.04 =
    // 12.60.
    expect(line).toMatchObject({ TotalAmc: 5.04, TotalPatientToPay: 0 });
    expect(invoice).toMatchObject({ TotalAmc: 5.04, TotalAmcMax: 5.04, amcFormula: null, StsVersion: "0740" });
    expect(invoice.isStsPricingExecuted()).toBe(true);

    const groups = invoice.toFsvGroups();
    // The cards' numbers lie below 1110, where the groups that the formatting accepts begin; 3700
    // lies within the range.
    expect(["G1", "G2", "G101", "G3700", "G3720"].filter((name) => name in groups)).toEqual(["G3700"]);
    // 3790 is above the upper bound of 3770. The removal goes down into nested groups, so the tops
    // vanish from the lines and from the totals alike.
    expect([groups.G16X0?.[0]?.G3790, Reflect.get(groups.G1910 ?? {}, "G3790")]).toEqual([undefined, undefined]);
    expect(asSent(groups).G16X0[0].P15).toBe("0000504");
  });

  test("that writes null for the complements of a line gives it no formula and keeps its forcing", () => {
    const line = aLine({ TotalAmcForcing: true, AmcForcingCode: "1" });
    const invoice = toPrice([line]);
    // Without a G2010 there is no forcing code to read, which differs from a code that says there
    // is none: the line's forcing is then left untouched.
    price(invoice, answer(invoice, { G2000: null, G2010: null, G3710: null, G3715: null, G3750: null, G3760: null }));
    expect(line).toMatchObject({ TotalAmc: 5.04, amcFormula: null, stsDiag: null, TotalAmcForcing: true });
    expect(Object.keys(asSent(invoice.toFsvGroups()).G16X0[0]).filter((name) => name.startsWith("G"))).toEqual([
      "G1820",
      "G2020",
    ]);
  });

  test("with a blocking diagnosis on the line gives it no amount, and is to be asked again", () => {
    const line = aLine();
    const invoice = toPrice([line]);
    price(invoice, answer(invoice, { G3750: [{ P01: "3U0413", P02: "Refus", P03: "1" }] }));
    // In 3U0413 the first digit is the level and the last four are the error, 413. Level 3 blocks,
    // so the 5.04 that stands beside the refusal isn't taken.
    expect([line.TotalAmc, line.stsDiag?.getLevelStsErrorCode()]).toEqual([0, 413]);
    // The invoice has no diagnosis of its own here; the highest one among its lines decides that
    // the pricing isn't done.
    expect([invoice.isStsPricingExecuted(), invoice.getStsCallReason(null)]).toEqual([false, "E"]);
  });

  test("for another line changes nothing", () => {
    const invoice = toPrice([aLine(), aLine({ RdvDate: march(12) })]);
    const groups = asSent(invoice.toStsGroups());
    const G3750 = [{ P01: "3U0413" }];
    for (const G16X0 of [groups.G16X0.slice(1), [{ ...groups.G16X0[0], G3750 }]]) {
      expect(() => buffer({ ...groups, G16X0, G3750 }).transferStsOutputToInvoice(invoice)).toThrow(
        "Les N° de prestations ne correspondent pas",
      );
    }
    // Since the G3750 would have become the invoice's diagnosis, this fails if anything is
    // assigned before all the lines are matched.
    for (const record of [invoice, ...invoice.InvoiceItems]) expect(record.stsBuffer ?? record.stsDiag).toBeUndefined();
  });

  test("that ends the third paying makes the patient pay, also for a line that it didn't price", () => {
    const invoice = toPrice([aLine(), aLine({ RdvDate: march(12), TotalAmc: 2 })]);
    // Only the first line has tops, so the second isn't priced. Neither the scope in G1410 nor the
    // third character of P05, the H, stands for third paying.
    price(invoice, answer(invoice, {}, { G1410: { P01: "2" }, G1321: { P05: "4 H1" } }));
    expect(invoice.AmcPayingThird).toBe(false);
    // A change of third paying recomputes each line, priced or not: 12.60 - 7.56 = 5.04 for both.
    expect(invoice.InvoiceItems.map((line) => line.TotalPatientToPay)).toEqual([5.04, 5.04]);
  });

  test("that blocks the invoice leaves its totals", () => {
    const invoice = toPrice();
    // A blocking diagnosis on the invoice holds for its lines too: their amounts are refused as
    // well as the totals, though the answer carries 5.04 in both.
    price(invoice, answer(invoice, {}, { G3750: [{ P01: "3M0100" }] }));
    expect([invoice.TotalAmc, invoice.InvoiceItems[0]?.TotalAmc, invoice.isStsPricingExecuted()]).toEqual([
      0,
      0,
      false,
    ]);
  });

  test("keeps the texts of a formula that the line had, and brings a forcing", () => {
    const line = aLine();
    const invoice = toPrice([line]);
    // The code must equal the one in the answer, 052, as the texts are carried over only between
    // formulas of the same code, and only where the new one has none.
    line.amcFormula = Object.assign(new engine.AmcFormula(), { Code: "052", Text: "TM", Expression: "%TM" });
    price(invoice, answer(invoice, { G3710: { P02: "052", P03: "00" }, G3715: { P02: "100%" }, G2010: { P02: "F " } }));
    expect(line.amcFormula).toMatchObject({ Text: "TM", Expression: "%TM", valuedExpression: "100%" });
    expect(line).toMatchObject({ AmcForcingCode: "F", TotalAmcForcing: true });
  });

  test("about one line leaves the diagnoses of the others", () => {
    const invoice = toPrice([aLine(), aLine({ RdvDate: march(12) })]);
    const groups = asSent(invoice.toStsGroups());
    const levels = () => invoice.InvoiceItems.map((line) => line.savedStsDiag?.level);
    const G16X0 = groups.G16X0.map((line: Json) => ({ ...line, G3750: [{ P01: "4M0001" }] }));
    buffer({ ...groups, G16X0 }).transferStsOutputToInvoice(invoice);
    buffer(groups).transferStsOutputToInvoice(invoice, invoice.InvoiceItems[1]);
    expect(levels()).toEqual([4, undefined]);
    // Without an asked line, every line counts as asked, so the missing diagnoses clear both.
    buffer(groups).transferStsOutputToInvoice(invoice);
    expect(levels()).toEqual([undefined, undefined]);
  });
});

test("the preparation fills with zeros only what is empty", () => {
  const groups = buffer({
    G16X0: [
      { Id: 1610, P15: "" },
      { Id: 1610, P15: "0000150" },
      { Id: 1630, P10: "" },
    ],
    G1910: { P05: "", P06: "00000150" },
  });
  // The place of a line's amount depends on its Id: P15 for 1610, P10 for 1630.
  groups.prepareForFormaterFacture();
  expect(asSent(groups)).toEqual({
    G16X0: [
      { Id: 1610, P15: "0000000" },
      { Id: 1610, P15: "0000150" },
      { Id: 1630, P10: "0000000" },
    ],
    G1910: { P05: "00000000", P06: "00000150" },
  });
});

test("offered formulas are listed for all, for the invoice, and as far as the lines share them", () => {
  // Each letter becomes the code of one offer. P01 tells whom it is for, and 0 means the invoice.
  const offers = (P01: string, codes: string) => [...codes].map((P02) => ({ P01, P02, P05: "0" }));
  const lines = ["AB", "", "BC"].map((codes) => ({ Id: 1610, G3760: offers("1", codes) }));
  const groups = buffer({ G16X0: lines, G3760: [...offers("0", "X"), ...offers("2", "Y")] });
  const lists = (of: STSAssistanceContent) =>
    [of.getStsAmcFormulas(), of.getInvoiceStsAmcFormulas(), of.getInvoiceItemsCommonStsAmcFormulas()].map(
      (formulas) => formulas?.map(({ Code }) => Code).join("") ?? null,
    );
  // Y is missing from the second list because its P01 is 2. B alone is offered for both AB and BC;
  // the line without offers has no say, or nothing would be common.
  expect(lists(groups)).toEqual(["XYABBC", "X", "B"]);
  expect(lists(buffer({ G16X0: null, G3760: null }))).toEqual([null, null, null]);
});

test("a line's group is looked up with its number, and any other without", () => {
  const groups = buffer({ G16X0: [{ Id: 1620, P01: "0002" }], G1910: { P01: "001" } });
  // The number is compared as an integer, so 0002 matches 2. The Id must match as well, hence the
  // null for 1610.
  expect([groups.getGroup(1620, 2), groups.getGroup(1610, 2)]).toEqual([groups.G16X0?.[0], null]);
  expect(groups.getGroup(1910)).toBe(groups.G1910);
  expect(() => groups.getGroup(1610)).toThrow("doit être spécifié pour un Groupe 1610.");
  expect(() => groups.getGroup(1910, 1)).toThrow("ne doit pas être spécifié pour un Groupe 1910.");
});

test("the card's formulas can be taken out", () => {
  const groups = buffer({ G101: { G104: [{ G111: { P01: "formulas" } }] } });
  expect(groups.isGroup111()).toBe(true);
  groups.removeGroup111();
  // The removal writes null instead of deleting the key, and what is sent then lacks the group.
  expect([groups.isGroup111(), asSent(groups).G101.G104[0].G111]).toEqual([false, undefined]);
});

test("groups that wait for their formatting come back as they were stored", () => {
  const stored = asSent(new SVDegradedDesynchoData(toPrice().toFsvGroups(), SsvInvoiceFormatMode.FseOnly));
  const data = buildWithProperties(stored, SVDegradedDesynchoData);
  // These property names are also the keys of the stored data, so renaming one changes what is
  // stored.
  expect(Object.keys(stored)).toEqual(["STSAssistanceContent", "SsvInvoiceFormatMode"]);
  // This call works only if the mapping has rebuilt the nested groups with their class; plain data
  // would have no such method.
  expect(data.STSAssistanceContent?.getInvoiceNumber()).toBe(57);
  expect(asSent(data)).toEqual(stored);
});
