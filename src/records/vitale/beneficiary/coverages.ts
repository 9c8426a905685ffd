/*
 * Works out which mandatory cover and rights a Vitale beneficiary has at a date, and copies that
 * cover into an AMO support. The functions take the beneficiary as "this" and read its
 * VitaleCoverages and VitaleAmoRights. The coverage code, the ADRi check and the support text go
 * through getVitaleCoverage, so they agree on the period chosen.
 */
import type { AmoRightsReferenceDateInfo } from "../../../codes/amo/AmoRightsReferenceDateType.js";
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { addDays } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { guarded } from "../../../foundation/exceptions/guarded.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import type { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import { RightsPeriod } from "../../amc/rights/RightsPeriod.js";
import { AmoCoverage } from "../../amo/coverages/AmoCoverage.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import type { PrescribedCare } from "../../amo/support/suitsADRiDatas.js";
import { suitsADRiDatas } from "../../amo/support/suitsADRiDatas.js";
import type { VitaleCoverage } from "../rights/VitaleCoverage.js";
import { clearEndedAld } from "./clearEndedAld.js";
import { loadCoverageTexts } from "./loadCoverageTexts.js";
import type { VitaleBeneficiaryGeneric } from "./VitaleBeneficiaryGeneric.js";

/** The card dates a maternity from the planned birth; the end that the user entered moves its bounds. */
export function getVitaleCoverage(
  this: VitaleBeneficiaryGeneric,
  refDate: Date,
  maternityEnd?: Date | null,
): VitaleCoverage | null {
  const coverage = coverageAt(this, refDate);
  if (!coverage || Dates.isNullOrEmpty(maternityEnd)) return coverage;
  // A difference of zero counts as maternity, so the entered end is itself still a maternity day.
  const isMaternity = Dates.getDays(maternityEnd, refDate) <= 0;
  if (isMaternity === coverage.isMaternityCoverage()) return coverage;

  // An open bound has no neighbour. The lookup lands one day outside the period, so a gap between
  // periods also gives null.
  const beside = (bound: Date | null, days: number) =>
    Dates.isNullOrEmpty(bound) ? null : coverageAt(this, addDays(bound, days));
  // The card says maternity but the entered end has passed. With a card maternity from 1 March to
  // 30 June, an entered end of 10 June and a care on 15 June, this takes the coverage of 1 July,
  // else that of the last day of February, else the maternity itself.
  if (!isMaternity) return beside(coverage.CoverageEnd, 1) ?? beside(coverage.CoverageBegin, -1) ?? coverage;
  // Here the entered end is later than the card's. If the card's maternity stops on 30 June and
  // the user entered 10 July, a care on 5 July falls in the next period, and the day before that
  // period leads back to the maternity.
  const previous = beside(coverage.CoverageBegin, -1);
  return previous?.isMaternityCoverage() ? previous : coverage;
}

/**
 * Zero means that no coverage holds at the date.
 */
export function getCoverageCode(this: VitaleBeneficiaryGeneric, refDate: Date): number {
  return this.getVitaleCoverage(refDate)?.getCoverageCode() ?? 0;
}

export function getVitaleCoveragesDataSource(this: VitaleBeneficiaryGeneric): eVitaleDataSource {
  return this.getVitaleDataSource();
}

export function isAmoRightsOpened(this: VitaleBeneficiaryGeneric, refDate: Date): boolean {
  return this.VitaleAmoRights?.some((right) => Dates.isBetween(refDate, right.RightsBegin, right.RightsEnd)) ?? false;
}

export function getNearestAmoRightsPeriod(this: VitaleBeneficiaryGeneric, refDate: Date): RightsPeriod | null {
  return RightsPeriod.getNearestRightsPeriod(RightsPeriod.toRightsPeriods(this.VitaleAmoRights), refDate);
}

export function getObsoleteVitaleAmoRightsMessageHtml(
  this: VitaleBeneficiaryGeneric,
  refDateInfo: AmoRightsReferenceDateInfo,
): string {
  return RightsPeriod.getObsoleteVitaleRightsMessageHtml(
    "AMO",
    RightsPeriod.toRightsPeriods(this.VitaleAmoRights),
    refDateInfo,
  );
}

export function isADRiDatasUsable(this: VitaleBeneficiaryGeneric, care: PrescribedCare): boolean {
  if (this.getVitalePriorityLevelDataSource() !== eVitaleDataSource.ADRiQuery) return false;
  // No maternity end is passed, so ALD is judged on the card's own periods.
  return suitsADRiDatas((date) => this.getVitaleCoverage(date)?.isAldCoverage() ?? false, care);
}

/** Gives a support the coverage of a date: at once with the tables, or once they are loaded. */
export function updateCoverageText(
  this: VitaleBeneficiaryGeneric,
  refDate: Date,
  support: AmoSupport,
  contextOrCallback: AmoRateGettingContext | ((success: boolean) => void),
): void {
  if (typeof contextOrCallback !== "function") {
    applyCoverage(this.getVitaleCoverage(refDate), support, contextOrCallback);
    // This runs even when no coverage was found and applyCoverage changed nothing.
    clearEndedAld(this, refDate, support);
    return;
  }
  loadCoverageTexts((context) =>
    guarded(contextOrCallback, [false], (done) => {
      // The second call has a context, so it takes the synchronous branch above and the support is
      // filled before done reports success. A null context leaves the support as it was and
      // reports false.
      if (context) this.updateCoverageText(refDate, support, context);
      done(context !== null);
    }),
  );
}

/** Coverage periods never overlap: two at one date are a failure. */
const coverageAt = (beneficiary: VitaleBeneficiaryGeneric, date: Date): VitaleCoverage | null =>
  singleOrDefault(beneficiary.VitaleCoverages ?? [], null, (coverage) =>
    Dates.isBetween(date, coverage.CoverageBegin, coverage.CoverageEnd),
  );

function applyCoverage(coverage: VitaleCoverage | null, support: AmoSupport, context: AmoRateGettingContext): void {
  if (!coverage) return;
  const code = coverage.getCoverageCode();
  support.AmoCoverageText = context.getCoverageTextFromCoverageCode(code);
  // Drops the end left by an earlier coverage before applyAldTo works on the support.
  support.AmoCoverageEnd = null;
  support.LocalPlan = AmoCoverage.isLocalPlan(code);
  coverage.applyAldTo(support);
}
