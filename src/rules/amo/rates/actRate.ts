/*
 * Works out the rate that an act gets from its coverage, and the base rate of its allowance. The
 * coverage path asks findAldRate first and turns to the rows of the coverage table when that
 * returns null. The row's rate may then be beaten by the one found for the day of the act. Both
 * that second look and a row that redirects to another coverage code work on a clone and re-enter
 * regle_T02bis, so every check and lookup runs again there. An act whose row gives no rate of its
 * own leaves with 0, for chooseActRate to complete with regle_T07.
 */
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { AmoRate } from "../../../codes/amo/AmoRate.js";
import { Reimbursement, ReimbursementType } from "../../../codes/amo/AmoRateSearch.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import { required } from "../../../foundation/objects/required.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { getAllowanceDiverse } from "../../../records/acts/lookups/rows.js";
import type { AmoCoverage } from "../../../records/amo/coverages/AmoCoverage.js";
import { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import * as CdcSvRuleExceptionBuilder from "../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePrescriptionException } from "../../../records/ruleFailures/CdcSvRulePrescriptionException.js";
import { AmoRateInfos } from "./AmoRateInfos.js";
import { findAldRate } from "./aldRate.js";
import type { CoverageInfos } from "./CoverageInfos.js";
import type { InvoiceItemInfos } from "./InvoiceItemInfos.js";

/** The rate that the coverage gives the act. A reimbursed act at 0 % still waits for its base rate. */
export function regle_T02bis(this: InvoiceItemInfos): AmoRateInfos {
  const coverage = required(this, "currentCoverageInfos");
  this.assertCoverageKnowed();
  // The order matters: when the user has refused to force the ALD, findAldRate sets aldRelated to
  // false, and the row lookup then reads that flag. Run the other way round, the lookup would
  // still seek a row for ALD care. It may also throw the ALD question, which ends the calculation
  // here.
  const rate = findAldRate(this) ?? findBestRowRate(this, coverage);
  // A coverage may carry a forced ALD while the row found grants another exemption or none. The
  // mark is then cleared, so that it stays on rates exempted for the ALD.
  rate.coverageAldForcing &&= rate.exemptionCode === ExemptionCode.Ald;
  return rate;
}

/** The base rate of the act's allowance, from table 4. */
export function regle_T07(this: InvoiceItemInfos): AmoRateInfos {
  const row = getAllowanceDiverse(this.context.allowanceDiverses, this.allowanceCode);
  if (!row) {
    // A missing row stops the calculation. With an assumed base of 0, schemaST4bis would keep the
    // coverage rate without a sign that the table lacks the code.
    throw new CdcSvRuleException(
      this.circumstances.invoice,
      null,
      "Table AllowanceDiverse incomplète",
      `La table AllowanceDiverse ne contient pas les propriétés pour le code prestation <strong>${escapeText(this.allowanceCode)}</strong>.\n\nVeuillez compléter cette table pour ce code prestation.`,
    );
  }
  // FSV is the one exemption kept from the initial code; any other becomes NoExemption, because
  // the base rate doesn't stem from it.
  const rate = AmoRateInfos.outsideAld(
    this,
    this.amoRegimeCode === RegimeCode.Crpcen ? row.CrpcenRate : row.AmoRate,
    this.initialExemptionCode === ExemptionCode.Fsv ? ExemptionCode.Fsv : ExemptionCode.NoExemption,
  );
  rate.baseAmoRate = true;
  return rate;
}

function findBestRowRate(infos: InvoiceItemInfos, coverage: CoverageInfos): AmoRateInfos {
  // A HadSsiad invoice skips the narrowing by coverage text or code and takes a row chosen by
  // speciality alone.
  const row = infos.circumstances.secureType === SecureType.HadSsiad ? getHadSsiadRow(infos) : infos.getAmoCoverage();
  const atRefDate = getRowRate(infos, coverage, row);
  // Nothing can beat the full rate, so the clone and its second calculation are spared.
  const atItemDate = atRefDate.amoRate < AmoRate.Full ? findRateAtItemDate(infos, coverage) : null;
  // The day of the act must be strictly better. With 60 at the reference date and 70 on the act's
  // day, the 70 wins; with 70 on both, the reference date keeps the act.
  return atItemDate && atItemDate.amoRate > atRefDate.amoRate ? atItemDate : atRefDate;
}

function getHadSsiadRow(infos: InvoiceItemInfos): AmoCoverage {
  // Null means that no row of full cover lists the speciality. It is reported as a prescription to
  // update, with its date and prescriber to help the user find it.
  const row = infos.getAmoCoverageForHadSSiad();
  if (row) return row;
  const { invoice } = infos.circumstances;
  const day = Dates.getDefaultDateText(invoice?.PrescriptionDate);
  const date = day && ` du <strong>${day}</strong>`;
  const prescriber = invoice?.Prescriber
    ? ` de <strong>${escapeText(invoice.Prescriber.getFriendlyFullName())}</strong>`
    : "";
  const message =
    `La prescription HAD-SSIAD ${date} ${prescriber} contient d'anciennes données que vous devez mettre à jour.` +
    "<br/><br/>Pour cela, modifiez simplement la prescription puis enregistrez directement pour la mettre à jour.";
  throw CdcSvRuleExceptionBuilder.build(CdcSvRulePrescriptionException, invoice, null, message);
}

function getRowRate(infos: InvoiceItemInfos, coverage: CoverageInfos, row: AmoCoverage): AmoRateInfos {
  if (row.ReimbursementType !== Reimbursement.Yes) {
    // The qualifier tells this 0 from the 0 of a default rate below, which is still to be
    // completed.
    const rate = new AmoRateInfos(infos, 0, row.ExemptionCode);
    rate.qualifierCode = QualifierCode.NonRemboursableAMO;
    return rate;
  }
  // Here 0 is a placeholder. With a base rate of 60, schemaST4bis finds 0 below 60 and raises the
  // rate to 60.
  if (row.ExemptionType === ReimbursementType.DefaultRate) return new AmoRateInfos(infos, 0, ExemptionCode.NoExemption);
  if (row.ExemptionType === ReimbursementType.CoverageCode) return getRedirectedRate(infos, coverage, row);
  // Past this guard the row states its own rate, so an unknown kind can't be read as one.
  if (row.ExemptionType !== ReimbursementType.ExemptionCode) {
    throw new NotImplementedException(`si amoCoverage.ExemptionType == ${row.ExemptionType}`);
  }
  // Cards have a code for the FSV within the local plan; the FSV text stands for both plans.
  const isLocalFsv = row.ExemptionCode === ExemptionCode.Fsv && coverage.isCoverageText() && coverage.isLocalPlan();
  // The maximum can raise a local FSV rate but not lower it: a row already above LocalPlan keeps
  // its own rate.
  return new AmoRateInfos(infos, Math.max(row.Rate, isLocalFsv ? AmoRate.LocalPlan : 0), row.ExemptionCode);
}

/** The act takes the rate of the code that the row names, and keeps its own coverage. */
function getRedirectedRate(infos: InvoiceItemInfos, coverage: CoverageInfos, row: AmoCoverage): AmoRateInfos {
  const redirected = infos.clone();
  redirected.currentCoverageInfos?.updateOriginalCoverageCode(row.CoverageCodeResponse);
  // The check would take a code without Vitale data for a missing coverage.
  redirected.allowCheckCoverageKnowed &&= coverage.isCoverageCode();
  // Built from the infos of the act itself, to put its coverage back on a rate that was calculated
  // for another code. If the redirected row redirects in turn, this outer assignment runs last, so
  // the first coverage still wins.
  const { coverageCode, coverageText } = new AmoRateInfos(infos);
  return Object.assign(redirected.regle_T02bis(), { coverageCode, coverageText });
}

function findRateAtItemDate(infos: InvoiceItemInfos, coverage: CoverageInfos): AmoRateInfos | null {
  const date = infos.invoiceItemDate;
  // Without a date, or with the reference date itself, there is no second day to judge.
  if (!infos.mayLookAtItemDate() || isSameValue(date, infos.refDate) || Dates.isNullOrEmpty(date)) return null;
  // The clone reads its coverage anew for the act's day. With Vitale data this throws if the card
  // has no coverage period for that day.
  const atItemDate = infos.cloneAtItemDate();
  const isSameCode = atItemDate.currentCoverageInfos?.getOriginalCoverageCode() === coverage.getOriginalCoverageCode();
  // The same card code on both days would lead to the same rows, so the second calculation is
  // skipped. A coverage text goes through it even when unchanged.
  return coverage.isCoverageCode() && isSameCode ? null : atItemDate.regle_T02bis();
}
