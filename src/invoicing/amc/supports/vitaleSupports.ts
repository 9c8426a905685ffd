import { AmcSupportType } from "../../../codes/amc/AmcSupportType.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { VitaleAmcSupportBase } from "../../../records/amc/support/VitaleAmcSupportBase.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { VitaleCard } from "../../../records/vitale/insured/VitaleCard.js";
import type { VitaleGeneric } from "../../../records/vitale/insured/VitaleGeneric.js";
import { fillAmcSupportWithAmc } from "./organisations.js";

/** The support that a prescription or an invoice applies, completed by the card's complementary. */
export function buildMergedAmcSupport(
  support: AmcSupportBase | null,
  vitale: VitaleCard | null,
  isAmoSupportFromADRiUsed: boolean,
  amcRefDate: Date,
): AmcSupportBase | null {
  if (!support) return null;
  // In single management the complementary part follows the mandatory one, so it only counts as ADRi's along with it.
  const isFromADRi = support.isVitaleADRiAmcSupport();
  if (isFromADRi && (isAmoSupportFromADRiUsed || !support.isSingleManagement())) return support;
  const cardSupport = vitale?.VitaleBeneficiary?.isComplementaryInVitale() ? vitale.toVitaleAmcSupport(true) : null;
  if (cardSupport) return support.getMergedAmcSupport(cardSupport, amcRefDate);
  return isFromADRi ? support.toAttestationAmcSupport() : support;
}

/** An answer without a complementary is a success without a support. */
export function buildAmcSupportFromVitaleADRi(
  patient: Patient,
  showWaitMessage: boolean,
  callback: (success: boolean, support: VitaleAmcSupportBase | null) => void,
): void {
  const vitale = patient.getADRiQueryResult()?.Vitale;
  const support = vitale?.VitaleBeneficiary?.isComplementaryInVitale() ? vitale.toVitaleAmcSupport() : null;
  if (!support) {
    callback(true, null);
    return;
  }
  fillAmcSupportWithAmc(support, support.getAmoSupport()?.Amo ?? null, showWaitMessage, (failure) => {
    if (!failure) return callback(true, support);
    failure.dialogResultCallback = () => callback(false, null);
    showAndCallback(failure);
  });
}

/** The kind of complementary that the chosen beneficiary has; of several, the most precise. */
export function getAmcSupportType(vitale: VitaleGeneric | null | undefined): AmcSupportType {
  const beneficiary = vitale?.VitaleBeneficiary;
  if (beneficiary?.isAmcInVitale()) return AmcSupportType.VitaleAmc;
  if (beneficiary?.isMutualInVitale()) return AmcSupportType.VitaleMutual;
  if (beneficiary?.isMutualInBeneficiaryAmoService()) return AmcSupportType.VitaleBeneficiaryAmoService;
  return AmcSupportType.None;
}
