/*
 * Tests the builders and the reader and scanner settings against a simulated practice. Card calls
 * stand for the workstation's services and requests for the server; each test answers them by
 * hand, in the order in which the code sends them. That makes the states in between visible, such
 * as a load still waiting for its machine name. The practice and the done mock are renewed before
 * each test.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { rebuildDatas } from "../../../foundation/requests/rebuildDatas.js";
import { globals } from "../../../shared.js";
import { getGalssBuilder, getScanBuilder } from "../KelmParameterHelper.js";
import { PopupDouble } from "../PopupDouble.fixture.js";
import { newPractice, type Practice } from "../settings.fixture.js";
import { GalssParameter } from "./GalssParameter.js";
import { PssReader } from "./PssReader.js";
import { ScanParameter } from "./ScanParameter.js";

let practice: Practice;
const done = vi.fn();

beforeEach(() => {
  practice = newPractice();
  done.mockReset();
});

describe("a builder", () => {
  test("answers those who come during a load with its outcome, and loads once", () => {
    const builder = getScanBuilder();
    builder.load(done);
    builder.load(done);
    practice.answerCardCall({ Data: "POSTE-1", Version: "5.0" });
    // The request carries the machine name, so it can only leave after the card call has been
    // answered.
    expect(practice.request().params).toEqual({ _type: 2, _machineName: "POSTE-1" });
    expect(done).not.toHaveBeenCalled();
    practice.request().reply({ Data: { ScannerId: "S1" } });
    // The record is already kept by now, so this call is answered at once, without a new request.
    builder.load(done);

    expect(builder.singleton).toMatchObject({ ScannerId: "S1", MachineName: "POSTE-1", serverJavaVersion: "5.0" });
    // Two calls waited for the load and one came after it, yet all three receive the same record
    // and no failure.
    expect(done.mock.calls).toEqual(Array(3).fill([builder.singleton, null]));
    expect(practice.cardCalls()).toMatchObject([{ library: "SYS", action: "SYS_MachineName" }]);
  });

  // An error, a success without data and a null reply all have to count as a failed lookup.
  test.each([{ Result: 1, Error: "Panne" }, {}, null])("forgets a load whose machine name was %j", (reply) => {
    getScanBuilder().load(done);
    getScanBuilder().load(done);
    practice.answerCardCall(reply);
    expect(done.mock.calls.map(([, failure]) => failure !== null)).toEqual([true, true]);
    // Without a machine name the load stops before it reaches the server.
    expect(practice.server.sent).toEqual([]);

    getScanBuilder().load(done);
    // Still two: the third load isn't answered from the failed one but waits for a lookup of its
    // own, the second card call.
    expect(done).toHaveBeenCalledTimes(2);
    expect(practice.cardCalls()).toHaveLength(2);
  });

  test("doesn't keep a load that began before a reset", () => {
    getScanBuilder().load(done);
    // The reset clears the loading record, so the late reply no longer matches it in start. The
    // waiter is answered all the same.
    getScanBuilder().reset();
    practice.answerCardCall({ Data: "POSTE-1" });
    practice.request().reply({});
    expect(done).toHaveBeenCalledOnce();
    expect(getScanBuilder().isLoaded()).toBe(false);
  });
});

describe("the reader settings", () => {
  test("order the ports by card, resources and number, and offer the favourites first", () => {
    const galss = new GalssParameter();
    const ports = [
      { Description: "A", ReaderResource: "a", CpsResource: "cps", HpNationalIdentification: "8", DeviceId: 3 },
      { Description: "B", ReaderResource: "b", IsFavorite: true, DeviceId: 1 },
      { Description: "C", HpNationalIdentification: "8", DeviceId: 2 },
      { Description: "D", ReaderResource: "d" },
    ];
    galss.ports = rebuildDatas(ports, [PssReader]);
    // A and C hold a card, and A's resources put it before C despite the higher number. D has no
    // number and comes before B with 1.
    expect(galss.getOrderedReaders().map((port) => port.Description)).toEqual(["A", "C", "D", "B"]);
    // The favourite B moves to the front, and C drops out because it names neither resource.
    expect(galss.getAvailableRessources()).toEqual([
      { readerResourceName: "b", cpsResourceName: "" },
      { readerResourceName: "a", cpsResourceName: "cps" },
      { readerResourceName: "d", cpsResourceName: "" },
    ]);
  });

  // Two ways of quoting the unknown action count as loaded, while another error that merely names
  // the action is reported.
  test.each([
    ['Inconnue : \\"SYS_ReaderConfig\\"', true],
    ['Inconnue : \\"SYS_ReaderConfig"\\', true],
    ["SYS_ReaderConfig a échoué", false],
  ])("after the error %s, are loaded: %s", (error, isLoaded) => {
    const galss = new GalssParameter();
    galss.init(done);
    practice.answerGalssLoad({ Result: 1, Error: error });
    expect(done.mock.calls).toMatchObject([[isLoaded ? null : { message: error }]]);
    // With no port known there is still one entry, with empty names, whatever became of the error.
    expect(galss.getAvailableRessources()).toEqual([{ readerResourceName: "", cpsResourceName: "" }]);
  });

  test("keep their ports through an edition", () => {
    const popups = PopupDouble.install();
    GalssParameter.show();
    expect(globals.TheWaitPopupManager.isOpen()).toBe(true);
    practice.answerGalssLoad({ Data: [{ ReaderResource: "log_SV" }] });
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
    // The machine name is looked up between the load and the save, and has to reach the saved
    // record.
    practice.answerCardCall({ Data: "POSTE-1" });
    popups.save({ UseSsvLireConfig: true });
    expect(practice.request().params._parameter).toMatchObject({ MachineName: "POSTE-1", UseSsvLireConfig: true });
    practice.request().reply({ Item: { Id: "G", TimeStampDatas: "v2" } });
    // The save's reply holds only Id and TimeStampDatas, so the ports must survive the refresh of
    // the kept record.
    expect(getGalssBuilder().singleton).toMatchObject({
      TimeStampDatas: "v2",
      autoConfigAvailable: true,
      ports: [{ ReaderResource: "log_SV" }],
    });
  });
});

test("settings that can't be loaded show why, and no page", () => {
  const popups = PopupDouble.install();
  ScanParameter.show();
  practice.answerCardCall({ Result: 1, Error: "Panne" });
  expect(practice.alert().message).toContain("Panne");
  expect(popups.contexts).toEqual([]);
});

test("an edition ends unsaved once the failed lookup of the machine has been read", () => {
  ScanParameter._showParamsPopup("page", "save", new ScanParameter("S1"), done);
  practice.answerCardCall({ Result: 1, Error: "Panne" });
  // The failure is on screen but not yet dismissed; the edition ends with false only after Ok.
  expect(done).not.toHaveBeenCalled();
  practice.host.press("Ok");
  expect(done.mock.calls).toEqual([[false]]);
});

test.each([null, " "])("the scanner %j is refused", (id) => {
  expect(() => new ScanParameter(id)).toThrow("_id");
});
