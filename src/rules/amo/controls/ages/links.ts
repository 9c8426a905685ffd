/*
 * Holds the links between quotations and the age limits of BSA, with the French HTML messages that
 * explain a refusal. The builders run only when a refusal's message is asked for, and receive the
 * values filled into its copy of the link. AIS 3 is refused to patients whose age suits BSA, and
 * both DI quotations to those whose age does not.
 */
import { AllowanceCode } from "../../../../codes/acts/AllowanceCode.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import { globals } from "../../../../shared.js";
import { LinkForControlActe } from "./LinkForControlActe.js";

const { AIS, DI, BSA } = AllowanceCode;

/**
 * Taken from the class field, so the builders below follow its signature without repeating the
 * parameter types.
 */
type MessageBuilder = LinkForControlActe["funcMessage"];

const tooOldForAis: MessageBuilder = (patient, ageLimit, dateLimit, isBlocked, _months, age) => {
  const date = Dates.getDefaultDateText(dateLimit);
  // The 3 months are fixed in this text; the link's own delay is passed in but not used. A blocked
  // refusal omits the paragraph, since it offers a way to continue.
  const tolerance = `<br/><br/>Cependant, il est possible de continuer à facturer des <b>AIS 3</b> d'une DSI si ces soins ont démarré avant le <b>${date}</b> pour 3 mois maximum.`;
  return (
    `D'après l'avenant 6 de la convention nationale infirmière, il n'est plus possible de facturer des actes AIS 3 pour les patients ayant <b>${ageLimit}</b>.<br/> En l’occurrence <b>${escapeText(patient?.getFriendlyFullName())}</b> a <b>${age}</b> ans au <b>${date}</b>` +
    `<br/><br/>Dans ce cadre, il faut établir un BSI (Bilan de Soins Infirmiers) sur ${globals.KelmConfig.healthInsuranceSiteName} pour facturer un BSA, BSB, BSC.` +
    `<br/>Rapprochez-vous de votre CPAM pour les modalités.${isBlocked ? "" : tolerance}`
  );
};

/**
 * The quotation is bound when the table is built, the rest when the message is. Unused parameters
 * stay because arguments are passed by position.
 */
const tooYoungFor =
  (quotation: string): MessageBuilder =>
  (patient, ageLimit, dateLimit, _isBlocked, _months, age) =>
    `L'élaboration du BSI de cotation ${quotation} ne peut être facturée que pour les patients <strong>ayant ${ageLimit}</strong>.<br/>En l’occurrence, <b>${escapeText(patient?.getFriendlyFullName())}</b> a <b>${age}</b> ans à la date du <b>${Dates.getDefaultDateText(dateLimit)}</b>.`;

/** Amendment 6 of the nurses' convention: from an age on, the packages replace AIS 3, and an assessment precedes them. */
export const linksForControlActePerPatientAge: readonly LinkForControlActe[] = [
  new LinkForControlActe(AIS, 3, BSA, true, -1, tooOldForAis, () => "Patient trop âgé"),
  new LinkForControlActe(DI, 1.2, BSA, false, -1, tooYoungFor("DI 1,2 (BSI2 ou BSI3)"), () => "Patient trop jeune"),
  new LinkForControlActe(DI, 2.5, BSA, false, -1, tooYoungFor("DI 2,5 (BSI1)"), () => "Patient trop jeune"),
];
