/*
 * Gives the done state of a care act its text, and narrows the choices offered according to the
 * configured software.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";
import { globals } from "../../shared.js";
import { eLogicielType } from "../products/eLogicielType.js";

/** Whether an appointment's care act was done. */
export enum eRtcDoneState {
  Unknown = 0,
  Done = 1,
  Unaccomplished = 2,
}

const { Unknown, Done, Unaccomplished } = eRtcDoneState;

const textOf = chooseBy<eRtcDoneState, string>("eRtcDoneState", {
  [Unknown]: "Indéterminé",
  [Done]: "Réalisé",
  [Unaccomplished]: "Non réalisé",
});

/**
 * A missing state reads as `Unknown`, so null gives "Indéterminé". Under `Dremani` the list stops
 * at `Done`, yet `Unaccomplished` keeps its text.
 */
export const eRtcDoneStateHelper = enumHelper(
  eRtcDoneState,
  (state: eRtcDoneState | null | undefined) => textOf(state ?? Unknown),
  () => (globals.KelmConfig.logicielType === eLogicielType.Dremani ? [Unknown, Done] : [Unknown, Done, Unaccomplished]),
);
