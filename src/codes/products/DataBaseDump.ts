/*
 * Numbers what a dump can cover and ties each scope to its French text.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** The scope of a database dump. */
export enum DataBaseDump {
  /**
   * Zero is a real scope, so test for a missing one against null.
   */
  DemoFolder = 0,
  Organizer = 1,
  Invoicing = 2,
  All = 3,
}

export const DataBaseDumpHelper = enumHelper(
  DataBaseDump,
  chooseBy("DataBaseDump", {
    [DataBaseDump.DemoFolder]: "Dossier de démo",
    [DataBaseDump.Organizer]: "Agenda",
    [DataBaseDump.Invoicing]: "Facturation",
    [DataBaseDump.All]: "Tout",
  }),
);
