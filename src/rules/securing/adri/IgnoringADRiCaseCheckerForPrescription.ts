import type { eSuccess } from "../../../codes/runtime/eSuccess.js";
import { guarded } from "../../../foundation/exceptions/guarded.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { ADRiValidatingCaseChecker, type AnswerCallback } from "./ADRiValidatingCaseChecker.js";
import { type FailedCall, ignoringFailedCall } from "./callCases.js";

/** For the client of the rights service: offers to go on editing a prescription after a failed or cancelled call. */
export class IgnoringADRiCaseCheckerForPrescription extends ADRiValidatingCaseChecker<FailedCall> {
  constructor(prescription: Prescription, status: eSuccess) {
    super(ignoringFailedCall, { record: prescription, status });
  }

  askQuestion(callback: AnswerCallback): void {
    guarded(callback, [false, DialogResult.Cancel], (done, resume) => this.processCase(null, resume, done));
  }
}
