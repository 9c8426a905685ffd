import { groupBy } from "../../../foundation/lists/groupBy.js";
import { joinString } from "../../../foundation/lists/joins.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { plural } from "../../../foundation/texts/plural.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

/** Names whose receipts they are. Saved invoices may come back without their patients; the text is empty then. */
export function getMessageQuittance(invoices: readonly Invoice[]): string {
  if (!invoices.length || !invoices.every(({ Patient }) => Patient)) return "";
  return `de <strong>${enumerate(patientNames(invoices))}</strong>`;
}

/** How many care sheets there are for each professional, and for whom. Empty where a name is missing. */
export function describeCareSheets(invoices: readonly Invoice[]): string {
  if (!invoices.every(({ Hp, Patient }) => Hp && Patient)) return "";
  const lines = groupBy(invoices, ({ Hp }) => Hp?.Id).map(({ items }) => describeSheetsOfOneHp(items));
  if (lines.length === 1) return lines.join("");
  return `Impression de ${count(invoices)} :<br/>${lines.map((line) => `<br/>- ${line}`).join("")}`;
}

function describeSheetsOfOneHp(invoices: readonly Invoice[]): string {
  const hp = escapeText(invoices[0]?.Hp?.getFriendlyFullName());
  const names = patientNames(invoices);
  const s = plural(names.length);
  return `${count(invoices)} de <b>${hp}</b> pour le${s} patient${s} suivant${s} : ${enumerate(names)}`;
}

const count = ({ length }: readonly Invoice[]) => `${length} facture${plural(length)}`;

const patientNames = (invoices: readonly Invoice[]): string[] =>
  orderBy([...new Set(invoices.map(({ Patient }) => Patient?.getFriendlyFullName() ?? ""))]);

const enumerate = (names: string[]) => escapeText(joinString(names, ", ", " et "));
