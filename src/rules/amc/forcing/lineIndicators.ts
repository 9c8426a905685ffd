/*
 * Sets on each line the codes that tell where it departs from the published tables or carries a
 * forced amount, or wipes them when the invoice isn't electronic. Marking looks up the rows that
 * concern the line's act and treats an absent row like an unpublished one. Everything is written
 * to the line itself; the tables and the invoice are only read.
 */
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { ForcageIndic3 } from "../../../codes/invoices/ForcageIndic3.js";
import { ForcageIndic4 } from "../../../codes/invoices/ForcageIndic4.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import {
  getAllowance,
  getAllowanceAssociation,
  getAllowanceBeneficiary,
  getAllowanceDiverse,
  getAllowanceQualifier,
  getAllowanceSpeciality,
} from "../../../records/acts/lookups/rows.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";

/** Indicators 3 and 4. Of the codes of indicator 3 the line keeps the strongest. */
export function markLine(line: InvoiceItem, invoice: Invoice, tables: BillingContext): void {
  // The three tests are independent and may all apply; a line with a forced amount and an
  // unpublished allowance ends with "5".
  if (line.TotalAmoForcing) line.setAmoForcing_3(ForcageIndic3.F5);
  if (!isPublished(getAllowance(tables.allowances, line.AllowanceCode))) line.setAmoForcing_3(ForcageIndic3.A);
  if (isAssociationForced(line, invoice, tables) || !areAttributesPublished(line, invoice, tables)) {
    line.setAmoForcing_3(ForcageIndic3.C);
  }
  // An "F" of the STS stays for as long as the amount is forced.
  if (line.TotalAmcForcing && !line.AmcForcingCode) line.setAmcForcing_4(ForcageIndic4.F1);
  else if (!line.TotalAmcForcing && line.AmcForcingCode) line.setAmcForcing_4(ForcageIndic4.None);
}

export function clearLineIndicators(line: InvoiceItem): void {
  // The flag goes along with the code, or a later marking would derive "5" from it again.
  line.TotalAmoForcing = false;
  line.removeAmoForcing_3();
  line.TotalAmcForcing = false;
  line.setAmcForcing_4(ForcageIndic4.None);
}

const isPublished = (row: { readonly IsCdcSv: boolean } | null): boolean => Boolean(row?.IsCdcSv);

/** A secondary line that the published table lets go with none of the acts of its passage. */
function isAssociationForced(line: InvoiceItem, invoice: Invoice, tables: BillingContext): boolean {
  // A main line, whose number here is 0, gives false and leaves by the same exit as a line without
  // an association row.
  const association =
    line.MainLineNumber > 0 && getAllowanceAssociation(tables.allowanceAssociations, line.AllowanceCode);
  if (!association) return false;
  // Lines with the same code are dropped, so an act is never judged against itself. If nothing
  // else remains there is no conflict to report.
  const codes = invoice
    .getCareSessionSupportInvoiceItems(line.RdvDate)
    .map((act) => act.AllowanceCode)
    .filter((code) => code !== line.AllowanceCode);
  // One compatible act is enough, however many others are not.
  return codes.length > 0 && !codes.some((code) => association.isCodeCompatible(code, true));
}

/**
 * The qualifier's row is needed only if the line has a qualifier; the other three must be found
 * and published.
 */
function areAttributesPublished(line: InvoiceItem, { Patient, Hp }: Invoice, tables: BillingContext): boolean {
  const { AllowanceCode: code, QualifierCode: qualifier } = line;
  const date = line.careSessionRdvDateTime ?? line.RdvDate;
  const { BeneficiaryType, Birthday } = Patient ?? {};
  return (
    isPublished(getAllowanceBeneficiary(tables.allowanceBeneficiaries, code, BeneficiaryType, Birthday, date)) &&
    isPublished(getAllowanceDiverse(tables.allowanceDiverses, code)) &&
    (qualifier === QualifierCode.None ||
      isPublished(getAllowanceQualifier(tables.allowanceQualifiers, code, qualifier))) &&
    isPublished(getAllowanceSpeciality(tables.allowanceSpecialities, code, Hp?.SpecialityCode))
  );
}
