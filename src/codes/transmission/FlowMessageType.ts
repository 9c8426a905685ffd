import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** The kind of flow of a lot. */
export enum FlowMessageType {
  Test = 0,
  Demonstration = 1,
  Real = 2,
}

export const FlowMessageTypeHelper = {
  /** From the letter in the lot's group. */
  toFlowMessageType: chooseBy<string, FlowMessageType>("svEnums.FlowMessageType", {
    T: FlowMessageType.Test,
    D: FlowMessageType.Demonstration,
    R: FlowMessageType.Real,
  }),
};
