import * as Dates from "../../../foundation/dates/Dates.js";
import { AmoCoverage } from "../../amo/coverages/AmoCoverage.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { getFsvFieldValueString, toFsvDate } from "../../groups/formats/fsvFields.js";
import { Group106 } from "../../groups/vitale/Group106.js";
import { hasSameFields } from "../frame/hasSameFields.js";
import { VitaleItemBase } from "../frame/VitaleItemBase.js";
import { WithBeneficiaryId } from "../frame/WithBeneficiaryId.js";

/** A period during which one coverage code, and so one rate, applies to a beneficiary. A missing bound is open. */
export abstract class VitaleCoverage extends WithBeneficiaryId(VitaleItemBase) {
  CoverageBegin: Date | null = null;
  CoverageEnd: Date | null = null;
  /** 1 to 3 mark a long-term illness. */
  AldCode = 0;
  /** The situation code; its first two of four digits are the regime. */
  ContextCode = 0;

  isSameVitaleDatas(other: VitaleCoverage): boolean {
    return hasSameFields(this, other, ["AldCode", "ContextCode", "CoverageBegin", "CoverageEnd"]);
  }

  getCoverageCode(): number {
    return this.AldCode * 10000 + this.ContextCode;
  }

  isAldCoverage(): boolean {
    return AmoCoverage.isAldBeneficiary(this.getCoverageCode());
  }

  isAskingForSncfPrescriber(): boolean {
    return AmoCoverage.isAskingForSncfPrescriber(this.ContextCode);
  }

  isMaternityCoverage(): boolean {
    return AmoCoverage.isMaternity(this.ContextCode);
  }

  /** Another coverage leaves the support's ALD as it is: the user may have typed it. */
  applyAldTo(support: AmoSupport): void {
    if (!this.isAldCoverage()) return;
    support.AldBeneficiary = true;
    support.AldBeneficiaryBegin = this.CoverageBegin;
    support.AldBeneficiaryEnd = this.CoverageEnd;
  }

  getCoveragePeriodeText(): string {
    const [begin, end] = [Dates.getDefaultDateText(this.CoverageBegin), Dates.getDefaultDateText(this.CoverageEnd)];
    if (begin) return end ? `du ${begin} Au ${end}` : `à partir du ${begin}`;
    return end ? `jusqu'au ${end}` : "illimité";
  }

  getFormattedCodeSituation(): string {
    return getFsvFieldValueString(this.ContextCode, 4);
  }

  toGroup106(): Group106 {
    const group = new Group106();
    group.P01 = toFsvDate(this.CoverageBegin, true);
    group.P02 = toFsvDate(this.CoverageEnd, true);
    group.P03 = getFsvFieldValueString(this.AldCode);
    group.P04 = this.getFormattedCodeSituation();
    return group;
  }
}
