import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { TsRuntimeModeHelper } from "../../../foundation/environment/TsRuntimeMode.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { PrescriptionParameter } from "../../../records/settings/PrescriptionParameter.js";
import { globals } from "../../../shared.js";

const { None, Paper, SV_Degraded, SV_Visite, SV_Vitale } = SecureType;

/** What a phone, which reads no card while it invoices, makes of each secure type. */
export const toMobileSecureType = chooseBy<SecureType, SecureType, [hasCardCoverages: boolean]>("svEnums.SecureType", {
  [SV_Visite]: (hasCardCoverages) => (hasCardCoverages ? SV_Visite : None),
  [SV_Degraded]: SV_Degraded,
  [Paper]: Paper,
  [None]: None,
  [SV_Vitale]: None,
  [SecureType.SV_Desynchro]: None,
  [SecureType.SV_Sans_Vitale]: None,
  [SecureType.SV_TLA]: None,
  [SecureType.HadSsiad]: None,
  [SecureType.HorsNomenclature]: None,
  [SecureType.Internet]: None,
  [SecureType.Xmodem]: None,
});

/** The secure type that the step starts with: the prescription's own where it can serve, else the practice's setting. */
export function defaultSecureType(
  { SecureType: chosen, Patient: patient }: Prescription,
  mode: InvoiceStepMode,
): SecureType {
  const isOnPhone = TsRuntimeModeHelper.isRuntimeNativeEmbedded(globals.KelmConfig.tsRuntimeMode);
  const hasCoverages = patient?.isVitaleCardCoverages() ?? false;
  const setting = PrescriptionParameter.current().InvoicingType ?? None;
  if (chosen != null) {
    const type = isOnPhone && SecureTypeHelper.isVitaleDataRequired(chosen) && !hasCoverages ? None : chosen;
    // No view of a phone offers the types, and what is corrected to be invoiced needs one.
    const isMissing = isOnPhone && type === None && mode === InvoiceStepMode.CreatingPrescriptionWithValidation;
    return isMissing ? forInvoicing(setting, patient) : type;
  }
  if (mode === InvoiceStepMode.InvoicingNewPrescription) return forInvoicing(setting, patient);
  if (!isOnPhone) return setting;
  return toMobileSecureType(SecureTypeHelper.isVitaleDataRequired(setting) ? SV_Visite : setting, hasCoverages);
}

function forInvoicing(setting: SecureType, patient: Patient | null | undefined): SecureType {
  if (!SecureTypeHelper.isFseWithVitale(setting)) return setting;
  if (!patient?.isVitaleRead()) return SV_Degraded;
  return setting === SV_Vitale ? SV_Vitale : SV_Visite;
}
