/*
 * Composes the French texts that a prescription shows about the patient's complementary cover
 * (AMC). The exported functions run with the prescription as `this` and call one another through
 * it. Those about open rights judge them on the AMC reference date and go from the merged support
 * to the AMO's services, stopping at the first text found. The text for choosing a complementary
 * uses today's date instead, and combines the card, the patient's file, the keyed-in AMO support
 * and the rights service (ADRi). An empty string means that a source has nothing to say, and the
 * fallbacks depend on that.
 */
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import type { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { joinParagraphs, removeBlankLines } from "../../../foundation/texts/lines.js";
import { globals } from "../../../shared.js";
import { AmcSupportFromVitaleADRi } from "../../amc/support/AmcSupportFromVitaleADRi.js";
import { PrescriptionAmcSupport } from "../../amc/support/PrescriptionAmcSupport.js";
import type { VitaleAmcSupportBase } from "../../amc/support/VitaleAmcSupportBase.js";
import { BeneficiaryAmoServiceInfos } from "../../amo/BeneficiaryAmoServiceInfos.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import type { Prescription } from "./Prescription.js";

/**
 * Parts two paragraphs. `withoutRepeats` splits the file's text on it and drops each paragraph
 * that the card's text contains, so a source that parts its paragraphs otherwise is compared as
 * one block.
 */
const emptyLine = "\n\n";

/** Describes the chosen complementary while its rights are open. */
export function getComplementaryMessageInfos(this: Prescription): string {
  const refDate = this.getAmcRightsReferenceDate();
  const support = this.getAmcSupport();
  return support?.isRightsOpened(refDate) ? support.getComplementaryBeneficiaryMessageInfos({ refDate }) : "";
}

/** For the third-paying step: the open rights of the complementary, or else of a service of the AMO. */
export function getMessageInfosAboutRightsOpenedComplementary(this: Prescription, withADRiNotes = false): string {
  const refDate = this.getAmcRightsReferenceDate();
  const { message, fromADRi } = describeOpenRights(this, refDate);
  // Notes need a stored prescription and data from the rights service that have become obsolete.
  // Where the message has another origin, `fromADRi` is empty and the condition fails.
  const isNoted = withADRiNotes && !this.isNew() && fromADRi?.isADRiQueryDatasObsolete();
  const notes = isNoted ? fromADRi?.addPrescriptionEditingWithADRiQueryDatasNotesHtml() : "";
  // The Vitale service is read only when `describeOpenRights` gave an empty message.
  return (message || describeVitaleService(this, refDate)) + notes;
}

export function isAnyMessageInfosAboutRightsOpenedComplementary(this: Prescription): boolean {
  // Asks without the notes, so that the answer depends on the rights alone.
  return this.getMessageInfosAboutRightsOpenedComplementary() !== "";
}

/** For the step that chooses the complementary: what each source holds today. */
export function getComplementaryBeneficiaryMessageInfos(this: Prescription, mode: InvoiceStepMode): string {
  const refDate = dateNow();
  // Outside the secure types the card stays null, which also leaves its mere service out of the
  // absence text.
  const card = this.isVitaleSecureType() ? this.getVitaleAmcSupport(mode) : null;
  const cardText = card?.isComplementary() ? card.getComplementaryBeneficiaryMessageInfos({ refDate }) : "";
  const fileText = this.getPatientAmcSupport()?.getComplementaryBeneficiaryMessageInfos({ refDate }) ?? "";
  // One text is enough to skip the absence. With an empty card text nothing counts as a repeat,
  // and the file's paragraphs all stay; an empty file text is itself filtered out, because every
  // string includes the empty one.
  if (cardText || fileText) return withADRiText(this, withoutRepeats(cardText, fileText), refDate);

  const absence = describeAbsence(this, card);
  if (!this.AmoSupport) return absence;
  // A temporary support, used only to word what the AMO support says; the prescription's own
  // `AmcSupport` isn't touched.
  const keyedIn = new PrescriptionAmcSupport();
  keyedIn.setAmoSupport(this.AmoSupport);
  const keyedInText = keyedIn.getComplementaryBeneficiaryMessageInfos({ refDate });
  if (!keyedInText) return withADRiText(this, absence, refDate);
  // The absence loses its inner blank lines, so that it reads as one block before the keyed-in
  // text.
  return removeBlankLines(absence) + emptyLine + withADRiText(this, keyedInText, refDate);
}

/** The message, and the support that it speaks of where that came from the rights service. */
function describeOpenRights(
  prescription: Prescription,
  refDate: Date,
): { message: string; fromADRi?: AmcSupportFromVitaleADRi | AmoSupport | null } {
  // The merged support comes first, and its open rights end the search even if a service of the
  // AMO is open too.
  const support = prescription.getMergedAmcSupport();
  if (support?.isRightsOpened(refDate)) {
    const message = support.getComplementaryBeneficiaryMessageInfos({ refDate });
    return { message, fromADRi: support instanceof AmcSupportFromVitaleADRi ? support : null };
  }
  const service = prescription.getKeyedInAmoServiceInfos();
  if (!service?.isAnythingElseInBeneficiaryAmoService() || !service.isRightsOpened(refDate)) return { message: "" };
  // The service is described from the keyed-in data, so the document type of the AMO support tells
  // whether the rights service supplied them.
  const isFromADRi = prescription.AmoSupport?.AmoRightsDocumentType === AmoRightsDocumentType.VitaleADRi;
  return { message: service.getMessageInfos(), fromADRi: isFromADRi ? prescription.AmoSupport : null };
}

function describeVitaleService(prescription: Prescription, refDate: Date): string {
  const service = prescription.isVitaleDatasUsable() ? prescription.getVitaleBeneficiaryAmoServiceInfos() : null;
  return service?.isRightsOpened(refDate) ? service.getMessageInfos() : "";
}

/** A service of the AMO that is no complementary. */
const describeMereService = (support: VitaleAmcSupportBase | null): string =>
  support && !support.isComplementary() && support.isBeneficiaryAmoServiceInVitale()
    ? new BeneficiaryAmoServiceInfos(support).getMessageInfos()
    : "";

function describeAbsence(prescription: Prescription, card: VitaleAmcSupportBase | null): string {
  if (!prescription.isVitaleSecureType()) return "Il n'existe pas de complémentaire en fiche Patient.";
  return joinParagraphs(
    "Il n'existe pas de complémentaire en carte Vitale ni en fiche Patient.",
    describeMereService(card),
  );
}

/** The card and the patient's file often say the same. */
const withoutRepeats = (cardText: string, fileText: string): string =>
  joinParagraphs(cardText, ...fileText.split(emptyLine).filter((paragraph) => !cardText.includes(paragraph)));

/** The only empty line is the one that parts the rights service's text from the others. */
function withADRiText(prescription: Prescription, text: string, refDate: Date): string {
  const support = prescription.ADRiAmcSupport;
  // Returns the text as it came, blank lines included; they are removed only when the rights
  // service adds something.
  if (!globals.KelmConfig.isADRiFeatureActivated || !support) return text;
  const rights = support.isComplementary()
    ? support.getComplementaryBeneficiaryMessageInfos({ refDate, noSeparateEmptyLine: text !== "" })
    : describeMereService(support);
  // A new prescription gets no editing notes, so a support without rights to describe then leaves
  // the text unchanged.
  const adriText = rights + (prescription.isNew() ? "" : support.addPrescriptionEditingWithADRiQueryDatasNotesHtml());
  return adriText ? joinParagraphs(removeBlankLines(text), adriText) : text;
}
