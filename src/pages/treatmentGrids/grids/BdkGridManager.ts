/*
 * Fills the shared editable grid with what is particular to a physiotherapist's assessments: their
 * rows, columns, acts and buttons. The base class builds the grid from these parts and calls them
 * back when a row is added, a box changes or acts are offered. Type and invoicing date live in the
 * care's BDK object, so a new care is given one before its editors or its popup bind to it. Adding
 * and editing by button go through a popup, and the grid is shown again once its result is stored.
 */
import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { eTypeBdkHelper } from "../../../codes/prescriptions/eBdkType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import { BDK } from "../../../records/people/medicalFile/BDK.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { DatePicker } from "../../../services/widgets/inputs/DatePicker.js";
import { NumericBox } from "../../../services/widgets/inputs/NumericBox.js";
import { appendCare, openCarePopup } from "../cares/carePopup.js";
import type { CareColumn } from "./CareColumn.js";
import { addInput, careColumn, checkColumn, tabStop } from "./CareColumn.js";
import { GridManagerBase } from "./GridManagerBase.js";
import { pageLists } from "./pageLists.js";
import { cotationColumn, hourColumn, ifdCodeColumn, ngapColumn } from "./sharedColumns.js";

/**
 * The class ties the box to its handler: the column writes it into the cell, and the change
 * listener finds the box by it.
 */
const toInvoiceBox = "toInvoiceCheckbox";

/** The grid of a physiotherapist's assessments (BDK). */
export class BdkGridManager extends GridManagerBase {
  static readonly properties = {
    TYPE_COLUMN_TITLE: "Type",
    TYPE_COLUMN_WIDTH: 150,
    TYPE_COLUMN_WIDTH_EDITING: 150,
    INVOICING_DATE_COLUMN_TITLE: "Date",
    INVOICING_DATE_COLUMN_WIDTH: 150,
    TO_INVOICE_COLUMN_TITLE: "A facturer",
    TO_INVOICE_COLUMN_WIDTH: 100,
  } as const;

  readonly gridId = "gridBDK";

  /**
   * Read afresh at each call, because the treatment may replace the list. Row moves compare it
   * with the list the grid holds.
   */
  protected get rows(): TreatmentCare[] {
    return this.model.treatment.bdks;
  }

  protected buildColumns(): CareColumn[] {
    const { TO_INVOICE_COLUMN_TITLE: title, TO_INVOICE_COLUMN_WIDTH: width } = BdkGridManager.properties;
    // The order is that of the screen. The last visible column does not keep its own width but
    // takes what the others leave.
    return [
      this.typeColumn(),
      ngapColumn(this),
      cotationColumn(this),
      this.dateColumn(),
      hourColumn(this),
      checkColumn(toInvoiceBox, (care) => care.isToInvoice(), { field: "bdkToInvoice", title, width }),
      ifdCodeColumn(this),
    ];
  }

  private typeColumn(): CareColumn {
    const { properties } = BdkGridManager;
    return careColumn({
      field: "bdkType",
      title: properties.TYPE_COLUMN_TITLE,
      width: properties.TYPE_COLUMN_WIDTH,
      editingWidth: properties.TYPE_COLUMN_WIDTH_EDITING,
      marks: tabStop,
      // A care without an assessment passes undefined to the helper instead of failing.
      template: (care) => eTypeBdkHelper.getNameTypeBDK(care.BDK?.Type),
      // The box writes the code into the nested path, and its element is then made into the list
      // of types.
      editor: (cell, care) => pageLists().buildTypeBDK(new NumericBox(addInput(cell)).bindTo(care, "BDK.Type").element),
    });
  }

  private dateColumn(): CareColumn {
    const { properties } = BdkGridManager;
    return careColumn({
      field: "bdkInvoicingDate",
      title: properties.INVOICING_DATE_COLUMN_TITLE,
      width: properties.INVOICING_DATE_COLUMN_WIDTH,
      marks: tabStop,
      template: (care) => Dates.getDefaultDateText(care.BDK?.InvoicingDate),
      editor: (cell, care) => new DatePicker(addInput(cell)).bindTo(care, "BDK.InvoicingDate"),
    });
  }

  /**
   * The assessment is attached before the care joins the rows, so that no row is drawn or edited
   * without one. The base class redraws the grid afterwards.
   */
  protected addCare(): TreatmentCare {
    return appendCare(this.rows, withAssessment(this.model.buildNewManyTreatmentCare()));
  }

  /**
   * The base class has already reduced the acts to the active ones when it asks for this choice.
   */
  filterNgaps(ngaps: Ngap[]): Ngap[] {
    return ngaps.filter((ngap) => ngap.isBdk());
  }

  initColumnCheckbox(): void {
    // The box's new state is not handed on: the care switches its own flag, and the column reads
    // it back through isToInvoice.
    this.onBoxChanged(toInvoiceBox, (care) => care.switchToInvoice());
  }

  /**
   * The row manager is fetched at each click, as its getter first gives the grid the treatment's
   * current list if that has been replaced.
   */
  upBdk(): void {
    this.rowManager.onUpItem();
  }

  downBdk(): void {
    this.rowManager.onDownItem();
  }

  removeBdk(): void {
    this.rowManager.onRemoveItem();
  }

  onAddBdk(): void {
    this.openPopup(null, PageControllerMode.Unknown);
  }

  onEditBdk(): void {
    // Without a selected row there is nothing to edit, and no popup opens.
    const care = this.rowManager.getGridSelectedItem("modifier");
    if (care) this.openPopup(care, PageControllerMode.Editing);
  }

  /**
   * A null original means a new assessment. Only then is an empty BDK attached, since doing so to
   * an edited care would discard the type and date it holds.
   */
  private openPopup(original: TreatmentCare | null, mode: PageControllerMode): void {
    const model = this.model.buildNewTreatmentCareEditingModel(original, mode);
    if (!original) withAssessment(model.treatmentCare);
    const onStored = () => this.setManyTcGridDataSource();
    openCarePopup({ view: "EditBDK", model, mode, rows: this.rows, original, onStored });
  }
}

/**
 * Replaces whatever BDK the care has, so it is meant for new cares only. The object is made
 * observable because editors bind to its fields.
 */
const withAssessment = (care: TreatmentCare): TreatmentCare => Object.assign(care, { BDK: toObservable(new BDK()) });
