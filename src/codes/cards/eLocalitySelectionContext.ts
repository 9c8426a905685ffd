import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** Why the user must choose the locality of a card's address. */
export enum eLocalitySelectionContext {
  ManyLocalities = 0,
  SingleLocalityWithKilometers = 1,
}

export const eLocalitySelectionContextHelper = {
  toBridgeMode: chooseBy<eLocalitySelectionContext, string>("eLocalitySelectionContext", {
    [eLocalitySelectionContext.ManyLocalities]: "Multi",
    [eLocalitySelectionContext.SingleLocalityWithKilometers]: "OneLocalityWithIK",
  }),
};
