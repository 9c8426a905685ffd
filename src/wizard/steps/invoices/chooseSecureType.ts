import { eSecureTypeMode } from "../../../codes/secureTypes/eSecureTypeMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import type { InvoicingEntryModel } from "./InvoicingEntryModel.js";

/** The secure type of a whole invoicing: what its prescriptions need, less the cards that aren't at hand. */
export function chooseSecureType(choices: InvoicingEntryModel): SecureType {
  const summary = choices.invoicablePrescriptionSummaryInfo;
  const isForReader = summary.isAnyInvoicesToLoadInTla() || summary.isAnyInvoicesToSendMobile();
  // Invoices that aren't loaded into a reader after all are secured here, with both cards.
  const needsCps = isForReader || summary.isCpsRequired();
  const needsVitale = isForReader || summary.isVitaleRequired();

  if (choices.paperMode || (!needsCps && !needsVitale && summary.hasSecureType())) return SecureType.Paper;
  if ((choices.secureTypeMode ?? eSecureTypeMode.Tla) !== eSecureTypeMode.Tla) return SecureType.SV_Mobile;
  if (isForReader && !choices.noLoadInTla) return SecureType.SV_Visite;
  if (!needsVitale || choices.noVitaleCard) return SecureType.SV_Degraded;
  return needsCps && !choices.noHpSmartcard ? SecureType.SV_Vitale : SecureType.SV_Desynchro;
}
