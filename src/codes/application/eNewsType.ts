import { chooseBy } from "../../foundation/classes/chooseBy.js";
import { enumHelper } from "../../foundation/classes/enumHelper.js";

export enum eNewsType {
  Version = 0,
  Announcement = 1,
}

export const eNewsTypeHelper = {
  ...enumHelper(
    eNewsType,
    chooseBy("svEnums.eNewsType", {
      [eNewsType.Version]: "Version",
      [eNewsType.Announcement]: "Annonce",
    }),
  ),

  toIcon: chooseBy("svEnums.eNewsType", {
    [eNewsType.Version]: "📦",
    [eNewsType.Announcement]: "📢",
  }),

  toInfos: chooseBy("svEnums.eNewsType", {
    [eNewsType.Version]: "Amélioration",
    [eNewsType.Announcement]: "Annonce",
  }),
};
