import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** The slot of a day in the practice's planning. */
export enum ePlanningType {
  /** The whole day, which is no slot of its own. */
  Unknown = 0,
  Morning = 1,
  Afternoon = 2,
  Evening = 3,
  /** Duty at the practice. */
  Permanency = 4,
}

export const ePlanningTypeHelper = enumHelper(
  ePlanningType,
  chooseBy("KelmEnums.ePlanningType", {
    [ePlanningType.Unknown]: "Toute la journée",
    [ePlanningType.Morning]: "Matin",
    [ePlanningType.Afternoon]: "Après-midi",
    [ePlanningType.Evening]: "Soir",
    [ePlanningType.Permanency]: "Cabinet",
  }),
);
