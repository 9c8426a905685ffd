import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { toChoices } from "../../../foundation/enums/enumHelper.js";
import type { ValueTextTuple } from "../../../foundation/objects/ValueTextTuple.js";
import { CategoryCode } from "./CategoryCode.js";

/** Whether a health professional is bound by the convention with the mandatory insurers. */
export enum ConventionalCode {
  NotContracted = 0,
  Contracted = 1,
  ContractedWithExceed = 2,
  ContractedWithFreeFies = 3,
  /** On the card of a health centre's employee. */
  Undefined = 9,
}

const { NotContracted, Contracted, ContractedWithExceed, ContractedWithFreeFies, Undefined } = ConventionalCode;

const toText = chooseBy("svEnums.ConventionalCode", {
  [NotContracted]: "Non conventionné(e)",
  [Contracted]: "Conventionné(e)",
  [ContractedWithExceed]: "Conventionné(e) avec dépassement",
  [ContractedWithFreeFies]: "Conventionné(e) avec honoraires libres",
  [Undefined]: "Employé(e) d'un centre de soins",
});

const toTextWithCode = (code: ConventionalCode): string => `${code} - ${toText(code)}`;

export const ConventionalCodeHelper = {
  toText,
  toTextWithCode,

  /** The codes that a professional of this category may have. */
  dataSource(category: CategoryCode): ValueTextTuple<ConventionalCode>[] {
    if (category === CategoryCode.None) return [];
    const codes =
      category === CategoryCode.Etablissement
        ? [Contracted]
        : [NotContracted, Contracted, ContractedWithExceed, ContractedWithFreeFies];
    return toChoices(codes, toTextWithCode);
  },
};
