/*
 * Writes the French texts for one agreement: the request with its acts and periods, and the help
 * shown while it isn't sent. Both are built from the asking and its prescription, without changing
 * either. Dates are turned into short texts first, an empty one standing for a missing date, and
 * the sentences adapt to that. Names and acts are escaped as they are inserted, and line breaks
 * are converted last, on the finished text.
 */
import { RiskType } from "../../../codes/amo/RiskType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { toHtmlBr } from "../../../foundation/texts/lines.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { globals } from "../../../shared.js";
import type { TreatmentCareAgreementAsking } from "./TreatmentCareAgreementAsking.js";

// A page shows these texts as markup, a phone in plain fields of its view.
const isMarkup = () => globals.KelmConfig.isInHtml;
/**
 * Escaping is tied to markup because a plain field would show the escape sequences literally.
 */
const plain = (text: string) => (isMarkup() ? escapeText(text) : text);
const strong = (text: string) => (isMarkup() ? `<strong>${escapeText(text)}</strong>` : text);

/** Which acts need the agreement, and when its request must have been sent. */
export function describeRequest(asking: TreatmentCareAgreementAsking): string {
  const { prescription, treatmentCares } = asking;
  const prescribed = Dates.getDefaultShortDateText(prescription.PrescriptionDate);
  const first = Dates.getDefaultShortDateText(asking.firstAllowanceDate);
  const last = Dates.getDefaultShortDateText(asking.lastAllowanceDate);
  const isRepeated = treatmentCares.length > 1 || (treatmentCares[0]?.Counting ?? 0) > 1;
  // Chooses the plural. A single act counted once is still plural if its end is unknown or differs
  // from its start: 05/03/24 to 05/03/24 is singular, 05/03/24 to 14/03/24 plural. Without a
  // start, a known end alone doesn't make it plural.
  const isMany = isRepeated || !last || (first !== "" && first !== last);

  const acts = strong(asking.getCotationName());
  const subject = isMany ? `Les actes ${acts} prescrits` : `L'acte ${acts} prescrit`;
  const verb = isMany ? "sont" : "est";
  const paragraphs = [`${subject}${origin(prescription, prescribed)} ${verb} soumis à une demande d'accord préalable.`];
  // Both sentences below name the start of care, so without one the text ends after its first
  // paragraph.
  if (first) {
    paragraphs.push(
      `${isMany ? "Ces actes sont exécutés" : "Cet acte est exécuté"} ${carePeriod(first, last)}.`,
      `La date d'envoi de la demande doit être ${sendingPeriod(prescribed, first)}.`,
    );
  }
  const text = paragraphs.join("\n\n");
  // The inserted values are escaped by now, so the breaks added here stay tags. Escaping any later
  // would show them as text.
  return isMarkup() ? text.replaceAll("\n", "<br/>") : text;
}

/**
 * Each part brings its own leading space, so a missing date, prescriber or patient leaves no gap.
 */
const origin = ({ Prescriber, Patient }: Prescription, prescribed: string): string =>
  (prescribed && ` le ${prescribed}`) +
  (Prescriber ? ` par ${plain(Prescriber.getFullName())}` : "") +
  (Patient ? ` pour ${plain(Patient.getFullName())}` : "");

/**
 * Expects a start that isn't empty, which describeRequest has checked.
 */
function carePeriod(first: string, last: string): string {
  if (!last) return `à partir du ${first}`;
  return first === last ? `le ${first}` : `du ${first} au ${last}`;
}

function sendingPeriod(prescribed: string, first: string): string {
  // Prescription and care on the same day leave one possible date, as in "au 05/03/24". A missing
  // prescription date can't equal the start, so it takes the wording below, without its "du".
  if (prescribed === first) return `au ${prescribed}`;
  return `située entre la date de prescription${prescribed && ` du ${prescribed}`} et celle de début des soins du ${first}`;
}

/** What comes next for a request that isn't sent yet. */
export function explainSending({ treatmentCareAgreement, prescription }: TreatmentCareAgreementAsking): string | null {
  const { agreementSent } = treatmentCareAgreement;
  if (agreementSent) return null;
  // Null or undefined means that the question is still open. Only an explicit false goes on to the
  // advice about printing.
  if (agreementSent == null) {
    return "Vous pouvez répondre ultérieurement à cette question en modifiant la prescription ou imprimer la demande d'accord depuis la liste des prescriptions.";
  }
  if (prescription.isPrescriptionCompleteForEPPrinting()) {
    return "L'impression de la demande d'accord sera proposée après l'enregistrement de la prescription.";
  }
  const text = [
    `Afin de pouvoir imprimer la demande ${strong("d'accord préalable")}, vous devez d'abord :`,
    ...neededForPrinting.filter(([isMissing]) => isMissing(prescription)).map(([, todo]) => ` - ${todo}`),
  ].join("\n");
  return isMarkup() ? toHtmlBr(text) : text;
}

/**
 * The list shows the rows that apply, in this order. It has to cover whatever makes
 * isPrescriptionCompleteForEPPrinting say no; otherwise the help would end at "vous devez d'abord
 * :" with nothing after it. The last two rows count only for their own risk type.
 */
const neededForPrinting: readonly [isMissing: (prescription: Prescription) => boolean, todo: string][] = [
  [(p) => Guid.isNullOrEmpty(p.PrescriberId), "renseigner le prescripteur"],
  [(p) => Dates.isNullOrEmpty(p.PrescriptionDate), "renseigner la date de prescription"],
  [
    (p) => p.RiskType === RiskType.Maternity && Dates.isNullOrEmpty(p.MaternityDate),
    "renseigner la date présumée de grossesse",
  ],
  [
    (p) => p.RiskType === RiskType.WorkAccident && Dates.isNullOrEmpty(p.TreatmentWorkAccident?.AccidentDate),
    "renseigner la date d'accident de travail ou de maladie professionnelle",
  ],
];
