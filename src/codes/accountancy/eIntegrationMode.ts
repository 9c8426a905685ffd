/*
 * Switches the integration of cashings off or to automatic, with a French text for each mode.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** Whether a professional's cashings become revenues of the accountancy. */
export enum eIntegrationMode {
  Deactivated = 0,
  Auto = 1,
}

const texts = {
  [eIntegrationMode.Deactivated]: "Désactivé",
  [eIntegrationMode.Auto]: "Automatique",
};

/**
 * Both members read the same texts; only toText has null as its last argument.
 */
export const eIntegrationModeHelper = {
  toText: chooseBy<eIntegrationMode, string | null>("KelmEnums.Compta.eIntegrationMode", texts, null),
  getDataSource: enumHelper(eIntegrationMode, (mode) => texts[mode]).dataSource,
};
