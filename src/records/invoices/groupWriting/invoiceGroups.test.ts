/*
 * Checks the groups of an invoice as they are sent, first for formatting, then for the complements
 * of a line, then for the STS. Most cases override a few values of a fixture invoice, build its
 * groups and compare only the fields that matter. The last test follows one invoice through an STS
 * answer and back to formatting, so its steps depend on their order.
 */
import { describe, expect, it } from "vitest";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { eExecutePracticeMode } from "../../../codes/people/substitutes/eExecutePracticeMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { cardSupport, rightsOfYear } from "../../amc/amcSupports.fixture.js";
import { aNurse, aPatient } from "../../people/people.fixture.js";
import type { Hp } from "../../people/professionals/Hp.js";
import { HpExecute } from "../../people/professionals/HpExecute.js";
import { TreatmentCareAgreement } from "../../prescriptions/cares/TreatmentCareAgreement.js";
import { TreatmentWorkAccident } from "../../prescriptions/prescription/TreatmentWorkAccident.js";
import { chosenCard, mutualGroup } from "../../vitale/vitale.fixture.js";
import type { Invoice } from "../invoice/Invoice.js";
import {
  aConvention,
  aCoveredInvoice,
  aLine,
  anAmoSupport,
  anInvoice,
  answerAsSts,
  aVisit,
  march,
  priced,
} from "../invoices.fixture.js";
import type { InvoiceItem } from "../line/InvoiceItem.js";

const { SV_Degraded, Paper } = SecureType;

/**
 * Each call prices a new invoice, by default the lines of a visit, so no case inherits a buffer
 * from another.
 */
const groupsOf = (values: Partial<Invoice>, lines: InvoiceItem[] = aVisit()) =>
  asSent(priced(anInvoice(lines, values)).toFsvGroups());

/**
 * A function, so that each case gets its own support.
 */
const adriRights = () =>
  anAmoSupport({
    AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi,
    ADRiRightsSupportCode: "7",
    ADRiQueryResponseDate: march(30),
  });

describe("for formatting", () => {
  it("writes the groups of a secured FSE, and those of a substitute who signs it", () => {
    const groups = groupsOf({});
    // Comparing the list of keys fixes their order as well, and proves that optional groups such
    // as G1321 and G1420 are left out altogether.
    expect(Object.keys(groups)).toEqual([
      "G1110",
      "G1120",
      "G1130",
      "G1140",
      "G1211",
      "G1310",
      "G1410",
      "G1511",
      "G16X0",
      "G1910",
    ]);
    // The three lines of the visit give three kinds of group, in line order.
    expect(groups.G16X0).toMatchObject([{ Id: 1610 }, { Id: 1620 }, { Id: 1630 }]);
    const SignatoryHp = aNurse({
      Id: "hp-2",
      RppsNumber: "10001234565",
      ExecutePracticeMode: eExecutePracticeMode.SubstituteWithCPS,
    });
    expect(Object.keys(groupsOf({ SignatoryHp }))).toEqual(expect.arrayContaining(["G1150", "G1151"]));
  });

  // An undefined expectation means that group 1420 must be absent. In the fallback row only
  // realSecureType is degraded, and the proof stays "4"; when SecureType itself is degraded it
  // drops to "0".
  it.each<[string, () => Partial<Invoice>, object | undefined]>([
    ["a paper invoice", () => ({ SecureType: Paper }), undefined],
    ["free care", () => ({ SecureType: Paper, RiskType: RiskType.FreeCare }), { P01: "1", P02: "", P03: "" }],
    ["ADRi", () => ({ AmoSupport: adriRights() }), { P01: "7", P02: "202403300000", P03: "" }],
    ["a fallback to the degraded mode", () => ({ realSecureType: SV_Degraded }), { P01: "4", P02: "", P03: "" }],
    ["no document", () => ({ SecureType: SV_Degraded }), { P01: "0", P02: "", P03: "" }],
  ])("proves the rights of %s", (_, values, expected) => {
    expect(groupsOf(values()).G1420).toEqual(expected);
  });

  // The empty date must come out as "" and a real one as year, month, day and four zeros. The
  // amount 56.78 becomes "00005678": hundredths, padded to eight digits.
  it.each<[Partial<Invoice>, object]>([
    [{ LocalPlan: true, PrivacyAccidentDate: emptyDate() }, { G1511: { P01: "", P02: "" } }],
    [
      { SecureType: SV_Degraded, CoverageCode: 105, PrivacyAccidentDate: march(2) },
      { G1511: { P01: "202403020000", P02: "N" } },
    ],
    [{ SecureType: SV_Degraded, CoverageCode: 105, useVitaleCoverage: true }, { G1511: { P02: "O" } }],
    [{ RiskType: RiskType.Maternity, MaternityDate: march(2) }, { G1512: { P01: "202403020000" } }],
    [{ RiskType: RiskType.FreeCare, AmoSupport: anAmoSupport({ SmgAmount: 56.78 }) }, { G1515: { P01: "00005678" } }],
    [
      {
        RiskType: RiskType.WorkAccident,
        TreatmentWorkAccident: Object.assign(new TreatmentWorkAccident(), { AccidentDate: march(2) }),
      },
      { G1513: { P01: "202403020000" } },
    ],
  ])("names the risk (%#)", (values, expected) => {
    const groups = groupsOf(values);
    expect(groups).toMatchObject(expected);
    // Works both ways: the first line has a group 1820 when the invoice has a G1511, and must have
    // none under the other risks.
    expect("G1820" in groups.G16X0[0]).toBe("G1511" in expected);
  });

  // toThrow looks for the text within the message, so a fragment is enough. The first two rows
  // come from getSentAmcSupport: the flow type is refused before the support is looked for.
  it.each<[Partial<Invoice>, string]>([
    [{ AmcFlowType: AmcFlowType.None }, "Le type de flux AMC doit d'abord être défini."],
    [{ AmcFlowType: AmcFlowType.InFse }, "Le support AMC est manquant."],
    [{ RiskType: RiskType.Maternity, MaternityDate: emptyDate() }, "La date présumée de grossesse"],
    [{ RiskType: RiskType.WorkAccident }, "Les informations de l'accident du travail ne sont pas renseignées"],
    [{ AmoSupport: adriRights(), AmoForcingCode: "A" }, "un indicateur de forçage AMO « A » de niveau facture"],
  ])("refuses an inconsistent invoice (%#)", (values, message) => {
    expect(() => groupsOf(values)).toThrow(message);
  });

  it("refuses lines that aren't numbered in their order", () => {
    const invoice = priced(anInvoice());
    // The lines that remain keep their numbers, so number 3 now sits at index 1, where 2 is
    // expected.
    invoice.removeInvoiceItem(2, true);
    expect(() => invoice.toFsvGroups()).toThrow("Le N° de ligne ne correspond pas à son index dans la liste");
  });
});

describe("the complements of a line", () => {
  // The invoice has this one line, hence "0001" in the P01 of its complements.
  const complementsOf = (values: Partial<InvoiceItem>) => groupsOf({}, [aLine(values)]).G16X0[0];

  // A null date and the empty date are both sent as "". The refused agreement has a date and still
  // gives no group.
  it.each<[Partial<TreatmentCareAgreement>, object | undefined]>([
    [
      { ResponseCode: "0", SendDate: march(2) },
      { P01: "0001", P02: "0", P03: "202403020000", P04: "" },
    ],
    [
      { ResponseCode: "9", SendDate: emptyDate() },
      { P01: "0001", P02: "9", P03: "", P04: "" },
    ],
    [
      { ResponseCode: "9", SendDate: null },
      { P01: "0001", P02: "9", P03: "", P04: "" },
    ],
    [{ ResponseCode: "R", SendDate: march(2) }, undefined],
  ])("the prior agreement %o", (agreement, expected) => {
    const values = {
      AgreementRequired: true,
      TreatmentCareAgreement: Object.assign(new TreatmentCareAgreement(), agreement),
    };
    expect(complementsOf(values).G1840).toEqual(expected);
  });

  it("prevention is declared on acts only", () => {
    expect(complementsOf({ PreventionQualifier: "01" }).G2030).toEqual({ P01: "0001", P02: "O", P03: "01" });
    // The same qualifier on a travel allowance gives nothing. toGroup2030 doesn't test for this
    // itself, so the rule has to hold where the line calls it.
    expect(complementsOf({ PreventionQualifier: "01", AllowanceCode: "IFA" }).G2030).toBeUndefined();
  });

  // The Id differs from the holder's "hp-1", without which no group 1870 is expected. The last
  // digit of both numbers is sent in a field of its own: 756543219 gives "75654321" and "9".
  const colleague = {
    Id: "hp-2",
    InvoicingNumber: "756543219",
    RppsNumber: "10001234565",
    SpecialityCode: 26,
    ZidCode: 20,
    PracticeMode: PracticeMode.Salaried,
  };

  // Speciality and zone fall back to "24" and "10" for the colleague with gaps, and also for the
  // substitute, although that one still has 26 and 20.
  it.each<[string, Partial<Hp>, object | undefined]>([
    [
      "a colleague",
      {},
      { P02: "75654321", P03: "9", P04: "26", P05: "20", P06: "S", P07: "1", P08: "1000123456", P09: "5" },
    ],
    [
      "one with gaps",
      { ZidCode: 99, SpecialityCode: null, RppsNumber: null },
      { P04: "24", P05: "10", P06: "S", P08: "", P09: "" },
    ],
    ["a substitute", { PracticeMode: PracticeMode.Substitute }, { P02: "75654321", P04: "24", P05: "10", P06: "L" }],
    ["a substitute with a card", { ExecutePracticeMode: eExecutePracticeMode.SubstituteWithCPS }, undefined],
    ["one without number", { InvoicingNumber: "" }, undefined],
    ["the holder", { Id: "hp-1" }, undefined],
  ])("care given by %s", (_, values, expected) => {
    const pair = Object.assign(new HpExecute(), { PhysicalHp: aNurse({ ...colleague, ...values }) });
    // Only the listed fields are compared, so each row names just what it changes. An undefined
    // expectation requires the group to be absent.
    expect(complementsOf({ HpExecute: pair }).G1870).toEqual(expected && expect.objectContaining(expected));
  });
});

describe("for the STS", () => {
  it("adds both cards, the invoice's complementary and the ceiling", () => {
    // With this mutnum the invoice counts as CMU-C or coordinated ACS, which is what the "1" in
    // G3700 shows.
    const invoice = aCoveredInvoice({
      AmcSupport: cardSupport({ mutnum: Mutnum.CmuOperatedByAmo, ...rightsOfYear(2024) }),
    });
    expect(asSent(invoice.toStsGroups())).toMatchObject({
      G1: { P06: "DURAND" },
      G2: { P14: "24" },
      G101: { P08: "2550814168025", G104: [{ G107: { P01: Mutnum.CmuOperatedByAmo, P03: "62" } }] },
      G3700: { P01: "1", P02: "N" },
      G3730: { P01: "00386400" },
    });
    // Without an STS answer nothing is kept on the invoice, so each call builds a new content.
    expect(invoice.toStsGroups()).not.toBe(invoice.toStsGroups());
  });

  // No Vitale data are required in this mode, so group 101 is made from the patient and the AMO
  // support.
  it("takes the patient's file for a card in the degraded mode", () => {
    expect(asSent(aCoveredInvoice({ SecureType: SV_Degraded }).toStsGroups())).toMatchObject({
      G101: { P08: "2550599123456", G104: [{ G107: { P03: "01" } }] },
      G3700: { P01: "0" },
    });
  });

  // The formulas need both conditions: the second row fails for lack of third paying, the third
  // because the card names another mutual than the invoice.
  it.each([
    ["12345678", true, true],
    ["12345678", false, false],
    ["87654321", true, false],
  ])("with mutual %s on the card and third paying: %s, sends its formulas: %s", (P01, AmcPayingThird, expected) => {
    const invoice = aCoveredInvoice({ AmcPayingThird });
    invoice.Patient?.setVitale(chosenCard({ G107: mutualGroup({ P01 }), G111: { P01: "ABC" } }));
    expect(invoice.toStsGroups().isGroup111()).toBe(expected);
  });

  // In the last row the convention exists but its code is null. An invoice without a convention
  // uses "" and isn't refused.
  it.each<[Partial<Invoice>, string]>([
    [{ Patient: aPatient() }, "Les données Vitale sont absentes"],
    [{ pmssAmount: null }, "Le montant du PMSS doit d'abord être défini."],
    [{ amcConvention: aConvention({ validatedStsSwitchCode: null }) }, "Le code d'aiguillage STS n'a pas été validé"],
  ])("refuses what they can't price (%#)", (values, message) => {
    expect(() => aCoveredInvoice(values).toStsGroups()).toThrow(message);
  });

  it("their answer is formatted with the lines' current groups, and then serves no other call", () => {
    const invoice = aCoveredInvoice();
    // From here on the invoice holds this answer, so both functions reuse it instead of building
    // new groups.
    const buffer = answerAsSts(invoice);
    const line = invoice.getInvoiceItem(1);
    // One line without its group is enough to block the call, and the message gives that line's
    // number.
    line.stsBuffer = null;
    expect(() => invoice.toStsGroups()).toThrow("Le buffer STS est manquant sur l'acte n° 1.");

    // Restores a current group on the line, without which formatting would fail in the same way.
    line.stsBuffer = line.toGroup16X0(invoice, true);
    // The amount is removed after the line's group was made, so the zeros in P15 below show that
    // formatting rewrites it from the invoice.
    invoice.removeAmcAmount(line, true);
    // The answer itself is returned, not a copy, and this call marks it as prepared for
    // formatting. The STS call two lines below is refused for that reason, so it has to come last.
    expect(invoice.toFsvGroups()).toBe(buffer);
    expect(asSent(invoice.toFsvGroups()).G16X0[0].P15).toBe("0000000");
    expect(() => invoice.toStsGroups()).toThrow("Le buffer a été préparé pour un appel à SSV FormaterFacture.");
  });
});
