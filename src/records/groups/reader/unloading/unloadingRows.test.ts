/*
 * Tests the rows of the unloading list: beneficiaries, FSEs of the reader and invoices of the
 * workstation. Rows are built by storing a group and reading it back, then driven with `set`, as a
 * user's choice would be, and finally synchronised. The server, the message boxes, the patient
 * manager and the page's global managers are replaced by doubles, whose callbacks the tests answer
 * at once or by hand. Many tests share one beneficiary between several FSE rows, since the rules
 * to protect are those by which a row follows its beneficiary or keeps the user's own choice.
 */
import { describe, expect, test, vi } from "vitest";
import { configure } from "../../../../../test/configure.fixture.js";
import { stubEngine } from "../../../../../test/stubEngine.fixture.js";
import { TlaCacheTreatment } from "../../../../codes/cards/TlaCacheTreatment.js";
import { TlaCacheTreatmentHelper } from "../../../../codes/cards/TlaCacheTreatmentHelper.js";
import { UserType } from "../../../../codes/products/UserType.js";
import { FseDreState } from "../../../../codes/transmission/FseDreState.js";
import { MessageBoxInfo } from "../../../../foundation/messages/MessageBoxInfo.js";
import { addProperties, buildWithProperties } from "../../../../foundation/model/Prototype.js";
import { asSent } from "../../../../foundation/requests/asSent.fixture.js";
import { ServerDouble } from "../../../../foundation/requests/ServerDouble.fixture.js";
import { type engine, globals } from "../../../../shared.js";
import { HostDouble } from "../../../../shell/bridge/HostDouble.fixture.js";
import type { Invoice } from "../../../invoices/invoice/Invoice.js";
import type { Patient } from "../../../people/patients/Patient.js";
import { aNurse, aPatient } from "../../../people/people.fixture.js";
import { beneficiaryGroup } from "../../../vitale/vitale.fixture.js";
import { Group101 } from "../../vitale/Group101.js";
import { Group66 } from "../Group66.js";
import type { Group72 } from "../Group72.js";
import { anUnloadedFse, aTranslation } from "../unloading.fixture.js";
import { FseTlaTranslateState } from "./FseTlaTranslateState.js";
import { TlaBeneficiaryCache } from "./TlaBeneficiaryCache.js";
import { TlaCache } from "./TlaCache.js";
import { TlaCacheValue } from "./TlaCacheValue.js";
import { TlaFsePdTCache } from "./TlaFsePdTCache.js";
import { TlaFseTlaCache } from "./TlaFseTlaCache.js";
import type { UnloadingDriver } from "./unloadingDriver.js";

const { Undefined, Delete, Create, Update, Attach, Import, DependOnBeneficiaryTreatment, Doublon } = TlaCacheTreatment;
const { ImpossibleCodification, ImportImpossibleCodification } = TlaCacheTreatment;

/** A row as the unloading makes it: the group is stored, read again, and poured into the class of its kind. */
function reloaded<Row extends TlaCache>(group: Group101 | Group72, row: Row): Row {
  // P01 and P02 together give the invoicing number that is expected below: "75612345" and "1" make
  // "756123451".
  const situation = Object.assign(new Group66(), { P01: "75612345", P02: "1", hp: aNurse() });
  const stored = asSent(new TlaCache(new TlaCacheValue(situation, "tla-1", group)));
  // Id and TimeStamp are added to what was sent, and come back as the row's id and unload date.
  // The row is passed in ready-made, so that it has the class of its kind and not plain TlaCache.
  addProperties(buildWithProperties({ ...stored, Id: "cache-1", TimeStamp: "2024-03-13T09:00:00" }, TlaCache), row);
  return row;
}

/**
 * The name holds a "<", so that a description which forgets to escape it shows up in the tests.
 * Without patients, the row stands for somebody whom the database doesn't know.
 */
function beneficiaryRow(patients: Patient[] = [], G104 = [beneficiaryGroup({ P01: "A<B" })]): TlaBeneficiaryCache {
  const card = buildWithProperties({ P08: "2550599123456", P09: "69", G104 }, Group101);
  const row = reloaded(card, new TlaBeneficiaryCache(patients));
  row.makeStateSync();
  return row;
}

/**
 * The order matters: `makeStateSync` reads both the beneficiary and the treatment to decide
 * whether the row follows, so both have to be set before it. A row that starts as Undefined, with
 * a beneficiary without files, leaves here as Import.
 */
function fseRow(treatment: TlaCacheTreatment, values: Partial<TlaFseTlaCache> = {}, groups = {}): TlaFseTlaCache {
  const row = Object.assign(reloaded(anUnloadedFse(), new TlaFseTlaCache()), values);
  if (row.Value) row.Value.group.translateResult = aTranslation(groups);
  row.setTreatmentAndCheckAndLock(treatment);
  row.makeStateSync();
  return row;
}

/** What each call of the callback received. */
function sync(row: TlaCache, deletesCache = false) {
  const callback = vi.fn();
  row.syncWithServer(deletesCache, callback);
  // This is the mock's live array, not a copy. A test may keep it while the request is still
  // pending and look at it after answering.
  return callback.mock.calls;
}

const choices = (row: TlaCache) => TlaCacheTreatmentHelper.dataSource(row).map(({ value }) => value);

describe("a beneficiary", () => {
  test("survives its storing", () => {
    const row = beneficiaryRow();
    expect(row).toMatchObject({ id: "cache-1", invoicingNumber: "756123451", unloadDate: new Date(2024, 2, 13, 9) });
    // This description is raw text; whoever puts it into markup has to escape it.
    expect(row.getPatientDescription()).toContain("A<B");
    expect(row.getDescriptionTemplate()).toBe("<div><span><strong>Maladie</strong> - </span><span></span></div>");
  });

  test("with duplicates is attached once they are merged", () => {
    const host = HostDouble.install();
    const fusionPatient = vi.fn();
    stubEngine({ PatientManager: { fusionPatient } });
    const patient = (Id: string) => aPatient({ Id, LastName: `<${Id}>` });
    // The files are given as c, a, b, while the message and the merge are expected to take them as
    // a, b, c.
    const row = beneficiaryRow(["c", "a", "b"].map(patient));
    row.set("treatment", Attach);
    expect(JSON.stringify(host.sent.at(-1)?.request)).toMatch(/il existe 3 fiches.*&lt;a&gt;.*&lt;b&gt;.*&lt;c&gt;/i);

    host.press("Accéder à la fusion");
    expect(fusionPatient.mock.lastCall?.slice(0, 2)).toEqual(["a", "b"]);
    // File a is deleted and b kept, so b and c are left. That is still more than one, and the box
    // opens again without another choice of treatment.
    fusionPatient.mock.lastCall?.[2](true, patient("b"), "a");
    host.press("Accéder à la fusion");
    const merged = patient("c");
    fusionPatient.mock.lastCall?.[2](true, merged, "b");
    // `toBe` asks for the very object that the merge returned. The older c has the same Id but
    // would be out of date.
    expect(row.linkedPatient).toBe(merged);
    // Once a single file is left, the attachment has turned into an update of that file.
    expect([row.treatment, row.treatmentDescription]).toEqual([Update, "Mettre à jour"]);
  });

  test("goes back to no treatment when the merge is declined", () => {
    const host = HostDouble.install();
    const row = beneficiaryRow([aPatient(), aPatient()]);
    row.set("treatment", Attach);
    // Declining makes `askToMerge` answer null, and the row must not stay on Attach without a
    // patient.
    host.press("Fermer");
    expect(row.treatment).toBe(Undefined);
  });

  test("that is created is not created twice, and a failure names it", () => {
    const server = ServerDouble.install();
    const createPatient = vi.fn();
    stubEngine({ PatientManager: { createPatient } });
    const row = beneficiaryRow();
    row.set("treatment", Create);
    const failed = sync(row, true);
    // The third argument of `createPatient` is its callback, called here by hand. The failure
    // names the patient by the escaped name and by P08 followed by P09, and its flag is false, so
    // the unloaded data stay.
    createPatient.mock.lastCall?.[2](false, null);
    expect(failed).toMatchObject([[{ message: expect.stringMatching(/A&lt;B.* \(255059912345669\)$/) }, false]]);

    const created = aPatient();
    const calls = sync(row, true);
    createPatient.mock.lastCall?.[2](true, created);
    expect(server.sent).toMatchObject([{ url: "Cache/DeleteItem", params: { id: "cache-1" } }]);
    // The patient exists although the deletion of the stored row fails. The row must therefore
    // already be on Update and linked to the patient, or a second attempt would create the patient
    // again. The callback gets the error together with the flag true.
    server.sent[0]?.fail(500);
    expect([row.treatment, row.linkedPatient, calls]).toEqual([Update, created, [[expect.any(MessageBoxInfo), true]]]);
  });

  test("whose card can't be read calls back, and one without treatment is refused", () => {
    const row = beneficiaryRow([aPatient()], []);
    // A missing treatment is thrown straight at the caller, whereas the unreadable card below,
    // which has no G104, is reported through the callback.
    expect(() => sync(row)).toThrow("KelmEnums.TlaCacheTreatment");
    row.set("treatment", Update);
    expect(sync(row)).toEqual([[expect.any(MessageBoxInfo), false]]);
  });
});

describe("an FSE of the reader", () => {
  test("is a duplicate by its secured data, and its state imposes the treatment", () => {
    const row = fseRow(Import);
    // "B2" equals P01 of the row's group, which means that this very invoice is stored already.
    // The null after it stands for no stored invoice and leaves the state alone.
    row.initTranslateState("B2");
    row.initTranslateState(null);
    expect(row.translateState).toBe(FseTlaTranslateState.AlreadyImported);
    row.initTranslateState("other B2");
    // `setTreatment` puts the treatment of the state in place of the one asked for, so Import
    // becomes Doublon. `set` below goes past that rule, which is how the user can still delete the
    // row.
    row.setTreatment(Import);
    expect(row.treatment).toBe(Doublon);
    row.set("treatment", Delete);
    expect(choices(row)).toEqual([Delete, Doublon]);
  });

  test("follows its beneficiary", () => {
    const beneficiary = beneficiaryRow([aPatient()]);
    const row = fseRow(DependOnBeneficiaryTreatment, { beneficiary });
    beneficiary.set("treatment", Update);
    expect(row).toMatchObject({ treatment: Import, isChecked: true, isLocked: false });
    // The beneficiary is settled on Update, but a removed check mark is passed on in any case.
    beneficiary.set("isChecked", false);
    expect(row.isChecked).toBe(false);
    beneficiary.set("treatment", Delete);
    expect(row.treatment).toBe(Delete);
    expect(row.description).toMatch(/^<strong>N° 57<\/strong> - A&lt;B.*supprimées\)<\/strong><br\/>Le 11\/03\/24 : /);
    // The deletion came from the beneficiary, so the row remembers Delete as what was last asked
    // and may open again. Had the user deleted it, it would stay deleted.
    beneficiary.set("treatment", Undefined);
    expect(row).toMatchObject({ treatment: DependOnBeneficiaryTreatment, isChecked: false, isLocked: true });
  });

  test("of an unknown patient is imported; without a beneficiary it can be attached to one", () => {
    // There is no file to choose from, so `makeStateSync` itself moves the row from Undefined to
    // Import.
    expect(fseRow(Undefined, { beneficiary: beneficiaryRow() }).treatment).toBe(Import);
    const row = fseRow(Delete);
    expect(choices(row)).toEqual([Delete, Attach]);
    const selectPatientFromList = vi.fn();
    vi.stubGlobal("TlaManager", { selectPatientFromList });
    row.set("treatment", Attach);
    // The row had no beneficiary, so choosing a patient also gives it one. Otherwise the
    // description would still show the general text instead of the name.
    selectPatientFromList.mock.lastCall?.[1](true, aPatient());
    expect(row.description).toMatch(/N° 57<\/strong> - Dupont/i);
  });

  function stubDriver(prescriberBox: MessageBoxInfo | null): Invoice[] {
    const saved: Invoice[] = [];
    vi.stubGlobal("TlaManager", {
      FLAG_EXIT_ITERATE: "exit",
      // `suppress` is true here, so a flag of true in the results shows that it was handed through
      // to the end, and false that the import stopped before.
      selectPrescriberForInvoice: (_, callback) => callback(prescriberBox, true),
      saveFseTlaInvoice(invoice, _id, _suppress, callback) {
        saved.push(invoice);
        callback(true, null);
      },
    } satisfies Partial<UnloadingDriver>);
    return saved;
  }

  /** Carries out the creation of the beneficiary's patient. */
  function create(beneficiary: TlaBeneficiaryCache): void {
    // Answers at once, so the beneficiary has its patient as soon as `sync` returns.
    const createPatient: typeof engine.PatientManager.createPatient = (_card, _isAttached, callback) =>
      callback(true, aPatient({ Id: "created" }));
    stubEngine({ PatientManager: { createPatient } });
    sync(beneficiary);
  }

  // With None, Create asks both rows for Import, and the user then deletes the first. When the
  // creation turns Create into Update, Import is asked again, which changes neither row. With
  // ImpossibleCodification the beneficiary asks for that same treatment whatever its own is, so
  // the user's decision to import stays as well.
  test.each([
    [FseTlaTranslateState.None, Import, Delete],
    [FseTlaTranslateState.ImpossibleCodification, ImpossibleCodification, ImportImpossibleCodification],
  ])("in the state %d keeps the user's own treatment once the patient is created", (translateState, first, chosen) => {
    const beneficiary = beneficiaryRow();
    const rows = [0, 1].map(() => fseRow(DependOnBeneficiaryTreatment, { beneficiary, translateState }));
    beneficiary.set("treatment", Create);
    rows[0]?.set("treatment", chosen);
    create(beneficiary);
    expect([beneficiary, ...rows].map(({ treatment }) => treatment)).toEqual([Update, chosen, first]);
  });

  test.each([[Undefined], [Delete]])(
    "stays deleted by the user while its beneficiary passes by treatment %d",
    (other) => {
      const beneficiary = beneficiaryRow();
      const rows = [0, 1].map(() => fseRow(DependOnBeneficiaryTreatment, { beneficiary }));
      beneficiary.set("treatment", Create);
      rows[0]?.set("treatment", Delete);
      // The second row shows that the beneficiary's changes do arrive: it leaves Import and comes
      // back to it with Create, while the first ignores both steps.
      for (const treatment of [other, Create]) beneficiary.set("treatment", treatment);
      expect(rows.map(({ treatment }) => treatment)).toEqual([Delete, Import]);
    },
  );

  /** Rows that the user attaches to a patient each, or gives up attaching. */
  function attachedRows(treatment: TlaCacheTreatment, card: TlaBeneficiaryCache, patients: (Patient | null)[]) {
    const saved = stubDriver(null);
    const rows = patients.map(() => fseRow(treatment, { beneficiary: card }));
    // Set only after the rows are bound, so that they turn to Import before the user attaches
    // them.
    if (treatment === DependOnBeneficiaryTreatment) card.set("treatment", Create);
    for (const [i, patient] of patients.entries()) {
      const selectPatientFromList: UnloadingDriver["selectPatientFromList"] = (_, callback) =>
        callback(patient !== null, patient);
      // The choice is answered as soon as Attach is set, so each row needs its own answer in place
      // just before. A null patient counts as giving up, which puts the row back to Undefined.
      Object.assign(globals.TlaManager ?? {}, { selectPatientFromList });
      rows[i]?.set("treatment", Attach);
    }
    const save = () => {
      for (const row of rows) sync(row);
      // `splice` empties the list, so a second call of `save` returns only the invoices of that
      // second round.
      return saved.splice(0).map(({ PatientId }) => PatientId);
    };
    return { rows, save };
  }
  const patients = ["a", "b"].map((Id) => aPatient({ Id, LastName: Id }));

  /** Of the first two files, "b" stays. */
  function mergeFiles(host: HostDouble, beneficiary: TlaBeneficiaryCache): void {
    const fusionPatient: typeof engine.PatientManager.fusionPatient = (_kept, _deleted, callback) =>
      callback(true, aPatient({ Id: "b", LastName: "b" }), "a");
    stubEngine({ PatientManager: { fusionPatient } });
    beneficiary.set("treatment", Attach);
    host.press("Accéder à la fusion");
  }

  test("is stored under the patient whom the user chose for it, not under the one who is created", () => {
    const beneficiary = beneficiaryRow();
    const { rows, save } = attachedRows(DependOnBeneficiaryTreatment, beneficiary, [...patients, null]);
    expect(rows[0]?.description).toMatch(/N° 57<\/strong> - A /);
    create(beneficiary);
    // The first two rows stay on Attach, because Update asks for the same Import as Create did.
    // The third had given up and is open again, so it follows the beneficiary and takes the
    // created patient.
    expect(save()).toEqual(["a", "b", "created"]);
  });

  test("is stored under the patient who remains once the duplicates are merged", () => {
    const host = HostDouble.install();
    const beneficiary = beneficiaryRow(patients);
    const { save } = attachedRows(Undefined, beneficiary, patients);
    expect(save()).toEqual(["a", "b"]);
    mergeFiles(host, beneficiary);
    // The first row's file a is gone, but only one file is left, so the row stays attached and
    // falls back to the patient linked to the beneficiary. The second finds b again among the
    // remaining files.
    expect(save()).toEqual(["b", "b"]);
  });

  test("stays with the patient whom the user chose for it while two other files are merged", () => {
    const host = HostDouble.install();
    const other = aPatient({ Id: "c", LastName: "c" });
    const beneficiary = beneficiaryRow([...patients, other]);
    const { save } = attachedRows(Undefined, beneficiary, [other, ...patients.slice(1)]);
    // Merging a into b leaves b and c, so both choices are found again by their Id. The box then
    // asks about the remaining two, and closing it must not undo the rows' own patients.
    mergeFiles(host, beneficiary);
    host.press("Fermer");
    expect(save()).toEqual(["c", "b"]);
  });

  test("whose chosen patient was merged away needs another choice while duplicates are left", () => {
    const host = HostDouble.install();
    const beneficiary = beneficiaryRow([...patients, aPatient({ Id: "c", LastName: "c" })]);
    const { rows } = attachedRows(Undefined, beneficiary, patients.slice(0, 1));
    mergeFiles(host, beneficiary);
    host.press("Fermer");
    // File a was chosen and is gone, and b and c are both possible, so no patient may be taken
    // silently. The row goes back to Undefined.
    expect(rows.map((row) => [row.treatment, row.getPatient()])).toEqual([[Undefined, null]]);
  });

  // A box titled "exit" only stops the rows that follow: this invoice is saved and the box is
  // passed on. With any other title nothing is saved and the flag is false, so the unloaded data
  // stay.
  test.each([
    [FseTlaTranslateState.None, null, [FseDreState.ToBatch], true],
    [FseTlaTranslateState.Doublon, "exit", [FseDreState.UnloadedDuplicated], true],
    [FseTlaTranslateState.None, "Prescripteur", [], false],
  ])("in the state %d is saved unless the prescriber fails (%s)", (translateState, title, states, flag) => {
    const box = title ? new MessageBoxInfo("", title) : null;
    const saved = stubDriver(box);
    expect(sync(fseRow(Import, { translateState }))).toEqual([[box, flag]]);
    expect(saved.map(({ FseDres }) => FseDres[0]?.Status)).toEqual(states);
  });

  // The reader knows no names, so an invoice without a patient brings one who has none.
  test.each([
    ["the creation of its patient has failed", FseTlaTranslateState.None, Create, [], 0],
    ["none of several files is chosen", FseTlaTranslateState.Doublon, Undefined, patients, 0],
    ["nobody is to be created or chosen", FseTlaTranslateState.None, Undefined, [], 1],
  ])(
    "is only imported without a patient if there is none to expect: %s",
    (_, translateState, treatment, files, count) => {
      const saved = stubDriver(null);
      const beneficiary = beneficiaryRow(files);
      const row = fseRow(Import, { beneficiary, translateState });
      // Create still expects a patient after its failure, and several files still wait for a
      // choice, so both are refused. With Undefined and no files there is nobody to wait for, and
      // the invoice is saved without a patient.
      beneficiary.set("treatment", treatment);
      if (treatment === Create) {
        const createPatient: typeof engine.PatientManager.createPatient = (_card, _isAttached, callback) =>
          callback(false, null);
        stubEngine({ PatientManager: { createPatient } });
        sync(beneficiary);
      }
      const refusal = [{ title: "Patient à définir", message: expect.stringContaining("n° 57") }, false];
      // `syncWithServer` throws for a row that still depends on its beneficiary, so the row gets
      // an importing treatment whatever the beneficiary made of it.
      row.set("treatment", translateState === FseTlaTranslateState.None ? Import : Doublon);
      // The count is both the number of saved invoices and the switch between the two expected
      // answers.
      expect(sync(row)).toMatchObject([count ? [null, true] : refusal]);
      expect(saved).toHaveLength(count);
    },
  );

  // The deleted row has left the list by then, so nobody can be chosen there any more.
  test.each([
    ["goes to the one file that matched them", patients.slice(1), "b"],
    ["brings its own patient where several did", patients, undefined],
  ])("whose beneficiary's data are deleted %s", (_, files, patientId) => {
    const saved = stubDriver(null);
    const beneficiary = beneficiaryRow(files);
    const row = fseRow(Doublon, { beneficiary, translateState: FseTlaTranslateState.Doublon });
    // A row on Doublon isn't bound to the beneficiary's treatment, so it is still imported after
    // this deletion. One matching file is then taken as the patient; with two, none is picked and
    // PatientId stays undefined.
    beneficiary.set("treatment", Delete);
    expect(sync(row)).toEqual([[null, true]]);
    expect(saved.map(({ PatientId }) => PatientId)).toEqual([patientId]);
  });

  test("that gives no invoice calls back with the error", () => {
    const saved = stubDriver(null);
    // Without this group the translation throws while it builds the invoice. `importFse` has to
    // turn that into a callback with the flag false, before the driver is asked for anything.
    const calls = sync(fseRow(Import, {}, { G1511: null }));
    expect(calls).toMatchObject([[{ message: expect.stringContaining("0 occurence(s) du groupe 151X") }, false]]);
    expect(saved).toEqual([]);
  });
});

describe("an invoice of the workstation", () => {
  const info = { InvoiceId: "invoice-1", InvoiceNumber: 57, SignatoryHpId: "hp-1", getPatientFullName: () => "A & B" };

  // For the second user type the signatory counts too: "hp-1" signed the invoice, so "hp-2" gets
  // the treatment for another person's invoice.
  test.each([
    [UserType.Client, "hp-1", TlaCacheTreatment.ToReloadInTla],
    [UserType.TarvoTempsLibre, "hp-1", TlaCacheTreatment.SecureDegraded],
    [UserType.TarvoTempsLibre, "hp-2", TlaCacheTreatment.SecureDegradedDesynchro],
  ])("starts by who is logged in (%d, %s)", (logedUserType, logedHpId, treatment) => {
    // The row has its treatment as soon as it is constructed, so the login has to be configured
    // first.
    configure({ logedUserType, logedHpId });
    const description = "<strong>N° 57</strong> - A &amp; B";
    expect(new TlaFsePdTCache(info)).toMatchObject({ treatment, description, isChecked: true, isLocked: false });
  });

  test("is cancelled by the page, and fails where there is none", () => {
    const row = new TlaFsePdTCache(info);
    row.setTreatment(TlaCacheTreatment.CancelInvoice);
    // No InvoiceManager exists yet, and its absence must come back through the callback instead of
    // being thrown.
    expect(sync(row)).toEqual([[expect.any(MessageBoxInfo), false]]);
    const cancelInvoice = vi.fn((_id, _text, callback) => callback(true, [], null));
    vi.stubGlobal("InvoiceManager", { singleton: { cancelInvoice } });
    expect(sync(row)).toEqual([[null, true]]);
    expect(cancelInvoice.mock.lastCall?.slice(0, 2)).toEqual(["invoice-1", "Annulation de la facture n° 57..."]);
  });
});
