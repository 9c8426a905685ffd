import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";
import { globals } from "../../shared.js";

/** How the complementary part of an ACS TPi beneficiary is sent. */
export enum eAcsTpiFlowType {
  /** Nothing chosen: an invoice then follows the invoicing settings. */
  None = 0,
  /** The mandatory insurer pays for both. */
  AmoCoordinatedPayment = 1,
  StandardSvProcedure = 2,
}

const { None, AmoCoordinatedPayment, StandardSvProcedure } = eAcsTpiFlowType;
const enumName = "svEnums.eAcsTpiFlowType";

type Flow = eAcsTpiFlowType | null | undefined;

const effectiveFlow = (desired: Flow): Flow =>
  desired == null || desired === None ? globals.KelmConfig.invoicingParams?.AcsTpiFlow : desired;

export const eAcsTpiFlowTypeHelper = {
  ...enumHelper(
    eAcsTpiFlowType,
    chooseBy(enumName, {
      [None]: "Sélectionnez une valeur",
      [AmoCoordinatedPayment]: "TPi ACS - Paiement coordonné par l'AMO (gestion unique dans FSE sans convention)",
      [StandardSvProcedure]: "TPi ACS - Procédure standard SESAM-Vitale",
    }),
  ),

  getDescription: chooseBy(enumName, {
    [None]: "",
    [AmoCoordinatedPayment]:
      "<strong>Recommandé</strong> : la part AMC est payée par l’organisme gestionnaire de la part Obligatoire au regard du support AMO.",
    [StandardSvProcedure]:
      "<strong>Non recommandé</strong> : la part AMC est payée par l’organisme gestionnaire de la part Complémentaire au regard du support AMC.",
  }),

  /** The desired flow, or else the practice's setting. */
  effectiveFlow,
  isAcsTpiFlowByCoordinatedPaymentDesired: (desired?: Flow): boolean =>
    effectiveFlow(desired) === AmoCoordinatedPayment,
  isAcsTpiFlowBySvStandard: (desired?: Flow): boolean => effectiveFlow(desired) === StandardSvProcedure,
};
