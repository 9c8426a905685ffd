import { single } from "../../../foundation/lists/elements.js";
import type { Constructor, CtorMappings } from "../../../foundation/model/CtorMapping.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import type { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import { engine, globals } from "../../../shared.js";
import type { VitaleAmcSupportBase } from "../../amc/support/VitaleAmcSupportBase.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import type { Patient } from "../../people/patients/Patient.js";
import type { IBeneficiaryInfo } from "../beneficiary/IBeneficiaryInfo.js";
import { VitaleBeneficiaryGeneric } from "../beneficiary/VitaleBeneficiaryGeneric.js";
import { hasSameFields } from "../frame/hasSameFields.js";
import { sharedWithView } from "../frame/sharedWithView.js";
import type { VitaleItemBase } from "../frame/VitaleItemBase.js";
import { WithBeneficiaryId } from "../frame/WithBeneficiaryId.js";
import type { EnteredWorkAccident, VitaleAt } from "../workAccidents/VitaleAt.js";
import type { VitaleWorkAccident } from "../workAccidents/VitaleWorkAccident.js";
import * as adriCalls from "./adriCalls.js";
import * as cardGroups from "./cardGroups.js";
import { chosenBeneficiary } from "./chosenBeneficiary.js";
import * as display from "./display.js";
import * as patientFilling from "./patientFilling.js";
import { insuredFields, VitaleBase } from "./VitaleBase.js";
import type { VitaleFamilyAmoService } from "./VitaleFamilyAmoService.js";

type Delivery<T> = (success: boolean, result: T | null) => void;

/** What is only half filled isn't handed over. */
const deliver =
  <T>(result: T, callback: Delivery<T>) =>
  (success: boolean) =>
    callback(success, success ? result : null);

/** All that one card read, or one answer of the rights service, says of an insured person and their family. */
export abstract class VitaleGeneric extends WithOperations(
  WithBeneficiaryId(VitaleBase),
  display,
  sharedWithView(cardGroups),
  sharedWithView(patientFilling),
) {
  /** The chosen one. It stands before the list, because a request writes an object only at its first place. */
  VitaleBeneficiary: VitaleBeneficiaryGeneric | null = null;
  VitaleFamilyAmoService: VitaleFamilyAmoService | null = null;
  VitaleWorkAccident: VitaleWorkAccident | null = null;
  VitaleBeneficiaries: VitaleBeneficiaryGeneric[] | null = null;
  /** What proves the mandatory rights; only the rights service gives it. */
  ADRiRightsSupportCode?: string | null;

  static readonly getADRiCallTypeForRegulationPayingThird = adriCalls.getADRiCallTypeForRegulationPayingThird;
  static readonly getADRiCallType = adriCalls.getADRiCallType;

  static matchBeneficiary(vitale: VitaleGeneric, expected: IBeneficiaryInfo): VitaleBeneficiaryGeneric[] {
    if (expected.RegimeCode && expected.RegimeCode !== vitale.RegimeCode) return [];
    return VitaleBeneficiaryGeneric.matchBeneficiary(vitale, vitale.VitaleBeneficiaries ?? [], expected);
  }

  /** A support of the source's class, still without fund and coverage text. */
  abstract _buildAmoSupport(): AmoSupport;

  /** The date whose coverage the supports show. */
  abstract _getCoverageDate(): Date;

  protected abstract _getVitaleBeneficiaryClass(): Constructor<VitaleBeneficiaryGeneric>;
  protected abstract _getVitaleWorkAccidentClass(): Constructor<VitaleWorkAccident>;
  protected abstract _getVitaleFamilyAmoServiceClass(): Constructor<VitaleFamilyAmoService>;

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      VitaleBeneficiary: new CtorMappingInfoObject(this._getVitaleBeneficiaryClass()),
      VitaleBeneficiaries: new CtorMappingInfoArray(this._getVitaleBeneficiaryClass()),
      VitaleWorkAccident: new CtorMappingInfoObject(this._getVitaleWorkAccidentClass()),
      VitaleFamilyAmoService: new CtorMappingInfoObject(this._getVitaleFamilyAmoServiceClass()),
    };
  }

  /** A request leaves a null in the list where the chosen beneficiary stood. */
  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    const entries = this.VitaleBeneficiaries ?? [];
    const gap = entries.findIndex((entry) => entry == null);
    if (gap < 0) return;
    this.VitaleBeneficiaries = entries.flatMap(
      (entry, index) => (index === gap ? this.VitaleBeneficiary : entry) ?? [],
    );
  }

  /** A host chooses among all who are on the card; a web page has chosen before it sends. */
  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    if (name === "VitaleBeneficiaries" && globals.KelmConfig.isInHtml) return false;
    return super._isPropertySerializable(name, bag);
  }

  /** Of the beneficiaries, only the chosen one counts. */
  isSameVitaleDatas(other: VitaleItemBase | null | undefined): boolean {
    return (
      other instanceof VitaleGeneric &&
      hasSameFields(this, other, insuredFields) &&
      this.areSameDatas(this.VitaleBeneficiary, other.VitaleBeneficiary) &&
      this.areSameDatas(this.VitaleFamilyAmoService, other.VitaleFamilyAmoService) &&
      this.areSameDatas(this.VitaleWorkAccident, other.VitaleWorkAccident)
    );
  }

  isSameBeneficiary(other: VitaleGeneric | null | undefined, includeBeneficiaryType = false): boolean {
    if (!other || !hasSameFields(this, other, ["SocialSecurityNumber", "SocialSecurityNumberKey", "RegimeCode"]))
      return false;
    const beneficiaryOf = (vitale: VitaleGeneric) =>
      vitale.VitaleBeneficiary ?? single(vitale.VitaleBeneficiaries ?? []);
    return beneficiaryOf(this).isSameBeneficiary(beneficiaryOf(other), includeBeneficiaryType);
  }

  /** A new AMO support, whose fund has its codes only. Its coverage text needs the tables, or a wait for them. */
  toAmoSupport(context?: AmoRateGettingContext): AmoSupport;
  toAmoSupport(callback: Delivery<AmoSupport>): void;
  toAmoSupport(source?: AmoRateGettingContext | Delivery<AmoSupport>): AmoSupport {
    const support = this._buildAmoSupport();
    support.Amo = this.toAmo();
    if (!source) return support;
    const contextOrCallback = typeof source === "function" ? deliver(support, source) : source;
    chosenBeneficiary(this).updateCoverageText(this._getCoverageDate(), support, contextOrCallback);
    return support;
  }

  /** Null where the chosen beneficiary has neither a complementary nor an AMO service. */
  toVitaleAmcSupport(keepIncompleteDreAddress = false): VitaleAmcSupportBase | null {
    return chosenBeneficiary(this).toAmcSupportFromVitaleDatas(this.toAmoSupport(), keepIncompleteDreAddress);
  }

  /** A new patient, or null after a failure. */
  toPatientIncludingCoverageText(): Promise<Patient | null>;
  toPatientIncludingCoverageText(callback: Delivery<Patient>): void;
  toPatientIncludingCoverageText(callback?: Delivery<Patient>): Promise<Patient | null> | undefined {
    if (!callback)
      return new Promise((resolve) => this.toPatientIncludingCoverageText((_, patient) => resolve(patient)));
    const patient = new engine.Patient();
    this.fillPatient(patient, true, deliver(patient, callback));
    return undefined;
  }

  /** Without work-accident data, the insured's own fund is still a choice. */
  getVitaleAts(): VitaleAt[] {
    return (this.VitaleWorkAccident ?? new (this._getVitaleWorkAccidentClass())()).toVitaleAts(this);
  }

  getVitaleAt(entered: EnteredWorkAccident): VitaleAt | null {
    return this.getVitaleAts().find((entry) => entry.isSameVitaleAt(entered)) ?? null;
  }

  /** The entries of the work-accident data, for a screen that only shows when there are some. */
  getVitaleWorkAccidentAt(): VitaleAt[] {
    return this.VitaleWorkAccident?.toVitaleAts(this) ?? [];
  }
}
