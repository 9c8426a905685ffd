import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { checkSecureType } from "./checkSecureType.js";
import { SecureType } from "./SecureType.js";

const { None, Paper, SV_Degraded, SV_Vitale, SV_Visite, SV_TLA, SV_Desynchro, SV_Sans_Vitale, SV_Mobile } = SecureType;
const { HadSsiad, HorsNomenclature } = SecureType;

type Test = (type: SecureType | null | undefined) => boolean;

const isOneOfChecked =
  (...types: readonly SecureType[]): Test =>
  (type) =>
    types.includes(checkSecureType(type));

// The cards: CPS is the professional's, Vitale the patient's.

export const isFseWithVitale = isOneOfChecked(SV_Vitale, SV_Visite, SV_TLA, SV_Desynchro, SV_Mobile);
export const isFseWithoutVitale: Test = (type) => !isFseWithVitale(type);
export const isCpsRequired = isOneOfChecked(SV_Degraded, SV_Vitale, SV_Sans_Vitale);
/** Data read from the card or unloaded from the portable reader. */
export const isVitaleDataRequired = isOneOfChecked(SV_Vitale, SV_Visite, SV_Desynchro, SV_Mobile);
export const isVitaleCardInsertionRequired = isOneOfChecked(SV_Vitale, SV_Desynchro);
export const isCpsAndVitaleRequired: Test = (type) => isCpsRequired(type) && isVitaleCardInsertionRequired(type);

// The kind of invoicing.

export const isSecureInvoicing = isOneOf(SV_Vitale, SV_Visite, SV_TLA, SV_Desynchro, SV_Mobile);
/** The Vitale card is only read later, at the patient's home. */
export const isSecureInvoicingWithoutVitaleCardDatasAuthorized = isOneOf(SV_Visite, SV_Mobile);
export const isDegradedInvoicing = isOneOf(SV_Degraded);
export const isElectronicInvoicing: Test = (type) => isSecureInvoicing(type) || isDegradedInvoicing(type);
export const isPaperSecureType = isOneOf(Paper);
export const isHadSecureType = isOneOf(HadSsiad);
export const isHnSecureType = isOneOf(HorsNomenclature);
/** Can be chosen on the practice's workstation. */
export const isUsableInPdt = isOneOf(
  None,
  Paper,
  SV_Degraded,
  SV_Vitale,
  SV_Visite,
  SV_Desynchro,
  HadSsiad,
  HorsNomenclature,
  SV_Mobile,
);
export const needsSocialSecurityNumberAndBeneficiaryTypeForInvoicing: Test = (type) =>
  !isHadSecureType(type) && !isHnSecureType(type);
