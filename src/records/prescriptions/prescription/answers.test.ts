/*
 * Checks how a prescription's answers follow a change made in the wizard, and how the care type of
 * a stored prescription is found again. Most tests build a prescription that already holds the new
 * value and then pass the former one to an `initWith…` operation, which compares the two and
 * clears or derives the rest. Several first pass an equal former value, to show that nothing moves
 * without a real change. The tables at the end of the care type tests and of the file fix the
 * order of precedence between risk, exemption, complementary and ALD.
 */
import { describe, expect, it } from "vitest";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcSupportAction } from "../../../codes/amc/AmcSupportAction.js";
import { AmoSupportedCareType } from "../../../codes/amo/AmoSupportedCareType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { attestationSupport, rightsOfYear } from "../../amc/amcSupports.fixture.js";
import { AmcSupportFromVitaleADRi } from "../../amc/support/AmcSupportFromVitaleADRi.js";
import { aPatient, aPrescriber } from "../../people/people.fixture.js";
import type { TreatmentCare } from "../cares/TreatmentCare.js";
import { aCare, anAmoSupport, aPrescription, aTreatment, march } from "../prescriptions.fixture.js";
import type { Prescription } from "./Prescription.js";

const { None, AllAld, AnyAld, Particular, Prevention, Maternity, FreeCare, CmuC, Other } = AmoSupportedCareType;
/**
 * Serves both as the starting state and as the expectation that nothing was cleared.
 */
const forced = { AmoRightsForcing: true, AmoRightsForcingAsked: true, AmcRightsForcing: true, AldForcing: true };
const withActs = (...acts: Partial<TreatmentCare>[]) => ({
  Treatments: [aTreatment({ TreatmentCares: acts.map((act) => aCare(act)) })],
});
/**
 * Deleted acts are left out, so an expected list can be shorter than the acts given to `withActs`.
 */
const aldFlags = (prescription: Prescription) =>
  prescription.getNotDeletedTreatmentCares().map((care) => care.AldRelated);
/**
 * The patient has an ALD, but the prescription doesn't yet say whether the care relates to it.
 */
const withAld = () => ({ AmoSupport: anAmoSupport("017510001", { AldBeneficiary: true }) });
/**
 * Builds a new object at each call, with the same `Id`. Passing a second one as the former support
 * thus tests the comparison by content, not by reference.
 */
const cmuC = () => attestationSupport({ Id: "cmu", mutnum: "99999997", ...rightsOfYear(2024) }, anAmoSupport());

describe("a change of the header", () => {
  // With this support the AMC reference date stays put when the prescription date moves, which
  // lets a test tell the two kinds of answers apart. `values` is spread last, so a test can take
  // the support away again.
  const inSeparateManagement = (values: Partial<Prescription>) => {
    const AmcSupport = attestationSupport(
      { ManagementType: AmcManagementType.Separate, AmcCode: "0000123456" },
      anAmoSupport(),
    );
    return aPrescription({ ...forced, AmcSupport, ...withActs({ AldRelated: true }), ...values });
  };

  it("clears the answers of the reference date that it moves, and no others", () => {
    const prescription = inSeparateManagement({ PrescriptionDate: march(2) });
    // An equal former date returns before any reference date is compared.
    prescription.initWithPrescriptionDate(march(2));
    expect(prescription).toMatchObject(forced);
    // Now the date has gone from 1 to 2 March. The former date is put on a clone only, so the
    // prescription still holds 2 March afterwards.
    prescription.initWithPrescriptionDate(march(1));
    expect(prescription).toMatchObject({
      AmoRightsForcing: false,
      AmoRightsForcingAsked: false,
      AldForcing: false,
      AmcRightsForcing: true,
      PrescriptionDate: march(2),
    });
    // The mark on the act belongs to the answers about the AMO rights, and goes with them.
    expect(aldFlags(prescription)).toEqual([false]);
  });

  it("to isolated acts clears both forcings where both dates move", () => {
    // Without the separate complementary, both reference dates follow the switch to isolated acts.
    const prescription = inSeparateManagement({ IsolatedCare: true, AmcSupport: null });
    prescription.initWithIsolatedCare(false);
    expect(prescription).toMatchObject({ AmoRightsForcing: false, AmcRightsForcing: false, IsolatedCare: true });
  });

  it("asks again whether another prescriber belongs to the SNCF, and drops an unused prevention qualifier", () => {
    const prescription = aPrescription({
      Prescriber: aPrescriber({ Id: "d1" }),
      SncfPrescriberAsked: true,
      PreventionQualifier: "AB",
    });
    // Another object with the same `Id` counts as the same prescriber, so the answer is kept.
    prescription.initWithPrescriber(aPrescriber({ Id: "d1" }));
    expect(prescription.SncfPrescriberAsked).toBe(true);
    prescription.initWithPrescriber(aPrescriber({ Id: "d2" }));
    // The flag was on and is now off, which makes the qualifier stale.
    prescription.initWithPreventionFlag(true);
    expect(prescription).toMatchObject({ SncfPrescriberAsked: false, PreventionQualifier: "" });
  });
});

it("keeps nothing of a patient's insurance for another patient", () => {
  const prescription = aPrescription({
    ...forced,
    AmcSupport: cmuC(),
    ADRiAmcSupport: new AmcSupportFromVitaleADRi(),
    MaternityDate: march(1),
    TreatmentWorkAccidentId: "at",
  });
  // The result is ignored: the call makes a selection for this step, so that the last expectation
  // can show that it doesn't outlive the patient.
  prescription.getSelectedAmcSupport(InvoiceStepMode.CreatingPrescription, AmcSupportAction.EditPrescriptionAmcSupport);
  // The argument here is the incoming patient, unlike the former value that the other operations
  // take. The same `Id` leaves everything in place.
  prescription.initWithPatient(aPatient({ Id: "patient-1" }));
  expect(prescription).toMatchObject(forced);
  prescription.initWithPatient(aPatient({ Id: "patient-2" }));
  expect(prescription).toMatchObject({
    AmoSupport: null,
    AmcSupport: null,
    ADRiAmcSupport: null,
    MaternityDate: null,
    TreatmentWorkAccidentId: null,
    AmoRightsForcing: false,
    AmcRightsForcing: false,
    AldForcing: false,
  });
  expect(prescription.getSelectedAmcSupport(InvoiceStepMode.CreatingPrescription, AmcSupportAction.None)).toBeNull();
});

describe("choosing a care type", () => {
  function choose(amoSupportedCareType: AmoSupportedCareType, values: Partial<Prescription> = {}): Prescription {
    const prescription = aPrescription({ amoSupportedCareType, ...values });
    // The former type is None, so each type in the tables counts as a change and third paying can
    // be proposed.
    prescription.initWithAmoSupportedCareType(None);
    return prescription;
  }

  // Each row lists only what its type decides. Other leaves third paying null because it is not an
  // exempted type, and doesn't assume a no, since this patient has no ALD. The second Maternity
  // row shows that the exemption is cleared even for risks that return before the ALD answers are
  // settled.
  it.each<[AmoSupportedCareType, Partial<Prescription>]>([
    [
      Prevention,
      { RiskType: RiskType.Disease, SpecificExemption: true, SpecificExemptionCode: "7", AmoPayingThird: true },
    ],
    [Particular, { SpecificExemptionCode: "3", MaternityDate: null }],
    [
      Other,
      { SpecificExemption: false, SpecificExemptionCode: " ", AmoPayingThird: null, PrescriptionAldAsked: false },
    ],
    [AnyAld, { PrescriptionAld: true, allAllowanceAldRelated: false, AmoPayingThird: true }],
    [
      Maternity,
      { RiskType: RiskType.Maternity, MaternityDate: march(1), AmoPayingThird: true, isPrivacyAccident: false },
    ],
    [Maternity, { SpecificExemption: false, SpecificExemptionCode: " " }],
  ])("%d gives %j", (careType, expected) => {
    // Every case starts with a maternity date and an exemption, so that a row can show them being
    // kept, replaced or cleared.
    expect(
      choose(careType, { MaternityDate: march(1), SpecificExemption: true, SpecificExemptionCode: "4" }),
    ).toMatchObject(expected);
  });

  // Leaving for Other wipes the marks only if all acts had them: [true, true] becomes [false,
  // false], while [true, false] was chosen act by act and stays. AnyAld never wipes them here.
  it.each([
    [AllAld, [true, false], [true, true]],
    [AnyAld, [true, true], [true, true]],
    [Other, [true, false], [true, false]],
    [Other, [true, true], [false, false]],
  ])("%d turns the ALD flags %j into %j", (careType, before, after) => {
    // The deleted act is unmarked; if it counted, the acts of the last row would no longer all be
    // related and their marks would survive.
    const acts = withActs(...before.map((AldRelated) => ({ AldRelated })), { isDeleted: true });
    const prescription = choose(careType, { PrescriptionAld: true, AldForcing: true, ...acts });
    expect([aldFlags(prescription), prescription.PrescriptionAld, prescription.AldForcing]).toEqual([
      after,
      true,
      true,
    ]);
  });

  it("without the ALD of a patient who has one counts as a no", () => {
    // `PrescriptionAld` is not set, so the forcing is dropped, and the question, which could be
    // displayed for this patient, is marked as asked.
    expect(choose(Other, { ...withAld(), AldForcing: true })).toMatchObject({
      PrescriptionAldAsked: true,
      AldForcing: false,
    });
  });
});

it("follows a new complementary with the care type and the third paying", () => {
  const prescription = aPrescription({ amoSupportedCareType: Other, AmcSupport: cmuC() });
  // The support is the same by content, so the care type stays Other although a CMU-C is present.
  prescription.initWithAmcSupport(cmuC());
  expect(prescription).toMatchObject({ amoSupportedCareType: Other, AmcPayingThird: null });
  // Going from no support to a CMU-C sets both third payings and replaces Other, a type that
  // follows the complementary.
  prescription.initWithAmcSupport(null);
  expect(prescription).toMatchObject({ amoSupportedCareType: CmuC, AmoPayingThird: true, AmcPayingThird: true });
  prescription.AmcSupport = null;
  prescription.initWithAmcSupport(cmuC());
  // Removal undoes the AMC's third paying, but the AMO's stays.
  expect(prescription).toMatchObject({ amoSupportedCareType: Other, AmoPayingThird: true, AmcPayingThird: false });
});

it("turns to free care when its agreement appears", () => {
  const prescription = aPrescription({
    RiskType: RiskType.Maternity,
    MaternityDate: march(1),
    AmoSupport: anAmoSupport("017510001", { SmgSupport: true }),
  });
  // The agreement was there before, so the maternity is left alone; only the step from false to
  // true switches to free care.
  prescription.initWithSmgDatas({ SmgSupport: true });
  expect(prescription.RiskType).toBe(RiskType.Maternity);
  prescription.initWithSmgDatas({ SmgSupport: false });
  expect(prescription).toMatchObject({
    RiskType: RiskType.FreeCare,
    amoSupportedCareType: FreeCare,
    MaternityDate: null,
    AmoPayingThird: true,
  });
});

// The risk decides first, and only a disease looks further: exemption, then complementary, then
// ALD. Code "3" gives a care type of its own and wins over the CMU-C, whereas "4" gives none and
// lets it through. An ALD without acts is AnyAld, because "all acts related" is false for an empty
// list. An act whose question was asked matters only if the patient has an ALD; otherwise the
// result is Other.
it.each<[string, Partial<Prescription>, AmoSupportedCareType | null]>([
  ["no risk", { RiskType: RiskType.None }, null],
  ["a maternity", { RiskType: RiskType.Maternity, PrescriptionAld: true }, Maternity],
  [
    "an exemption before a CMU-C",
    { SpecificExemption: true, SpecificExemptionCode: "3", AmcSupport: cmuC() },
    Particular,
  ],
  [
    "a CMU-C before an ALD",
    { SpecificExemption: true, SpecificExemptionCode: "4", AmcSupport: cmuC(), PrescriptionAld: true },
    CmuC,
  ],
  ["an ALD of all acts", { PrescriptionAld: true, ...withActs({ AldRelated: true }, { isDeleted: true }) }, AllAld],
  ["an ALD without acts", { PrescriptionAld: true, ...withActs() }, AnyAld],
  ["a denied ALD", { ...withAld(), PrescriptionAldAsked: true }, Other],
  ["an ALD still to ask for", withAld(), None],
  ["an ALD asked for an act", { ...withAld(), ...withActs({ AldQuestionAsked: true }) }, AnyAld],
  ["a plain disease", withActs({ AldQuestionAsked: true }), Other],
])("finds the care type of a stored prescription with %s", (_case, values, careType) => {
  const prescription = aPrescription(values);
  prescription.initAmoSupportedCareType();
  // The maternity question counts as already answered for a stored maternity, and for no other
  // row.
  expect([prescription.amoSupportedCareType, prescription.maternityRiskAsked]).toEqual([
    careType,
    careType === Maternity,
  ]);
});
