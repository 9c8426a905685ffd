import type { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import type { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import type { Ngap } from "../ngap/Ngap.js";

/** What the increases of a session depend on in one of its acts. */
export interface TreatmentCareIncreaseInfo {
  /** Missing for an act that was keyed in by its code. */
  readonly NgapId?: string | null;
  readonly IncreaseCode?: FixedIncreaseCode | null;
  getTreatmentId(): string | null | undefined;
}

/** What they depend on in the treatment of an act. */
export interface TreatmentIncreaseAddingInfo {
  readonly Id: string | null;
  readonly MciPalliativeSupport?: boolean | null;
  readonly MciAddingDisabled?: boolean | null;
  readonly MauAddingDisabled?: boolean | null;
  /** For the MIP too. */
  readonly MieAddingDisabled?: boolean | null;
}

/** The acts of one patient at one passage. */
export interface CareSessionIncreaseInfo {
  readonly careDate: Date;
  readonly careLocation?: CareLocationType | null;
  /** Those that the acts use, each once and with its rules. */
  readonly careNgaps: readonly Ngap[];
  readonly treatmentCareIncreaseInfos: readonly TreatmentCareIncreaseInfo[];
  /** Each treatment once. */
  readonly treatmentIncreaseAddingInfos: readonly TreatmentIncreaseAddingInfo[];
}
