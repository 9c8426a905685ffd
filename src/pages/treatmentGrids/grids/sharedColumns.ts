/*
 * Builds the columns for the hour, the act, the quotation and the IFD code, and the empty filler,
 * from what a grid manager supplies. Templates work out their text at each rendering, mostly for
 * the reading date of the care concerned. Editors put an input into the cell, hand it to one of
 * the page's lists or to a time picker, and report back to the manager where a choice affects more
 * than one field.
 */
import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { isManyIfdCodes } from "../../../records/acts/lookups/codeLists.js";
import { buildTimePicker } from "../../../services/widgets/inputs/Inputs.js";
import { globals } from "../../../shared.js";
import { hourText } from "../../../wizard/validation/careActs/EnteredCare.js";
import { actText, quotationMarkup } from "../cares/cellTexts.js";
import { baseProperties } from "./baseProperties.js";
import type { CareColumn } from "./CareColumn.js";
import { addCodeInput, addInput, careColumn, tabStop } from "./CareColumn.js";
import type { GridManagerBase } from "./GridManagerBase.js";
import { pageLists } from "./pageLists.js";

export function ngapColumn(manager: GridManagerBase): CareColumn {
  const { model } = manager;
  return careColumn({
    field: "NgapId",
    title: baseProperties.NGAP_COLUMN_TITLE,
    width: baseProperties.NGAP_COLUMN_WIDTH(),
    editingWidth: baseProperties.NGAP_COLUMN_WIDTH_EDITING(),
    marks: `${tabStop} ngap-column`,
    align: "left",
    // The text is escaped because a template's result is used as markup, and the act's wording is
    // data.
    template: (care) => escapeText(actText(care, manager.getReadingDate(care))),
    editor(cell, care) {
      // The reference date serves both the filter and the list, so that they agree on which acts
      // apply. The text of the cell uses the care's own reading date instead.
      const date = manager.referenceDate;
      // The input gets its value before the list is built on it, an empty string for a care
      // without an act. Beyond the field itself, onActChosen lets the manager react, with null
      // when the act is taken away.
      pageLists().buildNgapCmb(
        Object.assign(addInput(cell), { value: care.NgapId ?? "" }),
        manager.refreshActiveNgaps(),
        "",
        (items) => model.ngapFilter(items, date),
        (ngap) => manager.onActChosen(care, ngap),
        date,
        model.prescription.SecureType,
        model.getNgapType(),
        manager.tables.allowances,
      );
    },
  });
}

/** Only the code can be edited: the quantity and the coefficient are the act's. */
export function cotationColumn(manager: GridManagerBase): CareColumn {
  // A function, so that each rendering uses the prescription's present SecureType without the
  // column being built again.
  const isHn = () => SecureTypeHelper.isHnSecureType(manager.model.prescription.SecureType);
  return careColumn({
    field: "Cotation",
    title: baseProperties.COTATION_COLUMN_TITLE,
    width: baseProperties.COTATION_COLUMN_WIDTH(),
    editingWidth: baseProperties.COTATION_COLUMN_WIDTH_EDITING(),
    marks: `${tabStop} grid-cell-10 cotation-selector`,
    // An HN care shows its bare code, escaped. The other branch already returns markup, so
    // escaping it would show the tags as text.
    template: (care) => (isHn() ? escapeText(care.AllowanceCode) : quotationMarkup(care, manager.getReadingDate(care))),
    editable: (care) => manager.isCotationEditable(care),
    editor(cell, care) {
      const input = addCodeInput(cell, care, "AllowanceCode");
      input.dataset.listWidth = "130";
      // Taken off the manager and passed on as a bare callback, so it is called without the
      // manager as its `this`. It must not depend on how it is called.
      const { tables, resizeCotationColumns } = manager;
      pageLists().buildPraticableAllowanceCodeCmb(
        input,
        tables,
        () => care.ngap,
        manager.getReadingDate(care),
        resizeCotationColumns,
        true,
      );
      // The list calls this after a change; the call here fits the columns as soon as the editor
      // opens.
      resizeCotationColumns();
    },
  });
}

/**
 * The choice between the two forms is made once, when the column is built: a list to pick from
 * when there are many codes for the speciality, otherwise a descriptive text.
 */
export function ifdCodeColumn(manager: GridManagerBase): CareColumn {
  const { tables, model } = manager;
  const common = { field: "IfdCode", title: baseProperties.IFD_COLUMN_TITLE, width: baseProperties.IFD_COLUMN_WIDTH };
  if (isManyIfdCodes(tables, globals.KelmConfig.specialityCode)) {
    return careColumn({
      ...common,
      marks: `${tabStop} grid-cell-10`,
      align: "left",
      template: (care) => escapeText(care.IfdCode),
      editor: (cell, care) =>
        pageLists().buildIfdCodeDdl(
          addCodeInput(cell, care, "IfdCode"),
          tables,
          () => care.ngap,
          manager.getReadingDate(care),
        ),
    });
  }
  return careColumn({
    ...common,
    // A care without a code gets an empty cell, and no text is looked up. The text also depends on
    // the place of care, which is read from the treatment at each rendering.
    template: (care) => (care.IfdCode ? escapeText(care.getIfdCodeText(model.treatment.CareLocation, tables)) : ""),
    editable: !eSpecialityCodeHelper.isNurse(),
  });
}

export function hourColumn(manager: GridManagerBase): CareColumn {
  return careColumn({
    field: "Hour",
    title: baseProperties.HOUR_COLUMN_TITLE,
    width: baseProperties.HOUR_COLUMN_WIDTH(),
    editingWidth: baseProperties.HOUR_COLUMN_WIDTH_EDITING,
    marks: tabStop,
    template: hourText,
    editor(cell, care) {
      // The text on opening is what the blur handler compares with, so only a change that the user
      // can see counts as one.
      const before = hourText(care);
      const { element } = buildTimePicker(addInput(cell)).bindTo(care, "Hour");
      element.addEventListener("focus", () => manager.showProposedHours(cell));
      element.addEventListener("blur", () => {
        manager.hideProposedHours();
        // Passing through the cell without changing the hour leaves the flag as it was; another
        // hour resets it for the whole treatment.
        if (hourText(care) !== before) manager.model.treatment.aTXAndPLXasked = false;
      });
    },
  });
}

/**
 * Has no field, title or editor: it only takes up the given width.
 */
export const emptyColumn = (width: number): CareColumn => careColumn({ width, marks: "empty-column" });
