/*
 * Checks the manager against small tables in which each row is there to be found, or dropped, for
 * one reason. The search tests read only the row's `Id` and the operator code that the search
 * wrote on it, so an expected "other OP" checks both at once. The tests of saves and edits start
 * from a convention that a first search has already marked, then answer in place of the server or
 * the host. They compare what the callback receives with what the table then holds.
 */
import { describe, expect, it, vi } from "vitest";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcThirdPayingService } from "../../../codes/amc/AmcThirdPayingService.js";
import { CategoryCode } from "../../../codes/people/professionals/CategoryCode.js";
import { first } from "../../../foundation/lists/elements.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { ResultStatus } from "../../../foundation/requests/ResultStatus.js";
import { cardSupport } from "../../../records/amc/amcSupports.fixture.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { PrescriptionAmcSupport } from "../../../records/amc/support/PrescriptionAmcSupport.js";
import {
  dreRow,
  forNurses,
  fseRow,
  generalRegime,
  practiceWithTables,
  separateSupport,
  singleSupport,
  type Tables,
} from "../../../rules/amc/conventions/conventions.fixture.js";
import { AmcNormedTablesManager } from "./AmcNormedTablesManager.js";

const { None, ThirdPaying, OffThirdPaying, BothThirdPaying } = AmcThirdPayingService;

/**
 * Goes through `ctorMappings`, so the public names `conventions`, `groupings` and
 * `correspondences` fill the private lists.
 */
const managerOf = (tables: Tables) => buildWithProperties(tables, AmcNormedTablesManager);

/** Each convention with its operator. */
const search = (manager: AmcNormedTablesManager, support: AmcSupportBase, service = BothThirdPaying) =>
  manager
    .getApplicableConventions(support, service, CategoryCode.Infirmier)
    .map((row) => `${row.Id} ${row.ssvGroup1330_OperatorCode}`.trim());

/**
 * With an empty `AmcCode`, the insurer can only come from the correspondences of the mutual
 * number.
 */
const byMutnum = (mutnum: string) => singleSupport({ AmcCode: "", mutnum });

/**
 * Three rows must never come out: "farmers" has an end point in 02 where the regime is 01,
 * "centre" another category and "physio" another speciality. "union" and "federation" can be
 * reached only through the groupings, whose signatories are 77 and 88.
 */
const tables: Tables = {
  conventions: [
    fseRow({ Id: "own" }),
    fseRow({ Id: "other", AmcCode: "0000099999", OperatorCode: "OP", AgreementType: "H" }),
    fseRow({ Id: "union", SignatoryCode: "77", ConventionGrouped: 1, AmcCode: "", AgreementType: "" }),
    fseRow({ Id: "farmers", SecondaryEndPoint: "02???????" }),
    fseRow({ Id: "centre", CategoryCode: 0 }),
    fseRow({ Id: "physio", SpecialityCode: 26 }),
    dreRow({ Id: "MU" }),
    dreRow({ Id: "SP", ConventionType: "SP", SecondaryEndPoint: "A1" }),
    dreRow({ Id: "federation", SignatoryCode: "88", ConventionType: "SP" }),
  ],
  groupings: [
    { ...forNurses, SignatoryCode: "77", ConventionType: "RO", SecondaryEndPoint: "01???????", AmcCode: "12345?" },
    { ...forNurses, SignatoryCode: "88", ConventionType: "SP", SecondaryEndPoint: "A?", AmcCode: "123456" },
  ],
  correspondences: [
    { Mutnum: "11111111", AmoCode: "01???????", AmcCode: "99999" },
    { Mutnum: "11111111", AmoCode: "017510000", AmcCode: "99999" },
    { Mutnum: "22222222", AmoCode: "01???????", AmcCode: "1" },
    { Mutnum: "22222222", AmoCode: "017510000", AmcCode: "2" },
  ],
};

describe("the search", () => {
  // Overwrites the computed management type, so that the support is neither in single nor in
  // separate management.
  const undecided = () =>
    Object.assign(singleSupport(), { _computedManagementType: AmcManagementType.AttestationRequired });

  // The number 555 shows the second try: neither the grouping's pattern `12345?` nor a
  // convention's insurer matches it, so every ungrouped row that fits the regime comes back. "own"
  // then takes 00000555 as its operator, while "other" keeps its own OP. "union" stays out because
  // it is grouped.
  it.each<[string, () => AmcSupportBase, string[]]>([
    ["puts the grouping's first", singleSupport, ["union 00123456", "own 00123456"]],
    ["matches codes whatever their zeros", () => singleSupport({ AmcCode: "99999" }), ["other OP"]],
    ["drops an unknown number", () => singleSupport({ AmcCode: "555" }), ["own 00000555", "other OP"]],
    ["takes the number of agreeing correspondences", () => byMutnum("11111111"), ["other OP"]],
    ["keeps all without a number", () => byMutnum("33333333"), ["union", "own", "other OP"]],
    ["has no criterion for a bare attestation", separateSupport, ["federation 00123456", "MU 00123456", "SP 00123456"]],
    ["heeds the attestation's type", () => separateSupport({ ConventionType: "MU" }), ["MU 00123456"]],
    [
      "heeds the card's EDI number",
      () => cardSupport({ AmcCode: "123456", VitaleEdi: "1SPA1 ", ProcessingIndicator: "32" }, generalRegime()),
      ["federation 00123456", "SP 00123456"],
    ],
    ["has no second try in separate management", () => separateSupport({ AmcCode: "555" }), []],
    ["finds nothing while the management is undecided", undecided, []],
  ])("%s", (_, support, expected) => {
    // The order counts too: rows reached through a grouping must come first.
    expect(search(managerOf(tables), support())).toEqual(expected);
  });

  // The agreement type is filtered after the search has ended. For insurer 123456 the search finds
  // "union" and "own", so the second try isn't made, and off third paying is left with nothing
  // although "other" would suit it. For 555 the second try brings "other" in before the filter.
  it("keeps the agreement type of the service, and tries without the number before that", () => {
    const manager = managerOf(tables);
    expect(search(manager, singleSupport(), ThirdPaying)).toEqual(["own 00123456"]);
    expect(search(manager, singleSupport(), OffThirdPaying)).toEqual([]);
    expect(search(manager, singleSupport({ AmcCode: "555" }), OffThirdPaying)).toEqual(["other OP"]);
  });

  it("finds a convention by its key, which must be its own", () => {
    // The insurer is padded to ten digits in the key, and the end point keeps its question marks:
    // the key is compared as text, not as a pattern.
    const key = "6240000000042RO01???????0000123456T";
    const isApplicable = (manager: AmcNormedTablesManager, service: AmcThirdPayingService) =>
      manager.isConventionApplicable(singleSupport(), service, CategoryCode.Infirmier, key);
    // The same key fails off third paying because "own" is filtered out before the keys are
    // compared.
    expect([ThirdPaying, OffThirdPaying].map((service) => isApplicable(managerOf(tables), service))).toEqual([
      true,
      false,
    ]);
    // The twins differ by `Id` alone, which isn't part of the key, so both match and the search
    // must throw rather than pick one.
    expect(() => isApplicable(managerOf({ conventions: [fseRow(), fseRow({ Id: "twin" })] }), ThirdPaying)).toThrow();
  });

  // From the top: no tables, a support without its mandatory insurer, a service without an entry,
  // a reserved number, a mutual number with two insurers, and criteria asked for before any
  // support was given.
  it.each<[() => unknown, string]>([
    [() => search(new AmcNormedTablesManager(), singleSupport()), "doivent d'abord être chargées"],
    [() => search(managerOf(tables), new PrescriptionAmcSupport()), "La propriété amoSupport de amcSupport"],
    [() => search(managerOf(tables), singleSupport(), None), "svEnums.AmcThirdPayingService"],
    [() => search(managerOf(tables), separateSupport({ AmcCode: "0088888888" })), "« 88888888 » est réservé"],
    [() => search(managerOf(tables), byMutnum("22222222")), "« 01 751 0000 » donne 2 résultats"],
    [() => managerOf(tables).getConventionAccessCriterions(), "amcSupport"],
  ])("refuses what it can't search (%#)", (attempt, message) => {
    expect(attempt).toThrow(message);
  });

  it("only checks the correspondences of a support that needs them", () => {
    // The first number has two correspondences that agree on 99999, which count as one. The second
    // leads to insurers 1 and 2. The third support has the same mutual number as the second but
    // already carries an insurer's code, so its correspondences don't matter.
    const supports = [byMutnum("11111111"), byMutnum("22222222"), singleSupport({ mutnum: "22222222" })];
    expect(supports.map((support) => managerOf(tables).checkCorrespondences(support))).toEqual([true, false, true]);
  });
});

/**
 * The search is run for its side effect: it writes 00123456 on the convention as its operator
 * code, which the later tests expect to survive or to be replaced.
 */
function aFoundConvention() {
  const practice = practiceWithTables();
  const manager = managerOf({ conventions: [fseRow()] });
  search(manager, singleSupport());
  return { ...practice, manager, convention: first(manager.getAmcConventions()), callback: vi.fn() };
}

describe("a save", () => {
  // The reply may hold the saved row, here stamped "v2", or nothing; in that case the convention
  // that was sent stays in the table, with its stamp still null.
  it.each([
    [{ Item: fseRow({ TimeStampDatas: "v2" }) }, "v2"],
    [{}, null],
  ])("keeps the operator code on what the table then holds (%#)", (reply, stamp) => {
    const { manager, convention, callback, request } = aFoundConvention();
    manager.updateConventionToDB(convention, false, callback);
    expect([request().url, Object.keys(request().params)]).toEqual(["AmcConvention/SaveItem", ["_toSave"]]);
    request().reply(reply);
    const loaded = first(manager.getAmcConventions());
    // The callback must get the very row that the table now holds, once, not a copy of it.
    expect(callback.mock.calls).toEqual([[true, loaded]]);
    expect([loaded.TimeStampDatas, loaded.ssvGroup1330_OperatorCode]).toEqual([stamp, "00123456"]);
  });

  it("that conflicts is shown, and gives the server's copy", () => {
    const { manager, convention, callback, request, host } = aFoundConvention();
    manager.updateConventionToDB(convention, false, callback);
    const Item = { EntityName: "AmcConvention", ServerItem: fseRow({ TimeStampDatas: "v9" }) };
    request().reply({ Status: ResultStatus.ConcurrencyAccessUpdated, Item });
    // The callback waits for the message to be closed.
    host.press("Ok");
    expect(callback.mock.calls).toMatchObject([[false, { TimeStampDatas: "v9" }]]);
    // The server's copy is only handed over: the table keeps the convention that was sent.
    expect(first(manager.getAmcConventions())).toBe(convention);
  });
});

// Only a success that comes with a convention replaces the loaded one, and the next search then
// finds "NEW" as its operator. A success without a convention, or a refusal with one, leaves the
// table as it was.
it.each([
  [[true, fseRow({ OperatorCode: "NEW" })], true, "fse NEW"],
  [[true, null], false, "fse 00123456"],
  [[false, fseRow({ OperatorCode: "NEW" })], false, "fse 00123456"],
])("the host's plain answer to an edit can be searched (%#)", (answer, isEdited, found) => {
  const { manager, convention, callback, screens, server } = aFoundConvention();
  manager.editAmcConvention(convention, callback);
  screens.answer(...answer);
  expect(callback.mock.calls).toEqual([[isEdited, isEdited ? first(manager.getAmcConventions()) : null]]);
  // Nothing may have been sent to the server, since an edit doesn't save.
  expect([search(manager, singleSupport()), server.sent]).toEqual([[found], []]);
});
