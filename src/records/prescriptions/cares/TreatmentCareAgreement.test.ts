/*
 * Checks how a prior agreement judges its date and answer, and how it describes itself once
 * rebuilt. The first table runs checkAndShow against one fixed range, 2 March 10:00 to 5 March,
 * through a host double that records alerts. The second needs no host.
 */
import { expect, it } from "vitest";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { march, stored } from "../prescriptions.fixture.js";
import { TreatmentCareAgreement } from "./TreatmentCareAgreement.js";

const anAgreement = (values: object) => buildWithProperties(values, TreatmentCareAgreement);

// The date of 5 March at 18:00 passes because the bounds compare by day, and the answer "0" passes
// because a non-empty string is truthy.
it.each([
  [{}, SecureType.Paper, null],
  [{}, SecureType.SV_Vitale, "Date d'accord requise"],
  [{ SendDate: march(1) }, SecureType.Paper, "Date d'accord antérieure à celle de la prescription"],
  [{ SendDate: march(6), ResponseCode: "4" }, SecureType.SV_Vitale, "Date d'accord postérieure à celle de l'acte"],
  [{ SendDate: march(2) }, SecureType.SV_Vitale, "Réponse non sélectionnée"],
  [{ SendDate: march(5, 18), ResponseCode: "0" }, SecureType.SV_Vitale, null],
])("checks %j in secure type %d: %s", (values, secureType, title) => {
  const host = HostDouble.install();
  expect(anAgreement(values).checkAndShow({ min: march(2, 10), max: march(5) }, secureType)).toBe(title === null);
  const alerts = host.alerts();
  // An accepted agreement must also stay silent, hence the empty list.
  expect(alerts).toMatchObject(title ? [{ title }] : []);
});

// Code "9" alone doesn't count as sent, and a Reason alone is enough to make a stored agreement no
// longer like empty.
it.each([
  [{ ResponseCode: "9", ...stored("a") }, "9 - Non soumis", undefined, true],
  [{ ResponseCode: "R", ...stored("a") }, "R - Refusé", true, false],
  [{ SendDate: march(2) }, "Pas de réponse", true, true],
  [{ ResponseCode: null, Reason: "2024-03-05", ...stored("a") }, "", undefined, false],
])("rebuilds %j", (values, text, agreementSent, isLikeEmpty) => {
  const agreement = anAgreement(values);
  expect([agreement.getResponseText(), agreement.agreementSent, agreement.isLikeEmpty()]).toEqual([
    text,
    agreementSent,
    isLikeEmpty,
  ]);
});
