import type { eIntegrationMode } from "../../codes/accountancy/eIntegrationMode.js";
import { MedicalObject } from "../core/MedicalObject.js";

/** A professional whose payments may go into an accountancy. */
export class AccountancyHp extends MedicalObject {
  HpFullName: string | null = null;
  IntegrationMode: eIntegrationMode | null = null;
  HpId: string | null = null;
  UserId: string | null = null;
  HpOrUserHasInvalidLink = false;
}
