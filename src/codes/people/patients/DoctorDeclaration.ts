import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** Whether the Vitale card shows a declared attending doctor. */
export enum DoctorDeclaration {
  None = 0,
  Declared = 1,
  NotDeclared = 2,
}

export const DoctorDeclarationHelper = {
  toMessageInfos: chooseBy("svEnums.DoctorDeclaration", {
    [DoctorDeclaration.None]: "Aucune information concernant la déclaration ou non d'un médecin traitant.",
    [DoctorDeclaration.Declared]: "Le patient a déclaré un médecin traitant.",
    [DoctorDeclaration.NotDeclared]:
      "Le patient n’a pas déclaré de médecin traitant ou n’est pas concerné par le médecin traitant.",
  }),
};
