import { toObservable } from "../../foundation/model/Observable.js";
import { FSVGroup } from "../../records/groups/core/FSVGroup.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";

/**
 * The same invoice once more, for a screen whose edits may be dropped. It has lines and STS groups of its own, since
 * every amount is written to both, and it can take the original's place.
 */
export function copyForEditing(invoice: Invoice): Invoice {
  const copy = toObservable(invoice.clone());
  copy.Id = invoice.Id;
  const groups = new Map<unknown, unknown>();
  copy.stsBuffer = copyGroups(invoice.stsBuffer, groups);
  const copyLines = (lines: Invoice["InvoiceItems"]) =>
    lines.map((original) => {
      const line = toObservable(original.clone());
      line.stsBuffer = copyGroups(original.stsBuffer, groups);
      line.Invoice &&= copy;
      return line;
    });
  copy.InvoiceItems = toObservable(copyLines(invoice.InvoiceItems));
  const excluded = invoice._ngapEngineExcludedInvoiceItems;
  copy._ngapEngineExcludedInvoiceItems = excluded && copyLines(excluded);
  return copy;
}

/** A line's group stays the very one that its invoice's buffer holds. */
function copyGroups<T>(value: T, copies: Map<unknown, unknown>): T {
  if (Array.isArray(value)) return value.map((item) => copyGroups(item, copies)) as T;
  if (!(value instanceof FSVGroup)) return value;
  if (!copies.has(value)) {
    const copy = Object.create(Object.getPrototypeOf(value));
    copies.set(value, copy);
    for (const [name, member] of Object.entries(value)) copy[name] = copyGroups(member, copies);
  }
  return copies.get(value) as T;
}
