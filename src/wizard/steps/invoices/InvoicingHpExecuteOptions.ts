import { eInvoicingHpExecuteMode } from "../../../codes/invoices/eInvoicingHpExecuteMode.js";
import { ObservableArray } from "../../../platform/ObservableArray.js";
import { ObservableObject } from "../../../platform/ObservableObject.js";
import { HpExecute } from "../../../records/people/professionals/HpExecute.js";

/** Whose appointments an invoicing takes: everybody's, until the user selects. */
export class InvoicingHpExecuteOptions extends ObservableObject {
  invoicingHpExecuteMode = eInvoicingHpExecuteMode.AllHp;
  selectedHpExecutes: HpExecute[];
  uiHpMultiSelectEnabled = false;
  isInMassInvoicingMode = false;

  /** The query only needs the identifiers; a page's list puts the whole records in their place. */
  constructor(hpExecuteIds: readonly string[] = []) {
    super();
    this.selectedHpExecutes = new ObservableArray(hpExecuteIds.map((Id) => Object.assign(new HpExecute(), { Id })));
  }
}

/** What a query takes of them; the starter of an invoicing may give a plain record. */
export type HpExecuteChoice = Pick<InvoicingHpExecuteOptions, "invoicingHpExecuteMode" | "selectedHpExecutes">;
