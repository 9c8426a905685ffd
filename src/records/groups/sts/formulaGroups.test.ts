/*
 * Checks how formula groups write and read their parameters in numbered fields. Going out, each
 * added parameter takes the next free fields and raises the count. Coming back, an applied or an
 * offered formula becomes an AmcFormula marked as priced by the STS.
 */
import { expect, test } from "vitest";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { Group3710 } from "./Group3710.js";
import { Group3715 } from "./Group3715or3725.js";
import { Group3720 } from "./Group3720.js";
import { Group3760 } from "./Group3760.js";
import { GroupSTSInParam } from "./GroupSTSInParam.js";

test("parameters follow their count, which stands one field earlier for a whole invoice", () => {
  const [ofLine, ofInvoice] = [new Group3710(), new Group3720()];
  for (const group of [ofLine, ofInvoice]) {
    group.addParam(3, "00002500");
    const { number, value } = new GroupSTSInParam("1", "00000150");
    group.addParam(number, value);
  }
  // The count in P03 has reached 02, and each parameter takes two fields after it: P04 and P05,
  // then P06 and P07.
  expect(asSent(ofLine)).toEqual({ P03: "02", P04: "03", P05: "00002500", P06: "01", P07: "00000150" });
  expect(asSent(ofInvoice)).toEqual({ P02: "02", P03: "03", P04: "00002500", P05: "01", P06: "00000150" });
});

test("an applied formula takes its valued text from its label", () => {
  // The value is in hundredths, so 00002500 becomes 25.
  const group = buildWithProperties({ P01: "0001", P02: "052", P03: "01", P04: "03", P05: "00002500" }, Group3710);
  expect(group.toAmcFormula(Object.assign(new Group3715(), { P02: "25% TM" }))).toMatchObject({
    Code: "052",
    amcFormulaSts: true,
    valuedExpression: "25% TM",
    ParamCount: 1,
    AmcFormulaParams: [{ Code: 3, ValueType: "P", val: 25 }],
  });
});

test("an offered formula has defaults, and the tops that the four fields of a parameter share", () => {
  // P08 to P11 hold OF four times, which gives the first parameter its top. P12 to P15 mix OF and
  // ON, so the second has none, and nothing is left for the third.
  const tops = [...Array(6).fill("NN"), ...Array(4).fill("OF"), "OF", "ON", "OF", "OF"];
  const G3790 = { P01: "14", ...Object.fromEntries(tops.map((top, i) => [`P${`${i + 2}`.padStart(2, "0")}`, top])) };
  // Each parameter spans four fields, from P06, P10 and P14. Type P is divided by 100, so 10000
  // gives 100, while type M keeps its 1500; an empty default gives 0.
  const params = { P06: "03", P08: "P", P09: "10000", P10: "01", P12: "M", P13: "1500", P14: "02", P16: "P", P17: "" };
  const offer = buildWithProperties({ P02: "052", P03: "Label", P04: "%TM", P05: "3", ...params, G3790 }, Group3760);
  const formula = offer.toAmcFormula();
  expect(formula).toMatchObject({ Code: "052", Text: "Label", Expression: "%TM", amcFormulaSts: true });
  expect(formula.AmcFormulaParams?.map(({ DefaultValue, stsTops }) => [DefaultValue, stsTops])).toEqual([
    [100, "OF"],
    [1500, ""],
    [0, ""],
  ]);
});
