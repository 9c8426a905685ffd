/*
 * Decides which increases one care session carries, from the acts, treatments and NGAP rules given
 * to the constructor. Nothing is stored between calls, so the methods need no particular order. An
 * act leads to its NGAP rule of the care date, which gives its code and what may be added, and to
 * its treatment, which tells what is switched off. Manual increases are recognised by that code,
 * automatic ones by rule, treatment, location, number of acts or age. An MCI shuts out the MAU,
 * and a manual age increase shuts out the automatic ones.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { single } from "../../../foundation/lists/elements.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { distinct, toDictionary } from "../../../foundation/lists/querying.js";
import type { Patient } from "../../people/patients/Patient.js";
import type { Allowance } from "../allowances/Allowance.js";
import type { AllowanceAssociation } from "../allowances/AllowanceAssociation.js";
import type { AllowanceBeneficiary } from "../allowances/AllowanceBeneficiary.js";
import { getAgeAutomaticIncreaseAllowanceCode } from "../lookups/ageIncreases.js";
import { getAllowance } from "../lookups/rows.js";
import type { Ngap } from "../ngap/Ngap.js";
import type { NgapRule } from "../ngap/NgapRule.js";
import type {
  CareSessionIncreaseInfo,
  TreatmentCareIncreaseInfo,
  TreatmentIncreaseAddingInfo,
} from "./CareSessionIncreaseInfo.js";

/** The tables that decide the increases for age; without any one of them there is none. */
export type AgeTables = [
  allowances: readonly Allowance[] | null | undefined,
  associations: readonly AllowanceAssociation[] | null | undefined,
  beneficiaries: readonly AllowanceBeneficiary[] | null | undefined,
];

/** Tells which increases a care session carries. A manual one is an act of its own; an automatic one is added. */
export class CareSessionIncreaseManager {
  constructor(readonly careSessionInfo: CareSessionIncreaseInfo) {}

  private get cares(): readonly TreatmentCareIncreaseInfo[] {
    return this.careSessionInfo.treatmentCareIncreaseInfos;
  }

  getNgap(ngapId: string): Ngap {
    return single(this.careSessionInfo.careNgaps, ({ Id }) => Id === ngapId);
  }

  getTreatmentInfo(treatmentId: string | null | undefined): TreatmentIncreaseAddingInfo {
    return single(this.careSessionInfo.treatmentIncreaseAddingInfos, ({ Id }) => Id === treatmentId);
  }

  /** Only the NGAP rule of the day counts, never the code that was keyed in. */
  getAllowanceCode({ NgapId }: TreatmentCareIncreaseInfo): string {
    return NgapId ? this.getNgap(NgapId).defaultAllowanceCode(this.careSessionInfo.careDate) : AllowanceCode.None;
  }

  isAllowanceCode(care: TreatmentCareIncreaseInfo, codes: readonly string[]): boolean {
    return codes.includes(this.getAllowanceCode(care));
  }

  /** Also where the travel isn't billed. */
  isCaresAtHomeExecuted(): boolean {
    // A missing location counts as `None` and so not as home; `Gratuit` does count, since only
    // `None` and `Cabinet` are excluded.
    const location = this.careSessionInfo.careLocation ?? CareLocationType.None;
    return location !== CareLocationType.None && location !== CareLocationType.Cabinet;
  }

  /**
   * One act is enough, but it must meet both conditions itself: a rule that allows the increase
   * doesn't help if the treatment of that same act disables it. Acts without an NGAP have no rule
   * and never qualify.
   */
  isIncreaseAddingAllowed(
    isDisabled: (treatment: TreatmentIncreaseAddingInfo) => boolean | null | undefined,
    isAllowed: (rule: NgapRule) => boolean | null | undefined,
  ): boolean {
    return this.cares.some((care) => {
      if (isDisabled(this.treatmentOf(care)) || !care.NgapId) return false;
      return isAllowed(this.getNgap(care.NgapId).getProperRule(this.careSessionInfo.careDate));
    });
  }

  // Night.

  isFixedNightIncrease(): boolean {
    // Reads the code set on the act, unlike the midnight increase, which is an act of its own.
    return this.cares.some(({ IncreaseCode }) => IncreaseCode === FixedIncreaseCode.Night);
  }

  isMidnightIncrease(): boolean {
    return this.holds(AllowanceCode.MM);
  }

  isNightIncrease(): boolean {
    return this.isMidnightIncrease() || this.isFixedNightIncrease();
  }

  // Coordination (MCI).

  isMciPalliativeSupport(): boolean {
    // Goes through the acts, so a treatment that none of them belongs to has no effect.
    return this.cares.some((care) => this.treatmentOf(care).MciPalliativeSupport);
  }

  isMciAddingAllowed(): boolean {
    return this.isIncreaseAddingAllowed(
      (treatment) => treatment.MciAddingDisabled,
      (rule) => rule.AddMciAllowance,
    );
  }

  /** Palliative care at home earns it whatever the acts, and even where adding is switched off. */
  isAutomaticMci(): boolean {
    // The location comes first: at the cabinet, neither palliative support nor a rule earns an
    // automatic MCI.
    return this.isCaresAtHomeExecuted() && (this.isMciPalliativeSupport() || this.isMciAddingAllowed());
  }

  isManualMci(): boolean {
    return this.holds(AllowanceCode.MCI);
  }

  isMci(): boolean {
    return this.isManualMci() || this.isAutomaticMci();
  }

  // Single act (MAU).

  isMauAddingAllowed(): boolean {
    return this.isIncreaseAddingAllowed(
      (treatment) => treatment.MauAddingDisabled,
      (rule) => rule.AddMauAllowance,
    );
  }

  isAutomaticMau(): boolean {
    // Acts without an NGAP count in the length too, so IM beside one of them gets no automatic
    // MAU.
    return this.cares.length === 1 && this.isMauAddingAllowed();
  }

  isManualMau(): boolean {
    return this.holds(AllowanceCode.MAU);
  }

  /** The two don't add up, and the MCI is worth more. */
  isMau(): boolean {
    // The MCI must be ruled out first, since a rule may allow both: PSTD in 2022 carries the MCI
    // at home, but the MAU at the cabinet, where no automatic MCI is possible.
    return !this.isMci() && (this.isManualMau() || this.isAutomaticMau());
  }

  // Age (MIE, MIP).

  isManualAgeIncreaseAllowanceCodes(): boolean {
    return this.holds(...AllowanceCode.getAgeAutomaticIncreaseAllowanceCodes());
  }

  getAllowedAgeIncreaseAllowanceCodes(
    patient: Patient,
    ...[allowances, associations, beneficiaries]: AgeTables
  ): AllowanceCode[] {
    if (!allowances || !associations || !beneficiaries) return [];
    const { careDate } = this.careSessionInfo;
    const allowancesByCode = toDictionary(allowances, (row) => row.AllowanceCode);
    const tables = { allowancesByCode, associations, beneficiaries, actDate: careDate };
    // Acts drop out in turn: those whose treatment disables age increases, then those whose code
    // has no support row. Each remaining code gives one increase at most, and `?? []` lets
    // `flatMap` leave out a code that has none.
    const increases = this.cares
      .filter((care) => !this.treatmentOf(care).MieAddingDisabled)
      .map((care) => this.getAllowanceCode(care))
      .filter((code) => getAllowance(allowances, code)?.isSupport())
      .flatMap((code) => getAgeAutomaticIncreaseAllowanceCode(patient, code, tables) ?? []);
    // Several acts may earn the same increase, which is listed once; sorting makes the result
    // independent of the order of the acts.
    return orderBy(distinct(increases));
  }

  getAutomaticAgeIncreaseAllowanceCodes(patient: Patient, ...tables: AgeTables): AllowanceCode[] {
    // A single manual MIE or MIP act stops the automatic ones for the whole session, not just for
    // its own treatment.
    return this.isManualAgeIncreaseAllowanceCodes() ? [] : this.getAllowedAgeIncreaseAllowanceCodes(patient, ...tables);
  }

  /**
   * Underlies the manual increases: one act whose code under the rule of the care date is among
   * `codes` is enough.
   */
  private holds(...codes: readonly string[]): boolean {
    return this.cares.some((care) => this.isAllowanceCode(care, codes));
  }

  private treatmentOf(care: TreatmentCareIncreaseInfo): TreatmentIncreaseAddingInfo {
    return this.getTreatmentInfo(care.getTreatmentId());
  }
}
