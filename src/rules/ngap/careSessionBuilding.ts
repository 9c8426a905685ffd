/*
 * Turns invoice lines into acts and groups the acts into care sessions, sorted by time. An act
 * keeps references to its invoice and its line, so once lines have moved between invoices the
 * sessions must be linked again before anyone relies on them. Both the grouping and the relinking
 * leave the lines themselves in place, but building an act also writes on its line.
 */
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { replace } from "../../foundation/lists/editing.js";
import { first } from "../../foundation/lists/elements.js";
import { groupBy } from "../../foundation/lists/groupBy.js";
import { orderBy } from "../../foundation/lists/ordering.js";
import { required } from "../../foundation/objects/required.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../records/invoices/line/InvoiceItem.js";
import type { NgapRulesContext } from "./NgapRulesContext.js";
import { NgapCareSession } from "./sessions/NgapCareSession.js";
import { NgapCareSessionItem } from "./sessions/NgapCareSessionItem.js";
import { noteOmittedPackages } from "./sessions/omittedPackages.js";

/** One session for each patient, time and executing professional, whichever invoices hold its acts. */
export function buildCareSessions(context: NgapRulesContext, invoices: readonly Invoice[]): NgapCareSession[] {
  // The acts must all be built before they are grouped, because building one fills in the session
  // time that the key requires.
  const acts = invoices.flatMap((invoice) => invoice.InvoiceItems.map((line) => buildAct(context, invoice, line)));
  const sessions = groupBy(acts, sessionKey).map(({ items }) => buildSession(context, items));
  noteOmittedPackages(sessions);
  return orderBy(sessions, ({ careSessionDateTime }) => careSessionDateTime);
}

/**
 * Besides returning the act, it sets the line's allowance and, where it is still empty, its
 * session time. It throws when either table has no row for the line's code.
 */
export function buildAct(context: NgapRulesContext, invoice: Invoice, line: InvoiceItem): NgapCareSessionItem {
  const allowance = findRow(context.allowances, line.AllowanceCode, "allowance");
  const allowanceDiverse = findRow(context.allowanceDiverses, line.AllowanceCode, "allowanceDiverse");
  line.allowance = allowance;
  // A line that was merged into another passage has that passage's time already.
  line.careSessionRdvDateTime ??= line.RdvDate;
  return new NgapCareSessionItem(invoice, line, allowance, allowanceDiverse, line.Ngap ?? null);
}

function findRow<Row extends { AllowanceCode: string }>(table: readonly Row[], code: string, rowName: string): Row {
  const row = table.find(({ AllowanceCode }) => AllowanceCode === code);
  if (!row) throw new InvalidOperationException(`${rowName} est null pour la prestation « ${code} ».`);
  return row;
}

const sessionTime = (line: InvoiceItem): Date => required(line, "careSessionRdvDateTime");

type Id = string | null | undefined;

/**
 * A missing Id counts as an empty part, so null and undefined give the same key: patient "p1" at
 * `new Date(0)` with no professional gives "p1|0|".
 */
export const passageKey = (patientId: Id, time: Date, hpExecuteId: Id): string =>
  [patientId, time.getTime(), hpExecuteId].join("|");

const sessionKey = ({ invoice, invoiceItem }: NgapCareSessionItem): string =>
  passageKey(required(invoice, "Patient").Id, sessionTime(invoiceItem), invoiceItem.HpExecuteId);

/**
 * The first act speaks for the whole group, so `acts` must not be empty and must share one
 * patient, time and professional.
 */
export function buildSession(context: NgapRulesContext, acts: NgapCareSessionItem[]): NgapCareSession {
  const { invoice, invoiceItem } = first(acts);
  return new NgapCareSession(
    context.ngapEngineMode,
    required(invoice, "Patient"),
    sessionTime(invoiceItem),
    invoiceItem.HpExecuteId ?? null,
    acts,
    context.allowancePrices,
    context.allowances,
    context.allowanceDiverses,
    context.allowanceQualifiers,
  );
}

/** Each act goes to the invoice that now holds its line. Acts without one leave, and so do the sessions they empty. */
export function relinkCareSessions(sessions: NgapCareSession[], invoices: readonly Invoice[]): void {
  // The lines are compared as objects, not by Id, so a copied line would not be found. A line held
  // by two invoices goes to the later one.
  const holders = new Map(invoices.flatMap((invoice) => invoice.InvoiceItems.map((line) => [line, invoice] as const)));
  for (const { careSessionItems } of sessions) {
    const kept = careSessionItems.filter(({ invoiceItem }) => holders.has(invoiceItem));
    for (const act of kept) act.invoice = holders.get(act.invoiceItem) ?? act.invoice;
    replace(careSessionItems, kept);
  }
  // This must follow the loop, which is what empties the sessions. The caller's own array is
  // changed, as nothing is returned.
  const remaining = sessions.filter(({ careSessionItems }) => careSessionItems.length > 0);
  replace(sessions, remaining);
}
