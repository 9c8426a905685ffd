import { eADRiFeatureLevel } from "../../codes/cards/eADRiFeatureLevel.js";
import { eLogicielTypeHelper } from "../../codes/products/eLogicielType.js";
import type { SecureType } from "../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../codes/secureTypes/SecureTypeHelper.js";
import { addDays, datePart } from "../../foundation/dates/arithmetic.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { dateNow } from "../../foundation/objects/Values.js";
import { plural } from "../../foundation/texts/plural.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import { globals } from "../../shared.js";

type QueryDate = Date | null | undefined;

/** What ADRi answers holds on the day of the request only. */
const adriQueryDatasValidityDurationInDays = 1;

/** The host may not have passed the invoicing settings yet. */
export const getADRiFeatureLevel = (): eADRiFeatureLevel =>
  globals.KelmConfig.invoicingParams?.ADRiFeatureLevel ?? eADRiFeatureLevel.Deactivated;

/** Where the card is only read at the patient's home, the rights must be known from ADRi beforehand. */
export const isAdriCallMandatory = (
  secureType: SecureType | null | undefined,
  patient: Patient | null | undefined,
): boolean =>
  SecureTypeHelper.isSecureInvoicingWithoutVitaleCardDatasAuthorized(secureType) && !patient?.isVitaleRead();

/** Tells the user why the prescription can't go on in its secure type. */
export function warnADRiCallIsMandatory(
  secureType: SecureType | null | undefined,
  callback: (success: false) => void,
): void {
  const { adriServiceNameWithPreposition, adriServiceNameWithArticle, isADRiFeatureActivated, logicielType } =
    globals.KelmConfig;
  const reason = `Un appel ${adriServiceNameWithPreposition} est <strong>obligatoire</strong> car le mode de sécurisation choisi dans la prescription est <strong>${SecureTypeHelper.toLongText(secureType)}</strong> et que <strong>la carte Vitale n'a pas été lue</strong>.`;
  const change = "Changez le mode de sécurisation de la prescription en <strong>SV dégradé</strong>";
  const advice = isADRiFeatureActivated
    ? `${change} si vous souhaitez poursuivre sans <strong>${adriServiceNameWithArticle}</strong>.`
    : `Or, le service est momentanément désactivé dans ${eLogicielTypeHelper.toText(logicielType)}. ${change}.`;
  showAndCallback(
    `${reason}<br/><br/>${advice}`,
    `Appel ${adriServiceNameWithPreposition} obligatoire`,
    MessageBoxButtons.Ok,
    MessageBoxIcon.None,
    () => callback(false),
  );
}

/** The first day on which the answer to a request no longer holds. */
export const getDatasObsoleteDate = (adriQueryDate: QueryDate): Date | null =>
  adriQueryDate ? addDays(datePart(adriQueryDate), adriQueryDatasValidityDurationInDays) : null;

export function isDatasObsolete(adriQueryDate: QueryDate): boolean {
  const obsoleteDate = getDatasObsoleteDate(adriQueryDate);
  return !obsoleteDate || obsoleteDate <= dateNow();
}

/** Unlike the note, it shows the date of the request itself. */
export const getDatasObsoleteShortTextHtml = (adriQueryDate: QueryDate): string =>
  `Données ${globals.KelmConfig.adriServiceNameWithPreposition} <strong>périmées depuis le ${Dates.getDefaultShortDateText(adriQueryDate)}</strong>`;

export function getPrescriptionEditingWithADRiQueryDatasHtmlNoteLines(adriQueryDate: QueryDate): string[] {
  if (!adriQueryDate) return [];
  const { adriServiceNameWithPreposition, adriServiceNameWithArticle } = globals.KelmConfig;
  return [
    isDatasObsolete(adriQueryDate)
      ? `Les <strong>informations</strong> ${adriServiceNameWithPreposition} étant <strong>périmées depuis le ${Dates.getDefaultShortDateText(getDatasObsoleteDate(adriQueryDate))}</strong>, il est nécessaire de <strong>re-vérifier les droits</strong> du patient avec ce service.`
      : `Cette prescription a été saisie après avoir vérifié les droits du patient le ${Dates.getDefaultShortDateText(adriQueryDate)} avec ${adriServiceNameWithArticle}.`,
  ];
}

/** The notes to append to a message: the given lines, or those on the age of a request. */
export function addPrescriptionEditingWithADRiQueryDatasNotesHtml(source: readonly string[] | QueryDate): string {
  const lines =
    source == null || source instanceof Date ? getPrescriptionEditingWithADRiQueryDatasHtmlNoteLines(source) : source;
  return lines.length ? `\n\n<u>Note${plural(lines.length)}</u> :\n${lines.join("\n")}` : "";
}
