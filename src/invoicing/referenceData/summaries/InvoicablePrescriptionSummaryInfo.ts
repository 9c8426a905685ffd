/*
 * Holds the appointments of a patient or a prescription as periods, one for each state, and works
 * out spans, counts and prescription ids from them. The two lists of names below decide which
 * periods enter an answer, and the wider one also tells which properties are rebuilt from the
 * server's data. The sentences about all this are mixed into the base class from two modules. Any
 * period may be absent, which counts as no appointments.
 */
import { distinct } from "../../../foundation/lists/querying.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import type { DateRange } from "../../../foundation/objects/DateRange.js";
import { CtorMappingInfoObject } from "../../../records/core/CtorMappingInfo.js";
import { InvoicablePatientInfo } from "./InvoicablePatientInfo.js";
import { InvoicableRdvPeriodInfo } from "./InvoicableRdvPeriodInfo.js";
import * as periodSentences from "./periodSentences.js";
import { countRdvs, type Period, spanOf } from "./periods.js";
import * as requirements from "./requirements.js";

/**
 * What isn't invoiced yet, whatever holds it back. `hasRemainingRdvs` and the stop both read this
 * list, so a name added here changes both.
 */
const invoicablePeriods = [
  "InvoicableRdvPeriodInfo",
  "InvoicableArchivedRdvPeriodInfo",
  "InvoicableFictionalRdvPeriodInfo",
  "InvoicableNotDoneRdvPeriodInfo",
  "InvoicablePastDeathDateRdvPeriodInfo",
] as const;

/**
 * Also feeds `ctorMappings`: a period left out of it would neither widen the care span nor be
 * rebuilt as an instance.
 */
const carePeriods = [
  ...invoicablePeriods,
  "InvoicedArchivedRdvPeriodInfo",
  "InvoicedFictionalRdvPeriodInfo",
  "InvoicedNotDoneRdvPeriodInfo",
  "InvoicedRdvPeriodInfo",
  "InvoicedPastDeathDateRdvPeriodInfo",
] as const;

/** What has been invoiced, and what remains to be, for a patient or a prescription. */
export class InvoicablePrescriptionSummaryInfo extends WithOperations(ModelObject, periodSentences, requirements) {
  PatientId?: string | null;
  InvoicingLimitDate?: Date | null;
  InvoicablePatientInfo?: InvoicablePatientInfo | null;

  InvoicableRdvPeriodInfo?: Period;
  InvoicedRdvPeriodInfo?: Period;
  /** Assigned to a fictional professional. */
  InvoicableFictionalRdvPeriodInfo?: Period;
  InvoicedFictionalRdvPeriodInfo?: Period;
  /** During an absence of the patient. */
  InvoicableArchivedRdvPeriodInfo?: Period;
  InvoicedArchivedRdvPeriodInfo?: Period;
  InvoicablePastDeathDateRdvPeriodInfo?: Period;
  InvoicedPastDeathDateRdvPeriodInfo?: Period;
  InvoicableNotDoneRdvPeriodInfo?: Period;
  InvoicedNotDoneRdvPeriodInfo?: Period;
  /** Such as a physiotherapist's assessments. They are no part of the care period. */
  NotInvoicableNotArchivedRdvPeriodInfo?: Period;

  override ctorMappings(): CtorMappings {
    // One mapping serves every period, since they all have the same class.
    const period = new CtorMappingInfoObject(InvoicableRdvPeriodInfo);
    return {
      InvoicablePatientInfo: new CtorMappingInfoObject(InvoicablePatientInfo),
      ...Object.fromEntries(carePeriods.map((name) => [name, period])),
      NotInvoicableNotArchivedRdvPeriodInfo: period,
    };
  }

  getAllPeriodInfos(): Period[] {
    return carePeriods.map((name) => this[name]);
  }

  /**
   * Leaves out the archived, not done and past-death periods, so this span can be narrower than
   * that of the care.
   */
  getInvoicedPeriodInfos(): Period[] {
    return [this.InvoicedRdvPeriodInfo, this.InvoicedFictionalRdvPeriodInfo];
  }

  getNotInvoicedPeriodInfos(): Period[] {
    return [this.InvoicableRdvPeriodInfo, this.InvoicableFictionalRdvPeriodInfo];
  }

  getCarePeriodDateRange(): DateRange {
    return spanOf(this.getAllPeriodInfos());
  }

  getCarePeriodEndDate(): Date | null {
    return this.getCarePeriodDateRange().max;
  }

  getInvoicedCarePeriodDateRange(): DateRange {
    return spanOf(this.getInvoicedPeriodInfos());
  }

  getNotInvoicedCarePeriodDateRange(): DateRange {
    return spanOf(this.getNotInvoicedPeriodInfos());
  }

  getPrescriptionIds(): string[] {
    // Only the plain invoicable period is asked; prescriptions found solely in another period
    // aren't listed.
    return this.InvoicableRdvPeriodInfo?.PrescriptionIds ?? [];
  }

  hasInvoicableRdvs(): boolean {
    return countRdvs([this.InvoicableRdvPeriodInfo]) > 0;
  }

  /** Also counts those that something keeps from being invoiced for now. */
  hasRemainingRdvs(since?: Date | null): boolean {
    const periods = invoicablePeriods.map((name) => this[name]);
    // Keeps a period that ends at `since` or later, and one without an end. With `since` on 06/03,
    // a period that ended on 05/03 is left out and one that ends on 09/03 counts. The comparison
    // includes the time of day.
    return countRdvs(periods.filter((period) => !since || !period?.PeriodEnd || period.PeriodEnd >= since)) > 0;
  }

  /**
   * Can be true where `hasRemainingRdvs` is false, namely when the only appointments left are
   * those that can't be invoiced.
   */
  hasRdvsToStop(): boolean {
    return countRdvs(this.getPeriodsToStop()) > 0;
  }

  getPrescriptionIdsToStop(): string[] {
    // A period with a count of 0 adds nothing, even if it names prescriptions. One prescription
    // may have appointments in several periods, hence `distinct`.
    return distinct(this.getPeriodsToStop().flatMap((period) => (period?.RdvCount && period.PrescriptionIds) || []));
  }

  /** A stop deletes whatever isn't invoiced, whether it can be or not. */
  private getPeriodsToStop(): Period[] {
    // The last period has to be added by hand, as it is in neither list.
    return [...invoicablePeriods.map((name) => this[name]), this.NotInvoicableNotArchivedRdvPeriodInfo];
  }

  /** The server's summary has no period for appointments that aren't planned yet. */
  hasNotPlannedRdvs(): boolean {
    return false;
  }
}
