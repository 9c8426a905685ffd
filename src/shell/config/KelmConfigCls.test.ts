/*
 * Checks the configuration that the Tarvo install puts into globals, with Quinel's as a
 * comparison. Most tests set a field such as rootUrl, logicielType or logedUserType and then read
 * what the methods derive from it. The install runs again before each test, so that such changes
 * don't reach the next one.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { CategoryCode } from "../../codes/people/professionals/CategoryCode.js";
import { eLogicielType } from "../../codes/products/eLogicielType.js";
import { UserType, UserTypeHelper } from "../../codes/products/UserType.js";
import { eCndaModeHelper } from "../../codes/runtime/eCndaMode.js";
import { TsRuntimeModeHelper } from "../../foundation/environment/TsRuntimeMode.js";
import { globals } from "../../shared.js";
import type { KelmConfigCls } from "./KelmConfigCls.js";
import { install as installQuinel } from "./quinel/install.js";
import { install as installTarvo } from "./tarvo/install.js";

let config: KelmConfigCls;

beforeEach(() => {
  installTarvo();
  config = globals.KelmConfig;
});

// The date test freezes the clock and the image test replaces Math.random; both must be undone for
// the tests that follow.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test("the two apps differ in their identity only", () => {
  // config was read before this call and still holds Tarvo's object, while globals.KelmConfig now
  // gives Quinel's.
  installQuinel();
  const sibling = globals.KelmConfig;
  // Values are compared as JSON, so nested objects with equal content count as equal although they
  // are separate objects.
  const differences = Object.entries(config).filter(
    ([name, value]) => JSON.stringify(value) !== JSON.stringify(sibling[name as keyof KelmConfigCls]),
  );
  expect(differences.map(([name]) => name)).toHaveLength(10);
  expect([config.softwareName, sibling.softwareName]).toEqual(["Tarvo Olva", "Quinel Olva"]);
  expect(UserTypeHelper.dataSource().map(({ text }) => text)).toEqual(["Client", "Pravik", "Interne"]);
});

test("the phone runs embedded, out of the certification mode", () => {
  expect(TsRuntimeModeHelper.isRuntimeNativeEmbedded(config.tsRuntimeMode)).toBe(true);
  expect(eCndaModeHelper.isEnabled(config.cndaMode)).toBe(false);
});

test("the current date is today at midnight, unless one is set", () => {
  // Months count from 0, so this is 29 February 2024, a minute before midnight: a result that kept
  // the time or slipped a day would show.
  vi.useFakeTimers({ now: new Date(2024, 1, 29, 23, 59) });
  const today = config.dateNow;
  expect(today).toEqual(new Date(2024, 1, 29));
  // Changing the date that was handed out must not change what the next read gives.
  today.setFullYear(1999);
  expect(config.dateNow).toEqual(new Date(2024, 1, 29));

  // A date that is set keeps its time of 14:30; null brings back today at midnight.
  config.dateNow = new Date(2023, 4, 5, 14, 30);
  expect(config.dateNow).toEqual(new Date(2023, 4, 5, 14, 30));
  config.dateNow = null;
  expect(config.dateNow).toEqual(new Date(2024, 1, 29));
});

// A missing slash is added after the root, but a leading slash of the path is kept, which gives
// two in the third row. A root without a scheme also gets a slash in front. In the last row the
// path already contains the root and comes back unchanged.
test.each([
  ["https://olva.example/v1/", "", "https://olva.example/v1/"],
  ["https://olva.example/v1/", "Invoice/SaveInvoices", "https://olva.example/v1/Invoice/SaveInvoices"],
  ["https://olva.example/v1/", "/Invoice", "https://olva.example/v1//Invoice"],
  ["HTTPS://olva.example", "Invoice", "HTTPS://olva.example/Invoice"],
  ["folder", "Patient/GetPatients", "/folder/Patient/GetPatients"],
  ["/folder/", "/proxy/folder/Patient", "/proxy/folder/Patient"],
])("under the root %j, the address of %j is %j", (rootUrl, controller, url) => {
  config.rootUrl = rootUrl;
  expect(config.buildUrlFromController(controller)).toBe(url);
});

test("the waiting image is one of the three of the product line", () => {
  config.logicielType = eLogicielType.Quinel;
  const random = vi.spyOn(Math, "random");
  // Math.random stays below 1, so 0 and 0.999 probe both ends of the range and 0.5 the middle:
  // images 0, 2 and 1.
  const images = [0, 0.5, 0.999].map((value) => {
    random.mockReturnValue(value);
    return config.getWaitingGifUrl();
  });
  expect(images).toEqual([0, 1, 2].map((n) => `${config.rootUrl}Content/images/Quinel/waiting${n}_croped.gif`));
});

// The flags ask, in order, for the short form, lower case, the plural and the article. With the
// first one absent or null the short form is used, and "Inf." stays the same whatever the others
// say. An unknown product line gives "ps", here even with plural and article requested.
describe("the profession's name", () => {
  const { Tarvo, Sorvath, Quinel } = eLogicielType;
  test.each<[eLogicielType, Parameters<KelmConfigCls["getProfessionName"]>, string]>([
    [Tarvo, [], "Inf."],
    [Tarvo, [null, false, true, true], "Inf."],
    [Quinel, [false], "Infirmier"],
    [Tarvo, [false, false, false, true], "l'Infirmier"],
    [Tarvo, [false, false, true], "Infirmiers"],
    [Tarvo, [false, true, true, true], "les infirmiers"],
    [Sorvath, [true, false, true], "M.Kinés"],
    [Sorvath, [false, false, false, true], "le Masseur-kiné"],
    [Sorvath, [false, false, true, true], "les Masseurs-kinés"],
    [9 as eLogicielType, [false, true, true, true], "ps"],
  ])("product line %i, %j: %s", (logicielType, form, name) => {
    config.logicielType = logicielType;
    expect(config.getProfessionName(...form)).toBe(name);
  });
});

// Both TempsLibre types are Sket users. The plain one is also the client and read-only, while the
// Facturant one is the invoicer and may write.
test.each([
  [UserType.Client, false, false, false, false],
  [UserType.TarvoTempsLibre, true, true, true, false],
  [UserType.Internal, false, false, false, false],
  [UserType.TarvoTempsLibreFacturant, false, true, false, true],
])("user type %i: read-only %s, Sket user %s, client %s, invoicer %s", (type, readOnly, user, client, invoicer) => {
  config.logedUserType = type;
  expect(config.isModeReadOnly()).toBe(readOnly);
  expect([config.isSketUser(), config.isSketClient(), config.isSketInvoicer()]).toEqual([user, client, invoicer]);
});

test("the Sket tests refuse a user type that has no place in the offer", () => {
  config.logedUserType = UserType.Pravik;
  // The read-only test accepts this type and answers false; the Sket test throws for the same
  // value.
  expect(config.isModeReadOnly()).toBe(false);
  expect(() => config.isSketUser()).toThrow("La valeur « Pravik » de l'enum « kelm.enums.UserType » n'est pas gérée.");
});

// The list must hold exactly the one category: Infirmier named twice doesn't count as nurses only,
// so callers have to supply categories without duplicates.
test.each([
  [[CategoryCode.Infirmier, CategoryCode.Etablissement], false, false],
  [[CategoryCode.Infirmier], true, false],
  [[CategoryCode.Infirmier, CategoryCode.Infirmier], false, false],
  [[CategoryCode.Etablissement], false, true],
])("a practice of the categories %j: nurses only %s, health centres only %s", (categories, nurses, centres) => {
  config.existingHpCategories = categories;
  expect([config.isOnlyInfirmierHps(), config.isOnlyCentreSanteHps()]).toEqual([nurses, centres]);
});
