/*
 * Extends a prescription with the counters and markup that lists need. The server's
 * `TreatmentItems` become `TreatmentItem` objects on construction, and the planning display, the
 * archive test and the icon all read them. The treatment description reads the prescription's full
 * treatments instead. The tooltip returns its markup at once and sends a request for the
 * observation, whose answer is written into the element with the id reserved for it.
 */
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { ePrescriptionState } from "../../../codes/prescriptions/ePrescriptionState.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { single } from "../../../foundation/lists/elements.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { findElement } from "../../../platform/page.js";
import { engine, globals } from "../../../shared.js";
import { CtorMappingInfoArray } from "../../core/CtorMappingInfo.js";
import { Prescription } from "../prescription/Prescription.js";
import type { Treatment } from "../treatments/Treatment.js";
import { PlanificationProgressBarManager } from "./PlanificationProgressBarManager.js";
import { TreatmentItem } from "./TreatmentItem.js";

export interface TooltipOptions<Event> {
  readonly position: "right" | "top";
  readonly width: number;
  show(): void;
  content(event: Event): string;
}

/** A prescription as the lists of web pages show it. */
export class PrescriptionItem extends Prescription {
  planificationProgressBarManager = new PlanificationProgressBarManager();
  TreatmentItems: TreatmentItem[] = [];
  lastInvoicedRdvDateTime?: Date | null;

  /** The planning summary as a tooltip. The observation is filled in once the server has answered. */
  static getTooltipOptions<Event>(
    itemOf: (event: Event) => PrescriptionItem,
    withObservation = false,
  ): TooltipOptions<Event> {
    return {
      position: withObservation ? "right" : "top",
      width: 200,
      show() {},
      content(event) {
        const item = itemOf(event);
        // A new id for each display ties the later answer to this tooltip and not to an earlier
        // one.
        const elementId = withObservation ? Guid.newGuid() : null;
        const html = engine.KelmToolsPrescriptionHelper.htmlPlanificationCore(item, true, elementId);
        // The observation belongs to one treatment, so this option is for items that hold a single
        // one. The answer needs the markup to be on the page by the time it arrives.
        if (elementId) loadObservation(single(item.TreatmentItems), elementId);
        return html;
      },
    };
  }

  override ctorMappings(received: object): CtorMappings {
    // Without this mapping the received treatments would be plain objects, lacking methods such as
    // `isRdvCareDurationType`.
    return { ...super.ctorMappings(received), TreatmentItems: new CtorMappingInfoArray(TreatmentItem) };
  }

  getTreatmentItems(): TreatmentItem[] {
    return this.TreatmentItems;
  }

  uiIsWithPlanification(): boolean {
    // One treatment prescribed by number of sessions is enough; an empty list gives false.
    return this.TreatmentItems.some((item) => item.isRdvCareDurationType());
  }

  htmlPlanification(): string {
    return engine.KelmToolsPrescriptionHelper.htmlPlanificationCore(this, false, null);
  }

  isArchived(): boolean {
    // `every` is true for an empty list, so a prescription without treatment items is archived
    // unless it is new. Hence the first condition.
    return !this.isNewPrescription() && this.TreatmentItems.every(isFullyInvoiced);
  }

  /** Entered in the partner service's app, and still without appointments. */
  isNewPrescription(): boolean {
    return this.State === ePrescriptionState.NewFromSketApplication;
  }

  htmlStateIcon(): string {
    // The new state comes first and excludes the archived one, so at most one icon is shown.
    if (this.isNewPrescription()) {
      const title = "Nouvelle\nPrescription saisie depuis l'application mobile,\nelle ne comporte aucun rendez-vous.";
      return this.getHtmlStateIcon("qfx-new-prescription", title);
    }
    if (!this.isArchived()) return "";
    return this.getHtmlStateIcon(
      "qfx-archive",
      "Archivée\nPrescription totalement facturée,\nelle n'est plus modifiable.",
    );
  }

  getHtmlStateIcon(className: string, title: string): string {
    return `<span class="qfx svg-prescriptionState ${className}" title="${title}"></span>`;
  }

  isAlreadyInvoiced(): boolean {
    return !Dates.isNullOrEmpty(this.lastInvoicedRdvDateTime);
  }

  getLastInvoicedRdvDateTimeText(): string {
    return Dates.getDefaultShortDateText(this.lastInvoicedRdvDateTime);
  }

  /**
   * Commas separate the acts of a treatment and dashes the treatments, as in "A,B - C". Deleted
   * ones are left out.
   */
  getTreatmentDescription(): string {
    const codesOf = (treatment: Treatment) => treatment.getNotDeletedTreatmentCares().map((care) => care.AllowanceCode);
    return this.getNotDeletedTreatments()
      .map((treatment) => codesOf(treatment).join(","))
      .join(" - ");
  }
}

/** Sessions that are prescribed but not planned yet are still to invoice. */
function isFullyInvoiced(item: TreatmentItem): boolean {
  // Null counts as nothing left to invoice.
  if (item.NotInvoicedCount) return false;
  // Without a prescribed number of sessions, no unplanned ones can remain.
  if (item.CareDurationType !== CareDurationType.Rdvs) return true;
  // With 10 sessions and 1 assessment, 10 + 1 invoiced is complete, while 9 + 1 is not.
  return item.CareDuration + item.RdvBDKCount === item.InvoicedRdvActeCount + item.InvoicedRdvBDKCount;
}

function loadObservation(treatment: TreatmentItem, elementId: string): void {
  globals.KelmTools.Ajax.getItemResult({ url: "Treatment/GetObservation", params: { _id: treatment.Id } }, (result) => {
    const element = findElement(elementId);
    // The tooltip may have gone before the answer came. After a failure its text stays as it was.
    if (!result.isSuccess() || !element) return;
    const observation = String(result.Data ?? "");
    // A user typed it: it is never markup.
    element.textContent = observation.trim() ? observation : "Pas d'observation saisie";
  });
}
