import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { MedicalObject } from "../../core/MedicalObject.js";

/** An establishment in which professionals work. */
export class Structure extends MedicalObject {
  Name?: string | null;
  Address1?: string | null;
  Address2?: string | null;
  PhoneNumber?: string | null;
  FaxNumber?: string | null;
  Email?: string | null;
  Identifier?: string | null;

  /** No invoice of a private practice names a structure. */
  toGroup1140(): never {
    throw new NotImplementedException();
  }
}
