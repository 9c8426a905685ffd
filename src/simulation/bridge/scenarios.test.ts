/*
 * Plays whole invoicing runs against the simulated bridge, and checks the amounts, the messages
 * sent and the errors shown. Each test opens a simulation, starts a scenario in it and waits until
 * no timer is left before looking at the recorded arrays.
 */
import { expect, test } from "vitest";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { FseDreState } from "../../codes/transmission/FseDreState.js";
import { single } from "../../foundation/lists/elements.js";
import { day } from "../../records/acts/acts.fixture.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import * as shared from "../../shared.js";
import { type ScenarioOptions, startScenario } from "./scenario.fixture.js";
import { openSimulation } from "./simulation.fixture.js";

/**
 * Without a second argument the run gets a simulation of its own. Passing one in lets several runs
 * share its state, such as the invoice numbering.
 */
async function play(options: ScenarioOptions, { errors, settle } = openSimulation()) {
  const run = startScenario(shared, options);
  await settle();
  return { ...run, errors };
}

const totals = ({ TotalAmount, TotalAmo, TotalPatient }: Invoice) => [TotalAmount, TotalAmo, TotalPatient];
const lines = ({ InvoiceItems }: Invoice) => InvoiceItems.map((line) => `${line.AllowanceCode} ${line.TotalAmount}`);
const threeDays = (...visit: string[]) => [...visit, ...visit, ...visit];

// One visit comes to 3.15 + 2.5 + 1.35 = 7, so three visits make 21. The AMO's part is 60 %, 12.6,
// and the patient is left with 8.4.
test("a paper invoice is entered and saved without a host, and the next one takes the next number", async () => {
  const simulation = openSimulation();
  const first = await play({}, simulation);
  expect(first.errors).toEqual([]);
  // Nine steps, as many as the scenario's usual list has mockers.
  expect(first.steps).toEqual([10, 20, 40, 42, 51, 85, 170, 240, 400]);
  expect(first.views).toEqual(["PW_PrescriptionSaved"]);
  const invoice = single(first.saved);
  expect(lines(invoice)).toEqual(threeDays("AMI 3.15", "IFA 2.5", "MAU 1.35"));
  expect(totals(invoice)).toEqual([21, 12.6, 8.4]);

  // The same simulation is used again, as a new one would not show that the number moves on.
  const second = await play({}, simulation);
  expect([second.errors, second.views]).toEqual([[], ["PW_PrescriptionSaved"]]);
  expect(single(second.saved).InvoiceNumber).toBe(invoice.InvoiceNumber + 1);
});

test("a delayed degraded invoice keeps an FSE to finalize, and nothing is formatted", async () => {
  const { errors, saved, requests } = await play({ desiredSecureType: SecureType.SV_Degraded });
  expect(errors).toEqual([]);
  expect(totals(single(saved))).toEqual([21, 12.6, 8.4]);
  expect(single(saved).FseDres.map(({ Status }) => Status)).toEqual([FseDreState.ToFinalizeDegraded]);
  expect(requests).not.toContain("SSV_FormaterFactures");
});

// The 2.1 for travel raises a visit from 7 to 9.1, hence 27.3 for three, split into 16.38 and
// 10.92.
test("a patient's kilometres are invoiced at each visit", async () => {
  const { errors, saved } = await play({ kilometers: 10 });
  const invoice = single(saved);
  expect(errors).toEqual([]);
  expect(lines(invoice)).toEqual(threeDays("AMI 3.15", "IFA 2.5", "IK 2.1", "MAU 1.35"));
  expect(totals(invoice)).toEqual([27.3, 16.38, 10.92]);
  // Compared as days, so the time of day does not matter. The invoice bears the simulation's date,
  // not that of the last visit.
  const dates = [invoice.PeriodBegin, invoice.PeriodEnd, invoice.InvoiceDate].map((date) => date?.toDateString());
  expect(dates).toEqual(["01/03/2021", "03/03/2021", "15/03/2021"].map((text) => day(text).toDateString()));
});

test("an unknown act ends the run, and nothing is saved", async () => {
  const { errors, requests, views } = await play({ act: "XYZ" });
  expect(errors).toEqual([expect.stringContaining("Impossible de trouver l'acte ngap pour XYZ")]);
  expect(requests.filter((url) => url.includes("/Save"))).toEqual([]);
  expect(views).toEqual([]);
});
