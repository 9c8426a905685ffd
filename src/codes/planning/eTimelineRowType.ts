import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** The kind of a row of a patient's timeline. The texts are the identifiers under which rows are drawn. */
export enum eTimelineRowType {
  Title = 0,
  Event = 1,
  Separator = 2,
  Group = 3,
  Patient = 4,
}

export const eTimelineRowTypeHelper = enumHelper(
  eTimelineRowType,
  chooseBy("KelmEnums.eTimelineRowType", {
    [eTimelineRowType.Title]: "tTitle",
    [eTimelineRowType.Event]: "tEvent",
    [eTimelineRowType.Separator]: "tSeparator",
    [eTimelineRowType.Group]: "tGroup",
    [eTimelineRowType.Patient]: "tPatient",
  }),
);
