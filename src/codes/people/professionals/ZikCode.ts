import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { toChoices } from "../../../foundation/enums/enumHelper.js";
import { twoDigits } from "../../../foundation/texts/padding.js";

/** The kind of kilometres that a professional may bill. */
export enum ZikCode {
  NoIK = 0,
  /** Plain. */
  IKP = 1,
  /** Mountain. */
  IKM = 2,
  /** On the card of a health centre's employee. */
  Undefined = 9,
}

const { NoIK, IKP, IKM, Undefined } = ZikCode;

const toText = chooseBy("svEnums.ZikCode", {
  [NoIK]: "Sans indemnités kilométriques",
  [IKP]: "Indemnités kilométriques de Plaine",
  [IKM]: "Indemnités kilométriques de Montagne",
  [Undefined]: "Non définie",
});

const toTextWithCode = (zik: ZikCode): string => `${twoDigits(zik)} - ${toText(zik)}`;

export const ZikCodeHelper = {
  toText,
  toTextWithCode,
  getCmbDataSource: () => toChoices([NoIK, IKP, IKM], toTextWithCode),
};
