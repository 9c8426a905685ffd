/*
 * Checks how AjaxBase turns replies into results, without a network. ScriptedAjax replaces only
 * the transport: it records each request and answers it from a prepared list, so conversion, error
 * reporting, reconnection and forced saving run as they are in AjaxBase. The answers come
 * synchronously, which is why the tests can check callbacks right after the call. The popup
 * manager and the tracer are global stubs, set before each test and removed after it.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { ResultStatus } from "../../codes/application/ResultStatus.js";
import { XhrStatus } from "../../codes/application/XhrStatus.js";
import { ModelObject } from "../classes/ModelObject.js";
import { SaveResult } from "../results/SaveResult.js";
import { AjaxBase, type ServerRequest } from "./AjaxBase.js";

/**
 * The initial nulls show in the forced save: a field that isn't carried over from the record keeps
 * null.
 */
class Patient extends ModelObject {
  Id: string | null = null;
  LastName: string | null = null;
  TimeStampDatas: string | null = null;
  __draft: string | null = null;
}

/**
 * The few members of a transport exchange that the tests need; it reports each header as absent.
 */
const exchange = (status: number, responseText: string | null = null) => ({
  status,
  responseText,
  getResponseHeader: () => null,
});

/** Answers each request at once with the next of its replies: the data, or how the transport failed. */
class ScriptedAjax extends AjaxBase {
  readonly requests: ServerRequest[] = [];
  private readonly replies: (object | null)[];

  constructor(...replies: (object | null)[]) {
    super();
    this.replies = replies;
  }

  protected call(...[request, onSuccess, onError]: Parameters<AjaxBase["call"]>): void {
    this.requests.push(request);
    // Once the replies run out, the answer is null, as if the server had sent nothing.
    const reply = this.replies.shift() ?? null;
    // A responseText marks a transport failure. Anything else, even an empty array, goes to
    // onSuccess, so that AjaxBase has to judge it.
    if (reply && "responseText" in reply) onError(reply as ReturnType<typeof exchange>);
    else onSuccess(reply, null, exchange(200));
  }
}

const isReconnectionNeeded = vi.fn();
beforeEach(() => {
  // One mock serves all tests, so earlier calls and one-time values must be wiped; by default no
  // reconnection is needed.
  isReconnectionNeeded.mockReset().mockReturnValue(false);
  vi.stubGlobal("ThePopupManager", { isReconnectionNeeded });
  vi.stubGlobal("tracer", { log: vi.fn(), error: vi.fn() });
});
afterEach(() => vi.unstubAllGlobals());

const url = "Patient/GetItem";
const success = (members: object) => ({ Status: ResultStatus.Success, ...members });

test("data come back as objects of the class that was asked for", () => {
  const received = { Id: "1", LastName: "Durand" };
  const ajax = new ScriptedAjax(
    success({ Data: received }),
    success({ Data: [received] }),
    success({ Data: received }),
  );

  // The form of dataClass sets the form of Data: a class gives one object, a class in an array
  // gives a list, and none leaves the data plain.
  ajax.getItemResult({ url, params: { id: "1" }, dataClass: Patient }, ({ Data }) => {
    expect(Data).toBeInstanceOf(Patient);
    expect(Data?.LastName).toBe("Durand");
  });
  ajax.getItemResult({ url, dataClass: [Patient] }, ({ Data }) => expect(Data?.[0]).toBeInstanceOf(Patient));
  ajax.getItemResult({ url }, ({ Data }) => expect(Data).toEqual(received));
  // A request without params carries null, not undefined.
  expect(ajax.requests.map(({ params }) => params)).toEqual([{ id: "1" }, null, null]);
  // Two checks in the first callback, one in each of the next two and one on the params make five.
  // Without the count, a callback that never ran would go unnoticed.
  expect.assertions(5);
});

test.each([
  ["the transport failed", exchange(500, "WebBridge unkonwn error"), "WebBridge unkonwn error"],
  ["the server sent nothing", null, "Un erreur s'est produite mais"],
  ["a list is no result", [], "Un erreur s'est produite mais"],
  [
    "a list was expected",
    success({ Data: null }),
    `ItemResult.Data devrait être un tableau ou le type spécifié « Patient[] » est erroné. \nL'url appelé est : ${url}`,
  ],
])("when %s, the callback receives an error", (_case, reply, error) => {
  const callback = vi.fn();
  // A list is asked for in each case; that is what makes the null Data of the last one an error
  // despite its Success status.
  new ScriptedAjax(reply).getItemResult({ url, dataClass: [Patient] }, callback);
  expect(callback).toHaveBeenCalledOnce();
  const [result] = callback.mock.calls[0] ?? [];
  expect(result.isSuccess()).toBe(false);
  expect(result.Error).toContain(error);
});

test("an aborted request reports nothing", () => {
  const callback = vi.fn();
  new ScriptedAjax(exchange(XhrStatus.Abort)).getResultBase({ url }, callback);
  expect(callback).not.toHaveBeenCalled();
});

test("where the user must log in again, the repeated request brings the result", () => {
  const ajax = new ScriptedAjax({ Status: ResultStatus.ConnectionRequired }, success({}));
  const callback = vi.fn();
  // True for the first answer only; the repeated request then meets the default false and can
  // finish.
  isReconnectionNeeded.mockReturnValueOnce(true);
  ajax.getResultBase({ url }, callback);
  expect(callback).not.toHaveBeenCalled();

  // The third argument is the function that repeats the request. Calling it plays the user who has
  // logged in, and takes the second reply.
  isReconnectionNeeded.mock.calls[0]?.[2]();
  expect(callback).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ Status: ResultStatus.Success }));
});

test("a callback that throws isn't called again, and its exception isn't lost", () => {
  const callback = vi.fn(() => {
    throw new Error("panne");
  });
  // The exception reaches the caller because the reply comes within the call. If AjaxBase treated
  // it as a failed request, the callback would run a second time with an error.
  expect(() => new ScriptedAjax(success({})).getResultBase({ url }, callback)).toThrow("panne");
  expect(callback).toHaveBeenCalledOnce();
});

/**
 * PatientTs and Phone aren't fields of the class, so they test members that only the data carry.
 * Phone is null on purpose, and City is absent.
 */
const patient = Object.assign(new Patient(), {
  Id: "1",
  LastName: "Durand",
  TimeStampDatas: "old",
  __draft: "note",
  PatientTs: "old",
  Phone: null,
});
/**
 * The extra members go into Item, which lets a case add a ConcurrencyStamp.
 */
const conflict = (members: object = {}) => ({
  Status: ResultStatus.ConcurrencyAccessUpdated,
  Item: {
    EntityName: "Patient",
    EntityState: 16,
    ServerItem: { Id: "1", LastName: "Dupont", TimeStampDatas: "new", PatientTs: "new", Phone: "01", City: "Lyon" },
    ...members,
  },
});
const save = { url: "Patient/SaveItem", params: { _toSave: patient }, dataClass: Patient };

test("a forced save is repeated once, with the record's values and the server's version", () => {
  const ajax = new ScriptedAjax(conflict(), success({ Item: { Id: "1", TimeStampDatas: "newer" } }));
  const callback = vi.fn();
  ajax.saveItem({ ...save, force: true }, callback);

  // Takes the first parameter of the second request, which is the record sent again after the
  // conflict.
  const [_toSave] = Object.values(ajax.requests[1]?.params ?? {});
  expect(_toSave).toBeInstanceOf(Patient);
  // The record wins for LastName ("Durand" over "Dupont") and even for its null Phone (over "01").
  // Both timestamps come from the server, or the save would conflict again, and so does City,
  // which the record lacks. The draft "note" isn't sent.
  expect(_toSave).toMatchObject({
    Id: "1",
    LastName: "Durand",
    TimeStampDatas: "new",
    PatientTs: "new",
    Phone: null,
    City: "Lyon",
    __draft: null,
  });
  expect(callback).toHaveBeenCalledOnce();
  expect(callback.mock.calls[0]?.[0].Item).toMatchObject({ TimeStampDatas: "newer" });
  // The merge works on another object: the caller's record keeps its old timestamp.
  expect(patient.TimeStampDatas).toBe("old");
});

test.each([
  ["isn't forced", false, [conflict()]],
  ["conflicts a second time", true, [conflict(), conflict()]],
  ["meets a stamped conflict", true, [conflict({ ConcurrencyStamp: "s" })]],
])("the conflict is reported when a save %s", (_case, force, replies) => {
  const ajax = new ScriptedAjax(...replies);
  const callback = vi.fn();
  ajax.saveItem({ ...save, force }, callback);
  // Each case uses up its replies exactly: one request when the save isn't forced or the conflict
  // is stamped, two when the repeated save conflicts again.
  expect(ajax.requests).toHaveLength(replies.length);
  const [result] = callback.mock.calls[0] ?? [];
  expect(result).toBeInstanceOf(SaveResult);
  expect(result).toMatchObject({ Item: null, ConcurrencyContext: { EntityName: "Patient" } });
  // The server's item is converted to the requested class as well, though Item itself is null.
  expect(result.ConcurrencyContext.ServerItem).toBeInstanceOf(Patient);
  expect(result.isSuccess()).toBe(false);
});

test.each([
  [{ _toSave: patient, _patientId: "1" }, "lorsque le nombre de paramètres de l'url est supérieure à 1."],
  [{ _toSaves: [patient] }, "pour une liste d'objet à sauvegarder."],
])("a save that can't be forced is refused before it leaves", (params, reason) => {
  const ajax = new ScriptedAjax();
  expect(() => ajax.saveItem({ ...save, params, force: true }, () => {})).toThrow(reason);
  // The refusal is thrown to the caller before any request is made, so nothing is saved by halves.
  expect(ajax.requests).toEqual([]);
});
