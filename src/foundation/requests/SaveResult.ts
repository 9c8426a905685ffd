import { ResultBase } from "./ResultBase.js";
import { ResultStatus } from "./ResultStatus.js";

/** Brings back what was saved, or the conflict that prevented it. */
export class SaveResult<T = unknown> extends ResultBase {
  declare Item: T | null;
  protected override _resultAction = "L'enregistrement n'a pas pu être réalisé sur le serveur.";

  /** Makes a failure of a success that doesn't prove the save: a reply without a status reads as a success too. */
  refuse(): void {
    this.Status = ResultStatus.Error;
    this.IsSuccess = false;
    this.Item = null;
  }
}
