import { beforeEach, expect, test, vi } from "vitest";
import { ResultStatus } from "../../foundation/requests/ResultStatus.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import { SavableMedicalObject } from "./SavableMedicalObject.js";

class Prescriber extends SavableMedicalObject {
  LastName: string | null = "Martin";
}

let server: ServerDouble;
beforeEach(() => {
  server = ServerDouble.install();
});

test("a record that was created once is updated from then on", () => {
  const record = new Prescriber();
  record.medicalObjectUpdatedForSavingToServer = true;
  const callback = vi.fn();
  record.saveMedicalObjectToServer(false, callback);
  expect(server.sent[0]).toMatchObject({ url: "Prescriber/SaveItem", params: { _toSave: { LastName: "Martin" } } });

  const Item = { Id: "server", TimeStampDatas: "v1", LastName: "MARTIN" };
  server.sent[0]?.reply({ Status: ResultStatus.Success, Item });
  expect(callback).toHaveBeenCalledOnce();
  expect(callback.mock.calls[0]?.[0].Item).toBeInstanceOf(Prescriber);
  expect(record).toMatchObject({ LastName: "Martin", medicalObjectUpdatedForSavingToServer: false });

  record.saveMedicalObjectToServer(false, callback);
  expect(server.sent[1]?.params).toMatchObject({ _toSave: { Id: "server", TimeStampDatas: "v1" } });
});

test("a save keeps the identity that the engine gave", () => {
  const record = Object.assign(new Prescriber(), { Id: "own" });
  record.saveMedicalObjectToServer(false, () => {});
  server.sent[0]?.reply({ Status: ResultStatus.Success, Item: { Id: "other", TimeStampDatas: "v1" } });
  expect(record).toMatchObject({ Id: "own", TimeStampDatas: "v1" });
});

test("a failed save leaves the record as it was, still to be saved", () => {
  const record = Object.assign(new Prescriber(), { Id: "1", TimeStampDatas: "v1" });
  record.medicalObjectUpdatedForSavingToServer = true;
  const callback = vi.fn();
  record.saveMedicalObjectToServer(false, callback);
  server.sent[0]?.reply({ Status: ResultStatus.Error, Error: "panne" });
  expect(callback.mock.calls[0]?.[0].Error).toBe("panne");
  expect(record).toMatchObject({ TimeStampDatas: "v1", medicalObjectUpdatedForSavingToServer: true });
});

test.each([
  { Status: ResultStatus.Success, IsSuccess: true, Item: {} },
  { Status: ResultStatus.Success },
  { Message: "Authorization has been denied" },
  { Status: ResultStatus.Error, Item: { Id: "N" } },
])("the reply %j is a failure that can be shown, and the record keeps its stamp", (reply) => {
  const record = Object.assign(new Prescriber(), { Id: "1", TimeStampDatas: "v1" });
  record.medicalObjectUpdatedForSavingToServer = true;
  const callback = vi.fn();
  record.saveMedicalObjectToServer(false, callback);
  server.sent[0]?.reply(reply);
  const [result] = callback.mock.calls[0] ?? [];
  expect(result).toMatchObject({ Status: ResultStatus.Error, IsSuccess: false, ConcurrencyContext: null });
  expect(result.Error).toContain("L'enregistrement n'a pas pu être réalisé");
  expect(record).toMatchObject({ TimeStampDatas: "v1", medicalObjectUpdatedForSavingToServer: true });
});
