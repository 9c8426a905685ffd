/*
 * Checks how data-bind texts are parsed, shown and kept in step with a model, with plain objects
 * in place of page elements. The first tests call the reading and writing functions directly. The
 * later ones bind through openPage, change the model and compare what the elements then hold.
 * Several of them depend on the order in which listeners are added, before or after the page is
 * bound.
 */
import { expect, test, vi } from "vitest";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { setPropertyValue, toObservable } from "../../foundation/model/Observable.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { EditAmcSupportModel } from "../../invoicing/amc/edition/EditAmcSupportModel.js";
import { storeFormula } from "../../invoicing/amc/formulas/storedFormula.js";
import { addChangeListener } from "../../platform/changes.js";
import { ObservableObject } from "../../platform/ObservableObject.js";
import { patientSupport } from "../../records/amc/amcSupports.fixture.js";
import { AmcFormula } from "../../records/amc/formulas/AmcFormula.js";
import { Patient } from "../../records/people/patients/Patient.js";
import { AccountParameter } from "../../records/settings/pages/AccountParameter.js";
import {
  type BoundElement,
  bindSection,
  evaluatePath,
  getDataBindFieldExpr,
  refreshElement,
  setModelValue,
} from "./DataBinding.js";

/** Binds a page with one element for each binding text. */
function openPage(model: object, ...bindings: string[]) {
  const elements = bindings.map((binding) => {
    const attributes: Record<string, string> = { "data-bind": binding };
    const getAttribute = (name: string) => attributes[name] ?? null;
    // Written attributes land in the same object that getAttribute reads, so a test can compare
    // them through the element's attributes.
    const setAttribute = (name: string, value: string) => Object.assign(attributes, { [name]: value });
    return { attributes, getAttribute, setAttribute } as unknown as BoundElement & { attributes: object };
  });
  const end = bindSection({ querySelector: () => null, querySelectorAll: () => elements }, model);
  // A text binding fills textContent and a value binding fills value, so one list can show both
  // kinds.
  return { elements, end, texts: () => elements.map(({ textContent, value }) => textContent ?? value) };
}

const source = {
  Name: "a",
  Items: [{ getText: (text: unknown) => `(${text})` }],
  Missing: null,
  fail: () => {
    throw new Error("refusé");
  },
  me: { Rank: 2 },
};

// Empty parentheses call the function without an argument, hence "(undefined)". A null on the way,
// or a first name that is found nowhere, gives undefined instead of an error, even with a call
// such as toUpperCase() further on.
test.each([
  ["source.Items[0].getText(source.Name)", "(a)"],
  ["source.Items[0].getText()", "(undefined)"],
  ["source.Missing.Name.toUpperCase()", undefined],
  ["unknownName.X", undefined],
])("%s is read step by step", (path, expected) => {
  expect(evaluatePath(path, { source })).toBe(expected);
});

test("a call with arguments inside the arguments of a call is refused", () => {
  // The text is tested before anything is read, so it doesn't matter that source has neither f nor
  // g. Only an inner call with empty parentheses would pass.
  expect(() => evaluatePath("source.f(source.g(source.Name))", { source })).toThrow(
    "Une expression avec une paranthèse",
  );
});

// A path without a prefix, or with "this.", is read from the source, which is why the error names
// "source.fail()". For the visibility bindings the value becomes a boolean first: the missing Name
// gives false, the converter turns it into true, and the element isn't hidden.
test.each([
  ["text", "this.Name", { textContent: "a" }],
  ["text", "me.Rank", { textContent: "2" }],
  ["text", "fail()", { textContent: "Erreur d'évaluation de « source.fail() » : \nrefusé" }],
  ["invisible", "Name", { hidden: true }],
  ["visible", "Missing.Name", { hidden: false }],
] as const)("the binding %s to %s shows its value", (binding, path, expected) => {
  const element = {} as BoundElement;
  refreshElement(element, binding, source, path, binding === "visible" ? { convertTo: (value) => !value } : null);
  expect(element).toEqual(expected);
});

test("what an element shows goes back to the member that its field is bound to", () => {
  const element = { getAttribute: () => "phone: Phone, visible: hasPhone()" } as unknown as BoundElement;
  const model = Object.assign(new ObservableObject(), { Phone: "" });
  setModelValue("0102030405", model, element, "phone");
  // Without a field name the path looked for is that of "value", which this element doesn't bind,
  // so the text is written nowhere.
  setModelValue("lost", model, element);
  expect([model.Phone, getDataBindFieldExpr(element)]).toEqual(["0102030405", null]);
});

test("a converter that can't be built, or fails, costs its own element the conversion and is logged", () => {
  const error = vi.fn();
  vi.stubGlobal("tracer", { log: error });
  class Euros {
    convertTo(value: number | null) {
      return `${value?.toFixed(2)} €`;
    }
  }
  class Refusing {
    convertTo() {
      throw new Error("refusé");
    }
  }
  vi.stubGlobal("Euros", Euros);
  vi.stubGlobal("Refusing", Refusing);
  // The first two elements fall back on the unconverted 3, shown as text. The third keeps the
  // number 3, because a value binding doesn't turn it into text. Only Euros converts, to "3.00 €".
  const page = openPage(
    { Fee: 3 },
    "text: Fee, converter: Missing",
    "text: Fee, converter: Refusing",
    "value: Fee, converter: Refusing",
    "text: Fee, converter: Euros",
  );
  expect(page.texts()).toEqual(["3", "3", 3, "3.00 €"]);
  // The s flag lets the pattern run over line breaks, and its order is that of the elements: the
  // missing class is logged before the refusal.
  expect(error.mock.calls.flat().join()).toMatch(/type à partir de Missing.*refusé/s);
});

test("one binding sets several attributes, whose names bind nothing else", () => {
  const model = Object.assign(new ObservableObject(), { Tip: "Début", getMost: () => 5, Name: "a" });
  const { elements } = openPage(
    model,
    "attr: { title: Tip }",
    "text: Name, attr: {title: this.Tip, value: getMost(), 'data-id': Missing.Id}, visible: Tip",
  );
  // The model itself is heard under an empty path, so this change is told as ".Tip", which has the
  // same single step as "Tip".
  model.set("Tip", "Fin");
  expect(elements).toMatchObject([
    { attributes: { title: "Fin" } },
    { attributes: { title: "Fin", value: "5", "data-id": "" }, textContent: "a", hidden: false },
  ]);
  // The "value" between braces names an attribute. If the braces weren't removed before the
  // bindings are looked up, getMost() would also fill the element's value with 5.
  expect(elements[1]).not.toHaveProperty("value");
});

test("the page follows a chosen formula, whose record is new, and an account that the check corrects", () => {
  const model = new EditAmcSupportModel(patientSupport({}), new Patient(), SecureType.Paper);
  const formulaPage = openPage(model, "text: amcSupport.AmcSupportFormula.FormulaLabel");
  // Each pass stores another AmcFormula, so the label is right only if the page reads the whole
  // path again.
  for (const Text of ["100 % du ticket modérateur", "Forfait"]) {
    storeFormula(model.amcSupport, null, Object.assign(new AmcFormula(), { Text }));
    expect(formulaPage.texts()).toEqual([Text]);
  }

  // The account is given as AmoAccount but bound through thirdAccounts[0], so a correction made by
  // the check must reach the page by that other path.
  const accounts = toObservable(buildWithProperties({ AmoAccount: { Account: "ab12" } }, AccountParameter));
  const accountPage = openPage(accounts, "value: thirdAccounts[0].Account");
  accounts.validateInputs(() => {});
  expect(accountPage.texts()).toEqual(["AB12"]);
});

test("a replaced record is heard from then on, and the former one no more", () => {
  const row = (Name: string) => ({ Owner: { Name } });
  const former = row("a");
  const count = (rows: unknown[]) => rows.length;
  const model = toObservable({ list: { Rows: [former] }, count });
  const bindings = ["value: list.Rows[0].Owner.Name", "text: list.Rows[0].Owner.Name"];
  // Only the start of an expression gets "source." added to it, so the argument has to spell it
  // out. The list read there is noted too, which lets the count follow the splice from 1 to 2.
  const page = openPage(model, ...bindings, "text: count(source.list.Rows)");
  // The row is taken from the model before the splice, to have the very object that the page was
  // listening to.
  const [shown] = model.list.Rows;
  model.list.Rows.splice(0, 1, row("b"), row("z"));
  expect(page.texts()).toEqual(["b", "b", "2"]);
  setPropertyValue(model.list.Rows[0]?.Owner ?? former.Owner, "Name", "c");
  expect(page.texts()).toEqual(["c", "c", "2"]);

  const [field] = page.elements;
  // The typed text reveals an unwanted refresh. If the former owner were still heard, its change
  // would count as one of the field's own member and put "c" back over "typed".
  Object.assign(field ?? {}, { value: "typed" });
  setPropertyValue(shown?.Owner ?? former.Owner, "Name", "d");
  expect(page.texts()).toEqual(["typed", "c", "2"]);
});

test("a binding that ends within a change shows nothing more, whatever changes", () => {
  const model = toObservable({ list: { Name: "a" } });
  const ends: (() => void)[] = [];
  // This listener is added before the page's, so it ends the binding while the first change is
  // still being told. The page's listener may still be called, but it then finds no paths and
  // shows nothing.
  addChangeListener(model.list, () => ends[0]?.());
  const page = openPage(model, "text: list.Name");
  ends.push(page.end);
  for (const name of ["b", "c"]) model.set("list.Name", name);
  expect(page.texts()).toEqual(["a"]);
});

test("a page is up to date when a later listener hears of a change, also after many", () => {
  const model = toObservable({ list: { Name: "a" } });
  const page = openPage(model, "text: list.Name");
  const seen: unknown[] = [];
  // Added after the page's listener, this one must find the page refreshed already. If a refresh
  // removed and added the page's listener again, it would fall behind this one, and the second
  // pass would read "b" instead of "c".
  addChangeListener(model.list, () => seen.push(...page.texts()));
  for (const name of ["b", "c"]) setPropertyValue(model.list, "Name", name);
  expect(seen).toEqual(["b", "c"]);
});

test("a member that can't be read yet leaves the rest of the page as it is, and is shown once it can", () => {
  const holder = toObservable({ Rank: 0 });
  const model = {
    holder,
    // The getter throws while Rank is 0, and its error becomes the text of its element. Rank is
    // changed through holder, whose path doesn't lead to current.Name, yet text bindings are
    // written again at every refresh, so "n° 2" appears.
    get current() {
      if (!holder.Rank) throw new Error("pas prêt");
      return { Name: `n° ${holder.Rank}` };
    },
  };
  const page = openPage(model, "text: holder.Rank", "text: current.Name");
  expect(page.texts()).toEqual(["0", expect.stringContaining("pas prêt")]);
  setPropertyValue(holder, "Rank", 2);
  expect(page.texts()).toEqual(["2", "n° 2"]);
});
