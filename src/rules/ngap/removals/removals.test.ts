/*
 * Checks the removal rules on small passages put together with the session fixture. A test bills
 * new invoices or stores invoiced ones, attaches further lines, then either calls one removal
 * method on the session or settles the invoices as a whole. Most expectations are short texts read
 * back from the invoices, such as "MCI of PLU", because a removal has to change the invoice and
 * not just the session's list.
 */
import { describe, expect, it } from "vitest";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { first } from "../../../foundation/lists/elements.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import {
  type Act,
  atNight,
  attach,
  extras,
  forced,
  lineOf,
  onHoliday,
  openPassage,
  paid,
} from "../sessions/session.fixture.js";

const actOf = (session: NgapCareSession, name: string) =>
  first(session.careSessionItems, ({ ngap }) => ngap?.NgapName === name);

/**
 * Gives name and increase code of each line that still carries a night or holiday increase, so a
 * removed increase simply disappears from the result.
 */
const increased = (...invoices: Invoice[]) =>
  invoices
    .flatMap(({ InvoiceItems }) => InvoiceItems.filter((line) => line.IncreaseCode))
    .map((line) => `${line.ngapName} ${line.IncreaseCode}`);

/**
 * New acts come with an IFA of their own, which would only clutter tests about other increases.
 */
const withoutIfa = (invoice: Invoice) => extras(invoice).filter((text) => !text.startsWith("IFA"));

describe("removing an act", () => {
  it("takes along all that hangs on it, and leaves stored acts and other invoices", async () => {
    const { bill, stored, sessionOf } = openPassage();
    const invoice = await bill(["PLU", "IM"]);
    attach(invoice, "MCI", "PLU");
    attach(invoice, "MM", "MCI");
    // PSG is already invoiced: asking for its removal must change nothing, and its IFA stays with
    // it.
    const [earlier, other] = [await stored(["PSG"]), await bill(["ISCI"])];
    const session = sessionOf(invoice, earlier, other);
    // The array is fetched before the removal on purpose. The session edits it in place, so this
    // same reference must afterwards match the lines left in the invoices, in the same order.
    const list = session.careSessionItems;
    session.removeCareSessionItems([actOf(session, "PLU"), actOf(session, "PSG"), ...list.slice(4, 5)]);

    expect([invoice, earlier, other].map(extras)).toEqual([["IFA of IM"], ["IFA of PSG"], ["IFA of ISCI"]]);
    expect(list.map(({ invoiceItem }) => invoiceItem)).toEqual(
      [invoice, earlier, other].flatMap(({ InvoiceItems }) => InvoiceItems),
    );
  });

  it("leaves no loose line in a new invoice, though another one without an Id has an act", async () => {
    const { bill, sessionOf } = openPassage();
    const [invoice, other] = [await bill(["PLU"]), await bill(["IM"])];
    // With both Ids null, only the identity of the invoice objects tells them apart. A comparison
    // by Id would take IM for an act beside the loose IFA and keep it.
    invoice.Id = other.Id = null;
    // Cut off from PLU, the IFA isn't found as its secondary line. It has to go as an orphan, once
    // its invoice holds no act.
    lineOf(invoice, "IFA").MainLineNumber = 0;
    const session = sessionOf(invoice, other);
    const remaining = session.removeCareSessionItemsAmong(session.careSessionItems, [actOf(session, "PLU")]);

    expect(invoice.InvoiceItems).toEqual([]);
    // IM and its IFA remain in the returned list, while the session still has all four: this
    // variant changes the invoices but leaves the list to its caller.
    expect([remaining.length, session.careSessionItems.length]).toEqual([2, 4]);
  });
});

it("a free act gives up its travel but keeps its increases, and its line changes only on demand", async () => {
  const { bill, sessionOf } = openPassage();
  const invoice = await bill([["PLU", { ...forced(Ratio.Half), ExceedingAmount: 5 }]]);
  attach(invoice, "MCI", "PLU");
  const session = sessionOf(invoice);
  // With both flags false the IFA is returned but stays on the invoice, and PLU still shows its
  // forced half, 2 instead of 4.
  const travel = session.makeCareSessionItemFree(actOf(session, "PLU"), false, false);
  expect(travel.map(({ allowanceCode }) => allowanceCode)).toEqual(["IFA"]);
  expect([...paid(invoice), ...extras(invoice)]).toEqual(["PLU 2", "IFA of PLU", "MCI of PLU"]);

  // Now the provisional values reach the line: the full coefficient of 4 with the free qualifier,
  // and the excess of 5 back to 0. The IFA goes, the MCI stays.
  session.makeCareSessionItemFree(actOf(session, "PLU"), true, true);
  expect([...paid(invoice), ...extras(invoice)]).toEqual(["PLU 4 G", "MCI of PLU"]);
  expect(lineOf(invoice, "PLU")).toMatchObject({ Ratio: Ratio.Full, ExceedingAmount: 0 });
});

it("what an act's rule or code forbids is removed", async () => {
  const { bill, sessionOf, addAct, editingContext } = openPassage();
  addAct("DAY", { NightIncreaseForbidden: true, TravelAllowanceForbidden: true });
  // A null compatibility counts as forbidden, which costs NUR1 its holiday increase.
  first(editingContext.allowanceDiverses, (row) => row.AllowanceCode === "AIS").CompatibleWithPublicHoliday = null;
  const invoice = await bill([
    ["DAY", atNight],
    ["NUR1", onHoliday],
    ["IM", atNight],
  ]);
  for (const [code, act] of [
    ["MM", "DAY"],
    ["IK", "DAY"],
    ["MM", "IM"],
  ] as const)
    attach(invoice, code, act);
  // An MCI line can't carry a night increase itself, so it loses the code but stays on the
  // invoice.
  attach(invoice, "MCI", "IM", atNight);
  // This IKM has no main act. A travel allowance without one is treated as forbidden, so it is
  // missing from the expected extras although IM allows travel.
  attach(invoice, "IKM", "IM", { MainLineNumber: 0 });
  sessionOf(invoice).removeForbiddenSecondaryItems();

  expect(increased(invoice)).toEqual(["IM N"]);
  expect(paid(invoice)).toEqual(["DAY 1", "NUR1 3", "IM 1"]);
  expect(extras(invoice)).toEqual(["IFA of NUR1", "IFA of IM", "MM of IM", "MCI of IM"]);
  // Before the ranking the basis can't be worked out again.
  expect(lineOf(invoice, "DAY")).toMatchObject({ IncreasePrice: 0, TotalAmount: 0, ReimbursableBasis: 12.3 });
});

describe("the night or holiday increase", () => {
  // Each row gives the invoiced acts, the new acts and the increases left over. The price decides
  // before the size of the act, so IM at night beats the greater PLU on a holiday. At equal prices
  // an invoiced increase wins. In the last row the dearer new increase comes first, yet the
  // invoiced one stays too, because invoiced lines are never stripped. The coefficient of 0.01
  // shows that an IFI beside a BSx wins by its kind and not by its size.
  it.each<[string, Act[], Act[], string[]]>([
    [
      "stays on the greater act",
      [],
      [
        ["PLU", atNight],
        ["IM", atNight],
      ],
      ["PLU N"],
    ],
    [
      "stays where it is dearer",
      [],
      [
        ["PLU", onHoliday],
        ["IM", atNight],
      ],
      ["IM N"],
    ],
    ["leaves a free act", [], ["PLU", "AMI 2", ["IM", atNight]], []],
    [
      "leaves an AMX for its package",
      [],
      [
        ["NUR1", atNight],
        ["PLU", atNight],
      ],
      ["NUR1 N"],
    ],
    [
      "leaves a BSx for its IFI",
      [],
      [
        ["IFI", { ...atNight, OriginalCoefficient: 0.01 }],
        ["BSA", atNight],
      ],
      ["IFI N"],
    ],
    [
      "stays on the BSx where the trip is invoiced, and the IFI goes",
      ["IM"],
      [
        ["IFI", atNight],
        ["BSA", atNight],
      ],
      ["BSA N"],
    ],
    ["isn't paid again", [["IM", atNight]], [["PLU", atNight]], ["IM N"]],
    ["stays beside a cheaper invoiced one", [["IM", onHoliday]], [["PLU", atNight]], ["IM F", "PLU N"]],
  ])("%s", async (_, earlier, acts, expected) => {
    const { bill, stored, ranked } = openPassage();
    const invoices = [...(earlier.length ? [await stored(earlier)] : []), await bill(acts)];
    // The ranks must be known first: they tell which acts are free, and break ties between equal
    // claims.
    ranked(...invoices).removeDuplicateIncreases();
    expect(increased(...invoices)).toEqual(expected);
  });

  it("gives way to a middle-of-night increase, even an invoiced one, and the line is priced again", async () => {
    const { bill, stored, settled } = openPassage();
    const earlier = await stored(["IM"]);
    attach(earlier, "MM", "IM", { Ratio: Ratio.Full });
    const invoice = await bill([["PLU", atNight]]);
    settled(earlier, invoice);
    // Removing the increase resets the total to 0, which makes the pricing work the line out
    // again: 60% of the basis of 6.3 gives 3.78.
    expect(lineOf(invoice, "PLU")).toMatchObject({ IncreaseCode: "", ReimbursableBasis: 6.3, TotalAmo: 3.78 });
  });
});

describe("increases on lines of their own", () => {
  // Each row gives the acts, the lines attached to them with an optional price, and the extras
  // left besides the IFA. For the MAU the quantities of the acts are added up, so one IM with a
  // quantity of 2 already exceeds the single act allowed, while BSI1 and IFI count for nothing.
  it.each<[string, Act[], [code: string, to: string, price?: number][], string[]]>([
    [
      "an MCI stays on the act that the AMO pays more",
      ["PLU", "IM"],
      [
        ["MCI", "PLU"],
        ["MCI", "IM"],
      ],
      ["MCI of PLU"],
    ],
    [
      "but never on a BSx",
      ["BSC", "PLU"],
      [
        ["MCI", "PLU"],
        ["MCI", "BSC"],
      ],
      ["MCI of PLU"],
    ],
    ["an MAU stays on a single act, DI and IFI aside", ["IM", "BSI1", "IFI"], [["MAU", "IM"]], ["MAU of IM"]],
    ["a quantity of 2 is no single act", [["IM", { OriginalQuantity: 2 }]], [["MAU", "IM"]], []],
    [
      "an MAU gives way to an MCI",
      ["IM"],
      [
        ["MAU", "IM"],
        ["MCI", "IM"],
      ],
      ["MCI of IM"],
    ],
    [
      "the dearer increase for age stays",
      ["IM"],
      [
        ["MIP", "IM", 3.9],
        ["MIE", "IM", 3.15],
      ],
      ["MIP of IM"],
    ],
  ])("%s", async (_, acts, increases, expected) => {
    const { bill, settled } = openPassage();
    const invoice = await bill(acts);
    // All increases cost the same unless a row says otherwise, so a price appears only where it
    // decides.
    for (const [code, to, AllowancePrice = 1] of increases) attach(invoice, code, to, { AllowancePrice });
    settled(invoice);
    expect(withoutIfa(invoice)).toEqual(expected);
  });

  it("an invoiced one stays, and the new one goes", async () => {
    const { bill, stored, settled } = openPassage();
    const [earlier, invoice] = [await stored(["IM"]), await bill(["PLU"])];
    for (const code of ["MAU", "MCI"]) attach(earlier, code, "IM", { Ratio: Ratio.Full });
    // An amount of 5 would favour the new MCI, but being invoiced is compared before any amount.
    // The stored MAU also survives beside the MCI, as only new ones give way.
    attach(invoice, "MCI", "PLU", { TotalAmo: 5 });
    settled(earlier, invoice);
    expect([earlier, invoice].map(withoutIfa)).toEqual([["MAU of IM", "MCI of IM"], []]);
  });
});

it("one extra care stays: the invoiced one, or else the dearest", async () => {
  const { bill, stored, settled, addAct } = openPassage();
  addAct("BIG", { Coefficient: 6, ExtraCare: true });
  addAct("SMALL", { Coefficient: 2, ExtraCare: true });
  const [alone, added] = [await bill(["BIG", "SMALL", "IM"]), await bill(["BIG", "IM"])];
  settled(alone);
  // The stored SMALL wins over the new BIG in spite of its lower coefficient, so the added invoice
  // keeps only IM.
  settled(await stored(["SMALL"]), added);
  // IM is at its full 1 even beside BIG, because extra care competes for no rank.
  expect([alone, added].map(paid)).toEqual([["BIG 6", "IM 1"], ["IM 1"]]);
});

describe("travel", () => {
  it("is paid once, with the greater act and its kilometres", async () => {
    const { bill, settled, patient } = openPassage();
    const invoice = await bill(["PLU", "IM"], { patient: patient({ kilometers: 10 }) });
    settled(invoice);
    expect(extras(invoice)).toEqual(["IFA of PLU", "IK of PLU"]);
  });

  it("stays with the invoice that the AMO pays better", async () => {
    const { bill, settled } = openPassage();
    const [plain, ald] = [await bill(["PLU"]), await bill(["IM"])];
    // Only the travel line is changed. PLU remains the greater act, so the IFA of IM can win only
    // through what the AMO pays for it.
    lineOf(ald, "IFA").TotalAmo = 2.5;
    settled(ald, plain);
    expect([plain, ald].map(extras)).toEqual([[], ["IFA of IM"]]);
  });

  // In each row the number of IK kept is the larger of the passages and the flat allowances: 2
  // passages with 3 allowances keep 3 of the 4. The IKM isn't counted among them and stays.
  it.each([
    [1, 1, 1],
    [2, 1, 2],
    [2, 3, 3],
  ])("%i passages with %i flat allowances keep %i of four IK", async (Counting, OriginalQuantity, count) => {
    const { bill, settled } = openPassage();
    const invoice = await bill([["IM", { Counting }]]);
    lineOf(invoice, "IFA").OriginalQuantity = OriginalQuantity;
    for (const code of ["IK", "IK", "IK", "IK", "IKM"]) attach(invoice, code, "IM");
    settled(invoice);
    expect(withoutIfa(invoice)).toEqual([...Array(count).fill("IK of IM"), "IKM of IM"]);
  });

  it("an IFI ousts an IFA, unless that is invoiced or the IFI is of an advanced practice", async () => {
    const { bill, stored, settled } = openPassage();
    // Returns the flat allowances left in the whole session, invoiced ones included, which is why
    // the stored IFA shows up in the second case.
    const kept = (...invoices: Invoice[]) =>
      settled(...invoices).careSessionItems.flatMap((act) => (act.allowance.isIfx() ? act.allowanceCode : []));
    const advanced = Object.assign(await bill(["IFI"]), { PrescriptionType: ePrescriptionType.IPA });
    expect(kept(await bill(["PLU"]), await bill(["IFI"]))).toEqual(["IFI"]);
    expect(kept(await stored(["PLU"]), await bill(["IFI"]))).toEqual(["IFA"]);
    expect(kept(await bill(["PLU"]), advanced)).toEqual(["IFA"]);
  });

  it("the kilometres don't go with the IFI that is removed, though the insurance pays more of them", async () => {
    const { bill, settled, price, patient } = openPassage();
    const invoice = await bill(["BSB", "BSI1"], { patient: patient({ kilometers: 10 }) });
    const [nightly, other] = invoice.InvoiceItems.filter((line) => line.AllowanceCode === "IFI");
    Object.assign(nightly ?? {}, atNight);
    // Paid at 100, the kilometres of the other IFI would win on the insurance's share alone. They
    // must still go, since their IFI loses to the one with the night increase.
    for (const line of invoice.InvoiceItems) if (line.MainLineNumber === other?.LineNumber) line.AmoRate = 100;
    settled(price(invoice));
    // Both flat allowances read "IFI" in the extras, so the text can't tell which one stayed. The
    // line itself has to be checked.
    expect(invoice.InvoiceItems).toContain(nightly);
    expect(extras(invoice)).toEqual(["IK of IFI"]);
  });

  it("the reduced IFI ousts the full one", async () => {
    const { bill, settled } = openPassage();
    const [full, reduced] = [await bill(["IFI"]), await bill(["IFIMP"])];
    // Compares the names of the acts rather than their allowance codes, to show which of the two
    // IFI remains.
    expect(settled(full, reduced).careSessionItems.map(({ ngap }) => ngap?.NgapName)).toEqual(["IFIMP"]);
  });
});
