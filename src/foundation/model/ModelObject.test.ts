/*
 * Serializes small model classes with `jsonReplacer` and compares what would travel. The cases
 * cover which members are sent, how a rule changes a name or value through the bag, and how a
 * stored parent writes the identifiers of its stored children. The last one combines change events
 * with the same serialization.
 */
import { expect, test } from "vitest";
import { MedicalObject } from "../../records/core/MedicalObject.js";
import { ModelObject } from "./ModelObject.js";
import { ObservableModelObject } from "./ObservableModelObject.js";
import type { ValueBag } from "./ValueBag.js";

test("only members whose names begin with a capital travel, computed ones last", () => {
  class Person extends ModelObject {
    /**
     * Declared first on purpose: the expected text still has it after the fields.
     */
    get FullName() {
      return `${this.Name}!`;
    }
    Name = "a";
    Rank = null;
    _cache = 1;
    uiSelected = true;
    $hint = 1;
  }
  expect(JSON.stringify(new Person().jsonReplacer())).toBe('{"Name":"a","Rank":null,"FullName":"a!"}');
});

test("a rule may rename a member or replace its value, but a member's own value isn't overwritten by its own turn", () => {
  class Act extends ModelObject {
    Hour = new Date(2020, 0, 6, 9, 30);
    Old = 1;
    New = 2;
    override _isPropertySerializable(name: string, bag: ValueBag): boolean {
      if (name === "Hour") bag.value = "09:30";
      if (name === "Old") bag.propertyName = "New";
      return super._isPropertySerializable(name, bag);
    }
  }
  // Old is sent as New with the value 1. When the turn of New comes, the record already holds that
  // name, so its own 2 is dropped.
  expect(new Act().jsonReplacer()).toEqual({ Hour: "09:30", New: 1 });
});

test("a stored record names its stored children by their own identifier, wherever its own member stands", () => {
  const child = Object.assign(new MedicalObject(), { Id: "child" });
  const send = (members: object) => {
    // Takes the base record's own members out, so that the comparisons see only what each case
    // adds.
    const { Id, TimeStamp, TimeStampDatas, ...sent } = Object.assign(new MedicalObject(), members).jsonReplacer();
    return sent;
  };
  expect(send({ AmoId: "old", Amo: child })).toEqual({ AmoId: "child", Amo: child });
  // Here AmoId is already written when its own turn comes, so "old" is skipped; in the case
  // before, the child overwrites it.
  expect(send({ Amo: child, AmoId: "old" })).toEqual({ AmoId: "child", Amo: child });
  expect(send({ Amo: null, AmoId: "own" })).toEqual({ AmoId: "own", Amo: null });
  // The name `amoId` fails the capital rule just as `amo` does, and a list isn't a stored record,
  // so neither adds an identifier.
  expect(send({ amo: child, Amos: [child] })).toEqual({ Amos: [child] });
  // The parent must be a stored record too: a plain model object sends the child without an AmoId.
  expect(Object.assign(new ModelObject(), { Amo: child }).jsonReplacer()).toEqual({ Amo: child });
});

test("an observable model object tells its changes and travels like a plain one", () => {
  class Row extends ObservableModelObject {
    Name = "a";
  }
  const row = new Row();
  const told: string[] = [];
  row.bind("change", ({ field }) => told.push(field));
  row.set("Name", "b");
  expect(told).toEqual(["Name"]);
  expect(row.jsonReplacer()).toEqual({ Name: "b" });
});
