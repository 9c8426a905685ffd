import { ModelObject } from "../../../../foundation/model/ModelObject.js";

/** What the server tells of one professional's invoicable appointments. Only the screen reads its fields. */
export class InvoicableHpExecutePeriod extends ModelObject {}
