import { describe, expect, test } from "vitest";
import { globals } from "../../../shared.js";
import { CategoryCode } from "./CategoryCode.js";
import { CategoryCodeHelper } from "./CategoryCodeHelper.js";
import { SpecialityCode } from "./SpecialityCode.js";

test.each([
  ["126012345", CategoryCode.Infirmier],
  ["990012345", CategoryCode.Etablissement],
  ["12A012345", CategoryCode.None],
  ["12", CategoryCode.None],
  [null, CategoryCode.None],
  [{ InvoicingNumber: "127012345" }, CategoryCode.MasseurKine],
  [{ InvoicingNumber: null }, CategoryCode.None],
])("the invoicing number of %j gives the category %i", (invoicer, category) => {
  expect(CategoryCodeHelper.getCategoryCode(invoicer)).toBe(category);
  expect(CategoryCodeHelper.isHealthCenter(invoicer)).toBe(category === CategoryCode.Etablissement);
});

describe("the categories that the configured speciality implies", () => {
  const { Infirmier, Etablissement, MasseurKine, Orthophoniste_Orthoptiste, None } = CategoryCode;

  test.each([
    [SpecialityCode.Infirmier, [Infirmier, Etablissement, MasseurKine], None, [Etablissement, Infirmier]],
    [SpecialityCode.Infirmier, [Etablissement], Etablissement, [Etablissement]],
    [SpecialityCode.Infirmier, [Infirmier], Infirmier, [Infirmier]],
    [SpecialityCode.MasseurKine, [MasseurKine], MasseurKine, [MasseurKine]],
    [SpecialityCode.Orthophoniste, [], Orthophoniste_Orthoptiste, [MasseurKine]],
    [SpecialityCode.Pedicure, [], None, []],
  ])("speciality %i in a practice of %j", (speciality, practice, category, applicable) => {
    globals.KelmConfig.specialityCode = speciality;
    globals.KelmConfig.existingHpCategories = practice;
    expect(CategoryCodeHelper.getDefaultCategoryCode()).toBe(category);
    expect(CategoryCodeHelper.getApplicableCategoryCodes()).toEqual(applicable);
  });
});
