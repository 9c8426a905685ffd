/*
 * Checks the rules on care locations where they are easiest to confuse: two enumerations that
 * number alike but not entirely, the act's qualifier that overrides the office, and the codes that
 * open the allowance for several patients.
 */
import { expect, test } from "vitest";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { CareLocationType } from "./CareLocationType.js";
import { CareLocationTypeHelper } from "./CareLocationTypeHelper.js";
import { RdvCareLocationType, RdvCareLocationTypeHelper } from "./RdvCareLocationType.js";

const Rdv = RdvCareLocationType;

test("the two numberings never mix", () => {
  // The same number 4 has a different meaning in each enumeration, so a location must be converted
  // and never cast.
  expect(CareLocationTypeHelper.toText(4)).toBe("IF sans IK");
  expect(RdvCareLocationTypeHelper.toText(4)).toBe("IK sans IF");
  expect(CareLocationTypeHelper.convertFromRdvCareLocation(Rdv.IFIMultiPatientsAvecIK)).toBe(
    CareLocationType.IFIMultiPatientsAvecIK,
  );
  // These two are refused although the target enumeration has members of the same names.
  for (const location of [Rdv.IKsansIF, Rdv.IFsansIK]) {
    expect(() => CareLocationTypeHelper.convertFromRdvCareLocation(location)).toThrow(InvalidEnumException);
  }
});

test("travel that wasn't prescribed makes an act at the office one at home", () => {
  const { isCareAtHomeExecuted, isCareAtMedicalOfficeExecuted } = CareLocationTypeHelper;
  const treatment = { CareLocation: CareLocationType.Cabinet };
  // "F" marks travel that wasn't prescribed, and it outweighs `Cabinet`.
  expect(isCareAtHomeExecuted(treatment, { CostQualifier: "F" })).toBe(true);
  expect(isCareAtHomeExecuted(treatment, { CostQualifier: "N" })).toBe(false);
  // No act is passed here, so only the location decides.
  expect(isCareAtMedicalOfficeExecuted(treatment)).toBe(true);
  expect(isCareAtHomeExecuted({ CareLocation: Rdv.Gratuit })).toBe(true);
});

// One match is enough, by allowance code or by NGAP name; "AMI" without a name has neither.
test("which acts allow the flat allowance for several patients", () => {
  const { authorizeIFIMultiPatients } = CareLocationTypeHelper;
  expect(authorizeIFIMultiPatients("BSB")).toBe(true);
  expect(authorizeIFIMultiPatients("IFI")).toBe(true);
  expect(authorizeIFIMultiPatients("DI", "BSI2")).toBe(true);
  expect(authorizeIFIMultiPatients("AMI", null)).toBe(false);
});
