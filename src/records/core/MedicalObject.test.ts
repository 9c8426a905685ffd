import { expect, test } from "vitest";
import * as Guid from "../../foundation/identifiers/Guid.js";
import { MedicalObject } from "./MedicalObject.js";

const id = "0C5D5F0B-8B1E-4D0C-9F3A-6E1B2C3D4E5F";

test.each([
  [id, "AAAAAAAAB9E=", { isNew: false, sendsId: true }],
  [id, null, { isNew: true, sendsId: true }],
  [Guid.empty(), "AAAAAAAAB9E=", { isNew: true, sendsId: false }],
  ["  ", "AAAAAAAAB9E=", { isNew: false, sendsId: false }],
  [null, null, { isNew: true, sendsId: false }],
])("Id %j, version %j: %j", (Id, TimeStampDatas, expected) => {
  const record = Object.assign(new MedicalObject(), { Id, TimeStampDatas });
  expect({ isNew: record.isNew(), sendsId: "Id" in record.jsonReplacer() }).toEqual(expected);
});

test("what only the server knows isn't sent back to it", () => {
  const record = Object.assign(new MedicalObject(), {
    Id: id,
    UserStamp: id,
    MedicalType: 3,
    ContainsHealthData: true,
    Name: "Durand",
  });
  expect(record.jsonReplacer()).toEqual({ Id: id, TimeStamp: null, TimeStampDatas: null, Name: "Durand" });
});
