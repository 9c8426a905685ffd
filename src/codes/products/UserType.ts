/*
 * Classifies users by the offer they have, and limits the types proposed to those of the
 * configured product line. The texts cover single types, while `isTempsLibre` groups both sides of
 * the free-time offer.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { globals } from "../../shared.js";
import { eLogicielType } from "./eLogicielType.js";

export enum UserType {
  Client = 0,
  /** The free-time offer: someone else does the invoicing, and the user only reads. */
  TarvoTempsLibre = 1,
  Internal = 2,
  /** Who does the invoicing of the free-time offer. */
  TarvoTempsLibreFacturant = 3,
  /** The document product. */
  Pravik = 4,
  /**
   * Has no text and belongs to no product line's list.
   */
  All = 99,
}

const { Client, TarvoTempsLibre, Internal, TarvoTempsLibreFacturant, Pravik } = UserType;

/**
 * The order is deliberate data, not the numbers' order: `Internal` is 2 but closes each list.
 */
const typesOfProductLine = chooseBy<eLogicielType, readonly UserType[]>("kelm.enums.eLogicielType", {
  [eLogicielType.Tarvo]: [Client, TarvoTempsLibre, TarvoTempsLibreFacturant, Pravik, Internal],
  [eLogicielType.Sorvath]: [Client, Internal],
  [eLogicielType.Dremani]: [Client, TarvoTempsLibre, Internal],
  [eLogicielType.Quinel]: [Client, Pravik, Internal],
});

/**
 * The list is passed as a function because the product line is read from the configuration when
 * it's needed.
 */
export const UserTypeHelper = {
  ...enumHelper(
    UserType,
    chooseBy<UserType, string>("UserType", {
      [Client]: "Client",
      [TarvoTempsLibre]: "Tarvo Temps Libre",
      [Internal]: "Interne",
      [TarvoTempsLibreFacturant]: "Facturant Tarvo Temps Libre",
      [Pravik]: "Pravik",
    }),
    () => typesOfProductLine(globals.KelmConfig.logicielType),
  ),

  isTempsLibre: isOneOf(TarvoTempsLibre, TarvoTempsLibreFacturant),
};
