/*
 * Fixes how the helper classifies, combines, converts and names secure types. The larger
 * expectations are text tables: `rowsOf` cuts them into cells, the test rebuilds the same rows
 * from the helper's answers, and one comparison shows each cell that differs. `checkTests` does
 * this for yes/no functions, whose order must match the columns. The last suite replaces
 * `globals.KelmConfig`, which influences the answer, and restores it after each case.
 */
import { afterEach, describe, expect, test } from "vitest";
import { engine, globals } from "../../shared.js";
import { TlaUnloadingListItemType } from "../cards/TlaUnloadingListItemType.js";
import { UserType } from "../products/UserType.js";
import { eCndaMode } from "../runtime/eCndaMode.js";
import { SecureType } from "./SecureType.js";
import { SecureTypeHelper } from "./SecureTypeHelper.js";
import { SsvInvoiceSecureMode } from "./SsvInvoiceSecureMode.js";

type Name = keyof typeof SecureType;

/**
 * The number after the last member, `SV_Mobile` = 12. It must stay outside the enum, or the
 * refusals below lose their meaning.
 */
const unknown = 13 as SecureType;
/**
 * Any run of spaces separates two cells, so columns can be aligned freely, but a cell can't
 * contain a space.
 */
const rowsOf = (table: string) =>
  table
    .trim()
    .split("\n")
    .map((line) => line.trim().split(/\s+/));

/** Compares the members that each test accepts with a table that marks them with "x". */
function checkTests(table: string, tests: readonly ((type: SecureType | null) => boolean)[]): void {
  const rows = rowsOf(table);
  // The first column must name the whole enum in its order, so a new member without a row fails
  // here.
  expect(rows.map(([name]) => name)).toEqual(engine.Enum.getNames(SecureType));
  // A row is rebuilt as it was written: `SV_Degraded` with the card tests gives "SV_Degraded - x -
  // -".
  const answers = rows.map(([name]) => [name, ...tests.map((t) => (t(SecureType[name as Name]) ? "x" : "-"))]);
  expect(answers).toEqual(rows);
}

test("each secure type asks for its cards", () => {
  // Taken out of the helper, the functions run without a `this`, so they mustn't rely on one.
  const { isFseWithVitale, isCpsRequired, isVitaleDataRequired, isVitaleCardInsertionRequired } = SecureTypeHelper;
  const tests = [isFseWithVitale, isCpsRequired, isVitaleDataRequired, isVitaleCardInsertionRequired];
  // Only `SV_Vitale` has all four marks. `SV_Visite` and `SV_Mobile` need the Vitale data but no
  // inserted card, and `SV_TLA` needs neither although it counts as an invoice with Vitale.
  checkTests(
    `None             -  -  -  -
     Paper            -  -  -  -
     Xmodem           -  -  -  -
     SV_Degraded      -  x  -  -
     SV_Vitale        x  x  x  x
     Internet         -  -  -  -
     SV_Visite        x  -  x  -
     SV_TLA           x  -  -  -
     SV_Desynchro     x  -  x  x
     SV_Sans_Vitale   -  x  -  -
     HadSsiad         -  -  -  -
     HorsNomenclature -  -  -  -
     SV_Mobile        x  -  x  -`,
    tests,
  );
  // The two functions added here have no column above; only their refusal is checked. All six must
  // throw for 13 and null, since a plain false would read as "no card needed".
  for (const requires of [...tests, SecureTypeHelper.isFseWithoutVitale, SecureTypeHelper.isCpsAndVitaleRequired]) {
    expect(() => requires(unknown)).toThrow("Le type de sécurisation « 13 » n'est pas implémenté.");
    expect(() => requires(null)).toThrow("n'est pas implémenté");
  }
});

test("each secure type is one kind of invoicing", () => {
  // The position in this list is the column in the table, so a function moved or added here needs
  // the same change there.
  const tests = [
    SecureTypeHelper.isSecureInvoicing,
    SecureTypeHelper.isSecureInvoicingWithoutVitaleCardDatasAuthorized,
    SecureTypeHelper.isDegradedInvoicing,
    SecureTypeHelper.isElectronicInvoicing,
    SecureTypeHelper.isPaperSecureType,
    SecureTypeHelper.isHadSecureType,
    SecureTypeHelper.isHnSecureType,
    SecureTypeHelper.isUsableInPdt,
    SecureTypeHelper.needsSocialSecurityNumberAndBeneficiaryTypeForInvoicing,
  ];
  // The electronic types are the secure ones plus `SV_Degraded`. The last column is marked except
  // for `HadSsiad` and `HorsNomenclature`.
  checkTests(
    `None             -  -  -  -  -  -  -  x  x
     Paper            -  -  -  -  x  -  -  x  x
     Xmodem           -  -  -  -  -  -  -  -  x
     SV_Degraded      -  -  x  x  -  -  -  x  x
     SV_Vitale        x  -  -  x  -  -  -  x  x
     Internet         -  -  -  -  -  -  -  -  x
     SV_Visite        x  x  -  x  -  -  -  x  x
     SV_TLA           x  -  -  x  -  -  -  -  x
     SV_Desynchro     x  -  -  x  -  -  -  x  x
     SV_Sans_Vitale   -  -  -  -  -  -  -  -  x
     HadSsiad         -  -  -  -  -  x  -  x  -
     HorsNomenclature -  -  -  -  -  -  x  x  -
     SV_Mobile        x  x  -  x  -  -  -  x  x`,
    tests,
  );
  // Unlike the card tests, these don't throw. Eight answer false, and the last answers true for
  // whatever isn't one of its two exceptions, 13 and null included.
  for (const type of [unknown, null]) {
    expect(tests.map((accepts) => accepts(type))).toEqual([...Array(8).fill(false), true]);
  }
});

describe("the final secure type", () => {
  const { buildFinalSecureType } = SecureTypeHelper;
  const names = engine.Enum.getNames(SecureType) as Name[];
  // Gives both the rows and the columns of the table below, so its order must match.
  const electronic = ["SV_Degraded", "SV_Vitale", "SV_Visite", "SV_TLA", "SV_Desynchro", "SV_Mobile"] as const;
  // Takes and returns names, so that a failure shows members and not numbers.
  const final = (given: Name, wanted: Name) => SecureType[buildFinalSecureType(SecureType[given], SecureType[wanted])];

  // The arguments can't be swapped: `SV_Visite` then `SV_Desynchro` gives `SV_Desynchro`, the
  // reverse gives `SV_Visite`. `SV_Degraded` on either side wins, and a given `SV_TLA` also ends
  // as `SV_Degraded` unless the phone is wanted.
  test("of two electronic types uses the cards of both", () => {
    // The type given, then the result for each wanted type.
    const table = rowsOf(
      `SV_Degraded   SV_Degraded  SV_Degraded   SV_Degraded  SV_Degraded  SV_Degraded   SV_Degraded
       SV_Vitale     SV_Degraded  SV_Vitale     SV_Visite    SV_Degraded  SV_Desynchro  SV_Mobile
       SV_Visite     SV_Degraded  SV_Vitale     SV_Visite    SV_Degraded  SV_Desynchro  SV_Mobile
       SV_TLA        SV_Degraded  SV_Degraded   SV_Degraded  SV_Degraded  SV_Degraded   SV_Mobile
       SV_Desynchro  SV_Degraded  SV_Desynchro  SV_Visite    SV_Degraded  SV_Desynchro  SV_Mobile
       SV_Mobile     SV_Degraded  SV_Vitale     SV_Visite    SV_Degraded  SV_Desynchro  SV_Mobile`,
    );
    expect(electronic.map((given) => [given, ...electronic.map((wanted) => final(given, wanted))])).toEqual(table);
  });

  test("is the other one as soon as a type is not electronic, the given one first", () => {
    const others = names.filter((name) => !electronic.some((type) => type === name));
    // 13 members less the 6 electronic ones. The count also ensures that the loop below really
    // runs.
    expect(others).toHaveLength(7);
    for (const other of others) {
      // `wanted` includes the other non-electronic types, which shows that the given one goes
      // first. `SV_Mobile` follows its own rule, checked below.
      for (const wanted of names.filter((name) => name !== "SV_Mobile")) expect(final(other, wanted)).toBe(other);
      for (const given of electronic) expect(final(given, other)).toBe(other);
      // Only these two resist a wanted `SV_Mobile`; the remaining five, such as `None` or
      // `HorsNomenclature`, give way to it.
      const staysOnPaper = other === "Paper" || other === "HadSsiad";
      expect(final(other, "SV_Mobile")).toBe(staysOnPaper ? other : "SV_Mobile");
    }
  });

  test("refuses what is no secure type, unless the phone secures it anyway", () => {
    // The wanted phone wins even over 13, which is refused with any electronic type such as
    // `SV_Vitale`.
    expect(buildFinalSecureType(unknown, SecureType.SV_Mobile)).toBe(SecureType.SV_Mobile);
    expect(() => buildFinalSecureType(unknown, SecureType.SV_Vitale)).toThrow("« 13 »");
    expect(() => buildFinalSecureType(SecureType.SV_Vitale, null)).toThrow("n'est pas implémenté");
  });
});

test("lists the secure types that invoicing may use instead, the best first", () => {
  // The first cell is the type given, the others are the answers in order of preference. `SV_TLA`
  // and `SV_Mobile` don't list themselves and leave only `Paper`, while `HadSsiad` and
  // `HorsNomenclature` have no substitute, not even paper.
  const table = rowsOf(
    `None              Paper
     Paper             Paper
     Xmodem            Paper
     SV_Degraded       SV_Degraded     Paper
     SV_Vitale         SV_Vitale       SV_Desynchro  SV_Degraded  Paper
     Internet          Paper
     SV_Visite         SV_Visite       SV_Vitale     SV_Desynchro SV_Degraded  Paper
     SV_TLA            Paper
     SV_Desynchro      SV_Desynchro    Paper
     SV_Sans_Vitale    SV_Sans_Vitale  Paper
     HadSsiad          HadSsiad
     HorsNomenclature  HorsNomenclature
     SV_Mobile         Paper`,
  );
  const { getCompatibleOrderedInvoicingSecureTypes: compatible } = SecureTypeHelper;
  const answers = table.map(([name]) => [
    name,
    ...compatible(SecureType[name as Name]).map((type) => SecureType[type]),
  ]);
  expect(answers).toEqual(table);
  expect(() => compatible(null)).toThrow("n'est pas implémenté");
});

test("a secure type converts to the mode of the formatting function and to a line of the reader's list", () => {
  const { toSsvInvoiceSecureMode, toTlaUnloadingListItemType } = SecureTypeHelper;
  // Turns a refusal into the cell "-", so that it fits in the table. The check in the catch keeps
  // an unrelated error from passing as a refusal.
  const orRefusal = (convert: () => string | undefined) => {
    try {
      return convert();
    } catch (error) {
      expect(String(error)).toContain("svEnums.SecureType");
      return "-";
    }
  };
  const answers = engine.Enum.getNames(SecureType).map((name) => {
    const type = SecureType[name as Name];
    return [
      name,
      orRefusal(() => SsvInvoiceSecureMode[toSsvInvoiceSecureMode(type)]),
      orRefusal(() => TlaUnloadingListItemType[toTlaUnloadingListItemType(type)]),
    ];
  });
  // The two conversions refuse different types: `SV_TLA` has a line in the list but no mode,
  // `SV_Sans_Vitale` the reverse. Four types share `DesynchroToSecure`, so a line can't be
  // converted back to one type.
  expect(answers).toEqual(
    rowsOf(
      `None              -               -
       Paper             -               -
       Xmodem            -               -
       SV_Degraded       SV_Degraded     DegradedReportedToSecure
       SV_Vitale         SV_Vitale       DesynchroToSecure
       Internet          -               -
       SV_Visite         SV_Visite       DesynchroToSecure
       SV_TLA            -               DesynchroToSecure
       SV_Desynchro      SV_Desynchro    DesynchroToSecure
       SV_Sans_Vitale    SV_sans_Vitale  -
       HadSsiad          -               -
       HorsNomenclature  -               -
       SV_Mobile         -               -`,
    ),
  );
});

describe("texts", () => {
  const { SV_Degraded, SV_Sans_Vitale, SV_Vitale, SV_Visite, SV_Mobile, None, Xmodem } = SecureType;

  test("tell that the securing of a degraded invoice is put off", () => {
    const { toText, toShortText, toLongText, toActionVerb } = SecureTypeHelper;
    // Left out, `delayed` must act like false, hence the two equal expectations below.
    const textsOf = (delayed?: boolean) =>
      [toText, toShortText, toLongText, toActionVerb].map((text) => text(SV_Degraded, delayed));
    const normal = ["CPS", "SV Dégradé", "SV Dégradé (CPS + feuille de soins Papier)", "Sécuriser"];
    expect(textsOf()).toEqual(normal);
    expect(textsOf(false)).toEqual(normal);
    expect(textsOf(true)).toEqual([
      "CPS différée",
      "SV Dégradé différé",
      "SV Dégradé (CPS différée + feuille de soins Papier)",
      "Enregistrer",
    ]);
    // The flag doesn't turn every verb into "Enregistrer": `SV_Vitale` is still secured at once.
    expect([SV_Vitale, SV_Visite, SV_Sans_Vitale].map((type) => toActionVerb(type, true))).toEqual([
      "Sécuriser",
      "Enregistrer",
      "Enregistrer",
    ]);
    expect(() => toText(unknown)).toThrow("La valeur « 13 » ne fait pas partie de l'enum « svEnums.SecureType ».");
  });

  test("always say something on the phone", () => {
    const { toMobileText } = SecureTypeHelper;
    expect([SV_Degraded, SV_Visite].map(toMobileText)).toEqual(["SV Dégradé (CPS+Papier)", "SV Visite (TLA)"]);
    // `map` also passes the index, so an optional second parameter of `toMobileText` would receive
    // 0, 1 and 2 here.
    expect([None, null, undefined].map(toMobileText)).toEqual(Array(3).fill("Sécurisation non définie"));
    // Here even 13 gets a text, where `toText` throws.
    expect([Xmodem, unknown].map(toMobileText)).toEqual(Array(2).fill("Autre sécurisation"));
  });

  test("name the app that secures", () => {
    // Three pieces mean that the configured software name occurs exactly twice.
    expect(SecureTypeHelper.toHelpText(SV_Mobile).split(globals.KelmConfig.softwareName)).toHaveLength(3);
  });

  test("fill the choice list of the workstation", () => {
    // These nine are the types marked for `isUsableInPdt` in the table above, in the order of
    // their numbers.
    expect(SecureTypeHelper.usableInPdtDataSource().map(({ value, text }) => `${value} ${text}`)).toEqual([
      "0 Aucun",
      "1 Papier",
      "3 CPS",
      "4 CPS+Vitale",
      "6 => TLA",
      "8 Vitale",
      "10 HAD / SSIAD",
      "11 Hors Nomenclature",
      "12 Mobile",
    ]);
  });

  test("an icon has classes for its size, and a type without an icon has none", () => {
    const { toIconClass, toIconPath } = SecureTypeHelper;
    expect(toIconClass(SV_Vitale)).toBe("qfx qfx-sv-vitale svg-secureTypeIcone");
    expect(toIconClass(SV_Vitale, true)).toBe("qfx qfx-sv-vitale tinySvg svg-secureTypeIcone");
    // Without an icon the size class is dropped too, so the result is empty and not just
    // "tinySvg".
    expect(toIconClass(SV_Sans_Vitale, true)).toBe("");
    // The pattern is tied to the end only, so the address before the folder may vary. The second
    // argument selects the file of size 25.
    expect(toIconPath(SV_Visite, true)).toMatch(/\/Content\/images\/mods\/sv-visite-25\.png$/);
    expect(toIconPath(Xmodem)).toMatch(/\/mods\/none\.png$/);
  });
});

describe("a degraded invoice may be secured later", () => {
  const { isDelayedDegradedSecureTypeFeatureActivated: mayDelay } = SecureTypeHelper;
  // Keeps the original object, because the cases replace the property on `globals`.
  const { KelmConfig } = globals;

  afterEach(() => {
    globals.KelmConfig = KelmConfig;
  });

  // A client may delay unless the test mode is on. A free-time user may do so only when both
  // identifiers are known and differ: "me" against "other" passes, while a missing signatory or a
  // null `logedHpId` doesn't.
  test.each([
    [{ logedUserType: UserType.Client }, undefined, true],
    [{ logedUserType: UserType.Client, cndaMode: eCndaMode.Enabled }, "other", false],
    [{ logedUserType: UserType.TarvoTempsLibre, logedHpId: "me" }, undefined, false],
    [{ logedUserType: UserType.TarvoTempsLibre, logedHpId: "me" }, "me", false],
    [{ logedUserType: UserType.TarvoTempsLibre, logedHpId: "me" }, "other", true],
    [{ logedUserType: UserType.TarvoTempsLibre, logedHpId: null }, "other", false],
  ])("%o signed by %s: %s", (config, signatory, expected) => {
    // The new object inherits from the original, so a case states only what it changes, and the
    // original isn't written to. Where `cndaMode` is left out, the original's value applies.
    globals.KelmConfig = Object.assign(Object.create(KelmConfig), config);
    expect(mayDelay(signatory)).toBe(expected);
  });
});
