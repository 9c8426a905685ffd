/*
 * Runs whole phases in which an answer or a removed act makes the calculation start again, and
 * checks that the final fees are those of one clean calculation. A test builds invoices, sometimes
 * beside stored ones, runs the phase until a box waits, presses a button by its label and then
 * reads the fees from the same invoices. The last group goes on after the phase: it applies
 * another complementary to an invoice and looks at the invoices that result.
 */
import { describe, expect, it } from "vitest";
import { settled } from "../../../../test/settled.fixture.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { eHadPsiadInvoicingMode } from "../../../codes/invoices/eHadPsiadInvoicingMode.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { first } from "../../../foundation/lists/elements.js";
import { sum } from "../../../foundation/lists/ordering.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { attestationSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aVisit } from "../../../records/invoices/invoices.fixture.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { chosenCard } from "../../../records/vitale/vitale.fixture.js";
import { getLockNextInvoiceCountMockOptions } from "../../../simulation/answers/invoiceMockOptions.js";
import { insurerByDre, mutualInFse, publicScheme } from "../../complementaries.fixture.js";
import { asStored } from "../../ngap/driver.fixture.js";
import { openInvoicedPractice } from "../../ngap/overInvoicing/earlierInvoicing.fixture.js";
import { coverageGroups } from "../rates/pricing.fixture.js";

const success = [{ step: "Finish", result: "Success" }];
const atSurgery = { location: CareLocationType.Cabinet };
/**
 * Has to match the button's label exactly, as `press` looks it up by this text.
 */
const at = (time: string) => `Regrouper les actes à ${time}`;
const keepApart = "Continuer, je vérifierai avant d'enregistrer la facture";

/** The patient lives 10 km away, and is old enough for a package. */
function open() {
  const practice = openInvoicedPractice();
  practice.server.mocks.push(getLockNextInvoiceCountMockOptions());
  // The patient is created once per practice, so stored and new invoices that use `far` belong to
  // the same person.
  return { ...practice, far: { patient: practice.patient({ Birthday: "01/01/1930", kilometers: 10 }) } };
}

/** "AMI 12.6" for each line, of one time if it is given. */
const feesOf = ({ InvoiceItems }: Invoice, time?: string) =>
  InvoiceItems.filter((line) => !time || formatDate(line.RdvDate, "HH:mm") === time).map(
    (line) => `${line.AllowanceCode} ${line.TotalAmount}`,
  );

const lineOf = ({ InvoiceItems }: Invoice, name: string) => first(InvoiceItems, ({ ngapName }) => ngapName === name);

/**
 * An excess of 5 that the patient owes on top of the act's fee. The qualifier and the amount are
 * set together, and tests follow both through later passes.
 */
const withExcess = (line: InvoiceItem) =>
  Object.assign(line, { QualifierCode: QualifierCode.ExigenceMalade, ExceedingAmount: 5 });

describe("a restart", () => {
  it("leaves another visit its travel and its increase", async () => {
    const { build, runPhase, press, far } = open();
    // The regrouping concerns the two evening visits, and the restart that it causes recalculates
    // the morning too. The expected 17.83 is 3.15 + 1.58 for the injections, 2.5 + 2.1 for the
    // travel and 8.5 for the Sunday.
    const visits = { "08:00": ["IM", "IM", "ISCI"], "17:00": ["AMI 2"], "18:00": ["AMI 3"] };
    const built = await build(visits, { ...far, from: "07/03/2021", increases: true });
    await runPhase(built);
    await press(at("18:00"));
    const morning = built.invoice.InvoiceItems.filter((line) => line.RdvDate.getHours() === 8);
    expect(sum(morning, (line) => line.TotalAmount)).toBeCloseTo(17.83);
  });

  it("gives its excess back to an act that is payable again, as the question announces", async () => {
    const { build, runPhase, press, alert } = open();
    const built = await build({ "08:00": ["AMI 3", "AMI 2", "OBSD"], "09:00": ["PSTD"] }, atSurgery);
    withExcess(lineOf(built.invoice, "OBSD"));
    await runPhase(built);
    // The question names the total that the regrouping would give. The same 25.48 must come out
    // once the button is pressed, so the forecast and the real pass have to agree.
    expect(alert().message).toContain("= <strong>25.48 €</strong>");
    await press(at("08:00"));
    // The 8.15 is the act's own 3.15 plus the excess of 5. The excess would be lost if the restart
    // kept what the first pass made of the line.
    expect([built.invoice.TotalAmount, lineOf(built.invoice, "OBSD").TotalAmount]).toEqual([25.48, 8.15]);
  });

  it.each(["NUR1", "BSB"])("makes an AMI again of the act beside a %s that the user removes", async (name) => {
    const { build, store, runBeside, press, patient } = open();
    const options = { patient: patient(name === "BSB" ? { Birthday: "01/01/1930" } : {}) };
    const stored = await store({ "08:00": ["AMI 2"] }, options);
    const built = await build({ "08:00": [name, "PLU"] }, options);
    // A copy, because the run takes lines out of the invoice's own list and the test needs them
    // afterwards.
    const entered = [...built.invoice.InvoiceItems];
    // The call comes back while the box waits. `run.endings` is filled in after the answer, so it
    // is read after `press`.
    const run = await runBeside(built, stored);
    await press("Ne pas facturer les actes ajoutés");
    // The dressing is worth 12.6 alone, and 6.3 is its half beside the invoiced act.
    expect([run.endings, feesOf(built.invoice)]).toEqual([success, ["AMI 6.3"]]);
    // The server hears of each removed line, once.
    const removed = entered.filter((line) => !built.invoice.InvoiceItems.includes(line));
    // A restart that registered a line again would make this list longer than `removed`. The next
    // expectation compares the flagged lines themselves.
    expect(built.invoice._ngapEngineExcludedInvoiceItems).toHaveLength(removed.length);
    expect(entered.filter((line) => line.NgapEngineExcluded)).toEqual(removed);
  });

  const withoutTravel = "Ne pas facturer les actes ajoutés";

  // Each inner list is a prescription of its own. The button tells the rows apart: a travel
  // allowance made free stays as `IFI 0`, a refused one has no line left. An AMI or AMX of 1.58 is
  // half of 3.15.
  it.each([
    ["AMI 2", [["IM"], ["BSI1"]], withoutTravel, ["DI 25", "AMI 1.58"]],
    ["AMI 2", [["BSI1"]], withoutTravel, ["DI 25"]],
    ["AMI 2", [["BSI1", "IM"]], "Rendre gratuit les actes ajoutés", ["DI 25", "AMX 1.58", "IFI 0"]],
    ["AMI 2", [["BSB", "IM"]], "Rendre gratuit les actes ajoutés", ["AMX 1.58", "IFI 0"]],
    // Without the package the injection has a travel allowance of its own.
    ["AMI 2", [["BSB", "IM"]], withoutTravel, ["AMI 1.58", "IFA 2.5", "IK 2.1"]],
  ])("beside an invoiced %s at the surgery, %j after « %s » on the IFI: %j", async (name, prescribed, button, fees) => {
    const { store, prescribe, invoice, runBeside, press, far } = open();
    const stored = await store({ "08:00": [name] }, { ...far, ...atSurgery });
    const prescriptions = [];
    // One after the other, so that the invoices follow the order of the table.
    for (const names of prescribed) prescriptions.push(await prescribe({ "08:00": names }, far));
    const built = await invoice(...prescriptions);
    const run = await runBeside(built, stored);
    await press(button);
    // Several prescriptions can give several invoices, so the lines are read across all of them.
    expect([run.endings, built.invoices.flatMap((each) => feesOf(each))]).toEqual([success, fees]);
  });

  it("leaves free the act that the day's second package includes", async () => {
    const { build, runPhase, press, far } = open();
    const visits = { "08:00": ["BSB"], "12:00": ["IM"], "13:00": ["PSG"], "18:00": ["BSB", "AMI 2"] };
    const built = await build(visits, { ...far, ...atSurgery });
    await runPhase(built);
    await press(at("12:00"));
    // The 18:00 package has no line left at the end, yet the act beside it must stay free. The
    // pass after the regrouping can't conclude from the remaining lines that nothing includes it.
    expect(feesOf(built.invoice, "18:00")).toEqual(["AMI 0"]);
  });

  it("pays each day its package after a regrouping over midnight", async () => {
    const { build, runPhase, press, far } = open();
    // Each 23:00 package is followed by the 00:30 one of the next day, an hour and a half later,
    // and the regrouping moves the latter back to 23:00. On the 1st the 00:30 package is paid and
    // the one at 23:00 goes. The 2nd and the 3rd have lost their 00:30 package to the evening
    // before, so their 23:00 one is paid.
    const built = await build({ "00:30": ["BSB"], "23:00": ["BSB"] }, { ...far, days: 3 });
    const run = await runPhase(built);
    await press(at("23:00"));
    const packages = built.invoice.InvoiceItems.filter((line) => line.AllowanceCode === "BSB");
    expect(run.endings).toEqual(success);
    expect(packages.map((line) => `${formatDate(line.RdvDate, "dd HH:mm")} ${line.TotalAmount}`)).toEqual([
      "01 00:30 18.2",
      "02 23:00 18.2",
      "03 23:00 18.2",
    ]);
  });

  // Saturday 6 March runs into Sunday the 7th. The two totals differ by 8.5, the holiday increase,
  // which is due when the acts are moved to Sunday and not when they are moved to Saturday.
  it.each([
    ["23:00", 21.68],
    ["00:30", 30.18],
  ])("after a regrouping at %s pays the holiday increase of that day", async (time, fees) => {
    const { prescribe, invoice, runPhase, press } = open();
    const built = await invoice(
      await prescribe({ "23:00": ["PLU"] }, { from: "06/03/2021", increases: true }),
      await prescribe({ "00:30": ["IM"] }, { from: "07/03/2021", increases: true }),
    );
    await runPhase(built);
    await press(at(time));
    expect(sum(built.invoices, (each) => each.TotalAmount)).toBeCloseTo(fees);
  });

  it("splits by coverage anew, and loses no line of the invoice that was split off", async () => {
    const { build, runPhase, press } = open();
    const values = { SecureType: SecureType.SV_Vitale, AmoPayingThird: true };
    const options = { from: "14/03/2021", days: 2, withCps: true, values };
    const built = await build({ "08:00": ["AMI 4"], "09:00": ["AMI 2"] }, options);
    const { invoice } = built;
    // The coverage changes between the two days of care, on 15 March, so the lines of each day
    // belong on an invoice of their own.
    const G106 = coverageGroups([100, "", "20210314"], [10100, "20210315"]);
    invoice.Patient?.setVitale(chosenCard({ G105: [{ P01: "202101010000", P02: "" }], G106 }));
    Object.assign(invoice.AmoSupport ?? {}, { AmoRightsDocumentType: AmoRightsDocumentType.VitaleCard });
    Object.assign(invoice.getAmo() ?? {}, { svRecipientCode: "349" });
    invoice.vitaleReadDuringInvoicing = true;
    // Only the second day's care is related to the long illness, which is what gives it the full
    // rate.
    for (const line of invoice.InvoiceItems) line.aldRelated = line.RdvDate.getDate() === 15;
    await runPhase(built);
    await press(at("08:00"));
    // Each day is worth 12.6 + 3.15 + 2.5 = 18.25, at 60 % (10.95) and then at 100 %. The split is
    // made again after the regrouping, so a third entry or a smaller total would show a part or a
    // line that went astray.
    expect(Array.from(built.invoices, (part) => [part.TotalAmount, part.TotalAmo])).toEqual([
      [18.25, 10.95],
      [18.25, 18.25],
    ]);
  });

  it.each([
    ["Facturer les actes ajoutés à mes risques", 5],
    ["Rendre gratuit les MCI", 0],
  ])("leaves the increase of an act that the user makes free to its own answer, « %s »", async (button, fees) => {
    const { build, store, runBeside, press } = open();
    const stored = await store({ "08:00": ["IM"] }, { increases: true });
    const built = await build({ "08:00": ["PLU"] }, { increases: true });
    const run = await runBeside(built, stored);
    // Two questions follow one another, first on the act and then on its increase. Making the act
    // free must not settle the second one, so its box has to come up for the next press.
    await press("Rendre gratuit les actes ajoutés");
    await press(button);
    expect([run.endings, feesOf(built.invoice)]).toEqual([success, ["AMI 0", `MCI ${fees}`]]);
  });

  it("ranks apart what a HAD pays, as the question announces", async () => {
    const { prescribe, invoice, runPhase, press, alert } = open();
    const built = await invoice(
      await prescribe({ "08:00": ["AMI 4", "AMI 3"] }, { ...atSurgery, values: { SecureType: SecureType.HadSsiad } }),
      await prescribe({ "08:00": ["AMI 2"], "09:00": ["OBSD"] }, atSurgery),
    );
    for (const { SecureType: type, Prescriber, InvoiceItems } of built.invoices) {
      const organisation = { IsHadSsiad: true, HadInvoicingMode: eHadPsiadInvoicingMode.AllFull };
      // The prescriber needs its type and mode, and the other invoice's lines need the
      // authorisation. Otherwise the check of the data would refuse the two invoices side by side
      // before anything is priced.
      if (type === SecureType.HadSsiad) Object.assign(Prescriber ?? {}, organisation);
      else for (const line of InvoiceItems) line.isParallelPrescriptionHadAuthorized = true;
    }
    await runPhase(built);
    // The HAD pays both its acts in full, 12.6 + 9.45. The other prescription has a ranking of its
    // own, 6.3 in full and 1.58 by half, which makes 29.93. In a common ranking its acts would
    // come third and fourth.
    expect(alert().message).toContain("= <strong>29.93 €</strong>");
    await press(at("08:00"));
    expect(sum(built.invoices, (each) => each.TotalAmount)).toBeCloseTo(29.93);
  });

  it("leaves no amount on an invoice that has lost all its acts", async () => {
    const { build, store, runBeside, press } = open();
    const stored = await store({ "08:00": ["AMI 2"] });
    const built = await build({ "08:00": ["NUR1"] });
    await runBeside(built, stored);
    await press("Ne pas facturer les actes ajoutés");
    const shares = { TotalAmount: 0, TotalAmo: 0, TotalAmoMax: 0, TotalPatient: 0, TotalPatientToPay: 0 };
    // The invoice itself stays, with an empty list. Its totals have to be worked out again after
    // the last line has gone, or they would keep the amounts of the pass before.
    expect(built.invoice).toMatchObject({ InvoiceItems: [], ...shares });
  });
});

it("beside an invoiced package, only the first injection is paid by half, and a heavy dressing in full", async () => {
  const { build, store, runBeside, far } = open();
  const stored = [await store({ "08:00": ["BSB", "IM"] }, far)];
  const fees = [];
  for (const name of ["IM", "IM", "PLU"]) {
    const built = await build({ "08:00": [name] }, far);
    // Every earlier invoice is handed over, so the third run sees the package, its injection and
    // both later ones.
    await runBeside(built, ...stored);
    // The invoice joins the earlier ones after its own run, so that it is never compared with
    // itself.
    stored.push(asStored(built.invoice));
    fees.push(built.invoice.TotalAmount);
  }
  // The half fee went to the injection that was stored with the package, so later ones get
  // nothing. The dressing keeps its full 12.6.
  expect(fees).toEqual([0, 0, 12.6]);
});

describe("a correction of the complementary", () => {
  type Practice = ReturnType<typeof open>;
  type Built = Awaited<ReturnType<Practice["build"]>>;
  const ame = () => publicScheme(CmuOrAmeType.AmeB);

  /** Gives the invoices that stand for the corrected one; none while a box waits. */
  async function correct({ invoice, billingContext }: Built, support: AmcSupportBase): Promise<Invoice[]> {
    const resulting: Invoice[] = [];
    invoice.InvoiceNumber = 11;
    // The new support has to know the invoice's AMO support before it is applied.
    support.setAmoSupport(invoice.AmoSupport);
    invoice.applyAmcSupport(support, invoice.AmcSupport, billingContext, (isDone, parts) => {
      if (isDone) resulting.push(...parts);
    });
    // The callback may come later than the call. Waiting here gives it the time, and the list is
    // still empty if a box is open.
    await settled();
    return resulting;
  }

  it("doesn't offer the regrouping again", async () => {
    const { build, runPhase, press } = open();
    const built = await build({ "08:00": ["AMI 4"], "09:30": ["AMI 3"] });
    await runPhase(built);
    await press(keepApart);
    // An offer to regroup would leave a box waiting, and `correct` would return an empty list. The
    // 27.05 is 12.6 + 9.45 and two trips at 2.5, so the visits are still apart.
    expect(await correct(built, ame())).toMatchObject([{ TotalAmount: 27.05, TotalAmo: 0 }]);
  });

  it("leaves each trip its kilometres", async () => {
    const { prescribe, invoice, runPhase, far } = open();
    const prescription = await prescribe({ "08:00": ["BSB", "PLU", "PSG"] }, far);
    const dressing = first(first(prescription.Treatments).TreatmentCares, ({ ngapName }) => ngapName === "PLU");
    // The count is changed on the prescription, before the invoices are made from it, so that the
    // dressing is given twice.
    dressing.Counting = 2;
    const built = await invoice(prescription);
    await runPhase(built);
    expect(built.invoice.TotalAmount).toBe(54.83);
    // The second correction starts from the result of the first, so a kilometre lost on the way
    // would show in one of the two totals.
    for (const support of [ame(), mutualInFse()]) {
      expect(await correct(built, support)).toMatchObject([{ TotalAmount: 54.83 }]);
    }
  });

  it("to basic AME and back leaves each act its own qualifier and excess", async () => {
    const { build, runPhase } = open();
    const visits = { "08:00": ["AMI 4", "AMI 3", "AMI 2"], "12:00": ["IM"], "18:00": ["PSG"] };
    const built = await build(visits, atSurgery);
    withExcess(lineOf(built.invoice, "IM"));
    // This act has the qualifier `N` before any correction. Basic AME gives `N` to the paid acts
    // as well, so the way back must take it from those and leave it here.
    lineOf(built.invoice, "PSG").QualifierCode = QualifierCode.NonRemboursableAMO;
    await runPhase(built);
    // A function, because the lines are read once after each correction.
    const lines = () =>
      built.invoice.InvoiceItems.map((line) => `${line.QualifierCode} ${line.TotalAmount} ${line.TotalAmo}`);
    await correct(built, ame());
    expect(lines()).toEqual(["N 12.6 0", "N 4.73 0", "G 0 0", "N 8.15 0", "N 4.73 0"]);
    await correct(built, mutualInFse());
    // The AMO pays 60 % again: 7.56 of 12.6 and 2.84 of 4.73. For the act with an excess it pays
    // 1.89, which is 60 % of 3.15 without the 5. The free act stays `G` both ways.
    expect(lines()).toEqual([" 12.6 7.56", " 4.73 2.84", "G 0 0", "E 8.15 1.89", "N 4.73 0"]);
  });

  it.each([
    ["to basic AME", mutualInFse, ame, "N 1.05 0"],
    ["from basic AME", ame, mutualInFse, " 1.05 0.63"],
  ])("%s holds for free kilometres that are then billed again", async (_, entered, corrected, shares) => {
    const { build, runPhase, far } = open();
    const built = await build({ "08:00": ["AMI 4"] }, { ...far, values: { AmcSupport: entered() } });
    await runPhase(built);
    const line = first(built.invoice.InvoiceItems, ({ AllowanceCode }) => AllowanceCode === "IK");
    line.AutorizedAllowanceIkAbatements = aVisit()[2].AutorizedAllowanceIkAbatements;
    // A full abatement makes the kilometres free, and the correction must not bring them back.
    built.invoice.applyIkAbatementRate(100, line);
    await correct(built, corrected());
    expect(line.TotalAmount).toBe(0);
    // Billing them by half after the correction shows which coverage the line really has: 1.05 is
    // half of 2.1, and the AMO's part is either 0 or 60 % of it, 0.63.
    built.invoice.applyIkAbatementRate(50, line);
    expect(`${line.QualifierCode} ${line.TotalAmount} ${line.TotalAmo}`).toBe(shares);
  });

  it("to a basic AME whose rights are closed leaves the AMO its part", async () => {
    const { build, runPhase } = open();
    const built = await build({ "08:00": ["AMI 4"] }, atSurgery);
    await runPhase(built);
    const closed = attestationSupport({ CmuOrAmeType: CmuOrAmeType.AmeB, ...rightsOfYear(2019) });
    // 7.56 is 60 % of 12.6. With open rights basic AME would bring the AMO's part to 0, as in the
    // first test of this group.
    expect(await correct(built, closed)).toMatchObject([{ TotalAmo: 7.56 }]);
  });

  it("neither adds the supplement that another invoice holds, nor misses the care beside a TLS", async () => {
    const { prescribe, invoice, runPhase } = open();
    const options = { treatment: { EhpadSupplement: true } };
    const built = await invoice(
      await prescribe({ "08:00": ["IM"], "18:00": ["TLS"] }, options),
      await prescribe(
        { "08:00": ["PLU"], "18:00": ["PLU"] },
        { ...options, values: { PrescriptionDate: day("28/02/2021") } },
      ),
    );
    // The two prescriptions have different dates and give separate invoices. Only the one with the
    // injection is corrected.
    const injection = first(built.invoices, (each) => each.InvoiceItems.some(({ ngapName }) => ngapName === "IM"));
    await runPhase(built);
    const parts = await correct({ ...built, invoice: injection }, ame());
    // A fee of 1.58 instead of 3.15 shows that the dressing on the other invoice is still taken
    // into account. The single entry shows that no supplement was added a second time.
    expect(parts.map((part) => feesOf(part, "08:00"))).toEqual([["AMI 1.58"]]);
  });

  // Four days of care with a limit in the middle: 30 and 31 December before the new year, or 1 and
  // 2 March before the rights end. Two days fall on each side, which gives two equal invoices.
  it.each([
    ["at the new year", "30/12/2020", { RightsPeriodBegin: day("01/01/2020") }],
    ["where its rights end", "01/03/2021", { RightsPeriodEnd: day("02/03/2021") }],
  ])("to separate management splits the invoice %s", async (_, from, rights) => {
    const { build, runPhase } = open();
    const values = { AmoPayingThird: true, AmcPayingThird: true, AmcSupport: mutualInFse() };
    const built = await build({ "08:00": ["NUR1"] }, { ...atSurgery, from, days: 4, values });
    await runPhase(built);
    const parts = await correct(built, Object.assign(insurerByDre(), rights));
    // The order counts too, and two parts of 15.9 leave no day out and bill none twice.
    expect(parts.map((part) => part.TotalAmount)).toEqual([15.9, 15.9]);
  });
});
