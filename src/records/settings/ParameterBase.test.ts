/*
 * Checks the loading, editing and saving that the parameter classes share, using a few of them as
 * examples. Requests are answered by hand, so the state can be read while one is still pending.
 * The popup tests install a double that records the open pages and lets a test save or cancel
 * them. What they guard is the order of events: the record changes after a confirmed save, the
 * caller hears one answer, and a late reply or a repeated click does no second piece of work.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { ParameterType } from "../../codes/runtime/ParameterType.js";
import { closeNothing } from "../../foundation/messages/clickHandlers.js";
import { ResultStatus } from "../../foundation/requests/ResultStatus.js";
import { globals } from "../../shared.js";
import { refreshNelvorOnConfig, refreshOnConfig } from "./KelmParameterHelper.js";
import { PointingParameter } from "./PointingParameter.js";
import { PopupDouble } from "./PopupDouble.fixture.js";
import { PrescriptionParameter } from "./PrescriptionParameter.js";
import { ScorParameter } from "./ScorParameter.js";
import { newPractice, type Practice } from "./settings.fixture.js";

let practice: Practice;
const done = vi.fn();

beforeEach(() => {
  practice = newPractice();
  done.mockReset();
});

describe("loading one record", () => {
  // The machine name of the reply is not taken over: the record keeps the null that it was
  // requested with. An empty reply is a success that leaves the defaults.
  test.each([
    [{ Data: { Id: "S", MaxLotSize: 20, MachineName: "other" } }, { Id: "S", MaxLotSize: 20, MachineName: null }],
    [{}, { Id: null, MaxLotSize: 0 }],
  ])("merges the reply %j into the defaults", (reply, expected) => {
    const settings = new ScorParameter();
    settings.init(done);
    expect(practice.request()).toMatchObject({
      url: "Parameter/GetParameter",
      params: { _type: 1, _machineName: null },
    });
    practice.request().reply(reply);
    // MaxPdfSize is in neither reply, so its default has to survive the merge.
    expect(settings).toMatchObject({ ...expected, MaxPdfSize: 0 });
    expect(done.mock.calls).toEqual([[null]]);
  });

  test("reports a failure", () => {
    new ScorParameter().init(done);
    practice.request().fail(500, "Panne");
    expect(done.mock.calls).toMatchObject([[{ message: "Panne" }]]);
  });
});

describe("loading into the configuration", () => {
  test("keeps the records that are there and creates the others", () => {
    const { config } = practice;
    // Kept to prove below that loading fills this very object, which other code may already hold.
    const sts = config.stsParams;
    refreshNelvorOnConfig(done);
    expect(practice.request()).toMatchObject({ url: "Parameter/GetParameters", params: { _types: [0, 6, 5] } });
    // Type 12 wasn't requested, yet it is merged, since the reply's own Type decides. Its record
    // and the invoicing one don't exist beforehand and are created.
    practice.request().reply({
      Data: [
        { Type: 0, IsStsDeactivated: true },
        { Type: 5, AcsTpiFlow: 2 },
        { Type: 12, SystemDate: "2021-03-15T00:00:00" },
      ],
    });
    expect(config.stsParams).toBe(sts);
    expect(sts.IsStsDeactivated).toBe(true);
    // The location comes from the new record's default, as the reply has the flow alone.
    expect(config.invoicingParams).toMatchObject({ AcsTpiFlow: 2, AllowancePriceLocation: 0 });
    expect(config.cndaParams?.SystemDate).toEqual(new Date(2021, 2, 15));
    expect(done.mock.calls).toEqual([[null]]);
  });

  test("stops at a type that the configuration doesn't hold", () => {
    refreshOnConfig([ParameterType.PrescriptionParameter], done);
    // Type 6 is merged before 4 fails, and it stays merged. Type 5 comes after the failure, so its
    // record isn't even created.
    practice.request().reply({ Data: [{ Type: 6, SundaysAndHolidays: true }, { Type: 4 }, { Type: 5 }] });
    expect(practice.config.prescriptionParams?.SundaysAndHolidays).toBe(true);
    expect(practice.config.invoicingParams).toBeNull();
    expect(done.mock.calls).toMatchObject([[{ message: expect.stringContaining("« GalssParameter »") }]]);
  });
});

describe("the editing popup", () => {
  test("leaves the record alone until a save succeeds, and then gives it the new stamp", () => {
    const popups = PopupDouble.install();
    PointingParameter.show(done);
    expect(popups.getCurrentContext()).toMatchObject({ url: "Parameter/PointingParameter", height: 0 });

    // The double puts the inputs into the page's model before it saves.
    popups.save({ Delay: 3 });
    expect(practice.request()).toMatchObject({
      url: "Parameter/SavePointingParameter",
      params: { _parameter: { Delay: 3 } },
    });
    practice.request().fail(500, "Panne");
    expect(practice.alert().message).toContain("Panne");
    // After a failure the page stays open with its inputs, so the user can try again.
    expect(popups.contexts).toHaveLength(1);
    // The page edits a model of its own; otherwise the refused delay would already be in the
    // configuration.
    expect(practice.config.pointingParams).not.toHaveProperty("Delay");

    popups.save();
    practice.request().reply({ Item: { Id: "P", TimeStampDatas: "v2", Delay: 3 } });
    expect(practice.config.pointingParams).toMatchObject({ TimeStampDatas: "v2", Delay: 3 });
    expect(popups.contexts).toHaveLength(0);
    expect(done.mock.calls).toEqual([[true]]);
  });

  test("shows what somebody else has saved meanwhile when it is opened again after the refusal", () => {
    const popups = PopupDouble.install();
    PointingParameter.show(done);
    popups.save({ Delay: 3 });
    practice.request().reply({ Status: ResultStatus.ConcurrencyAccessUpdated });
    // The refusal leaves the user's 3 on the open page. The reload goes to the configuration's
    // record, which is why the 5 appears when the page is opened again.
    expect(popups.getCurrentContext()?.model).toMatchObject({ Delay: 3 });
    practice.host.press("Ok");
    practice.request().reply({ Data: { Id: "P", TimeStampDatas: "v2", Delay: 5 } });
    popups.cancel();
    PointingParameter.show(done);
    expect(popups.getCurrentContext()?.model).toMatchObject({ TimeStampDatas: "v2", Delay: 5 });
  });

  test("saves once, also by the clicks that go on while it closes", () => {
    const popups = PopupDouble.install();
    PointingParameter.show(done);
    // Taken before the save, because the page leaves the double's list when it closes, while a
    // click can still reach its handlers.
    const page = popups.getCurrentContext();
    page?.onSave?.(closeNothing);
    practice.request().reply({ Item: { Id: "P" } });
    const last = practice.request();
    page?.onSave?.(closeNothing);
    // The latest request is still the one from before the second click, so nothing further was
    // sent.
    expect(practice.request()).toBe(last);
  });

  test("saves once when Enter is pressed again under the wait popup", () => {
    const popups = PopupDouble.install();
    PointingParameter.show(done);
    popups.save();
    // Stands for the save in progress; the reply is held back, so the second save meets a pending
    // first one.
    globals.TheWaitPopupManager.openPopup("Enregistrement...");
    popups.save();
    expect(practice.server.sent).toHaveLength(1);
  });

  test("is given up once, also by the clicks that go on while it closes", () => {
    const popups = PopupDouble.install();
    PointingParameter.show(done);
    const page = popups.getCurrentContext();
    // onCanceled isn't necessarily a function, hence the test on its type before the two clicks.
    for (const _click of [1, 2]) if (typeof page?.onCanceled === "function") page.onCanceled(closeNothing);
    // A save that comes after the cancelling must not send anything either.
    page?.onSave?.(closeNothing);
    expect(done.mock.calls).toEqual([[false]]);
    expect(practice.server.sent).toEqual([]);
  });

  test("is given up once while its save is under way, whose late reply leaves the page beneath open", () => {
    const popups = PopupDouble.install();
    ScorParameter.show();
    // The page that must still be open at the end, when the reply to the cancelled one has
    // arrived.
    const beneath = popups.getCurrentContext();
    PointingParameter.show(done);
    popups.save({ Delay: 3 });
    // Cancelling answers false at once, without waiting for the save. The reply that follows must
    // neither answer a second time nor close whichever page is then on top.
    popups.cancel();
    practice.request().reply({ Item: { Id: "P", TimeStampDatas: "v2", Delay: 3 } });
    expect([popups.contexts, done.mock.calls]).toEqual([[beneath], [[false]]]);
    // It is stored all the same, and the next save needs its stamp.
    expect(practice.config.pointingParams).toMatchObject({ TimeStampDatas: "v2", Delay: 3 });
  });

  test("keeps the inputs when the server confirms without an item", () => {
    const popups = PopupDouble.install();
    ScorParameter.show();
    popups.save({ MaxPdfSize: 250 });
    // The server's item would normally be merged; without one, the 250 typed by the user goes into
    // the configuration.
    practice.request().reply({});
    expect(practice.config.scorParams?.MaxPdfSize).toBe(250);
  });

  test("can only be cancelled on a phone", () => {
    // No popup double is installed, so the page can't be opened here and a message takes its
    // place.
    PointingParameter.show(done);
    expect(practice.alert().buttonsText).toEqual(["Annuler"]);
    practice.host.press("Annuler");
    expect(done.mock.calls).toEqual([[false]]);
  });
});

test("going back to the defaults keeps the record's identity", () => {
  // These fields tell which stored record this is. If the defaults overwrote them, the next save
  // would lose its Id and its stamp.
  const identity = { Id: "P", MachineName: "M", TimeStampDatas: "v1", ParameterOwner: 2 };
  // HpExecuteId is an ordinary setting, so its "H" has to give way to the default null.
  const settings = Object.assign(new PrescriptionParameter(), identity, { HpExecuteId: "H" });
  settings.initWith(PrescriptionParameter.getDefault());
  expect(settings).toMatchObject({
    ...identity,
    AmoPayingThird: true,
    AmcPayingThird: false,
    CareLocationType: CareLocationType.Domicile,
    HpExecuteId: null,
  });
});
