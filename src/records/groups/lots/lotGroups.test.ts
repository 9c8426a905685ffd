/*
 * Checks the groups that are sent to format a lot, then what is made of the answers. The `header`
 * helper fills a header group for a nurse and returns its fields as they are sent. The later tests
 * build received content from raw fields and check the record or the date that results.
 */
import { expect, test } from "vitest";
import { FlowMessageType } from "../../../codes/transmission/FlowMessageType.js";
import { FseDreContentType } from "../../../codes/transmission/FseDreContentType.js";
import { addDays, emptyDate } from "../../../foundation/dates/arithmetic.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { aNurse } from "../../people/people.fixture.js";
import { FormaterLotContent } from "./FormaterLotResult.js";
import { Group6, Group86 } from "./Group6_86.js";
import { Group8 } from "./Group8.js";
import { Group88 } from "./Group8_88.js";
import { LireDateLecteurResult } from "./LireDateLecteurResult.js";

// The length is a minimum: 80 characters stay 80. `trimEnd` removes just the padding, so a lost
// leading space would still fail the comparison.
test.each([
  [Group6, " CRL", 40],
  [Group86, " CRL", 71],
  [Group6, "C".repeat(80), 80],
])("a lot criterion is filled, and neither trimmed nor cut", (Class, crl, length) => {
  const group = new Class();
  group.loadFromDB(crl);
  expect([group.P01?.trimEnd(), group.P01?.length]).toEqual([crl, length]);
});

function header(group: Group8 | Group88, date: Date | null, holder = aNurse(), situation?: number) {
  // The signatory's card has situation 4, which P05 takes unless `situation` is given.
  group.loadFromDB(date, 2, "A01", 15, holder, aNurse({}, { P01: 4 }), situation);
  return asSent(group);
}

// P07 is the invoicing number and its key together, filled with zeros to 14 characters. The FSE
// header has the same eleven fields, followed by the three of the structure.
test("the header names the holder, with the signatory's situation", () => {
  const fields = ["", "75612345", "1", "CABINET", 4, "TP", "00000756123451", "202403110000", "2", "A01", "15"];
  const date = new Date(2024, 2, 11);
  expect(Object.values(header(new Group88(), date))).toEqual(fields);
  expect(Object.values(header(new Group8(), date))).toEqual([...fields, "4", "12345678901234", "5"]);
  // A situation of 0 is kept, since only null or undefined falls back to the card. Without a
  // structure, the last name replaces its name, and P13 is six zeros before the invoicing number,
  // with the key apart in P14.
  expect(header(new Group8(), date, aNurse({}, { P06: "", P08: "" }), 0)).toMatchObject({
    P04: "DURAND",
    P05: 0,
    P12: "9",
    P13: "00000075612345",
    P14: "1",
  });
});

// Only the day is compared: 23:59:59 tonight counts as today's midnight, which is never after the
// present moment.
test("a lot may be dated later today, but not tomorrow or not at all", () => {
  const tonight = new Date();
  tonight.setHours(23, 59, 59);
  expect(() => header(new Group8(), tonight)).not.toThrow();
  expect(() => header(new Group8(), addDays(tonight, 1))).toThrow("date postérieure");
  expect(() => header(new Group8(), emptyDate())).toThrow("la valeur vide");
  expect(() => header(new Group8(), null)).toThrow("_lotDate");
});

test("a formatted lot becomes a record by its kind", () => {
  // Both kinds share these values, so the expected records show where each reads a field: "c" is
  // the transmitter of an FSE but the number of a DRE.
  const description = { P01: "a", P02: "08", P03: "c", P04: "d", P05: "e", P06: "R", P07: "g" };
  const fse = { G10: { P01: "CRF" }, G11: { P01: "B2" }, G13: description };
  const dre = { G90: { P01: "CRF" }, G91: { P01: "B2" }, G93: description };
  const toLot = (groups: object, type: FseDreContentType) =>
    buildWithProperties(groups, FormaterLotContent).toFseDreLot(type, "n1");
  const common = { Crf: "CRF", BinaryDatas: "B2", FlowType: FlowMessageType.Real, AgreementNumber: "n1" };
  expect(toLot(fse, FseDreContentType.FSE)).toMatchObject({
    ...common,
    Syntax: "a",
    LotTransmitterType: 8,
    TransmitterNumber: "c",
    RecipientNumber: "d",
    Number: "e",
  });
  expect(toLot(dre, FseDreContentType.DRE)).toMatchObject({
    ...common,
    TransmitterNumber: "a",
    AmcNumber: "08",
    Number: "c",
    AmcLeftEmailAdress: "d",
    AmcRightEmailAdress: "e",
    SmtpSubjectHeader: "g",
  });
  // The groups of an FSE leave G90, G91 and G93 null, hence the refusal.
  expect(() => toLot(fse, FseDreContentType.DRE)).toThrow("tous les groupes du lot");
});

// Building the result is enough to turn the text into a date. Months count from 0 in `Date`, so 2
// is March.
test("a reader's clock is read to the minute", () => {
  expect(buildWithProperties({ Data: "202403110830" }, LireDateLecteurResult).Data).toEqual(
    new Date(2024, 2, 11, 8, 30),
  );
});
