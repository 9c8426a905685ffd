import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { toChoices } from "../../../foundation/enums/enumHelper.js";
import { comboBoxDefaultEmptyValueText } from "../../../foundation/objects/Values.js";
import { ValueTextTuple } from "../../../foundation/objects/ValueTextTuple.js";

/** What a beneficiary is to the insured person: the codes of the Vitale card. */
export enum BeneficiaryType {
  None = -1,
  Assure = 0,
  Ascendant = 1,
  Conjoint = 2,
  Divorce = 3,
  Concubin = 4,
  Separe = 5,
  Enfant = 6,
  Veuf = 8,
  Autre = 9,
}

const { None, Assure, Ascendant, Conjoint, Divorce, Concubin, Separe, Enfant, Veuf, Autre } = BeneficiaryType;

const toText = chooseBy<BeneficiaryType, string>(
  "svEnums.BeneficiaryType",
  {
    [None]: "Non défini",
    [Assure]: "Assuré",
    [Ascendant]: "Ascendant, descendant, collatéraux ascendants",
    [Conjoint]: "Conjoint",
    [Divorce]: "Conjoint divorcé",
    [Concubin]: "Concubin",
    [Separe]: "Conjoint séparé",
    [Enfant]: "Enfant",
    [Veuf]: "Conjoint veuf",
    [Autre]: "Autre ayant-droit",
  },
  "Type de bénéficiaire inconnu",
);

export const BeneficiaryTypeHelper = {
  toText,

  dataSource: () => [
    new ValueTextTuple<BeneficiaryType>(None, comboBoxDefaultEmptyValueText()),
    ...toChoices([Ascendant, Assure, Autre, Concubin, Conjoint, Divorce, Enfant, Separe, Veuf], toText),
  ],

  isDefined: (type: BeneficiaryType | null | undefined): type is BeneficiaryType => type != null && type !== None,
};
