import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import type { Ratio } from "../../../codes/acts/Ratio.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import type { Allowance } from "../../acts/allowances/Allowance.js";
import { AllowanceIkAbatement } from "../../acts/allowances/AllowanceIkAbatement.js";
import { Ngap } from "../../acts/ngap/Ngap.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import type { Group16X0 } from "../../groups/items/Group16X0.js";
import type { STSDiagnosis } from "../../groups/sts/STSDiagnosis.js";
import { HpExecute } from "../../people/professionals/HpExecute.js";
import type { RdvTreatmentCare } from "../../planning/RdvTreatmentCare.js";
import type { TreatmentCareAgreement } from "../../prescriptions/cares/TreatmentCareAgreement.js";
import * as lineGroups from "../groupWriting/lineGroups.js";
import { InvoiceObject } from "../InvoiceObject.js";
import type { SharesBeforeAmoEdit } from "../invoice/followAmoAmount.js";
import type { Invoice } from "../invoice/Invoice.js";
import * as abatement from "./abatement.js";
import * as basis from "./basis.js";
import * as checks from "./checks.js";
import * as kinds from "./kinds.js";
import * as lineForcing from "./lineForcing.js";
import * as quotation from "./quotation.js";
import * as shares from "./shares.js";
import * as stsResults from "./stsResults.js";

/** Invoicing doesn't change them. */
const unsentChildren: readonly string[] = ["HpExecute", "Ngap", "AutorizedAllowanceIkAbatements"];

/** One line of an invoice: an act, or an increase or a travel allowance that goes with one. */
export class InvoiceItem extends WithOperations(
  InvoiceObject,
  kinds,
  basis,
  shares,
  abatement,
  lineForcing,
  stsResults,
  checks,
  quotation,
  lineGroups,
) {
  RightsReferenceDate = emptyDate();
  /** From 1. */
  LineNumber = 0;
  /** The number of the act that a secondary line goes with; 0 on an act. */
  MainLineNumber = 0;
  RdvDate = emptyDate();
  /** The number of passages that the line stands for. */
  Counting = 0;
  OriginalQuantity = 0;
  InvoiceQuantity = 0;
  AllowanceCode = "";
  IncreaseCode: string = FixedIncreaseCode.None;
  OriginalCoefficient = 0;
  InvoiceCoefficient = 0;
  AllowancePrice = 0;
  IncreasePrice = 0;
  ExceedingAmount = 0;
  AgreementRequired = false;
  ExemptionCode = "";
  TotalAmoForcing = false;
  StsDiagnosticCode = "";
  StsDiagnosticLevel = "";
  StsDiagnosticText = "";
  IsRunningAtHome = false;
  EhpadSupplementCoefficient = 0;
  CovidPositiveTestSupplementCoefficient = 0;
  IsEhpadSupplementAsked = false;
  IsCovidPositiveTestSupplementApplicable = false;

  InvoiceId?: string | null;
  Invoice?: Invoice | null;
  /** An automatic ratio has no value until the NGAP ranking sets it. */
  Ratio?: Ratio;
  NgapId?: string | null;
  /** Missing on a line that invoices an isolated act again. */
  Ngap?: Ngap | null;
  HpExecuteId?: string | null;
  HpExecute?: HpExecute | null;
  RdvTreatmentCareId?: string | null;
  RdvTreatmentCare?: RdvTreatmentCare | null;
  TreatmentCareAgreementId?: string | null;
  /** A secondary line has that of its act. Plain data until the invoicing context builds it. */
  TreatmentCareAgreement?: TreatmentCareAgreement | null;
  PreventionQualifier?: string | null;
  /** In percent, on a kilometre allowance. */
  IkAbatementRate?: number | null;
  /** Only the kilometres of a nurse's new invoice have some. */
  AutorizedAllowanceIkAbatements?: AllowanceIkAbatement[] | null;
  /** An increase whose price is part of the unit price, and shown apart. */
  IncludedInAllowancePriceFixedIncreaseCode?: string | null;
  IncludedInAllowancePriceFixedIncreasePrice?: number | null;
  /** The line was taken out of its invoice. */
  NgapEngineExcluded?: boolean;

  // The server sends these from the treatment, and doesn't take them back.
  automaticRatio = false;
  aldRelated = false;
  aldForcing = false;
  allowanceForcing?: boolean | null;
  coefficientForcing?: boolean | null;
  isParallelPrescriptionHadAuthorized?: boolean | null;

  // What the NGAP rules and the pricing rules note.
  coverageCode = 0;
  /** The local plan of Alsace-Moselle. */
  localPlan = false;
  isReimbursableAmo = false;
  /** The AMC formulas read it as TC. */
  conventionalPrice = 0;
  /** The row of `AllowanceCode`, attached when the care sessions are built. */
  allowance?: Allowance | null;
  /** Differs from `RdvDate` once two sessions are merged. */
  careSessionRdvDateTime?: Date | null;
  beforeMergeRdvDate?: Date | null;
  /** The line was added as the Covid supplement of a BSx or an IFI. */
  bsxIfiCovidSupplement?: boolean;
  /** The user entered the complementary part, or confirmed it with an AMO part: the engine's formula leaves it until either is set anew. */
  isAmcAmountTyped?: boolean;
  coverageCodeAldForcing?: boolean;
  coverageCodeMaternityForcing?: boolean;
  /** The days from which the tariffs and rules that priced the line hold. */
  applicationRulesDates?: Date[];

  // What a later step may have to put back.
  lowerLevelAmoForcingCode?: string;
  savedIkAbattementRateQualifierCode?: string;
  savedIkAbattementRateAmoRate?: number;
  savedExceedingAmount?: number;
  /** The line's own forcing code, for as long as a typed total covers it with a "1". */
  amcForcingBeforeTotal?: string | null;
  sharesBeforeAmoEdit?: SharesBeforeAmoEdit | null;
  /** Only where basic AME alone has made the line "N". */
  qualifierBeforeAmeB?: string;
  totalAmoBeforeSdSmg?: number | null;
  totalAmountBeforeSdSmg?: number | null;
  exceedingAmountBeforeSdSmg?: number | null;

  /** The line's group in the invoice's STS buffer. That group is what is sent, so the six setters below write it too. */
  stsBuffer?: Group16X0 | null;

  private _reimbursableBasis = 0;
  private _amoRate = 0;
  private _qualifierCode: string = QualifierCode.None;
  private _totalAmo = 0;
  private _totalAmc = 0;
  private _totalAmount = 0;

  get ReimbursableBasis(): number {
    return this._reimbursableBasis;
  }

  set ReimbursableBasis(amount: number) {
    this.stsBuffer?.setReimbursableBasis(amount);
    this._reimbursableBasis = amount;
  }

  /** In percent. */
  get AmoRate(): number {
    return this._amoRate;
  }

  set AmoRate(rate: number) {
    this.stsBuffer?.setAmoRate(rate);
    this._amoRate = rate;
  }

  get QualifierCode(): string {
    return this._qualifierCode;
  }

  set QualifierCode(code: string) {
    this.stsBuffer?.setQualifierCode(code);
    this._qualifierCode = code;
  }

  get TotalAmo(): number {
    return this._totalAmo;
  }

  set TotalAmo(amount: number) {
    this.stsBuffer?.setAmoAmount(amount);
    this._totalAmo = amount;
  }

  get TotalAmc(): number {
    return this._totalAmc;
  }

  /** An amount that the STS wrote keeps the form they gave it, and a field left for them to fill stays empty. */
  set TotalAmc(amount: number) {
    if (amount !== this._totalAmc && amount !== this.stsBuffer?.getAmcAmount()) this.stsBuffer?.setAmcAmount(amount);
    this._totalAmc = amount;
  }

  get TotalAmount(): number {
    return this._totalAmount;
  }

  set TotalAmount(amount: number) {
    this.stsBuffer?.setTotalAmount(amount);
    this._totalAmount = amount;
  }

  get ngapName(): string | null {
    return this.Ngap?.NgapName ?? null;
  }

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      Ngap: new CtorMappingInfoObject(Ngap),
      HpExecute: new CtorMappingInfoObject(HpExecute),
      AutorizedAllowanceIkAbatements: new CtorMappingInfoArray(AllowanceIkAbatement),
      StsDiagnosticText: new CtorMappingInfoObject(String),
    };
  }

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    return super._isPropertySerializable(name, bag) && !unsentChildren.includes(name);
  }

  override getStsDiagnosis(): STSDiagnosis | null {
    return this.stsDiag ?? null;
  }
}
