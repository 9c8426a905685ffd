/*
 * Tests the rules on the daily nursing packages from the refusal of mixed codes to the amounts
 * that remain on the invoices. The first groups call single checks on rules built over a few
 * invoices. Those on amounts run a whole invoicing phase instead, often beside invoices that were
 * stored earlier, to show that the order of invoicing doesn't change what is paid. The last ones
 * cover the rule that wants an automatic package each day and the ban on an IFA in a package's
 * passage.
 */
import { describe, expect, it } from "vitest";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { eHadPsiadInvoicingMode } from "../../../codes/invoices/eHadPsiadInvoicingMode.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { eCndaMode } from "../../../codes/runtime/eCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first } from "../../../foundation/lists/elements.js";
import { required } from "../../../foundation/objects/required.js";
import { rebuildDatas } from "../../../foundation/requests/rebuildDatas.js";
import { InvoicingPrescriptionActsData } from "../../../invoicing/referenceData/InvoicingPrescriptionActsData.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { asStored, failureOf, openNgapPractice } from "../driver.fixture.js";
import { openInvoicedPractice } from "../overInvoicing/earlierInvoicing.fixture.js";
import { bsxLinesOf } from "./bsxLines.js";

const { Domicile, IFIMultiPatientsAvecIK, IFIMultiPatientsSansIK } = CareLocationType;
/**
 * The day comes first: this is 2 March, the day that the rows "02 …" of the acts data stand for.
 * Bills without a `from` start on 1 March.
 */
const from = "02/03/2021";

/**
 * Gives the packages left on an invoice as day of the month and hour, such as "1 at 18".
 */
const packagesOf = (invoice: Invoice) =>
  bsxLinesOf(invoice).map(({ RdvDate }) => `${RdvDate.getDate()} at ${RdvDate.getHours()}`);

/** "02 08 automatic absent": a BSA of prescription A on 2 March at 08:00, as the server's text has it. */
function actsData(...rows: string[]) {
  // Day and hour are read by position, so both need two digits, while the flags may stand anywhere
  // after them. The search for "B" minds the case, so "absent" doesn't put a row into prescription
  // B.
  const json = JSON.stringify(
    rows.map((row) => ({
      RdvDate: `2021-03-${row.slice(0, 2)}T${row.slice(3, 5)}:00:00`,
      AllowanceCode: "BSA",
      PrescriptionId: row.includes("B") ? "B" : "A",
      IsAutomaticRatio: row.includes("automatic"),
      IsPatientAbsent: row.includes("absent"),
      IsRdvUnaccomplished: row.includes("undone"),
    })),
  );
  return rebuildDatas(JSON.parse(json), [InvoicingPrescriptionActsData]);
}

describe("different packages on one day", () => {
  it("name the planned one to delete beside an invoiced one", async () => {
    const { bill, rulesOver, ...practice } = openNgapPractice();
    const patient = practice.patient({ FirstName: "Anne", LastName: "A<b>" });
    const planned = await bill({ "18:00": ["BSB"] }, { from, patient });
    // The invoiced BSA is passed second, yet the message has to treat it as the act that stays and
    // the BSB as the one to delete.
    const rules = rulesOver(planned, asStored(await bill({ "08:00": ["BSA"] }, { from, patient })));
    const message = failureOf(() => rules.checkDailyDifferentBsxActs())?.message;
    expect(message).toContain(
      "<strong>BSA</strong> est facturé à <strong>08h00</strong> et un acte <strong>BSB</strong> est planifié à <strong>18h00</strong> le <strong>02/03/2021</strong>",
    );
    // The name's markup must arrive escaped, and the advice must be the end of the message.
    expect(message).toMatch(/A&lt;b&gt;.*Supprimez l'acte BSB planifié à 18h00 pour continuer la facturation\.$/i);
  });

  it("leave the choice while none is invoiced, and pass once both are", async () => {
    const { bill, rulesOver } = openNgapPractice();
    const invoice = await bill({ "08:00": ["BSA"], "18:00": ["BSC"] });
    const check = () => failureOf(() => rulesOver(invoice).checkDailyDifferentBsxActs());
    expect(check()?.message).toMatch(/BSA<\/strong> est planifié.*Supprimez un des actes pour continuer/);
    // This marks the same invoice as invoiced, so the next check sees two different codes but no
    // line that could still be corrected.
    asStored(invoice);
    expect(check()).toBeNull();
  });
});

describe("one package a day", () => {
  it("is the automatic one, also among lines without an Id", async () => {
    const { bill, rulesOver } = openNgapPractice();
    const invoice = await bill({ "08:00": ["BSA"], "18:00": ["BSA"] }, { from });
    // Without Ids, the removal can find a line's session only by the line object itself.
    for (const line of invoice.InvoiceItems) line.Id = null;
    // The evening package becomes the free one, in agreement with the acts data passed below,
    // where 08:00 alone is automatic.
    Object.assign(bsxLinesOf(invoice)[1] ?? {}, { Ratio: Ratio.Free, automaticRatio: false });
    const rules = rulesOver(invoice);
    rules.calculateAllInvoiceCoefficients();
    rules.checkDailyDifferentBsxActs();
    rules.checkDailyBsxActsRatios(actsData("02 08 automatic", "02 18"));
    rules.removeBsxNgapIfDailyInvoiced();
    // Only the BSA of 18:00 goes. The IFI of that visit stays, as the trip is still made.
    expect(invoice.InvoiceItems.map((line) => `${line.AllowanceCode} ${line.RdvDate.getHours()}`)).toEqual([
      "BSA 8",
      "IFI 8",
      "IFI 18",
    ]);
  });

  it("is the invoiced one, or the first to be invoiced, for each patient", async () => {
    const { bill, rulesOver, patient } = openNgapPractice();
    const invoice = await bill({ "08:00": ["BSA"], "18:00": ["BSA"] }, { days: 3 });
    // On 1 March the free package of 08:00 is dropped without using up the day, which leaves 18:00
    // to be invoiced.
    first(invoice.InvoiceItems).Ratio = Ratio.Free;
    const stored = asStored(await bill({ "20:00": ["BSA"] }, { from }));
    const another = await bill({ "08:00": ["BSB"] }, { from, patient: patient({ Id: "another" }) });
    const rules = rulesOver(invoice, stored, another);
    // BSA and BSB fall on 2 March here but belong to different patients, so this check must pass.
    rules.checkDailyDifferentBsxActs();
    rules.removeBsxNgapIfDailyInvoiced();
    // On 2 March the stored package of 20:00 has paid the day, so both new ones go although they
    // are earlier. On 3 March nothing is stored and the first, at 08:00, stays. The other
    // patient's BSB is untouched, because a paid day counts for one patient.
    expect([invoice, stored, another].map(packagesOf)).toEqual([["1 at 18", "3 at 8"], ["2 at 20"], ["2 at 8"]]);
  });

  it("leaves each visit to a resident the reduced IFI, the kilometres and the holiday increase", async () => {
    const { build, store, runPhase, runBeside, ...practice } = openInvoicedPractice();
    const patient = practice.patient({ Birthday: "01/01/1930", kilometers: 10 });
    // 7 March 2021 is a Sunday, which is what brings in the holiday increase.
    const sunday = { patient, from: "07/03/2021", location: IFIMultiPatientsAvecIK, increases: true };
    const feesOf = ({ InvoiceItems }: Invoice) =>
      InvoiceItems.map((line) => `${line.AllowanceCode} ${line.TotalAmount}`);
    const travel = ["IFI 8.53", "IK 2.1"];
    const both = await build({ "08:00": ["BSB"], "18:00": ["BSB"] }, sunday);
    await runPhase(both);
    // One package is left for two visits, but each visit keeps its own IFI and IK.
    expect(feesOf(both.invoice)).toEqual(["BSB 18.2", ...travel, ...travel]);
    const morning = await build({ "08:00": ["BSB"] }, sunday);
    await runBeside(morning, await store({ "18:00": ["BSB"] }, sunday));
    // The evening package was invoiced first, so the morning visit keeps its travel and nothing
    // else.
    expect(feesOf(morning.invoice)).toEqual(travel);
  });
});

it.each([IFIMultiPatientsSansIK, Domicile])(
  "a package keeps its night increase where the trip is invoiced (%i)",
  async (location) => {
    const { build, store, runBeside, patient } = openInvoicedPractice();
    const options = { patient: patient({ Birthday: "01/01/1930" }), location };
    const stored = await store({ "21:00": ["IM"] }, options);
    const built = await build({ "21:00": ["BSB"] }, options);
    // The night increase is set by hand on each new line before the phase runs.
    for (const line of built.invoice.InvoiceItems) line.IncreaseCode = "N";
    await runBeside(built, stored);
    // The single amount also shows that no second trip is charged. It is the 18.2 of a BSB, as in
    // the test above, plus 9.15 for the night.
    expect(built.invoice.InvoiceItems.map((line) => line.TotalAmount)).toEqual([27.35]);
  },
);

// Each case invoices the acts of 18:00 twice, once together with the day's packages and once after
// them, and compares the sums.
it.each<[CareLocationType, string[]]>([
  [Domicile, ["IM"]],
  [Domicile, ["AMI 4"]],
  [Domicile, ["SAP", "PLU"]],
  [IFIMultiPatientsSansIK, ["IM"]],
  [IFIMultiPatientsSansIK, ["AMI 4"]],
])("at the day's second visit (%i), %j cost the same when they are invoiced later", async (location, acts) => {
  const { prescribe, invoice, store, runPhase, runBeside, patient } = openInvoicedPractice();
  const options = { patient: patient({ Birthday: "01/01/1930" }), location, increases: true };
  const packages = { "08:00": ["BSB"], "18:00": ["BSB"] };
  const prescribeActs = () => prescribe({ "18:00": acts }, options);
  const together = await invoice(await prescribe(packages, options), await prescribeActs());
  await runPhase(together);
  // The second round starts from fresh prescriptions, so nothing that the first phase changed can
  // leak into it.
  const stored = await store(packages, options);
  const later = await invoice(await prescribeActs());
  await runBeside(later, stored);
  // The amounts are sums of decimal fractions, so an exact comparison could fail on rounding
  // alone.
  expect(stored.TotalAmount + later.invoice.TotalAmount).toBeCloseTo(together.invoice.TotalAmount);
});

// Months count from zero: `new Date(2021, 2, 1)` is 1 March, the date of the morning's
// prescription, and `new Date(2021, 1, 1)` is 1 February. The last column is the amount expected
// for the later AMI 2.
it.each<[string, string[], Date, number]>([
  ["an IFI that is named for its own act", ["PLU", "IFIMP"], new Date(2021, 2, 1), 3.15],
  ["an IFI that another prescription names for its own act", ["PLU", "IFIMP"], new Date(2021, 1, 1), 3.15],
  ["another prescription's package", ["BSB"], new Date(2021, 1, 1), 0],
])("beside %s, an act that is invoiced later costs what it should", async (_, evening, PrescriptionDate, expected) => {
  const { build, prescribe, invoice, runPhase, runBeside, patient } = openInvoicedPractice();
  const options = { patient: patient({ Birthday: "01/01/1930" }), location: IFIMultiPatientsSansIK };
  const dated = (date: Date) => ({ ...options, values: { PrescriptionDate: date } });
  const morning = await prescribe({ "08:00": ["BSB"] }, dated(new Date(2021, 2, 1)));
  const earlier = await invoice(morning, await prescribe({ "18:00": evening }, dated(PrescriptionDate)));
  await runPhase(earlier);
  const later = await build({ "18:00": ["AMI 2"] }, options);
  // The earlier invoicing may have produced several invoices, and each must be stored for the
  // later one to see all the acts.
  await runBeside(later, ...earlier.invoices.map(asStored));
  // An AMI 4 costs 12.6 in the next test, so an AMI 2 costs 6.3 in full. The 3.15 is half of that,
  // for a second act in the passage, and 0 means that the package of the same passage covers it.
  expect(later.invoice.TotalAmount).toBe(expected);
});

it("a package that a HAD pays frees nothing that the insurance pays, also at the day's second visit", async () => {
  const { build, store, runBeside, patient } = openInvoicedPractice();
  const options = { patient: patient({ Birthday: "01/01/1930" }), location: IFIMultiPatientsSansIK };
  const stored = await store({ "08:00": ["BSB"], "18:00": ["BSB"] }, options);
  // The payer is changed after the invoice is stored, so the packages themselves are built like
  // those of the other tests.
  stored.SecureType = SecureType.HadSsiad;
  required(stored, "Prescriber").HadInvoicingMode = eHadPsiadInvoicingMode.AllFull;
  const later = await build(
    { "18:00": ["AMI 4"] },
    { ...options, values: { IsParallelPrescriptionHadAuthorized: true } },
  );
  await runBeside(later, stored);
  // This is the full price of four times 3.15: the act is neither covered by the package nor
  // halved beside it.
  expect(later.invoice.TotalAmount).toBe(12.6);
});

describe("a day without an automatic package", () => {
  const check = async (rows: string[] | null, act = "BSA", cndaMode = eCndaMode.Disabled) => {
    const { bill, rulesOver, config } = openNgapPractice();
    const rules = rulesOver(await bill({ "08:00": [act] }, { from }));
    // The mode is set after the rules are built and still counts, because the check reads it when
    // it runs.
    config.cndaMode = cndaMode;
    return failureOf(() => rules.checkDailyBsxActsRatios(rows && actsData(...rows)));
  };

  // The first two cases differ in the number of prescriptions to correct, hence the singular and
  // the plural. The second also lists its days backwards, and the message must still name the
  // earliest. In the third, an act both undone and absent is reported as undone. The fourth has
  // two absent automatic acts and so the plural "Des actes".
  it.each([
    [["02 08", "02 18"], '"<strong>Ne pas facturer</strong>".<br /><br />Corrigez la prescription pour poursuivre'],
    [["04 08 B", "03 08", "02 08"], "Corrigez les prescriptions pour poursuivre"],
    [
      ["02 08 automatic undone absent", "02 18"],
      'Un acte <strong>BSA</strong> est en règle de facturation "<strong>Automatique</strong>" mais celui-ci est marqué comme "<strong>Non réalisé</strong>".<br/><br/>Corrigez la prescription ou le rendez-vous',
    ],
    [
      ["02 08 automatic absent", "02 18", "03 08 automatic absent", "03 18"],
      'Des actes <strong>BSA</strong> sont en règle de facturation "<strong>Automatique</strong>" mais ne sont pas pris en compte car le patient est <strong>absent</strong>.<br/><br/>Corrigez la prescription pour',
    ],
  ])("stops the invoicing: %j", async (rows, advice) => {
    const failure = await check(rows);
    expect(failure?.ruleName).toBe("BSA");
    expect(failure?.message).toContain("Or tous les actes <strong>BSA</strong> du <strong>02/03/2021</strong>");
    expect(failure?.message).toContain(advice);
  });

  it("passes without care that day, acts data or BSx lines, and in the certification tests", async () => {
    // Neither visit took place as care, so the day needs no automatic package.
    expect(await check(["02 08 absent", "02 18 undone"])).toBeNull();
    expect(await check(null)).toBeNull();
    // The acts data has a faulty day here, but the invoice holds no package, so there is nothing
    // to check.
    expect(await check(["02 08"], "IM")).toBeNull();
    expect(await check(["02 08"], "BSA", eCndaMode.Enabled)).toBeNull();
  });
});

it("an IFA is refused in the passage of a package, not on its day", async () => {
  const { bill, rulesOver } = openNgapPractice();
  const nursing = await bill({ "08:00": ["BSA"] });
  // The trip of 18:00 is another passage on the same day, so this call must not throw.
  rulesOver(nursing, await bill({ "18:00": ["PLU"] })).checkNgapIncreasesBSX();
  // Two invoices share the passage of 08:00 here. They form one session, which is how the IFA of
  // one meets the package of the other.
  const together = rulesOver(nursing, await bill({ "08:00": ["PLU"] }));
  expect(() => together.checkNgapIncreasesBSX()).toThrow("Un acte <strong>IFA</strong> est incompatible");
});
