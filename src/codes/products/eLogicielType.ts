import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";
import { isOneOfOrRefuse } from "../../foundation/enums/isOneOf.js";

/** Product line. The members' names are also folders of images. */
export enum eLogicielType {
  Tarvo = 0,
  Sorvath = 1,
  Dremani = 2,
  Quinel = 3,
}

const enumName = "eLogicielType";

export const eLogicielTypeHelper = {
  ...enumHelper(
    eLogicielType,
    chooseBy(enumName, {
      [eLogicielType.Tarvo]: "Tarvo",
      [eLogicielType.Sorvath]: "Sorvath",
      [eLogicielType.Dremani]: "Dremani",
      [eLogicielType.Quinel]: "Quinel",
    }),
  ),

  /** Whether the user can choose the speciality in this product line. */
  isSpecialitySelectionActive: isOneOfOrRefuse(enumName, eLogicielType, eLogicielType.Quinel),
};
