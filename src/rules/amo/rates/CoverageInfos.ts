import { Response } from "../../../codes/amo/AmoRateSearch.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { AmoCoverage } from "../../../records/amo/coverages/AmoCoverage.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";

/** A number is the code that a card or ADRi gives; a text is what the professional chose without them. */
export type Coverage = number | string;

/** The ALD digit of a forced code. */
const forcedAld = 10000;

/** The AMO coverage that applies on one day. Without a text it counts as a code, be that 0. */
export class CoverageInfos {
  private coverageCode: number;
  private readonly coverageText: string;

  constructor(
    private readonly amoSupport: AmoSupport | null = null,
    private readonly refDate: Date = emptyDate(),
    coverage: Coverage = amoSupport?.AmoCoverageText ?? "",
    private aldForcing = false,
    /** The coverage was taken for a birth on another day than planned. */
    private readonly maternityForcing = false,
  ) {
    this.coverageCode = typeof coverage === "number" ? coverage : 0;
    this.coverageText = typeof coverage === "string" ? coverage : "";
  }

  clone(): CoverageInfos {
    return Object.assign(new CoverageInfos(), this);
  }

  setAldForcing(aldForcing: boolean): void {
    this.aldForcing = aldForcing;
  }

  getOriginalCoverageCode(): number {
    return this.coverageCode;
  }

  updateOriginalCoverageCode(coverageCode: number): void {
    this.coverageCode = coverageCode;
  }

  getOriginalCoverageText(): string {
    return this.coverageText;
  }

  /** The code with the ALD forced, where the user accepted that or the support declares an ALD for the day. */
  getCoverageCode(): number {
    if (this.isCoverageText()) {
      throw new NotImplementedException(
        "Il n'est pas possible d'obtenir un code couverture car un libellé de couverture a été sélectionné.",
      );
    }
    if (AmoCoverage.isAldBeneficiary(this.coverageCode)) return this.coverageCode;
    return this.aldForcing || this.isInDeclaredAld() ? forcedAld + this.getSituationCode() : this.coverageCode;
  }

  /** Throws for a text. */
  getAldCode(): number {
    return AmoCoverage.getAldCode(this.getCoverageCode());
  }

  getSituationCode(coverageCode = this.coverageCode): number {
    return AmoCoverage.getSituationCode(coverageCode);
  }

  getCoverageRegimeCode(): string {
    return this.isCoverageText() ? "" : AmoCoverage.getRegimeCode(this.coverageCode);
  }

  getAmoRegimeCode(): string {
    return this.amoSupport?.Amo?.RegimeCode ?? "";
  }

  /** Throws for a text, which is never forced. */
  isAldForcing(): boolean {
    return this.getAldCode() !== AmoCoverage.getAldCode(this.coverageCode);
  }

  isMaternityForcing(): boolean {
    return this.maternityForcing;
  }

  isCoverageText(coverage?: Coverage | null): boolean {
    return coverage == null ? this.coverageCode === 0 && this.coverageText !== "" : typeof coverage === "string";
  }

  isCoverageCode(coverage?: Coverage | null): boolean {
    return !this.isCoverageText(coverage);
  }

  /** The support's own flag has no say about a coverage that is given. */
  isLocalPlan(coverage?: Coverage | null): boolean {
    if (coverage !== undefined) return AmoCoverage.isLocalPlan(coverage);
    if (this.amoSupport?.LocalPlan) return true;
    return AmoCoverage.isLocalPlan(this.isCoverageText() ? this.coverageText : this.coverageCode);
  }

  isCoverageTextAld(): boolean {
    if (!this.isCoverageText() || !this.coverageText.includes("ALD")) return false;
    return !this.amoSupport?.AldBeneficiary || this.isInDeclaredAld();
  }

  /** Forced or not. */
  showsAld(): boolean {
    return this.isCoverageText() ? this.isCoverageTextAld() : AmoCoverage.isAldBeneficiary(this.getCoverageCode());
  }

  /** The table doesn't ask whether an act is related to the ALD under a code that has none. */
  getAldResponseToTreat(aldRelated: boolean): Response {
    if (this.isCoverageCode() && !this.showsAld()) return Response.Ignore;
    return aldRelated ? Response.Yes : Response.No;
  }

  private isInDeclaredAld(): boolean {
    const support = this.amoSupport;
    if (!support?.AldBeneficiary) return false;
    return Dates.isBetween(this.refDate, support.AldBeneficiaryBegin, support.AldBeneficiaryEnd);
  }
}
