/*
 * Checks both directions of the helper: an appointment's location found from its treatments, and
 * the location billed once the appointment's own is known. Enum members stand in the tables, so
 * the cases hold for both numberings.
 */
import { describe, expect, test } from "vitest";
import { CareLocationType } from "./CareLocationType.js";
import { RdvCareLocationType, RdvCareLocationTypeHelper } from "./RdvCareLocationType.js";

const { None, Cabinet, Domicile, Gratuit, IFsansIK, IKsansIF, IFIMultiPatientsSansIK, IFIMultiPatientsAvecIK } =
  CareLocationType;
const Rdv = RdvCareLocationType;

/**
 * Builds the one property that `determineFromCareLocations` reads from a treatment.
 */
const at = (CareLocation: CareLocationType | null) => ({ CareLocation });

// Rank decides, not list order: `Domicile` with `IFIMultiPatientsAvecIK` gives the latter.
describe("the location of an appointment, from those of its treatments", () => {
  test.each([
    [[IFsansIK], Rdv.Domicile],
    [[Cabinet, IKsansIF], Rdv.Domicile],
    [[Cabinet, Gratuit], Rdv.Gratuit],
    [[Gratuit, Domicile], Rdv.Domicile],
    [[Domicile, IFIMultiPatientsAvecIK], Rdv.IFIMultiPatientsAvecIK],
    [[IFIMultiPatientsAvecIK, IFIMultiPatientsSansIK], Rdv.IFIMultiPatientsSansIK],
    [[None, Cabinet], Rdv.Cabinet],
  ])("%j gives %i", (locations, expected) => {
    expect(RdvCareLocationTypeHelper.determineFromCareLocations(locations.map(at))).toBe(expected);
  });

  // An empty list is refused at once; `None` and null are refused because no rank contains them.
  test.each([[[None]], [[None, null]], [[]]])("%j gives none", (locations) => {
    expect(() => RdvCareLocationTypeHelper.determineFromCareLocations(locations.map(at))).toThrow();
  });
});

// `Rdv.None` and `Rdv.IFsansIK` have no entry of their own, so the prescribed location stays.
test.each([
  [Gratuit, Rdv.Domicile, Domicile],
  [IFIMultiPatientsAvecIK, Rdv.Domicile, Domicile],
  [None, Rdv.Domicile, Domicile],
  [Cabinet, Rdv.Domicile, Cabinet],
  [IKsansIF, Rdv.Domicile, IKsansIF],
  [Domicile, Rdv.Gratuit, Gratuit],
  [Domicile, Rdv.Cabinet, Cabinet],
  [Domicile, Rdv.IFIMultiPatientsSansIK, IFIMultiPatientsSansIK],
  [IFsansIK, Rdv.None, IFsansIK],
  [Cabinet, Rdv.IFsansIK, Cabinet],
])("a treatment prescribed at %i and met at %i is billed at %i", (prescribed, met, billed) => {
  expect(RdvCareLocationTypeHelper.computeEffectiveCareLocation(prescribed, met)).toBe(billed);
});
