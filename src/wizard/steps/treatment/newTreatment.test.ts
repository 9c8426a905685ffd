/*
 * Checks what a new treatment takes from the previous one, from the settings and from the
 * speciality's defaults. Each test prepares a practice, changes the shared settings or
 * configuration, and only then builds the treatment, because the values are read during the build.
 * The cases cover a nurse's units and a physiotherapist's sessions, which have neither period nor
 * rhythm.
 */
import { expect, test } from "vitest";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { HpExecute } from "../../../records/people/professionals/HpExecute.js";
import { aTreatment } from "../../../records/prescriptions/prescriptions.fixture.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { PrescriptionParameter } from "../../../records/settings/PrescriptionParameter.js";
import { openSteps } from "../steps.fixture.js";
import { TreatmentJPCModel } from "./TreatmentJPCModel.js";

const { Days, Weeks, Acts, Rdvs, None } = CareDurationType;

function build(settings: Partial<PrescriptionParameter>, Treatments: Treatment[] = []) {
  const { contextOf } = openSteps();
  // The values go into the object that current() returns, which is where the build reads them, so
  // they must be written before the call.
  Object.assign(PrescriptionParameter.current(), settings);
  return TreatmentJPCModel.buildNewTreatment(contextOf({ Treatments }).prescription, []);
}

test("settings that the host leaves out fall back to the speciality's", () => {
  const absent = {
    CareLocationType: null,
    CareDurationType: null,
    CareIntervalType: null,
    AutomaticMauAddingAllowed: null,
  };
  // The null setting for Mau falls back to the default, whereas false for Mci is a real choice
  // that the fallback must not replace. Both are then inverted into the "Disabled" flags.
  expect(build({ ...absent, AutomaticMciAddingAllowed: false })).toMatchObject({
    CareLocation: CareLocationType.Domicile,
    CareDurationType: Days,
    CareBeginDate: day("01/03/2021"),
    CareEndDate: day("01/03/2021"),
    MauAddingDisabled: false,
    MciAddingDisabled: true,
    TreatmentIntervals: [{ IntervalType: CareIntervalType.AllDays, IntervalInDays: 1 }],
  });
});

// Acts survive any setting, as they are counted. None is kept after a treatment in Weeks, but
// without a previous treatment it counts as no choice and gives the default, Days.
test.each([
  [Acts, Weeks, Acts],
  [Days, Weeks, Weeks],
  [Weeks, null, Days],
  [Weeks, None, None],
  [null, None, Days],
])("after a treatment in %s, the setting %s gives the unit %s", (previous, setting, expected) => {
  const treatments = previous === null ? [] : [aTreatment({ CareDurationType: previous })];
  expect(build({ CareDurationType: setting }, treatments).CareDurationType).toBe(expected);
});

test("the last treatment that remains gives the place, but not the begin", () => {
  // The deleted treatment stands last on purpose: it has to be skipped for the values of the one
  // before it.
  const treatments = [
    aTreatment({ CareLocation: CareLocationType.Cabinet, CareBeginHpId: "H1" }),
    aTreatment({ isDeleted: true }),
  ];
  expect(build({}, treatments)).toMatchObject({
    CareLocation: CareLocationType.Cabinet,
    CareBeginHpId: "H1",
    CareBeginDate: day("01/03/2021"),
  });
});

test.each([
  [["me", "other"], "H0"],
  [["me", "me"], null],
])("a physiotherapist counts sessions, and begins the care where only one pair is theirs: %j", (physicalIds, id) => {
  const { contextOf, config } = openSteps();
  Object.assign(config, { specialityCode: SpecialityCode.MasseurKine, logedHpId: "me" });
  // The pairs get the identifiers H0 and H1. With "me" in both, the choice is ambiguous and the
  // beginner stays null.
  const pairs = physicalIds.map((PhysicalHpId, i) => Object.assign(new HpExecute(), { Id: `H${i}`, PhysicalHpId }));
  const treatment = TreatmentJPCModel.buildNewTreatment(contextOf().prescription, pairs);
  expect(treatment).toMatchObject({
    CareDurationType: Rdvs,
    CareBeginDate: null,
    CareEndDate: null,
    CareBeginHpId: id,
  });
  expect(treatment.TreatmentIntervals).toHaveLength(0);
});
