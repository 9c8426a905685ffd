/*
 * Compares a care act with the rule of its NGAP act at a date. TreatmentCare takes these functions
 * in as methods, hence their "this" parameter. validateNgapConsistency reads the act held by the
 * care and returns a result to display, whereas the two throwing checks look up NgapId in the
 * table they are given and stop the invoicing with an exception. An act without an NGAP act passes
 * all three.
 */
import { NgapState } from "../../../codes/acts/NgapState.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { Exception } from "../../../foundation/exceptions/Exception.js";
import type { Hash } from "../../../foundation/objects/Hash.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { engine } from "../../../shared.js";
import type { AllowanceQualifier } from "../../acts/allowances/AllowanceQualifier.js";
import type { Ngap } from "../../acts/ngap/Ngap.js";
import type { Patient } from "../../people/patients/Patient.js";
import { ngapInconsistencies } from "./ngapInconsistencies.js";
import type { TreatmentCare } from "./TreatmentCare.js";

/**
 * Both codes must match within the same row, and an empty list allows nothing.
 */
export function isQualifierCodeAllowed(this: TreatmentCare, rows: readonly AllowanceQualifier[]): boolean {
  return rows.some((row) => row.AllowanceCode === this.AllowanceCode && row.QualifierCode === this.CostQualifier);
}

/** The first entry that the rule of the NGAP act doesn't allow. */
export function validateNgapConsistency(
  this: TreatmentCare,
  context: TreatmentEditingContext,
  date: Date,
): InputsValidationResult {
  const { ngap } = this;
  if (!ngap) return new engine.InputsValidationResult(true);
  const checked = { care: this, ngap, rule: ngap.getProperRule(date), info: this.getCareInfo(date), context, date };
  // The order of the list decides which problem the user sees when there are several.
  const found = ngapInconsistencies.find(({ isFound }) => isFound(checked));
  if (!found) return new engine.InputsValidationResult(true);
  return new engine.InputsValidationResult(found.property, found.message(checked), found.title);
}

/** Refuses to invoice an act whose rule has changed since it was entered. `ngaps` holds the acts as they are now. */
export function throwIfInconsistentWithNgap(this: TreatmentCare, date: Date, ngaps: Hash<string, Ngap>): void {
  const ngap = findNgap(this, ngaps);
  // An identifier absent from the table passes, and so does an act with a single rule, without any
  // comparison.
  if (!ngap || ngap.NgapRules.length === 1) return;
  const rule = ngap.getProperRule(date);
  // This quotation comes from the care's own copy of the act, the rule above from the table. If
  // the copy says coefficient 2 and the table 2.5, the act is refused.
  const info = this.getCareInfo(date);
  const isSameQuotation = rule.Coefficient === info.Coefficient && rule.Quantity === info.Quantity;
  // Any code that the rule lists is accepted, not just its default one.
  if (isSameQuotation && rule.getAllowanceCodes().includes(this.AllowanceCode)) return;
  throw new Exception(
    `La règle d'application de l'acte « ${ngap.NgapName} » a été modifié depuis le ${Dates.getDefaultDateText(rule.StartApplicationDate)}.\n` +
      `Les informations trouvées dans le traitement pour le rendez-vous du ${Dates.getDefaultDateText(date)} ne correspondent pas aux informations de l'acte.`,
  );
}

/** Refuses to invoice an act that is deactivated at the appointment's date. The message is markup. */
export function throwIfNgapActivationStateNotCompatible(
  this: TreatmentCare,
  date: Date,
  patient: Patient,
  ngaps: Hash<string, Ngap>,
): void {
  const ngap = findNgap(this, ngaps);
  const rule = ngap?.getProperRule(date);
  // The state is that of the rule at the appointment's date, so an act deactivated from a later
  // date can still be invoiced here.
  if (!ngap || rule?.ActivationState !== NgapState.Deactivated) return;
  const start = Dates.getDefaultDateText(rule.StartApplicationDate);
  const end = Dates.getDefaultDateText(rule.EndApplicationDate);
  // Without an end date the period is open, and the text gives its start alone.
  const period = end ? `du ${start} au ${end}` : `<b>à partir</b> du ${start}`;
  const notes = rule.Notes ? `<br/><br/>Pour information :<br/>${escapeText(rule.Notes)}` : "";
  // Names and notes are escaped because the whole message is rendered as markup, where a "<" in
  // them would be read as a tag. The appointment reads like "05/03/2024 à 14h30".
  throw new Exception(
    `La facturation est impossible car l'acte « <b>${escapeText(ngap.NgapName)}</b> » ne peut pas être utilisé ${period}.<br/><br/>` +
      `Cela concerne le rendez-vous de <b>${escapeText(patient.getFriendlyFullName())}</b> du <b>${formatDate(date, "dd/MM/yyyy' à 'HH'h'mm")}</b>.${notes}`,
  ).asMarkup();
}

/**
 * The key is tested first, so that get is only called for an act the table holds.
 */
const findNgap = ({ NgapId }: TreatmentCare, ngaps: Hash<string, Ngap>): Ngap | null =>
  NgapId != null && ngaps.containsKey(NgapId) ? ngaps.get(NgapId) : null;
