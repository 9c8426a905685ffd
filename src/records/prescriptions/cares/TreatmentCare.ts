import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { RatioHelper } from "../../../codes/acts/RatioHelper.js";
import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { toTime } from "../../../foundation/dates/arithmetic.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { defaultHourFormat } from "../../../foundation/objects/Values.js";
import { Ngap } from "../../acts/ngap/Ngap.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { BDK } from "../../people/medicalFile/BDK.js";
import { getAgendaSlotMinutes } from "../../planning/agendaSlot.js";
import { WithIsDeletedMedicalObject } from "../WithIsDeletedMedicalObject.js";
import { applyNgap } from "./applyNgap.js";
import * as careChecks from "./careChecks.js";
import * as careQuotation from "./careQuotation.js";
import * as careResets from "./careResets.js";
import { TreatmentCareAgreement } from "./TreatmentCareAgreement.js";
import { WithoutNgapTreatmentCareInfo } from "./WithoutNgapTreatmentCareInfo.js";

/**
 * A care act, given at its hour on every session of its treatment. It has no quantity or coefficient of its own:
 * they come from the rule of its NGAP act at a date, or from what was typed in place of an NGAP act, never from both.
 */
export class TreatmentCare extends WithOperations(WithIsDeletedMedicalObject, careQuotation, careResets, careChecks) {
  static readonly properties = {
    Hour: "Hour",
    TreatmentCareAgreement: "TreatmentCareAgreement",
    TreatmentCareAgreementId: "TreatmentCareAgreementId",
    InvoicingRatio: "InvoicingRatio",
    AutomaticInvoicingRatio: "AutomaticInvoicingRatio",
    AllowanceCode: "AllowanceCode",
    Cotation: "Cotation",
    BsiDistribution: "BsiDistribution",
    AgreementRequired: "AgreementRequired",
    IfdCode: "IfdCode",
    Designation: "Designation",
    ExcessAmount: "ExcessAmount",
    IncreaseCode: "IncreaseCode",
    CostQualifier: "CostQualifier",
  } as const;

  AldRelated = false;
  IncreaseCode: FixedIncreaseCode = FixedIncreaseCode.None;
  /** In minutes. */
  CareDuration: number = getAgendaSlotMinutes();
  AllowanceCode: string = AllowanceCode.None;
  /** The flat travel allowance of a visit at home. */
  IfdCode: string = AllowanceCode.None;
  CostQualifier: QualifierCode = QualifierCode.None;
  ngapName = "";
  Designation: string | null = "";
  Cotation: string | null = "";
  /** Only its time of day counts. The acts of a treatment that is counted in sessions have none. */
  Hour: Date | null = null;

  TreatmentId?: string | null;
  /** The position in the treatment, from 1. */
  LineNumber?: number | null;
  /** The number of passages at that hour. */
  Counting?: number | null;
  NgapId?: string | null;
  /** The server sends it under this name, and wants only `NgapId` back. */
  ngap?: Ngap | null;
  WithoutNgapTreatmentCareInfoId?: string | null;
  WithoutNgapTreatmentCareInfo?: WithoutNgapTreatmentCareInfo | null;
  InvoicingRatio?: Ratio;
  /** While it is set, `InvoicingRatio` counts as automatic whatever it holds. */
  AutomaticInvoicingRatio?: boolean | null;
  AllowanceForcing?: boolean | null;
  CoefficientForcing?: boolean | null;
  IfdCodeForcing?: boolean | null;
  /** Each control visit adds a flat travel allowance. */
  ExtraVisitCount?: number | null;
  /** The excess fee of one passage; for an act outside the nomenclature (HN), its whole fee. */
  ExcessAmount?: number | null;
  AgreementRequired?: boolean | null;
  TreatmentCareAgreementId?: string | null;
  TreatmentCareAgreement?: TreatmentCareAgreement | null;
  BsiDistribution?: number | null;
  /** The physiotherapy assessment that the act carries. */
  BDK?: BDK | null;
  BDKId?: string | null;
  AldQuestionAsked?: boolean | null;

  static getFormatedHourForSerialization(hour: Date | null | undefined): string | null {
    return hour ? `${formatDate(hour, defaultHourFormat)}:00` : null;
  }

  /** Only nurses have BSx acts to distribute. */
  static isBsiRepartitionAvailable(): boolean {
    return eSpecialityCodeHelper.isNurse();
  }

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      TreatmentCareAgreement: new CtorMappingInfoObject(TreatmentCareAgreement),
      WithoutNgapTreatmentCareInfo: new CtorMappingInfoObject(WithoutNgapTreatmentCareInfo),
      BDK: new CtorMappingInfoObject(BDK),
      ngap: new CtorMappingInfoObject(Ngap),
      Designation: new CtorMappingInfoObject(String),
    };
  }

  /** The name doesn't travel, and the rules of cumulation know a stored act by it too. */
  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    if (this.ngap) this.ngapName = this.ngap.getNgapName();
  }

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    if (!super._isPropertySerializable(name, bag)) return false;
    if (name === "Hour") bag.value = TreatmentCare.getFormatedHourForSerialization(this.Hour);
    if (name === "TreatmentCareAgreement") this.identifySentAgreement();
    return name !== "InvoicingRatio" || !RatioHelper.isAutomaticRatio(this.InvoicingRatio);
  }

  /** A quotation that an NGAP act has replaced travels to be deleted, but the act no longer names it. */
  override jsonReplacer(): Record<string, unknown> {
    const record = super.jsonReplacer();
    if (this.NgapId != null && this.WithoutNgapTreatmentCareInfo?.isDeleted)
      record.WithoutNgapTreatmentCareInfoId = null;
    return record;
  }

  /** The server only stores an agreement that has an identifier. */
  private identifySentAgreement(): void {
    const agreement = this.TreatmentCareAgreement;
    if (!(agreement instanceof TreatmentCareAgreement) || !agreement.isSent() || !Guid.isNullOrEmpty(agreement.Id))
      return;
    agreement.Id = Guid.newGuid();
    this.TreatmentCareAgreementId = agreement.Id;
  }

  /** Applies an NGAP act by its rule at the date, or takes the quotation away. True tells screens to refresh. */
  setNgap(ngap: Ngap | null | undefined, applicationDate: Date): boolean {
    const changed = ngap ? applyNgap(this, ngap, applicationDate) : this.NgapId != null;
    if (!ngap) this.reset();
    this.resetFixedIncreaseIfInconsistency();
    this.resetQualifierCodeIfInconsistency();
    this.resetExcessAmountIfInconsistency();
    return changed;
  }

  getTreatmentId(): string | null {
    return this.TreatmentId ?? null;
  }

  /** Hours come on different days, from the server and from the editors; these compare. */
  getTimeOfDay(): Date | null {
    return this.Hour ? toTime(this.Hour) : null;
  }

  isNightFixedIncrease(): boolean {
    return this.IncreaseCode === FixedIncreaseCode.Night;
  }

  isToInvoice(): boolean {
    return this.InvoicingRatio !== Ratio.NotToInvoice;
  }

  /** An act that is billed again follows the rules, where "free" alone would leave it at 0 €. */
  switchToInvoice(): void {
    const isLeftOut = !this.isToInvoice();
    setPropertyValue<TreatmentCare, "InvoicingRatio">(
      this,
      "InvoicingRatio",
      isLeftOut ? Ratio.Free : Ratio.NotToInvoice,
    );
    if (isLeftOut) setPropertyValue<TreatmentCare, "AutomaticInvoicingRatio">(this, "AutomaticInvoicingRatio", true);
  }

  resetAldDatas(isQuestionAsked: boolean): void {
    this.AldRelated = false;
    this.AldQuestionAsked = isQuestionAsked;
  }

  /** The act stays in its treatment, for the server. */
  flagAsDeleted(): void {
    this.isDeleted = true;
    this.clearWithoutNgapTreatmentCareInfo();
  }
}
