/*
 * Runs the forcing manager on fixture invoices and compares the letters that it leaves on them and
 * on their lines. Each block alters one source of truth, either the patient's card or the rows of
 * the billing tables, and expects the indicator that answers to it. Invoices are changed in place,
 * so the helpers hand back or read the very invoice that was checked. The first two blocks look at
 * the invoice's own indicators, and the last one at those of its lines, on an invoice that the
 * simulated practice has priced.
 */
import { describe, expect, it, vi } from "vitest";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first } from "../../../foundation/lists/elements.js";
import { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import { aContextOf } from "../../../invoicing/contexts/contexts.fixture.js";
import { AllowanceAssociation } from "../../../records/acts/allowances/AllowanceAssociation.js";
import { AllowanceSmg } from "../../../records/acts/allowances/AllowanceSmg.js";
import { adriSupport, attestationSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { AmoAllowingAtFseSending } from "../../../records/amo/accidents/AmoAllowingAtFseSending.js";
import { AmoRefusingAvpFse } from "../../../records/amo/accidents/AmoRefusingAvpFse.js";
import { AmoCoverageAllowance } from "../../../records/amo/coverages/AmoCoverageAllowance.js";
import { AmoCoverageSpeciality } from "../../../records/amo/coverages/AmoCoverageSpeciality.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { anAmoSupport, anInvoice, march } from "../../../records/invoices/invoices.fixture.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { aPatient, aPrescriber } from "../../../records/people/people.fixture.js";
import { amcGroup, chosenCard, mutualGroup } from "../../../records/vitale/vitale.fixture.js";
import { openPractice } from "../../../simulation/practice/practice.fixture.js";
import { adriRights } from "../../securing/securing.fixture.js";
import { ForcingIndicatorManager } from "./ForcingIndicatorManager.js";

/**
 * Tables that a case doesn't name stay as a new BillingContext has them. The given invoice is
 * returned only so that a caller can read its letters in the same expression.
 */
function check(invoice: Invoice, tables: Partial<BillingContext> = {}): Invoice {
  const done = vi.fn();
  const context = aContextOf([], Object.assign(new BillingContext(), tables));
  new ForcingIndicatorManager(context).checkForcingIndicators([invoice], done);
  // Nothing is awaited before this line, so it also proves that the callback came before the
  // method returned, and came exactly once.
  expect(done.mock.calls).toEqual([[true]]);
  return invoice;
}

function holderOf(beneficiary: Record<string, unknown>) {
  const patient = aPatient();
  patient.setVitale(chosenCard(beneficiary));
  return patient;
}

/**
 * A table of a single row, unpublished unless the values say otherwise: they are assigned last, so
 * a case can pass IsCdcSv: true. The row is a real instance of its class, which the error text of
 * the accident tables relies on for its name.
 */
const own = <Row extends object>(Class: new () => Row, values: Partial<Row>) => [
  Object.assign(new Class(), { IsCdcSv: false }, values),
];
/**
 * The flow has to be an electronic one, because the test for "S" gives up before it looks at the
 * card when it isn't.
 */
const service = (BeneficiaryAmoServiceCode: BeneficiaryAmoServiceCode) => ({
  AmcFlowType: AmcFlowType.InFse,
  AmoSupport: anAmoSupport({ BeneficiaryAmoService: true, BeneficiaryAmoServiceCode }),
});

describe("the AMO domain", () => {
  // A function, like the other builders here, so that each case gets a patient and a card of its
  // own.
  const noRights = () => holderOf({ G105: [] });
  // The speciality comes from the prescriber fixture, so the row matches an invoice written by
  // that prescriber; without a prescriber the table isn't searched at all.
  const bySpeciality = () => ({
    amoCoverageSpecialities: own(AmoCoverageSpeciality, { SpecialityCode: aPrescriber().SpecialityCode ?? undefined }),
  });
  // An unpublished row would force the invoice whatever the fund accepts. The cases therefore pass
  // IsCdcSv: true, which leaves AvpFseRefused alone to decide between "W" and nothing.
  const refusal = (values: Partial<AmoRefusingAvpFse>) => ({
    amoRefusingAvpFse: own(AmoRefusingAvpFse, { RegimeCode: "01", CaisseCode: "751", ...values }),
  });
  const accident = { PrivacyAccidentDate: march(1) };

  // Some cases meet several conditions at once. Third paying without rights also enters a service
  // that the card lacks, and the expected "Y" shows what remains once both letters have merged.
  // The degraded invoice starts with "M", has no rights and meets an unpublished speciality row,
  // yet ends blank, because without a card the check clears indicator 1 instead of testing it.
  it.each<[string, string, () => Partial<Invoice>, () => Partial<BillingContext>]>([
    ["an ordinary invoice", "", () => ({}), () => ({})],
    ["a letter of the AMO phase", "A", () => ({ AmoForcingCode: "A" }), () => ({})],
    ["a service that the card lacks", "S", () => service(1), () => ({})],
    ["the card's own service", "", () => ({ ...service(1), Patient: holderOf({ P15: "01" }) }), () => ({})],
    [
      "that service with other dates",
      "S",
      () => ({ ...service(1), Patient: holderOf({ P15: "01", P16: "202401010000" }) }),
      () => ({}),
    ],
    ["an ACS that the card lacks", "", () => service(BeneficiaryAmoServiceCode.AcsTpiA), () => ({})],
    ["third paying without rights", "Y", () => ({ ...service(1), Patient: noRights() }), () => ({})],
    ["third paying without card data", "Y", () => ({ Patient: aPatient() }), () => ({})],
    ["free care without rights", "", () => ({ RiskType: RiskType.FreeCare, Patient: noRights() }), () => ({})],
    [
      "free care by an own row",
      "Z",
      () => ({ RiskType: RiskType.FreeCare }),
      () => ({ allowanceSmgs: own(AllowanceSmg, { AllowanceCode: "AMI" }) }),
    ],
    ["an own row for the prescriber", "U", () => ({}), bySpeciality],
    ["that row without a prescriber", "", () => ({ Prescriber: null }), bySpeciality],
    [
      "an own row for an act",
      "U",
      () => ({}),
      () => ({ amoCoverageAllowances: own(AmoCoverageAllowance, { AllowanceCode: "IK" }) }),
    ],
    [
      "an own row for another act",
      "",
      () => ({}),
      () => ({ amoCoverageAllowances: own(AmoCoverageAllowance, { AllowanceCode: "AIS" }) }),
    ],
    [
      "a private accident that the fund refuses",
      "W",
      () => accident,
      () => refusal({ IsCdcSv: true, AvpFseRefused: true }),
    ],
    ["one that it takes", "", () => accident, () => refusal({ IsCdcSv: true })],
    [
      "a degraded invoice",
      "",
      () => ({ SecureType: SecureType.SV_Degraded, AmoForcingCode: "M", Patient: noRights() }),
      bySpeciality,
    ],
  ])("%s gives %j", (_, letter, values, tables) => {
    expect(check(anInvoice(undefined, values()), tables()).AmoForcingCode).toBe(letter);
  });

  // Each code reads "regime fund centre" and may stop early: "01 751" leaves the centre null, and
  // "" gives the row without a regime. The search treats null, undefined and an empty string alike
  // as blank.
  function workAccident(...rows: [code: string, IsCdcSv: boolean][]) {
    const amoAllowingAtFseSending = rows.flatMap(([code, IsCdcSv]) => {
      const [RegimeCode = "", CaisseCode, CentreCode = null] = code.split(" ");
      return own(AmoAllowingAtFseSending, { RegimeCode, CaisseCode, CentreCode, IsCdcSv });
    });
    return check(anInvoice(undefined, { RiskType: RiskType.WorkAccident }), { amoAllowingAtFseSending }).AmoForcingCode;
  }

  it("judges a work accident by the most precise row of its fund", () => {
    // The row of centre 0001 is found first, so the unpublished row of its fund is never reached.
    expect(workAccident(["01 751 0001", true], ["01 751", false])).toBe("");
    // Centre 0002 isn't the invoice's. On the next round, which wants a blank centre, that row is
    // left out and "01 751" matches; it is unpublished, hence "W", although the row of the regime
    // is published.
    expect(workAccident(["01 751 0002", true], ["01 751", false], ["01", true])).toBe("W");
    // Fund 752 doesn't match, so the search falls back to regime 01, and the row without a regime
    // isn't consulted.
    expect(workAccident(["01 752", false], ["01", true], ["", false])).toBe("");
    expect(workAccident(["02", true], ["", false])).toBe("W");
    // Regime 02 is another one and no blank row can stand in for it. A table that has rows but no
    // answer is an error, whereas an empty table forces nothing.
    expect(() => workAccident(["02", true])).toThrow(
      "aucun résultat pour le contrôle du forçage de la table 11.X « AmoAllowingAtFseSending »",
    );
    // Two rows of equal precision are refused even though both are published and would give the
    // same answer.
    expect(() => workAccident(["01", true], ["01", true])).toThrow("plusieurs résultats");
  });
});

describe("the AMC domain", () => {
  const { InFse, InDre, InDrp } = AmcFlowType;
  // A period that ended with 2023, against the rights of 2024 that the attestations below are
  // given.
  const expired = { G108: [{ P01: "202301010000", P02: "202312310000" }] };
  const entered = (fields: object) => () => attestationSupport({ ...rightsOfYear(2024), ...fields }, anAmoSupport());

  /** Without a support of its own the invoice takes the card's. */
  function covered(groups: Record<string, unknown>, support: (() => AmcSupportBase) | null, values: Partial<Invoice>) {
    // The groups go onto the card whether or not the invoice uses them, so a support of its own
    // can be compared with a card that holds another mutual or none.
    const Patient = holderOf(groups);
    const AmcSupport = support?.() ?? Patient.getVitale()?.toVitaleAmcSupport(true);
    // The values come last and may replace the flow: InDrp takes the complementary off the
    // electronic route, and InDre moves its letter from indicator 1 to indicator 2.
    return anInvoice(undefined, { Patient, AmcSupport, AmcFlowType: InFse, AmcPayingThird: true, ...values });
  }

  // The expected pair is indicator 1, then indicator 2. The first case accepts closed rights while
  // the card's are open, and stays blank: amcRightsForcing counts only when the rights are really
  // closed. With the expired period the same flag gives "D", in the first place for an FSE and in
  // the second for a DRE.
  it.each<[string, string[], Record<string, unknown>, (() => AmcSupportBase) | null, Partial<Invoice>]>([
    ["the card's mutual", ["", ""], { G107: mutualGroup() }, null, { amcRightsForcing: true }],
    ["its closed rights, forced", ["D", ""], { G107: mutualGroup(expired) }, null, { amcRightsForcing: true }],
    ["another mutual", ["N", ""], { G107: mutualGroup() }, entered({ mutnum: "87654321" }), {}],
    ["that mutual on paper", ["", ""], {}, entered({ mutnum: "87654321" }), { AmcFlowType: InDrp }],
    ["the card's CMU-C", ["", ""], { G107: mutualGroup({ P01: "99999997" }) }, null, {}],
    ["a CMU-C by attestation", ["N", ""], {}, entered({ CmuOrAmeType: CmuOrAmeType.CmuC }), {}],
    [
      "a mutual from ADRi",
      ["", ""],
      {},
      () => adriSupport({ mutnum: "87654321" }, anAmoSupport()),
      { AmoSupport: adriRights(), AmoPayingThird: false },
    ],
    ["the card's AMC zone", ["", ""], { G109: amcGroup() }, null, { AmcFlowType: InDre }],
    [
      "its closed rights, forced",
      ["", "D"],
      { G109: amcGroup({ P06: "202401310000" }) },
      null,
      { AmcFlowType: InDre, amcRightsForcing: true },
    ],
  ])("%s gives %j", (_, letters, groups, support, values) => {
    const { AmoForcingCode, AmcForcingCode } = check(covered(groups, support, values));
    expect([AmoForcingCode, AmcForcingCode]).toEqual(letters);
  });

  it("merges its letter with the AMO's, and takes it back once its reason has gone", () => {
    // Two reasons meet here: a service that the card lacks gives "S", and a mutual that it doesn't
    // hold gives "N". The invoice has one indicator for both, which becomes "H".
    const invoice = check(covered({}, entered({ mutnum: "87654321" }), service(1)));
    const recheck = () => {
      // The recheck reads no tables, so an empty context is enough. It finishes before it returns,
      // and the letter can be read on the next line.
      new ForcingIndicatorManager(aContextOf([])).recheckInvoiceLevelAmcDomainForcingIndicators([invoice], () => {});
      return invoice.AmoForcingCode;
    };
    // Checking again without any change must give "H" once more, so the removal and the new
    // marking have to balance.
    expect([invoice.AmoForcingCode, recheck()]).toEqual(["H", "H"]);
    // Once the complementary goes by paper it no longer adds its letter, so only the "S" of the
    // service is left.
    invoice.AmcFlowType = InDrp;
    expect(recheck()).toBe("S");
  });
});

describe("the lines", () => {
  // The result is ignored, which lets a case put two changes into one array expression.
  type Change = (act: InvoiceItem, tables: BillingContext) => unknown;
  // Edits the rows in place and touches AMI alone, so the second line of the invoice keeps its
  // published rows and should stay unmarked.
  const disown = (rows: { AllowanceCode: string; IsCdcSv: boolean }[]) => {
    for (const row of rows) if (row.AllowanceCode === "AMI") row.IsCdcSv = false;
  };

  async function marked(realSecureType: SecureType, change: Change): Promise<string[]> {
    const practice = openPractice();
    const { invoice, billingContext } = await practice.invoice(await practice.prescribe({ "08:00": ["AMI 4"] }));
    invoice.realSecureType = realSecureType;
    // The change comes after the invoicing, so the prices rest on the untouched tables and only
    // the check meets the altered ones.
    change(first(invoice.InvoiceItems), billingContext);
    return [...check(invoice, billingContext).InvoiceItems].map(
      (line) => `${line.AmoForcingCode}/${line.AmcForcingCode}`,
    );
  }

  // Each string is indicator 3, a slash, then indicator 4, for the AMI and for the line that
  // follows it. Where the AMI is both forced and unpublished, "5" outlasts "A". Emptying the
  // allowances marks both lines, since a row that isn't found counts as unpublished. The IFA gets
  // "C" because its association names AIS and the only other act is an AMI.
  it.each<[string, string[], Change]>([
    ["published rows", ["/", "/"], () => {}],
    ["an own allowance", ["A/", "/"], (_, tables) => disown(tables.allowances)],
    ["a missing allowance", ["A/", "A/"], (_, tables) => tables.allowances.splice(0)],
    [
      "a forced AMO part of one",
      ["5/", "/"],
      (act, tables) => [Object.assign(act, { TotalAmoForcing: true }), disown(tables.allowances)],
    ],
    ["an own beneficiary row", ["C/", "/"], (_, tables) => disown(tables.allowanceBeneficiaries)],
    ["an own miscellaneous row", ["C/", "/"], (_, tables) => disown(tables.allowanceDiverses)],
    ["an own speciality row", ["C/", "/"], (_, tables) => disown(tables.allowanceSpecialities)],
    [
      "an own qualifier row",
      ["C/", "/"],
      (act, tables) => [Object.assign(act, { QualifierCode: "G" }), disown(tables.allowanceQualifiers)],
    ],
    ["that row, unused", ["/", "/"], (_, tables) => disown(tables.allowanceQualifiers)],
    [
      "an IFA with an act that it can't go with",
      ["/", "C/"],
      (_, tables) =>
        tables.allowanceAssociations.push(
          Object.assign(new AllowanceAssociation(), {
            AllowanceCode: "IFA",
            SupportCodes: "AIS",
            CdcSvSupportCodes: "AIS",
          }),
        ),
    ],
    ["a forced AMC part", ["/1", "/"], (act) => Object.assign(act, { TotalAmcForcing: true })],
    [
      "one that the STS call forced",
      ["/F", "/"],
      (act) => Object.assign(act, { TotalAmcForcing: true, AmcForcingCode: "F" }),
    ],
    ["one that is forced no more", ["/", "/"], (act) => Object.assign(act, { AmcForcingCode: "F" })],
  ])("%s: %j", async (_, expected, change) => {
    // A degraded invoice has no card, yet its lines are still judged by the tables.
    expect(await marked(SecureType.SV_Degraded, change)).toEqual(expected);
  });

  it("carry no forcing on paper", async () => {
    // Both the flags and the codes are set, since a flag left standing would bring its code back
    // at the next marking.
    const forced = { TotalAmoForcing: true, AmoForcingCode: "A", TotalAmcForcing: true, AmcForcingCode: "1" };
    expect(await marked(SecureType.Paper, (act) => Object.assign(act, forced))).toEqual(["/", "/"]);
  });
});
