/*
 * Builds a popup's French title from its edit mode and what a subclass tells of its record.
 * uiGetTitle passes the current mode on; a new record gets an agreeing form of "Nouveau", the
 * other modes a noun of action, a contracted article and the number if there is one.
 */
import { eEditableListAction } from "../../codes/dialogs/eEditableListAction.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { EditionViewModel } from "../../services/edition/EditionViewModel.js";

export const editModeEnumName = "kelm.enums.eEditableListAction";

/**
 * New is absent because its title is built separately. A mode without an entry, such as Delete,
 * throws an InvalidEnumException.
 */
const actionName = chooseBy<eEditableListAction, string>(editModeEnumName, {
  [eEditableListAction.Edit]: "Modification",
  [eEditableListAction.Consult]: "Consultation",
  [eEditableListAction.Copy]: "Duplication",
});

/** Titles its popup after the edit mode and the French noun of its record: "Modification du compte n° 512". */
export abstract class WithTitleEditionViewModel<T extends object = object> extends EditionViewModel<T> {
  editMode: eEditableListAction = eEditableListAction.None;

  abstract isMale(): boolean;

  /** In lower case and without an article. */
  abstract getEditableObjectName(): string;

  getActionTitlePrefix(): string {
    // The vowel is tested before the gender, since "de l'" serves both: "de l'exercice", "de
    // l'immobilisation".
    if (this.startsWithVowel()) return "de l'";
    return this.isMale() ? "du " : "de la ";
  }

  startsWithVowel(): boolean {
    return /^[aeiouy]/.test(this.getEditableObjectName());
  }

  getNumber(_editMode?: eEditableListAction): string | null {
    return null;
  }

  uiGetTitle(): string {
    return this.getEditModeTitle(this.editMode);
  }

  getNewWord(): string {
    if (!this.isMale()) return "Nouvelle";
    return this.startsWithVowel() ? "Nouvel" : "Nouveau";
  }

  getEditModeTitle(editMode: eEditableListAction): string {
    const noun = this.getEditableObjectName();
    if (editMode === eEditableListAction.New) return `${this.getNewWord()} ${noun}`;
    const number = this.getNumber(editMode);
    return `${actionName(editMode)} ${this.getActionTitlePrefix()}${noun}${number ? ` n° ${number}` : ""}`;
  }
}
