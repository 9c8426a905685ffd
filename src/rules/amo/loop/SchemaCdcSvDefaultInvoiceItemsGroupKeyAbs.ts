import { SchemaCdcSvApplyRulesAbs } from "./SchemaCdcSvApplyRulesAbs.js";

/** A schema that never splits an invoice. */
export abstract class SchemaCdcSvDefaultInvoiceItemsGroupKeyAbs extends SchemaCdcSvApplyRulesAbs {
  _getCurrentInvoiceItemsGroupedBy(): [] {
    return [];
  }

  _updateClonedInvoiceFromGroupBy(): void {}
}
