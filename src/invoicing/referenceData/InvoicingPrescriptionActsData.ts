import { ModelObject } from "../../foundation/model/ModelObject.js";

/** One act of a prescription that is being invoiced, as the server tells it to the check of daily BSx ratios. */
export class InvoicingPrescriptionActsData extends ModelObject {
  declare PrescriptionId: string;
  declare RdvDate: Date;
  declare AllowanceCode: string;
  declare IsAutomaticRatio: boolean;
  declare IsPatientAbsent: boolean;
  declare IsRdvUnaccomplished: boolean;
}
