/*
 * Checks how AMO codes are turned into names and recipients, from three sides. The first group has
 * an empty table, so the rules alone decide; the second sets exact and wildcard rows against each
 * other and against the rules; the third loads rows from a simulated server and follows them into
 * the records. `row` and `withRows` build the tables.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { Amo } from "../../records/amo/Amo.js";
import { newPractice, type Practice } from "../../records/settings/settings.fixture.js";
import { AmoCodificationManager } from "./AmoCodificationManager.js";

/**
 * Takes the three codes in one string, as in "01 681 ????", where the question marks stand for any
 * centre. A null recipient makes a row that has a name but leaves the rest to the rules.
 */
function row(codes: string, Name: string, RecipientCode: string | null = "123") {
  const [RegimeCode, CaisseCode, CentreCode] = codes.split(" ");
  return { RegimeCode, CaisseCode, CentreCode, Name, RecipientCode, ServerCode: "456", TableVersion: 7 };
}

/**
 * Passes the rows under the name that the server's data uses, so the manager's own mapping is
 * tested along with it.
 */
const withRows = (...svAmoCodifications: object[]) =>
  buildWithProperties({ svAmoCodifications }, AmoCodificationManager);

describe("without a row", () => {
  // A code has two characters for the regime, three for the fund and four for the centre. The
  // recipient is often the fund, but may come from the centre or be another number: 94 751 0511
  // goes to 514, 94 751 0623 to 623.
  it.each([
    ["019999999", "FLUX DEMO", "999", "999"],
    ["040013490", "FLUX SNCF CNDA", "349", "000"],
    ["043490001", "FLUX SNCF CNDA", "349", "000"],
    ["040010349", "FLUX CNDA 04 001 0349", "349", "000"],
    ["993490001", "FLUX CNDA 99 349 0001", "349", "000"],
    ["163300001", "PORTBORDEAUX 330 0001", "330", "000"],
    ["022150001", "MSA 215 0001", "211", "000"],
    ["020120001", "GAMEX 012 0001", "012", "000"],
    ["020110001", "MSA 011 0001", "011", "000"],
    ["040010001", "SNCF 001 0001", "110", "000"],
    ["127510001", "CCIP 751 0001", "001", "000"],
    ["917510501", "S.E.M. (Etranger)", "999", "000"],
    ["917510506", "MGEN 751 0506", "751", "000"],
    ["937810537", "MGP 781 0537", "537", "000"],
    ["947510511", "MFP 751 0511", "514", "000"],
    ["947510623", "MFP 751 0623", "623", "000"],
    ["969210001", "MNAM 921 0001", "751", "000"],
    ["936910537", "MGP 691 0537", "691", "000"],
    ["946910511", "MFP 691 0511", "691", "000"],
    ["966910001", "MNAM 691 0001", "691", "000"],
  ])("%s is %s", (code, Name, RecipientCode, ServerCode) => {
    expect(withRows().getSvAmoCodification(code)).toMatchObject({ Name, RecipientCode, ServerCode });
  });

  // The fallback name joins the three codes with spaces. For "0175", which is too short to be
  // split, all three are empty and only the spaces remain.
  it.each([
    ["030010010", "Caisse 03 001 0010"],
    ["937511537", "Caisse 93 751 1537"],
    ["113490001", "Caisse 11 349 0001"],
    ["0175", "Caisse   "],
  ])("%s has no recipient", (code, name) => {
    expect([withRows().getSvAmoCodification(code), withRows().getAmoName(code)]).toEqual([null, name]);
  });

  it("completes a short centre, and doesn't redirect an FSE that is being translated", () => {
    // The same codes give two recipients: centre 349 redirects a normal invoice to 349, while a
    // translated FSE stays with fund 751.
    expect(withRows().getSvAmoCodificationByCodes(["01", "751", "349"])?.RecipientCode).toBe("349");
    expect(withRows().getSvAmoCodificationByCodes(["01", "751", "349"], true)?.RecipientCode).toBe("751");
  });

  it("completes an organisation so that it can be invoiced", () => {
    const amo = new Amo("017510001");
    new AmoCodificationManager().completeAmo(amo);
    // The derived name already contains the centre 0001, so it isn't appended a second time.
    expect([amo.Name, amo.svRecipientCode, amo.svServerCode]).toEqual(["CPAM 751 0001", "751", "000"]);
    expect(amo.toGroup1310()).toMatchObject({ P01: "01", P02: "751", P03: "0001", P04: "751", P05: "000" });
  });
});

describe("the table", () => {
  // Builds a new table for each call, because a lookup may write a derived recipient into the row
  // that it finds.
  const manager = () =>
    withRows(
      row("01 681 ????", "CPAM Colmar"),
      row("01 681 0001", "CPAM Colmar (Nord)"),
      row("01 681 0002", "Centre 0002", null),
      row("03 001 ????", "RAM", null),
      row("11 001 ????", "Ancien", null),
    );

  // In turn: a wildcard row gets the centre appended; the wildcard itself doesn't; an exact row
  // wins, and the centre goes inside its brackets; a row without recipient gets 681 by rule; where
  // no rule applies, null remains; and regime 11 isn't defined, so its row is ignored altogether.
  it.each([
    ["016816810", "CPAM Colmar (6810)", "123"],
    ["01681????", "CPAM Colmar", "123"],
    ["016810001", "CPAM Colmar (Nord - 0001)", "123"],
    ["016810002", "Centre 0002", "681"],
    ["030010010", "RAM", null],
    ["110010010", "Caisse 11 001 0010", undefined],
  ])("names %s %s", (code, name, recipient) => {
    expect([manager().getAmoName(code), manager().getSvAmoCodification(code)?.RecipientCode]).toEqual([
      name,
      recipient,
    ]);
  });

  it("lends its version to a derived row, which it doesn't keep", () => {
    const table = manager();
    // The version 7 is taken from the rows of the table, as the rules have none to give.
    expect(table.getSvAmoCodification("017510001")?.TableVersion).toBe(7);
    expect(table.isAmoCodeKnown("01", "751", "0001")).toBe(false);
  });

  it("leaves what an organisation already has", () => {
    const amo = Object.assign(new Amo("016810001"), { Name: "Ma caisse", svRecipientCode: "777" });
    manager().completeAmo(amo);
    // The server code stays undefined: an existing recipient keeps the whole lookup from running.
    expect([amo.Name, amo.svRecipientCode, amo.svServerCode]).toEqual(["Ma caisse", "777", undefined]);
  });
});

describe("loading", () => {
  let practice: Practice;
  const callback = vi.fn();
  // Without an Id and a timestamp the record counts as new, and its old name may be replaced.
  const named = (code: string, fields = {}) => Object.assign(new Amo(code), { Name: "Old" }, fields);

  beforeEach(() => {
    practice = newPractice();
    callback.mockClear();
  });

  it("asks only for what is missing, keeps a row once, and renames only unsaved records", () => {
    const manager = withRows(row("01 681 ????", "Colmar"));
    const stored = named("017510002", { Id: "0f8fad5b-d9cb-469f-a165-70867728950e", TimeStampDatas: "AAAB" });
    const amoes = [named("016810001"), named("017510001"), named("017510001"), stored];
    manager.loadMissingAmoCodificationsAndUpdateAmoes(amoes, callback);
    // 01 681 0001 is covered by the wildcard row, and 01 751 0001 is asked for once although two
    // records have it.
    expect(practice.server.sent).toMatchObject([
      { url: "AmoCodification/GetAmoCodifications", params: { _amoCodes: ["017510001", "017510002"] } },
    ]);
    practice.request().reply({
      Data: [row("01 751 ????", "Paris"), row("01 751 ????", "Paris"), row("01 681 ????", "X")],
    });
    // The second Paris row is dropped, else the lookup would be ambiguous. "X" is dropped too,
    // because the table already has a row with the same codes. The stored record keeps its name
    // but still gets its recipient.
    expect(amoes.map(({ Name }) => Name)).toEqual(["Colmar (0001)", "Paris (0001)", "Paris (0001)", "Old"]);
    expect(stored.svRecipientCode).toBe("123");

    manager.loadMissingAmoCodificationsAndUpdateAmoes(amoes, callback);
    // The second call finds all codes in the table and answers without a request.
    expect([practice.server.sent.length, callback.mock.calls]).toEqual([1, [[true], [true]]]);
  });

  it.each([
    ["a failed request", () => practice.request().fail(500, "KO")],
    ["ambiguous rows", () => practice.request().reply({ Data: [row("01 751 00??", "A"), row("01 751 0???", "B")] })],
  ])("shows %s, then answers false", (_name, end) => {
    const amo = named("017510001");
    withRows().loadMissingAmoCodificationsAndUpdateAmoes([amo], callback);
    end();
    expect([practice.alerts().length, callback.mock.calls]).toEqual([1, []]);
    practice.host.press("Ok");
    expect([amo.Name, amo.svRecipientCode, callback.mock.calls]).toEqual(["Old", undefined, [[false]]]);
  });

  it("of the whole table gives a box or the manager", () => {
    AmoCodificationManager.load(callback);
    practice.request().fail(500);
    practice.host.press("Ok");
    // The failure isn't remembered: this load sends a request of its own.
    AmoCodificationManager.load(callback);
    practice.request().reply({ Data: {} });
    expect(callback.mock.calls).toEqual([
      [null, expect.objectContaining({ title: "Erreur lors du chargement" })],
      [expect.any(AmoCodificationManager), null],
    ]);
  });
});
