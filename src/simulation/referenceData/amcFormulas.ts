/*
 * Gives the yearly ceilings and the AMC formulas of the simulation. Each table has a `ReadDatas`
 * function for the plain rows, as the server stores them, and a shorter-named one that builds
 * records from those rows. `ceiling` and `param` fill in what the rows have in common.
 */
import { AmcFormulaParamCode, AmcFormulaParamCodeHelper } from "../../codes/amcPhase/AmcFormulaParamCode.js";
import { DefaultAmcFormulaCode } from "../../codes/amcPhase/DefaultAmcFormulaCode.js";
import { eMedicalType } from "../../codes/runtime/eMedicalType.js";
import { Pmss } from "../../records/acts/prices/Pmss.js";
import { AmcFormula } from "../../records/amc/formulas/AmcFormula.js";
import { buildRows, dayText, fixedId, storedRows, withReferences } from "./storedRows.js";

/**
 * `stamps` is spread last so that it can replace the usual `TimeStamp`. The row of 2015 has its
 * own time and a `UserStamp`; that of 2010 keeps the usual time and has no `UserStamp` field.
 */
const ceiling = (year: number, Amount: number, stamps: { TimeStamp?: string; UserStamp?: string } = {}) => ({
  ApplicationDate: dayText(year),
  Amount,
  Editable: false,
  TimeStamp: "2014-08-29T15:27:38.637Z",
  ...stamps,
});

/** The server gives them in no order. */
export const getPmssReadDatas = () =>
  withReferences(
    1216,
    storedRows(eMedicalType.Pmss, [
      ceiling(2010, 2885),
      ceiling(2007, 2682),
      ceiling(2008, 2773),
      ceiling(2014, 3129),
      ceiling(2012, 3031),
      ceiling(2013, 3086),
      ceiling(2015, 3170, { TimeStamp: "2015-01-12T13:37:16.670Z", UserStamp: fixedId(eMedicalType.Hp, 1) }),
      ceiling(2006, 2589),
      ceiling(2009, 2867),
      ceiling(2011, 2946),
      ceiling(2016, 3218, { TimeStamp: dayText(2016) }),
      ceiling(2005, 2516),
    ]),
  );

/**
 * The name and the value type are derived from the code, so they can't disagree with it.
 * `param(AmcFormulaParamCode.TR, 40)` gives the `%TR` of formula "020" a default of 40.
 */
const param = (Code: AmcFormulaParamCode, DefaultValue: number) => ({
  Code,
  Name: AmcFormulaParamCodeHelper.toText(Code),
  ValueType: AmcFormulaParamCodeHelper.toValueType(Code),
  DefaultValue,
});

/** The two formulas that the engine applies by itself, and one with parameters for a user to choose. */
export const getAmcFormulasReadDatas = () =>
  withReferences(
    2,
    storedRows(eMedicalType.AmcFormula, [
      { Code: DefaultAmcFormulaCode.Default, Text: "100 % du ticket modérateur", Expression: "TM" },
      // Under the basic AME an act has no reimbursable basis, so TR would give nothing.
      { Code: DefaultAmcFormulaCode.AmeB, Text: "100 % du tarif conventionnel", Expression: "TC" },
      {
        Code: "020",
        Text: "Pourcentage du tarif de responsabilité plus un forfait, avec plafond",
        Expression: "Min(%TR + Forfait, Plafond)",
        AmcFormulaParams: storedRows(eMedicalType.AmcFormulaParam, [
          param(AmcFormulaParamCode.TR, 40),
          param(AmcFormulaParamCode.Forfait, 0),
          param(AmcFormulaParamCode.Plafond, 0),
        ]),
      },
    ]),
  );

export const getAmcFormulas = (): AmcFormula[] => buildRows(getAmcFormulasReadDatas(), AmcFormula);

/**
 * The first row is 2010 and the last 2005, so a ceiling has to be looked up by its
 * `ApplicationDate`, not by its place in the list.
 */
export const getPmsses = (): Pmss[] => buildRows(getPmssReadDatas(), Pmss);
