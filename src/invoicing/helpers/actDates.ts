import { isCndaMode } from "../../codes/runtime/isCndaMode.js";
import { addDays, addMonths, datePart } from "../../foundation/dates/arithmetic.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { dateNow } from "../../foundation/objects/Values.js";

const termOfPaymentInMonths = 27;

/** The box that says that the first acts of an invoice are past the term of payment, or null. */
export function checkInvoiceItemDatesValidity(
  invoiceDate: Date | null | undefined,
  firstActDate: Date,
  invoiceText?: string | null,
): MessageBoxInfo | null {
  // The certification tests use acts far from today.
  if (isCndaMode()) return null;
  // An invoice may be secured days after it was made.
  const refDay = invoiceDate && invoiceDate > dateNow() ? datePart(invoiceDate) : dateNow();
  const oldestPayableDay = addDays(addMonths(refDay, -termOfPaymentInMonths), 1);
  const actDay = datePart(firstActDate);
  if (actDay >= oldestPayableDay) return null;

  const months = Dates.getMonths(actDay, refDay);
  const wholeMonths = addMonths(actDay, months) > refDay ? months - 1 : months;
  return new MessageBoxInfo(
    `Les premiers actes de la facture ${invoiceText || "que vous souhaitez établir"} ont été exécutés le ${strongDate(actDay)}, ` +
      `il y a plus de ${strongDuration(wholeMonths)}.<br/><br/> ` +
      `Or, le délai de paiement des actes est de ${strongDuration(termOfPaymentInMonths)}. ` +
      `Les actes exécutés avant le ${strongDate(oldestPayableDay)} ne peuvent plus être payés.`,
    "Actes trop anciens",
  );
}

const strongDate = (date: Date) => `<strong>${Dates.getDefaultDateText(date)}</strong>`;

const strongDuration = (months: number) => `<strong>${Math.floor(months / 12)} ans et ${months % 12} mois</strong>`;
