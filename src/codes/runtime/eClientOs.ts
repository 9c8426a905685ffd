import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { pageSystem } from "../../platform/page.js";

/** The operating system of the machine that runs the engine. */
export enum eClientOs {
  Unknown = 0,
  Windows = 1,
  Mac = 2,
  Linux = 3,
}

export const eClientOsHelper = {
  /** Only two systems are told apart; what names neither counts as Windows. */
  getHostOs(): eClientOs {
    const system = pageSystem();
    return system.includes("Mac") && !system.includes("Win") ? eClientOs.Mac : eClientOs.Windows;
  },

  buildLoginInformationDataSource: () => [
    new ValueTextTuple(eClientOs.Unknown, "Tous les OS"),
    new ValueTextTuple(eClientOs.Windows, "Uniquement sur Windows"),
    new ValueTextTuple(eClientOs.Mac, "Uniquement sur Mac"),
  ],
};
