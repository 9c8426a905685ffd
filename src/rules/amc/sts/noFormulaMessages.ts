/*
 * Builds the message boxes that say why the STS gave no formula: one for an empty answer, one for
 * a refusal with its reason. Both end with advice that depends on the invoice's complementary
 * cover, and the advice is an empty string where there is nothing useful to say. The texts carry
 * markup, so whatever is inserted becomes part of it.
 */
import { StsErrorCode } from "../../../codes/amcPhase/StsErrorCode.js";
import { SpecialityCodeHelper } from "../../../codes/people/professionals/SpecialityCodeHelper.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { globals } from "../../../shared.js";
import type { StsDiagnosisInfos } from "./StsDiagnosisInfos.js";

/**
 * The leading line breaks let a note be appended straight to a sentence, and leave no gap when
 * there is no note.
 */
const note = "\n\n<u>Note</u> :";

export const noFormulaBox = (invoice: Invoice): MessageBoxInfo =>
  new MessageBoxInfo(
    `Le Service de Tarifications Spécifiques (STS) n'a retourné aucune formule de calcul applicable.${patientFileNote(invoice)}`,
    "Aucune formule de calcul STS",
  );

/** Whoever chooses from the patient's file is there already, and isn't sent to it. */
export function refusedFormulasBox(infos: StsDiagnosisInfos, isFromPatientFile: boolean): MessageBoxInfo {
  // In the patient's file only the missing third paying is explained; everywhere else the user is
  // told to look into that file.
  const advice = isFromPatientFile ? noThirdPayingNote(infos) : patientFileNote(infos.invoice);
  return new MessageBoxInfo(
    `Le Service de Tarifications Spécifiques (STS) ne retourne aucune formule de calcul applicable pour la raison indiquée ci-dessous.\n\n${infos.getMessageInfosText()}${advice}`,
    "Absence de formule de calcul STS",
  );
}

function patientFileNote(invoice: Invoice): string {
  const support = invoice.getMergedAmcSupport();
  // No advice without a complementary support, nor with one that comes from ADRi.
  if (!support || support.isVitaleADRiAmcSupport()) return "";
  const source = support.isVitaleCardAmcSupport() ? " de <strong>la carte Vitale</strong>" : "";
  return `${note}\nVérifiez la présence d'une <strong>formule de calcul en fiche Patient</strong> en modifiant les données de la complémentaire${source}.`;
}

function noThirdPayingNote(infos: StsDiagnosisInfos): string {
  // The first error code alone decides; any other reason adds nothing to the message.
  if (infos.getLevelFirstStsErrorCode() !== StsErrorCode.NoAmcThirdPaying) return "";
  const speciality = `la spécialité <strong>${SpecialityCodeHelper.toTextWithCode(globals.KelmConfig.specialityCode)}</strong>`;
  // An invoice without a buffer simply gets no sentence about the card.
  const aboutCard = infos.invoice.stsBuffer?.isGroup111()
    ? `\nApparement, la carte Vitale contient des formules de calcul pour la complémentaire <strong>mais pas</strong> pour ${speciality}.`
    : "";
  // The heading and the remark about the card share one entry, since the remark brings its own
  // line break. The empty entry makes a blank line before the final advice.
  return [
    note + aboutCard,
    "Cela signifie peut-être :",
    `- que <strong>le contrat du patient</strong> auprès de cette complémentaire <strong>ne prévoit pas</strong> le remboursement des actes de ${speciality}.`,
    "- ou que la complémentaire <strong>a mal transmis</strong> les informations du patient à l'organisme gérant les données présentes en carte Vitale.",
    "",
    "Invitez le patient à <strong>mettre à jour sa carte Vitale</strong> dans une borne puis relisez-la.",
  ].join("\n");
}
