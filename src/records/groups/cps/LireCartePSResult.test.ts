import { assert, expect, test } from "vitest";
import { HpSmartcardType } from "../../../codes/people/professionals/HpSmartcardType.js";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { Group1 } from "./Group1.js";
import { Group2 } from "./Group2.js";
import { LireCartePSResult } from "./LireCartePSResult.js";

const holder = { P01: "00", P02: "8", P03: "1000000001", P04: "7", P05: "31", P06: "DURAND", P07: "EVE" };
const situation = {
  ...{ P01: 2, P02: "00", P03: "001", P04: "31", P05: "1", P06: "12345678901", P07: "4", P08: "CABINET" },
  ...{ P09: "75612345", P10: "1", P11: "7560000A", P12: "3", P13: "1", P14: "24", P15: "20", P16: "02" },
  ...{ P17: "5", P18: "6", P19: "7", P20: "1", P21: "0" },
};

const read = (G1?: object) => buildWithProperties({ Data: { G1 } }, LireCartePSResult).Data;

function readTwoSituations() {
  const content = read({
    ...holder,
    G2: [
      { ...situation, P01: 1, P09: "75699999" },
      { ...situation, P03: "1" },
    ],
  });
  const [card, [first, second] = []] = [content?.toHpSmartcard(), content?.toHpSmartcardContexts() ?? undefined];
  assert(content && card && first && second);
  return { content, card, first, second };
}

test("a card's situations become records, and are written back field for field", () => {
  const { content, card, first, second } = readTwoSituations();
  expect([first.InvoicingNumber, second.InvoicingNumber]).toEqual(["75699999", "75612345"]);
  expect(content.G1?.G2?.[1]?.getInvoicingNumber()).toBe("756123451");

  const [group1, group2] = [new Group1(), new Group2()];
  group1.loadFromDB(card);
  group2.loadFromDB(second, second);
  expect([asSent(group1), asSent(group2)]).toEqual([holder, situation]);
});

test("what a record lacks is written empty, and the convention is the one that is given", () => {
  const { card, second } = readTwoSituations();
  const [group1, group2] = [new Group1(), new Group2()];
  group1.loadFromDB(Object.assign(card, { SmartcardType: HpSmartcardType.None, CivilityCode: null }));
  Object.assign(second, { PracticeMode: PracticeMode.None, SubstituteIdentifierKey: null });
  group2.loadFromDB(second, { ConventionalCode: 0, SpecialityCode: 26, ZidCode: 10, ZikCode: 1 });
  expect(group1).toMatchObject({ P01: "", P05: "" });
  expect(group2).toMatchObject({ P02: "", P12: "", P13: "0", P14: "26", P15: "10", P16: "01" });
});

test("a card without situations differs from no card", () => {
  expect(read(holder)?.toHpSmartcardContexts()).toEqual([]);
  expect([read()?.toHpSmartcard(), read()?.toHpSmartcardContexts()]).toEqual([null, null]);
});
