/*
 * Pins the French wording around a call to the ADR service, and the usage drawn from the wizard's
 * mode. The texts depend on the feature level in the shared `globals.KelmConfig`, so a hook resets
 * it before each test and a test that needs another level sets it first. The service names are
 * also read from that configuration, and these tests do not set them.
 */
import { beforeEach, expect, test } from "vitest";
import { globals } from "../../shared.js";
import { InvoiceStepMode } from "../prescriptions/InvoiceStepMode.js";
import { eADRiCallHelper } from "./eADRiCallHelper.js";
import { eADRiCallType } from "./eADRiCallType.js";
import { eADRiCallUsage } from "./eADRiCallUsage.js";
import { eADRiFeatureLevel } from "./eADRiFeatureLevel.js";

const { getWaitingMessageHtml, getTypeWaitingMessageHtml, getUsageTitle, toUsage } = eADRiCallHelper;
const { User, Systematic, TargetedVitaleMissing, TargetedVitaleAmoObsolete, None, Canceled } = eADRiCallType;
const { Invoicing, PrescriptionEditing } = eADRiCallUsage;

/**
 * Changes the shared configuration in place and replaces the whole `invoicingParams` object, so
 * other parameters in it do not survive.
 */
const setLevel = (ADRiFeatureLevel: eADRiFeatureLevel) => {
  Object.assign(globals.KelmConfig, { invoicingParams: { ADRiFeatureLevel } });
};

// Deactivated is named "ponctuel", hence that word in the expected texts of the targeted reasons.
beforeEach(() => setLevel(eADRiFeatureLevel.Deactivated));

test.each([
  [
    TargetedVitaleMissing,
    "Appel <strong>ponctuel</strong> du service ADR, <strong>données Vitale absentes</strong>...",
  ],
  [
    TargetedVitaleAmoObsolete,
    "Appel <strong>ponctuel</strong> du service ADR, <strong>données Vitale AMO périmées</strong>...<br/>Le patient doit mettre à jour sa carte Vitale.",
  ],
  [Systematic, "Appel <strong>systématique</strong> du service ADR..."],
  [User, "Appel du service ADR..."],
])("the wait message of the reason %d", (type, reason) => {
  // The rows leave out the line break that ends the reason, so it is added here.
  expect(getWaitingMessageHtml({ type, usage: Invoicing })).toBe(
    `${reason}<br/>Le service ADR est appelé pour établir une facture.`,
  );
});

test("every reason to call has a message, and the others have none", () => {
  // The numbers 0 to 15 cover the enum; without None (0) and Canceled (15), 14 remain.
  const reasons = Array.from({ length: 16 }, (_, type) => type).filter((type) => type !== None && type !== Canceled);
  // A set drops duplicates, so a size of 14 also proves that no two reasons share a message.
  expect(new Set(reasons.map(getTypeWaitingMessageHtml)).size).toBe(14);
  for (const type of [None, Canceled]) expect(() => getTypeWaitingMessageHtml(type)).toThrow("svEnums.eADRiCallType");
});

test("a title names the level, unless the user calls", () => {
  setLevel(eADRiFeatureLevel.TargetedCall);
  expect(getUsageTitle(Invoicing, TargetedVitaleMissing)).toBe("Appel ciblé du service ADR pour établir une facture");
  expect(getUsageTitle(PrescriptionEditing, User)).toBe("Appel du service ADR pour saisir une prescription");
});

test("the wizard's mode tells what a call is for", () => {
  const { CreatingPrescription, CreatingPrescriptionWithValidation, ConsultingPrescription } = InvoiceStepMode;
  const { InvoicingExistingPrescription, InvoicingNewPrescription, EditingAmcSupport } = InvoiceStepMode;
  // The arrow hands over the mode alone, without the index that `map` adds. 2 is
  // PrescriptionEditing and 3 is Invoicing.
  expect([CreatingPrescription, CreatingPrescriptionWithValidation].map((mode) => toUsage(mode))).toEqual([2, 2]);
  expect([InvoicingExistingPrescription, InvoicingNewPrescription].map((mode) => toUsage(mode))).toEqual([3, 3]);
  for (const mode of [ConsultingPrescription, EditingAmcSupport]) {
    expect(() => toUsage(mode)).toThrow("KelmEnums.InvoiceStepMode");
  }
});
