/*
 * Separates news about a version from announcements, and gives each kind a text, an icon and a
 * heading.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

export enum eNewsType {
  Version = 0,
  Announcement = 1,
}

const enumName = "svEnums.eNewsType";

/**
 * `toInfos` isn't a copy of the text: `Version` reads "Version" there but "Amélioration" here.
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
