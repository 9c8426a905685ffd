/*
 * Builds a small graph of invoices and patients, copies it with `toObservable` and compares the
 * copy with its source. The graph has a shared patient, a cycle, an accessor over a private field
 * and a private object, so each way of reaching a member is covered. Later cases write through
 * `setPropertyValue` and record the order in which listeners are told.
 */
import { expect, test } from "vitest";
import { isObservableObject } from "../../platform/isObservableObject.js";
import { ObservableArray } from "../../platform/ObservableArray.js";
import { setPropertyValue, toObservable } from "./Observable.js";

class Patient {
  Name = "a";
  BirthDate = new Date(1950, 0, 1);
}

class Invoice {
  First: Patient | null = null;
  Patients: Patient[] = [];
  Parent: Invoice | null = null;
  /**
   * Copied first as the bare reference, then redirected to the patient's copy, because public
   * members lead to that patient as well.
   */
  private _holder: Patient | null = null;
  /**
   * No public member leads to this object, so the copy keeps the very same one.
   */
  _log: object = { lines: [] };

  get Holder(): Patient | null {
    return this._holder;
  }
  set Holder(holder: Patient | null) {
    this._holder = holder;
  }
}

function buildInvoice(): Invoice {
  const invoice = new Invoice();
  const patient = new Patient();
  // One patient is reachable in four ways and the invoice is its own parent. A copier without a
  // table of known objects would duplicate the first and never finish the second.
  return Object.assign(invoice, { First: patient, Patients: [patient, patient], Parent: invoice, Holder: patient });
}

test("each object has one observable copy of its class, cycles stay closed, and the source stays as it was", () => {
  const source = buildInvoice();
  const { First: patient } = source;
  const copy = toObservable(source);

  expect([copy, copy.First].map((object) => object?.constructor)).toEqual([Invoice, Patient]);
  expect(copy.First).not.toBe(patient);
  // Holder has no field of its own; it reads `_holder`, so this also shows that the private field
  // was redirected.
  expect([copy.Patients[0], copy.Patients[1], copy.Holder].every((other) => other === copy.First)).toBe(true);
  expect(copy.Parent).toBe(copy);
  expect(copy.Patients).toBeInstanceOf(ObservableArray);
  expect([copy._log, copy.First?.BirthDate]).toEqual([source._log, patient?.BirthDate]);
  expect(copy._log).toBe(source._log);

  // Redirecting private fields must touch the copies only; the source still holds its plain
  // patient.
  expect([source.Patients, source.Holder, source.Parent]).toEqual([[patient, patient], patient, source]);
  expect([source, source.Patients, copy, copy.Patients].map(isObservableObject)).toEqual([false, false, true, true]);
});

test("what is observable stays itself, and null gives an empty object", () => {
  const copy = toObservable({ Patient: toObservable(new Patient()) });
  expect(toObservable(copy)).toBe(copy);
  // The list is new, but an item that is already observable goes into it uncopied.
  expect(toObservable([copy])[0]).toBe(copy);
  expect(Object.keys(toObservable(null))).toEqual([]);
});

test("a class's own members win over the observable ones, whose writes are told all the same", () => {
  class Box {
    content = 1;
    /**
     * Hides the observable `set`, since a name that the prototype already has isn't added.
     */
    set(): string {
      return "own";
    }
  }
  const box = toObservable(new Box());
  const told: string[] = [];
  box.bind("change", ({ field }) => told.push(field));
  setPropertyValue(box, "content", 2);
  // Items are evaluated from left to right: the class's own `set` returns "own" and writes
  // nothing, so `content` is still 2.
  expect([box.set("content", 3), box.content, told]).toEqual(["own", 2, ["content"]]);
});

test("a list given to a member that holds one replaces its content and is told there and along the path", () => {
  const model = toObservable({ invoice: buildInvoice() });
  const { invoice } = model;
  const { Patients: list } = invoice;
  const told: string[] = [];
  model.bind("change", ({ field }) => told.push(field));
  (list as ObservableArray<Patient>).bind("change", () => told.push("list"));

  const replacement = [new Patient()];
  setPropertyValue(model, "invoice.Patients", replacement);
  expect(invoice.Patients).toBe(list);
  expect([...list]).toEqual(replacement);
  // The list tells its listeners while its content is replaced; the path is told after that, as
  // seen from the model.
  expect(told).toEqual(["list", "invoice.Patients"]);
  // First holds a patient, so there is no list whose content could be replaced. Were it null, the
  // array would simply be assigned.
  expect(() => setPropertyValue(invoice, "First", [] as never)).toThrow(
    "La valeur actuelle de la propriété « First » sur l'objet de classe « Invoice » n'est pas un tableau",
  );
});
