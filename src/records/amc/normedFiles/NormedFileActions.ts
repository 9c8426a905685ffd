import { eNormedFileActionCode, eNormedFileActionCodeHelper } from "../../../codes/amcPhase/eNormedFileActionCode.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";

/** What becomes of one imported row. */
export class NormedFileActions extends ModelObject {
  FileRecommendedAction = eNormedFileActionCode.None;
  /** What the server really does to its stored rows. */
  RealAction = eNormedFileActionCode.None;

  getFileRecommendedActionText(): string {
    return eNormedFileActionCodeHelper.toRecommendedActionText(this.FileRecommendedAction);
  }

  getRealActionText(): string {
    return eNormedFileActionCodeHelper.toRealActionText(this.FileRecommendedAction, this.RealAction);
  }
}
