import { beforeEach, expect, test } from "vitest";
import { stubEngine } from "../../../../test/stubEngine.fixture.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { buildParamJSon } from "../../../foundation/objects/Json.js";
import { CtorMappingInfo } from "../../core/CtorMappingInfo.js";
import { FSVGroup } from "./FSVGroup.js";
import { FSVInvoiceContent } from "./FSVInvoiceContent.js";

class Group1 extends FSVGroup {
  P01: string | null = null;
  G2: Group2[] | null = null;

  override ctorMappings() {
    return { G2: new CtorMappingInfo(Group2, true, false) };
  }
}

class Group2 extends FSVGroup {
  P10: string | null = null;
  P09: number | null = null;
  virtualCard = true;

  protected override _getGroupDescription(): string {
    return "Situation";
  }
}

class Group1110 extends FSVGroup {
  getInvoiceNumber = () => 12;
  getInvoiceDate = () => new Date(2024, 0, 5);
}

class Group1610 extends FSVGroup {
  Id = "1610";
  P01: string | null = null;

  getInvoiceItemDate(): Date {
    return new Date(2024, 0, Number(this.P01));
  }
}

class Group1620 extends Group1610 {
  override Id = "1620";
}

beforeEach(() => {
  stubEngine({ Group1, Group2, Group1110, Group1610, Group1620 });
});

const received = {
  G2: { P10: "b", P09: 1, virtualCard: false },
  G16X0: [
    { P01: "9", Id: "1620", G3750: { P01: "sts" } },
    { P01: "3", Id: "1610" },
    { P01: "4", Id: "ByItem" },
  ],
  G1999: { P01: "unknown" },
  G1110: null,
  G101: [],
  G1: { G2: [{ P09: 7 }], P01: null },
};
const build = () => buildWithProperties(structuredClone(received), FSVInvoiceContent);

test("each group becomes what its number says; the engine keeps what it doesn't know", () => {
  const content = build() as FSVInvoiceContent & { G1: Group1; G2: Group2; G1999: object };
  expect(content.G1).toBeInstanceOf(Group1);
  expect(content.G1.G2?.[0]).toBeInstanceOf(Group2);
  expect(content.G1110).toBeInstanceOf(Group1110);
  expect(content.G16X0?.map((line) => line.constructor)).toEqual([Group1620, Group1610, Object]);
  expect(content.G1999).toEqual({ P01: "unknown" });
});

test("groups are written in the services' order, without empty fields, engine data and what STS only answers", () => {
  expect(buildParamJSon(build())).toBe(
    '{"G1":{"G2":[{"P09":7}]},"G101":[],"G1110":{},' +
      '"G16X0":[{"Id":"1620","P01":"9"},{"Id":"1610","P01":"3"},{"P01":"4","Id":"ByItem"}],' +
      '"G1999":{"P01":"unknown"},"G2":{"P09":1,"P10":"b"}}',
  );
});

test("an invoice tells its number, its date and its first act", () => {
  const content = build();
  content.G16X0?.pop();
  expect(content.getInvoiceNumber()).toBe(12);
  expect(content.getInvoiceDate()).toEqual(new Date(2024, 0, 5));
  expect(content.getPeriodBeginDate()).toEqual(new Date(2024, 0, 3));

  const empty = buildWithProperties({ G16X0: [] }, FSVInvoiceContent);
  expect([empty.getInvoiceNumber(), empty.getInvoiceDate(), empty.getPeriodBeginDate()]).toEqual([null, null, null]);
});

test("the viewer's tree names the groups and shows their fields", () => {
  const fields = Object.assign(new Group2(), { P09: 1 });
  const group = Object.assign(new Group1(), { P01: "a", G2: [fields], G3750: fields, G9: [] });
  const items = [{ text: "P09 : 1" }];
  expect(group.toHierarchicalDataSource()).toEqual([
    { text: "P01 : a" },
    { text: "G2", items: [{ text: "[0] Groupe 2 : Situation", items }] },
    { text: "Groupe 2 : Situation", items },
  ]);
});

test("a field that must be there is refused when it isn't", () => {
  const group = Object.assign(new Group2(), { P09: 1, P10: "b" });
  expect(group._getFieldValue(10)).toBe("b");
  expect(() => group._getFieldValue(9)).toThrow(
    "Le champ n° 9 de Group2 est de type « Number » au lieu de « String ».",
  );
  expect(() => group._getFieldValue(1)).toThrow(/n° 1 .* « undefined »/);
});
