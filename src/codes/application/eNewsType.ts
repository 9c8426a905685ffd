/*
 * Tells two kinds of news apart and gives each its texts and its icon.
 */
import { chooseBy } from "../../foundation/classes/chooseBy.js";
import { enumHelper } from "../../foundation/classes/enumHelper.js";

export enum eNewsType {
  Version = 0,
  Announcement = 1,
}

const enumName = "svEnums.eNewsType";

/**
 * The two texts differ for a version only: "Version" from one table, "Amélioration" from
 * `toInfos`.
 */
export const eNewsTypeHelper = {
  ...enumHelper(
    eNewsType,
    chooseBy(enumName, {
      [eNewsType.Version]: "Version",
      [eNewsType.Announcement]: "Annonce",
    }),
  ),

  toIcon: chooseBy(enumName, {
    [eNewsType.Version]: "📦",
    [eNewsType.Announcement]: "📢",
  }),

  toInfos: chooseBy(enumName, {
    [eNewsType.Version]: "Amélioration",
    [eNewsType.Announcement]: "Annonce",
  }),
};
