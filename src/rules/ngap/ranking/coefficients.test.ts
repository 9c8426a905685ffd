/*
 * Bills acts by name in a fixture practice, runs the ranking and reads back the coefficient, ratio
 * and qualifier left on the invoice lines. The cases go from fresh care to care beside stored
 * acts, then to packages with their AMX conversion, and end with care paid by an HAD or SSIAD
 * organisation. Where a case alters the practice's tables or an invoice, it does so before the
 * ranking, which reads them as it runs.
 */
import { describe, expect, it } from "vitest";
import { eNgapEngineMode } from "../../../codes/acts/eNgapEngineMode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { eHadPsiadInvoicingMode } from "../../../codes/invoices/eHadPsiadInvoicingMode.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { replace } from "../../../foundation/lists/editing.js";
import { first } from "../../../foundation/lists/elements.js";
import { required } from "../../../foundation/objects/required.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { openInvoicedPractice } from "../overInvoicing/earlierInvoicing.fixture.js";
import { type Act, atNight, attach, extras, forced, lineOf, openPassage, paid } from "../sessions/session.fixture.js";
import { getCoefficientOrderKey } from "./coefficientOrder.js";

const { Full, Half, Free } = Ratio;

/** With the acts of the rule tables that the practice doesn't store. */
function open() {
  // PSTL gets 4, the same coefficient as PLU, so that the tie-breaking cases below differ in
  // nothing but the exemption, the increase, the excess fee or the name.
  const passage = openPassage();
  const coefficients = { PSTL: 4, ATPLU: 1.1, FPC: 9, FPL: 14, FSC: 6, SCAPO: 3.9, RSUPO: 2, CFRDPO: 2.8, SICR: 5.8 };
  for (const [name, Coefficient] of Object.entries(coefficients)) passage.addAct(name, { Coefficient });
  passage.addAct("EXTRA", { Coefficient: 6, ExtraCare: true });
  return passage;
}

describe("article 11B", () => {
  it("pays the greatest act in full, the next by half, and the third nothing, not even its travel", async () => {
    const { bill, ranked, price } = open();
    const invoice = await bill(["AMI 4", "AMI 1.5", ["AMI 1", { ExceedingAmount: 3 }]]);
    // The IFA is fetched before the ranking, which takes it off the invoice; afterwards it
    // couldn't be found through the act.
    const lost = first(invoice.getSecondaryInvoiceItems(lineOf(invoice, "AMI 1")));
    ranked(invoice);

    // Each text gives the act's name, its invoiced coefficient and its qualifier, if any. The free
    // act keeps its coefficient of 1 and a full ratio: the G alone makes it free.
    expect(paid(invoice)).toEqual(["AMI 4 4", "AMI 1.5 0.75", "AMI 1 1 G"]);
    expect(lineOf(invoice, "AMI 1")).toMatchObject({ Ratio: Full, ExceedingAmount: 0 });
    expect(extras(invoice)).toEqual(["IFA of AMI 4", "IFA of AMI 1.5"]);
    expect(lost).toMatchObject({ AllowanceCode: "IFA", NgapEngineExcluded: true });
    price(invoice);
    // At 3.15 a unit, 4 gives 12.6, and 0.75 gives 2.3625, rounded to 2.36.
    expect(["AMI 4", "AMI 1.5"].map((name) => lineOf(invoice, name).ReimbursableBasis)).toEqual([12.6, 2.36]);
  });

  // Groups compete by their sums. The post-operative triple makes 3.9 + 2 + 2.8 = 8.7 and beats
  // AMI 8, which its best pair, at 6.7, would not. ISCI and OBSD make 2, lose to AMI 3 and are
  // halved together. ATPLU lifts the PLU it joins to 5.1, so the other PLU, at 4, comes second. A
  // quantity of 3 brings AMI 1.5 to 4.5, ahead of PLU. A forced half act uses up the second rank,
  // which leaves AMI 3 free behind PLU.
  it.each<[string, Act[], string[]]>([
    ["the diabetes acts share a rank", ["PSTD", "ISCI", "PSTL"], ["PSTD 4", "ISCI 1", "PSTL 2"]],
    ["a group that comes second is halved whole", ["ISCI", "OBSD", "AMI 3"], ["ISCI 0.5", "OBSD 0.5", "AMI 3 3"]],
    ["an analgesia serves one dressing", ["PLU", "PLU", "ATPLU"], ["PLU 2", "PLU 4", "ATPLU 1.1"]],
    [
      "the post-operative triple outdoes its pairs",
      ["SCAPO", "RSUPO", "CFRDPO", "AMI 8"],
      ["SCAPO 3.9", "RSUPO 2", "CFRDPO 2.8", "AMI 8 4"],
    ],
    ["a chain of cumulable acts is one group", ["FPL", "FPC", "FSC", "PLU"], ["FPL 14", "FPC 9", "FSC 6", "PLU 2"]],
    ["only one of two namesakes joins a group", ["FPL", "FPC", "FPC"], ["FPL 14", "FPC 4.5", "FPC 9"]],
    ["an act outside the article takes no rank", ["PSG", "IM", "AMI 1.2"], ["PSG 1.5", "IM 0.5", "AMI 1.2 1.2"]],
    ["an HN act is in full and not reimbursed", [["HN", forced(Half)], "IM"], ["HN 1 N", "IM 1"]],
    ["an extra care comes on top", ["EXTRA", "PLU", "IM"], ["EXTRA 6", "PLU 4", "IM 0.5"]],
    ["a forced full act holds the first rank", [["IM", forced(Full)], "PLU"], ["IM 1", "PLU 2"]],
    ["a forced half act holds the second", [["IM", forced(Half)], "PLU", "AMI 3"], ["IM 0.5", "PLU 4", "AMI 3 3 G"]],
    ["an act forced free holds none", [["PLU", forced(Free)], "IM"], ["PLU 4 G", "IM 1"]],
    ["an act entered as free weighs nothing", [["PLU", { QualifierCode: "G" }], "IM"], ["PLU 4 G", "IM 1"]],
    ["the quantity weighs too", [["AMI 1.5", { OriginalQuantity: 3 }], "PLU"], ["AMI 1.5 1.5", "PLU 2"]],
    ["at equal coefficients the dearer code wins", ["AIS 2", "AMI 2"], ["AIS 2 1", "AMI 2 2"]],
    [
      "then the more important exemption",
      [
        ["PSTL", { ExemptionCode: "4" }],
        ["PLU", { ExemptionCode: "3" }],
      ],
      ["PSTL 4", "PLU 2"],
    ],
    ["then the act with the night increase", [["PSTL", atNight], "PLU"], ["PSTL 4", "PLU 2"]],
    [
      "or with an excess fee",
      [
        ["PSTL", { ExceedingAmount: 20.5 }],
        ["PLU", atNight],
      ],
      ["PSTL 4", "PLU 2"],
    ],
    ["then the alphabet", ["PSTL", "PLU"], ["PSTL 2", "PLU 4"]],
    ["a package includes a lesser act", ["NUR1", "AMI 4"], ["NUR1 3", "AMI 4 4 G"]],
    ["a forced package includes nothing", [["NUR1", forced(Full)], "AMI 4"], ["NUR1 3", "AMI 4 4"]],
    ["an act that starts at half is free behind a full one", ["NUR1", "PLU", "IM"], ["NUR1 3", "PLU 4", "IM 1 G"]],
    ["an incompatible act is free", ["SSCP", "SICR"], ["SSCP 4 G", "SICR 5.8"]],
    ["an act that excludes itself is paid once", ["SICR", "SICR"], ["SICR 5.8 G", "SICR 5.8"]],
  ])("%s", async (_, acts, expected) => {
    const { bill, ranked } = open();
    const invoice = await bill(acts);
    ranked(invoice);
    // The lines come back in the order they were entered, so the rank shows in the coefficient and
    // not in the place.
    expect(paid(invoice)).toEqual(expected);
  });

  // Both acts are worth 3.15 without the increase, but 12.3 - 9.15 gives 3.1500000000000004 in
  // floating point. Once rounded they tie, and the patient's share decides: 0 at a rate of 100,
  // against 1.26 at the 60 that 7.38 out of 12.3 amounts to.
  it("prefers the act in ALD to one whose price only differs by rounding noise", async () => {
    const { bill, ranked } = open();
    const ald = await bill([["AMI 1", { AmoRate: 100, ExemptionCode: "4" }]]);
    const night = await bill([["AMI 1", atNight]]);
    expect(lineOf(night, "AMI 1")).toMatchObject({ ReimbursableBasis: 12.3, TotalAmo: 7.38 });
    ranked(ald, night);
    expect([...paid(ald), ...paid(night)]).toEqual(["AMI 1 1", "AMI 1 0.5"]);
  });

  // An act that isn't reimbursed has a basis of 0. Were the increase simply subtracted, the act
  // that has it would weigh -9.15 and lose to its equal, hence the cases with NonRemboursableAMO.
  it.each([
    ["IM", QualifierCode.None],
    ["AMI 1", QualifierCode.None],
    ["IM", QualifierCode.NonRemboursableAMO],
    ["AMI 1", QualifierCode.NonRemboursableAMO],
  ])("pays the night increase that only %s has among equal acts (%s)", async (name, CostQualifier) => {
    const { prescribe, invoice, runPhase } = openInvoicedPractice();
    const prescription = await prescribe({ "21:00": ["PLU", "IM", "AMI 1"] }, { location: CareLocationType.Cabinet });
    for (const care of first(prescription.Treatments).TreatmentCares) {
      Object.assign(care, { CostQualifier, IncreaseCode: care.ngapName === name ? "N" : "" });
    }
    const built = await invoice(prescription);
    await runPhase(built);
    // PLU in full is 12.6, the second act at half 1.58, and its night increase 9.15. Had the other
    // equal act come second, the one with the increase would be free and the 9.15 lost.
    expect(built.invoice.TotalAmount).toBe(23.33);
  });

  it("goes by no amount for statistics", async () => {
    const { bill, sessionOf } = open();
    const invoice = await bill(["AIS 2", "AMI 2"]);
    // The mode must be set before the calculation, since a group receives it when it is built.
    // With no amounts to compare, the two acts tie at 2 and the alphabet puts AIS first; by price
    // AMI would win.
    const session = Object.assign(sessionOf(invoice), { ngapEngineMode: eNgapEngineMode.StatisticalCalculation });
    session.calculateInvoiceCoefficients();
    expect(paid(invoice)).toEqual(["AIS 2 2", "AMI 2 1"]);
  });

  it("refuses a line that isn't to be invoiced, before any coefficient is written", async () => {
    const { bill, ranked } = open();
    const invoice = await bill(["PLU", "AMI 3", "IM"]);
    Object.assign(lineOf(invoice, "IM"), forced(Ratio.NotToInvoice));
    expect(() => ranked(invoice)).toThrow("NgapEnums.Ratio");
    // Ranking would have brought AMI 3 down to 1.5, so the untouched values show that the error
    // comes before the first write.
    expect(paid(invoice)).toEqual(["PLU 4", "AMI 3 3", "IM 1"]);
  });

  it("orders lines by a key of class, coefficients, name and increase", async () => {
    const { bill, sessionOf, patient } = open();
    const invoice = await bill([["PSTD", atNight]], { patient: patient({ kilometers: 10 }) });
    const session = sessionOf(invoice);
    // The first key reads as class 16, 4 paid, 4 entered, PSTD and an increase of 9.15. In the
    // travel keys, one of the six blanks before the last 0 stands for the absent name and the
    // other five are padding.
    expect(session.careSessionItems.map((act) => getCoefficientOrderKey(session, act))).toEqual([
      "16   400   400PSTD   915",
      "03   100   100      0",
      "02   600   600      0",
    ]);
  });
});

describe("beside stored acts", () => {
  it("a new act takes the next rank, and loses the travel and the MAU", async () => {
    const { bill, stored, settled } = open();
    const earlier = await stored(["AMI 4"]);
    // The copy is taken ahead of the ranking, to prove that stored lines count for the ranks but
    // aren't changed themselves.
    const before = earlier.InvoiceItems.map(asSent);
    const invoice = await bill(["AMI 2"]);
    attach(invoice, "MAU", "AMI 2");
    settled(earlier, invoice);

    expect(paid(invoice)).toEqual(["AMI 2 1"]);
    expect(extras(invoice)).toEqual([]);
    expect(earlier.InvoiceItems.map(asSent)).toEqual(before);
  });

  // PLU has the greatest coefficient of the three, yet the stored acts have already used the paid
  // ranks and can't be moved down.
  it("even a greater new act is free after two in full", async () => {
    const { bill, stored, ranked } = open();
    const invoice = await bill(["PLU"]);
    ranked(await stored(["IM", "AMI 2"]), invoice);
    expect(paid(invoice)).toEqual(["PLU 4 G"]);
  });

  // The supplement makes 4 + 2.7 = 6.7, and the quantity makes 1 × 2 / 2 = 1. Recalculated from
  // the ratio alone, they would be 4 and 0.5.
  it("a stored line keeps a coefficient that its ratio alone doesn't give", async () => {
    const { bill, stored, ranked } = open();
    const earlier = await stored([
      ["AMI 4", { EhpadSupplementCoefficient: 2.7 }],
      ["IM", { Ratio: Half, OriginalQuantity: 2 }],
    ]);
    ranked(earlier, await bill(["AMI 2"]));
    expect(paid(earlier)).toEqual(["AMI 4 6.7", "IM 1"]);
  });

  it("a stored act that a new package includes notes it until the package is removed", async () => {
    const { bill, stored, ranked } = open();
    const earlier = await stored(["AMI 4"]);
    const session = ranked(earlier, await bill(["NUR1"]));
    const act = first(session.getSupportActs(), (act) => act.isAlreadyInvoiced());
    const makers = act.getPackageIncludedFreeMakerCareSessionItems();

    expect(makers.map(({ ngap }) => ngap?.NgapName)).toEqual(["NUR1"]);
    // In a fresh session this act would get a G. As it is already invoiced, its line stays as it
    // was and only the link to the package is kept.
    expect(paid(earlier)).toEqual(["AMI 4 4"]);
    // Removing the package must also clear the link, or the act would go on counting as included
    // in a package that is gone.
    session.removeCareSessionItems(makers);
    expect(act.getPackageIncludedFreeMakerCareSessionItems()).toEqual([]);
  });
});

describe("packages", () => {
  it("an injection beside a BSA becomes AMX at half, and may bring no IFA", async () => {
    const { bill, settled, sessionOf, patient } = open();
    const old = patient({ Birthday: "01/01/1925" });
    const invoice = await bill(["BSA", "IFI", "IM"], { patient: old });
    // Until the session is settled, the IM still has its IFA, so the same check that passes at the
    // end of this test fails here.
    expect(() => sessionOf(invoice).validateBSXWithNoIFA()).toThrow(
      "Un acte <strong>IFA</strong> est incompatible avec un acte <strong>BSA ou IFI</strong>\n" +
        `Vérifier le ou les rendez-vous suivants :\ndu 15/03/21 à 08:00\n du patient ${old.getFriendlyFullName()}`,
    );

    const session = settled(invoice);
    expect(paid(invoice).sort()).toEqual(["BSA 1", "IFI 1", "IM 0.5"]);
    expect(lineOf(invoice, "IM").AllowanceCode).toBe("AMX");
    expect(() => session.validateBSXWithNoIFA()).not.toThrow();
  });

  // The BSA is on the stored invoice and the IFA comes with the new one: the check looks at the
  // session as a whole, not at one invoice.
  it("a BSA may bring no IFA beside care that is already invoiced, either", async () => {
    const { bill, stored, sessionOf } = open();
    const session = sessionOf(await stored(["BSA"]), await bill(["IM"]));
    expect(() => session.validateBSXWithNoIFA()).toThrow("Un acte <strong>IFA</strong> est incompatible");
  });

  // The first PLU is kept from conversion by being already invoiced, the second by the
  // prescription type of the package beside it, which isAmxConversionApplicable receives along
  // with the date.
  it("only a new act is converted, and not beside an advanced-practice package", async () => {
    const { bill, stored, ranked } = open();
    const earlier = await stored(["PLU"]);
    ranked(earlier, await bill(["NUR1"]));
    const added = await bill(["PLU"]);
    ranked(added, Object.assign(await bill(["NUR1"]), { PrescriptionType: ePrescriptionType.IPA }));
    expect([earlier, added].map((invoice) => lineOf(invoice, "PLU").AllowanceCode)).toEqual(["AMI", "AMI"]);
  });

  it("a converted act loses what AMX forbids", async () => {
    const { bill, sessionOf, editingContext } = open();
    // The ban is put on AMX alone: the night increase is valid while PLU is still AMI, and falls
    // when convertAmiToAmx checks the increases again after changing the code.
    first(editingContext.allowanceDiverses, (row) => row.AllowanceCode === "AMX").CompatibleWithNight = false;
    const invoice = await bill(["NUR1", ["PLU", atNight]]);
    attach(invoice, "MAU", "PLU");
    sessionOf(invoice).convertAmiToAmx();
    expect(lineOf(invoice, "PLU")).toMatchObject({ AllowanceCode: "AMX", IncreaseCode: "" });
    // The MAU goes with the AMI code, but the IFA stays, because the conversion by itself doesn't
    // take travel away.
    expect(extras(invoice)).toEqual(["IFA of NUR1", "IFA of PLU"]);
  });

  it("an included act whose code can't be free is removed with its travel", async () => {
    const { bill, ranked, editingContext } = open();
    const { allowanceQualifiers } = editingContext;
    // makeFree looks for a row that allows G for the act's code. With the AMI rows gone it finds
    // none, and returns the act and its secondary acts for removal.
    replace(
      allowanceQualifiers,
      allowanceQualifiers.filter((row) => row.AllowanceCode !== "AMI"),
    );
    const invoice = await bill(["NUR1", "AMI 4"]);
    const session = ranked(invoice);
    expect([...paid(invoice), ...extras(invoice)]).toEqual(["NUR1 3", "IFA of NUR1"]);
    // What is left is NUR1 and its IFA, so the removed lines are gone from the session as well as
    // from the invoice.
    expect(session.careSessionItems).toHaveLength(2);
  });
});

describe("for an HAD or SSIAD organisation", () => {
  const { AllFull, FirstFullOtherHalf, LikeCDC, None } = eHadPsiadInvoicingMode;

  // The mode is read from the prescriber and the payer from the invoice, so both have to be set.
  // It changes the invoice it is given and returns that same object.
  function paidBy(invoice: Invoice, mode: eHadPsiadInvoicingMode | null): Invoice {
    required(invoice, "Prescriber").HadInvoicingMode = mode;
    return Object.assign(invoice, { SecureType: SecureType.HadSsiad });
  }

  // The acts combine a diabetes pair, an act forced free and one entered as free. LikeCDC respects
  // all three: PSTD and ISCI share the first rank, and the two others stay free. The other modes
  // set them aside, so AMI 3 is paid in spite of its forced ratio, and with None ISCI falls to the
  // third place and is free.
  it.each([
    [AllFull, ["PSTD 4", "AMI 3 3", "ISCI 1", "IM 1"]],
    [FirstFullOtherHalf, ["PSTD 4", "AMI 3 1.5", "ISCI 0.5", "IM 0.5"]],
    [None, ["PSTD 4", "AMI 3 1.5", "ISCI 1 G", "IM 1 G"]],
    [LikeCDC, ["PSTD 4", "AMI 3 3 G", "ISCI 1", "IM 1 G"]],
  ])("its mode %i decides", async (mode, expected) => {
    const { bill, ranked } = open();
    const invoice = await bill(["PSTD", ["AMI 3", forced(Free)], "ISCI", ["IM", { QualifierCode: "G" }]]);
    ranked(paidBy(invoice, mode));
    expect(paid(invoice)).toEqual(expected);
  });

  it.each([AllFull, FirstFullOtherHalf, None])("its mode %i pays the travel beside a package in full", async (mode) => {
    const { bill, ranked, patient } = open();
    const invoice = await bill(["BSA", "IM"], { patient: patient({ Birthday: "01/01/1925" }) });
    ranked(paidBy(invoice, mode));
    // FirstFullOtherHalf halves the acts after the first, and None makes those after the second
    // free. An IFI of 1 shows that the travel takes no part in those ranks.
    expect(paid(invoice)).toContain("IFI 1");
  });

  // In a common ranking PLU, at 4, would take the first rank and leave IM 0.5. The two payers are
  // ranked apart, so each has a first rank of its own.
  it("its acts don't push down those of the insurance", async () => {
    const { bill, ranked } = open();
    const invoice = await bill(["IM"]);
    const session = ranked(paidBy(await bill(["PLU"]), LikeCDC), invoice);
    expect(paid(invoice)).toEqual(["IM 1"]);
    expect(session.isOnlyHadSsiadCares()).toBe(false);
  });

  it("it must have a mode, and can't make an HN act free", async () => {
    const { bill, ranked } = open();
    const invoice = await bill(["PLU", "IM", "HN"]);
    expect(() => ranked(paidBy(invoice, null))).toThrow("n'a pas de mode de facturation pour les HAD");
    // The same invoice is used again, its missing mode now replaced by None. HN comes third behind
    // PLU and IM, where this mode would make it free, and that is refused. The expected text stops
    // before the patient's name, as toThrow accepts a part of the message.
    expect(() => ranked(paidBy(invoice, None))).toThrow(
      "Il n'est pas possible de rendre Gratuit un acte HN.\n\nVérifiez le rendez-vous du 15/03/21 à 08:00 du patient ",
    );
  });
});
