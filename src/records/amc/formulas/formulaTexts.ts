import { AmcFormulaParamCodeHelper } from "../../../codes/amcPhase/AmcFormulaParamCode.js";
import { AmcFormulaParamValueType } from "../../../codes/amcPhase/AmcFormulaParamValueType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { round } from "../../../foundation/texts/amounts.js";
import { globals } from "../../../shared.js";
import type { AmcFormula } from "./AmcFormula.js";
import type { AmcFormulaParam } from "./AmcFormulaParam.js";

const { Amount, Percent } = AmcFormulaParamValueType;
const { toText, toPropertyName, toValueType } = AmcFormulaParamCodeHelper;

/** The expression with its percentages written in: "100% TR - MRO". */
export function getValuedExpression(this: AmcFormula): string {
  if (this.valuedExpression) return this.valuedExpression;
  const spaced = withoutLeadingLimit(this.Expression ?? "")
    .replaceAll("-", " - ")
    .replaceAll(",", ", ");
  return paramsOf(this, Percent).reduce(
    (text, { Code, val }) => text.replaceAll(toText(Code), `${round(val ?? 0)}% ${toPropertyName(Code)}`),
    spaced,
  );
}

/** The formula applied to an act or an invoice and, where the settings ask for it, its label on a second line. */
export function getFormulaInfos(this: AmcFormula): string {
  const kind = this.amcFormulaSts ? "(STS) " : "(non STS) ";
  const valued = this.getValuedExpression();
  const identity = (this.Code ? ` n° ${this.Code}` : "") + (valued && ` = ${valued}`);
  const lines = identity ? [`Formule de calcul AMC ${kind}${identity}`] : [];
  if (this.Text && globals.KelmConfig.stsParams?.IsStsAmcFormulaTextVisible) {
    // The first line already shows the percentages of a numbered formula.
    const list = valueList(this.Code && valued ? paramsOf(this, Amount) : (this.AmcFormulaParams ?? []));
    lines.push(`Libellé de la formule de calcul AMC ${kind}: ${this.Text}${list && ` (${list})`}`);
  }
  return lines.join("<br />");
}

const paramsOf = (formula: AmcFormula, valueType: AmcFormulaParamValueType): AmcFormulaParam[] =>
  formula.AmcFormulaParams?.filter((param) => param.ValueType === valueType) ?? [];

/** The first argument of a leading minimum is the contract's ceiling, which isn't shown. */
function withoutLeadingLimit(expression: string): string {
  const rest = /^Min[^,]*,(.*)\)$/s.exec(expression)?.[1]?.trim();
  if (rest === undefined) return expression;
  return rest.includes(",") ? `Min(${rest})` : rest;
}

const valueText = chooseBy<AmcFormulaParamValueType, string, [value: number]>("svEnums.AmcFormulaParamValueType", {
  [Amount]: (value) => `${round(value, 2).toFixed(2)} €`,
  [Percent]: (value) => `${round(value)} %`,
});

const valueList = (params: readonly AmcFormulaParam[]): string =>
  params.map(({ Code, val }) => `${toText(Code)} = ${valueText(toValueType(Code), val ?? 0)}`).join(", ");
