import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import type { AmcRightsReferenceDateType } from "../../../codes/amc/AmcRightsReferenceDateType.js";
import type { eAcsTpiFlowType } from "../../../codes/amc/eAcsTpiFlowType.js";
import type { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { RightsSupportTypeHelper } from "../../../codes/amc/RightsSupportTypeHelper.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import type { eInvoiceDealingState } from "../../../codes/invoices/eInvoiceDealingState.js";
import { InvoiceState } from "../../../codes/invoices/InvoiceState.js";
import type { InvoiceType } from "../../../codes/invoices/InvoiceType.js";
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import { InvoicingProcessType } from "../../../codes/invoices/InvoicingProcessType.js";
import type { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { ArgumentTypeException } from "../../../foundation/exceptions/ArgumentTypeException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import type { AmcConvention } from "../../amc/normedFiles/AmcConvention.js";
import { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import { PrescriptionAmcSupport } from "../../amc/support/PrescriptionAmcSupport.js";
import { AmoSupport } from "../../amo/support/AmoSupport.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { FseDre } from "../../flows/FseDre.js";
import type { STSAssistanceContent } from "../../groups/sts/STSAssistanceContent.js";
import type { STSDiagnosis } from "../../groups/sts/STSDiagnosis.js";
import { Patient } from "../../people/patients/Patient.js";
import { Prescriber } from "../../people/prescribers/Prescriber.js";
import { Hp } from "../../people/professionals/Hp.js";
import type { TreatmentWorkAccident } from "../../prescriptions/prescription/TreatmentWorkAccident.js";
import type { ADRiQueryResult } from "../../vitale/frame/ADRiQueryResult.js";
import type { VitaleCardAndADRi } from "../../vitale/insured/VitaleCardAndADRi.js";
import * as invoiceGroups from "../groupWriting/invoiceGroups.js";
import { InvoiceObject } from "../InvoiceObject.js";
import { InvoiceItem } from "../line/InvoiceItem.js";
import * as acs from "./acs.js";
import * as adri from "./adri.js";
import * as amcActions from "./amcActions.js";
import * as amcAmounts from "./amcAmounts.js";
import * as amcFormulas from "./amcFormulas.js";
import * as amcSupports from "./amcSupports.js";
import * as amoAmounts from "./amoAmounts.js";
import * as codes from "./codes.js";
import * as flows from "./flows.js";
import * as forcing from "./forcing.js";
import * as lines from "./lines.js";
import * as referenceDates from "./referenceDates.js";
import * as securing from "./securing.js";
import * as splitting from "./splitting.js";
import * as stsDiagnoses from "./stsDiagnoses.js";
import * as stsPricing from "./stsPricing.js";
import * as texts from "./texts.js";
import * as totals from "./totals.js";

/** The server has them already; their identifiers travel. */
const unsentChildren: readonly string[] = [
  "Hp",
  "SignatoryHp",
  "Patient",
  "PatientParent",
  "Prescriber",
  "Structure",
  "TreatmentWorkAccident",
];

/**
 * The acts of one patient by one professional, with the insurers that pay them. The server builds it from a
 * prescription, the rules price it, and it goes back to be stored. Where an operation takes a line, null means the
 * invoice itself.
 */
export class Invoice extends WithOperations(
  InvoiceObject,
  lines,
  totals,
  flows,
  codes,
  forcing,
  texts,
  referenceDates,
  adri,
  amoAmounts,
  acs,
  amcSupports,
  amcAmounts,
  amcFormulas,
  amcActions,
  stsPricing,
  stsDiagnoses,
  splitting,
  securing,
  invoiceGroups,
) {
  /** In percent. */
  AmoRate = 0;
  TotalAmount = 0;
  TotalAmo = 0;
  TotalAmc = 0;
  State = InvoiceState.Created;
  /** As the prescription chose it; what holds in the end is `realSecureType`. */
  SecureType = SecureType.None;
  FlowType = InvoicingFlowType.None;
  AmcFlowType = AmcFlowType.None;
  SupportingDocument = AmoRightsDocumentType.None;
  /** -1 on an invoice that was split off and waits for its number. */
  InvoiceNumber = 0;
  SncfPrescriber = false;
  /** The ALD digit, then the four digits of the situation. */
  CoverageCode = 0;
  AmoCoverageText = "";
  /** The local plan of Alsace-Moselle. */
  LocalPlan = false;
  RiskType = RiskType.None;
  ExemptionCode = "";
  AmoPayingThird = false;
  AmcPayingThird = false;
  /** The most that free medical care (SMG) pays. */
  SmgAmount = 0;
  /** What the insurers really reimburse, as opposed to their theoretical totals. */
  TotalAmoMax = 0;
  TotalAmcMax = 0;
  /** The STS module that priced the complementary part, and its version in hundredths. */
  StsIdentifier = "";
  StsVersion = "";
  /** In date order, each act before its secondary lines. */
  InvoiceItems: InvoiceItem[] = [];
  FseDres: FseDre[] = [];

  PatientId?: string | null;
  Patient?: Patient | null;
  HpId?: string | null;
  /** The holder, whoever gave the care or signs. */
  Hp?: Hp | null;
  SignatoryHpId?: string | null;
  SignatoryHp?: Hp | null;
  PrescriberId?: string | null;
  Prescriber?: Prescriber | null;
  AmoSupportId?: string | null;
  AmoSupport?: AmoSupport | null;
  AmcSupportId?: string | null;
  TreatmentWorkAccidentId?: string | null;
  /** Plain data until the invoicing context builds it. */
  TreatmentWorkAccident?: TreatmentWorkAccident | null;
  InvoiceType?: InvoiceType | null;
  InvoiceDate?: Date | null;
  PeriodBegin?: Date | null;
  PeriodEnd?: Date | null;
  PrescriptionDate?: Date | null;
  PrescriptionType?: ePrescriptionType | null;
  /** A single passage, as opposed to a series. */
  IsolatedItems?: boolean | null;
  PrivacyAccidentDate?: Date | null;
  MaternityDate?: Date | null;
  RightsReferenceDate?: Date | null;
  SelectedConventionCompositeKey?: string | null;
  AmoHadSsiadPartDealingState?: eInvoiceDealingState;
  AmcPartDealingState?: eInvoiceDealingState;
  PatientPartDealingState?: eInvoiceDealingState;
  InvoiceDealingState?: eInvoiceDealingState;

  // What an invoicing run notes; none of it travels.
  amcRightsForcing = false;
  amoRightsForcing?: boolean | null;
  sdSmgAmount = 0;
  smgAmountFinal = 0;
  invoicingProcessType = InvoicingProcessType.Standard;
  /** The invoice that a DRE corrects or cancels. */
  originalInvoice?: Invoice | null;
  /** It may fall back to paper or to the degraded mode. */
  realSecureType = SecureType.None;
  /** The type that was asked for when the run started. */
  invoicingSecureType?: SecureType | null;
  delayedDegradedSecureType?: boolean | null;
  vitaleReadDuringInvoicing?: boolean;
  useVitaleCoverage?: boolean | null;
  ignoreADRiDatas?: boolean;
  adriAmcSupportCheckingExecuted?: boolean;
  /** Its complementary changed its AMO part, and the AMO phase hasn't succeeded since. */
  isAmoPhaseRerunPending?: boolean;
  /** The letters behind `AmoForcingCode`: one, or the last pair that was merged. */
  amoForcingCodes?: string;
  amcConvention?: AmcConvention | null;
  /** The monthly social-security ceiling. */
  pmssAmount?: number | null;
  /** The last answer of the STS. From then on it is the buffer that is formatted, so every change is written to it. */
  stsBuffer?: STSAssistanceContent | null;

  _stsPricingExecuted = false;
  _bySoftPricingExecuted = false;
  _ngapEngineExcludedInvoiceItems?: InvoiceItem[];
  _originalAmoSupport?: AmoSupport | null;
  /** An ADRi answer for this invoice alone, where the patient holds one for another date. */
  _invoiceADRiQueryResult?: ADRiQueryResult | null;
  _invoiceVitaleCardAndADRi?: VitaleCardAndADRi | null;
  _desiredAcsTpiFlowType?: eAcsTpiFlowType | null;
  _amcRightsReferenceDate?: Date | null;
  _amcRightsReferenceDateType?: AmcRightsReferenceDateType | null;
  private _amcSupport?: AmcSupportBase | null;

  get AmcSupport(): AmcSupportBase | null | undefined {
    return this._amcSupport;
  }

  /** The host writes it too. */
  set AmcSupport(support: AmcSupportBase | null | undefined) {
    const given: object | null | undefined = support;
    if (given != null && !(given instanceof AmcSupportBase)) {
      throw new ArgumentTypeException("AmcSupport", given.constructor.name, "value");
    }
    this._amcSupport = support;
    if (support?.getAmoSupport()) support.setDesiredAcsTpiFlowType(this._desiredAcsTpiFlowType);
  }

  override ctorMappings(received: { AmcSupport?: { RightsSupportType?: RightsSupportType } | null }): CtorMappings {
    const amcSupportClass = RightsSupportTypeHelper.toAmcSupportClass(received.AmcSupport?.RightsSupportType);
    return {
      ...super.ctorMappings(received),
      InvoiceItems: new CtorMappingInfoArray(InvoiceItem),
      Hp: new CtorMappingInfoObject(Hp),
      AmcSupport: new CtorMappingInfoObject(amcSupportClass ?? PrescriptionAmcSupport),
      AmoSupport: new CtorMappingInfoObject(AmoSupport),
      SignatoryHp: new CtorMappingInfoObject(Hp),
      Patient: new CtorMappingInfoObject(Patient),
      Prescriber: new CtorMappingInfoObject(Prescriber),
      FseDres: new CtorMappingInfoArray(FseDre),
      AmoCoverageText: new CtorMappingInfoObject(String),
    };
  }

  /** The server keeps neither, and no question about the complementary can be answered without them. */
  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    if (this.realSecureType === SecureType.None) this.realSecureType = this.SecureType;
    if (this.AmoSupport && !this.AmcSupport?.getAmoSupport()) this.AmcSupport?.setAmoSupport(this.AmoSupport);
  }

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    if (!super._isPropertySerializable(name, bag)) return false;
    // An invoice from a portable reader was made here, with its patient and its prescriber.
    if (this.isNew() && this.SecureType === SecureType.SV_TLA) return true;
    // The server marks the acts of removed lines as dealt with, so that they aren't offered for invoicing again.
    if (name === "InvoiceItems" && this.isNew() && this._ngapEngineExcludedInvoiceItems) {
      bag.value = [...this.InvoiceItems, ...this._ngapEngineExcludedInvoiceItems];
    }
    return !unsentChildren.includes(name);
  }

  /** Another invoice, which mustn't send this one's removed lines a second time. */
  override clone(): this {
    const copy = super.clone();
    if (!Guid.isNullOrEmpty(this.Id)) copy.Id = Guid.newGuid();
    copy.clearNgapEngineExcludedInvoiceItems();
    return copy;
  }

  override getStsDiagnosis(): STSDiagnosis | null {
    return this.stsDiag ?? this.getInvoiceItemsHighestLevelStsDiag();
  }
}
