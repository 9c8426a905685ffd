/*
 * Picks the Facebook application identifier that belongs to the configured product line, and
 * refuses a product line that the table doesn't list.
 */
import { chooseBy, refuse } from "../../foundation/enums/chooseBy.js";
import { globals } from "../../shared.js";
import { eLogicielType } from "./eLogicielType.js";

/**
 * A function, so that the configuration is read at the call and not while the module loads.
 */
const configuredId = () => globals.KelmConfig.facebookApplicationId;

const idOf = chooseBy<eLogicielType, string>(
  "kelm.enums.eLogicielType",
  {
    [eLogicielType.Tarvo]: configuredId,
    [eLogicielType.Sorvath]: configuredId,
    [eLogicielType.Dremani]: configuredId,
    [eLogicielType.Quinel]: "",
  },
  refuse("Vous devez renseigner un type de logiciel pour avoir un identifiant d'application Facebook."),
);

export const FaceBookHelper = {
  getFacebookIdForApplication: (): string => idOf(globals.KelmConfig.logicielType),
};
