/*
 * Holds the rows, the choice of professionals and the invoicable period behind the mass invoicing
 * page, and words that period for display. Server data is mapped in two stages: the rows first
 * land in a private array, then finalizeCtorMappings exposes them as an observable list. Code that
 * needs the rows must therefore wait until the mapping is finalized.
 */
import { eInvoicingHpExecuteMode } from "../../../../codes/invoices/eInvoicingHpExecuteMode.js";
import { eMassInvoiceKind } from "../../../../codes/invoices/eMassInvoiceKind.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import type { CtorMappings } from "../../../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../../../foundation/model/ModelObject.js";
import { dateTimeNow } from "../../../../foundation/objects/Values.js";
import { ObservableArray } from "../../../../platform/ObservableArray.js";
import { CtorMappingInfoArray } from "../../../../records/core/CtorMappingInfo.js";
import { globals } from "../../../../shared.js";
import { InvoicableHpExecutePeriod } from "./InvoicableHpExecutePeriod.js";
import { MassInvoicingGridItem } from "./MassInvoicingGridItem.js";
import { MassInvoicingHpExecuteOptions } from "./MassInvoicingHpExecuteOptions.js";

export const MassInvoicingEntryModelProperties = {
  GRID_ITEMS: "GridItems",
  HP_EXECUTE_PERIODS: "HpExecutePeriods",
  INVOICING_END_DATE: "InvoicingEndDate",
  INVOICABLE_PERIOD_BEGIN_DATE: "InvoicablePeriodBeginDate",
  INVOICABLE_PERIOD_END_DATE: "InvoicablePeriodEndDate",
  FN_GET_INVOICABLE_PERIOD_TEXT: "getInvoicablePeriodText()",
  INVOICING_HP_EXECUTE_OPTIONS_INVOICING_MODE: "invoicingHpExecuteOptions.invoicingMode",
  INVOICING_HP_EXECUTE_OPTIONS_UI_HP_MULTI_SELECT_ENABLED: "invoicingHpExecuteOptions.uiHpMultiSelectEnabled",
  INVOICING_HP_EXECUTE_OPTIONS_SELECTED_HP_EXECUTES: "invoicingHpExecuteOptions.selectedHpExecutes",
} as const;

/** The state of the web page that invoices many patients in a row. */
export class MassInvoicingEntryModel extends ModelObject {
  GridItems: MassInvoicingGridItem[] = new ObservableArray();
  invoicingHpExecuteOptions = new MassInvoicingHpExecuteOptions();
  /**
   * Both bounds start at the present moment; the server may set them to null, which the text below
   * treats as no invoicable period.
   */
  InvoicablePeriodBeginDate: Date | null = dateTimeNow();
  InvoicablePeriodEndDate: Date | null = dateTimeNow();
  InvoicableHpExecutePeriods: InvoicableHpExecutePeriod[] = [];
  InvoiceKind = eMassInvoiceKind.All;
  private readonly _serverItems: MassInvoicingGridItem[] = [];

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      GridItems: new CtorMappingInfoArray(MassInvoicingGridItem, "_serverItems"),
      InvoicableHpExecutePeriods: new CtorMappingInfoArray(InvoicableHpExecutePeriod),
    };
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    // Replaces the array rather than filling it, so a reference to GridItems taken earlier no
    // longer points to the page's list.
    this.GridItems = new ObservableArray(this._serverItems);
  }

  getInvoicablePeriodText(): string {
    const begin = Dates.getDefaultDateText(this.InvoicablePeriodBeginDate);
    const end = Dates.getDefaultDateText(this.InvoicablePeriodEndDate);
    const forSelected = ` pour les ${globals.KelmConfig.getProfessionName(false, true, true)} sélectionnés`;
    // One missing bound is enough to say that nothing is invoicable, and this sentence mentions
    // the selected professionals in either mode.
    if (!begin || !end) return `Aucun rendez-vous n'est facturable${forSelected}.`;
    // With both dates known, the professionals are mentioned only if the user restricted the
    // invoicing to a selection; otherwise the sentence ends after the period.
    const isSelection = this.invoicingHpExecuteOptions.invoicingMode === eInvoicingHpExecuteMode.SelectedHp;
    return `Des rendez-vous sont facturables du <b>${begin}</b> au <b>${end}</b>${isSelection ? forSelected : ""}.`;
  }
}
