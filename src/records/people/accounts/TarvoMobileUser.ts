import * as Guid from "../../../foundation/identifiers/Guid.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";

/** The account of a mobile user of the practice. */
export class TarvoMobileUser extends ModelObject {
  Id?: string | null;
  Login?: string | null;

  /** An account has no version, unlike a stored record: its identity alone tells. */
  isNew(): boolean {
    return Guid.isNullOrEmpty(this.Id);
  }

  getFilterValue(): string | null | undefined {
    return this.Login;
  }
}
