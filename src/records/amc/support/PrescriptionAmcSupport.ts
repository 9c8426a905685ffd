/*
 * Gives a new attestation an identity and the source of an organization's certificate, which also
 * replaces a received one.
 */
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { AmcSupport } from "./AmcSupport.js";

/** An attestation entered for one prescription or invoice. */
export class PrescriptionAmcSupport extends AmcSupport {
  /**
   * Set on construction, so a related record can refer to it before saving.
   */
  override Id: string | null = Guid.newGuid();
  override _rightsSupportType = RightsSupportType.OrganizationCertificate;

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    this._setRightsSupportType(RightsSupportType.OrganizationCertificate);
  }
}
