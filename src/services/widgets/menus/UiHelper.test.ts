/*
 * Plays the user and the server against the dialogs of UiHelper: a test opens one, presses a
 * button or answers a request, then compares what the callback received. The tests of the list
 * choice go through one helper, which stands in for the popup and records each answer given to it.
 * Most of them deal with order: replies and checks that end after another choice or a
 * cancellation.
 */
import { beforeEach, describe, expect, it, test, vi } from "vitest";
import { last } from "../../../foundation/lists/elements.js";
import { closeNothing } from "../../../foundation/messages/clickHandlers.js";
import { Patient } from "../../../records/people/patients/Patient.js";
import { PopupDouble } from "../../../records/settings/PopupDouble.fixture.js";
import { newPractice } from "../../../records/settings/settings.fixture.js";
import { getItem, selectFromList, showDeleteConcurrentielMessage } from "./UiHelper.js";

let practice: ReturnType<typeof newPractice>;

// Alerts and requests are counted from nothing in each test.
beforeEach(() => {
  practice = newPractice();
});

test.each([
  ["Rafraîchir les données", true],
  ["Non", false],
])("the answer %s about a deleted item reaches the caller", (button, mustRefresh) => {
  const onAnswer = vi.fn();
  showDeleteConcurrentielMessage(onAnswer);
  expect(practice.alert().message).toContain("Voulez-vous rafraîchir les données ?");
  practice.host.press(button);
  // Comparing the whole list of calls also shows that the answer comes only once.
  expect(onAnswer.mock.calls).toEqual([[mustRefresh]]);
});

test("without a callback, nothing is asked about a deleted item", () => {
  showDeleteConcurrentielMessage();
  expect(practice.alert()).toMatchObject({ title: "Données supprimées", buttonsText: ["Ok"] });
  expect(practice.alert().message).not.toContain("Voulez-vous");
});

test("an item that can't be fetched gives a box, which isn't shown", () => {
  const callback = vi.fn();
  getItem(Patient, "p1", callback);
  expect(practice.request()).toMatchObject({ url: "Patient/GetItem", params: { id: "p1" } });
  practice.request().fail(500);
  // The caller gets null and the box, and decides itself whether to show it; hence no alert.
  expect([callback.mock.calls, practice.alerts()]).toEqual([[[null, expect.objectContaining({})]], []]);
});

describe("a choice in a list", () => {
  const [first, second] = ["p1", "p2"].map((Id) => Object.assign(new Patient(), { Id })) as [Patient, Patient];

  // With a list as source the items are at hand; with true, each choice is fetched by a request
  // that the test must answer.
  function open(
    source: Patient[] | boolean,
    validate?: (patient: Patient, answer: (isValid: boolean) => void) => void,
  ) {
    const popups = PopupDouble.install();
    const [callback, close] = [vi.fn(), vi.fn(closeNothing)];
    selectFromList(Patient, source, callback, validate);
    // Puts the row into the context of the popup opened last, then confirms it. A null model is a
    // confirmation without a row.
    const choose = (model: Patient | null) => Object.assign(last(popups.contexts), { model })._onSelected(close);
    // What each call of close was told: true accepts the choice, false leaves the list open.
    return { popups, callback, choose, closings: () => close.mock.calls.map(([success]) => success) };
  }

  it("stays open until an item is accepted", () => {
    const { callback, choose, closings } = open([first, second], (patient, answer) => answer(patient === second));
    for (const model of [null, first, second]) choose(model);
    // No row and the refused first patient give false; only the second gives true and reaches the
    // callback.
    expect([closings(), callback.mock.calls]).toEqual([[false, false, true], [[true, second]]]);
  });

  it("loads the whole item once", () => {
    const { callback, choose } = open(true);
    choose(first);
    practice.request().reply({ Data: { Id: "p1", LastName: "MARTIN" } });
    expect(practice.server.sent).toHaveLength(1);
    // The chosen row held only its Id, so the name proves that the callback gets the loaded item.
    expect(callback.mock.calls).toMatchObject([[true, { LastName: "MARTIN" }]]);
  });

  it("is taken once, also by a double click or after another choice", () => {
    const { callback, choose, closings } = open(true);
    for (const row of [first, second, second]) choose(row);
    // The copy fixes which requests are answered. The reply for p1 comes first, but p2 has been
    // chosen since, so it must not count.
    for (const request of [...practice.server.sent]) request.reply({ Data: { Id: request.params?.id } });
    expect([closings().filter(Boolean), callback.mock.calls]).toMatchObject([[true], [[true, { Id: "p2" }]]]);
  });

  it("is dropped when the list is given up while the item loads", () => {
    const { popups, callback, choose, closings } = open(true);
    choose(first);
    // A page takes a moment to close.
    const closePopup = vi.spyOn(popups, "closePopup").mockImplementation(() => {});
    popups.cancel();
    practice.request().reply({ Data: { Id: "p1" } });
    // Runs what was to follow the closing, which now reports the cancellation.
    closePopup.mock.lastCall?.[0]?.();
    expect([closings().filter(Boolean), callback.mock.calls]).toEqual([[], [[false, null]]]);
  });

  it("drops a check that ends after another choice, a second click or the cancellation", () => {
    const answers: ((isValid: boolean) => void)[] = [];
    const { callback, choose, closings } = open([first, second], (_patient, answer) => answers.push(answer));
    for (const row of [first, second, second]) choose(row);
    // Taking the answers out empties the array, so that answers[0] below belongs to the second
    // list.
    for (const answer of answers.splice(0)) answer(true);
    expect([closings().filter(Boolean), callback.mock.calls]).toEqual([[true], [[true, second]]]);

    const other = open([first], (_patient, answer) => answers.push(answer));
    other.choose(first);
    other.popups.cancel();
    // The approval comes too late: the cancellation has already been reported and stays the only
    // call.
    answers[0]?.(true);
    expect(other.callback.mock.calls).toEqual([[false, null]]);
  });

  it("refuses an item that fails to load or is gone, and may then be given up", () => {
    const { popups, callback, choose, closings } = open(true);
    choose(first);
    practice.request().fail(500);
    // The list hasn't been answered yet, as the error box still waits for its Ok.
    expect(closings()).toEqual([]);
    practice.host.press("Ok");
    choose(first);
    practice.request().reply({ Data: null });
    // Both attempts end in false, the failed request and the reply without data, and neither calls
    // the callback before the list is cancelled.
    expect([closings(), practice.alert().title]).toEqual([[false, false], "Données supprimées"]);
    popups.cancel();
    expect(callback.mock.calls).toEqual([[false, null]]);
  });
});
