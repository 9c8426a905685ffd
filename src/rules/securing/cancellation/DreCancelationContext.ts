import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { CtorMappingInfoObject } from "../../../records/core/CtorMappingInfo.js";
import { FseDre } from "../../../records/flows/FseDre.js";
import { Patient } from "../../../records/people/patients/Patient.js";
import { Hp } from "../../../records/people/professionals/Hp.js";

/** What the server keeps of an invoice whose DRE is to be cancelled. */
export class DreCancelationContext extends ModelObject {
  Hp: Hp | null = null;
  Patient: Patient | null = null;
  InitiallyDre: FseDre | null = null;
  /** The groups that the initial DRE was formatted from, as Base64. */
  GroupInputData: string | null = null;
  /** Of the initial DRE. */
  SecureType = SecureType.None;
  /** The user's choice for the cancellation. */
  cancelationDreSecureType = SecureType.None;

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      Hp: new CtorMappingInfoObject(Hp),
      Patient: new CtorMappingInfoObject(Patient),
      InitiallyDre: new CtorMappingInfoObject(FseDre),
    };
  }

  getCancelationDreSecureTypeConvertedForSsvFormating(): SecureType {
    return this.cancelationDreSecureType;
  }
}
