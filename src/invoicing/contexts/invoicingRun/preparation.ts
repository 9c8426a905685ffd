import { RiskType } from "../../../codes/amo/RiskType.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { isSameId } from "../../../foundation/identifiers/isSameId.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { getAllowance } from "../../../records/acts/lookups/rows.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { Amo } from "../../../records/amo/Amo.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { applyMisc } from "../../../records/amo/support/IAmoCoverageDatasHelper.js";
import { isOfOtherFund } from "../../../records/amo/support/isOfOtherFund.js";
import { ownCopyOf } from "../../../records/core/sharedSupports.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { isVitaleCoverageUsed } from "../../../records/vitale/vitaleReadTests.js";
import type { BillingContext } from "../BillingContext.js";
import type { InvoiceContext } from "./InvoiceContext.js";

/** Gives each line the row of its code in the billing context's table. */
export function initAllowances(this: InvoiceContext, { allowances }: BillingContext): void {
  for (const line of this.getInvoices().flatMap((invoice) => invoice.InvoiceItems)) {
    line.allowance = getAllowance(allowances, line.AllowanceCode);
  }
}

/** An established invoice keeps the AMO that it was established with, whatever the card says today. */
export function initInvoicesAmoAndAmoSupport(this: InvoiceContext, billingContext: BillingContext): void {
  const { amoes, amoCodificationManager } = billingContext;
  // The others too need their recipient codes: a work accident may yet be sent under the disease risk.
  const ofPatients = this.getInvoices().map(({ Patient }) => Patient?.AmoSupport?.Amo);
  for (const amo of [...amoes, ...ofPatients]) amoCodificationManager.completeAmo(amo);
  for (const invoice of this.getInvoices()) {
    if (!invoice.isAlreadyInvoiced() || this.initAlreadyInvoicedInvoices()) applyRiskAmo(invoice, amoes);
    amoCodificationManager.completeAmo(invoice.AmoSupport?.Amo);
  }
  initAmcSupports(this.getInvoices());
}

/** Invoices share a complementary as far as their AMO supports give it one scheme and one fund. */
function initAmcSupports(invoices: readonly Invoice[]): void {
  const given: AmcSupportBase[] = [];
  for (const invoice of invoices) {
    const { AmcSupport: support, AmoSupport: amoSupport } = invoice;
    if (!support) continue;
    support.takeCardPeriods(invoice.getPatientVitaleCard()?.VitaleBeneficiary);
    const taken = given.filter((other) => other === support || isSameId(other.Id, support.Id));
    if (!taken.length) support.setAmoSupport(amoSupport);
    const suitable = taken.find((other) => other.suitsAmoSupport(amoSupport));
    invoice.AmcSupport = (suitable ?? support).withAmoSupport(amoSupport);
    given.push(invoice.AmcSupport);
  }
}

/** Only nurses have abatement rates on their kilometres. */
export function initAllowanceIkAbatements(
  this: InvoiceContext,
  invoices: readonly Invoice[],
  { allowanceIkAbatements }: BillingContext,
): void {
  const lines = invoices
    .filter((invoice) => !invoice.isAlreadyInvoiced() && invoice.Hp?.SpecialityCode === SpecialityCode.Infirmier)
    .flatMap((invoice) => invoice.InvoiceItems);
  for (const line of lines.filter(({ allowance }) => allowance?.isIkx())) {
    line.AutorizedAllowanceIkAbatements = allowanceIkAbatements.filter(
      (row) => row.AllowanceCode === line.AllowanceCode && row.canBeUsedForDate(line.RdvDate),
    );
  }
}

/** A secure type that was chosen for the run holds for its new invoices. */
export function initInvoicingSecureTypeAndVitaleReadDuringInvoicing(
  this: InvoiceContext,
  mode: InvoiceStepMode,
  secureType?: SecureType | null,
  isDegradedDelayed?: boolean | null,
): void {
  for (const invoice of this.getInvoices()) {
    const isChosen = secureType != null && !invoice.isAlreadyInvoiced();
    invoice.invoicingSecureType = isChosen ? secureType : invoice.SecureType;
    invoice.delayedDegradedSecureType = isChosen && isDegradedDelayed === true;

    // A card that was read while the prescription was entered isn't asked for again.
    const isJustEntered = mode === InvoiceStepMode.InvoicingNewPrescription;
    if (isJustEntered && invoice.isVitaleCardInsertionRequired() && invoice.Patient?.isVitaleRead()) {
      invoice.vitaleReadDuringInvoicing = true;
    }
  }
}

function applyRiskAmo(invoice: Invoice, amoes: readonly Amo[]): void {
  // Its prescription was stored before its coverage was entered. The user completes it before any rule is applied.
  if (invoice.RiskType === RiskType.None) return;
  const current = invoice.AmoSupport;
  const code = invoice.getRiskAmoCode(current);
  const isRight = current?.Amo != null && current.Amo.getAmoCode() === code;
  const support = isRight ? current : toObservable(current ? ownCopyOf(current) : new AmoSupport());
  if (!isRight) {
    leaveFormerFund(invoice, support, code);
    support.Amo = code ? (amoes.find((amo) => amo.getAmoCode() === code) ?? newAmo(code)) : null;
  }
  support.AmoId = support.Amo?.Id ?? null;
  invoice.AmoSupport = support;
  invoice.AmoSupportId = support.Id;
}

/**
 * With a card, a support only adds an exemption. That ends with the fund that gave it: once the patient has changed
 * funds, the exemption of the file comes in its place.
 */
function leaveFormerFund(invoice: Invoice, support: AmoSupport, code: string | null): void {
  const onFile = invoice.Patient?.AmoSupport;
  const hasMoved = onFile?.getAmoCode() === code && isOfOtherFund(support, onFile);
  if (hasMoved && isVitaleCoverageUsed(invoice.SecureType, invoice.useVitaleCoverage, false))
    applyMisc(onFile, support);
}

const newAmo = (code: string): Amo => Object.assign(new Amo(code), { Id: Guid.newGuid() });
