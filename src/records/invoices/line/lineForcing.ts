/*
 * Sets and removes the forcing codes of an invoice line, one for the AMO and one for the AMC, and
 * describes them as text. A setter checks the code, stores it on the line, then rewrites the
 * matching group if the line has an STS buffer. Removing an AMO code goes back through its setter,
 * so the buffer follows there too.
 */
import { ForcageIndic3 } from "../../../codes/invoices/ForcageIndic3.js";
import { ForcageIndic4 } from "../../../codes/invoices/ForcageIndic4.js";
import { isDefined } from "../../../foundation/enums/Enum.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { putGroup } from "../groupWriting/assembling.js";
import { toGroup2000, toGroup2010 } from "../groupWriting/complements.js";
import type { InvoiceItem } from "./InvoiceItem.js";

const { None, A, F5 } = ForcageIndic3;

/** A line sends one code. "5" prevails over "A", and "A" over the rest; only `removeAmoForcing_3` takes these two off. */
export function setAmoForcing_3(this: InvoiceItem, code: string): void {
  const current = this.AmoForcingCode ?? None;
  // The order of the array is the priority: with "A" in place, setting "5" gives "5", and setting
  // "A" over "5" leaves "5".
  const prevailing = [F5, A].find((strong) => strong === code || strong === current) ?? code;
  if (!isDefined(ForcageIndic3, prevailing)) {
    throw new NotImplementedException(`Le code de forçage AMO de niveau acte ${code} n'est pas implémenté.`);
  }
  // Remembers the covered code only when "5" arrives; setting "5" twice would otherwise overwrite
  // it with "5" itself.
  if (prevailing === F5 && current !== F5) this.lowerLevelAmoForcingCode = current;
  this.AmoForcingCode = prevailing;
  if (this.lowerLevelAmoForcingCode === prevailing) this.lowerLevelAmoForcingCode = None;
  if (this.stsBuffer) putGroup(this.stsBuffer, "G2000", toGroup2000(this, this.stsBuffer));
}

/** Given "5", takes off that code alone and brings back the one that it covered. */
export function removeAmoForcing_3(this: InvoiceItem, code?: ForcageIndic3): void {
  if (code === F5 && this.AmoForcingCode !== F5) return;
  // Cleared first, because the setter would let a "5" or "A" still in place prevail over the code
  // being restored.
  this.AmoForcingCode = None;
  this.setAmoForcing_3(code === F5 ? (this.lowerLevelAmoForcingCode ?? None) : None);
}

/** The code may come from the STS. */
export function setAmcForcing_4(this: InvoiceItem, code: string | null | undefined): void {
  if (!isDefined(ForcageIndic4, code)) {
    throw new ArgumentException(`Le code de forçage AMC de niveau acte « ${code} » n'est pas supporté.`);
  }
  this.AmcForcingCode = code;
  if (this.stsBuffer) putGroup(this.stsBuffer, "G2010", toGroup2010(this, this.stsBuffer));
}

export function getForcingInfos(this: InvoiceItem): string {
  const texts = [ForcageIndic3.toText(this.AmoForcingCode ?? None), ForcageIndic4.toText(this.AmcForcingCode ?? "")];
  return texts.filter(Boolean).join(" / ");
}
