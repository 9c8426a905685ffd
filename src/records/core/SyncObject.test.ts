/*
 * Drives a minimal concrete record through the save cycle of SyncObject, with each server answer
 * given by hand. A test calls sync, replies to an entry of server.sent, then looks at whether
 * another request followed and which Id and TimeStampDatas the record holds. Replies run the
 * callback at once, so a repeated save is in the list as soon as reply returns.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { ResultStatus } from "../../foundation/requests/ResultStatus.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import { SyncObject } from "./SyncObject.js";

class Slot extends SyncObject {
  HpId: string | null = "a";

  protected _getSyncUrl(): string {
    return "Planning/SavePlannings";
  }

  /**
   * A null echo gives undefined, which differs from the HpId, so a record that the server lost
   * counts as outdated and is saved again.
   */
  protected _compareTo(echo: Partial<this> | null): number {
    return echo?.HpId === this.HpId ? 0 : 1;
  }
}

let server: ServerDouble;
const openPopup = vi.fn();
beforeEach(() => {
  server = ServerDouble.install();
  // The mock is shared by all the tests, and calls left from one would falsify the
  // toHaveBeenCalledOnce of another.
  openPopup.mockReset();
  vi.stubGlobal("TheConfirmPopupManager", { openPopup });
});

const saved = (...Item: object[]) => ({ Status: ResultStatus.Success, Item });

test("what changes during a save goes out with the next one, under the identity that the server gave", () => {
  const slot = new Slot();
  slot.sync();
  slot.HpId = "b";
  slot.sync();
  expect(server.sent).toHaveLength(1);

  // The echo still says "a" while the record says "b", so _compareTo gives 1: the record takes Id
  // "1" and version "v1", then saves itself again with them.
  server.sent[0]?.reply(saved({ Id: "1", TimeStampDatas: "v1", HpId: "a" }));
  expect(server.sent[1]).toMatchObject({
    url: "Planning/SavePlannings",
    params: { _toSaves: [{ Id: "1", TimeStampDatas: "v1", HpId: "b" }] },
  });
  server.sent[1]?.reply(saved({ Id: "1", TimeStampDatas: "v2", HpId: "b" }));
  expect(server.sent).toHaveLength(2);
  expect(slot.TimeStampDatas).toBe("v2");
});

test("a record that the server no longer holds is created again", () => {
  const slot = Object.assign(new Slot(), { Id: "1", TimeStampDatas: "v1" });
  slot.sync();
  server.sent[0]?.reply(saved());
  // With toEqual, an Id left in the request would fail the test, which toMatchObject would let
  // through.
  expect(server.sent[1]?.params).toEqual({ _toSaves: [{ TimeStamp: null, TimeStampDatas: null, HpId: "a" }] });
});

test("a failure is shown and not repeated, and the record can be saved again", () => {
  const slot = Object.assign(new Slot(), { Id: "1", TimeStampDatas: "v1" });
  slot.sync();
  server.sent[0]?.reply({ Status: ResultStatus.Error, Error: "panne" });
  expect(openPopup.mock.lastCall?.[0].content).toContain("panne");
  expect(server.sent).toHaveLength(1);
  expect(slot).toMatchObject({ Id: "1", TimeStampDatas: "v1" });

  slot.sync();
  expect(server.sent).toHaveLength(2);
});

test("a single record counts as the echo", () => {
  const slot = new Slot();
  slot.sync();
  server.sent[0]?.reply({ Status: ResultStatus.Success, Item: { Id: "1", TimeStampDatas: "v1", HpId: "a" } });
  expect(server.sent).toHaveLength(1);
  expect(slot).toMatchObject({ Id: "1", TimeStampDatas: "v1" });
});

// A missing item, a bare object and a list with an empty object all lack TimeStampDatas, so the
// result is refused before takeEcho could overwrite the identity with null.
test.each([[undefined], [{}], [[{}]]])(
  "a success with the item %j is shown as a failure and loses no identity",
  (Item) => {
    const slot = Object.assign(new Slot(), { Id: "1", TimeStampDatas: "v1" });
    slot.sync();
    server.sent[0]?.reply({ Status: ResultStatus.Success, Item });
    expect(openPopup).toHaveBeenCalledOnce();
    expect(server.sent).toHaveLength(1);
    expect(slot).toMatchObject({ Id: "1", TimeStampDatas: "v1", __isSync: false });
  },
);
