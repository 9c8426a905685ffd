import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { AmcFormulaParamValueType } from "./AmcFormulaParamValueType.js";

/** The parameters of a formula that computes the complementary part of an act; also those of the STS groups. */
export enum AmcFormulaParamCode {
  None = 0,
  Plafond = 1,
  /** Of the actual expense. */
  DR = 2,
  /** Of the responsibility tariff. */
  TR = 3,
  /** Of the amount that the mandatory insurer reimburses. */
  MRO = 4,
  /** Of the monthly ceiling of the social security. */
  PMSS = 5,
  /** Of the co-payment. */
  TM = 6,
  Forfait = 7,
  /** Of the convention tariff. */
  TC = 8,
  MTM = 9,
  DNR = 10,
  PA = 11,
  ForfaitDNR = 12,
  ForfaitMTM = 13,
  ForfaitPA = 14,
}

type Parameter = readonly [text: string, propertyName: string, label: string, valueType: AmcFormulaParamValueType];

const { Amount, Percent } = AmcFormulaParamValueType;

const parameters: { readonly [code in AmcFormulaParamCode]?: Parameter } = {
  [AmcFormulaParamCode.Plafond]: ["Plafond", "Plafond", "Montant du Plafond", Amount],
  [AmcFormulaParamCode.DR]: ["%DR", "DR", "Pourcentage de la dépense réelle", Percent],
  [AmcFormulaParamCode.TR]: ["%TR", "TR", "Pourcentage du tarif de responsabilité", Percent],
  [AmcFormulaParamCode.MRO]: ["%MRO", "MRO", "Pourcentage du montant remboursable AMO", Percent],
  [AmcFormulaParamCode.PMSS]: ["%PMSS", "PMSS", "Pourcentage du Plafond Mensuel Sécurité Sociale", Percent],
  [AmcFormulaParamCode.TM]: ["%TM", "TM", "Pourcentage du ticket modérateur", Percent],
  [AmcFormulaParamCode.Forfait]: ["Forfait", "Forfait", "Montant du Forfait", Amount],
  [AmcFormulaParamCode.TC]: ["%TC", "TC", "Pourcentage du tarif de convention", Percent],
  [AmcFormulaParamCode.MTM]: ["%MTM", "MTM", "Pourcentage MTM", Percent],
  [AmcFormulaParamCode.DNR]: ["%DNR", "DNR", "Pourcentage DNR", Percent],
  [AmcFormulaParamCode.PA]: ["%PA", "PA", "Pourcentage PA", Percent],
  [AmcFormulaParamCode.ForfaitDNR]: ["Forfait DNR", "forfait DNR", "Montant du forfait DNR", Amount],
  [AmcFormulaParamCode.ForfaitMTM]: ["Forfait MTM", "forfait MTM", "Montant du forfait MTM", Amount],
  [AmcFormulaParamCode.ForfaitPA]: ["Forfait PA", "forfait PA", "Montant du forfait PA", Amount],
};

type Code = AmcFormulaParamCode | null | undefined;

const parameterOf = chooseBy<AmcFormulaParamCode, Parameter>("svEnums.AmcFormulaParamCode", parameters);

export const AmcFormulaParamCodeHelper = {
  /** The name in a formula's expression. */
  toText: (code: Code): string => parameterOf(code)[0],

  /** The name to which an act's amount is bound. */
  toPropertyName: (code: Code): string => parameterOf(code)[1],

  toLabel: (code: Code): string => parameters[code ?? AmcFormulaParamCode.None]?.[2] ?? "Libellé non renseigné",

  toValueType: (code: Code): AmcFormulaParamValueType =>
    code === AmcFormulaParamCode.None ? AmcFormulaParamValueType.None : parameterOf(code)[3],
};
