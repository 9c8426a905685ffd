import { MedicalObject } from "../core/MedicalObject.js";

/** Lets a user into an accountancy. */
export class AccountancyUserRight extends MedicalObject {
  AuthorizedUserId: string | null = null;
}
