import { PrescriptionJPCModelBase } from "./PrescriptionJPCModelBase.js";

/** Base of the prescription models that bring their own `validateInputs`. */
export class PrescriptionJPCModel extends PrescriptionJPCModelBase {}
