import { ResultBase } from "./ResultBase.js";
import { ResultStatus } from "./ResultStatus.js";

export class DeleteResult extends ResultBase {
  /** The request may succeed without the deletion. */
  DeleteStatus: ResultStatus = ResultStatus.Success;
  /** The appointments that the deletion concerns. */
  RdvsIds: string[] = [];
  protected override _resultAction = "La suppression n'a pas pu être réalisé sur le serveur.";

  override _getStatus(): ResultStatus {
    return this.Status === ResultStatus.Success ? this.DeleteStatus : this.Status;
  }
}
