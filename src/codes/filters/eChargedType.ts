/*
 * Defines the filter on charged items and ties each value to its French text. Zero means no
 * restriction and reads "Total".
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

export enum eChargedType {
  Both = 0,
  Charged = 1,
  NotCharged = 2,
}

export const eChargedTypeHelper = enumHelper(
  eChargedType,
  chooseBy("KelmEnums.eChargedType", {
    [eChargedType.Both]: "Total",
    [eChargedType.Charged]: "Facturé",
    [eChargedType.NotCharged]: "Non facturé",
  }),
);
