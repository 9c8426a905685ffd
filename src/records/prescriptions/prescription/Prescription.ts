import type { AmcSupportAction } from "../../../codes/amc/AmcSupportAction.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { RightsSupportTypeHelper } from "../../../codes/amc/RightsSupportTypeHelper.js";
import { AmoSupportedCareType } from "../../../codes/amo/AmoSupportedCareType.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import type { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import type { ePrescriptionState } from "../../../codes/prescriptions/ePrescriptionState.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { isEmptyDate } from "../../../foundation/dates/arithmetic.js";
import type { Constructor, CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import { memberwiseCopy } from "../../../foundation/objects/copying.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import { AmcSupportFromVitaleADRi } from "../../amc/support/AmcSupportFromVitaleADRi.js";
import { PrescriptionAmcSupport } from "../../amc/support/PrescriptionAmcSupport.js";
import { AmoSupport } from "../../amo/support/AmoSupport.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { DocumentScorOnPrescription } from "../../documents/DocumentScorOnPrescription.js";
import { PathologyHistory } from "../../people/medicalFile/PathologyHistory.js";
import { Patient } from "../../people/patients/Patient.js";
import { Prescriber } from "../../people/prescribers/Prescriber.js";
import { Zone } from "../../places/Zone.js";
import { SingleTreatmentCare } from "../cares/SingleTreatmentCare.js";
import { Treatment } from "../treatments/Treatment.js";
import * as amcChoice from "./amcChoice.js";
import * as amcMessages from "./amcMessages.js";
import * as amoSupports from "./amoSupports.js";
import * as answers from "./answers.js";
import * as careType from "./careType.js";
import { compareDateToDate } from "./compareDateToDate.js";
import * as content from "./content.js";
import * as coverage from "./coverage.js";
import * as dateChecks from "./dateChecks.js";
import * as editingModes from "./editingModes.js";
import * as resets from "./resets.js";
import * as rights from "./rights.js";
import { TreatmentWorkAccident } from "./TreatmentWorkAccident.js";
import * as validatorNote from "./validatorNote.js";

/** The patient and the prescriber travel by their identifiers; the server wants none of the others. */
const keptBack: readonly string[] = ["Patient", "Prescriber", "CareBeginHp", "GedScor"];

/**
 * What the wizard edits and the server stores. Each question that the user has answered leaves an "asked" flag,
 * which is cleared again when something changes that the answer rests on.
 */
export class Prescription extends WithOperations(
  DocumentScorOnPrescription,
  editingModes,
  content,
  answers,
  resets,
  amoSupports,
  coverage,
  rights,
  amcChoice,
  amcMessages,
  careType,
  dateChecks,
  validatorNote,
) {
  static readonly properties = {
    AmoPayingThird: "AmoPayingThird",
    AmcPayingThird: "AmcPayingThird",
    AmoPayingThirdAsked: "amoPayingThirdAsked",
    AmoSupportedCareType: "amoSupportedCareType",
    SecureType: "SecureType",
    MaternityDate: "MaternityDate",
    PrivacyAccidentDate: "PrivacyAccidentDate",
    Type: "Type",
  } as const;

  static readonly compareDateToDate = compareDateToDate;

  /** The wizard leaves it null until the user has chosen. */
  SecureType: SecureType | null = SecureType.None;
  AmcSupportSourceType: RightsSupportType = RightsSupportType.None;
  TreatmentToRenew = false;
  TreatmentToRenewAsked = false;
  TreatmentRenewed = false;
  SncfPrescriberAsked = false;
  AldForcing = false;
  /** Third paying although the rights aren't open. */
  AmoRightsForcing = false;
  AmoRightsForcingAsked = false;
  AmcRightsForcing = false;
  AmcRightsForcingAsked = false;
  IsParallelPrescriptionHadAuthorized = false;
  Type: ePrescriptionType = ePrescriptionType.Standard;
  /** Overrides the rule that at least one BSx act is invoiced. */
  BsxRatioForcing = false;
  PreventionFlag = false;
  PreventionQualifier: string | null = "";
  /** The prescription relates to the patient's long-term illness (ALD). */
  PrescriptionAld = false;
  PrescriptionAldAsked = false;
  SpecificExemption = false;
  SpecificExemptionCode: ExemptionCode = ExemptionCode.None;
  RiskType: RiskType = RiskType.None;
  /** Blocks invoicing. */
  CheckBeforeInvoicing = false;
  CheckComment: string | null = "";
  amoThirdPayingForcingRefused = false;
  amoSupportedCareType: AmoSupportedCareType | null = AmoSupportedCareType.None;
  maternityRiskAsked = false;
  aldForcingAsked = false;
  allAllowanceAldRelated = false;
  amoPayingThirdAsked = false;
  preventionQualifierCodeAsked = false;
  allSmgAllowancesAddedConfirmationAsked = false;
  /** The acts that the user wants despite the patient's age, such as "AIS 3". */
  askedAndAcceptedNgapForcingForAge: string[] = [];
  workAccidentSheetAsked = false;
  vitaleWorkAccidentDisplayed = false;
  prescriptionToRenewEhpadSupplementConfirmationAsked = false;
  /** Null until the user has chosen. */
  AmoPayingThird: boolean | null = null;
  AmcPayingThird: boolean | null = null;
  Treatments: Treatment[] = [];

  PatientId?: string | null;
  Patient?: Patient | null;
  PrescriberId?: string | null;
  Prescriber?: Prescriber | null;
  PrescriptionDate?: Date | null;
  /** A single passage instead of a series. */
  IsolatedCare?: boolean | null;
  /** The presumed beginning of the pregnancy. */
  MaternityDate?: Date | null;
  /** The empty date means no accident of private life; null is an accident whose date isn't entered. */
  PrivacyAccidentDate?: Date | null;
  TreatmentWorkAccident?: TreatmentWorkAccident | null;
  TreatmentWorkAccidentId?: string | null;
  AmoSupport?: AmoSupport | null;
  AmoSupportId?: string | null;
  AmcSupport?: AmcSupportBase | null;
  AmcSupportId?: string | null;
  /** What the rights service answered, kept beside the chosen support. */
  ADRiAmcSupport?: AmcSupportFromVitaleADRi | null;
  ADRiAmcSupportId?: string | null;
  PathologyHistory?: PathologyHistory | null;
  Zone?: Zone | null;
  ZoneId?: string | null;
  IgnoreADRiDatas?: boolean | null;
  /** Only offered in the degraded mode. */
  UseVitaleCoverage?: boolean | null;
  SncfPrescriber?: boolean | null;
  State?: ePrescriptionState | null;

  isPrivacyAccident?: boolean | null;
  /** The care type for which the risk, the exemption and the ALD answers stand; absent after a new answer. */
  appliedCareType?: AmoSupportedCareType | null;
  amcSupportAction?: AmcSupportAction | null;
  /** Belongs to the wizard's step for the AMO data, which keeps its model here. */
  amoDatasToEdit?: object | null;
  /** The answer of `getSelectedAmcSupport`, until it is cleared. */
  selectedAmcSupport?: AmcSupportBase | null;
  editingMode?: ePrescriptionEditingMode | null;
  /** The prescription that was loaded, of which a renewal is a copy. */
  originalPrescriptionId?: string | null;
  prescriptionToRenewDate?: Date | null;
  prescriptionToRenewEhpadSupplement?: boolean;
  rdvsTransferStartDateTime?: Date | null;
  /** Whether the prescription that it takes over from had appointments left from then on. */
  hasRdvsToTransfer?: boolean;
  /** In the answer to a save: the server has created it. */
  createdPrescription?: boolean;
  treatmentSingleAllowances?: SingleTreatmentCare[] | null;
  currentTreatmentSingleAllowance?: SingleTreatmentCare | null;

  override ctorMappings(received: ReceivedPrescription): CtorMappings {
    return {
      ...super.ctorMappings(received),
      AmoSupport: new CtorMappingInfoObject(AmoSupport),
      AmcSupport: new CtorMappingInfoObject(amcSupportClassOf(received)),
      ADRiAmcSupport: new CtorMappingInfoObject(AmcSupportFromVitaleADRi),
      Prescriber: new CtorMappingInfoObject(Prescriber),
      Patient: new CtorMappingInfoObject(Patient),
      TreatmentWorkAccident: new CtorMappingInfoObject(TreatmentWorkAccident),
      Treatments: new CtorMappingInfoArray(Treatment),
      PathologyHistory: new CtorMappingInfoObject(PathologyHistory),
      // An untyped tour would be saved as a new one.
      Zone: new CtorMappingInfoObject(Zone),
      treatmentSingleAllowances: new CtorMappingInfoArray(SingleTreatmentCare),
      currentTreatmentSingleAllowance: new CtorMappingInfoObject(SingleTreatmentCare),
      CheckComment: new CtorMappingInfoObject(String),
    };
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    if (this.RiskType === RiskType.Disease) {
      this.isPrivacyAccident ??= !this.PrivacyAccidentDate || !isEmptyDate(this.PrivacyAccidentDate);
    }
    const { AmcSupport } = this;
    AmcSupport?.setAmoSupport(this.AmoSupport ?? null);
    AmcSupport?.takeCardPeriods(this.Patient?.getVitale()?.VitaleBeneficiary);
    if (AmcSupport instanceof AmcSupportFromVitaleADRi) this.ADRiAmcSupport ??= AmcSupport;
    if (this.ADRiAmcSupport !== AmcSupport) this.ADRiAmcSupport?.setAmoSupport(this.AmoSupport ?? null);
    this.initAmcSupportAction();
  }

  /** Lists of prescriptions aren't searched by text. */
  override getFilterValue(): string {
    return "";
  }

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    return !keptBack.includes(name) && super._isPropertySerializable(name, bag);
  }

  /** A prescription with the same values and the very same children, on which a validation can try its flags. */
  cloneProperties(): Prescription {
    const copy = new Prescription();
    memberwiseCopy(this, copy);
    return copy;
  }

  /** Takes the values of such a copy back, and tells the screens. */
  updateProperties(this: Prescription, copy: Prescription): void {
    for (const name of Object.keys(copy) as (keyof Prescription)[]) setPropertyValue(this, name, copy[name]);
  }
}

type ReceivedPrescription = Pick<Prescription, "AmcSupport" | "AmcSupportId" | "Patient">;

/** A support that the patient's file no longer holds has become an attestation of the prescription's own. */
function amcSupportClassOf({ AmcSupport, AmcSupportId, Patient }: ReceivedPrescription): Constructor {
  const type = AmcSupport?.RightsSupportType;
  const differs = (id: string | null | undefined) => Patient != null && !isSameValue(id, AmcSupportId);
  const isDetached =
    (type === RightsSupportType.PatientFile && differs(Patient?.AttestationAmcSupportId)) ||
    (type === RightsSupportType.VitaleCard && differs(Patient?.VitaleAmcSupportId));
  return (isDetached ? null : RightsSupportTypeHelper.toAmcSupportClass(type)) ?? PrescriptionAmcSupport;
}
