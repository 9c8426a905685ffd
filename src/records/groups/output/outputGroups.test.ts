/*
 * Checks the way of an FSE or a DRE through the output groups: from a received formatting to a
 * stored record, from a reader back into the records of its invoice, and from a finished securing
 * to the state ToBatch. The stored records start with old values, so a field that wasn't written
 * shows.
 */
import { expect, test } from "vitest";
import { eClientOs } from "../../../codes/runtime/eClientOs.js";
import { DreType } from "../../../codes/transmission/DreType.js";
import { FseDreContentType } from "../../../codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../../codes/transmission/FseDreState.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { buildParamJSon } from "../../../foundation/objects/Json.js";
import { FseDre } from "../../flows/FseDre.js";
import { FormaterFacturesResult } from "./FormaterFacturesResult.js";
import { Group161, Group162 } from "./Group160_161_162.js";
import { Group153 } from "./GroupFseDrePdt.js";
import { Group164 } from "./GroupFseDrePdtToSecure.js";
import { SecuriserFactureResult } from "./SecuriserFactureResult.js";

const { FSE, DRE } = FseDreContentType;
const { ToBatch, ToFinalizeSecurisation, ToFinalizeSecurisationTla, ToLoadTla, Loaded } = FseDreState;
const os = eClientOs.Unknown;
/**
 * The two trailing blanks must reach the record: a trim on the way would fail the tests that
 * expect them.
 */
const formatted = { P01: "CRL  ", P02: "B2" };
const stored = (content: FseDreContentType, state: FseDreState) =>
  FseDre.buildBaseFseOrDre({ state, os, crl: "old CRL", b2: "old B2", invoiceId: "invoice-1", content });

// The last digit of a group goes with the state and the tens digit with the kind: 151 and 161
// share ToFinalizeSecurisation, but one is an FSE and the other a DRE.
test.each([
  ["G150", FSE, ToBatch],
  ["G151", FSE, ToFinalizeSecurisation],
  ["G152", FSE, ToLoadTla],
  ["G160", DRE, ToBatch],
  ["G161", DRE, ToFinalizeSecurisation],
  ["G162", DRE, ToLoadTla],
] as const)("%s of a formatting becomes a stored record", (name, ContentType, Status) => {
  const { Data } = buildWithProperties({ Data: { [name]: formatted } }, FormaterFacturesResult);
  // A new record's own DreType is passed back to it, so the FSE rows expect Initial as well.
  expect(Data?.[name]?.toFseDre("invoice-1", os)).toMatchObject({
    ContentType,
    Status,
    Crl: "CRL  ",
    BinaryDatas: "B2",
    InvoiceId: "invoice-1",
    DreType: DreType.Initial,
  });
});

test("a cancellation names its initial DRE, and stays one when it is formatted again", () => {
  const initial = stored(DRE, ToBatch);
  const group = Object.assign(new Group161(), formatted, { inputData: "groups" });
  const cancellation = group.toCancelationDre(initial, os);
  expect(cancellation).toMatchObject({ DreInitial: initial, Status: ToFinalizeSecurisation, BinaryDatas: "B2" });
  // The update reads the record's DreType before it writes, which keeps Cancellation, but it
  // clears the link that toCancelationDre had set.
  group.updateFseDre(cancellation, "invoice-1", os);
  expect(cancellation).toMatchObject({ DreType: DreType.Cancellation, DreInitial: null, InputData: "groups" });
});

test("a group for the reader says what it is, and its input groups don't travel", () => {
  // P02 is null here and is left out of the JSON too.
  expect(buildParamJSon(Object.assign(new Group162(), { P01: "CRL", inputData: "x" }))).toBe('{"Id":162,"P01":"CRL"}');
});

test("what a reader gives back has the B2 first, and updates only the record of its kind", () => {
  // Both records belong to one invoice, so the content type alone decides which is updated: the
  // FSE must stay Loaded.
  const [fse, dre] = [stored(FSE, Loaded), Object.assign(stored(DRE, Loaded), { TlaId: "tla-1" })];
  const unloaded = Object.assign(new Group164(), { P01: "B2", P02: "CRL", P04: "00125" });
  unloaded.updateFseDres([fse, dre]);
  expect(dre).toMatchObject({ BinaryDatas: "B2", Crl: "CRL", Status: ToFinalizeSecurisationTla, TlaId: null });
  expect([fse.Status, unloaded.getInvoiceNumber()]).toEqual([Loaded, 125]);
  // The updated DRE goes out again as G164 with the B2 still in P01, the reverse of the order in
  // groups 160 to 162.
  expect(buildParamJSon(dre.toSecuriserFactureDatas())).toBe('{"G164":{"P01":"B2","P02":"CRL"}}');
  // Group153 looks for an FSE and the list holds only a DRE, so there is no match.
  expect(() => new Group153().updateFseDres([dre])).toThrow();
});

test("a finished securing puts the record in line for a lot, unless the answer lacks it", () => {
  // Only G160 is answered: the DRE finds its group, while the FSE looks for G150, throws and keeps
  // its state.
  const { Data } = buildWithProperties({ Data: { G160: formatted } }, SecuriserFactureResult);
  const [fse, dre] = [stored(FSE, ToFinalizeSecurisation), stored(DRE, ToFinalizeSecurisation)];
  Data?.updateFseDre(dre);
  expect(dre).toMatchObject({ Crl: "CRL  ", BinaryDatas: "B2", Status: ToBatch });
  expect(() => Data?.updateFseDre(fse)).toThrow("n'a pas retourné");
  expect(fse.Status).toBe(ToFinalizeSecurisation);
});
