import { globals } from "../../shared.js";
import { UserType } from "../products/UserType.js";
import { isCndaMode } from "../runtime/isCndaMode.js";
import { checkSecureType } from "./checkSecureType.js";
import { SecureType } from "./SecureType.js";
import { isCpsRequired, isElectronicInvoicing, isVitaleCardInsertionRequired } from "./secureTypeRequirements.js";

const { Paper, SV_Degraded, SV_Vitale, SV_Visite, SV_Desynchro, SV_Sans_Vitale, SV_Mobile } = SecureType;
const { HadSsiad, HorsNomenclature } = SecureType;

/**
 * The secure type that an invoice finally gets, from the type that it was given (by its prescription, or
 * by the control of the mandatory part) and the type wanted when invoicing started. An electronic invoice
 * uses the cards that both types use.
 */
export function buildFinalSecureType(
  given: SecureType | null | undefined,
  wanted: SecureType | null | undefined,
): SecureType {
  if (wanted === SV_Mobile && given !== SV_Degraded && given !== Paper && given !== HadSsiad) return SV_Mobile;

  const wantedType = checkSecureType(wanted);
  const givenType = checkSecureType(given);
  if (!isElectronicInvoicing(givenType)) return givenType;
  if (!isElectronicInvoicing(wantedType)) return wantedType;

  // What was meant for a reader at the patient's home can be secured with both cards.
  const available = givenType === SV_Visite || givenType === SV_Mobile ? SV_Vitale : givenType;
  if (!isVitaleCardInsertionRequired(available)) return SV_Degraded;
  if (wantedType === SV_Visite) return SV_Visite;
  if (!isVitaleCardInsertionRequired(wantedType)) return SV_Degraded;
  return isCpsRequired(available) && isCpsRequired(wantedType) ? SV_Vitale : SV_Desynchro;
}

const compatibleTypes: { readonly [type in SecureType]?: readonly SecureType[] } = {
  [SV_Visite]: [SV_Visite, SV_Vitale, SV_Desynchro, SV_Degraded, Paper],
  [SV_Vitale]: [SV_Vitale, SV_Desynchro, SV_Degraded, Paper],
  [SV_Desynchro]: [SV_Desynchro, Paper],
  [SV_Degraded]: [SV_Degraded, Paper],
  [SV_Sans_Vitale]: [SV_Sans_Vitale, Paper],
  [HadSsiad]: [HadSsiad],
  [HorsNomenclature]: [HorsNomenclature],
};

/** What invoicing may use instead of a prescription's or an invoice's secure type, the best first. */
export const getCompatibleOrderedInvoicingSecureTypes = (type: SecureType | null | undefined): readonly SecureType[] =>
  compatibleTypes[checkSecureType(type)] ?? [Paper];

/**
 * Whether a degraded invoice may be recorded now and secured later. A free-time user has no access to the
 * professional's card, so only another professional can secure later what this user records.
 */
export function isDelayedDegradedSecureTypeFeatureActivated(signatoryHpId?: string | null): boolean {
  const { logedUserType, logedHpId } = globals.KelmConfig;
  if (isCndaMode()) return false;
  if (logedUserType !== UserType.TarvoTempsLibre) return true;
  return Boolean(signatoryHpId && logedHpId) && signatoryHpId !== logedHpId;
}
