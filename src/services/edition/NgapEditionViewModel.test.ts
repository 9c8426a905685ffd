/*
 * Exercises the act form with small hand-made lists of chapters and articles. `open` builds an act
 * and its form in the order the form needs and records the announced property names; the tests
 * then change values through `setModel` or `setAllowancePrice` and compare price, chapter,
 * paragraph and options.
 */
import { expect, test } from "vitest";
import { Ngap } from "../../records/acts/ngap/Ngap.js";
import { AllowancePrice } from "../../records/acts/prices/AllowancePrice.js";
import { NgapEditionViewModel } from "./NgapEditionViewModel.js";

/**
 * Lower case on purpose of the comparison: the form's own list is in upper case, so this paragraph
 * only matches after conversion.
 */
const had = "995b0e4b-6b18-4bc3-9567-665bcaf893c9";
const chapters = [{ NgapChapter: "II", NgapParagraphId: "chapter2" }];
const articles = [
  { NgapChapter: "I", NgapParagraphId: "injections", NgapArticleNumber: 3 },
  { NgapChapter: "XX", NgapParagraphId: had, NgapArticleNumber: 1 },
  { NgapChapter: "XX", NgapParagraphId: "particular", NgapArticleNumber: "3" },
];
const ami = Object.assign(new AllowancePrice(), { AllowanceCode: "AMI", Price: 3.15 });
const saved = { Id: "a", TimeStampDatas: "1", NgapArticleId: "injections" };

function open(values: Partial<Ngap> = {}) {
  const act = Object.assign(new Ngap(), values);
  const form = new NgapEditionViewModel(act);
  const announced: string[] = [];
  form.initialize({ onVmPropertyChange: (name) => announced.push(name) });
  form.initializeNgapArticles(chapters, articles);
  return { act, form, announced };
}

// The first row costs 9.46 and not 9.45: 3.15 × 1.5 = 4.725 is rounded to 4.73 before it is
// doubled.
test.each([
  [2, 1.5, 1.5, "9.46 €"],
  [0, 1.5, 1.5, "0.00 €"],
  [1, 1000, 999.99, "3149.97 €"],
  [1, -1, 0, "0.00 €"],
])("quantity %d and coefficient %d, kept as %d, cost %s", (quantity, typed, kept, price) => {
  const { act, form, announced } = open({ UI_Coefficient: 7 });
  form.setAllowancePrice(ami);
  form.setModel("UI_Quantity", quantity);
  // Emptied so that only the coefficient's effect is counted. A corrected value, such as 1000
  // turned into 999.99, must still announce the price just once.
  announced.length = 0;
  form.setModel("UI_Coefficient", typed);
  expect([form.model.UI_Coefficient, form.uiGetPrice(), announced]).toEqual([kept, price, ["uiGetPrice()"]]);
  // The form works on a copy, so the act keeps its 7.
  expect(act.UI_Coefficient).toBe(7);
});

// A new act gets the first article of XX, "chapter2" is found only among the chapters, and an
// unknown paragraph is kept without a chapter.
test.each([
  [{}, "XX", had],
  [saved, "I", "injections"],
  [{ ...saved, NgapArticleId: "chapter2" }, "II", "chapter2"],
  [{ ...saved, NgapArticleId: "lost" }, undefined, "lost"],
])("the act %j stands in chapter %s", (values, chapter, article) => {
  const { form } = open(values);
  expect([form.NgapChapter, form.model.NgapArticleId, form.model.UI_Quantity]).toEqual([chapter, article, 1]);
});

test("only the step from the nomenclature to HN moves the act and resets its options", () => {
  const { form } = open({ ...saved, UI_Coefficient: 4, UI_AgreementRequired: true, UI_NightIncreaseForbidden: true });
  const state = () => [form.NgapChapter, form.model.NgapArticleId, form.model.UI_Coefficient, form.uiIsHnKey()];
  form.setAllowancePrice(ami);
  expect(state()).toEqual(["I", "injections", 4, false]);
  form.setAllowancePrice(AllowancePrice.HN);
  expect(state()).toEqual(["XX", "particular", 1, true]);
  expect(form.model.UI_AgreementRequired || form.model.UI_NightIncreaseForbidden).toBeFalsy();
  // The 2 survives choosing HN again, since only the change from another code resets it to 1.
  // Going back to AMI doesn't restore the former chapter either.
  form.setModel("UI_Coefficient", 2);
  form.setAllowancePrice(AllowancePrice.HN);
  form.setAllowancePrice(ami);
  expect(state()).toEqual(["XX", "particular", 2, false]);
});

test("a HAD paragraph takes the prior agreement away, and MAU and MCI exclude each other", () => {
  const { form } = open({ ...saved, UI_AgreementRequired: true, UI_AddMciAllowance: true });
  expect(form.uiIsApPossible()).toBe(true);
  form.setModel("NgapArticleId", had);
  expect([form.uiIsApPossible(), form.model.UI_AgreementRequired]).toEqual([false, false]);
  form.setModel("UI_AddMauAllowance", true);
  expect([form.model.UI_AddMauAllowance, form.model.UI_AddMciAllowance]).toEqual([true, false]);
  form.setModel("UI_AddMciAllowance", true);
  expect([form.model.UI_AddMauAllowance, form.model.UI_AddMciAllowance]).toEqual([false, true]);
});
