/*
 * Words a patient's insurance cover and the last reading of the Vitale card. Complementary cover
 * can come from two supports, one of the card and one of the patient's file, and the functions
 * that name or describe it choose between them or take one each. The functions use the patient as
 * `this`, while the private helpers below get only the support, date or card they need.
 */
import { emptyDate, equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import type { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import { getAmoDescription } from "../../amo/AmoHelper.js";
import type { VitaleCard } from "../../vitale/insured/VitaleCard.js";
import type { Patient } from "./Patient.js";

export function getAmoName(this: Patient): string {
  const amo = this.AmoSupport?.Amo;
  return amo ? getAmoDescription(amo) : "";
}

/** The complementary of the card comes before that of the patient's file. */
export function getFirstAmcNameOrEmptyMessage(this: Patient): string {
  const support = this.VitaleAmcSupport ?? this.AttestationAmcSupport;
  return support ? amcName(support) : "Non renseignée";
}

/**
 * Filled only when both supports exist, as the card's is then the first. A support that stands
 * alone is already the first and isn't repeated here.
 */
export function getSecondAmcName(this: Patient): string {
  return this.VitaleAmcSupport && this.AttestationAmcSupport ? amcName(this.AttestationAmcSupport) : "";
}

export function getAmoSupportDescription(
  this: Patient,
  context: AmoRateGettingContext | null,
  shortDescription = false,
): string {
  // A support that lacks its Amo counts as no attestation at all.
  if (!this.AmoSupport?.Amo) return "Il n'existe pas d'attestation AMO sur la fiche Patient.";
  return this.AmoSupport.getAmoSupportDescription(context, shortDescription);
}

export function getAttestationAmcSupportDescription(this: Patient, shortDescription = false): string {
  return describeAmc("Fiche patient", this.AttestationAmcSupport, shortDescription);
}

export function getVitaleAmcSupportDescription(this: Patient, shortDescription = false): string {
  return describeAmc("Carte vitale", this.VitaleAmcSupport, shortDescription);
}

export function getVitaleReadingInfosText(this: Patient): string {
  if (!this.VitaleRead) return "La carte vitale n'a pas été lue.";
  // The card may be absent although it was read; onDay then gives nothing and the sentence ends
  // after "lue".
  return `La carte vitale a été lue${onDay(this.getVitale()?.RightDate)}.`;
}

export function uiGetTimeStampFromReadedVitale(this: Patient, smallText = false): string {
  if (!this.VitaleRead) return "";
  const card = this.getVitale();
  // A card that the server hasn't stored yet has no stamp.
  const readDay = onDay(card?.TimeStamp ?? this.VitaleReadDate);
  // The small text leaves out the day of the rights even when it is unusual.
  return smallText ? `Lue${readDay}` : `Carte Vitale lue${readDay}${card ? rightsDayText(card) : ""}`;
}

/**
 * The computed name is used only when the support has no Amc. An Amc without a name gives an empty
 * text, not the computed name.
 */
const amcName = (support: AmcSupportBase): string =>
  (support.Amc ? support.Amc.Name : support.getComputedAmcName()) ?? "";

/**
 * Cover is described as of today. Without a support the heading is left out too, so callers get an
 * empty string.
 */
function describeAmc(source: string, support: AmcSupportBase | null | undefined, shortDescription: boolean): string {
  if (!support) return "";
  const coverage = support.getComplementaryBeneficiaryMessageInfos({ refDate: dateNow(), shortDescription });
  return `<strong>${source} :</strong><br/>${coverage}`;
}

/**
 * The leading space is part of the result: callers append it directly, and a missing date leaves
 * no stray space.
 */
const onDay = (date: Date | null | undefined): string =>
  Dates.isNullOrEmpty(date) ? "" : ` le ${Dates.getDefaultDateText(date)}`;

/** A card is read for today unless the user enters another day: only that one is worth saying. */
function rightsDayText({ RightDate, TimeStamp }: VitaleCard): string {
  // A date at or before the empty date means that none was set.
  if (RightDate == null || RightDate <= emptyDate()) return "";
  // Rights of 10 March on a card read on 4 March are mentioned on 12 March, but not on 10 March,
  // when they are those of today.
  const isUsual = equalsDatePart(RightDate, TimeStamp) || equalsDatePart(RightDate, dateNow());
  return isUsual ? "" : ` (droits au ${Dates.getDefaultDateText(RightDate)})`;
}
