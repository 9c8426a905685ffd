/*
 * Follows a message to an insurer and gives its text; it can be cancelled only while it is
 * Created, before it is transmitted.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** The state of a message to an insurer. */
export enum eSvMessageOutState {
  Created = 0,
  /** Waits for the acknowledgement (ARL). */
  Transmitted = 1,
  Failure = 2,
  Ok = 3,
  /**
   * The undefined state is 4, not 0: a number left at zero means Created, and so counts as
   * cancelable.
   */
  None = 4,
}

export const eSvMessageOutStateHelper = {
  toText: chooseBy("svEnums.eSvMessageOutState", {
    [eSvMessageOutState.Created]: "Non transmis",
    [eSvMessageOutState.Transmitted]: "Transmis attente ARL",
    [eSvMessageOutState.Failure]: "En anomalie",
    [eSvMessageOutState.Ok]: "Transmis et acquitté",
    [eSvMessageOutState.None]: "Indéfini",
  }),

  isCancelable: isOneOf(eSvMessageOutState.Created),
};
