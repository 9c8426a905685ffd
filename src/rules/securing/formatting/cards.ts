import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { isCpsRequired, isVitaleCardInsertionRequired } from "../../../codes/secureTypes/secureTypeRequirements.js";
import type { DreType } from "../../../codes/transmission/DreType.js";
import { isSameId } from "../../../foundation/identifiers/isSameId.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import type { FormaterFacturesInputs, SSVInputs } from "../../../services/cardApi/inputs.js";
import { withoutWaitPopup } from "../../../services/popups/withoutWaitPopup.js";
import { engine } from "../../../shared.js";

export const noCards: Readonly<SSVInputs> = { cpsResourceName: "", readerResourceName: "", cp: "" };

export const needsCard = (type: SecureType): boolean => isCpsRequired(type) || isVitaleCardInsertionRequired(type);

/** Has the cards inserted and the PIN code typed. Calls back once the dialog has closed, with null if the user gave up. */
export function askForCards(
  type: SecureType,
  patient: Patient | null | undefined,
  signatory: Hp | null | undefined,
  callback: (cards: SSVInputs | null) => void,
  dreType?: DreType,
): void {
  const dialogs = engine.Factory.build().getSanteUiManager();
  let isAnswered = false;
  const ask = (onEnded: typeof callback) =>
    dialogs.askForCardsInsertion(
      (success, close, cards) => {
        // The user may press on while the dialog closes. The invoice would be secured twice, and the next one not at all.
        if (isAnswered) return;
        isAnswered = true;
        if (success) close(true, () => onEnded(cards));
        else onEnded(null);
      },
      patient ?? null,
      signatory ?? null,
      isCpsRequired(type),
      isVitaleCardInsertionRequired(type),
      dreType,
    );
  withoutWaitPopup(ask, callback);
}

/** Where the invoice's cards are, or null if they must be asked for. A card that stays in the reader needs no PIN code. */
export function cardsInPlace(invoice: Invoice, last: FormaterFacturesInputs | null): SSVInputs | null {
  const type = invoice.realSecureType;
  if (!needsCard(type)) return noCards;
  if (!last) return null;
  const hasCps = !isCpsRequired(type) || isSameId(last.lastRequiredCpsHpId, signatoryId(invoice));
  const hasVitale =
    !isVitaleCardInsertionRequired(type) || isSameId(last.lastRequiredVitalePatientId, invoice.Patient?.Id);
  const { cpsResourceName, readerResourceName } = last;
  return hasCps && hasVitale ? { cpsResourceName, readerResourceName, cp: "" } : null;
}

export function formattingInputs(invoice: Invoice, cards: SSVInputs): FormaterFacturesInputs {
  const type = invoice.realSecureType;
  return {
    ...cards,
    ssvSecureMode: invoice.getSsvInvoiceSecureMode(),
    ssvFormatMode: invoice.getSsvInvoiceFormatMode(),
    zDonneesEntree: invoice.toFsvGroups(),
    lastRequiredCpsHpId: isCpsRequired(type) ? signatoryId(invoice) : null,
    lastRequiredVitalePatientId: isVitaleCardInsertionRequired(type) ? invoice.Patient?.Id : null,
  };
}

const signatoryId = (invoice: Invoice) => invoice.getElectronicInvoiceSignatoryHp().Id;
