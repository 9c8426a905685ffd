/*
 * Names the kind of a normed file for display and converts it to the engine's own NormedFileType.
 * The two tables part on None: it has a text, "Inconnu", but its conversion is refused with an
 * InvalidOperationException, so a caller must know the kind before converting it.
 */
import { chooseBy, refuse } from "../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { NormedFileType } from "./NormedFileType.js";

/** The kind of a normed file that a message brings. */
export enum SvStandardizedFileType {
  None = 0,
  Convention = 1,
  Grouping = 2,
}

export const SvStandardizedFileTypeHelper = {
  toText: chooseBy("svEnums.SvStandardizedFileType", {
    [SvStandardizedFileType.None]: "Inconnu",
    [SvStandardizedFileType.Convention]: "Convention",
    [SvStandardizedFileType.Grouping]: "Groupement",
  }),

  toTNormedFileType: chooseBy<SvStandardizedFileType, NormedFileType>("SvStandardizedFileType", {
    [SvStandardizedFileType.None]: refuse(
      "Impossible de convertir un type de fichier normé inconnu",
      InvalidOperationException,
    ),
    [SvStandardizedFileType.Convention]: () => NormedFileType.AmcConvention,
    [SvStandardizedFileType.Grouping]: () => NormedFileType.AmcGrouping,
  }),
};
