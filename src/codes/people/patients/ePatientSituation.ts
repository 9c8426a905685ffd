import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { enumHelper, toChoices } from "../../../foundation/enums/enumHelper.js";

export enum ePatientSituation {
  Active = 0,
  Inactive = 1,
  Dead = 2,
  /** Only for searches. */
  All = 3,
}

const { Active, Inactive, Dead, All } = ePatientSituation;

const textsOf = chooseBy<ePatientSituation, readonly [text: string, plural: string]>("svEnums.ePatientSituation", {
  [Active]: ["Actif", "Actifs"],
  [Inactive]: ["Inactif", "Inactifs"],
  [Dead]: ["Décédé", "Décédés"],
  [All]: ["Tout", "Tous"],
});

const toText = (situation: ePatientSituation | null | undefined, isPlural = false): string =>
  textsOf(situation)[isPlural ? 1 : 0];

export const ePatientSituationHelper = {
  ...enumHelper(ePatientSituation, toText, () => [Active, Inactive, Dead]),

  searchDataSource: () => toChoices([All, Active, Inactive, Dead], (situation) => toText(situation, true)),
};
