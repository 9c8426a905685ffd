/*
 * Checks which third paying a new prescription is given by default. Each case builds a
 * prescription from a care type and some values, writes the user's settings into the practice's
 * configuration, applies the defaults and turns the two resulting flags into a short text.
 * Settings and results use the same words, so a row shows at once where the situation overrides
 * the settings.
 */
import { expect, test } from "vitest";
import { AmcManagementType } from "../../codes/amc/AmcManagementType.js";
import { AmcPecResponseThirdPayingMode as Pec } from "../../codes/amc/AmcPecResponseThirdPayingMode.js";
import { AmcSupportAction } from "../../codes/amc/AmcSupportAction.js";
import { BeneficiaryAmoServiceCode } from "../../codes/amc/BeneficiaryAmoServiceCode.js";
import { Mutnum } from "../../codes/amc/Mutnum.js";
import { AmoSupportedCareType as Care } from "../../codes/amo/AmoSupportedCareType.js";
import { CategoryCode } from "../../codes/people/professionals/CategoryCode.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import {
  amoService,
  attestationSupport,
  rightsOfYear,
  type SupportFields,
} from "../../records/amc/amcSupports.fixture.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { openPractice } from "../../simulation/practice/practice.fixture.js";
import { initThirdPayingModeToDefault } from "./thirdPayingDefaults.js";

/**
 * The rights cover 2021 unless a case says otherwise; 2019 stands for rights that are no longer
 * open. The fields come last, so a case can replace the mutnum or the rights.
 */
const amc = (fields: SupportFields = {}, year = 2021) => ({
  AmcSupport: attestationSupport({ mutnum: "12345674", ...rightsOfYear(year), ...fields }),
});
/**
 * An omitted year arrives in amc as undefined, which brings back its default of 2021.
 */
const answered = (PecThirdPayingMode: Pec, year?: number) =>
  amc({ PecResponsePresentation: true, PecThirdPayingMode }, year);
const electronic = { SecureType: SecureType.SV_Visite };
/**
 * The method is replaced on this one support only, and each call builds a new one, so the other
 * cases keep the real computation.
 */
const needsAttestation = () => {
  const values = amc();
  values.AmcSupport.getComputedManagementType = () => AmcManagementType.AttestationRequired;
  return values;
};

/** Settings and result name who is paid directly. */
const cases: [Care | null, () => Partial<Prescription>, settings: string, result: string][] = [
  [null, amc, "amo amc", "amo"],
  [Care.None, () => answered(Pec.ThirdPaying), "amc", ""],
  [Care.AllAld, amc, "", "amo amc"],
  [Care.Maternity, () => ({ amcSupportAction: AmcSupportAction.IgnoreAmcSupport }), "amc", "amo"],
  [Care.Maternity, () => answered(Pec.OffThirdPaying), "amc", "amo"],
  [Care.FreeCare, amc, "", "amo amc"],
  [Care.FreeCare, () => ({ ...amc(), ...electronic }), "amc", "amo"],
  [Care.FreeCare, () => ({ ...answered(Pec.NotSpecified), ...electronic }), "", "amo amc"],
  [Care.CmuC, amc, "", "amo amc"],
  [Care.CmuC, () => amc({}, 2019), "amc", ""],
  [Care.CmuC, () => answered(Pec.ThirdPaying, 2019), "amc", "amo amc"],
  [Care.Other, amc, "amc", "amo amc"],
  [Care.Other, amc, "amo", "amo"],
  [Care.Other, needsAttestation, "amc", ""],
  [Care.Other, () => amc({ mutnum: Mutnum.AcsTpiA }), "", "amo amc"],
  [Care.Other, () => amc({ mutnum: Mutnum.CmuOutgoing }), "amc", "amo"],
  [Care.Other, () => ({ AmoSupport: amoService(BeneficiaryAmoServiceCode.CmuOutgoing) }), "amc", "amo"],
  [Care.AllAld, () => ({ amoThirdPayingForcingRefused: true }), "amo amc", ""],
];

async function defaultsOf(values: Partial<Prescription>, settings: string, categories: CategoryCode[] = []) {
  const { config, prescribe } = openPractice();
  config.existingHpCategories = categories;
  // An empty text turns both settings off, and "amo amc" turns both on.
  Object.assign(config.prescriptionParams ?? {}, {
    AmoPayingThird: /amo/.test(settings),
    AmcPayingThird: /amc/.test(settings),
  });
  // A null action is neither None nor IgnoreAmcSupport, so the complementary counts as chosen
  // unless the case's own values, spread last, say otherwise.
  const prescription = await prescribe({ "08:00": ["AMI 4"] }, { values: { amcSupportAction: null, ...values } });
  initThirdPayingModeToDefault(prescription);
  return `${prescription.AmoPayingThird ? "amo" : ""} ${prescription.AmcPayingThird ? "amc" : ""}`.trim();
}

// For instance, CmuC with rights of 2019 proposes no AMC. The answer ThirdPaying contradicts that
// and flips it, the "amc" setting agrees, and the AMO follows: "amo amc". Without the answer the
// result is empty.
test.each(cases)("case %#: care type %s", async (amoSupportedCareType, values, settings, result) => {
  expect(await defaultsOf({ amoSupportedCareType, ...values() }, settings)).toBe(result);
});

// The refusal alone gives neither part, whatever the settings. The centre then brings back the AMO
// but not the AMC, although the setting asks for it.
test("a health centre is paid by the AMO even after a refusal", async () => {
  expect(await defaultsOf({ amoThirdPayingForcingRefused: true }, "amc", [CategoryCode.Etablissement])).toBe("amo");
});
