/*
 * Checks the groups exchanged with a portable reader: the counts of its situation, the refresh of
 * a situation on display, the risk of a context, the translation request and the reloading of a
 * record. Most cases build typed groups from plain data and then compare what their methods return
 * or change.
 */
import { expect, test } from "vitest";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { FseDreContentType } from "../../../codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../../codes/transmission/FseDreState.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { addChangeListener } from "../../../platform/changes.js";
import { FseDre } from "../../flows/FseDre.js";
import { ChargerFacturesPdTResult } from "./ChargerFacturesPdTResult.js";
import { DechargerFSEPdtResult } from "./DechargerFSEPdtResult.js";
import { Group66 } from "./Group66.js";
import { Group110 } from "./Group110.js";
import { anUnloadedFse } from "./unloading.fixture.js";

/**
 * P01 and P02 together form the id, here "75612345" and "1" giving "756123451". The fields passed
 * in override these defaults.
 */
const situation = (fields: Partial<Group66>) => buildWithProperties({ P01: "75612345", P02: "1", ...fields }, Group66);

test("a situation counts what the reader holds", () => {
  const counts = { P04: "001", P05: "004", P06: "003", P07: "001", P09: "002", P10: "002" };
  // G154 is given as a single object but read below as a list, so this also covers the wrapping of
  // a lone group.
  const { Data } = buildWithProperties({ Data: { G66: situation(counts), G154: { P04: "7" } } }, DechargerFSEPdtResult);
  const held = Data?.G66;
  // Runs before the counts are read: P06 goes from "003" to "2" and loses its leading zeros.
  held?.decrementSecuredFseCount();
  expect([held?.id, held?.P06, Data?.G154?.[0]?.getInvoiceNumber()]).toEqual(["756123451", "2", 7]);
  expect([held?.getLoadedFseDreCount(), held?.getFseToUnloadCount(), held?.getDreToUnloadCount()]).toEqual([6, 3, 2]);
  expect([held?.containsFsePdT(), situation({ P04: "1", P08: "1" }).containsFsePdT()]).toEqual([true, false]);
});

test("a shown situation follows a later read of itself only", () => {
  const shown = situation({ P03: "2" });
  const changed: string[] = [];
  addChangeListener(shown, ({ field }) => changed.push(field));
  // P01 and P02 are equal on both sides, so only P03 and P11 may raise a change.
  shown.updateUI(situation({ P03: "0", P11: "1" }));
  expect([changed, shown.containsBeneficiaryVitalDatas()]).toEqual([["P03", "P11"], false]);
  // Another P02 means another holder, and the update must throw instead of mixing the two.
  expect(() => shown.updateUI(situation({ P02: "2" }))).toThrow("Le n° de facturation est différent.");
});

test.each([
  ["MT", RiskType.Maternity],
  ["SG", RiskType.Disease],
])("the context %s has its risk", (P02, risk) => {
  expect(Object.assign(new Group110(), { P02 }).extractRiskType()).toBe(risk);
});

test("the request for a translation has the complement first", () => {
  // The fields change places: P02 of the FSE becomes P01, the argument becomes P02, and the
  // fixture's "B2" moves from P01 to P03.
  expect(asSent(anUnloadedFse({ P02: "complement" }).toGroup73("751"))).toEqual({
    P01: "complement",
    P02: "751",
    P03: "B2",
  });
});

test("a record that is loaded keeps its image, once, and only its own kind", () => {
  const { Data } = buildWithProperties({ Data: { G156: [{ P01: "image", P02: "CRL" }] } }, ChargerFacturesPdTResult);
  const load = (flow: FseDre) => Data?.G156?.[0]?.updateFseDre(flow);
  const toLoad = (ContentType: FseDreContentType) =>
    Object.assign(new FseDre(), { ContentType, Status: FseDreState.ToReloadTla });
  const fse = toLoad(FseDreContentType.FSE);
  load(fse);
  expect(fse).toMatchObject({ Status: FseDreState.Loaded, TlaLoadedStamping: "image", TlaCrl: "CRL" });
  // The first load has moved the status on from ToReloadTla, so the same record is refused the
  // second time.
  expect(() => load(fse)).toThrow("svEnums.FseDreState");
  // A fresh record with the right status, so that only its content type can cause the refusal.
  expect(() => load(toLoad(FseDreContentType.DRE))).toThrow("Le type de contenu doit être identique");
});
