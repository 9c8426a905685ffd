/*
 * Builds the French message boxes about acts that can't be invoiced beside others: one for other
 * acts in the same passage, and two for a series of care, with or without an appointment to point
 * at. Each builder puts together markup and a title and returns them in a MessageBoxInfo, without
 * showing anything. The dates and the link to the agenda are worded by shared helpers.
 */
import { getHourText } from "../../../foundation/dates/DateHelper.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { globals } from "../../../shared.js";

// These boxes have no buttons of their own: whoever shows one adds them.

const enumerate = Strings.joinWithLastElementDifferentSeparator;

/**
 * The address is encoded because it stands inside a quoted attribute, where a quote would end the
 * value early. As a function, this reads the configuration when a message is built, not when the
 * module loads.
 */
const agendaLink = (): string =>
  `<a href="${Strings.htmlEncode(globals.KelmConfig.buildUrlFromController("agenda"))}" target="_blank" title="Affiche l'agenda dans un autre onglet">agenda</a>`;

/** "02/03/2021 à 10h00 et 10h30 et 03/03/2021 à 00h15". */
function describeAppointments(dates: readonly Date[]): string {
  // Sorting before grouping puts the days in order, and the hours within each day. For 23h00,
  // 21h00 and 22h00 on 01/03/2021 and 01h00 on the next day, the result is "01/03/2021 à 21h00,
  // 22h00 et 23h00 et 02/03/2021 à 01h00".
  const days = groupBy(orderBy(distinct(dates)), (date) => Dates.getDefaultDateText(date), getHourText);
  return enumerate(days.map(({ key, items }) => `${key} à ${enumerate(items)}`));
}

export function buildIncompatibilityWithOtherNgapMessageBoxInfo(
  ngapName: string,
  nearRdvDateTimes: readonly Date[],
): MessageBoxInfo {
  return new MessageBoxInfo(
    `L'acte <strong>${ngapName}</strong> ne peut <strong>pas</strong> être facturé <strong>avec d'autres actes</strong> lors d'un même passage.` +
      `<br/><strong>Supprimez</strong> soit l'acte <strong>${ngapName}</strong> soit les <strong>autres actes</strong> depuis l'<strong>${agendaLink()}</strong> du ${describeAppointments(nearRdvDateTimes)}.`,
    `Acte ${ngapName} incompatible avec d'autres actes`,
  );
}

export function buildIncompatibilityWithCareSeriesMessageBoxInfo(
  ngapName: string,
  rdvDateTime: Date,
  alreadyInvoiced: boolean,
  substituteNgapName?: string | null,
): MessageBoxInfo {
  const appointment = describeAppointments([rdvDateTime]);
  // For an act already invoiced, the opening states the general rule and the date appears only in
  // the last paragraph. For a new act the appointment is named at once. The same flag switches
  // "est" to "aurait été" further down.
  const opening = alreadyInvoiced
    ? `En principe, d'<strong>autres actes</strong> ne peuvent <strong>pas être facturés si</strong> l'acte <strong>${ngapName}</strong> a <strong>déjà été facturé</strong> car cet acte ne peut <strong>pas être pratiqué</strong>`
    : `L'acte <strong>${ngapName}</strong> du ${appointment} ne peut <strong>pas être facturé</strong>`;
  const message = paragraphs(
    `${opening} <strong>si</strong> le patient a une <strong>série</strong> d'actes <strong>en cours</strong> même si l'acte est pratiqué isolément.`,
    substituteNgapName &&
      `Peut-être que l'acte <strong>${substituteNgapName}</strong> ${alreadyInvoiced ? "aurait été" : "est"} <strong>plus adapté</strong> à la situation du patient.`,
    `<strong>Vérifiez</strong> l'<strong>${agendaLink()}</strong> du ${appointment}.`,
  );
  return new MessageBoxInfo(message, `Acte ${ngapName} incompatible avec une série de soins en cours`);
}

/** For when nothing at hand speaks of a series. */
export function buildIncompatibilityWithCareSeriesNgapUsageMessageBoxInfo(
  ngapName: string,
  substituteNgapName?: string | null,
): MessageBoxInfo {
  // Without an appointment to quote, the text asks the user to look for a series, including
  // prescriptions not yet entered.
  const message = paragraphs(
    `L'acte <strong>${ngapName}</strong> est destiné <strong>aux patients ne nécessitant pas</strong> de soins infirmiers par ailleurs.` +
      "<br/>Il ne peut <strong>pas être facturé si</strong> le patient a une <strong>série</strong> d'actes <strong>en cours même si</strong> cet acte est pratiqué <strong>isolément</strong>.",
    "<strong>Vérifiez</strong> que ce patient n'a <strong>pas</strong> une série <strong>d'actes en cours</strong>." +
      "<br/><strong>Pensez</strong> également aux <strong>prescriptions encore non saisies</strong>.",
    substituteNgapName &&
      `En cas de <strong>doute</strong>, il est préférable de <strong>remplacer</strong> cet acte <strong>par ${substituteNgapName}</strong>.`,
  );
  return new MessageBoxInfo(message, `Avertissement pour ${ngapName}`);
}

/**
 * Dropping the empty texts before joining lets callers write "substituteNgapName && ...": a null,
 * undefined or empty name removes the whole paragraph and leaves no doubled break.
 */
const paragraphs = (...texts: (string | null | undefined)[]): string => texts.filter(Boolean).join("<br/><br/>");
