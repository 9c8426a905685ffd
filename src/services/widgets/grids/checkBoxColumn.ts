/*
 * Makes a grid column of check boxes that works through `update` instead of a template. Having
 * neither field nor template, its cell is first drawn empty; `update` then adds the box, and on
 * later calls finds it again. For a bound column, a change of the box is written to the item and
 * each update copies the item back to the box.
 */
import type { Checkable } from "../../../foundation/model/CheckableItem.js";
import { appendElement, type HtmlElement, query, setAttributes } from "../../../platform/elements.js";
import { assignMember, writePath } from "../../../platform/paths.js";
import type { GridColumn, Template } from "./GridOptions.js";

export const checkBoxSelector = "input[type=checkbox]";

const centred = "text-align: center";

interface CheckBoxColumnOptions {
  /** Null for no master box. */
  isMasterChecked: boolean | null;
  /** A bound box and its item follow each other; another shows the item as it was when the row was drawn. */
  isBound: boolean;
  footerTemplate: Template | null;
}

export function checkBoxColumn<Item extends Checkable>(options: CheckBoxColumnOptions): GridColumn<Item> {
  const { isMasterChecked, isBound, footerTemplate } = options;
  // Null gives an empty header, false an unticked master box and true a ticked one.
  const master = `<input type="checkbox" id="masterCheck" class="check"${isMasterChecked ? " checked" : ""}>`;
  return {
    headerTemplate: isMasterChecked === null ? "" : master,
    headerAttributes: { style: centred },
    attributes: { class: "gridCheckColumn", style: centred },
    footerTemplate,
    sortable: false,
    width: 40,
    update(cell, item) {
      cell.classList.toggle("checkable", Boolean(item.isCheckable));
      cell.classList.toggle("disabled", Boolean(item.isLocked));
      const box = query(checkBoxSelector, cell);
      // No box means that the cell has just been drawn. An unbound box is set only then, so later
      // updates leave the user's ticks alone.
      if (!box) showItem(addBox(cell, item, isBound), item);
      else if (isBound) showItem(box, item);
    },
  };
}

function addBox(cell: HtmlElement, item: Checkable, isBound: boolean): HtmlElement {
  const box = setAttributes(appendElement(cell, "input"), { type: "checkbox", id: item.id, name: "isChecked" });
  // The box is read when it changes, so the item gets its new state.
  const keepState = () => writePath(item, "isChecked", (holder, name) => assignMember(holder, name, box.checked));
  if (isBound) box.addEventListener("change", keepState);
  return box;
}

function showItem(box: HtmlElement, { isCheckable, isLocked, isChecked }: Checkable): void {
  // An item that can't be checked keeps its box, only hidden, so `update` doesn't add a second
  // one.
  Object.assign(box, { hidden: !isCheckable, disabled: isLocked, checked: isChecked });
}
