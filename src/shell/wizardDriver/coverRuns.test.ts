/*
 * Checks how an invoice is split between the AMO, the complementary and the patient, and by which
 * flow it is claimed, under many covers. Each case is a run that overrides the usual entries; play
 * takes it to the save, and describeInvoice turns the result into one string to compare. The first
 * table plays each run twice, on paper and then in SV_Visite, and expects the same parts. The
 * second plays each run once with the secure type it gives, and also looks at fields of the saved
 * invoice.
 */
import { describe, expect, test } from "vitest";
import { AmcManagementType } from "../../codes/amc/AmcManagementType.js";
import { AmcSupportAction } from "../../codes/amc/AmcSupportAction.js";
import { CmuOrAmeType } from "../../codes/amc/CmuOrAmeType.js";
import { AmcConventionSelectionAction } from "../../codes/amcPhase/AmcConventionSelectionAction.js";
import { EditingAldQuestionResponse } from "../../codes/amo/EditingAldQuestionResponse.js";
import { EditingDiseaseSpecificity } from "../../codes/amo/EditingDiseaseSpecificity.js";
import { EditingRiskType } from "../../codes/amo/EditingRiskType.js";
import { eHadPsiadInvoicingMode } from "../../codes/invoices/eHadPsiadInvoicingMode.js";
import { InvoicingFlowType } from "../../codes/invoices/InvoicingFlowType.js";
import { ReimbursementScope } from "../../codes/invoices/ReimbursementScope.js";
import { eSubstituteInvoiceMode } from "../../codes/people/substitutes/eSubstituteInvoiceMode.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { aldCoverageText } from "../../simulation/referenceData/nurse/coverages.js";
import {
  accident,
  ald,
  amc,
  amo,
  freeCare,
  header,
  type Json,
  maternity,
  play,
  type Run,
  risk,
  since2010,
  treatment,
} from "./coverRuns.fixture.js";
import { act, attestation, prescriber } from "./phone.fixture.js";

const { Paper, SV_Visite, SV_Degraded, HadSsiad } = SecureType;

/** "Fse_Only 9.06 + 0 + 6.04": the flow, and the parts of the AMO, the complementary and the patient. */
const describeInvoice = ({ FlowType, TotalAmo, TotalAmc, TotalPatient }: Invoice) =>
  `${InvoicingFlowType[FlowType]} ${TotalAmo} + ${TotalAmc} + ${TotalPatient}`;

/**
 * Replaces the card's usual G106 as a whole. The cases "0103" and "0105" rely on the coverage rows
 * 103 and 105 that the fixture adds.
 */
const covered = (P03: string, P04: string) => ({ G106: [{ ...since2010, P03, P04 }] });
const service = (P15: string) => ({ P15, P16: "202101010000", P17: "202112310000" });
const specificity = (editingDiseaseSpecificity: EditingDiseaseSpecificity) => ({
  [risk]: { editingDiseaseSpecificity },
});
const fromCard = { [amc]: { amc: AmcSupportAction.SelectVitaleCardAmc, thirdPayingMode: true } };

/**
 * The given fields come after the attestation's, so they win: a case names just what makes its
 * complementary differ. Third paying is on unless the case turns it off.
 */
const attested = (fields: Json, thirdPayingMode = true) => ({
  [amc]: {
    amc: AmcSupportAction.EditPrescriptionAmcSupport,
    thirdPayingMode,
    amcSupport: { ...attestation("M1"), ...fields },
  },
});

const mutual = { Mutnum: "12345674" };
const insurer = (AmcCode = "0022222222") => ({ Mutnum: "", AmcCode, ManagementType: AmcManagementType.Separate });
const ame = {
  ...attested({ Mutnum: "75500017", CmuOrAmeType: CmuOrAmeType.AmeB }),
  ...specificity(EditingDiseaseSpecificity.AmeB),
};
const noAmoThirdPaying = { [amo]: { thirdPayingMode: false } };
const pregnancyPresumedDate = "2020-07-05T00:00:00";

/**
 * Two visits, worth 15.10 and 5.65. The first is for the ALD and paid in full; the second is not,
 * as the answer "Non" says, and the AMO pays 60 % of it, 3.39. That gives 15.10 + 3.39 = 18.49,
 * and leaves 2.26 to the patient.
 */
const partlyAld: Run = {
  views: {
    [ald]: { aldSpecificQuestionResponse: EditingAldQuestionResponse.AnyAldCare },
    [treatment]: { cares: [act("PLU", { ald: true }), act("IM", { hour: "18:00:00" })] },
  },
  alerts: [["Acte en rapport avec l'ALD ?", "Non"]],
};

/**
 * The number is expected in two pieces: "210226346" becomes P02 "21022634" and P03 "6". The date
 * becomes "202102260000".
 */
const workAccident: Run = {
  views: {
    [risk]: { editingRiskType: EditingRiskType.WorkAccident },
    [accident]: {
      ...{ atDate: "2021-02-26T00:00:00", atNumberExists: true, atNumber: "210226346" },
      ...{ amoCodeExists: true, regimeCode: "01", caisseCode: "349", centreCode: "9881" },
    },
  },
  alerts: [["Présentation d'un feuillet AT ?", "Oui"]],
};

/**
 * 60 % of 15.10 is 9.06, which leaves 6.04: to the patient here, to the complementary in
 * completed.
 */
const usual = "9.06 + 0 + 6.04";
const inFull = "15.1 + 0 + 0";
const completed = "9.06 + 6.04 + 0";

describe("a cover gives the same parts on paper and in SV_Visite", () => {
  // The groups are compared only as far as a case names them: {} asks for nothing, and G1511: {}
  // just for the group's presence. The amount of 150 for free care is expected in cents over eight
  // digits, "00015000".
  test.each<[string, Run, parts: string, groups: Json]>([
    ["no third paying", { views: noAmoThirdPaying }, usual, { G1410: { P01: ReimbursementScope.NoTp } }],
    [
      "maternity",
      { views: { [risk]: { editingRiskType: EditingRiskType.Maternity, pregnancyPresumedDate } } },
      inFull,
      { G1512: { P01: "202007050000" } },
    ],
    [
      "a disease during a maternity",
      { card: covered("0", "0103"), views: { [maternity]: { maternitySpecificQuestionResponse: false } } },
      usual,
      { G1511: {} },
    ],
    ["work accident", workAccident, inFull, { G1513: { P01: "202102260000", P02: "21022634", P03: "6" } }],
    ["prevention", { views: specificity(EditingDiseaseSpecificity.Prevention) }, inFull, { G1511: {} }],
    [
      "free care",
      { views: { [risk]: { editingRiskType: EditingRiskType.FreeCare }, [freeCare]: { smgAmount: 150 } } },
      inFull,
      { G1515: { P01: "00015000" } },
    ],
    ["one visit of two for an ALD", { ...partlyAld, card: covered("1", "0100") }, "18.49 + 0 + 2.26", {}],
    [
      "care that is unrelated to the ALD",
      {
        card: covered("1", "0100"),
        views: { [ald]: { aldSpecificQuestionResponse: EditingAldQuestionResponse.NoAldCare } },
      },
      usual,
      {},
    ],
    [
      "a forced ALD",
      {
        views: {
          ...specificity(EditingDiseaseSpecificity.AllAld),
          [treatment]: { cares: [act("PLU", { ald: true })] },
        },
        alerts: [["Absence de prise en charge ALD", "Forcer la prise en charge ALD"]],
      },
      inFull,
      { G1440: { P01: "A" } },
    ],
    ["Alsace-Moselle", { card: covered("0", "0105") }, "13.59 + 0 + 1.51", {}],
    [
      "CMU-C on the card",
      { card: service("01"), views: { ...fromCard, ...specificity(EditingDiseaseSpecificity.CmuC) } },
      completed,
      { G1321: { P01: "89" } },
    ],
    ["ACS on the card", { card: service("12"), views: fromCard }, completed, { G1321: { P01: "91" } }],
    ["a mutual in single management", { views: attested(mutual) }, completed, { G1321: { P02: "12345674" } }],
    ["a mutual without third paying", { views: attested(mutual, false) }, usual, {}],
  ])("%s", async (_name, run, parts, groups) => {
    // On paper the complementary's part has a claim of its own, where SV_Visite keeps one flow for
    // both. The choice goes by the whole string, so a case with another share for the
    // complementary would get Fsp_Only here.
    const paperFlow = parts === completed ? "Fsp_And_Drp" : "Fsp_Only";
    expect(describeInvoice((await play(Paper, run)).invoice)).toBe(`${paperFlow} ${parts}`);
    const electronic = await play(SV_Visite, run);
    expect(describeInvoice(electronic.invoice)).toBe(`Fse_Only ${parts}`);
    expect(electronic.groups).toMatchObject(groups);
  });
});

/**
 * The rights end on 31 December 2020, before the care of 1 March 2021.
 */
const closedRights = { G105: [{ ...since2010, P02: "202012310000" }] };
const outdatedCard = "Données de la carte Vitale périmées";
/**
 * Any entry, whatever it holds, also makes the fixture add the second prescription that brings up
 * the step where it applies.
 */
const deferred = { noHpSmartcard: true };
const homeCare = { ...prescriber, IsHadSsiad: true, HadInvoicingMode: eHadPsiadInvoicingMode.AllFull };

// The secure type is the practice's, not always the invoice's: the last case starts in SV_Visite
// and is saved as Paper. Arrays must match in length, so in FseDres [{}] asks for one element and
// [{}, {}] for two, whatever they hold. Where two alerts share a title, their order decides which
// button is pressed.
test.each<[string, SecureType, Run, description: string, saved: Json]>([
  [
    "a typed ALD, for one visit of two",
    Paper,
    { ...partlyAld, file: { AldBeneficiary: true, AmoCoverageText: aldCoverageText } },
    "Fsp_Only 18.49 + 0 + 2.26",
    {},
  ],
  ["AME on paper", Paper, { views: ame }, "Drp_Only 0 + 15.1 + 0", {}],
  ["AME, secured later", SV_Degraded, { views: ame, entry: deferred }, "Fse_Only 0 + 15.1 + 0", { FseDres: [{}] }],
  ["an insurer by DRE", SV_Visite, { views: attested(insurer()) }, `Fse_And_Dre ${completed}`, { FseDres: [{}, {}] }],
  [
    "an insurer by DRE, secured later",
    SV_Degraded,
    { views: attested(insurer()), entry: deferred },
    `Fse_And_Dre ${completed}`,
    { SecureType: SV_Degraded, FseDres: [{}, {}] },
  ],
  [
    "third paying for the insurer alone",
    SV_Visite,
    { views: { ...noAmoThirdPaying, ...attested(insurer()) } },
    `Fse_And_Dre ${completed}`,
    { AmoPayingThird: false, AmcPayingThird: true },
  ],
  [
    "an insurer without a convention, claimed on paper",
    SV_Visite,
    { views: attested(insurer("0099999990")), withoutConvention: AmcConventionSelectionAction.ActivateDrp },
    `Fse_And_Drp ${completed}`,
    { FseDres: [{}] },
  ],
  [
    "closed rights that are forced",
    SV_Visite,
    { card: closedRights, alerts: [[outdatedCard, "Forcer le tiers-payant AMO"]] },
    `Fse_Only ${usual}`,
    { AmoPayingThird: true },
  ],
  [
    "closed rights that end the third paying",
    SV_Visite,
    {
      card: closedRights,
      alerts: [
        [outdatedCard, "Poursuivre, je vérifierai avant de facturer"],
        [outdatedCard, "Basculer la facture en Hors TP AMO"],
      ],
    },
    `Fse_Only ${usual}`,
    { AmoPayingThird: false },
  ],
  ["HAD", HadSsiad, { views: { [header]: { prescriber: homeCare } } }, `Dr_HadSsiad ${inFull}`, {}],
  ["a substitute who secures", SV_Visite, { substitute: eSubstituteInvoiceMode.Secured }, `Fse_Only ${usual}`, {}],
  [
    "a substitute who may only use paper",
    SV_Visite,
    { substitute: eSubstituteInvoiceMode.Paper },
    `Fsp_Only ${usual}`,
    { SecureType: Paper },
  ],
])("%s", async (_name, type, run, description, saved) => {
  const { invoice } = await play(type, run);
  expect(describeInvoice(invoice)).toBe(description);
  expect(invoice).toMatchObject(saved);
});
