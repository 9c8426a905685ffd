/*
 * Runs card records and rights-service answers through their work-accident entries: how a date and
 * number are read from an identifier, which entries are offered, which one matches an entered
 * accident and what is written back. The current date is set before each test, because the century
 * of a two-digit year depends on it.
 */
import { beforeEach, expect, it } from "vitest";
import { SelectVitalWorkAccident } from "../../../codes/cards/SelectVitalWorkAccident.js";
import { adriAnswer, day, readCard, setToday } from "../vitale.fixture.js";

const { At1, At2, OrgGst, OrgAff } = SelectVitalWorkAccident;

beforeEach(() => setToday("2024-06-01"));

// Fund 01... has the date in front, fund 02... at the end: "123230315" gives 230315. "241201"
// would lie after today, 2024-06-01, and so becomes 1924.
it.each([
  ["017510001", "240601123", day("2024-06-01"), "240601123"],
  ["017510001", "241201123", day("1924-12-01"), "241201123"],
  ["017510001", "90315123", day("2009-03-15"), "090315123"],
  ["027510001", "123230315", day("2023-03-15"), null],
  ["017510001", "", null, "000000000"],
  ["027510001", "123000000", null, null],
  ["027510001", "123ABCDEF", null, null],
  ["027510001", null, null, null],
])("dates the accident of fund %s from its identifier %j", (P04, P06, date, number) => {
  const [entry] = readCard({ G103: { P04, P06 } }).getVitaleAts();
  expect(entry).toMatchObject({ Id: At1, Label: "AT de la carte Vitale", AmoCode: P04, Date: date, Number: number });
});

it("offers only the insured's fund where the blocks are unused or missing", () => {
  // Zeros, an empty text and a text without a number each count as an unused block.
  for (const card of [readCard(), readCard({ G103: { P01: "000000000", P04: "", P07: "ABC" } })]) {
    expect(card.getVitaleAts()).toMatchObject([{ Id: OrgAff, AmoCode: "017510001" }]);
  }
});

it("finds the most precise entry for an entered accident", () => {
  const fund = "016910001";
  const blocks = {
    AmoCode: fund,
    AmoCode2: fund,
    Identifier2: "230315123",
    ADRiRightsSupportCode: "1",
    ADRiRightsSupportCode2: "2",
  };
  const answer = adriAnswer({}, { ADRiRightsSupportCode: "6", VitaleWorkAccident: blocks });
  const entered = { AmoCode: fund, AccidentDate: day("2023-03-15"), AccidentNumber: "230315123" };
  expect(answer.getVitaleAt(entered)).toMatchObject({
    Id: At2,
    Label: "AT du service ADR",
    ADRiRightsSupportCode: "2",
  });
  // The second accident has a number of its own, so an entered accident without one falls through
  // to the managing organisation, which has neither date nor number to compare.
  expect(answer.getVitaleAt({ ...entered, AccidentNumber: null })).toMatchObject({
    Id: OrgGst,
    ADRiRightsSupportCode: "1",
  });
  expect(answer.getVitaleAt({ ...entered, AccidentDate: day("2023-03-16") })?.Id).toBe(OrgGst);
  expect(answer.getVitaleAt({ AmoCode: "017510001" })).toMatchObject({ Id: OrgAff, ADRiRightsSupportCode: "6" });
  expect(answer.getVitaleAt({ AmoCode: "027510001" })).toBeNull();
});

it("writes its group back as read, the identifiers at full length", () => {
  const G103 = {
    P01: "017510001",
    P02: "A0",
    P03: "",
    P04: "017510002",
    P05: "A1",
    P06: "1234",
    P07: "017510003",
    P08: "A2",
    P09: "230315123",
  };
  // Loading has already padded "1234" to nine digits, so the group gets the long form.
  expect(readCard({ G103 }).VitaleWorkAccident?.toGroup103()).toMatchObject({ ...G103, P06: "000001234" });
});
