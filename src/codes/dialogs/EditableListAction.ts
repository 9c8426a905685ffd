import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** The actions of a list that have a label; popups use `eEditableListAction`. */
export enum EditableListAction {
  None = 0,
  Edit = 1,
  Copy = 2,
  Delete = 3,
  New = 4,
}

export const EditableListActionHelper = {
  toText: chooseBy("KelmEnums.EditableListAction", {
    [EditableListAction.None]: "Aucun",
    [EditableListAction.Edit]: "Edition",
    [EditableListAction.Copy]: "Copie",
    [EditableListAction.Delete]: "Suppression",
    [EditableListAction.New]: "Création",
  }),
};
