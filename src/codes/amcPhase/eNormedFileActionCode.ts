/*
 * Words the action on a row of a normed file: as a plain label, as a recommendation, or as what
 * really happened. One code can therefore have several texts, and the caller's choice of method
 * sets the meaning. For the real action two private tables share the work: one for an action that
 * took place, the other for the reason why none did.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** What an import does with one row of a normed file. */
export enum eNormedFileActionCode {
  None = 0,
  Creation = 1,
  Modification = 2,
  SansModification = 3,
  Suppression = 4,
}

const enumName = "KelmEnums.eNormedFileActionCode";

/**
 * None has no entry because toRealActionText sends it to the other table.
 */
const toDoneText = chooseBy<eNormedFileActionCode, string>(enumName, {
  [eNormedFileActionCode.Creation]: "à ajouter",
  [eNormedFileActionCode.Modification]: "à mettre à jour",
  [eNormedFileActionCode.SansModification]: "aucune",
  [eNormedFileActionCode.Suppression]: "à supprimer",
});

/**
 * Keyed by the recommended action, not the real one. Recommended Creation with real None reads
 * "aucune, existe déjà"; with real Creation the text is "à ajouter", from the table above.
 */
const toIdleText = chooseBy(enumName, {
  [eNormedFileActionCode.None]: "aucune",
  [eNormedFileActionCode.Creation]: "aucune, existe déjà",
  [eNormedFileActionCode.Modification]: "aucune, déjà à jour",
  [eNormedFileActionCode.SansModification]: "aucune",
  [eNormedFileActionCode.Suppression]: "aucune, déjà supprimé",
});

export const eNormedFileActionCodeHelper = {
  ...enumHelper(
    eNormedFileActionCode,
    chooseBy(enumName, {
      [eNormedFileActionCode.None]: "Aucune",
      [eNormedFileActionCode.Creation]: "à créer",
      [eNormedFileActionCode.Modification]: "à mettre à jour",
      [eNormedFileActionCode.SansModification]: "Inchangé",
      [eNormedFileActionCode.Suppression]: "à supprimer",
    }),
  ),

  toRecommendedActionText: chooseBy(enumName, {
    [eNormedFileActionCode.None]: "Aucune",
    [eNormedFileActionCode.Creation]: "Nouvelle",
    [eNormedFileActionCode.Modification]: "Mise à jour",
    [eNormedFileActionCode.SansModification]: "Inchangé",
    [eNormedFileActionCode.Suppression]: "Supprimé",
  }),

  /** The action really carried out or, when there was none, why not. */
  toRealActionText: (recommended: eNormedFileActionCode | null, real: eNormedFileActionCode | null): string =>
    real === eNormedFileActionCode.None ? toIdleText(recommended) : toDoneText(real),
};
