import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { eReminderDelay } from "../../../codes/planning/eReminderDelay.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import type { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { CareLocationTypeHelper } from "../../../codes/prescriptions/CareLocationTypeHelper.js";
import { eTreatmentEditableLevel } from "../../../codes/prescriptions/eTreatmentEditableLevel.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { isOneOfOrRefuse } from "../../../foundation/enums/isOneOf.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { globals } from "../../../shared.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { HpExecute } from "../../people/professionals/HpExecute.js";
import { Zone } from "../../places/Zone.js";
import { splitByAssessment } from "../cares/careGroups.js";
import { TreatmentCare } from "../cares/TreatmentCare.js";
import { notDeleted } from "../deletion.js";
import { WithIsDeletedMedicalObject } from "../WithIsDeletedMedicalObject.js";
import * as carePeriod from "./carePeriod.js";
import { MixedInvoicingRatioManager } from "./MixedInvoicingRatioManager.js";
import * as replanning from "./replanning.js";
import { TreatmentInterval } from "./TreatmentInterval.js";
import { TreatmentIntervalConfig } from "./TreatmentIntervalConfig.js";
import type { TreatmentProposedHour } from "./TreatmentProposedHour.js";
import * as treatmentTexts from "./treatmentTexts.js";

const isSessionUnit = isOneOfOrRefuse("KelmEnums.CareDurationType", CareDurationType, CareDurationType.Rdvs);

/** The hour from which an emergency call on a Saturday is increased. */
const saturdayIncreaseHour = chooseBy<SpecialityCode, number>("svEnums.SpecialityCode", {
  [SpecialityCode.Infirmier]: 8,
  [SpecialityCode.MasseurKine]: 12,
  [SpecialityCode.Orthophoniste]: 12,
  [SpecialityCode.Orthoptiste]: 12,
});

/** One treatment of a prescription: care acts at set hours, repeated by a rhythm over a period. */
export class Treatment extends WithOperations(WithIsDeletedMedicalObject, carePeriod, treatmentTexts, replanning) {
  static readonly properties = {
    CARE_BEGIN_DATE: "CareBeginDate",
    CARE_END_DATE: "CareEndDate",
    CARE_DURATION_TYPE: "CareDurationType",
    CARE_DURATION: "CareDuration",
    CARE_LOCATION: "CareLocation",
    CARE_BEGIN_HP_ID: "CareBeginHpId",
    CARE_ON_PUBLIC_HOLIDAY: "CareOnPublicHoliday",
    INCREASE_ON_FIRST_SATURDAY: "IncreaseOnFirstSaturday",
    INCREASE_ON_PUBLIC_HOLIDAY_DISABLES: "IncreaseOnPublicHolidayDisabled",
    IncreaseOnPublicHolidayDisabled: "IncreaseOnPublicHolidayDisabled",
    EHPAD_SUPPLEMENT: "EhpadSupplement",
    MCI_PALLIATIVE_SUPPORT: "MciPalliativeSupport",
    MauAddingDisabled: "MauAddingDisabled",
    MciAddingDisabled: "MciAddingDisabled",
    MieAddingDisabled: "MieAddingDisabled",
    Reminder: "Reminder",
    ZoneId: "ZoneId",
    CareComment: "CareComment",
    TREATMENT_INTERVALS: "TreatmentIntervals",
    PROPOSED_HOURS: "proposedHours",
    FN_UI_IS_INCREASE_ON_FIRST_SATURDAY_VISIBLE: "uiIsIncreaseOnFirstSaturdayVisible()",
  } as const;

  IncreaseOnFirstSaturday = false;
  IncreaseOnPublicHolidayDisabled = false;
  /** Sundays too. */
  CareOnPublicHoliday = false;
  CareComment: string | null = "";
  MciPalliativeSupport = false;
  MciAddingDisabled = false;
  MauAddingDisabled = false;
  /** Also switches off the MIP of advanced-practice nurses. */
  MieAddingDisabled = false;
  /** The user went on after the warning on heavy dressings together with analgesia. */
  aTXAndPLXasked = false;
  TreatmentCares: TreatmentCare[] = [];
  TreatmentIntervals: TreatmentInterval[] = [];
  CareBeginHpId: string | null = "";
  CareDurationType: CareDurationType = CareDurationType.Days;
  CareLocation: CareLocationType = CareLocationType.None;
  /** In units of `CareDurationType`; `sortMax` sessions have no limit. */
  CareDuration = 1;
  Reminder: eReminderDelay = eReminderDelay.Never;
  editableLevel: eTreatmentEditableLevel = eTreatmentEditableLevel.FullEditable;
  mixedInvoicingRatioManager = new MixedInvoicingRatioManager();
  /** The acts of `TreatmentCares` with a physiotherapy assessment, as of the last `splitCares`. */
  bdks: TreatmentCare[] = [];
  /** The other acts. */
  actes: TreatmentCare[] = [];

  /** A treatment that is counted in sessions has none: its intervals hold the dates. */
  CareBeginDate?: Date | null;
  CareEndDate?: Date | null;
  RequestedCareBeginDate?: Date | null;
  CareBeginHp?: HpExecute | null;
  Zone?: Zone | null;
  ZoneId?: string | null;
  EhpadSupplement?: boolean | null;
  PrescriptionId?: string | null;
  oldCareDurationType?: CareDurationType | null;
  /** The rhythm of the treatment that this one renews. */
  oldCareIntervalType?: CareIntervalType | null;
  /** The intervals as they were loaded. */
  treatmentIntervalCache?: TreatmentInterval[] | null;
  /** The acts as they were loaded. */
  ngapIdCache?: (string | null | undefined)[] | null;
  treatmentIntervalConfig?: TreatmentIntervalConfig | null;
  proposedHours?: TreatmentProposedHour[] | null;
  covidPositiveTestSupplementQuantityIncompatibilityForcing?: boolean;
  covidEhpadSupplementQuantityIncompatibilityForcing?: boolean;

  static isRdvCareDurationTypeCore(type: CareDurationType | null | undefined): boolean {
    return isSessionUnit(type);
  }

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      CareBeginHp: new CtorMappingInfoObject(HpExecute),
      treatmentIntervalConfig: new CtorMappingInfoObject(TreatmentIntervalConfig),
      TreatmentCares: new CtorMappingInfoArray(TreatmentCare),
      TreatmentIntervals: new CtorMappingInfoArray(TreatmentInterval),
      Zone: new CtorMappingInfoObject(Zone),
      CareComment: new CtorMappingInfoObject(String),
    };
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    const isBeginRequested =
      Dates.isNullOrEmpty(this.CareBeginDate) && !Dates.isNullOrEmpty(this.RequestedCareBeginDate);
    if (isBeginRequested && !this.isRdvCareDurationType()) this.CareBeginDate = this.RequestedCareBeginDate;
    this.splitCares();
  }

  /** Fills `bdks` and `actes` again; due after each change of `TreatmentCares`. */
  splitCares(): void {
    // A rebuilt copy arrives with the lists of its original, which must keep their content.
    Object.assign(this, splitByAssessment(this.TreatmentCares));
  }

  /** Whether the treatment is counted in sessions. */
  isRdvCareDurationType(): boolean {
    return isSessionUnit(this.CareDurationType);
  }

  isRdvOldCareDurationType(): boolean {
    return isSessionUnit(this.oldCareDurationType);
  }

  getNotDeletedTreatmentCares(): TreatmentCare[] {
    return notDeleted(this.TreatmentCares);
  }

  isIfdCodeRequired(): boolean {
    return CareLocationTypeHelper.isIfdCodeRequired(this.CareLocation);
  }

  /** That of the holder for whom the cares begin, or else the configured one. */
  getSpecialityCode(): SpecialityCode {
    const code = this.CareBeginHp?.HolderHp?.SpecialityCode;
    return code == null || code === SpecialityCode.None ? globals.KelmConfig.specialityCode : code;
  }

  getSaturdayIncreaseStartTime(): Date {
    const time = emptyDate();
    time.setHours(saturdayIncreaseHour(this.getSpecialityCode()));
    return time;
  }

  /** The treatment and its acts stay in their lists, for the server. */
  flagAsDeleted(): void {
    this.isDeleted = true;
    for (const care of this.TreatmentCares) care.flagAsDeleted();
  }
}
