import { ModelObject } from "../../../foundation/model/ModelObject.js";

/** The appointments of a period whose acts are archived. */
export class InvoicedRdvPeriodInfo extends ModelObject {
  NbRdvs: number | null = 0;
  NbPatients: number | null = 0;
  /** The first and the last of them. */
  Start: Date | null = null;
  End: Date | null = null;
}
