import { isOneOf } from "../../../foundation/enums/isOneOf.js";

export enum eAssetDepreciationMode {
  NoDepreciation = 0,
  Straightline = 1,
  /** By a declining balance. */
  Degressive = 2,
}

export const eAssetDepreciationModeHelper = {
  isDepreciable: isOneOf(eAssetDepreciationMode.Straightline, eAssetDepreciationMode.Degressive),
};
