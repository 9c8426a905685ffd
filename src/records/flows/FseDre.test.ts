/*
 * Checks how an FseDre is built, turned into the groups that a reader takes, and gathered into a
 * lot. Content and state together select the group, so the tables pair them and the last cases
 * cover combinations that are refused. The expected values follow the same few inputs, "crl", "b2"
 * and "I", to the fields where they must arrive.
 */
import { expect, test } from "vitest";
import { DreType } from "../../codes/transmission/DreType.js";
import { FseDreContentType } from "../../codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../codes/transmission/FseDreState.js";
import { emptyDate } from "../../foundation/dates/arithmetic.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { asSent } from "../../foundation/requests/asSent.fixture.js";
import { engine } from "../../shared.js";
import { FseDre } from "./FseDre.js";
import { FseDreLot } from "./FseDreLot.js";

const { None, FSE, DRE } = FseDreContentType;
const { ToLoadTla, ToReloadTla, ToFinalizeSecurisation, ToFinalizeSecurisationTla } = FseDreState;

/**
 * Only content and state vary between the cases, so a difference in the resulting groups comes
 * from these two.
 */
const flow = (content: FseDreContentType, state: FseDreState) =>
  FseDre.buildFormatedFseOrDre({ state, os: 1, crl: "crl", b2: "b2", invoiceId: "I", content });

test("a deferred cancellation names the DRE that it cancels, and that one's invoice", () => {
  // The Id is added after building because the cancellation refers to it as DreInitialId.
  const initial = Object.assign(flow(DRE, FseDreState.ToBatch), { Id: "D" });
  const cancellation = FseDre.buildToFinalizeDegradedCancelationDre("groups", initial);
  // CreatingOS is 0 and Crl is null although the initial one was built with 1 and "crl": the
  // cancellation takes over the invoice, not these values.
  expect(asSent({ _dre: cancellation })._dre).toMatchObject({
    Status: 26,
    CreatingOS: 0,
    Crl: null,
    BinaryDatas: "groups",
    ContentType: DRE,
    DreType: DreType.Cancellation,
    InvoiceId: "I",
    DreInitialId: "D",
  });
});

test("a deferred FSE is an initial one, neither paid nor enriched", () => {
  expect(FseDre.buildToFinalizeDegradedFseOrInitialDre(FSE, "groups", "I")).toMatchObject({
    ContentType: FSE,
    BinaryDatas: "groups",
    InvoiceId: "I",
    DreType: DreType.Initial,
    EnhancedFse: false,
    PayementDate: emptyDate(),
  });
});

test("groups come back from their Base64 form typed, with characters above 255", () => {
  // The curly apostrophe, the ligature and the euro sign all lie above 255, which btoa alone
  // refuses. The apostrophe comes back straight, the other two unchanged.
  const G1110 = Object.assign(new engine.Group1110(), { P01: "L’œil €" });
  const groups = FseDre.deserializeFsvGroups(FseDre.serializeFsvGroups({ G1110 }));
  expect(groups).toBeInstanceOf(engine.STSAssistanceContent);
  expect(groups.G1110).toBeInstanceOf(engine.Group1110);
  expect(groups.G1110).toHaveProperty("P01", "L'œil €");
});

test.each([
  [FSE, ToReloadTla, 152],
  [DRE, ToLoadTla, 162],
])("content %i in state %i goes into a reader as group %i", (content, state, Id) => {
  expect(flow(content, state).toFseDreTlaGroup()).toMatchObject({ Id, P01: "crl", P02: "b2" });
});

// The two values change places with the state: P01 holds "crl" for ToFinalizeSecurisation and "b2"
// for ToFinalizeSecurisationTla.
test.each([
  [FSE, ToFinalizeSecurisation, { G151: { P01: "crl", P02: "b2" } }],
  [FSE, ToFinalizeSecurisationTla, { G154: { P01: "b2", P02: "crl" } }],
  [DRE, ToFinalizeSecurisation, { G161: { P01: "crl", P02: "b2" } }],
  [DRE, ToFinalizeSecurisationTla, { G164: { P01: "b2", P02: "crl" } }],
])("content %i in state %i is secured from %j", (content, state, expected) => {
  const groups = flow(content, state).toSecuriserFactureDatas();
  // The keys are compared on their own because toMatchObject would accept an additional group.
  expect(Object.keys(groups)).toEqual(Object.keys(expected));
  expect(groups).toMatchObject(expected);
});

test("other states and contents give no group", () => {
  expect(() => flow(FSE, FseDreState.Loaded).toFseDreTlaGroup()).toThrow(
    "La valeur « Loaded » de l'enum « svEnums.FseDreState » n'est pas gérée.",
  );
  expect(() => flow(DRE, FseDreState.ToFinalizeDegraded).toSecuriserFactureDatas()).toThrow("svEnums.FseDreState");
  // ToLoadTla is accepted for a DRE above, so here it is the content that is refused, as the enum
  // named in the message shows.
  expect(() => flow(None, ToLoadTla).toFseDreTlaGroup()).toThrow("svEnums.FseDreContentType");
});

test("a lot is of the kind of its first record, and of none while it is empty", () => {
  // The nested data is plain, and calling isAcquitted on it below works only if the lot's mappings
  // reach down to the documents and build them as typed objects.
  const lot = buildWithProperties({ FseDres: [{ ContentType: DRE, Documents: [{ SendState: 30 }] }] }, FseDreLot);
  expect(lot.isDreLot()).toBe(true);
  expect(lot.FseDres?.[0]?.Documents?.[0]?.isAcquitted()).toBe(true);
  // An empty lot throws instead of answering false, which would pass it off as a lot of FSE.
  expect(() => new FseDreLot().isDreLot()).toThrow("Il n'y a pas de factures dans le lot");
});
