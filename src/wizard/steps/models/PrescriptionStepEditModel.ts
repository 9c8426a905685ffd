import { PrescriptionStepEditModelBase } from "./PrescriptionStepEditModelBase.js";

/** Base of the steps that the prescription's validator checks, in whichever direction they are left. */
export class PrescriptionStepEditModel extends PrescriptionStepEditModelBase {}
