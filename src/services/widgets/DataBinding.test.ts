import { expect, test, vi } from "vitest";
import { ObservableObject } from "../../platform/ObservableObject.js";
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
    const setAttribute = (name: string, value: string) => Object.assign(attributes, { [name]: value });
    return { attributes, getAttribute, setAttribute } as unknown as BoundElement & { attributes: object };
  });
  const end = bindSection({ querySelector: () => null, querySelectorAll: () => elements }, model);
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

test.each([
  ["source.Items[0].getText(source.Name)", "(a)"],
  ["source.Items[0].getText()", "(undefined)"],
  ["source.Missing.Name.toUpperCase()", undefined],
  ["unknownName.X", undefined],
])("%s is read step by step", (path, expected) => {
  expect(evaluatePath(path, { source })).toBe(expected);
});

test("a call with arguments inside the arguments of a call is refused", () => {
  expect(() => evaluatePath("source.f(source.g(source.Name))", { source })).toThrow(
    "Une expression avec une paranthèse",
  );
});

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
  const page = openPage(
    { Fee: 3 },
    "text: Fee, converter: Missing",
    "text: Fee, converter: Refusing",
    "value: Fee, converter: Refusing",
    "text: Fee, converter: Euros",
  );
  expect(page.texts()).toEqual(["3", "3", 3, "3.00 €"]);
  expect(error.mock.calls.flat().join()).toMatch(/type à partir de Missing.*refusé/s);
});

test("one binding sets several attributes, whose names bind nothing else", () => {
  const model = Object.assign(new ObservableObject(), { Tip: "Début", getMost: () => 5, Name: "a" });
  const { elements } = openPage(
    model,
    "attr: { title: Tip }",
    "text: Name, attr: {title: this.Tip, value: getMost(), 'data-id': Missing.Id}, visible: Tip",
  );
  model.set("Tip", "Fin");
  expect(elements).toMatchObject([
    { attributes: { title: "Fin" } },
    { attributes: { title: "Fin", value: "5", "data-id": "" }, textContent: "a", hidden: false },
  ]);
  expect(elements[1]).not.toHaveProperty("value");
});
