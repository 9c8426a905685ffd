/*
 * Loses messages between the app and the server while the rest of a partly invoiced prescription
 * is saved, and checks that it is stored exactly once. After a failed save, the next try first
 * asks the server what is still left to invoice.
 */
import { expect, test } from "vitest";
import { Entry } from "./Entry.js";

const [save, ask] = ["Invoice/SavePrescription", "Prescription/GetInvoicablePrescriptionSummaryInfos"];
const rest = { RdvCount: 2, PeriodBegin: "2021-03-16T08:00:00", PeriodEnd: "2021-03-17T08:00:00" };
const failedSave = "Erreur lors de l'enregistrement de la prescription";
const failedQuestion = "Erreur lors de l'appel au serveur pour obtenir les prescriptions facturables";
const alreadyStored = "Prescription déjà enregistrée";

test.each([
  ["a calm save", [], [save], []],
  ["a lost reply", ["reply"], [save, ask], [failedSave, alreadyStored]],
  ["a lost save", ["request"], [save, ask, save], [failedSave]],
  ["two lost saves", ["request", "", "request"], [save, ask, save, ask, save], [failedSave, failedSave]],
  [
    "a lost save and a lost reply",
    ["request", "", "reply"],
    [save, ask, save, ask],
    [failedSave, failedSave, alreadyStored],
  ],
  [
    "a lost reply and a lost question",
    ["reply", "request"],
    [save, ask, ask],
    [failedSave, failedQuestion, alreadyStored],
  ],
])("after %s the rest of a partly invoiced prescription is stored once", async (_, losses, requests, alerts) => {
  const entry = await Entry.open();
  const { host } = entry;
  const original = await entry.store();
  host.server.remainders.set(original, rest);
  await host.run(`DaxoEngineEditPrescription("${original}")`);
  await entry.user.press("Ok");
  host.messages.length = 0;
  entry.alerts = [];
  // Each post takes one loss off this copy; an empty string lets the post through.
  const left = [...losses];
  // A lost request never reaches the server, as properReply isn't called; with a lost reply the
  // server has done its work and only the answer is replaced. Given request, an empty string and
  // reply, the first save is lost, the question passes, and the second save is stored though
  // reported as KO.
  host.meddler = async ({ name }, properReply) => {
    const loss = name === "PerformPost" && left.shift();
    const reply = loss !== "request" && (await properReply());
    return [loss ? { status: "KO" } : reply];
  };
  while (entry.onShow === "PW_PrescriptionSummary") await entry.save();
  const sent = host.messages.filter(({ name }) => name === "PerformPost").map(({ subject }) => subject);
  expect([sent, entry.alerts]).toEqual([requests, alerts]);
  expect(host.subjects().at(-1)).toBe("PW_PrescriptionSaved");
  // The original and its rest; storing the rest again after a lost reply would make three.
  expect(host.server.prescriptions.size).toBe(2);
});
