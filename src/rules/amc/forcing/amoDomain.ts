import { BeneficiaryAmoServiceCodeHelper } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { ForcageIndic1 } from "../../../codes/invoices/ForcageIndic1.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { isAccidentForced } from "./accidentTables.js";

const { S_3213, W_3214, U_3216, Y_3217, Z_3218 } = ForcageIndic1;

type Test = (invoice: Invoice, tables: BillingContext) => boolean;

/** The order matters, since letters merge as they come. Maternity and ALD are marked by the AMO phase. */
const letters: readonly (readonly [letter: ForcageIndic1, isForced: Test])[] = [
  [S_3213, isAmoServiceForced],
  [W_3214, isAccidentForced],
  [U_3216, isSpecificRegimeForced],
  [Y_3217, isThirdPayingForced],
  [Z_3218, isSmgForced],
];

/** Indicator 1 of an invoice that is secured with a card. */
export function markAmoDomain(invoice: Invoice, tables: BillingContext): void {
  for (const [letter, isForced] of letters) if (isForced(invoice, tables)) invoice.setAmoForcing_1(letter);
}

/** The one letter of this domain that also depends on how the complementary part travels. */
export function markAmoService(invoice: Invoice): void {
  if (isAmoServiceForced(invoice)) invoice.setAmoForcing_1(S_3213);
}

const beneficiaryOf = (invoice: Invoice) => invoice.getInvoiceUsableVitaleSupport()?.VitaleBeneficiary;

const isSameDate = (first: Date | null | undefined, second: Date | null | undefined): boolean =>
  Dates.isNullOrEmpty(first) ? Dates.isNullOrEmpty(second) : isSameValue(first, second);

/** An ACS may be entered from its attestation without any forcing. */
function isAmoServiceForced(invoice: Invoice): boolean {
  const entered = invoice.AmoSupport;
  if (!invoice.isElectronicAmcFlow() || !entered?.BeneficiaryAmoService) return false;
  if (BeneficiaryAmoServiceCodeHelper.isAcs(entered.BeneficiaryAmoServiceCode)) return false;
  const onCard = beneficiaryOf(invoice);
  return (
    entered.BeneficiaryAmoServiceCode !== onCard?.BeneficiaryAmoServiceCode ||
    !isSameDate(entered.BeneficiaryAmoServiceBegin, onCard.BeneficiaryAmoServiceBegin) ||
    !isSameDate(entered.BeneficiaryAmoServiceEnd, onCard.BeneficiaryAmoServiceEnd)
  );
}

/** Tables 20.X and 21.X. */
function isSpecificRegimeForced(invoice: Invoice, tables: BillingContext): boolean {
  const { CoverageCode, Prescriber } = invoice;
  const bySpeciality =
    Prescriber &&
    singleOrDefault(
      tables.amoCoverageSpecialities,
      null,
      (row) => row.CoverageCode === CoverageCode && row.SpecialityCode === Prescriber.SpecialityCode,
    );
  if (bySpeciality && !bySpeciality.IsCdcSv) return true;
  const byAllowance = tables.amoCoverageAllowances.filter((row) => row.CoverageCode === CoverageCode);
  return usesOwnRow(invoice, byAllowance);
}

/** Free medical care is paid whatever the AMO rights. */
function isThirdPayingForced(invoice: Invoice): boolean {
  if (!invoice.AmoPayingThird || invoice.RiskType === RiskType.FreeCare) return false;
  return !beneficiaryOf(invoice)?.isAmoRightsOpened(invoice.getAmoRightsReferenceDate());
}

/** Table 30. */
function isSmgForced(invoice: Invoice, tables: BillingContext): boolean {
  return invoice.RiskType === RiskType.FreeCare && usesOwnRow(invoice, tables.allowanceSmgs);
}

/** Whether a row that the practice added or changed is about one of the invoice's acts. */
function usesOwnRow(invoice: Invoice, rows: readonly { AllowanceCode: string; IsCdcSv?: boolean }[]): boolean {
  const codes = new Set(invoice.InvoiceItems.map((line) => line.AllowanceCode));
  return rows.some((row) => !row.IsCdcSv && codes.has(row.AllowanceCode));
}
