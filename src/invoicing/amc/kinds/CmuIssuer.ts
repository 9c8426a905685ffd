/*
 * Turns the way a complementary is managed into the insurer that manages the CMU-C, and labels
 * that insurer in French. Separate management leads to the AMC, single management to the AMO.
 */
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** Who manages a CMU-C: the insurer to whom its part of an invoice is sent. */
export enum CmuIssuer {
  None = 0,
  AmoIssued = 1,
  ComplementaryIssued = 2,
}

/**
 * A required attestation gives `None`, except where single management is the fallback without one:
 * that counts as the AMO's already.
 */
export const CmuIssuerHelper = {
  determine: chooseBy<AmcManagementType, CmuIssuer>("svEnums.AmcManagementType", {
    [AmcManagementType.Separate]: CmuIssuer.ComplementaryIssued,
    [AmcManagementType.Single]: CmuIssuer.AmoIssued,
    [AmcManagementType.AttestationRequiredElseSingle]: CmuIssuer.AmoIssued,
    [AmcManagementType.None]: CmuIssuer.None,
    [AmcManagementType.AttestationRequired]: CmuIssuer.None,
    [AmcManagementType.AttestationRequiredElseNoAmc]: CmuIssuer.None,
  }),

  toText: chooseBy<CmuIssuer, string>("kelm.amc.CmuIssuer", {
    [CmuIssuer.None]: "Aucun",
    [CmuIssuer.AmoIssued]: "gérée par l'AMO",
    [CmuIssuer.ComplementaryIssued]: "gérée par l'AMC",
  }),
};
