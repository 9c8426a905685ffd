/*
 * Runs the manager's editions, creations, copies and deletions against doubles of the server and
 * of the popups. A small manager for zones fills in what the base class leaves open. Requests pile
 * up in `server.sent` and are answered by hand, so each test decides when a reply comes and what
 * happens before it. `settled()` lets pending promises finish, which opening a popup and deleting
 * both need.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { settled } from "../../../test/settled.fixture.js";
import type { ClosePopup } from "../../foundation/messages/clickHandlers.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { ResultStatus } from "../../foundation/requests/ResultStatus.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import { MedicalObject } from "../../records/core/MedicalObject.js";
import { PopupDouble } from "../../records/settings/PopupDouble.fixture.js";
import { WaitPopupManager } from "../../shell/popups/WaitPopupManager.js";
import { DeleteItemResult } from "./DeleteItemResult.js";
import { EditionViewModel } from "./EditionViewModel.js";
import { EntityEditionManager } from "./EntityEditionManager.js";

class Zone extends MedicalObject {
  Name = "";
}
/**
 * A class apart from `Zone`, so that a test can tell a returned row from a returned entity.
 */
class ZoneRow {}

class ZoneManager extends EntityEditionManager<Zone, ZoneRow> {
  /**
   * A value such as "compta/7" goes in front of the controller's name in the addresses; an `mbi`
   * stops the operation before any request.
   */
  area: { mbi?: MessageBoxInfo; value?: string } = { value: "" };
  /**
   * Agrees by default; the deletion test queues a refusal and an exception for single presses.
   */
  confirmDeletion = vi.fn(async () => true);
  getAreaUrlPrefixWithoutEndingSlash = () => this.area;
  getControllerName = () => "Zone";
  getEntityClass = () => Zone;
  getListItemClass = () => ZoneRow;
  /**
   * Calls back at once, so the delays in these tests come from the server double and from the
   * manager's promises.
   */
  buildViewModel(zone: Zone, _mode: number, callback: (viewModel: EditionViewModel<Zone>) => void) {
    callback(new EditionViewModel(zone, Zone));
  }
}

const north = { Id: "x", TimeStampDatas: "1", Name: "Nord" };
/**
 * Without values the zone has an Id and counts as stored; `aZone({})` has none and counts as new.
 */
const aZone = (values: Partial<Zone> = north) => Object.assign(new Zone(), values);
const aBox = expect.any(MessageBoxInfo);

let manager: ZoneManager;
let server: ServerDouble;
let popups: PopupDouble;
const saved = vi.fn();
/**
 * Closes the popup only on success, and hands it the action to run once it has closed. A failure
 * leaves the popup open for another try.
 */
const close: ClosePopup = (success, onClosed) => success && popups.closePopup(onClosed);

// `saved` is shared by the tests, so its calls and any implementation that a test gave it must be
// cleared.
beforeEach(() => {
  [manager, server, popups] = [new ZoneManager(), ServerDouble.install(), PopupDouble.install()];
  saved.mockReset();
});

test("an edition reads its record, survives a failed save, and reports once its popup has closed", async () => {
  manager.editAndReturnEntity({ modelIdOrInstance: "x", saved });
  expect(server.sent).toMatchObject([{ url: "Zone/GetItem", params: { _id: "x", copy: false } }]);
  server.sent[0]?.reply({ Status: 0, Data: north });
  await settled();
  const popup = popups.getCurrentContext();
  // No `deleted` handler was passed, so the popup offers no deletion.
  expect([popup?.url, popup?.isDeleteButtonVisible()]).toEqual(["Zone/EditItem?mode=1", false]);

  popup?.onSave?.(close);
  server.sent[1]?.fail(500);
  expect(saved).toHaveBeenCalledExactlyOnceWith(aBox, null);
  expect(popups.contexts).toHaveLength(1);

  // Returns the number of open popups at the moment of the call: the 0 expected below proves that
  // the popup closed before `saved` ran.
  saved.mockImplementation(() => popups.contexts.length);
  popup?.onSave?.(close);
  expect(server.sent[2]).toMatchObject({ url: "Zone/SaveItem", params: { _toSave: north, _desiredReturnType: 0 } });
  server.sent[2]?.reply({ Status: 0, Item: north });
  expect(saved).toHaveBeenLastCalledWith(null, expect.any(Zone));
  expect(saved).toHaveLastReturnedWith(0);
});

test("a new record is stored once, also by the clicks that go on while its popup closes", async () => {
  manager.newAndReturnEntity({ saved });
  await settled();
  const popup = popups.getCurrentContext();
  popup?.onSave?.(close);
  server.sent[0]?.reply({ Status: 0, Item: north });
  // Pressed through the kept context, since the popup has closed by now; the count of requests
  // must stay at 1.
  popup?.onSave?.(close);
  expect(server.sent).toHaveLength(1);
});

test.each(["onSave", "onDelete"] as const)(
  "the late reply to %s leaves the page beneath a given-up popup open",
  async (press) => {
    // Both records are passed as instances and need no reading, so the first request is the save
    // or the deletion itself.
    manager.editAndReturnEntity({ modelIdOrInstance: aZone(), saved });
    manager.editAndReturnEntity({ modelIdOrInstance: aZone(), saved, deleted: vi.fn() });
    await settled();
    const [beneath, popup] = popups.contexts;
    popup?.[press]?.(close);
    // A deletion is sent only after its check and its confirmation, which are asynchronous.
    await settled();
    // Gives up the upper popup while its request is under way. The reply must then not close the
    // one that has become current.
    popups.cancel();
    server.sent[0]?.reply({ Status: 0, Item: north });
    await settled();
    expect(popups.contexts).toEqual([beneath]);
  },
);

test("Enter under the wait popup doesn't store a new record again, and the button outlives a save without an end", async () => {
  const waitPopup = new WaitPopupManager();
  vi.stubGlobal("TheWaitPopupManager", waitPopup);
  manager.newAndReturnEntity({ saved });
  await settled();
  const press = () => popups.getCurrentContext()?.onSave?.(close);
  press();
  waitPopup.openPopup("Enregistrement...");
  press();
  expect(server.sent).toHaveLength(1);
  // The failure frees the button: of the next two presses, the first sends the second request and
  // the other is ignored.
  server.sent[0]?.fail(500);
  press();
  press();
  expect(server.sent).toHaveLength(2);
  // Her login has expired, and she gives the new one up.
  waitPopup.closePopup();
  // The second request never got a reply, so the closing of the wait popup must be enough to free
  // the button.
  press();
  expect(server.sent).toHaveLength(3);
});

test.each([
  ["copy", () => manager.newAndReturnEntity({ copy: true, copyId: "x", saved })],
  ["edition", () => manager.editAndReturnEntity({ modelIdOrInstance: "x", saved })],
])("a double click on a slow day opens one popup: %s", async (_, click) => {
  // The second reply arrives once with the first popup still open and once after it was cancelled.
  // Neither time may it open another.
  for (const isClosed of [false, true]) {
    click();
    click();
    // Takes out both requests, which leaves the list empty for the next round.
    const [first, second] = server.sent.splice(0);
    first?.reply({ Status: 0, Data: north });
    await settled();
    if (isClosed) popups.cancel();
    second?.reply({ Status: 0, Data: north });
    await settled();
    expect(popups.contexts.splice(0)).toHaveLength(isClosed ? 0 : 1);
  }
});

test("a copy is saved as a new record, and may come back as a row", async () => {
  manager.area = { value: "compta/7" };
  // Changes the model just before it is sent, hence the new name in the request.
  const preparedModelToSave = ({ model }: { model: Zone }) => Object.assign(model, { Name: "Nord 2" });
  manager.newAndReturnListItem({ copy: true, copyId: "x", saved, preparedModelToSave, saveTextButton: "Créer" });
  server.sent[0]?.reply({ Status: 0, Data: north });
  await settled();
  expect(popups.contexts).toMatchObject([{ url: "compta/7/Zone/EditItem?mode=2", buttonTextSave: "Créer" }]);
  popups.getCurrentContext()?.onSave?.(close);
  expect(server.sent[1]?.params).toMatchObject({
    _toSave: { TimeStampDatas: null, Name: "Nord 2" },
    _desiredReturnType: 1,
  });
  // A copy loses the Id and the time stamp of its source, so that the server stores it as another
  // record.
  expect(server.sent[1]?.params._toSave).not.toHaveProperty("Id");
  server.sent[1]?.reply({ Status: 0, Item: north });
  expect(saved).toHaveBeenCalledExactlyOnceWith(null, expect.any(ZoneRow));
});

// Read-only applies to a stored record only: one without an Id opens as a new one, with its
// buttons, despite the option.
test.each([
  [north, 16, "Fermer", false],
  [{}, 8, "Annuler", true],
])("the record %j, asked read-only, opens in mode %i", async (values, mode, cancelText, isEditable) => {
  const canceled = vi.fn();
  manager.editAndReturnEntity({
    modelIdOrInstance: aZone(values),
    isReadOnly: true,
    saved,
    canceled,
    deleted: vi.fn(),
  });
  // Even a record that needs no request opens its popup later, not during the call.
  expect(popups.contexts).toEqual([]);
  await settled();
  const popup = popups.getCurrentContext();
  expect([popup?.url, popup?.buttonTextCancel]).toEqual([`Zone/EditItem?mode=${mode}`, cancelText]);
  expect([popup?.isSaveButtonVisible(), popup?.isDeleteButtonVisible()]).toEqual([isEditable, isEditable]);
  popups.cancel();
  expect([canceled.mock.calls.length, server.sent.length, popups.contexts.length]).toEqual([1, 0, 0]);
});

// Nothing here waits for `settled()`: the refusals reach the callback during the call itself.
test("what keeps an operation from starting is told at once", () => {
  manager.newAndReturnEntity({ copy: true, copyId: "00000000-0000-0000-0000-000000000000", saved });
  expect(saved.mock.calls).toMatchObject([[{ message: "_options.copyId est null ou vide", title: "" }, null]]);
  const mbi = new MessageBoxInfo("Aucun exercice", "");
  manager.area = { mbi };
  manager.editAndReturnListItem({ modelIdOrInstance: "x", saved });
  expect(saved).toHaveBeenLastCalledWith(mbi, null);
  manager.deleteItem(aZone(), saved);
  // A deletion reports an object with the box and a result, where a save passes the box and a null
  // record.
  expect(saved).toHaveBeenLastCalledWith({ mbi, result: DeleteItemResult.Error });
  // Without a `saved` callback there is nobody to tell, so the call throws.
  expect(() => manager.new({} as never)).toThrow("_options.saved");
  expect(server.sent).toEqual([]);
});

// The last case claims success but brings neither `Data` nor `Item`, which counts as a failure
// too.
test.each([{ Status: ResultStatus.Error }, { Status: ResultStatus.InterruptionMessage }, { Status: 0 }])(
  "the reply %j fails a read and a save",
  async (reply) => {
    manager.editAndReturnEntity({ modelIdOrInstance: "x", saved });
    server.sent[0]?.reply(reply);
    manager.newAndReturnEntity({ saved });
    await settled();
    popups.getCurrentContext()?.onSave?.(close);
    server.sent[1]?.reply(reply);
    expect(saved.mock.calls).toEqual([
      [aBox, null],
      [aBox, null],
    ]);
    // The failed read opened no popup; the one left is the new record's, still open after its
    // failed save.
    expect(popups.contexts).toMatchObject([{ url: "Zone/EditItem?mode=8" }]);
  },
);

test("a view model that can't be built is reported", async () => {
  manager.buildViewModel = () => {
    throw new Error("cassé");
  };
  manager.newAndReturnEntity({ saved });
  await settled();
  expect(saved).toHaveBeenCalledExactlyOnceWith(aBox, null);
});

// Five presses: a failed check, a refusal, an exception in the confirmation, a server error, then
// a success.
test("only a checked, confirmed and accepted deletion closes the popup", async () => {
  const [deleted, info] = [vi.fn(), vi.fn()];
  vi.stubGlobal("TheNotifier", { info });
  manager.editAndReturnEntity({ modelIdOrInstance: aZone(), saved, deleted });
  await settled();
  const pressDelete = () => {
    popups.getCurrentContext()?.onDelete?.(close);
    return settled();
  };

  const mbi = new MessageBoxInfo("Zone utilisée", "");
  // Applies to the first press only; later ones go through the real check.
  vi.spyOn(manager, "checkBeforeDeletion").mockResolvedValueOnce({ mbi, result: DeleteItemResult.Error });
  await pressDelete();
  manager.confirmDeletion.mockResolvedValueOnce(false).mockRejectedValueOnce(new Error("cassé"));
  await pressDelete();
  await pressDelete();
  // The refusal shows this notice and doesn't reach `deleted`.
  expect(info).toHaveBeenCalledExactlyOnceWith("Suppression annulée");
  expect(server.sent).toEqual([]);

  await pressDelete();
  expect(server.sent).toMatchObject([{ url: "Zone/DeleteItem", params: { id: "x" } }]);
  server.sent[0]?.fail(500);
  await pressDelete();
  expect(popups.contexts).toHaveLength(1);
  server.sent[1]?.reply({ Status: 0 });
  await settled();
  // Four calls for five presses, since the refusal makes none; the null stands for the success.
  expect(deleted.mock.calls).toEqual([[mbi], [aBox], [aBox], [null]]);
  expect(popups.contexts).toEqual([]);
});
