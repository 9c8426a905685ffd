/*
 * Supplies the French texts that a result falls back on, chosen by its status, and describes a
 * conflict for the end of its error. `ResultBase.getError` joins them as default text, failed
 * action, then conflict.
 */
import type { ConcurrencyContext } from "./ConcurrencyContext.js";
import { EntityStateHelper } from "./EntityState.js";
import { ResultStatus } from "./ResultStatus.js";

/** What a failed result says when the server sent no text. The error ends with the action that failed. */
export function defaultTexts(status: ResultStatus): { title: string; error: string } {
  // The error texts end with line breaks because the action is appended to them directly.
  switch (status) {
    case ResultStatus.ConcurrencyAccessDeleted:
      return {
        title: "Donnée supprimée(s)",
        error: "Un autre utilisateur ou un autre processus a supprimé une ou plusieurs données.\n\n",
      };
    case ResultStatus.ConcurrencyAccessUpdated:
      return {
        title: "Donnée mise à jour",
        error: "Un autre utilisateur ou un autre processus a modifié une ou plusieurs données.\n\n",
      };
    case ResultStatus.ConcurrencyAccessDuplicate:
      return { title: "Donnée identique", error: "Un élément identique existe déjà sur le serveur.\n" };
    case ResultStatus.Maintenance:
      return { title: "Maintenance en cours", error: "Le serveur est passé en maintenance.\n" };
    default:
      return {
        title: "Erreur serveur hébergement",
        error: "Un erreur s'est produite mais le serveur n'a pas renvoyé le message d'erreur.\n\n",
      };
  }
}

/**
 * A null state leaves its line blank. `flat` lets one record and a list take the same path: a
 * record gives one block, a list of two gives two, and null gives none.
 */
export const describeConflict = ({ EntityName, EntityState, ServerItem }: ConcurrencyContext): string =>
  `

Informations complémentaire sur le contexte de cette erreur :

Type d'entité en erreur : ${EntityName}
Etat de l'entité : ${EntityState === null ? "" : EntityStateHelper.toText(EntityState)}
${[ServerItem ?? []].flat().map(describeRecord).join("")}`;

/**
 * A member that the record lacks is written as "undefined".
 */
const describeRecord = ({ Id, TimeStamp, UserStamp }: { Id?: unknown; TimeStamp?: unknown; UserStamp?: unknown }) => `
Identifiant de l'entité : ${Id}
Timestamp : ${TimeStamp}
Userstamp : ${UserStamp}
`;
