import { ModelObject } from "../../../foundation/model/ModelObject.js";

/** A patient's prescriptions and next appointment. Only a page reads them, so they stay as the server sends them. */
export class RdvDetailsPrescriptionAndNextRdv extends ModelObject {}
