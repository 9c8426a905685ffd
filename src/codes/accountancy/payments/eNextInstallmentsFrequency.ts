/*
 * Describes how often the next installments come, and draws the text and the list of choices from
 * one table. enumHelper receives the enum with its text function, and its two results are exported
 * under more specific names.
 */
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../../foundation/enums/enumHelper.js";

export enum eNextInstallmentsFrequency {
  /**
   * A value with its own text, so "not given" is a choice like the others.
   */
  none = 0,
  monthly = 1,
  quarterly = 2,
  annual = 3,
}

const { toText, dataSource } = enumHelper(
  eNextInstallmentsFrequency,
  chooseBy("KelmEnums.Compta.eNextInstallmentsFrequency", {
    [eNextInstallmentsFrequency.none]: "Non renseigné",
    [eNextInstallmentsFrequency.monthly]: "Mensuel",
    [eNextInstallmentsFrequency.quarterly]: "Trimestriel",
    [eNextInstallmentsFrequency.annual]: "Annuel",
  }),
);

export const eNextInstallmentsFrequencyHelper = { getFrequencyText: toText, frequencyDataSource: dataSource };
