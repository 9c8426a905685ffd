import { AmoPhaseMode } from "../../../codes/amo/AmoPhaseMode.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { isHadSecureType } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { first } from "../../../foundation/lists/elements.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { max, min, orderBy } from "../../../foundation/lists/ordering.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { engine } from "../../../shared.js";
import type { EnteredLines } from "../EnteredLines.js";
import type { NgapRulesContext } from "../NgapRulesContext.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";

/** Ranks and prices all the merged passages in one AMO phase. Where that fails, the user has been told why. */
export function simulateMergedSessions(
  context: NgapRulesContext,
  billingContext: BillingContext,
  entered: EnteredLines,
  sessions: readonly NgapCareSession[],
  callback: (success: boolean) => void,
): void {
  // Of a day's packages the first invoice's is paid.
  const acts = orderBy(
    sessions.flatMap(({ careSessionItems }) => careSessionItems),
    ({ invoice }) => entered.getPosition(invoice),
  );
  const invoices = groupBy(acts, ({ invoice }) => invoice.Patient?.Id).flatMap(({ items }) =>
    moveToDummyInvoices(items),
  );
  const rules = new engine.NgapRules(context, invoices, [...sessions]);
  const phase = new engine.SchemaPhaseAmo(billingContext, AmoPhaseMode.NgapInvoicingSimulate);
  phase.applyRules(rules, (_step, result) => callback(result === CdcSvRuleApplyResult.Success));
}

/** One for each real invoice of a patient: a secondary line finds its act by a number that only holds there. */
function moveToDummyInvoices(acts: readonly NgapCareSessionItem[]): Invoice[] {
  const base = first(acts).invoice;
  for (const { invoice } of acts) if (Guid.isNullOrEmpty(invoice.Id)) invoice.Id = Guid.newGuid();
  return groupBy(acts, ({ invoice }) => invoice.Id).map(({ items }) => {
    const lines = items.map(({ invoiceItem }) => invoiceItem);
    const dummy = buildDummyInvoice(base, first(items).invoice, lines);
    for (const act of items) act.invoice = dummy;
    return dummy;
  });
}

/** A care sheet on paper without third paying needs neither a card nor rights, and only the fees are compared. */
function buildDummyInvoice(base: Invoice, replaced: Invoice, lines: InvoiceItem[]): Invoice {
  const dates = lines.map(({ RdvDate }) => RdvDate);
  const invoice: Invoice = Object.assign(new Invoice(), {
    Id: Guid.newGuid(),
    SecureType: SecureType.Paper,
    realSecureType: SecureType.Paper,
    RiskType: RiskType.Disease,
    ExemptionCode: ExemptionCode.NoExemption,
    IsolatedItems: false,
    PrivacyAccidentDate: emptyDate(),
    AmoSupport: buildWithProperties(base.AmoSupport, AmoSupport),
    Hp: base.Hp,
    SignatoryHp: base.Hp,
    Patient: base.Patient,
    PatientId: base.PatientId,
    // It decides whether a package includes the acts of an advanced-practice nurse.
    PrescriptionType: replaced.PrescriptionType,
    PrescriptionDate: Dates.getDatePart(min(dates)),
    RightsReferenceDate: Dates.getDatePart(min(dates)),
    InvoiceDate: Dates.getDatePart(max(dates)),
    InvoiceItems: lines,
  } satisfies Partial<Invoice>);
  // What an organisation pays is ranked apart, and by its own agreement.
  if (isHadSecureType(replaced.SecureType)) {
    invoice.SecureType = replaced.SecureType;
    invoice.Prescriber = replaced.Prescriber;
  }
  // With a time stamp it counts as stored, and its lines keep their amounts.
  if (replaced.isAlreadyInvoiced()) invoice.TimeStampDatas = "0";
  return invoice;
}
