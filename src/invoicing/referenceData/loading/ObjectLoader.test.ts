/*
 * Exercises the shared loading of reference data against a practice double, whose server records
 * each request and holds it until the test answers. A test asks for a class, settles the request
 * with `succeed` or `fail`, then looks at the callbacks, the alert boxes and the wait popup.
 * Replies run synchronously, so whatever a callback throws comes out of `succeed` itself. Every
 * test builds a new practice and counts on finding no instance loaded and no request under way.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { newPractice, type Practice } from "../../../records/settings/settings.fixture.js";
import { globals } from "../../../shared.js";
import { AmoCodificationManager } from "../AmoCodificationManager.js";
import { AmoRateGettingContext } from "../AmoRateGettingContext.js";
import { TreatmentEditingContext } from "../TreatmentEditingContext.js";
import * as ObjectLoader from "./ObjectLoader.js";

let practice: Practice;
const succeed = () => practice.request().reply({ Data: {} });
const fail = () => practice.request().fail(500, "KO");
const isWaiting = () => globals.TheWaitPopupManager.isOpen();

beforeEach(() => {
  practice = newPractice();
});

describe("a singleton", () => {
  it("is requested once and given to all who wait, in order, even when the first throws", () => {
    configure({ dateNow: new Date(2024, 4, 2, 8, 15) });
    const answers: unknown[][] = [];
    TreatmentEditingContext.startSingletonLoading();
    for (const caller of ["first", "second", "third"]) {
      TreatmentEditingContext.waitOnSingletonLoading((...results) => {
        answers.push([caller, ...results]);
        // Two of the three callers throw, to show that the queue is still walked to its end. The
        // first error is thrown again once everyone has been answered, and the second is only
        // logged.
        if (caller !== "third") throw new Error(caller);
      });
    }
    // The start and the three waits share one request, because each later caller joins the pending
    // one instead of sending its own.
    expect(practice.server.sent).toMatchObject([{ url: "Invoice/GetTreatmentEditingContext" }]);
    // The clock stands at 8:15, yet the request carries noon of the same day: the time of day
    // plays no part in what is asked.
    expect(practice.server.sent[0]?.params).toEqual({
      _currentDate: new Date(2024, 4, 2, 12).toJSON(),
      _specialityCode: 24,
      _currentInvoicingNumber: "",
      _addOnlyCpe: true,
    });
    expect(succeed).toThrow("first");

    // The instance is there by now, so this callback runs before the call returns and nothing more
    // is sent.
    TreatmentEditingContext.waitOnSingletonLoading((...results) => answers.push(["later", ...results]));
    const context = ObjectLoader.getLoadedSingleton(TreatmentEditingContext);
    expect(context).toBeInstanceOf(TreatmentEditingContext);
    expect(answers.map(([caller, success, loaded]) => [caller, success, loaded === context])).toEqual(
      ["first", "second", "third", "later"].map((caller) => [caller, true, true]),
    );
    expect(practice.server.sent).toHaveLength(1);
    // Each class has a loader of its own, so loading one says nothing about another.
    expect(ObjectLoader.isSingletonLoaded(AmoRateGettingContext)).toBe(false);
  });

  it.each([
    [AmoRateGettingContext, "Invoice/GetAmoRateGettingContext", { _specialityCode: 24 }],
    [AmoCodificationManager, "AmoCodification/GetAmoCodificationManager", { _loadAllAmoCodification: true }],
  ])("has the request of its class (%#)", (Class, url, params) => {
    Class.startSingletonLoading();
    expect(practice.server.sent).toMatchObject([{ url, params }]);
  });

  it("closes only a wait popup that it opened", () => {
    AmoRateGettingContext.waitOnSingletonLoading(() => {});
    expect(isWaiting()).toBe(true);
    succeed();
    expect(isWaiting()).toBe(false);

    // Here the popup is already open when the wait begins, so the request doesn't own it and the
    // reply must leave it open.
    globals.TheWaitPopupManager.openPopup();
    TreatmentEditingContext.waitOnSingletonLoading(() => {});
    succeed();
    expect(isWaiting()).toBe(true);
  });

  it.each([
    ["a reset", () => ObjectLoader.resetSingletons()],
    ["its removal", () => ObjectLoader.removeLoadedSingleton(AmoCodificationManager)],
  ])("is requested again after %s, and the former request still answers", (_name, drop) => {
    const callback = vi.fn();
    AmoCodificationManager.waitOnSingletonLoading(callback);
    // Dropping takes the loader out of the map, but the request under way still holds on to it.
    // That loader answers its callback and keeps the instance to itself, where `isSingletonLoaded`
    // no longer looks.
    drop();
    succeed();
    expect(callback).toHaveBeenCalledExactlyOnceWith(true, expect.any(AmoCodificationManager));
    expect(AmoCodificationManager.isSingletonLoaded()).toBe(false);
    AmoCodificationManager.startSingletonLoading();
    succeed();
    expect(AmoCodificationManager.getLoadedSingleton()).toBeInstanceOf(AmoCodificationManager);
  });

  it("isn't touched by a plain load", () => {
    const callback = vi.fn();
    // A plain load goes straight to `requestObject` and never meets a loader, so the instance
    // reaches its callback only.
    ObjectLoader.load(AmoRateGettingContext, callback);
    succeed();
    expect(callback).toHaveBeenCalledExactlyOnceWith(true, expect.any(AmoRateGettingContext));
    expect(ObjectLoader.isSingletonLoaded(AmoRateGettingContext)).toBe(false);
  });
});

describe("a failure", () => {
  // All three end without data: a failure has its data dropped, and a success without data is
  // turned into a failure.
  it.each([
    ["a KO", fail],
    ["a success without data", () => practice.request().reply({ Data: null })],
    ["an error with data", () => practice.request().reply({ Status: 2, Data: {} })],
  ])("by %s shows one box and answers everyone; the next wait asks again", (_name, end) => {
    const callback = vi.fn();
    TreatmentEditingContext.waitOnSingletonLoading(callback);
    TreatmentEditingContext.waitOnSingletonLoading(callback);
    end();
    // The order counts: the popup closes first, then the box shows, and the callbacks wait until
    // the user has pressed Ok. Two waits make two listeners but still one box.
    expect([practice.alerts().length, isWaiting(), callback.mock.calls]).toEqual([1, false, []]);
    practice.host.press("Ok");
    expect(callback.mock.calls).toEqual([
      [false, null],
      [false, null],
    ]);
    TreatmentEditingContext.startSingletonLoading();
    expect(practice.server.sent).toHaveLength(2);
  });

  const Class = AmoRateGettingContext;
  const nothing = () => {};
  // The last two columns tell whether the call opens the wait popup and how many boxes a failure
  // then shows. A flag of true alone gives a box without a popup, while false with a callback
  // falls back on the wait text of the class and so gives both.
  it.each([
    ["a start", () => ObjectLoader.startSingletonLoading(Class), false, 0],
    ["a start with a callback", () => ObjectLoader.startSingletonLoading(Class, nothing), false, 0],
    ["a start with the flag", () => ObjectLoader.startSingletonLoading(Class, true), false, 1],
    ["a start with both", () => ObjectLoader.startSingletonLoading(Class, false, nothing), true, 1],
    ["a wait without a text", () => ObjectLoader.waitOnSingletonLoading(Class, null, nothing), false, 0],
    ["a wait without the flag", () => ObjectLoader.waitOnSingletonLoading(Class, false, nothing), true, 1],
  ])("after %s", (_name, ask, waits, boxes) => {
    // A silent start comes first, so that each call joins a request already under way and must
    // bring its own popup and listener.
    Class.startSingletonLoading();
    ask();
    expect(isWaiting()).toBe(waits);
    fail();
    expect(practice.alerts()).toHaveLength(boxes);
    if (boxes) practice.host.press("Ok");
  });

  it("doesn't answer those who ask while it is shown, or from its callback", () => {
    const [meanwhile, again] = [vi.fn(), vi.fn()];
    // Two requests in all: the failure ends the first, `meanwhile` sends the second while the box
    // is open, and `again`, asked from the callback that Ok releases, joins that second one.
    Class.waitOnSingletonLoading(() => Class.waitOnSingletonLoading(again));
    fail();
    Class.waitOnSingletonLoading(meanwhile);
    practice.host.press("Ok");
    succeed();
    expect(practice.server.sent).toHaveLength(2);
    for (const callback of [meanwhile, again])
      expect(callback).toHaveBeenCalledExactlyOnceWith(true, expect.any(Class));
  });

  it("to send leaves neither a queue nor a wait popup", () => {
    // Throws on the first call only, so that the next start really reaches the server.
    vi.spyOn(practice.server, "getItemResult").mockImplementationOnce(() => {
      throw new Error("no host");
    });
    expect(() => Class.waitOnSingletonLoading(nothing)).toThrow("no host");
    expect(isWaiting()).toBe(false);
    // Had the failed request stayed pending, this start would queue behind it and nothing would be
    // sent.
    Class.startSingletonLoading();
    expect(practice.server.sent).toHaveLength(1);
  });
});
