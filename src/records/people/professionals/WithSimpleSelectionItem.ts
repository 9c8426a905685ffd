/*
 * Derives a button's icon and markup from the full name that each subclass supplies.
 */
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import { pictureNumber } from "../pictureNumber.js";

/** A practice or an accountancy as its selection button shows it. */
export abstract class WithSimpleSelectionItem extends MedicalObject {
  abstract getFullName(): string;

  getIconClass(): string {
    // The same name gives the same picture.
    return `qfx-cab${pictureNumber(this.getFullName(), 5)}`;
  }

  getIconAndName(): string {
    // The result is HTML, so the name must be escaped before it is inserted.
    return `<i class='qfx ${this.getIconClass()}'></i> <span class='cabinetName'>${escapeText(this.getFullName())}</span>`;
  }
}
