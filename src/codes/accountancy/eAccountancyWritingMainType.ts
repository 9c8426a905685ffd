import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { isOneOfOrRefuse } from "../../foundation/enums/isOneOf.js";
import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { toProperCase } from "../../foundation/texts/casing.js";

/** The kinds of writing that have a screen of their own. */
export enum eAccountancyWritingMainType {
  Revenue = 0,
  Expense = 1,
  VariousOperation = 2,
  FinancialMovement = 3,
}

const { Revenue, Expense, VariousOperation, FinancialMovement } = eAccountancyWritingMainType;
const enumName = "KelmEnums.Compta.eAccountancyWritingMainType";

const name =
  (article: string, words: readonly string[]) =>
  (withPrefix = false, plural = false): string => {
    const prefix = withPrefix ? (plural ? "les " : article) : "";
    return prefix + words.map((word) => (plural ? `${word}s` : word)).join(" ");
  };

/** The French name, alone or with its definite article. */
const getName = chooseBy<eAccountancyWritingMainType, string, [withPrefix?: boolean, plural?: boolean]>(enumName, {
  [Revenue]: name("la ", ["recette"]),
  [Expense]: name("la ", ["dépense"]),
  [VariousOperation]: name("l'", ["opération", "diverse"]),
  [FinancialMovement]: name("le ", ["mouvement", "financier"]),
});

export const eAccountancyWritingMainTypeHelper = {
  getName,

  /** The grammatical gender of the name. */
  isMale: isOneOfOrRefuse(enumName, eAccountancyWritingMainType, FinancialMovement),

  /** A filter of writings; no value stands for all of them. */
  getDataSource: () => [
    new ValueTextTuple<eAccountancyWritingMainType | null>(null, "Tous les types"),
    ...toChoices([Revenue, Expense, VariousOperation, FinancialMovement], (type) => toProperCase(getName(type))),
  ],
};
