import { single } from "../../../foundation/lists/elements.js";
import type { NgapCareSessionItem } from "./NgapCareSessionItem.js";

type Acts = readonly NgapCareSessionItem[];

/** The act that an increase or a travel allowance goes with; null for a line that goes with none. */
export function getMainAct(act: NgapCareSessionItem, among: Acts): NgapCareSessionItem | null {
  const mainLine = act.invoice.getMainInvoiceItem(act.invoiceItem);
  return mainLine && single(among, ({ invoiceItem }) => invoiceItem === mainLine);
}

/** All that goes with an act, at any depth. Each comes after what goes with it in turn. */
export function getSecondaryActs(act: NgapCareSessionItem, among: Acts): NgapCareSessionItem[] {
  return among
    .filter((other) => other !== act && goesWith(other, act))
    .flatMap((secondary) => [...getSecondaryActs(secondary, among), secondary]);
}

const goesWith = ({ invoice, invoiceItem: { MainLineNumber } }: NgapCareSessionItem, main: NgapCareSessionItem) =>
  invoice === main.invoice && MainLineNumber !== 0 && MainLineNumber === main.invoiceItem.LineNumber;
