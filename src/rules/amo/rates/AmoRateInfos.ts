import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import type { InvoiceItemInfos } from "./InvoiceItemInfos.js";

/** One result of the search for an AMO rate, with the coverage and the day for which it was found. */
export class AmoRateInfos {
  refDate: Date;
  /** With the ALD forced where it is; 0 for a coverage text. */
  coverageCode = 0;
  /** Empty for a coverage code, and for a text that the table doesn't know. */
  coverageText = "";
  coverageAldForcing = false;
  coverageMaternityForcing = false;
  /** The regime within the coverage code. */
  coverageRegimeCode: string;
  /** The coverage is one of Alsace-Moselle. */
  localPlan: boolean;
  /** The rate is that of the allowance, not of the coverage. */
  baseAmoRate = false;
  qualifierCode: string;

  constructor(
    infos: InvoiceItemInfos,
    /** In per cent. */
    public amoRate = 0,
    public exemptionCode = "",
  ) {
    const coverage = infos.currentCoverageInfos;
    this.refDate = infos.refDate;
    this.qualifierCode = infos.initialQualifierCode;
    this.coverageRegimeCode = coverage?.getCoverageRegimeCode() ?? "";
    this.localPlan = coverage?.isLocalPlan() ?? false;
    if (coverage?.isCoverageText()) {
      this.coverageText = coverage.getOriginalCoverageText();
    } else if (coverage) {
      this.coverageCode = coverage.getCoverageCode();
      this.coverageAldForcing = coverage.isAldForcing();
      this.coverageMaternityForcing = coverage.isMaternityForcing();
    }
  }

  /** A rate that owes nothing to the ALD doesn't force it, even under a forced code. */
  static outsideAld(infos: InvoiceItemInfos, amoRate: number, exemptionCode: string): AmoRateInfos {
    const rate = new AmoRateInfos(infos, amoRate, exemptionCode);
    rate.coverageAldForcing = false;
    return rate;
  }

  clone(): AmoRateInfos {
    return Object.assign(Object.create(AmoRateInfos.prototype), this);
  }

  isReimbursed(): boolean {
    return this.qualifierCode !== QualifierCode.NonRemboursableAMO;
  }

  /** The exemption stays. */
  dropRate(): void {
    this.amoRate = 0;
    this.baseAmoRate = false;
  }
}
