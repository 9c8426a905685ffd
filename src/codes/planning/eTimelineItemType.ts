/*
 * Numbers the kinds of entry in a timeline and gives each its French label. A new member needs a
 * label in the table too, because the lookup has no fallback for one that is absent.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

export enum eTimelineItemType {
  Note = 0,
  Photo = 1,
  Traitement = 2,
  Soin = 3,
  Constante = 4,
  MemoVocal = 5,
}

export const eTimelineItemTypeHelper = enumHelper(
  eTimelineItemType,
  chooseBy("KelmEnums.eTimelineItemType", {
    [eTimelineItemType.Note]: "Note / Transmission",
    [eTimelineItemType.Photo]: "Photo",
    [eTimelineItemType.Traitement]: "Traitement",
    [eTimelineItemType.Soin]: "Soin",
    [eTimelineItemType.Constante]: "Constante",
    [eTimelineItemType.MemoVocal]: "Mémo vocal",
  }),
);
