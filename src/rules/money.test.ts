/*
 * Generates care, invoices it in a simulated practice and checks the money that results. Some
 * tests check amounts within one outcome: whole cents, shares that make up the fees, and groups
 * that sum their lines. The others compare two outcomes, either before and after a rerun, or
 * between care that was changed by an answer or a correction and the same care entered that way
 * from the start. Each test opens one practice for all its runs, and `outcomeOf` or `billOf` turns
 * a context into plain values that can be compared.
 */
import fc from "fast-check";
import { expect, test } from "vitest";
import { QualifierCode } from "../codes/acts/QualifierCode.js";
import { AmoCoverageText } from "../codes/amo/AmoCoverageText.js";
import { CareLocationType } from "../codes/prescriptions/CareLocationType.js";
import { formatDate } from "../foundation/dates/formatDate.js";
import { first } from "../foundation/lists/elements.js";
import { groupBy } from "../foundation/lists/groupBy.js";
import { orderBy, sum } from "../foundation/lists/ordering.js";
import { distinct } from "../foundation/lists/querying.js";
import type { InvoiceContext } from "../invoicing/contexts/invoicingRun/InvoiceContext.js";
import type { Invoice } from "../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../records/invoices/line/InvoiceItem.js";
import { openBothPhases } from "./bothPhases.fixture.js";
import { type Act, type Care, generatedCare } from "./generatedCare.fixture.js";

// The seed is fixed so that a run can be repeated. To hunt for faults, change it and raise the number of runs.
const runs = { seed: 20210315, numRuns: 80 };
/**
 * In milliseconds, for all the runs of one test together.
 */
const timeout = 60_000;

/**
 * These names exist on the invoice and on its lines alike, which lets one loop check both and
 * compare the invoice with the sum of its lines.
 */
const shares = ["TotalAmount", "TotalAmo", "TotalAmc", "TotalPatient", "TotalPatientToPay"] as const;
const invoiceAmounts = [...shares, "TotalAmoMax", "TotalAmcMax"] as const;
const lineAmounts = [...shares, "AllowancePrice", "IncreasePrice", "ReimbursableBasis", "ExceedingAmount"] as const;
const quotation = [
  "LineNumber",
  "MainLineNumber",
  "RdvDate",
  "AllowanceCode",
  "InvoiceQuantity",
  "InvoiceCoefficient",
  "IncreaseCode",
  "QualifierCode",
  "AmoRate",
  "ExemptionCode",
] as const;

/**
 * Rounding removes the error of the product: 0.29 * 100 is slightly below 29 and gives 29. Null
 * becomes NaN rather than 0, so that a missing amount doesn't pass for a whole one.
 */
const cents = (amount: number | null) => Math.round((amount ?? Number.NaN) * 100);

const entriesOf = <T, Name extends keyof T>(record: T, names: readonly Name[]) =>
  names.map((name) => [name, record[name]] as const);

/**
 * Checks the amounts of the invoice and of its lines together. The names go along with the values,
 * so a failure shows which amounts are wrong.
 */
function expectWholeCents(invoice: Invoice): void {
  const ofLines = invoice.InvoiceItems.flatMap((line) => entriesOf(line, lineAmounts));
  const amounts = [...entriesOf(invoice, invoiceAmounts), ...ofLines];
  // An amount must be the very number that its cents give back: 4.5 gives 450 and 4.5 again, but
  // 0.1 + 0.2 gives 30 and then 0.3, which differs. `Object.is` with the absolute value also turns
  // down negative amounts, negative zero and null.
  expect(amounts.filter(([, amount]) => !Object.is(amount, Math.abs(cents(amount)) / 100))).toEqual([]);
}

function expectSharesToMakeUpFees(invoice: Invoice): void {
  const lines = invoice.InvoiceItems;
  for (const { TotalAmount, TotalAmo, TotalAmc, TotalPatient, TotalPatientToPay } of [invoice, ...lines]) {
    // The flags of the invoice hold for its lines too. With fees of 10, of which 6 AMO and 4 AMC,
    // the patient pays 0 if both flags are set, 4 if only the AMO one is, and 10 if neither is.
    const paidDirectly = (invoice.AmoPayingThird ? TotalAmo : 0) + (invoice.AmcPayingThird ? TotalAmc : 0);
    expect(cents(TotalAmo + TotalAmc + TotalPatient), "the three shares").toBe(cents(TotalAmount));
    expect(cents(paidDirectly + TotalPatientToPay), "what the nurse receives").toBe(cents(TotalAmount));
  }
  // Lines are summed in cents, because a sum of decimal euros could miss the invoice's amount by a
  // rounding error.
  for (const name of shares) expect(cents(invoice[name]), name).toBe(sum(lines, (line) => cents(line[name])));
}

/**
 * Recomputes the totals of G1910 from the lines of G16X0, and then holds the same sums against the
 * invoice, so that all three agree.
 */
function expectGroup1910ToSumItsLines(invoice: Invoice): void {
  const { G16X0, G1910 } = invoice.toFsvGroups();
  const lines = G16X0 ?? [];
  const fees = sum(lines, (line) => cents(line.getTotalAmount()));
  const amo = sum(lines, (line) => cents(line.getAmoAmount()));
  const amc = sum(lines, (line) => cents(line.getAmcAmount()));
  const fields = [G1910?.P01, G1910?.P02, G1910?.P03, G1910?.P04, G1910?.P05, G1910?.P06];
  // The order is the number of lines, the fees, the AMO share, what AMO leaves, and the AMC share
  // twice. If G1910 is absent, each field becomes NaN and the comparison fails.
  expect(fields.map(Number)).toEqual([lines.length, fees, amo, fees - amo, amc, amc]);
  expect([fees, amo]).toEqual([cents(invoice.TotalAmount), cents(invoice.TotalAmo)]);
}

/**
 * Copies the named fields into plain objects, so an outcome taken earlier can still be compared
 * after the invoices have been run through the phases again.
 */
const outcomeOf = (context: InvoiceContext) =>
  Array.from(context.getInvoices(), (invoice) => ({
    ...Object.fromEntries(entriesOf(invoice, [...invoiceAmounts, "InvoiceNumber", "ExemptionCode", "AmcFlowType"])),
    lines: invoice.InvoiceItems.map((line) => Object.fromEntries(entriesOf(line, [...quotation, ...lineAmounts]))),
  }));

/** Cases that once failed, as the seed may not meet them. */
const found = (care: Partial<Care>): [Care] => [
  {
    visits: [],
    from: "05/03/2021",
    days: 1,
    location: CareLocationType.Domicile,
    kilometers: 0,
    coverage: AmoCoverageText.NoExemption,
    complementary: "none",
    hasCovid: false,
    isElectronic: true,
    isStsOn: false,
    isThirdPaying: true,
    answer: 0,
    ...care,
  },
];

/**
 * Both acts are entered at 21:00, so `enter` gives each a night increase.
 */
const nightInjections = [{ time: "21:00", acts: [{ name: "ISCI" }, { name: "IM" }] }];

// A run whose care leaves nothing to invoice is discarded by `fc.pre` rather than passed or
// failed.
test("the amounts are whole cents, and add up on each line, each invoice and its groups", { timeout }, async () => {
  const { invoice } = openBothPhases();
  const addsUp = fc.asyncProperty(generatedCare, async (care) => {
    const invoices = (await invoice(care)).getInvoicableItemsInvoices();
    // A package that is entered as free isn't invoiced, and may have been the only act.
    fc.pre(invoices.length > 0);
    for (const each of invoices) {
      expectWholeCents(each);
      expectSharesToMakeUpFees(each);
      // The groups are compared only for electronic care; paper invoices get the other two checks.
      if (care.isElectronic) expectGroup1910ToSumItsLines(each);
    }
  });
  // The patient's share was a negative zero.
  const examples = [found({ visits: [{ time: "08:00", acts: [{ name: "BSB" }] }], complementary: "cmuC" })];
  // The examples are tried before the generated cases.
  await fc.assert(addsUp, { ...runs, examples });
});

// The phases must be stable: a second run on their own result has to give the same numbers,
// quotation and amounts.
test("running the phases again changes nothing", { timeout }, async () => {
  const { invoice, runAgain } = openBothPhases();
  const isStable = fc.asyncProperty(generatedCare, async (care) => {
    const context = await invoice(care);
    // Must be taken before the rerun, which exchanges the invoices of this same context.
    const before = outcomeOf(context);
    await runAgain(context, care);
    expect(outcomeOf(context)).toEqual(before);
    if (care.isElectronic) for (const each of context.getInvoicableItemsInvoices()) expectGroup1910ToSumItsLines(each);
  });
  const examples = [
    // The half act came before the full one, and then took its Covid supplement.
    found({ visits: nightInjections, complementary: "ameB" }),
    found({ visits: nightInjections, complementary: "ameB", hasCovid: true }),
  ];
  await fc.assert(isStable, { ...runs, examples });
});

/**
 * The beginning of the button that declines to regroup. The care that is entered as already
 * regrouped prefers it, or else it might be regrouped once more and no longer serve as the
 * measure.
 */
const keepApart = "Continuer";

/** Each invoicing reserves other numbers. */
const billOf = (context: InvoiceContext) =>
  outcomeOf(context)
    .filter(({ lines }) => lines.length)
    .map((invoice) => ({ ...invoice, InvoiceNumber: 0 }));

/** With those that were taken out. */
const linesOf = (context: InvoiceContext): InvoiceItem[] =>
  [...context.getInvoices()].flatMap((each) => [...each.InvoiceItems, ...(each._ngapEngineExcludedInvoiceItems ?? [])]);

/** The visits as the invoicing has left them; null where they differ from day to day. */
function regroupedVisits(care: Care, lines: readonly InvoiceItem[], enteredTimes: WeakMap<InvoiceItem, string>) {
  // Lines are traced to their visit by the time noted at entry, and their present times are
  // collected. If visits of 08:00 and 09:00 were regrouped at 08:00, both end up with just
  // "08:00". Each act keeps its entered time, on which its night increase depends.
  const moved = care.visits.map(({ time, acts }) => ({
    times: distinct(lines.filter((line) => enteredTimes.get(line) === time).map(timeOf)),
    acts: acts.map((act) => ({ ...act, enteredAt: time })),
  }));
  // A visit that was moved on one day but not on another can't be expressed as one `Care`, which
  // has the same visits every day. The caller discards such a case.
  if (moved.some(({ times }) => times.length > 1)) return null;
  // Visits that now share a time are merged into one, as `prescribeCare` needs distinct times.
  const visits = groupBy(moved, ({ times }) => first(times));
  return orderBy(visits, ({ key }) => key).map(({ key, items }) => ({
    time: key,
    acts: items.flatMap(({ acts }) => acts),
  }));
}

const timeOf = ({ RdvDate }: InvoiceItem) => formatDate(RdvDate, "HH:mm");

const holdsAssessment = (visits: Care["visits"]) => visits.some(({ acts }) => acts.some(({ name }) => name === "BSI1"));

/** Its visits may lie close together. No assessment: the server gives no MAU beside one, but the rules leave it. */
const closeCare = fc
  .tuple(generatedCare, fc.shuffledSubarray(["06:30", "07:30", "08:00", "09:00", "19:00", "20:30"], { minLength: 3 }))
  .filter(([{ visits }]) => visits.length > 1 && !holdsAssessment(visits))
  .map(([care, times]) => {
    // At least three times are drawn and there are at most three visits, so each visit has one of
    // its own. They come shuffled, hence the new ordering.
    const visits = care.visits.map(({ acts }, i) => ({ time: times[i] ?? "", acts }));
    // Brings the answers 0 to 2 down to 0 or 1: 2 becomes 0.
    return { ...care, visits: orderBy(visits, ({ time }) => time), answer: care.answer % 2 };
  });

/**
 * Compares the fees that a question announced for one day with those of the lines that were billed
 * on that day at the given time.
 */
function expectAnnouncedFees(context: InvoiceContext, question: string, time: string): void {
  // Takes the day and the amount of the first entry after "uniquement :". If the text doesn't
  // match, both are undefined, the amount becomes NaN and the expectation fails, so a changed
  // wording can't go unnoticed.
  const [, day, fees] = /uniquement :.*?- le (\S+) .*?= <strong>([\d.]+) €/.exec(question) ?? [];
  // Lines that the engine has taken out are left aside, since `linesOf` includes them.
  const billed = linesOf(context).filter(
    (line) => !line.NgapEngineExcluded && formatDate(line.RdvDate, "dd/MM/yy HH:mm") === `${day} ${time}`,
  );
  expect(sum(billed, (line) => cents(line.TotalAmount))).toBe(cents(Number(fees)));
}

test("regrouped care is billed as if entered so, and for the fees that were announced", { timeout }, async () => {
  const { invoice, answered, enteredTimes } = openBothPhases();
  const isAsEntered = fc.asyncProperty(closeCare, async (care) => {
    const context = await invoice(care);
    // The last such question counts if there were several. It's fetched now because the second
    // invoicing below empties `answered`.
    const question = answered.findLast(({ button }) => button.startsWith("Regrouper"));
    const visits = regroupedVisits(care, linesOf(context), enteredTimes);
    fc.pre(question !== undefined && visits !== null);
    // The first bill is read before the second invoicing starts. The second enters the visits as
    // they were left, and declines any further regrouping.
    expect(billOf(context)).toEqual(billOf(await invoice({ ...care, visits, prefers: [keepApart] })));
    // The button ends with the chosen time, so its last five characters are for instance "08:00".
    expectAnnouncedFees(context, question.message, question.button.slice(-5));
  });
  await fc.assert(isAsEntered, runs);
});

test("care regrouped over midnight is billed as if entered so", {
  timeout,
}, async () => {
  const { invoice, answered } = openBothPhases();
  const isAsEntered = fc.asyncProperty(closeCare, fc.boolean(), async (generated, isAtLater) => {
    const [saturday, sunday, time] = ["06/03/2021", "07/03/2021", isAtLater ? "00:30" : "23:00"];
    // Builds one day of care from the visit at index `i`. The prescription date stays on Saturday
    // even where the care moves to Sunday, so that the two bills differ in nothing but the
    // regrouping.
    const visit = (i: number, from: string, at: string): Care => {
      const { time: hour, acts = [] } = generated.visits[i] ?? {};
      // The engine only knows that a holiday increase is due where it finds one, and a night increase would hide it.
      const enteredAt = i && isAtLater ? "12:00" : hour;
      const visits = [{ time: at, acts: acts.map((act) => ({ ...act, enteredAt })) }];
      return {
        ...generated,
        days: 1,
        from,
        prescribedOn: saturday,
        visits,
        prefers: [`Regrouper les actes à ${time}`],
      };
    };
    // The two visits need separate prescriptions, as one `Care` repeats its visits on each day
    // from a single start. Both go into the same invoicing, where the question can bring them
    // together.
    const context = await invoice(visit(0, saturday, "23:00"), [], [visit(1, sunday, "00:30")]);
    const question = answered.find(({ button }) => button.startsWith("Regrouper"));
    fc.pre(question !== undefined);
    // The announced fees are compared only where the acts move to the later time.
    if (isAtLater) expectAnnouncedFees(context, question.message, time);
    const day = isAtLater ? sunday : saturday;
    // The expected bill has both visits entered on the chosen day and time: Sunday at 00:30 or
    // Saturday at 23:00.
    expect(billOf(context)).toEqual(billOf(await invoice(visit(0, day, time), [], [visit(1, day, time)])));
  });
  await fc.assert(isAsEntered, { ...runs, numRuns: runs.numRuns / 2 });
});

/**
 * Returns a list, as does the other button's function, so that `flatMap` can replace a package by
 * one act or by none.
 */
const asFree = (act: Act): Act[] => [act.name === "HN" ? act : { ...act, qualifier: QualifierCode.ActeGratuit }];

/**
 * A package that is already free doesn't count as one, as it includes nothing.
 */
const isPackage = ({ name, qualifier }: Act) =>
  ["NUR1", "SAP", "BSB"].includes(name) && qualifier !== QualifierCode.ActeGratuit;

const isFreeBsx = ({ name, qualifier }: Act) => name === "BSB" && qualifier === QualifierCode.ActeGratuit;

// Each row pairs a button with what it makes of a package. That function builds the care which is
// entered directly for comparison.
test.each<[string, (act: Act) => Act[]]>([
  ["Ne pas facturer", () => []],
  ["Rendre gratuit", asFree],
])(
  "beside an invoiced act that a package includes, « %s » bills as if entered so",
  { timeout },
  async (button, yielded) => {
    const { invoice, store } = openBothPhases();
    // Beside an assessment or a free BSx a package may be free: it then includes nothing, and no question comes.
    const withPackage = generatedCare.filter(
      ({ visits }) =>
        first(visits).acts.some(isPackage) && !holdsAssessment(visits) && !first(visits).acts.some(isFreeBsx),
    );
    const isAsEntered = fc.asyncProperty(withPackage, async (generated) => {
      const care = { ...generated, prefers: [keepApart, button] };
      const [{ time, acts }, later] = [first(care.visits), care.visits.slice(1)];
      // The included act is invoiced and stored beforehand, at the time of the first visit, so
      // that the package of the new care meets it there.
      const stored = await store({ ...care, visits: [{ time, acts: [{ name: "AMI 2" }] }] });
      // With a visit of BSB and IM, « Ne pas facturer » leaves IM alone, and « Rendre gratuit »
      // leaves a free BSB beside IM. Only the first visit is changed.
      const left = acts.flatMap((act) => (isPackage(act) ? yielded(act) : [act]));
      // A visit whose only acts were packages may be left empty and is dropped. If no visit
      // remains, the run is discarded.
      const visits = [{ time, acts: left }, ...later].filter((visit) => visit.acts.length);
      fc.pre(visits.length > 0);
      // Both invoicings get the same stored invoices, so any difference comes from the answer to
      // the question.
      expect(billOf(await invoice(care, stored))).toEqual(billOf(await invoice({ ...care, visits }, stored)));
    });
    await fc.assert(isAsEntered, { ...runs, numRuns: runs.numRuns / 2 });
  },
);

// Only the complementary and the guarantee of the second generated care are used; everything else
// comes from the first.
test("a corrected complementary is billed as if entered so", { timeout }, async () => {
  const { invoice, correct } = openBothPhases();
  const isAsEntered = fc.asyncProperty(
    generatedCare,
    generatedCare,
    async (generated, { complementary, guarantee }) => {
      // `correct` sets `AmcPayingThird` but not `AmoPayingThird`, whereas `prescribeCare` sets
      // both when there is a complementary. Going from none to a mutual could then differ in the
      // AMO flag alone, so it's true from the start.
      const care = { ...generated, isThirdPaying: true };
      const corrected = { ...care, complementary, guarantee };
      const context = await invoice(care);
      await correct(context, corrected);
      // The corrected context is read before the second invoicing, which enters the corrected
      // complementary directly.
      expect(billOf(context)).toEqual(billOf(await invoice(corrected)));
    },
  );
  await fc.assert(isAsEntered, runs);
});
