/*
 * Numbers the three ways to change a record and gives each its lower-case French verb.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";

export enum eCrudMode {
  Create = 0,
  Update = 1,
  Delete = 2,
}

export const eCrudModeHelper = {
  toText: chooseBy("KelmEnums.eCrudMode", {
    [eCrudMode.Create]: "créer",
    [eCrudMode.Update]: "modifier",
    [eCrudMode.Delete]: "supprimer",
  }),
};
