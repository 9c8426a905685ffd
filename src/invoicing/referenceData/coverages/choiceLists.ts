import { AmoRate } from "../../../codes/amo/AmoRate.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { first, last } from "../../../foundation/lists/elements.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderBy, orderByDescending } from "../../../foundation/lists/ordering.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { AmoCoverage } from "../../../records/amo/coverages/AmoCoverage.js";
import type { AmoRateGettingContext } from "../AmoRateGettingContext.js";
import { getSituationRows, type RatedRow, rateRows, type SituationArguments, toSituation } from "./rows.js";

/** A row with the columns that the pages' choice list shows. */
export interface AmoCoverageSelectionItem extends AmoCoverage {
  rate: number;
  rateText: string;
  groupedExemptionCodes: string;
  libelle: string;
  coverageText: string;
}

interface Choice<Row> {
  readonly row: Row;
  readonly sortKey: string;
}

const threeDigits = (rate: number) => String(rate).padStart(3, "0");

const inOrder = <Row>(choices: readonly Choice<Row>[]): Row[] =>
  orderBy(choices, ({ sortKey }) => sortKey).map(({ row }) => row);

/** The phone's choice list: one row for all those that read alike, from the lowest rate to the highest. */
export function getOrderedSimplifiedAmoCoverageTextList(
  this: AmoRateGettingContext,
  ...patient: SituationArguments
): AmoCoverage[] {
  const situation = toSituation(...patient);
  const groups = groupBy(
    rateRows(this, getSituationRows(this, situation), situation),
    ({ rate }) => `${rate.getRateText(false, false)} ${rate.getExemptionText(situation.ald, false)}`,
  );
  return inOrder(groups.map(({ items }) => toSimplifiedChoice(items)));
}

function toSimplifiedChoice(alike: readonly RatedRow[]): Choice<AmoCoverage> {
  const { rate } = first(alike);
  const rateText = rate.getRateText(false, false);
  // "100 % si médecin SNCF sinon 75 %" stands among the full rates.
  const percent = toInteger(rateText) === AmoRate.Full ? AmoRate.Full : rate.amoRate;
  const byText = orderBy(alike, ({ row }) => row.CoverageText);
  const shortest = first(orderBy(byText, ({ row }) => row.CoverageText.length));
  return { row: shortest.row, sortKey: `${threeDigits(percent)}${rateText}${9 - toInteger(rate.exemptionCode)}` };
}

/** The pages' choice list: one row for each text. Its columns are written onto the shared rows. */
export function getAmoCoverageTextSelectionListItems(
  this: AmoRateGettingContext,
  ...patient: SituationArguments
): AmoCoverageSelectionItem[] {
  const situation = toSituation(...patient);
  const groups = groupBy(rateRows(this, getSituationRows(this, situation), situation), ({ row }) => row.CoverageText);
  return inOrder(groups.map(({ items }) => toSelectionChoice(items, situation.localPlan)));
}

function toSelectionChoice(sameText: readonly RatedRow[], localPlan: boolean): Choice<AmoCoverageSelectionItem> {
  const { row, rate } = first(sameText);
  const text = rate.getRateText(true, false);
  const labelStart = text.indexOf("%") + 1;
  const codes = getExemptionCodes(sameText);
  const exemptionCode = last(codes);
  // The table's own FSV text doesn't mention Alsace-Moselle.
  const isLocalFsv = localPlan && exemptionCode === ExemptionCode.Fsv;
  const item = Object.assign(row, {
    rate: toInteger(text),
    rateText: text.slice(0, labelStart),
    groupedExemptionCodes: codes.join(" sinon "),
    libelle: isLocalFsv ? text.slice(labelStart).trim() : row.getLibelle(),
    coverageText: row.CoverageText,
  });
  return { row: item, sortKey: `${threeDigits(item.rate)}${exemptionCode}${row.getLibelle()}` };
}

/** From the highest to the lowest, without that of the ALD, which the text itself names. */
function getExemptionCodes(rows: readonly RatedRow[]): string[] {
  const codes = rows.map(({ row }) => row.ExemptionCode).filter((code) => code !== ExemptionCode.Ald);
  return codes.length ? orderByDescending(distinct(codes)) : [ExemptionCode.NoExemption];
}
