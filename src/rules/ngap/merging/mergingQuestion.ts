/*
 * Builds the French warning box shown when two passages lie close together. The merged passage is
 * put in order first, then the text is joined from the fee comparison, the advice, an optional
 * note, the patient and the closing question, and the buttons depend on which passages the risk
 * offers. One risk object feeds every step, and its overInvoicingAmount, when above zero, switches
 * the wording from a recommendation to over-invoicing. The answer isn't handled here but goes to
 * onAnswer.
 */
import * as Dates from "../../../foundation/dates/Dates.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import type { IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import type { DialogResultCallback } from "../../../foundation/messages/clickHandlers.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { iconHtml } from "../../../foundation/messages/iconHtml.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { defaultHourFormat } from "../../../foundation/objects/Values.js";
import { twoDigits } from "../../../foundation/texts/padding.js";
import { counted } from "../../../foundation/texts/plural.js";
import { getPatientSummaryMessage } from "../../../records/invoices/InvoicingHelper.js";
import { engine } from "../../../shared.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { RiskedOverInvoicingSessionInfo as Risk } from "./RiskedOverInvoicingSessionInfo.js";

/** "Yes" regroups at the earlier time and "Ok" at the later one, "No" leaves the passages apart. */
export function buildMergingQuestion(risk: Risk, onAnswer: DialogResultCallback): MessageBoxInfo {
  // Reorders the merged passage in place, so it has to come before compareFees describes that
  // passage.
  risk.mergedSession.orderCareSessionItems();
  // An amount of 4.5 reads "4,50 €" here; zero or less gives the plain recommendation.
  const title =
    risk.overInvoicingAmount > 0
      ? `Risque de surfacturation pour ${risk.overInvoicingAmount.toFixed(2).replace(".", ",")} €`
      : "Regroupement d'actes recommandé";
  // Joined without a separator: each part after the first has to bring its own line breaks, and an
  // absent note leaves no gap.
  const message = [
    compareFees(risk),
    advise(risk),
    risk.mergedSession.isAnyAlreadyInvoicedItems() ? italicsNote : "",
    getPatientSummaryMessage(risk.currentSession.patient.getFriendlyFullName()),
    "\n\nQue désirez-vous faire lorsque cette situation survient ?",
  ].join("");
  return new MessageBoxInfo(message, title, buildButtons(risk), MessageBoxIcon.Warning, onAnswer);
}

const italicsNote =
  "\n\n<strong>Note</strong> : Les actes apparaissant en <i>italique</i> correspondent à des factures déjà établies et <strong>ne seront pas refacturés</strong>.";

const timeOf = ({ careSessionDateTime }: NgapCareSession) => formatDate(careSessionDateTime, defaultHourFormat);

const feesOf = (session: NgapCareSession) => session.getInvoiceItemsTotalAmountSum();

const describePassage = (session: NgapCareSession) =>
  `- le ${Dates.getFullLittleDateTimeText(session.careSessionDateTime)} : ${session.getCareSessionCotationDescription()}`;

/**
 * Sets the fees of the two separate passages against those of the merged one. The excess is taken
 * from the risk, not computed here, so it has to equal the subtraction printed beside it: 20.00 -
 * 15.50 = 4.50.
 */
function compareFees(risk: Risk): string {
  const { currentSession: current, nearNextSession: next, mergedSession: merged, overInvoicingAmount: amount } = risk;
  const total = (feesOf(current) + feesOf(next)).toFixed(2);
  const mergedTotal = feesOf(merged).toFixed(2);
  const lines = [
    `Il existe 1 rendez-vous proche de ${describeGap(risk)} du précédent${amount > 0 ? ", pouvant générer une surfacturation" : ""} :`,
    ...[current, next].map((session) => `${describePassage(session)} = ${feesOf(session).toFixed(2)} €`),
    `=> soit un total de <strong>${total} €</strong>.`,
    "",
    `<strong>Si vous aviez indiqué, par exemple ${timeOf(merged)} pour tous les actes, vous auriez uniquement :</strong>`,
    `${describePassage(merged)} = <strong>${mergedTotal} €</strong>`,
  ];
  if (amount > 0) {
    const excess = `<strong>=> soit une surfacturation de : ${total} - ${mergedTotal} = ${amount.toFixed(2)} €</strong>`;
    // The percentage is relative to the merged fees, the amount due: 4.50 over 15.50 gives +29 %.
    lines.push("", excess + describePercentage(amount, feesOf(merged)));
  }
  return lines.join("\n");
}

/** In cents, or an exact percentage could be rounded down to the one below. */
function describePercentage(excess: number, due: number): string {
  // For 0.29 over 1.00, 0.29 * 100 is 28.999999999999996, which floor would turn into 28; rounded
  // to 29 and 100 cents first, it gives 29.
  const percentage = Math.floor((100 * Math.round(excess * 100)) / Math.round(due * 100));
  // Merged fees of zero divide to Infinity or NaN, and the percentage is then left out.
  return Number.isFinite(percentage) ? `<strong> (+${percentage} %)</strong>` : "";
}

function advise(risk: Risk): string {
  const tooltip = engine.NgapRules.buildCareProtocolInfosTooltipHtml();
  return [
    `\n\nSi l'intervalle de ${describeGap(risk)}`,
    ` entre ces 2 passages n'est pas justifié par les <strong>prescriptions médicales (protocole de perfusion...${tooltip})</strong>,`,
    ` vous devez saisir les actes à la même heure, <strong>par exemple ${timeOf(risk.mergedSession)}</strong> au lieu de ${timeOf(risk.currentSession)} et ${timeOf(risk.nearNextSession)}.`,
    risk.overInvoicingAmount > 0
      ? "\nAinsi, vous évitez la surfacturation."
      : "\n\nDans le cas présent, <strong>même s'il n'y a pas surfacturation, il est recommandé de regrouper</strong> les actes pour éviter une surfacturation sur des rendez-vous proches à venir.",
  ].join("");
}

/** "45 minutes", "1h05", "2h". */
function describeGap({ durationMaxBetweenSessionInMinutes: gap }: Risk): string {
  if (gap < 60) return counted(gap, "minute");
  // 65 leaves 5, padded to "05"; 120 leaves 0, so the minutes are dropped.
  return `${Math.floor(gap / 60)}h${gap % 60 ? twoDigits(gap % 60) : ""}`;
}

function buildButtons(risk: Risk): IDialogResultTextButton[] {
  const { Yes, Ok, No, Cancel } = DialogResult;
  // Matched by identity below, so these must be the same objects as the risk's own sessions, not
  // copies.
  const offered = risk.getMessageBoxVisibleButtonSessions();
  // Gives a list of one button or none, so that spreading it drops a time that isn't offered.
  const regroupAt = (session: NgapCareSession, answer: DialogResult) =>
    offered.includes(session) ? [regroupButton(`Regrouper les actes à ${timeOf(session)}`, answer)] : [];
  const timed = [...regroupAt(risk.currentSession, Yes), ...regroupAt(risk.nearNextSession, Ok)];
  // With neither time offered, a single button without a time also answers Yes, so that answer
  // alone doesn't tell which label the user saw.
  return [
    ...(timed.length ? timed : [regroupButton("Regrouper les actes", Yes)]),
    {
      buttonText: "Continuer, je vérifierai avant d'enregistrer la facture",
      dialogResult: No,
      htmlImage: iconHtml("todo"),
    },
    { buttonText: "Arrêter", dialogResult: Cancel, htmlImage: iconHtml("close") },
  ];
}

const regroupButton = (buttonText: string, dialogResult: DialogResult): IDialogResultTextButton => ({
  buttonText,
  dialogResult,
  htmlImage: iconHtml("grouper"),
});
