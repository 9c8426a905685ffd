import { expect, test } from "vitest";
import { aPatient } from "../../../records/people/people.fixture.js";
import { CheckableMedicalObject } from "./CheckableMedicalObject.js";

test("a row's identifier is its record's, which building the row leaves alone", () => {
  const patient = Object.assign(aPatient(), { Id: "p1" });
  const row = new CheckableMedicalObject(patient);
  expect([row.id, patient.Id, row.isLocked]).toEqual(["p1", "p1", true]);
  row.set("id", "p2");
  expect(patient.Id).toBe("p2");
});
