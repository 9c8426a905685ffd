/*
 * Stops the invoicing when a day has care that took place but no act with an automatic ratio among
 * it, and tells the user how to correct it. The acts are grouped by day, the unpaid days are kept
 * in date order, and the earliest supplies the code and date of the message. The correction is
 * then chosen from all the unpaid days: appointments not done, an absent patient, or no automatic
 * act at all.
 */
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { buildMessageQuestionCircleToolTipHtml } from "../../../foundation/messages/MessageBox.js";
import type { InvoicingPrescriptionActsData as Act } from "../../../invoicing/referenceData/InvoicingPrescriptionActsData.js";
import type { NgapRules } from "../NgapRules.js";
import { bsxLinesByPatient } from "./bsxLines.js";
import { stopInvoicing } from "./stopInvoicing.js";

/**
 * A day of care needs a BSx that is "Automatique", or nothing pays for it. It must come before the removal, which
 * takes the lines of such a day away. The certification centre's scenarios may have a BSx "Entier".
 */
export function checkDailyBsxActsRatios(this: NgapRules, actsData: readonly Act[] | null | undefined): void {
  // The patient supplies the name in the message, and without one who has BSx lines the check is
  // skipped. The acts that are judged come from actsData instead.
  const [patient] = bsxLinesByPatient(this.getInvoices());
  if (!patient || !actsData || isCndaMode()) return;
  // The day is the unit of the rule: acts at 08:00 and 18:00 on one date are judged together, and
  // one automatic act among those given is enough for both.
  const days = groupBy(actsData, ({ RdvDate }) => datePart(RdvDate));
  // Sorting by day makes unpaidDays[0] the earliest one, whatever the order of actsData.
  const unpaidDays = orderBy(days, ({ key }) => key)
    .map(({ items }) => items)
    .filter(isUnpaid);
  // With no unpaid day both lookups give undefined, and the check ends without a message.
  const act = unpaidDays[0]?.[0];
  if (!act) return;

  const code = act.AllowanceCode;
  const message = [
    `Il faut <strong>qu’au moins un acte ${code}</strong> par jour et par patient soit en règle de facturation "<strong>Automatique</strong>".`,
    `Or tous les actes <strong>${code}</strong> du <strong>${Dates.getDefaultDateText(act.RdvDate)}</strong> pour <strong>${patient.patientName}</strong> sont en "<strong>Ne pas facturer</strong>".`,
    explainCorrection(code, unpaidDays),
  ].join("<br /><br />");
  stopInvoicing(null, { title: code, message });
}

/** A day without any care that took place isn't invoiced at all. */
function isUnpaid(acts: readonly Act[]): boolean {
  // Absences and missed appointments are set aside first, so an automatic act on such a visit
  // can't pay for the day. With an automatic act marked absent and a second act given without the
  // automatic ratio, only the second remains and the day is unpaid. If both are absent nothing
  // remains, and the day is passed over.
  const given = acts.filter((act) => !act.IsPatientAbsent && !act.IsRdvUnaccomplished);
  return given.length > 0 && !given.some((act) => act.IsAutomaticRatio);
}

/** What the sentences of the correction agree with. */
interface Wording {
  code: string;
  /** "la prescription" or "les prescriptions". */
  prescriptions: string;
  /** The ending of a word that agrees with them. */
  s: string;
}

function explainCorrection(code: string, unpaidDays: readonly Act[][]): string {
  // Prescriptions are counted over all the unpaid days, not just the one that the message names.
  const isPlural = distinct(unpaidDays.flat(), (act) => act.PrescriptionId).length > 1;
  const wording = { code, prescriptions: isPlural ? "les prescriptions" : "la prescription", s: isPlural ? "s" : "" };
  // Counts days, not acts: two automatic acts missed on one day count once. In an unpaid day no
  // given act is automatic, so an automatic act found there must carry at least one of the two
  // flags. When both counts are zero, these days have no automatic act at all.
  const countDays = (cause: "IsRdvUnaccomplished" | "IsPatientAbsent") =>
    unpaidDays.filter((acts) => acts.some((act) => act.IsAutomaticRatio && act[cause])).length;

  // A missed appointment takes precedence over an absence: with one day of each, notDone is 1 and
  // the singular text about the appointment is used.
  const notDone = countDays("IsRdvUnaccomplished");
  if (notDone) return explainNotDone(wording, notDone > 1);
  const absent = countDays("IsPatientAbsent");
  return absent ? explainAbsence(wording, absent > 1) : explainNoAutomaticAct(wording);
}

const explainNoAutomaticAct = ({ code, prescriptions }: Wording): string =>
  withTips(`Corrigez ${prescriptions} pour poursuivre la facturation.`, [
    `- Soit modifier ${prescriptions} pour avoir au moins un ${code} en mode de facturation « Automatique »<br />`,
    ...commonTips(prescriptions),
  ]);

/**
 * Two separate counts shape the text: the number of days chooses between "Un acte" and "Des
 * actes", and the number of prescriptions sets the forms held in Wording.
 */
function explainNotDone({ code, prescriptions, s }: Wording, isSeveralDays: boolean): string {
  const marked = isSeveralDays
    ? 'ceux-ci sont marqués comme "<strong>Non réalisés</strong>"'
    : 'celui-ci est marqué comme "<strong>Non réalisé</strong>"';
  const advice = withTips(`Corrigez ${prescriptions} ou le${s} rendez-vous pour poursuivre la facturation.`, [
    `- Soit modifier ${prescriptions} pour que le ${code} en mode de facturation « Automatique » corresponde à un rendez-vous où le rendez-vous est marqué comme réalisé<br />`,
    ...commonTips(prescriptions),
    "- Soit marquer tous les rendez-vous bloquants comme non réalisés<br />",
    "- Soit marquer le rendez-vous en facturation « Automatique » comme réalisé<br />",
  ]);
  return `${automaticActs(code, isSeveralDays)} mais ${marked}.<br/><br/>${advice}`;
}

function explainAbsence({ code, prescriptions }: Wording, isSeveralDays: boolean): string {
  const advice = withTips(`Corrigez ${prescriptions} pour poursuivre la facturation.`, [
    `- Soit modifier ${prescriptions} pour que le ${code} en mode de facturation « Automatique » corresponde à un rendez-vous où le patient est présent<br />`,
    ...commonTips(prescriptions),
    "- Soit définir une absence sur le patient pour les rendez-vous bloquants<br />",
    "- Soit supprimer l’absence",
  ]);
  return `${automaticActs(code, isSeveralDays)} mais ${isSeveralDays ? "ne sont" : "n'est"} pas pris en compte car le patient est <strong>absent</strong>.<br/><br/>${advice}`;
}

const automaticActs = (code: string, isPlural: boolean): string =>
  `${isPlural ? "Des actes" : "Un acte"} <strong>${code}</strong> ${isPlural ? "sont" : "est"} en règle de facturation "<strong>Automatique</strong>"`;

/**
 * Two of the three explanations add further tips after these, so the last entry here ends with a
 * line break too.
 */
const commonTips = (prescriptions: string): string[] => [
  "- Soit :<br />",
  `&emsp;- Facturer ${prescriptions} jusqu'à la date concernée.<br />`,
  `&emsp;- Modifier ${prescriptions} puis la facturer pour le jour concerné<br />`,
  `&emsp;- Modifier ${prescriptions} à nouveau pour la remettre dans l'état initial<br />`,
];

const tipsHeading =
  "<div style='text-align: center;'><strong>Comment corriger ?</strong></div><br /><div style='text-align: left;'>Plusieurs solutions sont possibles :<div><br />";

/**
 * The tips are joined without a separator, so each one that is followed by another must bring its
 * own line break.
 */
const withTips = (sentence: string, tips: readonly string[]): string =>
  `${sentence} ${buildMessageQuestionCircleToolTipHtml(tipsHeading + tips.join(""))}`;
