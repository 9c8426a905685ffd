import { NgapStateHelper } from "../../../codes/acts/NgapState.js";
import { replace } from "../../../foundation/lists/editing.js";
import { orderBy, sum } from "../../../foundation/lists/ordering.js";
import { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import type { HtmlElement } from "../../../platform/elements.js";
import { onEventWithin, query, queryAll } from "../../../platform/elements.js";
import { getSpecialityPraticableAllowanceCodes } from "../../../records/acts/lookups/codeLists.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Grid } from "../../../services/widgets/grids/Grid.js";
import { globals } from "../../../shared.js";
import type { TreatmentJPCModel } from "../../../wizard/steps/treatment/TreatmentJPCModel.js";
import {
  setInvoicingRatioTooltipText,
  setRepartitionTooltipText,
} from "../../../wizard/workflows/treatments/helpTips.js";
import { addFirstCndaCare, chooseAct } from "../cares/careRules.js";
import { actText, quotationParts } from "../cares/cellTexts.js";
import { baseProperties } from "./baseProperties.js";
import type { CareColumn } from "./CareColumn.js";
import { TreatmentCareWidgetGridManager } from "./TreatmentCareWidgetGridManager.js";

/** An editable grid of the treatment page, with one row for each care act. */
export abstract class GridManagerBase {
  static readonly baseProperties = baseProperties;

  abstract readonly gridId: string;
  form!: HtmlElement;
  model!: TreatmentJPCModel;
  gridManager!: TreatmentCareWidgetGridManager;
  /** Unset on a page without the grid's element. */
  grid?: Grid<TreatmentCare>;
  /** The acts that were offered when an act's cell was last edited. */
  activeNgaps?: Ngap[];
  /** Empty until the server has answered. */
  private ngaps: Ngap[] = [];

  /** The list of the treatment that the grid shows. */
  protected abstract get rows(): TreatmentCare[];
  protected abstract buildColumns(): CareColumn[];
  /** Appends a new row. */
  protected abstract addCare(): TreatmentCare;
  abstract filterNgaps(ngaps: Ngap[]): Ngap[];
  abstract initColumnCheckbox(): void;

  // What only the grid of acts has to do.
  additionnalInitGrid(): void {}
  onCareDurationTypeChanged(): void {}
  onRepartitionAvailable(): void {}
  showProposedHours(_cell: HtmlElement): void {}
  hideProposedHours(): void {}

  isRepartitionAvailable(): boolean {
    return false;
  }

  /** The date for which acts are chosen. */
  get referenceDate(): Date {
    return this.model.treatment.getFirstCareDate();
  }

  /** The date at which a row's act is read: one that has ended stays until the user removes it. */
  getReadingDate(care: TreatmentCare): Date {
    return this.model.treatment.getCareReadingDate(care);
  }

  /** A prescription that comes from a care plan (DSI) has no wizard, and so no tables. */
  get tables(): TreatmentEditingContext {
    return this.model.getInvoiceStepContext()?.treatmentEditingContext ?? new TreatmentEditingContext();
  }

  /** The treatment makes new lists whenever it splits its cares, and moves must reach the current one. */
  protected get rowManager(): TreatmentCareWidgetGridManager {
    if (this.gridManager.items !== this.rows) this.setManyTcGridDataSource();
    return this.gridManager;
  }

  buildGrid(model: TreatmentJPCModel, form: HtmlElement): Grid<TreatmentCare> | undefined {
    this.model = model;
    this.form = form;
    // A physiotherapist's page has two grids, which must both hear of it.
    const onChanged = model.onCareDurationTypeChanged;
    model.onCareDurationTypeChanged = () => {
      onChanged?.();
      this.onCareDurationTypeChanged();
    };
    this.gridManager = new TreatmentCareWidgetGridManager();
    // The server sends the acts in any order.
    for (const cares of new Set([model.treatment.TreatmentCares, this.rows])) {
      replace(
        cares,
        orderBy(cares, (care) => care.LineNumber),
      );
    }
    return this.buildGridCore();
  }

  buildGridCore(): Grid<TreatmentCare> | undefined {
    const { form, model } = this;
    const element = query(`#${this.gridId}`, form);
    if (!element) return undefined;
    const add = () => {
      const care = this.addCare();
      this.setManyTcGridDataSource();
      return care;
    };
    const onDrawn = () => this.onDataBoundGridChange();
    this.grid = this.gridManager.buildEditableGrid(element, form, this.buildColumns(), true, add, 1, true, onDrawn);
    this.setManyTcGridDataSource();
    this.initColumnCheckbox();
    setRepartitionTooltipText(query("#zone-help-repartition", form));
    setInvoicingRatioTooltipText(query("#zone-help-invoicing-ratio", form));
    this.onRepartitionAvailable();
    this.additionnalInitGrid();
    this.updateIFDColumnVisible();
    model.getNgaps(null, (ngaps) => {
      this.ngaps = ngaps;
      addFirstCndaCare(model, ngaps, add);
    });
    return this.grid;
  }

  /** Shows the rows, also again after a change. */
  setManyTcGridDataSource(model = this.model): void {
    this.model = model;
    if (this.grid) this.gridManager.setDataSource(this.rows);
  }

  onDataBoundGridChange(): void {
    this.resizeGrid();
    this.resizeCotationColumns();
  }

  // The choice of an act.

  refreshActiveNgaps(): Ngap[] {
    const { allowances } = this.model.getInvoiceStepContext()?.treatmentEditingContext ?? {};
    const inForce = this.ngaps.filter((ngap) => ngap.isInForce(this.referenceDate));
    const active = NgapStateHelper.getActiveNgap(inForce, this.referenceDate, allowances);
    this.activeNgaps = this.filterNgaps(active);
    return this.activeNgaps;
  }

  onActChosen(care: TreatmentCare, ngap: Ngap | null): void {
    if (chooseAct(care, ngap, this.model.treatment)) this.onTcUpdated(care);
    this.onRepartitionAvailable();
    this.setCotationEditableCells();
  }

  /** An act brings its quotation, its invoicing rule and more. */
  onTcUpdated(care: TreatmentCare): void {
    this.grid?.refreshRow(care);
    this.resizeCotationColumns();
  }

  /** The code of a row without an act is free; that of an act only where its rule has several. */
  isCotationEditable(care: TreatmentCare): boolean {
    return (
      actText(care, this.getReadingDate(care)) === "" || this.hasManyCodes(care, this.activeNgaps, this.referenceDate)
    );
  }

  setCotationEditableCells(): void {
    this.setCotationEditable(this.activeNgaps, this.referenceDate);
  }

  setCotationEditable(ngaps: readonly Ngap[] | undefined, date: Date): void {
    if (!ngaps) return;
    for (const care of this.rows) {
      const cell = this.cellOf(care, "Cotation");
      cell?.classList.toggle("isCotationEditable", this.hasManyCodes(care, ngaps, date));
    }
  }

  private hasManyCodes(care: TreatmentCare, ngaps: readonly Ngap[] | undefined, date: Date): boolean {
    if (!ngaps) return false;
    const ngap = ngaps.findLast(({ Id }) => Id === care.NgapId);
    const codes = care.NgapId
      ? ngap?.getProperRule(ngap.toDayInForce(date)).getAllowanceCodes()
      : getSpecialityPraticableAllowanceCodes(this.tables, globals.KelmConfig.specialityCode);
    return (codes?.length ?? 0) > 1;
  }

  // Rows and cells.

  protected cellOf(care: TreatmentCare, field: string): HtmlElement | null {
    return (
      this.grid?.cellOf(
        care,
        this.grid.columns.find((column) => column.field === field),
      ) ?? null
    );
  }

  /** Hears the check boxes that have a class, also those of later rows. */
  protected onBoxChanged(box: string, handle: (care: TreatmentCare, isChecked: boolean) => void): void {
    const { grid } = this.gridManager;
    onEventWithin(grid.tables.body, "change", `.${box}`, (input) => {
      const care = grid.dataItem(input);
      if (care) handle(care, input.checked === true);
    });
  }

  // Widths.

  updateIFDColumnVisible(): void {
    this.setColumnVisible(baseProperties.IFD_COLUMN_TITLE, !this.model.ifdColumnHidden());
  }

  protected setColumnVisible(title: string, isVisible: boolean): void {
    const column = this.grid?.columns.find((other) => other.title === title);
    if (column) this.grid?.setColumnVisible(column, isVisible);
    this.resizeGrid();
  }

  /** What the others leave for the last visible column. */
  getRemainingWidth(columns: readonly CareColumn[]): number {
    const others = columns.filter(({ hidden }) => !hidden).slice(0, -1);
    return baseProperties.MAX_GRID_WIDTH - sum(others, ({ width }) => width);
  }

  resizeGrid(): void {
    if (this.grid) this.resizeColumns(this.grid);
  }

  /** The grid keeps its width: a hidden column hands its own to the last one. */
  resizeColumns(grid: Grid<TreatmentCare>): void {
    const columns = grid.visibleColumns();
    const remaining = Math.max(this.getRemainingWidth(columns), 0);
    for (const [index, column] of columns.entries()) {
      const width = column === columns.at(-1) ? remaining : (column.width ?? 0);
      grid.setColumnWidth(index, width);
      // The grid returns to these widths while a cell of the row is edited.
      for (const care of grid.items) grid.cellOf(care, column)?.setAttribute("data-width", String(width));
    }
    grid.tables.setWidth(baseProperties.MAX_GRID_WIDTH);
    this.setCotationEditableCells();
  }

  /** Lines up the quantities, the codes and the coefficients of all rows. Bound, so that lists can call it back. */
  readonly resizeCotationColumns = (): void => {
    for (const [part, margin] of Object.entries(quotationParts)) {
      const spans = this.grid ? queryAll(`.${part}`, this.grid.element) : [];
      for (const span of spans) span.setAttribute("style", "display: inline-block; text-align: left;");
      const widest = Math.max(0, ...spans.map((span) => span.offsetWidth));
      if (widest > 0) for (const span of spans) Object.assign(span.style, { width: `${widest}px`, margin });
    }
  };
}
