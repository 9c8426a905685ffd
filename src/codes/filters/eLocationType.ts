/*
 * Defines the filter on the place of care with its French texts.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";
import { globals } from "../../shared.js";

export enum eLocationType {
  All = 0,
  Domicile = 1,
  Cabinet = 2,
}

export const eLocationTypeHelper = enumHelper(
  eLocationType,
  chooseBy<eLocationType, string>("KelmEnums.eLocationType", {
    [eLocationType.All]: "Tous",
    [eLocationType.Domicile]: "Domicile",
    // A function, so the configuration is read when the text is asked for, not while this module
    // loads.
    [eLocationType.Cabinet]: () => (globals.KelmConfig.isOnlyCentreSanteHps() ? "Centre" : "Cabinet"),
  }),
);
