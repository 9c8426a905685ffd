/*
 * Turns an appointment's prescriptions into what the agenda displays and decides. The rebuild maps
 * the nested prescriptions first, then finalizeCtorMappings stores the description and the two act
 * lists. Some methods read these stored results, others go through Prescriptions again, so a later
 * change to Prescriptions reaches the stored ones only when the finalizing step is run again.
 * Treatments are tied to acts by identifier, and they decide which place of care is allowed and
 * proposed.
 */
import { eRdvType } from "../../../codes/planning/eRdvType.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import {
  type RdvCareLocationType,
  RdvCareLocationTypeHelper,
} from "../../../codes/prescriptions/RdvCareLocationType.js";
import { UserStatus } from "../../../codes/products/UserStatus.js";
import { addMinutes } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { twoDigits } from "../../../foundation/texts/padding.js";
import { globals } from "../../../shared.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { getAgendaSlotMinutes } from "../agendaSlot.js";
import * as AlertsHelper from "./AlertsHelper.js";
import { RdvPrescriptionItem } from "./RdvPrescriptionItem.js";
import type { RdvTreatmentCareItem } from "./RdvTreatmentCareItem.js";
import type { RdvTreatmentInfoItem } from "./RdvTreatmentInfoItem.js";

/**
 * The places of care that don't justify a home visit.
 */
const isWithoutTravel = isOneOf(CareLocationType.None, CareLocationType.Cabinet);

/**
 * Used for main and secondary acts alike, each group being sorted separately.
 */
const byDescription = (acts: readonly RdvTreatmentCareItem[]) => orderBy(acts, (act) => act.Description);

/** An appointment as the agenda shows it. Built from a date, it is a bare passage of a treatment's rhythm. */
export class RdvItem {
  static readonly properties = {
    TYPE: "Type",
    CARE_LOCATION: "CareLocation",
    HP_EXECUTE_ID: "HpExecuteId",
    ZONE_ID: "ZoneId",
  } as const;

  Id?: string | null;
  start?: Date;
  end?: Date;
  Type?: eRdvType;
  CareLocation?: RdvCareLocationType | null;
  HpExecuteId?: string | null;
  ZoneId?: string | null;
  PatientId?: string | null;
  Prescriptions?: RdvPrescriptionItem[];
  IsReadOnly = false;

  // The agenda list's own state.
  isSelected = false;
  noNeedConfirmationToDelete = false;
  splitViewSide: unknown[] = [];

  // Worked out by the rebuild.
  description?: string | null;
  allActes?: RdvTreatmentCareItem[];
  allActsWithSecondaries?: RdvTreatmentCareItem[];

  /**
   * The rest parameter tells "no argument" from "a null date": a rebuild calls the constructor
   * with nothing and gets an empty object, while a missing date in a real passage throws. With a
   * 20-minute slot, a passage at 08h40 ends at 09h00.
   */
  constructor(...passage: [] | [date: Date | null | undefined, id?: string | null]) {
    if (!passage.length) return;
    const [date, id] = passage;
    if (!date) throw new ArgumentNullException("_date");
    this.start = date;
    this.end = addMinutes(date, getAgendaSlotMinutes());
    this.Id = id;
  }

  /** Whether the appointment holds nothing but physiotherapy assessments. */
  get IsBdk(): boolean {
    // An empty list gives true, since no act contradicts it; a list that was never worked out
    // gives false.
    return this.allActes?.every((act) => act?.IsBdk) ?? false;
  }

  /**
   * There is no base class here, so these are all the mappings. Mapping the description to String
   * keeps a text such as "2024-03-05" as it was written.
   */
  ctorMappings(): CtorMappings {
    return {
      Prescriptions: new CtorMappingInfoArray(RdvPrescriptionItem),
      description: new CtorMappingInfoObject(String),
    };
  }

  /**
   * Needs Prescriptions to be mapped already, because it calls methods of the rebuilt
   * prescriptions.
   */
  finalizeCtorMappings(): void {
    this.description = this.getDescription();
    this.allActes = this.getAllActes();
    this.allActsWithSecondaries = this.getAllActsWithSecondaries();
  }

  getAllActes(): RdvTreatmentCareItem[] {
    return byDescription(this.Prescriptions?.flatMap(({ Actes }) => Actes) ?? []);
  }

  /**
   * Main acts come first and secondary acts after them, so an IFA follows a PSTD despite the
   * alphabet.
   */
  getAllActsWithSecondaries(): RdvTreatmentCareItem[] {
    const secondaries = this.Prescriptions?.flatMap(({ SecondaryActes }) => SecondaryActes) ?? [];
    return [...this.getAllActes(), ...byDescription(secondaries)];
  }

  /** A personal appointment keeps the description that it came with. */
  getDescription(): string | null | undefined {
    // Returning the current value also lets the finalizing step assign it back unchanged.
    if (!this.Prescriptions?.length) return this.description;
    return this.Prescriptions.map((prescription) => prescription.getActesDescription()).join("<br/>");
  }

  uiGetDateTime(): string {
    return this.start ? formatDate(this.start, "ddd dd MMM yyyy à HH'h'mm") : "";
  }

  /**
   * Counts main acts only; an appointment with nothing but secondary acts gives false.
   */
  uiGotActes(): boolean {
    return this.getAllActes().length > 0;
  }

  isNew(): boolean {
    return Guid.isNullOrEmpty(this.Id);
  }

  isModePerso(): boolean {
    return this.Type === eRdvType.Perso;
  }

  /** "1:05". */
  getDurationToString(): string | null {
    // A missing interval is passed through as it is, so the text is null when there are no dates.
    // From 08h40 to 09h45 gives 1 hour and 5 minutes, padded to "1:05".
    const duration = Dates.getInterval(this.start, this.end);
    return duration && `${duration.hours}:${twoDigits(duration.minutes)}`;
  }

  getDurationToNumber(): number {
    return Dates.getInterval(this.start, this.end)?.totalMinutes ?? 0;
  }

  uiCanModifyTreatment(): boolean {
    return globals.KelmConfig.userStatus !== UserStatus.SubstituteWithCPS;
  }

  uiIsHpExecuteDisabled(): boolean {
    return this.IsReadOnly || !this.uiCanModifyTreatment();
  }

  /** The treatments of which the appointment carries out a main act. */
  getUsedTreatmentInfos(prescriptions?: readonly RdvPrescriptionItem[] | null): RdvTreatmentInfoItem[] {
    // Only null or undefined falls back to the appointment's own prescriptions; an empty list is
    // taken at its word and yields no treatments.
    const served = prescriptions ?? this.Prescriptions ?? [];
    // Identifiers are pooled over all the prescriptions considered, so a treatment is also kept
    // when the act that uses it belongs to another one. Secondary acts don't take part.
    const usedIds = new Set(served.flatMap(({ Actes }) => Actes.map((act) => act.TrtId)));
    return served.flatMap(({ TreatmentsInfos }) => TreatmentsInfos.filter(({ Id }) => usedIds.has(Id)));
  }

  isDomicileLocationAllowed(): boolean {
    // One used treatment given away from the practice is enough.
    return this.getUsedTreatmentInfos().some(({ CareLocation }) => !isWithoutTravel(CareLocation));
  }

  getDefaultRdvCareLocation(): RdvCareLocationType {
    return RdvCareLocationTypeHelper.determineFromCareLocations(this.getUsedTreatmentInfos());
  }

  areRdvActsArchived(): boolean {
    return AlertsHelper.areRdvActsArchived(this);
  }

  isOneRdvActNotInvoiced(): boolean {
    // Reads the list stored by the rebuild, whereas areRdvActsArchived collects the acts anew. An
    // appointment built from a date has no stored list and gives false.
    return AlertsHelper.atLeastOneRdvActIsNotInvoiced(this.allActes);
  }

  isOnePrescriptionActNotInvoiced(prescription: RdvPrescriptionItem): boolean {
    return AlertsHelper.atLeastOneRdvActIsNotInvoiced(prescription.Actes);
  }
}
