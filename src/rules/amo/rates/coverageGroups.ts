import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { ForcageIndic1 } from "../../../codes/invoices/ForcageIndic1.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { min } from "../../../foundation/lists/ordering.js";
import { AmoCoverage } from "../../../records/amo/coverages/AmoCoverage.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { InvoiceItemGroup } from "../loop/SchemaCdcSvApplyRulesAbs.js";
import { findSupportLine } from "./findSupportLine.js";

/** What an invoice says once, for all its lines. */
export interface CoverageKey {
  readonly coverageCode: number;
  readonly localPlan: boolean;
  readonly coverageCodeAldForcing: boolean;
  readonly coverageCodeMaternityForcing: boolean;
}

const { None, A_3212, M_3211 } = ForcageIndic1;

const dayOf = (line: InvoiceItem) => datePart(line.RdvDate).getTime();

const hasAldCoverage = (line: InvoiceItem) => AmoCoverage.isAldBeneficiary(line.coverageCode);

/** A secondary line stays with its act, whatever its own coverage. */
export function groupByCoverage(invoice: Invoice): InvoiceItemGroup<CoverageKey>[] {
  const lines = invoice.InvoiceItems;
  const days = new Map(groupBy(lines, dayOf).map(({ key, items }) => [key, items]));
  return groupBy(lines, (line) => {
    const act = findSupportLine(invoice, line) ?? line;
    return keyOf(act, days.get(dayOf(act)) ?? []);
  });
}

/** The other care of a day goes on the invoice of that day's ALD care, and a forcing holds for the whole day. */
function keyOf(line: InvoiceItem, sameDay: readonly InvoiceItem[]): CoverageKey {
  const isAld = hasAldCoverage(line);
  const giver = isAld ? line : (sameDay.find((other) => isAldOfSameSituation(other, line)) ?? line);
  const isDayForced = sameDay.some(
    (other) => other.ExemptionCode === ExemptionCode.Ald && other.coverageCodeAldForcing,
  );
  return {
    coverageCode: giver.coverageCode,
    localPlan: giver.localPlan,
    coverageCodeAldForcing: giver.coverageCodeAldForcing === true || (isAld && isDayForced),
    coverageCodeMaternityForcing: giver.coverageCodeMaternityForcing === true,
  };
}

const isAldOfSameSituation = (other: InvoiceItem, line: InvoiceItem) =>
  hasAldCoverage(other) &&
  other.localPlan === line.localPlan &&
  AmoCoverage.getSituationCode(other.coverageCode) === AmoCoverage.getSituationCode(line.coverageCode);

export function applyCoverageGroup(invoice: Invoice, { key, items }: InvoiceItemGroup<CoverageKey>): void {
  invoice.CoverageCode = key.coverageCode;
  invoice.LocalPlan = key.localPlan;
  invoice.RightsReferenceDate = min(items.map((line) => line.RightsReferenceDate));
  // An earlier pass left these letters, or the invoice that this one was split from.
  if (invoice.AmoForcingCode === A_3212 || invoice.AmoForcingCode === M_3211) invoice.setAmoForcing_1(None);
  if (key.coverageCodeMaternityForcing) invoice.setAmoForcing_1(M_3211);
  if (key.coverageCodeAldForcing) invoice.setAmoForcing_1(A_3212);
}
