import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** What the paper attestation is for, under an AMC convention. */
export enum AmcNormedTableAttestationUseIndicator {
  None = -1,
  /** It alone gives the SESAM-Vitale values. */
  FromAttestation = 0,
  /** The convention gives them. */
  FromConvention = 1,
}

export const AmcNormedTableAttestationUseIndicatorHelper = enumHelper(
  AmcNormedTableAttestationUseIndicator,
  chooseBy("svEnums.AmcNormedTableAttestationUseIndicator", {
    [AmcNormedTableAttestationUseIndicator.None]: "/",
    [AmcNormedTableAttestationUseIndicator.FromAttestation]: "Indispensable (code 0)",
    [AmcNormedTableAttestationUseIndicator.FromConvention]: "Complément (code 1)",
  }),
);
