/*
 * Lists what a message search can match and words each choice as the end of a French phrase, such
 * as "dans les sujets".
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** Where a search in the secure health messaging looks. */
export enum eMssSearchMode {
  Subject = 0,
  Content = 1,
  /**
   * The date of reception, according to its text.
   */
  Date = 2,
  Author = 3,
  Receiver = 4,
}

export const eMssSearchModeHelper = enumHelper(
  eMssSearchMode,
  chooseBy("KelmEnums.eMssSearchModeHelper", {
    [eMssSearchMode.Subject]: "dans les sujets",
    [eMssSearchMode.Content]: "dans les contenus",
    [eMssSearchMode.Date]: "par date de réception",
    [eMssSearchMode.Author]: "par expéditeur",
    [eMssSearchMode.Receiver]: "par destinataire",
  }),
);
