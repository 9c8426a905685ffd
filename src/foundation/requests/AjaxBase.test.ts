/*
 * Drives the request layer through a transport double: a test sends a request, answers it by its
 * position in the double's list of sent requests, and looks at what the callback received. The
 * cases go from rebuilding data and failed replies, through logging in again and callbacks that
 * throw, to saves that meet a conflict. The forced saves share one record, which must therefore
 * stay unchanged from test to test.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { configure } from "../../../test/configure.fixture.js";
import { globals } from "../../shared.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { WaitPopupManager } from "../../shell/popups/WaitPopupManager.js";
import { TsRuntimeMode } from "../environment/TsRuntimeMode.js";
import { ModelObject } from "../model/ModelObject.js";
import { ResultStatus } from "./ResultStatus.js";
import { SaveResult } from "./SaveResult.js";
import { ServerDouble } from "./ServerDouble.fixture.js";
import { XhrStatus } from "./XhrStatus.js";

class Patient extends ModelObject {
  Id: string | null = null;
  LastName: string | null = null;
  TimeStampDatas: string | null = null;
  __draft: string | null = null;
}

/**
 * A new double for each test keeps the list of sent requests empty at the start, so index 0 is the
 * test's first request.
 */
let server: ServerDouble;
beforeEach(() => {
  server = new ServerDouble();
});

const url = "Patient/GetItem";
const success = (members: object) => ({ Status: ResultStatus.Success, ...members });

test("data come back as objects of the class that was asked for", () => {
  const received = { Id: "1", LastName: "Durand" };
  server.getItemResult({ url, params: { id: "1" }, dataClass: Patient }, ({ Data }) => {
    expect(Data).toBeInstanceOf(Patient);
    expect(Data?.LastName).toBe("Durand");
  });
  server.getItemResult({ url, dataClass: [Patient] }, ({ Data }) => expect(Data?.[0]).toBeInstanceOf(Patient));
  server.getItemResult({ url }, ({ Data }) => expect(Data).toEqual(received));
  // Replies go out in the order of the three requests: one object for the class, a list for the
  // list, and one object that stays as received.
  [received, [received], received].forEach((Data, i) => {
    server.sent[i]?.reply(success({ Data }));
  });
  expect(server.sent.map(({ params }) => params)).toEqual([{ id: "1" }, null, null]);
  // Four expectations sit in callbacks and would be skipped silently if a callback never ran; with
  // the one on the parameters they make five.
  expect.assertions(5);
});

// The first two replies can't be read as a result at all. The third claims success but brings no
// list, so rebuilding its data fails and turns the success into an error.
test.each([
  ["the server sent nothing", null, "Un erreur s'est produite mais"],
  ["a list is no result", [], "Un erreur s'est produite mais"],
  [
    "a list was expected",
    success({ Data: null }),
    `ItemResult.Data devrait être un tableau ou le type spécifié « Patient[] » est erroné. \nL'url appelé est : ${url}`,
  ],
])("when %s, the callback receives an error", (_case, reply, error) => {
  const callback = vi.fn();
  server.getItemResult({ url, dataClass: [Patient] }, callback);
  server.sent[0]?.reply(reply);
  expect(callback).toHaveBeenCalledOnce();
  const [result] = callback.mock.calls[0] ?? [];
  expect(result.isSuccess()).toBe(false);
  expect(result.Error).toContain(error);
});

test("a failed transport is reported with its text, and an aborted request not at all", () => {
  const callback = vi.fn();
  server.getResultBase({ url }, callback);
  // An abort ends without calling back, so the same request can then be failed with 500 to show
  // the contrast.
  server.sent[0]?.fail(XhrStatus.Abort);
  expect(callback).not.toHaveBeenCalled();
  server.sent[0]?.fail(500, "WebBridge unkonwn error");
  expect(callback).toHaveBeenCalledOnce();
  const [result] = callback.mock.calls[0] ?? [];
  expect(result.isSuccess()).toBe(false);
  expect(result.Error).toContain("WebBridge unkonwn error");
});

test("where the user must log in again, the repeated request brings the result", () => {
  // Asks for a login on the first reply and lets the second one through.
  const isReconnectionNeeded = vi.fn().mockReturnValueOnce(true).mockReturnValue(false);
  vi.stubGlobal("ThePopupManager", { isReconnectionNeeded });
  const callback = vi.fn();
  server.getResultBase({ url }, callback);
  server.sent[0]?.reply({ Status: ResultStatus.ConnectionRequired });
  expect(callback).not.toHaveBeenCalled();

  // The third argument is the function that sends the request again; calling it stands for a
  // completed login and produces the second sent request.
  isReconnectionNeeded.mock.calls[0]?.[2]();
  server.sent[1]?.reply(success({}));
  expect(callback).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ Status: ResultStatus.Success }));
});

test("a callback that throws isn't called again, and its exception isn't lost", () => {
  const callback = vi.fn(() => {
    throw new Error("panne");
  });
  server.getResultBase({ url }, callback);
  expect(() => server.sent[0]?.reply(success({}))).toThrow("panne");
  expect(callback).toHaveBeenCalledOnce();
});

test.each([false, true])(
  "a web page shows what a callback throws, in place of its wait popup (debugging: %s)",
  (isDebug) => {
    const host = HostDouble.install();
    const log = vi.fn();
    vi.stubGlobal("tracer", { log });
    configure({ tsRuntimeMode: TsRuntimeMode.FullHtml, isInHtml: true, isDebug });
    vi.stubGlobal("TheWaitPopupManager", new WaitPopupManager());
    globals.TheWaitPopupManager.openPopup("Lecture...");
    server.getResultBase({ url }, () => {
      throw new Error("<panne>");
    });
    // The callback throws while this reply is handled. In this mode the error is logged and shown
    // instead of reaching the caller, so the line itself doesn't throw.
    server.sent[0]?.reply(success({}));
    expect(log).toHaveBeenCalledWith(expect.stringContaining("<panne>"));
    expect(host.alerts()).toHaveLength(isDebug ? 0 : 1);
    if (isDebug) return;
    // The log keeps the text as thrown, whereas the box gets it escaped, so that an error's text
    // can't act as markup in the page.
    expect(host.alerts()[0]).toMatchObject({
      title: "Erreur navigateur",
      message: expect.stringContaining("&lt;panne&gt;"),
    });
    // Confirming the box is what closes the wait popup opened above, which would otherwise stay
    // over the page.
    host.press("Ok");
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
  },
);

/**
 * The members are chosen to tell the merge rules apart: two version stamps, a private note, and a
 * Phone that the user emptied. PatientTs and Phone aren't declared by the class.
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
 * The server's copy differs in name, stamps and phone, and has a City that the local record lacks.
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

// The stamps come from the server, so that the repeated save is accepted as based on its current
// version. The record wins elsewhere, even with null: Phone stays empty although the server has
// "01". City, unknown to the record, keeps the server's value, and the note isn't sent.
test("a forced save is repeated once, with the record's values and the server's version", () => {
  const callback = vi.fn();
  server.saveItem({ ...save, force: true }, callback);
  server.sent[0]?.reply(conflict());
  server.sent[1]?.reply(success({ Item: { Id: "1", TimeStampDatas: "newer" } }));

  const [_toSave] = Object.values(server.sent[1]?.request.params ?? {});
  expect(_toSave).toBeInstanceOf(Patient);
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
  // The merge builds another object; the caller's record keeps its old stamp.
  expect(patient.TimeStampDatas).toBe("old");
});

// The repeated save is sent without force, so a second conflict reaches the callback instead of
// starting a loop. A conflict that carries a ConcurrencyStamp isn't overwritten even once.
test.each([
  ["isn't forced", false, [conflict()]],
  ["conflicts a second time", true, [conflict(), conflict()]],
  ["meets a stamped conflict", true, [conflict({ ConcurrencyStamp: "s" })]],
])("the conflict is reported when a save %s", (_case, force, replies) => {
  const callback = vi.fn();
  server.saveItem({ ...save, force }, callback);
  replies.forEach((reply, i) => {
    server.sent[i]?.reply(reply);
  });
  // The number of replies is also the number of requests expected, which rules out a further
  // attempt.
  expect(server.sent).toHaveLength(replies.length);
  const [result] = callback.mock.calls[0] ?? [];
  expect(result).toBeInstanceOf(SaveResult);
  expect(result).toMatchObject({ Item: null, ConcurrencyContext: { EntityName: "Patient" } });
  expect(result.ConcurrencyContext.ServerItem).toBeInstanceOf(Patient);
  expect(result.isSuccess()).toBe(false);
});

// The check runs before sending, so the exception reaches the caller directly and the callback
// plays no part.
test.each([
  [{ _toSave: patient, _patientId: "1" }, "lorsque le nombre de paramètres de l'url est supérieure à 1."],
  [{ _toSaves: [patient] }, "pour une liste d'objet à sauvegarder."],
])("a save that can't be forced is refused before it leaves", (params, reason) => {
  expect(() => server.saveItem({ ...save, params, force: true }, () => {})).toThrow(reason);
  expect(server.sent).toEqual([]);
});
