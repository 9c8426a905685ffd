import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import { eSubstituteInvoiceMode } from "../../../codes/people/substitutes/eSubstituteInvoiceMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { buildFinalSecureType } from "../../../codes/secureTypes/secureTypeChoice.js";
import { isElectronicInvoicing } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { replace } from "../../../foundation/lists/editing.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

/** What a type becomes under the one that was chosen when the invoicing started, if any was. */
export function withChosenSecureType(invoice: Invoice, type = invoice.realSecureType): SecureType {
  const chosen = invoice.invoicingSecureType ?? SecureType.None;
  return chosen === SecureType.None || chosen === type ? type : buildFinalSecureType(type, chosen);
}

const underSubstituteMode = chooseBy<eSubstituteInvoiceMode, SecureType, [type: SecureType]>(
  "KelmEnums.eSubstituteInvoiceMode",
  {
    [eSubstituteInvoiceMode.Secured]: (type) => type,
    [eSubstituteInvoiceMode.Degraded]: SecureType.SV_Degraded,
    [eSubstituteInvoiceMode.Paper]: SecureType.Paper,
  },
);

/** An electronic invoice needs its signatory's card, and the holder decides how far theirs vouches for a substitute. */
function typeAllowedByCards(invoice: Invoice): SecureType {
  const type = invoice.realSecureType;
  if (!isElectronicInvoicing(type)) return type;
  const signatory = invoice.getElectronicInvoiceSignatoryHp();
  if (!signatory.SmartcardRead) return SecureType.Paper;
  if (CategoryCodeHelper.isHealthCenter(invoice.Hp) || signatory.isSubstituteWithCPS()) return type;
  const hasSubstituteActs = invoice.InvoiceItems.some((line) => line.HpExecute?.isSubstitute());
  return hasSubstituteActs ? underSubstituteMode(invoice.Hp?.SubstituteInvoiceMode, type) : type;
}

export const finalSecureTypeOf = (invoice: Invoice) => withChosenSecureType(invoice, typeAllowedByCards(invoice));

export function setFinalSecureType(invoice: Invoice): void {
  const type = finalSecureTypeOf(invoice);
  if (type !== invoice.realSecureType) invoice.setRealSecureType(type);
}

/** Puts the invoices in the order in which they are secured. Those that have a number exchange them to match. */
export function reorderInvoices(invoices: Invoice[]): void {
  const sorted = orderBy(invoices, (invoice) => invoice.getOrderByString(false, true));
  const numbered = sorted.filter((invoice) => invoice.InvoiceNumber > 0);
  const numbers = orderBy(numbered.map((invoice) => invoice.InvoiceNumber));
  for (const [i, invoice] of numbered.entries()) invoice.InvoiceNumber = numbers[i] ?? invoice.InvoiceNumber;
  replace(invoices, sorted);
}
