import { AmcFormulaParamCodeHelper } from "../../../codes/amcPhase/AmcFormulaParamCode.js";
import { AmcFormulaParamValueType } from "../../../codes/amcPhase/AmcFormulaParamValueType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { round, toCents } from "../../../foundation/texts/amounts.js";
import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import type { AmcFormula } from "./AmcFormula.js";
import type { AmcFormulaParam } from "./AmcFormulaParam.js";
import { ExpressionEvaluator, type NamedValues } from "./ExpressionEvaluator.js";

const { Amount, Percent } = AmcFormulaParamValueType;
const { toText, toPropertyName } = AmcFormulaParamCodeHelper;

type PricedAct = Pick<InvoiceItem, "conventionalPrice" | "ReimbursableBasis" | "TotalAmo" | "TotalAmount">;

/** The complementary part of an act, in euros. `pmss` is the monthly ceiling of the social security. */
export function calculateAmcAmount(this: AmcFormula, act: PricedAct, pmss: number): number {
  const { conventionalPrice: TC, ReimbursableBasis: TR, TotalAmo: MRO, TotalAmount: DR } = act;
  const amounts = new Map(Object.entries({ TC, TR, MRO, DR, PMSS: pmss, TM: toPayable(TR - MRO) }));
  const params = this.AmcFormulaParams ?? [];
  const values = new Map<string, number | null | undefined>(amounts);
  for (const param of params) {
    const value = paramValue(param.ValueType, param, amounts);
    values.set(toText(param.Code), value);
  }
  const expression = params.reduce(withoutZeroLimit, this.Expression ?? "");
  return this.applyCdcSvRoundingRules(toPayable(new ExpressionEvaluator(expression, values).evaluate()), MRO, DR);
}

/** The complementary never pays more than the mandatory insurer leaves, and the patient is never left a single cent. */
export function applyCdcSvRoundingRules(amcAmount: number, amoAmount: number, totalAmount: number): number {
  const amcBasis = toPayable(totalAmount - amoAmount);
  return toCents(amcBasis) - toCents(amcAmount) >= 2 ? amcAmount : amcBasis;
}

const toPayable = (amount: number) => round(Math.max(amount, 0), 2);

const paramValue = chooseBy<AmcFormulaParamValueType, number | null, [param: AmcFormulaParam, amounts: NamedValues]>(
  "svEnums.AmcFormulaParamValueType",
  {
    [Amount]: (param) => param.val ?? null,
    // Percentages count in whole points.
    [Percent]: ({ Code, val }, amounts) => {
      const amount = amounts.get(toPropertyName(Code));
      return val == null || amount == null ? null : (round(val) / 100) * amount;
    },
  },
);

/** An amount of 0 that stands alone as a later argument of a minimum means no limit; anywhere else it counts as 0. */
function withoutZeroLimit(expression: string, param: AmcFormulaParam): string {
  if (param.ValueType !== Amount || param.val !== 0) return expression;
  return expression.replace(new RegExp(`, ${toText(param.Code)}(?=[,)])`, "g"), "");
}
