/*
 * Keeps `PatientFile` as the source, both on a new object and on one rebuilt from another kind of
 * support.
 */
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { AmcSupport } from "./AmcSupport.js";

/** The attestation kept on the patient's file. */
export class PatientAmcSupport extends AmcSupport {
  override _rightsSupportType = RightsSupportType.PatientFile;

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    this._setRightsSupportType(RightsSupportType.PatientFile);
  }
}
