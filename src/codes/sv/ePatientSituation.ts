/*
 * Names a patient's situation in French, in the singular or the plural, and supplies the values to
 * choose from. The values given to enumHelper leave out All, while the search list puts it first
 * and uses plural texts.
 */
import { chooseBy } from "../../foundation/classes/chooseBy.js";
import { enumHelper, toChoices } from "../../foundation/classes/enumHelper.js";
import type { ValueTextTuple } from "../../foundation/classes/ValueTextTuple.js";

export enum ePatientSituation {
  Active = 0,
  Inactive = 1,
  Dead = 2,
  /** Only for searches. */
  All = 3,
}

const { Active, Inactive, Dead, All } = ePatientSituation;

const toText = chooseBy<ePatientSituation, string, [isPlural?: boolean]>("svEnums.ePatientSituation", {
  // Without the flag the singular is used: "Actif", against "Actifs" when isPlural is true.
  [Active]: (isPlural) => (isPlural ? "Actifs" : "Actif"),
  [Inactive]: (isPlural) => (isPlural ? "Inactifs" : "Inactif"),
  [Dead]: (isPlural) => (isPlural ? "Décédés" : "Décédé"),
  [All]: (isPlural) => (isPlural ? "Tous" : "Tout"),
});

export const ePatientSituationHelper = {
  ...enumHelper(ePatientSituation, toText, () => [Active, Inactive, Dead]),

  searchDataSource: (): ValueTextTuple<ePatientSituation>[] =>
    toChoices([All, Active, Inactive, Dead], (situation) => toText(situation, true)),
};
