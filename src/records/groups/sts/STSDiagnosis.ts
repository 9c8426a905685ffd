import { StsDiaLevel, StsDiaLevelHelper } from "../../../codes/amcPhase/StsDiaLevel.js";
import { StsErrorCode } from "../../../codes/amcPhase/StsErrorCode.js";
import { first } from "../../../foundation/lists/elements.js";
import { globals } from "../../../shared.js";
import type { Group3750 } from "./Group3750.js";

/** The errors by which the STS say that they can't price the invoice at all. */
const unablePricingCodes: readonly number[] = [103, 200, 211, 216, 401, 403, 420, 512];

/** What the STS had to say about one invoice, or about one of its lines. */
export class STSDiagnosis {
  /** The highest of the groups' levels. */
  level: StsDiaLevel;

  constructor(public groups3750: Group3750[]) {
    this.level = Math.max(StsDiaLevel.None, ...groups3750.map((group) => group.getStsDiagLevel()));
  }

  getLevelFirstGroup3750(): Group3750 {
    return first(this.getLevelGroups());
  }

  getLevelStsErrorCode(): number {
    return this.getLevelGroups()[0]?.getStsDiagErrorCode() ?? StsErrorCode.None;
  }

  isUnablePricingErrorCode(): boolean {
    return this.getLevelGroups().some((group) => unablePricingCodes.includes(group.getStsDiagErrorCode()));
  }

  isBlockingLevel(): boolean {
    return StsDiaLevelHelper.isBlockingLevel(this.level);
  }

  getStsDiagLevelMessageInfosTextAndSolution(): string {
    return describe(this.getLevelGroups());
  }

  getStsDiagMessageInfosTextAndSolution(): string {
    return describe(this.groups3750);
  }

  getBlockingLevelStsDiagMessageInfosTextAndSolution(): string {
    return describe(this.groups3750.filter((group) => group.getStsDiagLevel() >= StsDiaLevel.Blocking));
  }

  private getLevelGroups(): Group3750[] {
    return this.groups3750.filter((group) => group.getStsDiagLevel() === this.level);
  }
}

/** Comments are only for a practice that has asked for them. */
const isShown = (group: Group3750) =>
  group.getStsDiagLevel() !== StsDiaLevel.Comment || globals.KelmConfig.stsParams?.IsStsCommentVisible;

const describe = (groups: readonly Group3750[]): string =>
  groups
    .filter(isShown)
    .map((group) => group.getStsDiagMessageInfosTextAndSolution())
    .join("\n\n");
