import { ModelObject } from "../../foundation/model/ModelObject.js";

/** A control of the server that keeps a fiscal year from being closed. The page shows its fields as they come. */
export class BeforeFiscalYearClosingFailedControl extends ModelObject {}
