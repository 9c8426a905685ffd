import type { Patient } from "../../records/people/patients/Patient.js";
import { answerTo } from "./answerTo.js";
import { completePatient } from "./completePatient.js";

/** The source is asked at each request. */
export const getPatientFromVitaleInfosMockOptions = (source: () => readonly Patient[] | Promise<readonly Patient[]>) =>
  answerTo("Patient/GetPatientFromVitaleInfos", async () => ({ Data: await source() }));

/** It completes the engine's own object. A fund that can't be named doesn't keep the patient from being saved. */
export const getPatientSaveItemMockOptions = () =>
  answerTo<{ _toSave: Patient }>(
    "Patient/SaveItem",
    ({ _toSave: Item }) => new Promise((resolve) => completePatient(Item, () => resolve({ Item }))),
  );
