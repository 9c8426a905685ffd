/*
 * Builds the HTML text on the patient's coverage that the AMO screen shows, from the model passed
 * as this. Loading waits for the rate tables and then for the context's default supports, and only
 * then notifies the screen. The text starts from a base support, the card's or the file's, and
 * adds what the rights service answered if that differs, a message on closed card rights, and
 * notes. Helpers with nothing to say return an empty string or list, so the parts can simply be
 * joined.
 */
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import type { AmoRightsReferenceDateInfo } from "../../../codes/amo/AmoRightsReferenceDateType.js";
import { firstCharDown } from "../../../foundation/texts/casing.js";
import { toHtmlBr } from "../../../foundation/texts/lines.js";
import { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import type { RightsPeriod } from "../../../records/amc/rights/RightsPeriod.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import * as AdrHelper from "../../../services/adri/AdrHelper.js";
import { globals } from "../../../shared.js";
import type { SelectAmoDatasToEditJPCModel } from "./SelectAmoDatasToEditJPCModel.js";
import { isFromADRi } from "./supportSources.js";

// The text that tells what the card, the patient's file and the rights service (ADRi) each know.

type Model = SelectAmoDatasToEditJPCModel;

/**
 * Completes a sentence that opens with the source's name, hence the small first letter and no full
 * stop, which sentence() adds.
 */
const noInformation =
  "il n'existe pas d'informations relatives à la caisse de sécu ou à la couverture de prise en charge";

/** A screen that is shown before the data have come hears of them. */
export function _loadCoverageInfos(this: Model): void {
  AmoRateGettingContext.waitOnSingletonLoading((isLoaded, tables) => {
    // When the tables fail to load, the model keeps its former rate context and the screen isn't
    // notified.
    if (!isLoaded) return;
    this._amoRateContext = tables;
    // The tables are stored first because describe() reads them. The notifications wait for the
    // default supports, which the text and its visibility both look up. They name the functions as
    // strings, so a renamed function needs its string changed too.
    this.context.initPrescriptionDefaultAmoSupports(() => {
      this.notifyChange("uiGetAmoCoverageInfosHtml()");
      this.notifyChange("uiIsAmoCoverageInfosVisible()");
    });
  });
}

export function uiIsAmoCoverageInfosVisible(this: Model): boolean {
  if (!globals.KelmConfig.isADRiFeatureActivated) return false;
  return this.prescription.isVitaleSecureType() || adriSupportOf(this) !== null;
}

/**
 * Null means that the text isn't to be shown at all, while an empty string means that there is no
 * base support to describe.
 */
export function uiGetAmoCoverageInfosHtml(this: Model): string | null {
  if (!this.uiIsAmoCoverageInfosVisible()) return null;
  const { prescription, context } = this;
  // A secure type that uses the card isn't enough: until the card has been read, the patient's
  // file serves as the base.
  const isCardRead = prescription.isVitaleSecureType() && prescription.Patient?.isVitaleRead();
  const base = isCardRead ? context.getPrescriptionDefaultAmoSupportFromVitaleCard() : prescription.Patient?.AmoSupport;
  if (!base) return "";
  const reference = prescription.getAmoRightsReferenceDateInfo();
  // A support documented by the card is still announced as the file's when the prescription's
  // secure type doesn't use the card.
  const isInCard = base.AmoRightsDocumentType === AmoRightsDocumentType.VitaleCard && prescription.isVitaleSecureType();
  const place = isInCard ? "En carte Vitale" : "En fiche Patient";
  return toHtmlBr(
    sentence(isFromADRi(base) ? forService() : place, describe(this, base)) +
      compareWithService(this, base) +
      (isInCard ? describeClosedCardRights(prescription, reference) : "") +
      AdrHelper.addPrescriptionEditingWithADRiQueryDatasNotesHtml([
        ...noteStoredAnswer(prescription),
        ...noteRightsPeriod(prescription, reference),
      ]),
  );
}

function adriSupportOf({ context, prescription }: Model): AmoSupport | null {
  const own = prescription.AmoSupport;
  // The context's default support from the service comes first. The prescription's own counts only
  // if it came from the service, as with one entered earlier.
  return context.getPrescriptionDefaultAmoSupportFromADRi() ?? (isFromADRi(own) ? own : null);
}

const forService = () => `Pour ${globals.KelmConfig.adriServiceNameWithArticle}`;

/**
 * Descriptions may or may not end with a full stop, so one is added only where it is missing.
 */
const sentence = (source: string, text: string) =>
  `<strong>${source}</strong>, ${text}${text.endsWith(".") ? "" : "."}`;

function describe({ _amoRateContext }: Model, support: AmoSupport): string {
  if (!support.isAmoSupportDescription()) return noInformation;
  const description = support.getAmoSupportDescription(_amoRateContext);
  return `le patient est ${firstCharDown(description)}`;
}

function compareWithService(model: Model, base: AmoSupport): string {
  const answer = adriSupportOf(model);
  if (!answer || isFromADRi(base)) return "";
  // An answer without a description never counts as the same. It goes to describe() instead, which
  // says that there is no information.
  const isSame = answer.isAmoSupportDescription() && answer.isSameAmoSupportDescription(base);
  return `<br/><br/>${sentence(forService(), isSame ? "les informations sont les mêmes" : describe(model, answer))}`;
}

function describeClosedCardRights(prescription: Prescription, reference: AmoRightsReferenceDateInfo): string {
  const beneficiary = prescription.getPatientVitale()?.VitaleBeneficiary;
  // Silent without a card beneficiary, or when the rights are open on the reference date.
  if (!beneficiary || beneficiary.isAmoRightsOpened(reference.refDate)) return "";
  return `\n\n${beneficiary.getObsoleteVitaleAmoRightsMessageHtml(reference)}`;
}

function noteStoredAnswer(prescription: Prescription): string[] {
  // A new prescription has no stored answer to tell about. For a stored one, an ignored answer
  // replaces the lines on the answer itself.
  if (prescription.isNew()) return [];
  const { adriServiceNamePreposition, adriServiceName } = globals.KelmConfig;
  if (prescription.IgnoreADRiDatas) {
    return [
      `Les droits ${adriServiceNamePreposition} <strong>${adriServiceName}</strong> ont été <strong>ignorés</strong>.`,
    ];
  }
  const own = prescription.AmoSupport;
  return isFromADRi(own) ? own.getPrescriptionEditingWithADRiQueryDatasHtmlNoteLines() : [];
}

function noteRightsPeriod(prescription: Prescription, { refDate, refDateName }: AmoRightsReferenceDateInfo): string[] {
  const period = answeredPeriod(prescription, refDate);
  // With a period from 01/01/2020 to 31/12/2020, a reference date of 15/03/2021 gives both notes
  // and one of 15/06/2020 gives none.
  if (!period || period.isInPeriod(refDate)) return [];
  const { adriServiceNameArticle, adriServiceName } = globals.KelmConfig;
  return [
    `La <strong>période de droits</strong> retournée par ${adriServiceNameArticle} <strong>${adriServiceName}</strong> est <strong>${period.toText()}</strong>.`,
    `Le <strong>tiers-payant AMO</strong> est possible avec les droits de ce service <strong>uniquement si</strong> la <strong>${refDateName}</strong> se situe <strong>dans cette période</strong>.`,
  ];
}

function answeredPeriod(prescription: Prescription, refDate: Date): RightsPeriod | null {
  const own = prescription.AmoSupport;
  // A stored prescription relies on the period kept with its own support, not on a later answer
  // held by the patient.
  if (!prescription.isNew()) return isFromADRi(own) ? own.getADRiRightsPeriod(prescription.AmcSupport) : null;
  const beneficiary = prescription.Patient?.getADRiQueryResult()?.Vitale?.VitaleBeneficiary;
  // For a new prescription, a period is returned only if the rights are closed on the reference
  // date, and then it is the nearest one.
  return beneficiary && !beneficiary.isAmoRightsOpened(refDate) ? beneficiary.getNearestAmoRightsPeriod(refDate) : null;
}
