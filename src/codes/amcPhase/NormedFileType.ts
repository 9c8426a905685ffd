/*
 * Numbers the importable AMC files and gives each its French label and controller name.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** The kinds of AMC files that the server imports. */
export enum NormedFileType {
  AmcConvention = 0,
  AmcGrouping = 1,
  AmcCorrespondence = 2,
}

const enumName = "KelmEnums.NormedFileType";

/**
 * An unknown number gets a fallback label, but no fallback is given for the controller name, so a
 * new member needs an entry in both tables.
 */
export const NormedFileTypeHelper = {
  toText: chooseBy<NormedFileType, string>(
    enumName,
    {
      [NormedFileType.AmcConvention]: "Convention",
      [NormedFileType.AmcGrouping]: "Regroupement",
      [NormedFileType.AmcCorrespondence]: "Correspondance",
    },
    "Fichier normé inconnu",
  ),

  getControllerName: chooseBy(enumName, {
    [NormedFileType.AmcConvention]: "AmcConvention",
    [NormedFileType.AmcGrouping]: "AmcGrouping",
    [NormedFileType.AmcCorrespondence]: "AmcCorrespondence",
  }),
};
