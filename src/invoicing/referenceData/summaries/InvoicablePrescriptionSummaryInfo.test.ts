/*
 * Checks the summary from the server's reply to the finished sentences: that nested objects are
 * rebuilt as instances, which periods enter which span or count, and how each text reads. Most
 * tests build a summary from plain properties, filling only the periods or flags they are about.
 * The sentences are compared with their tags, since those are part of the text.
 */
import { describe, expect, it } from "vitest";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { ServerDouble } from "../../../foundation/requests/ServerDouble.fixture.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { InvoicablePatientInfo } from "./InvoicablePatientInfo.js";
import { InvoicablePrescriptionSummaryInfo as Summary } from "./InvoicablePrescriptionSummaryInfo.js";

const build = (received: object) => buildWithProperties(received, Summary);
/**
 * The first two share a day and the third falls on another, because the wording changes when a
 * period stays within one day.
 */
const morning = day("05/03/2024", 8);
const evening = day("05/03/2024", 18);
const later = day("09/03/2024", 8);
/**
 * A null end stands for a period of which only the beginning is known.
 */
const period = (RdvCount: number, PeriodBegin: Date, PeriodEnd: Date | null) => ({ RdvCount, PeriodBegin, PeriodEnd });

it("tells which prescription a save created", () => {
  const server = ServerDouble.install();
  const [old, created] = ["0f8fad5b-d9cb-469f-a165-70867728950e", "7c9e6679-7425-40de-944b-e07fc1f90ae7"];
  let summary = new Summary();
  // The summary is replaced from within the callback, so the assertions below hold only after the
  // reply has been given.
  server.saveItem({ url: "Invoice/SavePrescription", dataClass: Summary }, ({ Item }) => {
    summary = Item ?? summary;
  });
  // Both prescriptions belong to the period, but only the one flagged `createdPrescription` may
  // come back as created.
  const Prescriptions = [{ Id: old }, { Id: created, createdPrescription: true }];
  server.sent[0]?.reply({
    Item: { InvoicablePatientInfo: {}, InvoicableRdvPeriodInfo: { Prescriptions, PrescriptionIds: [old, created] } },
  });
  expect(summary.InvoicablePatientInfo).toBeInstanceOf(InvoicablePatientInfo);
  expect(summary.InvoicableRdvPeriodInfo?.Prescriptions).toEqual([expect.any(Prescription), expect.any(Prescription)]);
  expect(summary.InvoicableRdvPeriodInfo?.getCreatedPrescriptionIds()).toEqual([created]);
  expect(summary.getPrescriptionIds()).toEqual([old, created]);
});

describe("the periods", () => {
  it("count by their state", () => {
    // Two of these dates are traps. The invoicable period begins in 1901 but counts 0
    // appointments, so it must not pull the minimum back. The last one covers all of 2024 but is
    // no part of the care period, so it must not widen the span at either end.
    const summary = build({
      InvoicedRdvPeriodInfo: period(1, evening, evening),
      InvoicedFictionalRdvPeriodInfo: period(2, morning, morning),
      InvoicableRdvPeriodInfo: period(0, day("01/01/1901"), null),
      InvoicableArchivedRdvPeriodInfo: period(1, later, later),
      NotInvoicableNotArchivedRdvPeriodInfo: period(1, day("01/01/2024"), day("31/12/2024")),
    });
    expect(summary.getCarePeriodDateRange()).toMatchObject({ min: morning, max: later });
    // Only the plain and the fictional invoiced periods count here: they run from 8:00 to 18:00 on
    // 05/03, with 1 + 2 = 3 appointments.
    expect(summary.getInvoicedCarePeriodDateRange()).toMatchObject({ min: morning, max: evening });
    expect(summary.getInvoicedCareInfosText()).toMatch(/^3 rendez-vous ont été facturés/);
    expect(summary.getNotInvoicedCareInfosText()).toBe("");
    // Nothing can be invoiced now, yet the appointment in the archived period still remains.
    expect([summary.hasInvoicableRdvs(), summary.hasRemainingRdvs()]).toEqual([false, true]);
  });

  const begin = "<strong>05/03/24 à 08:00</strong>";
  const end = "<strong>09/03/24 à 08:00</strong>";
  const sameDay = "le <strong>Mardi 05/03/24 de 08:00 à 18:00</strong>";
  // Four shapes of a period: a single moment, a span within one day, a span over several days, and
  // one without an end. Each changes the wording, and a count of 1 also puts the verbs in the
  // singular.
  it.each([
    {
      info: period(1, morning, morning),
      care: `Les soins débutent et s'achèvent le ${begin}.`,
      invoiced: "Le rendez-vous du 05/03/24 à 08:00 a été facturé.",
      when: `le ${begin}`,
      notDone: `non réalisé le ${begin}`,
    },
    {
      info: period(2, morning, evening),
      care: `Les soins débutent le ${begin} et s'achèvent à <strong>18:00</strong>.`,
      invoiced: `2 rendez-vous ont été facturés sur la période du ${begin} au <strong>05/03/24 à 18:00</strong>.`,
      when: sameDay,
      notDone: `non réalisés ${sameDay}`,
    },
    {
      info: period(3, morning, later),
      care: `Les soins débutent le ${begin} et s'achèvent ${end}.`,
      invoiced: `3 rendez-vous ont été facturés sur la période du ${begin} au ${end}.`,
      when: `sur la période du ${begin} au ${end}`,
      notDone: "non réalisés sur la période du <strong>05/03/24 à 08:00 au 09/03/24 à 08:00</strong>",
    },
    {
      info: period(1, morning, null),
      care: `Les soins débutent le ${begin}.`,
      invoiced: `Un rendez-vous a été facturé à partir du ${begin}.`,
      when: `à partir du ${begin}`,
      notDone: `non réalisé à partir du ${begin}`,
    },
  ])("read $when", ({ info, care, invoiced, when, notDone }) => {
    // One period plays three roles, so that every kind of sentence is read from the same dates and
    // count.
    const summary = build({
      InvoicedRdvPeriodInfo: info,
      InvoicableRdvPeriodInfo: info,
      InvoicableNotDoneRdvPeriodInfo: info,
    });
    const rdvs = `<strong>${info.RdvCount}</strong> rendez-vous`;
    expect(summary.getCarePeriodInfosText()).toBe(care);
    expect(summary.getInvoicedCareInfosText()).toBe(invoiced);
    expect(summary.getNotInvoicedCareInfosText()).toBe(`Il reste ${rdvs} à facturer ${when}.`);
    // The period is passed in, and the adjective lands right after the count, before the dates.
    expect(summary.getSpecificNotInvoicedCareInfosText(summary.InvoicableRdvPeriodInfo, "fictifs")).toBe(
      `Il y a ${rdvs} fictifs ${when}.`,
    );
    expect(summary.getNotDoneNotInvoicedCareInfosText()).toBe(`Il y a ${rdvs} ${notDone}.`);
  });

  // Without any period the texts are empty and the questions answer false, so nothing here may
  // assume that a period exists.
  it("may all be absent", () => {
    const summary = build({});
    const texts = [
      summary.getCarePeriodInfosText(),
      summary.getInvoicedCareInfosText(),
      summary.getNotDoneNotInvoicedCareInfosText(),
      summary.getInvoicingRequirementInfosText(),
      summary.getNotAffectedCareInfosText(),
    ];
    expect([texts.join(""), summary.hasSecureType(), summary.hasRemainingRdvs()]).toEqual(["", false, false]);
  });
});

const [cps, vitale] = [{ CpsRequired: true }, { VitaleRequired: true }];
const [tla, paper] = [{ AnyInvoicesToBeLoadedInTla: true }, { AnyInvoicesInPaperMode: true }];
// The combinations matter more than the single flags. With both cards required, the TLA sentence
// takes the place of the card sentence. With only one card, the card sentence comes first and a
// second one follows, which then speaks of some invoices instead of all.
it.each([
  [{ ...cps, ...vitale }, /^Les cartes <strong>CPS et Vitale<\/strong> sont nécessaires pour la facturation\.$/],
  [{ ...cps, ...vitale, ...tla }, /^Les factures doivent être chargées/],
  [{ ...cps, ...tla }, /^La carte <strong>CPS<.+\.<\/br>Certaines factures doivent être chargées/],
  [{ ...vitale, ...paper }, /^La carte <strong>Vitale<.+\.<\/br>Certaines factures seront établies/],
  [paper, /^Les factures seront établies en <strong>mode Papier<\/strong>\.$/],
  [{ ...paper, ...tla }, /^Certaines factures seront établies .+ et d'autres seront à charger/],
])("tells what invoicing needs: %o", (flags, text) => {
  const summary = build({ InvoicableRdvPeriodInfo: flags });
  expect(summary.getInvoicingRequirementInfosText()).toMatch(text);
  // Holds for every row, even the one that has nothing but paper invoices.
  expect(summary.hasSecureType()).toBe(true);
});

// 1 takes the singular and 3 the plural, each with its number. 10001 drops the number and reads
// "des rendez-vous", so a very large count is not shown as such.
it.each([
  [1, "1 rendez-vous</strong> n'est <strong>pas affecté</strong> et ne <strong>sera pas facturé"],
  [3, "3 rendez-vous</strong> ne sont <strong>pas affectés</strong> et ne <strong>seront pas facturés"],
  [10001, "des rendez-vous</strong> ne sont <strong>pas affectés</strong> et ne <strong>seront pas facturés"],
])("warns of %i unassigned appointments", (NotAffectedRdvCount, text) => {
  expect(build({ InvoicableRdvPeriodInfo: { NotAffectedRdvCount } }).getNotAffectedCareInfosText()).toBe(
    `<strong>Attention ${text}</strong>.`,
  );
});
