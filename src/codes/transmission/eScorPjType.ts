/*
 * Names the kinds of SCOR attachment; a value without an entry in the table reads "AUTRE".
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** The kind of a SCOR attachment. */
export enum eScorPjType {
  /**
   * Reads "Document", whereas SentExternalLink reads "Document lié".
   */
  Link = 0,
  PaperExternalLink = 1,
  SentExternalLink = 2,
}

export const eScorPjTypeHelper = {
  toText: chooseBy<eScorPjType, string>(
    "KelmEnums.eScorPjType",
    {
      [eScorPjType.Link]: "Document",
      [eScorPjType.PaperExternalLink]: "Papier",
      [eScorPjType.SentExternalLink]: "Document lié",
    },
    "AUTRE",
  ),
};
