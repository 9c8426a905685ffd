/*
 * These tests check how a locality describes itself and how its kilometres are counted for
 * invoicing, starting from the fixture's "SAINT-JEAN" in 42000.
 */
import { expect, test } from "vitest";
import { KilometerType } from "../../codes/acts/KilometerType.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { aLocality, aZone } from "./places.fixture.js";

const { None, Plain, Montain } = KilometerType;
const kilometers = { KilometersNumberPlain: 12, KilometersNumberMontain: 3 };

// A blank postcode is left out, a tour already called "Tournée" gets no second prefix, and without
// a name the kilometres go too.
test.each([
  [{ ...kilometers, ZoneName: "nord" }, "42000 - Saint-jean (12 Km + 3 Km-m - Tournée Nord)"],
  [{ ZipCode: " ", Zone: aZone({ Name: "TOURNÉE SUD" }) }, "Saint-jean (Tournée Sud)"],
  [{ KilometersNumberPlain: 0 }, "42000 - Saint-jean"],
  [{ ...kilometers, Name: "" }, "42000"],
  [{ ZipCode: null, Name: null }, null],
])("description %#", (values, description) => {
  expect(aLocality(values).getDescription()).toBe(description);
});

// The fixed distance is 4 km on the plain and 2 in the mountains: 12 - 4 = 8 and 3 - 2 = 1. With a
// main type, the other kind keeps its full count.
test.each([
  [Plain, [8, 3]],
  [null, [8, 1]],
  [Montain, [12, 1]],
])("with the main type %s, the invoiced plain and mountain kilometres are %j", (KilometersMainType, expected) => {
  const locality = aLocality({ ...kilometers, KilometersMainType });
  expect([Plain, Montain].map((type) => locality.getInvoiceIkQuantity(type))).toEqual(expected);
});

test("a journey shorter than the fixed distance invoices nothing", () => {
  const locality = aLocality({ KilometersNumberPlain: 3 });
  // 3 - 4 is -1, which only the invoiced quantity raises to 0.
  expect([locality.getInvoiceIkQuantity(Plain), locality.getIKQuantity(Plain)]).toEqual([0, -1]);
  expect(() => locality.getInvoiceIkQuantity(None)).toThrow(InvalidEnumException);
});

test("the journey names only the roads that it takes", () => {
  expect(aLocality(kilometers).getKmAllerRetourDescription()).toBe("12km plai. + 3km mont.");
  expect([aLocality(kilometers).hasKilometers(), aLocality().hasKilometers()]).toEqual([true, false]);
});
