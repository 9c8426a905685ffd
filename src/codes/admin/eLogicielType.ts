import { chooseBy } from "../../foundation/classes/chooseBy.js";
import { enumHelper } from "../../foundation/classes/enumHelper.js";

/** Product line. The members' names are also folders of images. */
export enum eLogicielType {
  Tarvo = 0,
  Sorvath = 1,
  Dremani = 2,
  Quinel = 3,
}

export const eLogicielTypeHelper = {
  ...enumHelper(
    eLogicielType,
    chooseBy("eLogicielType", {
      [eLogicielType.Tarvo]: "Tarvo",
      [eLogicielType.Sorvath]: "Sorvath",
      [eLogicielType.Dremani]: "Dremani",
      [eLogicielType.Quinel]: "Quinel",
    }),
  ),

  /** Whether the user can choose the speciality in this product line. */
  isSpecialitySelectionActive: chooseBy("eLogicielType", {
    [eLogicielType.Tarvo]: false,
    [eLogicielType.Sorvath]: false,
    [eLogicielType.Dremani]: false,
    [eLogicielType.Quinel]: true,
  }),
};
