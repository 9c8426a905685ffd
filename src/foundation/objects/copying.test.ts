/*
 * Covers cloning into another class and listing the differences between two objects. The small
 * classes have accessors that pad, throw or refuse, so that the clone test meets each of these
 * cases in one pass.
 */
import { expect, test } from "vitest";
import { isObservableObject } from "../../platform/isObservableObject.js";
import { ObservableArray } from "../../platform/ObservableArray.js";
import { toObservable } from "../model/Observable.js";
import { memberwiseClone } from "./copying.js";
import { getDifferences } from "./getDifferences.js";

class Support {
  Id: string | null = null;
  Source = "file";
  Periods: string[] = [];
  private _code = "";

  get Code(): string {
    return this._code;
  }

  set Code(code: string) {
    this._code = code.padStart(4, "0");
  }

  /**
   * It has no setter, so copying skips the name before reading it; otherwise this error would end
   * the clone.
   */
  get Type(): string {
    throw new Error("no type yet");
  }
}

class CardSupport extends Support {
  override Source = "card";

  /**
   * Copying swallows this refusal. The code still arrives, because the source's own field _code is
   * copied under its own name after Code, already padded to "0012".
   */
  override set Code(_code: string) {
    throw new Error("a card's code is fixed");
  }
}

test("a clone of another class takes all members but those left out or refused, and shares what they hold", () => {
  const support = Object.assign(new Support(), { Id: "A", Code: "12", Periods: new ObservableArray(["p"]), Extra: {} });
  const clone = memberwiseClone(support, CardSupport, ["Source"]);
  expect(clone).toBeInstanceOf(CardSupport);
  expect(clone).toMatchObject({ Id: "A", Source: "card", Periods: ["p"], _code: "0012" });
  expect(Reflect.get(clone, "Extra")).toBe(support.Extra);
  expect(isObservableObject(clone.Periods)).toBe(false);
});

test("the clone of an observable object is observable", () => {
  expect(isObservableObject(memberwiseClone(toObservable(new Support()), CardSupport))).toBe(true);
});

class Rule {
  Start = new Date(2024, 0, 1);

  constructor(
    public Price: number | null,
    public Id: string,
  ) {}

  buildComparerDetail() {
    const properties = [
      { valueGetter: ({ Start }: Rule) => Start, propertyDescription: "start" },
      { valueGetter: ({ Price }: Rule) => Price, propertyDescription: "price" },
    ];
    return { getPropertiesToAnalyse: () => properties };
  }
}

// The two Start dates are separate objects at the same instant, so they count as unchanged. Id
// differs but isn't among the listed properties, so it isn't told either.
test("only what changed among the analysed properties is told", () => {
  expect(getDifferences(new Rule(2, "a"), new Rule(null, "b"))).toEqual([
    { propertyValue: 2, propertyDescription: "price", propertyOldValue: null },
  ]);
});
