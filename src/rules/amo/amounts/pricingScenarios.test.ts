/*
 * Runs the pricing schemas through the whole AMO phase, from a prescription to the amounts on the
 * invoices. Most tests prescribe, invoice, run the phase and then compare lines, covers and
 * endings. Where the phase asks something, the run is started first, the button pressed next, and
 * the endings read last. The tests share one practice, which is opened anew before each of them.
 */
import { beforeEach, expect, it } from "vitest";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { day } from "../../../records/acts/acts.fixture.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { chosenCard } from "../../../records/vitale/vitale.fixture.js";
import { openPhasePractice } from "../phase/amoPhase.fixture.js";
import { type CardCoverage, coverageGroups, furtherAllowances } from "../rates/pricing.fixture.js";

// The pricing schemas together, as the AMO phase runs them over the simulated practice.

const finished = [{ step: "Finish", result: "Success" }];
/**
 * Tests that give this location get the acts alone, while the night visit leaves it out and gets
 * lines for the travel.
 */
const location = CareLocationType.Cabinet;

let practice: ReturnType<typeof openPhasePractice>;
// Some tests move the practice's date or raise alerts, so a shared practice would carry them into
// the next test.
beforeEach(() => {
  practice = openPhasePractice({ allowances: furtherAllowances });
});

const caresOf = (prescription: Prescription) =>
  prescription.Treatments.flatMap((treatment) => treatment.TreatmentCares);

/** One invoice in AMO third paying, secured with a card of these coverages: an AMI 4 a day. */
async function invoiceWithCard(coverages: CardCoverage[], days: string[], aldDay: string) {
  // Callers vary only the coverages, the days and the ALD. The card and the third paying are the
  // same for all.
  const values = { SecureType: SecureType.SV_Vitale, AmoPayingThird: true };
  const prescription = await practice.prescribe(
    { "08:00": ["AMI 4"] },
    { location, withCps: true, values, days: days.length },
  );
  const built = await practice.invoice(prescription);
  const { Patient, AmoSupport, InvoiceItems } = built.invoice;
  // The rights on the card begin in 2021 and have no end, so only the coverages limit what is
  // covered on a given day.
  Patient?.setVitale(chosenCard({ G105: [{ P01: "202101010000", P02: "" }], G106: coverageGroups(...coverages) }));
  Object.assign(AmoSupport ?? {}, { AmoRightsDocumentType: AmoRightsDocumentType.VitaleCard });
  // Each line gets the day at its own position in the list, always at 8 o'clock.
  for (const [i, text] of days.entries()) {
    // Only a line whose day is written exactly like the ALD day is related to it. With days 10/03
    // and 20/03 and an ALD day of 20/03, the second line alone is.
    Object.assign(InvoiceItems[i] ?? {}, { RdvDate: day(text, 8), aldRelated: text === aldDay });
  }
  built.invoice.vitaleReadDuringInvoicing = true;
  // The period follows from the dates of the lines, so it is updated after they were moved.
  built.invoice.updatePeriod();
  return built;
}

const coverOf = ({ CoverageCode, ExemptionCode, AmoForcingCode, TotalAmo }: Invoice) => [
  CoverageCode,
  ExemptionCode,
  AmoForcingCode,
  TotalAmo,
];

it("prices a night visit with its travel", async () => {
  const prescription = await practice.prescribe(
    { "21:00": ["AMI 4"] },
    { patient: practice.patient({ kilometers: 16 }) },
  );
  // The increase is set on the cares before they are invoiced, since the lines are built from
  // them.
  for (const care of caresOf(prescription)) care.IncreaseCode = "N";
  const built = await practice.invoice(prescription);
  expect((await practice.runPhase(built)).endings).toEqual(finished);
  // The AMO part is 60 % on every line: 13.05 of 21.75, 1.5 of 2.5 and 2.52 of 4.2.
  expect(
    built.invoice.InvoiceItems.map((line) => [
      line.InvoiceQuantity,
      line.AllowanceCode,
      line.ReimbursableBasis,
      line.TotalAmo,
    ]),
  ).toEqual([
    [1, "AMI", 21.75, 13.05],
    [1, "IFA", 2.5, 1.5],
    [12, "IK", 4.2, 2.52],
  ]);
  // The totals are the sums of the three lines: 21.75 + 2.5 + 4.2 = 28.45, and 13.05 + 1.5 + 2.52
  // = 17.07.
  expect(built.invoice).toMatchObject({ TotalAmount: 28.45, TotalAmo: 17.07 });
});

it("takes the Sunday increase into the price of a vaccination, at every run", async () => {
  const prescription = await practice.prescribe({ "10:00": ["VAC 1"] }, { location, from: "07/03/2021" });
  for (const care of caresOf(prescription)) care.IncreaseCode = "F";
  const built = await practice.invoice(prescription);
  // After the first run the price already holds the increase of 8.5 within its 14.8. A second run
  // that added it again would reach 23.3.
  for (const _run of [1, 2]) {
    expect((await practice.runPhase(built)).endings).toEqual(finished);
    expect(built.invoice.InvoiceItems).toMatchObject([
      {
        AllowancePrice: 14.8,
        TotalAmount: 14.8,
        TotalAmo: 8.88,
        IncreaseCode: "",
        IncludedInAllowancePriceFixedIncreaseCode: "F",
        IncludedInAllowancePriceFixedIncreasePrice: 8.5,
      },
    ]);
  }
});

// The first act falls under the coverage that ends on 14/03, the second under the one that begins
// on 15/03. One invoice can't carry both, so two come out.
it("splits an invoice where the card's ALD begins", async () => {
  const coverages: CardCoverage[] = [
    [100, "", "20210314"],
    [10100, "20210315"],
  ];
  practice.config.dateNow = day("25/03/2021");
  const run = await practice.runPhase(await invoiceWithCard(coverages, ["10/03/2021", "20/03/2021"], "20/03/2021"));
  expect([run.endings, practice.alerts()]).toEqual([finished, []]);
  // The same act is worth 7.56 at 60 % before the ALD and the full 12.6 under it. Each invoice
  // also has its own reference date for the rights.
  expect(run.invoices?.map((invoice) => [...coverOf(invoice), invoice.RightsReferenceDate])).toEqual([
    [100, "0", "", 7.56, day("01/03/2021")],
    [10100, "4", "", 12.6, day("20/03/2021")],
  ]);
});

it("loses no act of a split when the question about a later invoice is cancelled", async () => {
  const coverages: CardCoverage[] = [
    [100, "", "20210314"],
    [10100, "20210315"],
  ];
  practice.config.dateNow = day("25/03/2021");
  const built = await invoiceWithCard(coverages, ["10/03/2021", "20/03/2021"], "20/03/2021");
  // The second invoice lies on 12/03, between the two acts of the first, and its ALD act isn't
  // covered as such by its card. That is what raises the question.
  built.invoices.push((await invoiceWithCard([[100]], ["12/03/2021"], "12/03/2021")).invoice);
  for (const [i, invoice] of built.invoices.entries()) invoice.InvoiceNumber = 11 + i;
  // The run is waiting for an answer at this point; its ending appears only once the button is
  // pressed.
  const run = await practice.runPhase(built);
  await practice.press("Annuler");
  expect(run.endings).toEqual([{ step: "SchemaST", result: "Cancelled" }]);
  // The first invoice still has both of its acts, as if the split had never begun.
  expect(built.invoices.map((invoice) => invoice.InvoiceItems.length)).toEqual([2, 1]);
});

it.each([
  ["Forcer la prise en charge ALD", [10100, "4", "A", 12.6]],
  ["Poursuivre sans ALD", [100, "0", "", 7.56]],
])("asks about an ALD that the card doesn't show: %s", async (button, expected) => {
  // The only act is marked as ALD, while the card shows nothing but the ordinary coverage 100.
  const run = await practice.runPhase(await invoiceWithCard([[100]], ["10/03/2021"], "10/03/2021"));
  await practice.press(button);
  // Forcing gives the ALD cover with the forcing code "A" and the full 12.6. Going on without it
  // leaves the ordinary 7.56 and no code.
  expect([run.endings, run.invoices?.map(coverOf)]).toEqual([finished, [expected]]);
});

it("stops free care at the act that passes the agreed amount", async () => {
  const values = { RiskType: RiskType.FreeCare, AmoPayingThird: true };
  const built = await practice.invoice(await practice.prescribe({ "08:00": ["AMI 2"] }, { location, days: 4, values }));
  // Four acts at 6.30 make 25.20. The agreed 18.90 covers exactly three, so the fourth passes it
  // by 6.30.
  built.invoice.SmgAmount = 18.9;
  const run = await practice.runPhase(built);
  expect(practice.alert().message).toMatch(/Montant du dépassement : 6\.30 €.*à partir de l'acte n° 4 /);
  await practice.press("Arrêter");
  expect(run.endings).toEqual([{ step: "SchemaSMG", result: "Stopped" }]);
});
