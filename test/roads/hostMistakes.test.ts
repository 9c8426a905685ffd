/*
 * Gives the engine malformed arguments and replies, as a careless host would, and checks that each
 * mistake is named where the host's developer can find it. Wrong arguments of an operation throw
 * on the page, wrong replies to views and requests are written to the tracer's errors, and a
 * treatment with wrong data brings an alert. All the tests start from open, which leaves a run at
 * its first summary, so that they can also check what the mistake does to that run.
 */
import { expect, test } from "vitest";
import { AmcSupportAction } from "../../src/codes/amc/AmcSupportAction.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { Host } from "./Host.js";
import { NodePage } from "./NodePage.js";
import { disease, header, summary, User } from "./User.js";

const asText = JSON.stringify;
/**
 * The French text that the engine gives when it gets a JSON text in place of the object called
 * name.
 */
const isText = (name: string) => `« ${name} » doit être un objet, et non un texte`;

/** At the first summary of an invoicing on paper. */
async function open() {
  const host = await Host.open(new NodePage());
  const user = new User(host);
  await user.signIn(SecureType.Paper);
  const patient = await user.admit();
  await host.call("startInvoicing", patient);
  // The tracer is replaced only once the run has started, so loggedErrors holds just what the test
  // itself brings about.
  await host.run("tracer = { log() {}, errors: [], error(line) { this.errors.push(line); } }");
  return { host, user, patient, loggedErrors: async () => (await host.read("tracer.errors")).join("\n") };
}

test.each<[string, unknown, string]>([
  ["initParams", asText({ prescription: { InvoicingType: 6 } }), isText("settings")],
  ["initParams", { prescription: { InvoicingType: 6 }, invoicing: "{}" }, isText("invoicing")],
  [
    "initParams",
    { prescription: { InvoicingType: "Paper" } },
    '« InvoicingType » vaut "Paper" au lieu d\'un des nombres 0 (None), 1 (Paper)',
  ],
  [
    "initParams",
    { prescription: {}, invoicing: { AllowancePriceLocation: "1" } },
    '« AllowancePriceLocation » vaut "1"',
  ],
  // The minutes in place of their code.
  ["initParams", { prescription: {}, agendaAndPlanning: { AgendaTimeSlot: 30 } }, "« AgendaTimeSlot » vaut 30"],
  ["startInvoicing", asText({ LastName: "MOREAU" }), isText("Patient")],
  ["createPrescription", asText({ LastName: "MOREAU" }), isText("Patient")],
  ["renewPrescription", asText({ Treatments: [] }), isText("Prescription")],
  ["convertVitale", "{}", isText("Group101")],
  ["createOrUpdatePatientFromVitale", "{}", isText("Patient")],
  ["getSupportedAmoCoverages", "{}", isText("query")],
])("%s(%j) throws the reason, and leaves the settings and the open run alone", async (operation, value, reason) => {
  const { host } = await open();
  // The date, the prescription settings and the current step. An operation that applied part of
  // its argument before throwing would change one of them.
  const state = "[KelmConfig.dateNow, KelmConfig.prescriptionParams, TheStepJumper?.getStep()]";
  const before = await host.read(state);
  await host.call(operation, value);
  // Exactly one error is expected, and it needs to contain the reason, not to equal it.
  expect(host.page.errors).toEqual([expect.stringContaining(reason)]);
  expect(await host.read(state)).toEqual(before);
});

test.each<[unknown, string]>([
  [asText({ action: "Validate" }), "is a text: invokeCallback takes the object"],
  [{ action: "validate" }, "« validate » is none of Validate, Back, Cancel, Jump, Delete"],
])("the log says what is wrong with the reply %j to a view, which comes again", async (reply, reason) => {
  const { host, user, loggedErrors } = await open();
  await host.answer(summary, reply);
  expect(await loggedErrors()).toContain(reason);
  // An alert comes first, and the summary is back once she has closed it.
  await user.press("Ok");
  expect(host.screen?.subject).toBe(summary);
});

test.each<[unknown, string]>([
  [asText({ status: "OK", data: "{}" }), "is a text: invokeCallback takes the object"],
  [{ Status: 0, Data: [] }, "needs a status of OK, KO, MOCK"],
  [{ status: "OK", data: { Data: [] } }, "its data must be the server's JSON text"],
])("the log says what is wrong with the reply %j to a request", async (reply, reason) => {
  const { host, patient, loggedErrors } = await open();
  // Only requests get the wrong reply. The alert that may follow still gets its proper one, so the
  // run isn't disturbed twice.
  host.meddler = async ({ name }, properReply) => [name === "PerformPost" ? reply : await properReply()];
  await host.call("startInvoicing", patient);
  expect(await loggedErrors()).toContain(reason);
});

// Each function spoils what the engine has shown in one place: a list is missing, an act's ngap is
// a text instead of an object, or the whole data is a text.
test.each<[string, (shown: object) => unknown]>([
  ["la liste « intervals »", (shown) => ({ ...shown, intervals: undefined })],
  ["la liste « cares »", (shown) => ({ ...shown, cares: undefined })],
  [isText("Ngap"), (shown) => ({ ...shown, cares: [{ id: null, hour: "08:00:00", ngap: "IM" }] })],
  [isText("data"), asText],
])("a treatment is refused with the alert: %s", async (reason, dataOf) => {
  const { host, user } = await open();
  await user.fill("PW_EditPrescriptionHeader", header);
  await user.fill("PW_SelectAmcSupportAction", { amc: AmcSupportAction.IgnoreAmcSupport });
  await user.fill("PW_EditAmoSupportedCareType", disease);
  await user.jump("PW_CreateTreatment");
  await host.answer("PW_CreateTreatment", { action: "Validate", data: dataOf(user.view) });
  // The alert must name the faulty part, and after it the same view has to come back, so that the
  // user can still enter the treatment.
  expect(host.screen?.request.message).toContain(reason);
  await user.press("Ok");
  expect(host.screen?.subject).toBe("PW_CreateTreatment");
});
