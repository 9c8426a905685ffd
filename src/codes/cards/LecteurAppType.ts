/*
 * Lists the kinds of reader application, with a text for the user to choose by and a key for the
 * reader functions. Both are looked up by the same enum value.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { getValues } from "../../foundation/enums/Enum.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { comboBoxDefaultEmptyValueText } from "../../foundation/objects/Values.js";

/** The application of a card reader: portable (TLA), on the desk (EI96), or both. */
export enum LecteurAppType {
  Unknown = 0,
  TLAMultiCard = 1,
  EI96MultiCard = 2,
  EI96 = 3,
  EI96andTLA = 4,
}

const { Unknown, TLAMultiCard, EI96MultiCard, EI96, EI96andTLA } = LecteurAppType;
const enumName = "svEnums.LecteurAppType";

/**
 * Unknown takes the text that combo boxes show for an empty choice.
 */
const toText = chooseBy<LecteurAppType, string>(enumName, {
  [Unknown]: comboBoxDefaultEmptyValueText,
  [TLAMultiCard]: "TLA avec option multicartes",
  [EI96MultiCard]: "EI96 avec option multicartes",
  [EI96]: "EI96 sans option multicartes",
  [EI96andTLA]: "EI96 + TLA sans option multicartes",
});

/**
 * The three EI96 types share one key, so a key can't be turned back into its type. Unknown gives a
 * French text instead of a key.
 */
export const LecteurAppTypeHelper = {
  dataSource: () => toChoices(getValues(LecteurAppType), toText),

  /** What the reader functions are given. */
  getApplicationTypeKey: chooseBy(enumName, {
    [Unknown]: "Non sélectionné",
    [TLAMultiCard]: "010400",
    [EI96MultiCard]: "01FFFF",
    [EI96]: "01FFFF",
    [EI96andTLA]: "01FFFF",
  }),
};
