/*
 * Runs the controls on invoices from a fixture with scripted answers and checks which questions
 * appear, how the run ends and what third paying is left on each invoice. The tests change the
 * invoices first, then call run with the answers in the order the questions should come. The first
 * group covers offers to start third paying; the second covers rights that are closed, where the
 * user may force, leave third paying or put the acts off.
 */
import { describe, expect, it } from "vitest";
import { AmcManagementType } from "../../../../codes/amc/AmcManagementType.js";
import { CmuOrAmeType } from "../../../../codes/amc/CmuOrAmeType.js";
import { AmoRightsDocumentType } from "../../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../../codes/amo/RiskType.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import { last } from "../../../../foundation/lists/elements.js";
import { required } from "../../../../foundation/objects/required.js";
import { day } from "../../../../records/acts/acts.fixture.js";
import { attestationSupport, rightsOfYear } from "../../../../records/amc/amcSupports.fixture.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import { type Controls, openControls } from "../controls.fixture.js";

/**
 * Sums up each invoice as one text: "AMO", "AMC", "AMOAMC" for both parts, or an empty text for
 * none.
 */
const thirdPayings = ({ invoices }: Controls) =>
  invoices.map((invoice) => `${invoice.AmoPayingThird ? "AMO" : ""}${invoice.AmcPayingThird ? "AMC" : ""}`);

function relateToAld(invoice: Invoice): void {
  for (const line of invoice.InvoiceItems) line.aldRelated = true;
}

/**
 * Builds a change to apply to an invoice. The fields are spread last, so a test can override the
 * type or the dates of the rights.
 */
const covered =
  (type: CmuOrAmeType, fields: Parameters<typeof attestationSupport>[0], year = 2021) =>
  (invoice: Invoice) => {
    const all = { CmuOrAmeType: type, ...rightsOfYear(year), ...fields };
    // The support is built from the invoice's own AmoSupport, so that must exist first.
    invoice.AmcSupport = attestationSupport(all, required(invoice, "AmoSupport"));
  };

const expectingChild = (invoice: Invoice) =>
  Object.assign(invoice, { RiskType: RiskType.Maternity, MaternityDate: day("01/01/2021") });

describe("the offer of third paying", () => {
  it.each<[string, string, (invoice: Invoice) => unknown]>([
    ["R29.2", "AMO", expectingChild],
    ["R29.9", "AMO", relateToAld],
    ["R29.3.a", "AMO+AMC", covered(CmuOrAmeType.CmuC, { mutnum: "99999997" })],
    ["R29.3.b", "AMO", covered(CmuOrAmeType.CmuOutgoing, { mutnum: "55555551" })],
    ["R29.6", "AMO+AMC", covered(CmuOrAmeType.AcsTpiA, { mutnum: "11111119" })],
    ["R29.7", "AMO", (invoice) => Object.assign(required(invoice, "Hp"), { InvoicingNumber: "340000009" })],
  ])("%s offers %s once for all invoices", async (rule, payers, change) => {
    const controls = await openControls();
    // The change is made on all the invoices, yet one answer is given and one title expected: the
    // question must not come back for the second invoice.
    controls.invoices.forEach(change);
    controls.run(`Pratiquer le TP ${payers}`);
    expect(controls.titles()).toEqual([rule]);
    // The end of the message shows which parts are still unpaid by third paying, so the AMC
    // wording must be absent from an offer about the AMO alone.
    expect(controls.alert().message).toMatch(
      payers === "AMO" ? /en Hors TP AMO<\/strong>\.<\/p>$/ : /en Hors TP AMO<\/strong> \+ Hors TP AMC\.<\/p>$/,
    );
    // Both invoices take the answer. "AMO+AMC" loses its plus sign to match the text built by
    // thirdPayings.
    expect(thirdPayings(controls)).toEqual(Array(2).fill(payers.replace("+", "")));
    expect(controls.ending().result).toBe("Success");
  });

  it.each([
    ["Ne pas pratiquer ce TP", "Success"],
    ["Annuler", "Cancelled"],
  ])("changes nothing after %s", async (answer, result) => {
    const controls = await openControls();
    controls.invoices.forEach(relateToAld);
    controls.run(answer);
    // Refusing and cancelling both leave third paying off; they differ in the result of the run.
    expect(thirdPayings(controls)).toEqual(["", ""]);
    expect(controls.ending().result).toBe(result);
  });

  it("offers nothing for rights that have ended", async () => {
    const controls = await openControls();
    // The rights are those of 2019, and run is given no answer, so the success shows that none was
    // needed.
    controls.invoices.forEach(covered(CmuOrAmeType.CmuC, { mutnum: "99999997" }, 2019));
    controls.run();
    expect(controls.ending().result).toBe("Success");
  });
});

describe("third paying without open rights", () => {
  async function withExpiredCard() {
    const controls = await openControls(SecureType.SV_Vitale);
    // The card bears a single period of rights, which ends in 2010, well before the acts.
    controls.readCard({ G105: [{ P01: "201001010000", P02: "201012310000" }] });
    return controls;
  }

  it.each([
    ["Forcer le tiers-payant AMO", "Success", "AMO", true],
    ["Basculer la facture en Hors TP AMO", "Success", "", false],
    ["Annuler", "Cancelled", "AMO", false],
  ])("applies %s to every invoice", async (answer, result, payers, isForced) => {
    const controls = await withExpiredCard();
    controls.setAll({ AmoPayingThird: true });
    controls.run(answer);
    expect(controls.ending().result).toBe(result);
    // Cancelling keeps the AMO part that was set before the run; only the switch to Hors TP
    // removes it.
    expect(thirdPayings(controls)).toEqual([payers, payers]);
    // Looking at the last invoice shows that the forcing reaches beyond the one that raised the
    // question.
    expect(last(controls.invoices).amoRightsForcing).toBe(isForced);
  });

  it("asks again where two saved answers would undo each other", async () => {
    const controls = await withExpiredCard();
    controls.invoices.forEach(relateToAld);
    const [enter, leave] = ["Pratiquer le TP AMO", "Basculer la facture en Hors TP AMO"];
    // The ALD suggests third paying and the expired rights suggest leaving it, so each answer
    // brings the other question back. Refusing the offer at the fifth alert ends the exchange.
    controls.run(enter, leave, enter, leave, "Ne pas pratiquer ce TP");
    expect(controls.alerts()).toHaveLength(5);
    expect(controls.ending().result).toBe("Success");
  });

  it("ends once the AMO part is refused after both parts were accepted", async () => {
    const controls = await withExpiredCard();
    // Separate management with an AmcCode lets the AMC part stand on its own once the AMO part is
    // given up.
    const cmu = covered(CmuOrAmeType.CmuC, { AmcCode: "0012345678", ManagementType: AmcManagementType.Separate });
    cmu(controls.invoice);
    cmu(last(controls.invoices));
    // The ALD then asks about the AMO alone, which leaves a saved No for it beside the saved Yes for the AMC.
    relateToAld(controls.invoice);
    controls.invoice.AmoPayingThird = true;
    controls.run("Pratiquer le TP AMO+AMC", "Basculer la facture en Hors TP AMO", "Ne pas pratiquer ce TP");
    expect(controls.ending().result).toBe("Success");
    // The refusals concern the AMO alone, so the accepted AMC part must remain on both invoices.
    expect(thirdPayings(controls)).toEqual(["AMC", "AMC"]);
  });

  async function withClosedADRiRights() {
    const controls = await openControls();
    // The flag is set to false on all invoices, so that the data of the rights service counts
    // unless a test says otherwise.
    controls.setAll({ AmoPayingThird: true, ignoreADRiDatas: false });
    controls.readCard();
    const support = required(controls.invoice, "AmoSupport");
    support.AmoRightsDocumentType = AmoRightsDocumentType.VitaleADRi;
    return controls;
  }

  it("drops every invoice whose acts the user puts off", async () => {
    const controls = await withClosedADRiRights();
    controls.run("Ne pas facturer ces actes maintenant");
    // Putting the acts off empties the list, and the run still counts as a success.
    expect(controls.invoices).toEqual([]);
    expect(controls.ending().result).toBe("Success");
  });

  it("leaves the rights service aside unasked only where the prescription says so", async () => {
    const controls = await withClosedADRiRights();
    // The flag is set on the first invoice alone. That one passes without a question, and the
    // cancelled question belongs to the last invoice, as the failure below confirms.
    controls.invoice.ignoreADRiDatas = true;
    controls.run("Annuler");
    expect(controls.invoices.map((invoice) => invoice.isAmoSupportFromADRiUsable())).toEqual([false, true]);
    expect(controls.ending().failure?.invoice).toBe(last(controls.invoices));
  });
});
