/*
 * Rebuilds received objects into typed records and checks the result from several sides: classes,
 * shared instances, finishing order, list and single-value rules, references, copies and dates.
 * The first tests use the prescription fixture, whose records note in `finished` when they are
 * completed. `Sample` then covers the remaining rules in isolation. An `IdentityTable` normally
 * serves one build, but a test can pass its own to let two builds share instances.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../records/core/CtorMappingInfo.js";
import { buildParamJSon } from "../objects/Json.js";
import { IdentityTable } from "./IdentityTable.js";
import { addProperties, buildWithProperties, convertTimeStampFormatToDate } from "./Prototype.js";
import {
  Formula,
  finished,
  Ngap,
  Patient,
  Prescription,
  receivedPrescription,
  Support,
} from "./prescription.fixture.js";

// The array is shared by the whole module, so records of an earlier test would spoil the checks of
// order and count.
beforeEach(() => {
  finished.length = 0;
});

const buildPrescription = () => buildWithProperties(receivedPrescription(), Prescription);

test("a reply becomes typed records, with one instance of the patient that it holds three times", () => {
  const { Patient: patient, Treatments, ...prescription } = buildPrescription();
  expect(patient).toBeInstanceOf(Patient);
  expect(patient?.getFullName()).toBe("Lemoine (1961-07-04)");
  expect(Treatments?.every((treatment) => treatment.Patient === patient)).toBe(true);
  expect(Treatments?.[1]).toMatchObject({
    Hour: new Date(1901, 0, 1, 8, 30),
    TreatmentCares: Array(3).fill({ Ngap: expect.any(Ngap) }),
  });
  expect(prescription).toMatchObject({ PrescriptionDate: new Date(2024, 2, 11), Absences: [] });
});

test("records are finished once each, children before their parents", () => {
  const prescription = buildPrescription();
  const care = prescription.Treatments?.[0]?.TreatmentCares?.[0];
  const chain = [care?.Ngap, care, prescription.Treatments?.[0], prescription];
  // The filter keeps the order of finishing and any repeats, so equality proves both the order and
  // that these four finished once.
  expect(finished.filter((record) => chain.includes(record as never))).toEqual(chain);
  expect(new Set(finished).size).toBe(finished.length);
});

test("what no class declares travels back", () => {
  const sent = JSON.parse(buildParamJSon(buildPrescription()));
  expect(sent).toMatchObject({ PrescriberName: "Dr Martin", Patient: { Address: { City: "Paris" } } });
});

// `find` also compares the class. By Id alone, the formula would be answered with the support that
// holds it, which is registered before its children are built.
test("an unsaved support and its formula keep their classes, though they share an Id", () => {
  const { AmcSupport } = buildPrescription();
  expect(AmcSupport).toBeInstanceOf(Support);
  expect(AmcSupport?.AmcSupportFormula).toBeInstanceOf(Formula);
  expect(AmcSupport?.AmcSupportFormula).toMatchObject({ Id: AmcSupport?.Id, Code: "021" });
});

test("an item that an earlier item of the list holds is that same instance", () => {
  const identities = new IdentityTable();
  const received = receivedPrescription();
  const prescription = buildWithProperties(received, Prescription, true, identities);
  // The spread makes a new object, so only the Id in the shared table can lead back to the patient
  // that was built first.
  expect(buildWithProperties({ ...received.Patient }, Patient, true, identities)).toBe(prescription.Patient);
});

/** Covers the rules that the records above have no use for. */
class Sample {
  Name = "";
  One: Sample | null = null;
  Many: Sample[] | null = null;
  Dates: Date[] | null = null;
  /**
   * Filled from the received name `renamed`; the rule's second argument gives this target name.
   */
  __renamed: Sample[] | null = null;

  get Total(): number {
    return 1;
  }

  /**
   * Stands for a setter that rejects its value, so that the build has a refusal to survive.
   */
  set Refused(_value: unknown) {
    throw new Error("refused");
  }

  isSample(): boolean {
    return true;
  }

  ctorMappings() {
    return {
      One: new CtorMappingInfoObject(Sample),
      Many: new CtorMappingInfoArray(Sample),
      Dates: new CtorMappingInfoArray(Date),
      renamed: new CtorMappingInfoArray(Sample, "__renamed"),
    };
  }
}

// `find` must return nothing for the second item of each pair. The spread in the last case
// matters: `fill` puts one object in both places, and the same object would rightly give one
// instance.
test.each([
  ["two versions", { Id: "N", TimeStampDatas: "1" }, { Id: "N", TimeStampDatas: "2" }],
  ["no Id", { Id: " " }, { Id: " " }],
  [
    "the Id of unsaved records",
    ...Array(2)
      .fill({ Id: "00000000-0000-0000-0000-000000000000" })
      .map((item) => ({ ...item })),
  ],
])("records with %s stay apart", (_case, first, second) => {
  const { Many } = buildWithProperties({ Many: [first, second] }, Sample);
  expect(Many?.[0]).not.toBe(Many?.[1]);
});

// A single value is wrapped for a list and a list of one is unwrapped; an empty list gives null,
// and null items stay in place. List members that are still null at the end become empty lists. In
// the last case `renamed` is null, so the value under the target name is taken as it stands.
test.each([
  [{ One: [] }, { One: null }],
  [{ One: [{ Name: "a" }] }, { One: { Name: "a" } }],
  [{ Many: { Name: "a" } }, { Many: [{ Name: "a" }] }],
  [{ Many: [null, { Name: "a" }] }, { Many: [null, { Name: "a" }] }],
  [{ Many: null }, { Many: [], Dates: [], __renamed: [] }],
  [{ Dates: ["2024-03-11", "/Date(0)/"] }, { Dates: [new Date(2024, 2, 11), new Date(0)] }],
  [{ renamed: [{ Name: "a" }] }, { __renamed: [{ Name: "a" }] }],
  [{ renamed: null, __renamed: ["already there"] }, { __renamed: ["already there"] }],
])("%j is rebuilt by the rules of its class", (received, expected) => {
  expect(buildWithProperties(received, Sample)).toMatchObject(expected);
});

test("several items where the class holds one are refused", () => {
  expect(() => buildWithProperties({ One: [{}, {}] }, Sample)).toThrow("le mapping de One veut un élément unique.");
});

test("a received text can't replace an object's class or its methods, and a refused value stops nothing", () => {
  // JSON.parse makes `__proto__` an ordinary own property, so the builder does meet it as a name;
  // a plain assignment would then swap the prototype.
  const received = JSON.parse('{"__proto__": {"a": 1}, "isSample": 5, "Total": 7, "Refused": 1, "Some": "text"}');
  const error = vi.fn();
  vi.stubGlobal("tracer", { error });
  const built = buildWithProperties(received, Sample);
  // Exactly one call also shows that Total, which has no setter, is passed over without a log
  // entry.
  expect(error).toHaveBeenCalledExactlyOnceWith("Sample.Refused refused its value: refused");
  expect(Object.getPrototypeOf(built)).toBe(Sample.prototype);
  expect(built.isSample()).toBe(true);
  expect(built).toMatchObject({ Total: 1, Some: "text" });
});

test("a copied graph shares no typed child with its original, and keeps its cycles", () => {
  const original = buildWithProperties({ One: { Name: "child" }, Dates: ["2024-03-11"] }, Sample);
  // Closes a cycle. The copy can end because an instance is registered before its members are
  // filled, so the way back finds it.
  (original.One as Sample).One = original;
  const copy = buildWithProperties(original, Sample);
  expect(copy.One).toMatchObject({ Name: "child" });
  expect(copy.One).not.toBe(original.One);
  expect(copy.One?.One).toBe(copy);
  // Here the source already holds Date objects, which pass through unchanged instead of being
  // rebuilt as records.
  expect(copy.Dates).toEqual([new Date(2024, 2, 11)]);
});

// In sorted order capitals come before the underscore, so Support is rebuilt first and `_support`
// then receives that same copy. Without this, the private field would put the original's child
// back.
test("a copy doesn't take the original's child, nor read a text anew, from the private field behind a property", () => {
  class Invoice {
    private _support: Sample | null = null;
    private _code = "";

    get Support(): Sample | null {
      return this._support;
    }

    set Support(support: Sample | null) {
      this._support = support;
    }

    get Code(): string {
      return this._code;
    }

    set Code(code: string) {
      this._code = code;
    }

    ctorMappings() {
      // The String rule keeps "2024-03-11" a text; `_code` has no rule and would be decoded to a
      // date if it didn't take the value of Code.
      return { Support: new CtorMappingInfoObject(Sample), Code: new CtorMappingInfoObject(String) };
    }
  }
  const original = buildWithProperties({ Support: { Name: "card" }, Code: "2024-03-11" }, Invoice);
  const copy = buildWithProperties(original, Invoice);
  expect(copy).toMatchObject({ Support: { Name: "card" }, Code: "2024-03-11" });
  expect(copy.Support).not.toBe(original.Support);
});

test("references of a web page's reply are resolved, whichever of them is read first", () => {
  // Many is read before One, so reference 2 is met before the object that carries that number, and
  // reference 1 points to the root that is still being filled.
  const received = { Many: [{ $ref: "2" }, { $ref: "1" }], One: { $id: "2", Name: "two" }, $id: "1" };
  const built = buildWithProperties(received, Sample);
  expect(built.Many).toEqual([built.One, built]);
  expect(built.One).toMatchObject({ Name: "two" });
  expect(built).not.toHaveProperty("$id");
  // An unknown reference stops the build, unlike a refused value, which is only logged.
  expect(() => buildWithProperties({ One: { $ref: "9" } }, Sample)).toThrow("La clé correspondant à l'objet 9 n'a pas");
});

test("an object that is filled again stays the same, and without a source nothing happens to it", () => {
  const target = buildWithProperties(null, Sample);
  addProperties(null, target);
  // Null rather than an empty list shows that the rules didn't run at all without a source.
  expect(target.Many).toBeNull();
  addProperties({ Name: "b", Many: [{}] }, target);
  expect(target).toMatchObject({ Name: "b", Many: [expect.any(Sample)] });
});

test.each([
  ["08:30", new Date(1901, 0, 1, 8, 30)],
  ["08:30:15", new Date(1901, 0, 1, 8, 30, 15)],
  ["2024-03-11T08:30:00", new Date(2024, 2, 11, 8, 30)],
  ["8:30", null],
  [null, null],
])("the time %s", (text, date) => {
  // A time without a day falls on 1 January 1901. Hours need two digits, so "8:30" gives null.
  expect(convertTimeStampFormatToDate(text)).toEqual(date);
});

const deviceZone = process.env.TZ;
// A text without a zone is read as Paris time on whatever device: 17:40 in winter is 16:40 UTC.
// The last two rows lie on either side of the change to summer time, so 01:30 and 03:30 are only
// one hour apart. The /Date(...)/ form is already an instant and isn't shifted.
test.each([
  ["Europe/Paris", "2024-03-11T17:40:00", "2024-03-11T16:40:00.000Z"],
  ["Indian/Reunion", "2024-03-11T17:40:00", "2024-03-11T16:40:00.000Z"],
  ["Indian/Reunion", "/Date(1720000000000)/", "2024-07-03T09:46:40.000Z"],
  ["America/Cayenne", "2024-03-31T01:30:00", "2024-03-31T00:30:00.000Z"],
  ["America/Cayenne", "2024-03-31T03:30:00", "2024-03-31T01:30:00.000Z"],
])("in %s, a card read at %s in Paris was read at %s", (zone, text, instant) => {
  // Node applies a new TZ to the dates that follow, so the zone is set before the build and put
  // back even if an expectation fails.
  process.env.TZ = zone;
  try {
    const { VitaleReadDate } = buildWithProperties({ VitaleReadDate: text }, Patient);
    expect(VitaleReadDate?.toISOString()).toBe(instant);
    // The expected date is midnight in the device's own zone, so the conversion from Paris time
    // must leave this value alone.
    const missing = buildWithProperties({ VitaleReadDate: "/DtoS(0001-01-01)/" }, Patient);
    expect(missing.VitaleReadDate).toEqual(new Date(1899, 11, 31));
  } finally {
    // Assigning undefined to an environment variable would store the text "undefined", so an unset
    // zone has to be deleted.
    if (deviceZone === undefined) delete process.env.TZ;
    else process.env.TZ = deviceZone;
  }
});
