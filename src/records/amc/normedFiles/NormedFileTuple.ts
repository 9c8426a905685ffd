import { eNormedFileActionCode } from "../../../codes/amcPhase/eNormedFileActionCode.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import type { AbsNormedFile } from "./AbsNormedFile.js";

/** A row, and what the server is to do with it. */
export class NormedFileTuple<Row extends AbsNormedFile = AbsNormedFile> extends ModelObject {
  Action = eNormedFileActionCode.None;
  Item?: Row;
}
