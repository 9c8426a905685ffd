/*
 * Composes the French messages shown when the fund of a work accident stands in the way of an
 * invoice. The exported texts join fixed sentences with shared pieces: a description of the fund,
 * and a closing note that suggests what the user may have forgotten or mistyped. The results mix
 * HTML tags with line feeds, so fund names, fund and regime codes and the accident number go
 * through escapeText before they are inserted. Nothing here decides a rule; the callers choose the
 * text and pass the facts that vary its wording.
 */
import { RegimeCodeHelper } from "../../../../codes/amo/RegimeCode.js";
import { isElectronicInvoicing } from "../../../../codes/secureTypes/secureTypeRequirements.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import { firstCharDown, toProperCase } from "../../../../foundation/texts/casing.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import type { Amo } from "../../../../records/amo/Amo.js";
import { getFormattedAmoCode } from "../../../../records/amo/AmoHelper.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";

const paperAccepted =
  "\nMais, la caisse <strong>accepte</strong> une <strong>feuille de soins Papier</strong> pour ce risque.";

export const shipOwnerPays =
  "Comme l'armateur prend en charge l'accident du travail, vous ne pouvez <strong>pas télétransmettre</strong> la facture à la sécurité sociale." +
  "\n<strong>Vous devez adresser une facture Papier à cet armateur qui doit vous la régler</strong>.";

/** With the patient's own fund, no fund was entered for the accident. */
export function riskNotCovered(regime: string, ownFund: Amo | null): string {
  // The presence of the own fund switches the whole message: which fund is blamed, whether the
  // note about a forgotten accident fund appears, and how the advice is worded.
  const which = ownFund
    ? "<strong>d'affiliation du patient</strong>"
    : "gérant l'AT <strong>indiquée dans l'onglet AT de la prescription</strong>";
  // A fund without a name is described by its regime code alone. The same happens when only the
  // accident's regime is known, since ownFund is then null.
  return [
    `Le régime de la caisse <strong>${which}</strong> ne couvre pas le risque <strong>Accident du Travail (AT)</strong>.`,
    ownFund?.Name
      ? `\nCette caisse est ${describeFund(ownFund)}.`
      : `\nCe régime a le code <strong>${escapeText(regime)} (${regimeLabel(regime)})</strong>.`,
    ownFund
      ? `${missingFundNote(ownFund)}\n\nEn l'absence de cette information, <strong>vous devez établir une facture en risque Maladie</strong>.`
      : "\n\nVous pouvez <strong>uniquement établir</strong> une facture en <strong>risque Maladie</strong>.",
  ].join("");
}

export const sendingUnknown = (fund: Amo): string =>
  "Le régime de la caisse gérant l'AT n'est pas défini dans la table 11.2 pour vérifier l'autorisation de la télétransmission d'une facture pour le risque <strong>Accident du Travail</strong>." +
  `\n\nLe code de ce régime est <strong>${escapeText(fund.RegimeCode)}</strong>.`;

/**
 * The flag only changes the subject of the sentence, between the fund itself and its whole regime.
 * The message then lists the accident data for checking, as the refusal may come from a mistyped
 * fund code.
 */
export const sendingRefused = (invoice: Invoice, isByFund: boolean): string =>
  [
    isByFund ? "La caisse" : "Le régime de la caisse",
    " gérant l'AT <strong>indiquée dans l'onglet AT</strong> de la prescription <strong>n'accepte pas la télétransmission</strong> d'une facture pour le risque <strong>Accident du Travail (AT)</strong>.",
    paperAccepted,
    entryErrorNote(invoice),
    "\n\nSi ces informations sont exactes, <strong>vous devez établir une feuille de soins Papier</strong>.",
  ].join("");

/**
 * The fund may be null. Its description is then left out, and the note loses the line that
 * proposes its code.
 */
export const ownFundRefuses = (fund: Amo | null): string =>
  [
    "Le régime de la caisse <strong>d'affiliation</strong> du patient n'accepte pas la télétransmission d'une facture pour le risque <strong>Accident du travail (AT)</strong>.",
    paperAccepted,
    fund?.Name ? `\nCette caisse d'affiliation est ${describeFund(fund)}.` : "",
    missingFundNote(fund),
    "\n\nEn l'absence de cette information, <strong>vous devez établir une feuille de soins Papier</strong>.",
  ].join("");

export function fundNotOnCard(invoice: Invoice): string {
  // Article and verb are kept apart because the first sentence needs "de télétransmettre" or
  // "d'adresser", while the second puts the bare verb after "de lui".
  const [article, verb] = isElectronicInvoicing(invoice.SecureType) ? ["de ", "télétransmettre"] : ["d'", "adresser"];
  return [
    `Comme la caisse <strong>gérant l'AT</strong> du patient est <strong>différente</strong> de la caisse <strong>d'affiliation</strong> indiquée dans la <strong>carte Vitale</strong>, il n'est <strong>pas</strong> possible ${article}${verb} une <strong>facture sécurisée</strong> à cette caisse.`,
    `\n<strong>Mais</strong>, il est possible de lui ${verb} une <strong>facture en mode dégradé</strong>.`,
    entryErrorNote(invoice),
    "\n\nSi ces informations sont exactes, vous <strong>devez</strong> établir une facture en <strong>mode dégradé</strong>.",
  ].join("");
}

/**
 * The label stands in the middle of a sentence, so its first letter is lowered.
 */
const regimeLabel = (regime: string) => firstCharDown(RegimeCodeHelper.toText(regime));

/**
 * Casing comes before escaping, so that it works on the plain name and can't alter an escape
 * sequence.
 */
const nameOf = (fund: Amo) => escapeText(toProperCase(fund.Name));

const describeFund = (fund: Amo) =>
  `<strong>${nameOf(fund)}</strong> (code du régime : ${escapeText(fund.RegimeCode)} - ${regimeLabel(fund.RegimeCode ?? "")})`;

/**
 * False, null and empty lines are dropped, which lets callers write a condition in front of an
 * optional line. The title brings its own blank line, so a note can be appended directly to a
 * sentence.
 */
const note = (...lines: (string | false | null)[]) => ["\n\n<u>Note</u> :", ...lines.filter(Boolean)].join("\n");

/**
 * Without a fund the list ends after its two general hints. With one, a last line gives the exact
 * code to enter if that fund also manages the accident.
 */
const missingFundNote = (ownFund: Amo | null) =>
  note(
    "Vous avez peut-être oublié de saisir le code de la <strong>caisse gérant cet AT</strong> dans l'<strong>onglet AT de la prescription</strong>.",
    "Ce code est :",
    "- soit indiqué sur le feuillet AT présenté par le patient",
    "- soit indiqué par le patient (renseignez-vous, il le sait peut-être !)",
    ownFund &&
      `Si c'est la caisse d'affiliation du patient qui gère cet AT, <strong>indiquez le code ${escapeText(ownFund.getAmoCode(" "))}</strong> dans l'onglet AT de la prescription.`,
  );

function entryErrorNote(invoice: Invoice): string {
  const accident = invoice.TreatmentWorkAccident;
  const fund = invoice.getAmo();
  // The name comes from the invoice's fund, while the code shown is the one entered for the
  // accident. It is added only when both codes are equal, so that a code is never shown with the
  // name of another fund.
  const name = fund?.Name && fund.getAmoCode() === accident?.AmoCode ? ` (${nameOf(fund)})` : "";
  const number = accident?.AccidentNumber;
  // The entered values are repeated so that the user can compare them with the accident form. The
  // number's line is left out when blank, which r27 accepts.
  return note(
    "Vous avez peut-être fait une erreur de saisie des données d'AT dans l'onglet AT de la prescription.",
    "Les données saisies sont les suivantes :",
    `- Date de l'AT : <strong>${Dates.getDefaultDateText(accident?.AccidentDate)}</strong>`,
    `- Code de la caisse gérant cet AT : <strong>${escapeText(getFormattedAmoCode(accident?.AmoCode))}</strong>${name}`,
    !Strings.isNullOrWhiteSpace(number) && `- N° de cet AT : <strong>${escapeText(number)}</strong>`,
  );
}
