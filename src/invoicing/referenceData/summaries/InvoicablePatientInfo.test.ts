/*
 * Builds patients from raw properties, as a server would send them, and compares the texts that
 * the screens show. One patient has every field filled and the other hardly any, so that both the
 * full sentences and their fallbacks are covered.
 */
import { expect, it } from "vitest";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { emptyDate } from "../../../foundation/objects/Values.js";
import { InvoicablePatientInfo } from "./InvoicablePatientInfo.js";

/**
 * The expectations are matched by position, so a text added here needs its place in both lists.
 */
function textsOf(received: object) {
  const patient = buildWithProperties(received, InvoicablePatientInfo);
  return [
    patient.getPatientFullName(),
    patient.getPatientFriendlyFullName(),
    patient.getBirthdayInfosText(),
    patient.getSocialSecurityNumberInfosText(),
    patient.getAmoInfosText(),
    patient.getVitaleReadingInfosText(),
    patient.getDeathInfosText(),
    patient.getDeathDateText(),
  ];
}

it("presents a patient", () => {
  // The names arrive in the wrong case on purpose: each name text sets its own.
  const identity = { LastName: "dupont", FirstName: "MARIE", Birthday: "05/03/1950", BirthRank: 1 };
  const fund = { AmoName: "CPAM PARIS", RegimeCode: "01", CaisseCode: "751", CentreCode: "0001" };
  const dates = { VitaleReadDate: "2024-03-05T10:00:00", IsDead: true, DeathDate: "2024-04-06T07:08:09" };
  expect(textsOf({ ...identity, ...fund, ...dates, SocialSecurityNumber: "250037511500112" })).toEqual([
    "DUPONT Marie",
    "Marie Dupont",
    "Né(e) le 05/03/1950 (rang 1)",
    "2 50 03 75 115 001 12",
    "Cpam Paris (01 751 0001)",
    "La carte vitale a été lue le <strong>05/03/2024</strong>",
    "Le patient est décédé le <strong>06/04/2024</strong>",
    "06/04/2024 07:08:09",
  ]);
});

// A null date and the empty date must read alike. Without a first name the friendly name is empty,
// rather than the last name alone.
it.each([null, emptyDate()])("says what is missing, with %s for its dates", (date) => {
  expect(textsOf({ LastName: "dupont", IsDead: true, VitaleReadDate: date, DeathDate: date })).toEqual([
    "DUPONT",
    "",
    "",
    "N° de sécurité sociale non renseigné",
    "AMO non renseignée",
    "La carte vitale n'a pas été lue",
    "Le patient est décédé",
    null,
  ]);
});
