/*
 * Checks the fields that a convention has on top of those it shares with a grouping, and brings
 * some of them to their stored form on the way. The checks run in a fixed order and stop at the
 * first problem, returned as property, message and title. What an earlier check wrote to the
 * convention stays there even when a later one fails.
 */
import { AmcNormedTableAttestationUseIndicator } from "../../../codes/amcPhase/AmcNormedTableAttestationUseIndicator.js";
import { StsSwitchCode } from "../../../codes/amcPhase/StsSwitchCode.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { InputProblem } from "../../core/InputProblem.js";
import type { AmcConvention } from "./AmcConvention.js";
import { formatHostIdentifier, hostIdentifierLength, operatorCodeLength } from "./AmcHelper.js";
import { checkAmcCode, toStoredCode } from "./rowChecks.js";
import { isOnlyZeros } from "./storedCodes.js";

/** What a convention needs beyond its identity. Its AMC number is optional. */
export const checkConvention = (convention: AmcConvention): InputProblem | null =>
  checkAmcCode(convention) ??
  checkAgreementType(convention) ??
  checkStsSwitchCode(convention) ??
  checkPaperAttestationUse(convention) ??
  checkOperatorCode(convention) ??
  checkDreAddress(convention);

/**
 * A blank counts as missing. The type is also the last character of `getCompositeKey`, which would
 * otherwise end in a space.
 */
function checkAgreementType({ AgreementType }: AmcConvention): InputProblem | null {
  if (AgreementType?.trim()) return null;
  return ["AgreementType", "Veuillez indiquer le type d'accord de tiers-payant.", "Type d'accord requis"];
}

function checkStsSwitchCode(convention: AmcConvention): InputProblem | null {
  const code = (convention.StsSwitchCode ?? "").toUpperCase();
  // The upper-case code is written before it is judged, so a refused "u" stays in the convention
  // as "U".
  if (code) setPropertyValue(convention, "StsSwitchCode", code);
  if (!code.trim()) {
    // Deactivating STS lifts only the need for a code: one that was entered is still checked
    // below.
    if (convention.StsDeactivated) return null;
    return ["StsSwitchCode", "Veuillez saisir le code d'aiguillage STS.", "Code d'aiguillage STS requis"];
  }
  if (StsSwitchCode.isEditedStsSwitchCodeValid(code, false)) return null;
  const validCodes = StsSwitchCode.getValidEditableStsSwitchCodeMessage();
  const message = `Le code d'aiguillage STS saisi est incorrect.\n\n${validCodes}\n\nVeuillez corriger.`;
  return ["StsSwitchCode", message, "Code d'aiguillage STS incorrect"];
}

function checkPaperAttestationUse(convention: AmcConvention): InputProblem | null {
  const { None } = AmcNormedTableAttestationUseIndicator;
  // `??` and not `||`: the use 0 is a real choice, which `||` would turn into None and refuse.
  if (convention.isRO() || (convention.PaperAttestationUse ?? None) !== None) return null;
  const message = "Veuillez saisir l'usage de l'attestation papier.";
  return ["PaperAttestationUse", message, "Usage de l'attestation papier requis"];
}

function checkOperatorCode(convention: AmcConvention): InputProblem | null {
  if (isOnlyZeros(convention.OperatorCode)) {
    const message = "Le code de l'opérateur de règlement ne pas contenir que des '0'.";
    return ["OperatorCode", message, "Opérateur de règlement incorrect"];
  }
  // "12345" is stored as "0000012345". An empty code stays empty, since the operator is optional.
  setPropertyValue(convention, "OperatorCode", toStoredCode(convention.OperatorCode, operatorCodeLength));
  return null;
}

/** Only a third-paying convention in separate management leads to a DRE. */
function checkDreAddress(convention: AmcConvention): InputProblem | null {
  if (convention.isRO() || !convention.isThirdPaying()) return null;
  const { RoutingCode, HostIdentifier: host, DomaineName } = convention;
  if (!RoutingCode?.trim()) return ["RoutingCode", "Veuillez saisir le code de Routage.", "Code routage requis"];
  // Tested before the zeros, because `isOnlyZeros` also holds for spaces alone and would call a
  // blank host incorrect instead of missing.
  if (!host?.trim()) {
    return ["HostIdentifier", "Veuillez saisir l'identifiant de l'hôte.", "Identificant de l'hôte requis"];
  }
  if (isOnlyZeros(host)) {
    const message = "L'identifiant de l'hôte ne peut pas contenir que des '0'.";
    return ["HostIdentifier", message, "Identifiant de l'hôte incorrect"];
  }
  if (!DomaineName?.trim()) return ["DomaineName", "Veuillez saisir le nom du domaine.", "Nom de domaine requis"];

  // Only a short host that starts with a number above zero is padded: "7" becomes "007" and "7a"
  // becomes "07A", but "a" stays as typed.
  const startsWithPositiveNumber = /^\s*0*[1-9]/.test(host);
  if (host.length < hostIdentifierLength && startsWithPositiveNumber) {
    setPropertyValue(convention, "HostIdentifier", formatHostIdentifier(host));
  }
  return null;
}
