/*
 * Adds identity, dates and duration type to a treatment's counters, and draws its planning through
 * a prescription that holds it alone.
 */
import type { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { engine } from "../../../shared.js";
import { Treatment } from "../treatments/Treatment.js";
import { TreatmentItemCounts } from "./TreatmentItemCounts.js";

/** The summary of a treatment in a list of prescriptions. */
export class TreatmentItem extends TreatmentItemCounts {
  Id?: string | null;
  CareDurationType?: CareDurationType | null;
  RequestedCareBeginDate?: Date | null;
  MinRdvDateTime?: Date | null;
  MaxRdvDateTime?: Date | null;

  isRdvCareDurationType(): boolean {
    return Treatment.isRdvCareDurationTypeCore(this.CareDurationType);
  }

  htmlPlanification(): string {
    // Taken from `engine` because PrescriptionItem.ts imports this module: a direct import would
    // make a cycle. The wrapper is temporary and holds this very item.
    const prescription = new engine.PrescriptionItem();
    prescription.TreatmentItems = [this];
    return prescription.htmlPlanification();
  }
}
