/*
 * Numbers how widely a news item is shown, from draft to public, with French texts.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

export enum eNewsVisibility {
  /**
   * A draft is 0, so a truthiness test would take it for missing.
   */
  Draft = 0,
  Internal = 1,
  OnlyPopUp = 2,
  Public = 3,
}

export const eNewsVisibilityHelper = enumHelper(
  eNewsVisibility,
  chooseBy("svEnums.eNewsVisibility", {
    [eNewsVisibility.Draft]: "Brouillon",
    [eNewsVisibility.Internal]: "Interne",
    [eNewsVisibility.OnlyPopUp]: "Pop-up uniquement",
    [eNewsVisibility.Public]: "Public",
  }),
);
