/*
 * Grades a diagnosis of the STS and translates the grade twice: into the pricing outcome of an
 * invoice or act, and into the icon of a message box. Blocking and Help give the same Error in
 * both tables and both count as blocking; Help differs only by the formulas it offers.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { StsResultState } from "./StsResultState.js";

/** How serious a diagnosis of the STS is: the first digit of its code. */
export enum StsDiaLevel {
  None = 0,
  Comment = 1,
  Reporting = 2,
  Blocking = 3,
  /** Blocking, with formulas to choose from. */
  Help = 4,
}

const { None, Comment, Reporting, Blocking, Help } = StsDiaLevel;
const enumName = "svEnums.StsDiaLevel";

export const StsDiaLevelHelper = {
  toStsResultState: chooseBy<StsDiaLevel, StsResultState>(enumName, {
    [None]: StsResultState.None,
    [Comment]: StsResultState.Information,
    [Reporting]: StsResultState.Warning,
    [Blocking]: StsResultState.Error,
    [Help]: StsResultState.Error,
  }),

  toMessageBoxIcon: chooseBy<StsDiaLevel, MessageBoxIcon>(enumName, {
    // None has no entry here, unlike in the table above, so ask for an icon only from Comment
    // upwards.
    [Comment]: () => MessageBoxIcon.Information,
    [Reporting]: () => MessageBoxIcon.Warning,
    [Blocking]: () => MessageBoxIcon.Error,
    [Help]: () => MessageBoxIcon.Error,
  }),

  isBlockingLevel: isOneOf(Blocking, Help),
};
