import { expect, test, vi } from "vitest";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { asSent } from "../../foundation/requests/asSent.fixture.js";
import { ResultStatus } from "../../foundation/requests/ResultStatus.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import { Cache } from "./Cache.js";
import { MedicalObject } from "./MedicalObject.js";

const copyThroughServer = (value: unknown) => buildWithProperties(asSent(new Cache(value)), Cache).Value;

test.each([[{ name: "Élodie Cœur", price: "12 €", rows: [1, null] }], [null], ["texte"]])(
  "%j comes back as it was",
  (value) => {
    expect(copyThroughServer(value)).toEqual(value);
  },
);

test("records within the value travel by their own rules", () => {
  const record = Object.assign(new MedicalObject(), { Id: "1", UserStamp: "2", draft: true });
  expect(copyThroughServer({ record })).toEqual({ record: { Id: "1", TimeStamp: null, TimeStampDatas: null } });
});

test("every kind of cache is deleted in the same place", () => {
  class TlaCache extends Cache {}
  const server = ServerDouble.install();
  const callback = vi.fn();
  const cache = Object.assign(new TlaCache(), { Id: "1" });
  for (const reply of [{ Status: ResultStatus.Success }, { Status: ResultStatus.Error, Error: "panne" }]) {
    Cache.delete(cache, callback);
    expect(server.sent.at(-1)).toMatchObject({ url: "Cache/DeleteItem", params: { id: "1" } });
    server.sent.at(-1)?.reply(reply);
  }
  expect(callback.mock.calls).toEqual([
    [null, true],
    [expect.objectContaining({ message: "panne" }), false],
  ]);
});

test("an empty stored text is no value", () => {
  expect(buildWithProperties({ Value: "" }, Cache).Value).toBeNull();
});

test.each(["texte", "", "MTIz", "2024-03-05"])("a copy keeps the text %j", (text) => {
  expect(buildWithProperties(new Cache(text), Cache).Value).toBe(text);
});
