/*
 * Describes, as markup, the part of a prescription that one appointment carries out. Acts,
 * secondary acts and treatments are rebuilt as objects of their own classes, and the act texts are
 * then produced by the shared state formatting. Received text has to be escaped before tags are
 * added around it, since callers join these descriptions into larger markup.
 */
import * as Dates from "../../../foundation/dates/Dates.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import * as PrescriptionHelper from "../../prescriptions/listItems/PrescriptionHelper.js";
import { formatForState, getRdvInvoicedStateCss, getRtcStateTooltip } from "./actStates.js";
import { RdvTreatmentCareItem } from "./RdvTreatmentCareItem.js";
import { RdvTreatmentInfoItem } from "./RdvTreatmentInfoItem.js";

/** What an appointment carries out of one prescription. Its descriptions are markup. */
export class RdvPrescriptionItem extends ModelObject {
  /**
   * The shared functions are also reachable through the class; they don't use its instances.
   */
  static readonly formatForState = formatForState;
  static readonly getRdvInvoicedStateCss = getRdvInvoicedStateCss;
  static readonly getRtcStateTooltip = getRtcStateTooltip;

  /**
   * The lists start empty, so an appointment can flatten them even when the server sent none.
   */
  Actes: RdvTreatmentCareItem[] = [];
  /** Increases and travel. */
  SecondaryActes: RdvTreatmentCareItem[] = [];
  TreatmentsInfos: RdvTreatmentInfoItem[] = [];
  PrescriptionDate?: Date | null;
  PrescriberName?: string | null;
  PrescriberPhone?: string | null;
  PrescriberCellPhone?: string | null;
  Note?: string | null;

  override ctorMappings(received: unknown): CtorMappings {
    return {
      ...super.ctorMappings(received),
      Actes: new CtorMappingInfoArray(RdvTreatmentCareItem),
      SecondaryActes: new CtorMappingInfoArray(RdvTreatmentCareItem),
      TreatmentsInfos: new CtorMappingInfoArray(RdvTreatmentInfoItem),
      Note: new CtorMappingInfoObject(String),
    };
  }

  /**
   * Sorts by the plain description, before formatting, so that a state's tags don't influence the
   * order. Acts named PSTD and AMI 2 give "AMI 2 + PSTD"; no acts give an empty string.
   */
  getActesDescription(): string {
    return orderBy(this.Actes, (act) => act.Description)
      .map(formatForState)
      .join(" + ");
  }

  getActesAndDateDescription(): string {
    const date = this.PrescriptionDate;
    // The date is written in the locale of the running environment, so the text can differ between
    // machines.
    return this.getActesDescription() + (Dates.isNullOrEmpty(date) ? "" : ` du ${date.toLocaleDateString()}`);
  }

  getDetailedDescription(): string {
    const { PrescriptionDate, PrescriberName, PrescriberPhone, PrescriberCellPhone, Note } = this;
    // The whole sentence is escaped at once, which covers the prescriber's name and phone numbers.
    // The line breaks are added afterwards; escaping later would turn them into visible text.
    const description = escapeText(
      PrescriptionHelper.getDescription(PrescriptionDate, PrescriberName, PrescriberPhone, PrescriberCellPhone),
    );
    // A note of blanks counts as missing. "TA < 14" ends up as "Observations : TA &lt; 14".
    return Strings.isNullOrWhiteSpace(Note)
      ? description
      : `${description}<br/><br/>Observations : ${escapeText(Note)}`;
  }
}
