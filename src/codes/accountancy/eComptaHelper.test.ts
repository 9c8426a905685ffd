/*
 * Checks the headings of the tax return boxes, and the error for an accountancy that has no tax
 * return.
 */
import { expect, test } from "vitest";
import { eComptaHelper } from "./eComptaHelper.js";
import { eAccountancyTaxReturnReportType } from "./taxes/eAccountancyTaxReturnReportType.js";

const { None, Report2036 } = eAccountancyTaxReturnReportType;

// The first row leaves both options undefined and so tests their defaults; the last shows that
// onlyNumber prevails over withWordWrap.
test.each([
  [undefined, undefined, "Case 2036"],
  [false, true, "Case</br>2036"],
  [true, true, "2036"],
])(
  "the heading of a tax return's boxes, only the number: %s, on two lines: %s",
  (onlyNumber, withWordWrap, heading) => {
    expect(eComptaHelper.accountancyTaxReturnReportTypeText(Report2036, onlyNumber, withWordWrap)).toBe(heading);
  },
);

test("an accountancy without a tax return has no boxes to head", () => {
  // The quoted 0 is the value of None.
  expect(() => eComptaHelper.accountancyTaxReturnReportTypeText(None)).toThrow(
    "La valeur « 0 » ne fait pas partie ou n'est pas gérée dans l'enum " +
      "« La comptabilité doit être liée à une déclaration fiscale. ».",
  );
});
