import { chooseBy } from "../enums/chooseBy.js";

/** The state on the server of a record that someone else changed meanwhile. */
export enum EntityState {
  Detached = 1,
  Unchanged = 2,
  Added = 4,
  Deleted = 8,
  Modified = 16,
}

export const EntityStateHelper = {
  toText: chooseBy("KelmEnums.EntityState", {
    [EntityState.Detached]: "Détaché",
    [EntityState.Unchanged]: "Inchangé",
    [EntityState.Added]: "Ajouté",
    [EntityState.Deleted]: "Supprimé",
    [EntityState.Modified]: "Modifié",
  }),
};
