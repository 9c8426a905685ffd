import { RiskType } from "../../../codes/amo/RiskType.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { Amo } from "../../../records/amo/Amo.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

type Key = "RegimeCode" | "CaisseCode" | "CentreCode";
type Row = { readonly IsCdcSv: boolean } & { readonly [key in Key]?: string | null };

/** Whether the invoice of an accident rests on a row of the tables 11.1 to 11.4 that isn't the published one. */
export function isAccidentForced(invoice: Invoice, tables: BillingContext): boolean {
  const fund = invoice.getAmo();
  if (invoice.RiskType === RiskType.WorkAccident) {
    return (
      isTableForced(tables.amoRegimeCoveringAtRisk, fund, ["RegimeCode"]) ||
      isTableForced(tables.amoAllowingAtFseSending, fund, ["RegimeCode", "CaisseCode", "CentreCode"]) ||
      isTableForced(tables.amoRegimeAcceptingAtFse, fund, ["RegimeCode"])
    );
  }
  if (!fund || !invoice.isPrivacyAccident()) return false;
  const row = tables.getAvpRefusal(fund);
  // An FSE to a fund that refuses it is forced too.
  return row !== null && (!row.IsCdcSv || row.AvpFseRefused);
}

function isTableForced(rows: readonly Row[], fund: Amo | null, keys: readonly Key[]): boolean {
  const [sample] = rows;
  if (!sample) return false;
  const refuse = (outcome: string) =>
    new InvalidOperationException(
      `Il ne peut pas exister ${outcome} pour le contrôle du forçage de la table 11.X « ${sample.constructor.name} ».`,
    );
  const [precise, duplicate] = findMostPrecise(rows, fund, keys);
  if (duplicate) throw refuse("plusieurs résultats");
  // The row without a regime stands for all that have none of their own.
  const row = precise ?? singleOrDefault(rows, null, ({ RegimeCode }) => !RegimeCode);
  if (!row) throw refuse("aucun résultat");
  return !row.IsCdcSv;
}

/** The rows of the centre, or else those of its fund, or else those of its regime. */
function findMostPrecise(rows: readonly Row[], fund: Amo | null, keys: readonly Key[]): Row[] {
  for (let count = keys.length; fund && count > 0; count--) {
    const found = rows.filter((row) => keys.every((key, i) => (i < count ? row[key] === fund[key] : !row[key])));
    if (found.length) return found;
  }
  return [];
}
