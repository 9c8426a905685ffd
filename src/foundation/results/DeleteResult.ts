import type { ResultStatus } from "../../codes/application/ResultStatus.js";
import { engine } from "../../shared.js";
import { ResultBase } from "./ResultBase.js";

export class DeleteResult extends ResultBase {
  /** The request may succeed without the deletion. */
  DeleteStatus: ResultStatus = engine.ResultStatus.Success;
  /** The appointments that the deletion concerns. */
  RdvsIds: string[] = [];
  protected override _resultAction = "La suppression n'a pas pu être réalisé sur le serveur.";

  override _getStatus(): ResultStatus {
    return this.Status === engine.ResultStatus.Success ? this.DeleteStatus : this.Status;
  }
}
