/*
 * Pins the texts and the prices with which acts are quoted. Texts are built from plain quotations
 * and from care acts, whose coefficient depends on a date.
 */
import { expect, test } from "vitest";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { getCotationName, getCotationPrice, getEPCotationName } from "./CotationHelper.js";

test.each([
  [2, "AIS", 3, 1, "NUR1", null, "NUR1 (2 AIS 3)"],
  [1, "AMI", 1.5, 2, null, 15, "2 x (AMI 1,5)"],
  [1, "AMI", 1, 2, "PSG", null, "2 x PSG (2 x (AMI 1))"],
  [null, "AMI", null, 1, null, null, "AMI 0"],
  [1, "HN", 1, 1, null, 15, "HN à 15 €"],
  [1, "HN", 2, 1, "XYZ", 12.5, "XYZ à 12,50 € (HN 2 à 12,50 €)"],
])("%s %s %s is quoted", (quantity, allowanceCode, coefficient, counting, ngapName, excessAmount, text) => {
  expect(getCotationName({ quantity, allowanceCode, coefficient, counting, ngapName, excessAmount })).toBe(text);
});

test("a prior agreement joins the acts of one code and coefficient, each as of its own treatment's date", () => {
  const care = (ngapName: string, Counting = 1) => ({
    AllowanceCode: "AIS",
    ngapName,
    Counting,
    getCareInfo: (date?: Date | null) => ({ Quantity: 1, Coefficient: date?.getFullYear() === 2020 ? 3 : 4 }),
  });
  const cares = [care("NUR2"), care("NUR3"), care("NUR1", 2)] as const;
  const treatments = [
    { TreatmentCares: [cares[0], cares[2]], getCareInfoRefDate: () => new Date(2020, 0, 1) },
    { TreatmentCares: [cares[1]], getCareInfoRefDate: () => new Date(2024, 0, 1) },
  ];
  // NUR1 and NUR2 share coefficient 3 in 2020, so their quantities add up to 2, the larger
  // counting of 2 is kept and the names are sorted. NUR3 has coefficient 4 in 2024 and stands
  // alone.
  expect(getEPCotationName(cares, treatments)).toBe("2 x NUR1+NUR2 (2 x (2 AIS 3)) & NUR3 (AIS 4)");
  // Treatments are searched by identity, so a new care with a known name belongs to none of them.
  expect(() => getEPCotationName([care("NUR1")], treatments)).toThrow(InvalidOperationException);
});

test("a price is rounded at each step", () => {
  expect(getCotationPrice(2, 3.15, 2.5)).toBe(15.76);
  // The fixed increase joins the rounded 15.76 before the repetition: 2 × (9.15 + 15.76) = 49.82.
  expect(getCotationPrice(2, 3.15, 2.5, 9.15, 2)).toBe(49.82);
});
