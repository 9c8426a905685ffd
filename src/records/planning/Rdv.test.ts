/*
 * Checks what an appointment sends to the server and how a listed appointment's description is
 * shortened.
 */
import { expect, it } from "vitest";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { asSent } from "../../foundation/requests/asSent.fixture.js";
import { engine } from "../../shared.js";
import { aPatient } from "../people/people.fixture.js";
import { Rdv } from "./Rdv.js";
import { RdvListItem } from "./RdvListItem.js";

it("sends its patient and its professionals by their identifiers only", () => {
  const HpExecute = Object.assign(new engine.HpExecute(), { Id: "pair-1" });
  // PatientId and HpExecuteId aren't set here, so the values expected below must come from the Id
  // of the two linked objects.
  const sent = asSent(Object.assign(new Rdv(), { Patient: aPatient({ Id: "patient-1" }), HpExecute }));
  expect(sent).toMatchObject({ PatientId: "patient-1", HpExecuteId: "pair-1" });
  expect(["Patient" in sent, "HpExecute" in sent]).toEqual([false, false]);
});

it("joins the first two lines of a listed appointment", () => {
  // Only the first line break is replaced; the second stays in the text.
  expect(buildWithProperties({ Description: "A<br/>B<br/>C" }, RdvListItem).getDescription()).toBe("A + B<br/>C");
});
