/*
 * Lets the login expire at one chosen request and checks that the run still ends as usual once the
 * user has logged in again. Each row names the operation, that request, and any moves of the user
 * that lead to it. The meddler keeps the login state between messages, and the last checks count
 * what the server has stored.
 */
import { expect, test } from "vitest";
import { openPhone } from "./phone.js";
import { invoicesScreen } from "./User.js";

/** What the server's front door says, which a host passes on like any answer. */
const refusal = { status: "OK", data: '{"Message":"Authorization has been denied for this request."}' };

test.each([
  ["createPrescription", "Invoice/SavePrescription", []],
  ["startInvoicing", "Invoice/SavePrescription", []],
  ["startInvoicing", "Invoice/ReplacePrescription", [invoicesScreen.goBack]],
  ["startInvoicing", "Invoice/SaveInvoices", []],
  ["startInvoicing", "Prescription/DeleteItem", [invoicesScreen.cancel]],
])("%s goes on after a new login, when the old one has expired at %s", async (operation, subject, moves) => {
  const { host, road } = await openPhone();
  const { invoices, prescriptions } = host.server;
  let isLoggedIn = true;
  host.meddler = async (message, properReply) => {
    // Expiry is tied to the first request with this subject, so the repeat after the new login
    // goes through.
    if (message.subject === subject && host.requestsOf(subject).length === 1) isLoggedIn = false;
    // She logs in while the alert is on show.
    if (message.name === "AlertOpen") {
      if (!isLoggedIn) expect(message.request.message).toContain("Authorization has been denied");
      isLoggedIn = true;
    }
    // Until the login is renewed, other requests are refused too.
    return [isLoggedIn || message.name !== "PerformPost" ? await properReply() : refusal];
  };
  road.lastMoves.push(...moves);
  const isCancelled = subject === "Prescription/DeleteItem";
  expect(await road.play(operation)).toBe(isCancelled ? "PW_PrescriptionCanceled" : "PW_PrescriptionSaved");
  expect(prescriptions.size).toBe(isCancelled ? 0 : 1);
  expect(invoices).toHaveLength(operation === "startInvoicing" && !isCancelled ? 1 : 0);
});
