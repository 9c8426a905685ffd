import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { ForcageIndic1 } from "../../../codes/invoices/ForcageIndic1.js";
import { ForcageIndic2 } from "../../../codes/invoices/ForcageIndic2.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

const { D_3222, N_3222, N_3223 } = ForcageIndic1;

/** Where the complementary departs from the card's: indicator 2 for a DRE, a letter of indicator 1 for an FSE. */
export function markAmcDomain(invoice: Invoice): void {
  const support = invoice.isElectronicAmcFlow() ? invoice.getMergedAmcSupport() : null;
  if (!support) return;
  if (invoice.AmcFlowType === AmcFlowType.InDre) {
    if (isAmcZoneForced(invoice, support)) invoice.setAmcForcing_2(ForcageIndic2.D_3221);
    return;
  }
  const letter = findMutualZoneLetter(invoice, support);
  if (letter) invoice.setAmoForcing_1(letter);
}

function isAmcZoneForced(invoice: Invoice, support: AmcSupportBase): boolean {
  if (!support.isVitaleCardAmcSupport()) return false;
  const card = invoice.getOriginalVitaleCardAmcSupport(support);
  return isPeriodForced(invoice, support, card?.isOnlyBeneficiaryAmoServiceInVitale() ? null : card);
}

/** What ADRi answered is never a forcing, and neither is the ACS, which the card needn't hold. */
function findMutualZoneLetter(invoice: Invoice, support: AmcSupportBase): ForcageIndic1 | null {
  if (support.isVitaleADRiAmcSupport()) return null;
  const date = invoice.getAmcRightsReferenceDate();
  const card = invoice.getOriginalVitaleCardAmcSupport(invoice.AmcSupport);
  const isAltered = () =>
    isPeriodForced(invoice, support, card) || support.isVitaleEffectiveGuarantiesForced(card, date);

  const scheme = support.getAmcSpecificityInfos(date);
  if (scheme.isCmuC() || scheme.isCmuOutgoing()) {
    return !card || !support.isVitaleCardAmcSupport() || isAltered() ? N_3223 : null;
  }
  if (!card?.isSameComplementary(support, date)) return invoice.isAcsTpiFlowByCoordinatedPayment() ? null : N_3222;
  return isAltered() && !invoice.isAcsTpi() ? D_3222 : null;
}

/** Closed rights that the user accepted, or another period than the card's. */
function isPeriodForced(invoice: Invoice, support: AmcSupportBase, card: AmcSupportBase | null): boolean {
  const date = invoice.getAmcRightsReferenceDate();
  if (invoice.amcRightsForcing && !support.isRightsOpened(date)) return true;
  return support.isVitaleComplementaryRightsForced(card, date);
}
