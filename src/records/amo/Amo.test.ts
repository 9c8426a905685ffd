/*
 * Checks how an AMO record and the helper functions cut, join, complete and display the nine-digit
 * code, and how the record fills group 1310. Most tests start from `paris`, a complete record
 * whose fields a case can override to make one thing wrong. Where the record and the helpers offer
 * the same result, both are compared with one expected text. The last test replaces the host with
 * a double, so that a message box can be answered from the test.
 */
import { describe, expect, test, vi } from "vitest";
import { AmoMatchingLevel } from "../../codes/amo/AmoMatchingLevel.js";
import { buildParamJSon } from "../../foundation/objects/Json.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { Amo } from "./Amo.js";
import { getAmoCode, getAmoDescription, getFormattedAmoCode, splitAmoCode } from "./AmoHelper.js";

/**
 * The given fields are assigned last, so a null or an empty text in a case really replaces the
 * valid code.
 */
const paris = (fields: Partial<Amo> = {}) =>
  Object.assign(new Amo("017510001"), { svRecipientCode: "751", svServerCode: "061" }, fields);

// One digit too few, one too many, a letter, and the empty text, which counts as a code given and
// not as a missing argument.
test.each(["01751000", "0175100012", "01751000A", ""])("%j is no AMO code", (code) => {
  expect(() => new Amo(code)).toThrow(`Le code Amo « ${code} » n'est pas composé de 9 chiffres`);
});

test("codes are joined from a record, a text or their parts", () => {
  expect([getAmoCode(paris()), getAmoCode(splitAmoCode("017510001"), "-")]).toEqual(["017510001", "01-751-0001"]);
  const parts = (RegimeCode: string) => ({ RegimeCode, CaisseCode: "751", CentreCode: "123" });
  // The centre "123" has three digits: regime 01 completes it in front to "0123", regime 03 behind
  // to "1230".
  expect([getAmoCode(parts("01")), getAmoCode(parts("03"), " ")]).toEqual(["017510123", "03 751 1230"]);
  // A text of five characters splits into null and a new record has no regime, so no separator is
  // left over in these results.
  expect([getAmoCode(splitAmoCode("01751"), " "), getAmoCode(null), getAmoCode(new Amo(), " ")]).toEqual(["", "", ""]);
  // Here the faulty text becomes three empty parts, and joining them leaves the two separating
  // blanks.
  expect([getFormattedAmoCode("017510001"), getFormattedAmoCode("01751")]).toEqual(["01 751 0001", "  "]);
});

test.each([
  [" CPAM DE PARIS (0001) ", "Cpam De Paris (01 751 0001)"],
  ["CPAM 01 751 0001", "Cpam 01 751 0001"],
  ["CPAM 017510001", "Cpam 017510001"],
  [" ", "01 751 0001"],
])("the name %j is shown as %j", (Name, text) => {
  expect(paris({ Name }).getDescription()).toBe(text);
  expect(getAmoDescription({ Name, ...splitAmoCode("017510001") })).toBe(text);
  // The centre "001" is completed to "0001" before the name is compared with the code, so the
  // three shapes of input give one text.
  expect(getAmoDescription({ Name, RegimeCode: "01", CaisseCode: "751", CentreCode: "001" })).toBe(text);
});

test("a description names no code that is faulty", () => {
  // Spreading the null of a failed split adds no codes at all, which leaves the name alone.
  expect([getAmoDescription({ Name: "CPAM", ...splitAmoCode("01751") }), getAmoDescription(null)]).toEqual([
    "Cpam",
    "",
  ]);
});

test("a short centre is completed once the codes before it are keyed in", () => {
  const centreOf = (CaisseCode: string) => {
    const amo = paris({ RegimeCode: "03", CaisseCode, CentreCode: "123" });
    amo.uiFormatCentreCode();
    return amo.CentreCode;
  };
  // The caisse "75" is one digit short, so the centre "123" is left as it was keyed in.
  expect([centreOf("751"), centreOf("75")]).toEqual(["1230", "123"]);
});

test("a match counts from the regime on", () => {
  const amo = paris();
  const levels = [
    amo.match("02", "751", "0001"),
    amo.match("01", "752", "0001"),
    amo.match("01", "751", "0002"),
    amo.match("01", "751", "0001"),
  ];
  const { None, Regime, Caisse, Centre } = AmoMatchingLevel;
  expect(levels).toEqual([None, Regime, Caisse, Centre]);
});

describe("group 1310", () => {
  test("carries the two codes that the server never gets", () => {
    expect(paris().toGroup1310()).toMatchObject({ P01: "01", P02: "751", P03: "0001", P04: "751", P05: "061" });
    // The recipient's value 751 can't be searched for, because the caisse code has the same value
    // and does belong in the text.
    expect(buildParamJSon({ amo: paris() })).not.toMatch(/svRecipientCode|svServerCode|061/);
    // A centre of zeros is accepted, unlike a regime, caisse or recipient of zeros in the cases
    // below.
    expect(paris({ CentreCode: "0000" }).toGroup1310().P03).toBe("0000");
  });

  // The expected texts may be fragments, since `toThrow` looks for a substring. The second case
  // has two faults, a regime "00" and no recipient, and shows that the regime is reported first.
  test.each<[Partial<Amo>, string]>([
    [{ RegimeCode: null }, "Le code Régime n'est pas indiqué dans la fiche de l'AMO « / »."],
    [
      { RegimeCode: "00", svRecipientCode: null, Name: "CPAM" },
      "La valeur « 00 » du code Régime n'est pas autorisée dans la fiche de l'AMO « Cpam ».",
    ],
    [{ CaisseCode: "000" }, "La valeur « 000 » du code Caisse n'est pas autorisée"],
    [{ CentreCode: "001" }, "Le code Centre doit comporter 4 chiffres"],
    [{ svRecipientCode: "000" }, "La valeur « 000 » n'est pas autorisée pour définir le code d'organisme destinataire"],
    [{ svServerCode: "" }, "Le code du centre informatique de l'AMO n'a pas pu être défini.\n\n- nom de l'AMO : /\n"],
  ])("is refused for %j", (fields, message) => {
    expect(() => paris(fields).toGroup1310()).toThrow(message);
  });

  test("the box on a missing recipient shows the name as text", () => {
    expect(paris({ svRecipientCode: null, Name: "A <b> & B" }).getRecipientCodeNotFoundMessage()).toBe(
      "Le code de l'organisme destinataire de l'AMO n'a pas été trouvé.\n\n- nom de l'AMO : A &lt;b&gt; &amp; B\n" +
        "- code régime : 01\n- code caisse : 751\n- code centre : 0001",
    );
  });
});

test("only a dissolved regime is warned of", () => {
  const host = HostDouble.install();
  const callback = vi.fn();
  // Regime 01 calls back at once with true. Regime 09 opens a box, and its callback gets false
  // only when "Non" is pressed.
  Amo.checkStillExistenceRegime("01", true, true, callback);
  Amo.checkStillExistenceRegime("09", true, true, callback);
  host.press("Non");
  expect(callback.mock.calls).toEqual([[true], [false]]);
});
