/*
 * Handles accidents of private life: first whether the prescription answers the question, then
 * whether the patient's fund accepts a secured invoice for one. The first check throws, while the
 * second throws a failure that offers the degraded mode, or marks the invoice with a forcing.
 */
import { RiskType } from "../../../../codes/amo/RiskType.js";
import { ForcageIndic1 } from "../../../../codes/invoices/ForcageIndic1.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import { isFseWithVitale } from "../../../../codes/secureTypes/secureTypeRequirements.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import { getInvoicingAmoInfosText } from "../../../../records/amo/AmoHelper.js";
import type { Control } from "../Control.js";
import { prescriptionFailure } from "../failures.js";
import { degradedMode, fallbackFailure } from "../questions/fallbacks.js";

/** The empty date is an answer: the care follows no accident. */
export function checkAvpDateDisease({ invoice }: Control): void {
  // Only null or undefined counts as unanswered, so the empty date must not be turned into null on
  // its way here.
  if (invoice.RiskType !== RiskType.Disease || invoice.PrivacyAccidentDate != null) return;
  if (invoice.SecureType === SecureType.HadSsiad || invoice.SecureType === SecureType.HorsNomenclature) return;
  const message = "La date d'accident de vie privée n'a pas été renseignée dans la prescription.";
  throw prescriptionFailure(invoice, null, message);
}

/** Some funds take no secured invoice for an accident of private life. */
export function r35(control: Control): void {
  const { tables, invoice } = control;
  const fund = invoice.getAmo();
  if (!fund || !isFseWithVitale(invoice.realSecureType)) return;
  const row = tables.getAvpRefusal(fund);
  // A fund without a row changes nothing. A row that refuses leads to the degraded mode, and a row
  // that accepts but is not marked IsCdcSv sets the first forcing indicator.
  if (row?.AvpFseRefused) {
    const message = `La caisse gestionnaire d'affiliation « ${escapeText(getInvoicingAmoInfosText(fund))} » du patient lue sur la carte Vitale n'autorise pas l'établissement d'une FSE sécurisée dans le cadre d'un Accident de Vie Privée.`;
    throw fallbackFailure(control, degradedMode, "R35", message, null);
  }
  if (row && !row.IsCdcSv) invoice.setAmoForcing_1(ForcageIndic1.W_3214);
}
