import { ResultBase } from "./ResultBase.js";

/** Brings back what was saved, or the conflict that prevented it. */
export class SaveResult<T = unknown> extends ResultBase {
  declare Item: T | null;
  protected override _resultAction = "L'enregistrement n'a pas pu être réalisé sur le serveur.";
}
