/*
 * Finds the conventions that apply to one support, by one of two paths. The constructor settles
 * the insurer's number and the criteria once, and both paths use them to filter the rows. In
 * single management a convention names its insurer in `AmcCode`; in separate management the
 * insurer is itself the signatory. `run` then writes the operator code on the rows found, which
 * belong to the tables, so a later search overwrites it.
 */
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { AmcNormedTableGroupedType } from "../../../codes/amcPhase/AmcNormedTableGroupedType.js";
import type { CategoryCode } from "../../../codes/people/professionals/CategoryCode.js";
import type { AbsAmcGroupingConvention } from "../../../records/amc/normedFiles/AbsAmcGroupingConvention.js";
import type { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import type { AmcGrouping } from "../../../records/amc/normedFiles/AmcGrouping.js";
import { amcCodeLength } from "../../../records/amc/normedFiles/AmcHelper.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { globals } from "../../../shared.js";
import { type AccessCriteria, getAccessCriteria } from "./accessCriteria.js";
import { getSearchedAmcCode } from "./correspondences.js";
import type { NormedTables } from "./NormedTables.js";

/**
 * Makes codes comparable whatever their leading zeros: "99999" and "0000099999" become equal. A
 * missing code turns into zeros only.
 */
const padded = (code: string | null) => (code ?? "").padStart(amcCodeLength, "0");

/**
 * In separate management a grouping holds for one type of convention, so the signatory alone isn't
 * enough: a grouping "88SP" doesn't open the conventions "88MU".
 */
const signatoryAndType = (row: AbsAmcGroupingConvention) => (row.SignatoryCode ?? "") + (row.ConventionType ?? "");

/**
 * The SESAM-Vitale search for the conventions of a complementary in single or separate management. Those signed by a
 * grouping to which the insurer belongs come before its own.
 */
export class ConventionSearch {
  /**
   * Empty when neither the support nor the correspondences give a number; most filters then drop
   * the condition on the insurer.
   */
  private readonly amcCode: string;
  private readonly criteria: AccessCriteria;

  constructor(
    private readonly tables: NormedTables,
    private readonly support: AmcSupportBase,
    private readonly category: CategoryCode,
  ) {
    this.amcCode = getSearchedAmcCode(tables, support);
    this.criteria = getAccessCriteria(support);
  }

  /** Notes on each row who is to settle the claim: its own operator, or else the insurer that was searched for. */
  run(): AmcConvention[] {
    const found = this.support.isSingleManagement() ? this.findForSingleManagement() : this.findForSeparateManagement();
    // An empty `OperatorCode` falls back too, and the result stays empty if there is no insurer's
    // number either.
    for (const convention of found) convention.ssvGroup1330_OperatorCode = convention.OperatorCode || this.amcCode;
    return found;
  }

  private findForSingleManagement(): AmcConvention[] {
    const conventions = this.tables.conventions.filter((row) => this.isForProfessional(row) && this.meetsCriteria(row));
    // Only the signatory links a grouping to its conventions here, as the type is already fixed by
    // the criteria.
    const signatories = new Set(this.findGroupings().map((grouping) => grouping.SignatoryCode));
    const grouped = conventions.filter((row) => row.isGrouped() && signatories.has(row.SignatoryCode));
    const ungrouped = conventions.filter((row) => row.ConventionGrouped === AmcNormedTableGroupedType.NotGrouped);
    // Without a number, all ungrouped rows count as direct.
    const direct = ungrouped.filter((row) => !this.amcCode || padded(row.AmcCode) === padded(this.amcCode));
    const found = [...grouped, ...direct];
    // The mandatory insurer pays, so a convention that covers it may serve an insurer that the tables don't name.
    return found.length ? found : ungrouped;
  }

  private findForSeparateManagement(): AmcConvention[] {
    // Numbers reserved for CMU or AME don't designate a real insurer, so they are refused before
    // any row is read.
    if (Mutnum.isCmuOrAmeTypeMutnum(this.amcCode)) throw Mutnum.buildReservedMutnumException(this.amcCode);
    const conventions = this.tables.conventions.filter((row) => !row.isRO() && this.isForProfessional(row));
    const signatories = new Set(this.findGroupings().map(signatoryAndType));
    // These rows aren't held to the criteria themselves: their grouping has already met them.
    const grouped = conventions.filter((row) => signatories.has(signatoryAndType(row)));
    const direct = conventions.filter(
      (row) => padded(row.SignatoryCode) === padded(this.amcCode) && this.meetsCriteria(row),
    );
    // A row reached both ways is kept once, at its first place, so the grouped ones stay in front.
    return [...new Set([...grouped, ...direct])];
  }

  private findGroupings(): AmcGrouping[] {
    // The grouping's insurer code may be a pattern: `12345?` covers 123456 but not 555.
    return this.tables.groupings.filter(
      (row) =>
        this.isForProfessional(row) && (!this.amcCode || row.isLikeAmcCode(this.amcCode)) && this.meetsCriteria(row),
    );
  }

  private isForProfessional(row: AbsAmcGroupingConvention): boolean {
    // Both must be equal: a row with category 0 isn't taken as valid for all.
    return row.SpecialityCode === globals.KelmConfig.specialityCode && row.CategoryCode === this.category;
  }

  private meetsCriteria(row: AbsAmcGroupingConvention): boolean {
    if (!this.criteria?.length) return true;
    // One matching criterion is enough.
    return this.criteria.some((criterion) =>
      row.isLikeCriterion(criterion.conventionType, criterion.secondaryEndPoint),
    );
  }
}
