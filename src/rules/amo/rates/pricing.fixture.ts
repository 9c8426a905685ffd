import { AllowanceFunctionalGroup } from "../../../codes/acts/AllowanceFunctionalGroup.js";
import { eNgapEngineMode } from "../../../codes/acts/eNgapEngineMode.js";
import { Reimbursement, ReimbursementType, Response, SearchInList } from "../../../codes/amo/AmoRateSearch.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import { AmoCoverage } from "../../../records/amo/coverages/AmoCoverage.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { aPatientWithCard } from "../../../records/prescriptions/prescriptions.fixture.js";
import type { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import {
  getAllowanceTables,
  nurseAllowances,
  secondary,
  support,
} from "../../../simulation/referenceData/nurse/allowances.js";
import { getCoverageTables } from "../../../simulation/referenceData/nurse/coverages.js";
import { NgapRulesContext } from "../../ngap/NgapRulesContext.js";
import type { SchemaCdcSvApplyRulesAbs } from "../loop/SchemaCdcSvApplyRulesAbs.js";

const supplement = { group: AllowanceFunctionalGroup.SD_SMG };

/** A vaccination and the supplements of free care, which the simulated practice doesn't store. */
export const furtherAllowances = [
  support("VAC", 6.3),
  secondary("DAP", null, supplement),
  support("SGA", null, supplement),
];

/** A nurse's row that holds for every act, prescriber and regime, and gives its own rate. */
export const coverageRow = (values: Partial<AmoCoverage>): AmoCoverage =>
  Object.assign(
    new AmoCoverage(),
    {
      SpecialityList: "24",
      RegimeList: "01 02 03 04 07 10 90",
      ReimbursementType: Reimbursement.Yes,
      ExemptionType: ReimbursementType.ExemptionCode,
      ExemptionCode: "0",
      AldResponse: Response.Ignore,
      AccidentResponse: Response.Ignore,
      PrescriberResponse: Response.Ignore,
      PrescriberType: SearchInList.Ignore,
      AllowanceType: SearchInList.Ignore,
    },
    values,
  );

/** The tables of the simulated practice, with these further coverages. */
export function aBillingContext(...coverages: Partial<AmoCoverage>[]): BillingContext {
  const tables = { ...getAllowanceTables([...nurseAllowances, ...furtherAllowances]), ...getCoverageTables() };
  const context = buildWithProperties(tables, BillingContext);
  context.amoCoverages.push(...coverages.map(coverageRow));
  return context;
}

export const ngapContextOf = (context: BillingContext, mode = eNgapEngineMode.InvoiceCalculation) =>
  new NgapRulesContext(
    mode,
    context.allowances,
    context.allowanceDiverses,
    context.allowancePrices,
    context.allowanceQualifiers,
  );

/** A coverage code with its first and last day, written "20240315"; a missing bound is open. */
export type CardCoverage = readonly [code: number, begin?: string, end?: string];

export const coverageGroups = (...coverages: CardCoverage[]) =>
  coverages.map(([code, begin, end]) => ({
    P01: begin ? `${begin}0000` : "",
    P02: end ? `${end}0000` : "",
    P03: String(Math.floor(code / 10000)),
    P04: String(code % 10000).padStart(4, "0"),
  }));

export const coveredBy = (...coverages: CardCoverage[]): Patient =>
  aPatientWithCard({ G106: coverageGroups(...coverages) });

/** Starts a schema. The outcome is filled when the run ends, and the list is the run's own. */
export function run(schema: Pick<SchemaCdcSvApplyRulesAbs, "applyRules">, ...invoices: Invoice[]) {
  const outcome = { result: "waiting", failure: null as CdcSvRuleException | null, invoices };
  schema.applyRules(invoices, (result, failure) => {
    Object.assign(outcome, { result: CdcSvRuleApplyResult[result], failure });
  });
  return outcome;
}
