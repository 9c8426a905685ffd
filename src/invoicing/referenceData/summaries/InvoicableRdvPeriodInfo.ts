import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { CtorMappingInfoArray } from "../../../records/core/CtorMappingInfo.js";
import { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";

/** The appointments that are in one state of invoicing, from the first to the last. */
export class InvoicableRdvPeriodInfo extends ModelObject {
  RdvCount = 0;
  PeriodBegin: Date | null = null;
  PeriodEnd: Date | null = null;
  /** Those that no professional is assigned to. */
  NotAffectedRdvCount = 0;
  CpsRequired = false;
  VitaleRequired = false;
  AnyInvoicesToBeLoadedInTla = false;
  AnyInvoicesInPaperMode = false;
  PrescriptionIds: string[] = [];
  HpExecuteIds: string[] = [];
  Prescriptions: Prescription[] = [];

  override ctorMappings(): CtorMappings {
    return {
      PrescriptionIds: new CtorMappingInfoArray(String),
      HpExecuteIds: new CtorMappingInfoArray(String),
      Prescriptions: new CtorMappingInfoArray(Prescription),
    };
  }

  /** The answer to a save also lists the patient's other prescriptions that can be invoiced. */
  getCreatedPrescriptions(): Prescription[] {
    return this.Prescriptions.filter((prescription) => prescription.createdPrescription);
  }

  getCreatedPrescriptionIds(): string[] {
    return this.getCreatedPrescriptions().flatMap(({ Id }) => Id ?? []);
  }
}
