/*
 * Builds the column descriptions of the grid in which the acts of a prescription are entered. A
 * table pairs each builder with a condition; the builders whose condition holds run in the table's
 * order, and width left over may go to an empty column at the end. The conditions come from the
 * prescription's SecureType, from the practitioner's speciality and from whether the treatment is
 * being entered in the invoicing wizard. A column reads the care through its template, and where
 * it has an editor, that editor puts an input into the cell and ties it to one field of the care.
 */
import { QualifierCodeHelper } from "../../../codes/acts/QualifierCode.js";
import { RatioHelper } from "../../../codes/acts/RatioHelper.js";
import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { defaultBsiDistribution } from "../../../records/prescriptions/cares/applyNgap.js";
import { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { NumericBox } from "../../../services/widgets/inputs/NumericBox.js";
import { globals } from "../../../shared.js";
import { isBsx, isCareInvoicingRatioEditionAllowed } from "../cares/careRules.js";
import { excessAmountText } from "../cares/cellTexts.js";
import { bySpeciality } from "./baseProperties.js";
import type { CareColumn } from "./CareColumn.js";
import { addCodeInput, addInput, careColumn, checkColumn, tabStop } from "./CareColumn.js";
import type { GridManagerBase } from "./GridManagerBase.js";
import { pageLists } from "./pageLists.js";
import { cotationColumn, emptyColumn, hourColumn, ifdCodeColumn, ngapColumn } from "./sharedColumns.js";

/** The titles and widths, in pixels, of the columns that only the grid of acts has. Titles must be unique. */
export const actProperties = {
  LINE_NUMBER_COLUMN_TITLE: "N°",
  // A function, because the speciality is looked up at each call: 35 for those like
  // physiotherapists, 30 for the others.
  LINE_NUMBER_COLUMN_WIDTH: () => bySpeciality(35, 30),
  REPARTITION_COLUMN_TITLE: "Répartition",
  REPARTITION_COLUMN_WIDTH: 90,
  NIGHT_INCREASE_COLUMN_TITLE: "Nuit",
  NIGHT_INCREASE_COLUMN_WIDTH: 40,
  INVOICING_RATIO_COLUMN_TITLE: "Règle",
  INVOICING_RATIO_COLUMN_WIDTH: () => bySpeciality(100, 95),
  INVOICING_RATIO_COLUMN_WIDTH_EDITING: 130,
  ALD_COLUMN_TITLE: "ALD",
  ALD_COLUMN_WIDTH: 40,
  AGREEMENT_REQUIRED_COLUMN_TITLE: "DAP",
  AGREEMENT_REQUIRED_COLUMN_WIDTH: 40,
  COST_QUALIFIER_COLUMN_TITLE: "Qualificatif",
  COST_QUALIFIER_COLUMN_WIDTH: () => bySpeciality(60, 80),
  COST_QUALIFIER_COLUMN_WIDTH_EDITING: 130,
  // The body names actProperties itself, which works because it runs only when called, after the
  // object has been made. The written return type is needed too: without it TypeScript would have
  // to infer the object's type from itself.
  EXCESS_AMOUNT_COLUMN_TITLE: (secureType: SecureType | null): string =>
    SecureTypeHelper.isHnSecureType(secureType) ? actProperties.EXCESS_AMOUNT_COLUMN_TITLE_HN : "Dépassement",
  EXCESS_AMOUNT_COLUMN_TITLE_HN: "Montant",
  EXCESS_AMOUNT_COLUMN_WIDTH: () => bySpeciality(70, 90),
  EXCESS_AMOUNT_COLUMN_WIDTH_EDITING: 100,
  HN_DESIGNATION_COLUMN_TITLE: "Désignation",
  BSX_REPARTITION_DEFAULT_VALUE: defaultBsiDistribution,
} as const;

/**
 * The first argument of checkColumn for the three tick-box columns, kept here so that the same
 * name is used wherever one of these boxes is looked for.
 */
export const boxes = { night: "nightCheckbox", ald: "aldCheckbox", agreement: "agreementCheckbox" } as const;

/**
 * In pixels, and exclusive: with 50 left over there is no filler, with 51 there is.
 */
const minFillerWidth = 50;

/**
 * The conditions are evaluated once, at the call. The returned columns don't follow a later change
 * of the prescription, so they have to be built again if its SecureType changes.
 */
export function buildActColumns(manager: GridManagerBase): CareColumn[] {
  const { prescription } = manager.model;
  // An HN prescription loses the night, agreement and qualifier columns as well as the filler, and
  // gains the designation. Its amount column stays, under another title.
  const isHn = SecureTypeHelper.isHnSecureType(prescription.SecureType);
  // A prescription that comes from a care plan (DSI) has no wizard, and nothing about money yet.
  const isInWizard = manager.model.getInvoiceStepContext() != null;
  // Builders are listed rather than finished columns, so that one runs only if its column is
  // shown. This matters for agreementColumn, which throws for some specialities. The order of the
  // rows is the order of the columns.
  const table: [isShown: boolean, build: (manager: GridManagerBase) => CareColumn][] = [
    [true, lineNumberColumn],
    [true, hourColumn],
    [true, ngapColumn],
    [TreatmentCare.isBsiRepartitionAvailable(), repartitionColumn],
    [!isHn, nightIncreaseColumn],
    [isCareInvoicingRatioEditionAllowed(prescription.SecureType), invoicingRatioColumn],
    [prescription.isAldAvailable(), aldColumn],
    [true, cotationColumn],
    [true, ifdCodeColumn],
    [isInWizard && !isHn, agreementColumn],
    [isInWizard && !isHn, qualifierColumn],
    [isInWizard, excessAmountColumn],
    [isHn, designationColumn],
  ];
  const columns = table.filter(([isShown]) => isShown).map(([, build]) => build(manager));
  // Has to come after the filtering, because the width left over depends on which columns were
  // kept.
  const remaining = manager.getRemainingWidth(columns);
  // The filler isn't added to an HN grid, whose designation column is given no width of its own.
  const hasFiller = !isHn && !eSpecialityCodeHelper.isKine() && remaining > minFillerWidth;
  return hasFiller ? [...columns, emptyColumn(remaining)] : columns;
}

/**
 * The title stays plain text, and the icon's markup goes only into the header template. The result
 * is meant to be spread into a column's description.
 */
const withHelp = (title: string, id: string, icon: string) => ({
  title,
  headerTemplate: `${title} <i id="${id}" class="qfx qfx-${icon}-circle"></i>`,
});

const lineNumberColumn = () =>
  careColumn({
    field: "LineNumber",
    title: actProperties.LINE_NUMBER_COLUMN_TITLE,
    width: actProperties.LINE_NUMBER_COLUMN_WIDTH(),
  });

const repartitionColumn = () =>
  careColumn({
    field: "BsiDistribution",
    ...withHelp(actProperties.REPARTITION_COLUMN_TITLE, "zone-help-repartition", "info"),
    width: actProperties.REPARTITION_COLUMN_WIDTH,
    marks: `${tabStop} repartition-column`,
    // Only null and undefined become the grey dash; a 0 would be shown as "0".
    template: (care) => String(care.BsiDistribution ?? '<span style="color: grey;">-</span>'),
    editable: isBsx,
    // Runs only for cares that isBsx accepts. The box takes whole numbers from 1 to 120.
    editor(cell, care) {
      const box = new NumericBox(addInput(cell), { min: 1, max: 120, decimals: 0 });
      box.value = care.BsiDistribution;
      // Emptying the box restores the default distribution instead of leaving the care without
      // one.
      box.onChange((share) => setPropertyValue(care, "BsiDistribution", share ?? defaultBsiDistribution));
    },
  });

/**
 * The field holds a code and not a yes or no, so the tick is worked out by the care's own method.
 */
const nightIncreaseColumn = () =>
  checkColumn(boxes.night, (care) => care.isNightFixedIncrease(), {
    field: "IncreaseCode",
    title: actProperties.NIGHT_INCREASE_COLUMN_TITLE,
    width: actProperties.NIGHT_INCREASE_COLUMN_WIDTH,
  });

/**
 * The manager is needed for its table of qualifiers, which is read when the editor opens and not
 * when the column is built.
 */
const invoicingRatioColumn = (manager: GridManagerBase) =>
  careColumn({
    field: "InvoicingRatio",
    ...withHelp(actProperties.INVOICING_RATIO_COLUMN_TITLE, "zone-help-invoicing-ratio", "question"),
    width: actProperties.INVOICING_RATIO_COLUMN_WIDTH(),
    editingWidth: actProperties.INVOICING_RATIO_COLUMN_WIDTH_EDITING,
    marks: tabStop,
    template: (care) => RatioHelper.toText(care.InvoicingRatio, care.AutomaticInvoicingRatio, isBsx(care)),
    editor: (cell, care) =>
      pageLists().buildCareInvoicingRatioDdl(addInput(cell), care, manager.tables.allowanceQualifiers),
  });

const aldColumn = ({ model }: GridManagerBase) =>
  checkColumn(boxes.ald, (care) => care.AldRelated, {
    field: "AldRelated",
    title: actProperties.ALD_COLUMN_TITLE,
    width: actProperties.ALD_COLUMN_WIDTH,
    // The flag belongs to the prescription, so it locks the box of every care alike. Being a
    // function, it is evaluated anew at each call.
    isDisabled: () => model.prescription.allAllowanceAldRelated,
  });

/** For a nurse the act alone says whether it needs a prior agreement. */
function agreementColumn(): CareColumn {
  // Read once for the column, and used both for the check below and for locking the box.
  const isNurse = eSpecialityCodeHelper.isNurse();
  // Only nurses and those like physiotherapists have a rule for this box. Any other speciality
  // stops the building of the whole grid here, but only when the column is wanted: in the wizard,
  // for a prescription that isn't HN.
  if (!isNurse && !eSpecialityCodeHelper.isLikeKine()) {
    throw new InvalidEnumException("kelm.enums.eLogicielType", globals.KelmConfig.logicielType);
  }
  return checkColumn(boxes.agreement, (care) => care.AgreementRequired, {
    field: "AgreementRequired",
    title: actProperties.AGREEMENT_REQUIRED_COLUMN_TITLE,
    width: actProperties.AGREEMENT_REQUIRED_COLUMN_WIDTH,
    isDisabled: () => isNurse,
  });
}

const qualifierColumn = () =>
  careColumn({
    field: "CostQualifier",
    title: actProperties.COST_QUALIFIER_COLUMN_TITLE,
    width: actProperties.COST_QUALIFIER_COLUMN_WIDTH(),
    editingWidth: actProperties.COST_QUALIFIER_COLUMN_WIDTH_EDITING,
    marks: tabStop,
    template: (care) => QualifierCodeHelper.toSelectedItemText(care.CostQualifier),
    // The list receives only the input, so the care and the field name have to be tied to that
    // input first.
    editor: (cell, care) => pageLists().buildQualifierCodeDdl(addCodeInput(cell, care, "CostQualifier")),
  });

/**
 * The title is settled when the column is built: "Montant" for an HN prescription, otherwise
 * "Dépassement".
 */
const excessAmountColumn = (manager: GridManagerBase) =>
  careColumn({
    field: "ExcessAmount",
    title: actProperties.EXCESS_AMOUNT_COLUMN_TITLE(manager.model.prescription.SecureType),
    width: actProperties.EXCESS_AMOUNT_COLUMN_WIDTH(),
    editingWidth: actProperties.EXCESS_AMOUNT_COLUMN_WIDTH_EDITING,
    marks: tabStop,
    template: excessAmountText,
    editor(cell, care) {
      const box = new NumericBox(addInput(cell), { min: 0, max: 999.99, unit: "€" });
      // An amount of 0 is shown as an empty box, and an emptied box is written back as 0, so an
      // edit never stores null. An amount of 12.5 passes through unchanged both ways.
      box.value = care.ExcessAmount || null;
      box.onChange((amount) => setPropertyValue(care, "ExcessAmount", amount ?? 0));
    },
  });

const designationColumn = (manager: GridManagerBase) =>
  careColumn({
    field: "Designation",
    title: actProperties.HN_DESIGNATION_COLUMN_TITLE,
    align: "left",
    // The wording is taken from the act's rule for the care's reading date. Without an act the
    // whole chain stops at the question mark, so neither the date nor the designation is asked
    // for.
    template: (care) => escapeText(care.ngap?.getProperRule(manager.getReadingDate(care)).Designation),
  });
