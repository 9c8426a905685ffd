import { isOneOf } from "../../../foundation/enums/isOneOf.js";

export enum eAssetDepreciationMode {
  NoDepreciation = 0,
  Straightline = 1,
  /** By a declining balance. */
  Degressive = 2,
}

const isDepreciableMode = isOneOf<number>(eAssetDepreciationMode.Straightline, eAssetDepreciationMode.Degressive);

export const eAssetDepreciationModeHelper = {
  /** A page's list keeps the number as a text. */
  isDepreciable: (mode?: eAssetDepreciationMode | null) => isDepreciableMode(Number(mode)),
};
