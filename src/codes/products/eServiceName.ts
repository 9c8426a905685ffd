/*
 * Numbers the services and ties each to its display text, for the phone apps as well as the
 * others.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** The maker's services. The names of the two phone apps are those that the host passes at start-up. */
export enum eServiceName {
  /**
   * Zero is a real service, so compare with null to find a missing one.
   */
  QuinelOlvaMobile = 0,
  TarvoOlvaMobile = 1,
  TarvoOlva = 2,
  QuinelOlva = 3,
  Nodrel = 4,
  Kessin = 5,
  DremaniSoins = 6,
  YrsTarvo = 7,
  YrsQuinel = 8,
  Pravik = 9,
  Zorvel = 10,
  DremaniConnect = 11,
}

/**
 * A member's name can't replace its text: `YrsTarvo` reads "Yrsel Tarvo", and `TarvoOlva` is
 * written with a space.
 */
export const eServiceNameHelper = enumHelper(
  eServiceName,
  chooseBy("svEnums.eServiceName", {
    [eServiceName.QuinelOlvaMobile]: "Quinel Olva Mobile",
    [eServiceName.TarvoOlvaMobile]: "Tarvo Olva Mobile",
    [eServiceName.TarvoOlva]: "Tarvo Olva",
    [eServiceName.QuinelOlva]: "Quinel Olva",
    [eServiceName.Nodrel]: "Nodrel",
    [eServiceName.Kessin]: "Kessin",
    [eServiceName.DremaniSoins]: "Dremani Soins",
    [eServiceName.YrsTarvo]: "Yrsel Tarvo",
    [eServiceName.YrsQuinel]: "Yrsel Quinel",
    [eServiceName.Pravik]: "Pravik",
    [eServiceName.Zorvel]: "Zorvel",
    [eServiceName.DremaniConnect]: "Dremani Connect",
  }),
);
