import { TlaCacheTreatment } from "../../../../codes/cards/TlaCacheTreatment.js";
import { FseDreState } from "../../../../codes/transmission/FseDreState.js";
import { chooseBy } from "../../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../../foundation/enums/isOneOf.js";
import { NullReferenceException } from "../../../../foundation/exceptions/NullReferenceException.js";
import { toMessageBoxInfo } from "../../../../foundation/exceptions/toMessageBoxInfo.js";
import { single } from "../../../../foundation/lists/elements.js";
import { MessageBoxInfo } from "../../../../foundation/messages/MessageBoxInfo.js";
import { defaultFseTlaRdvTime } from "../../../../foundation/objects/Values.js";
import type { Invoice } from "../../../invoices/invoice/Invoice.js";
import type { Patient } from "../../../people/patients/Patient.js";
import { FseTlaTranslateState } from "./FseTlaTranslateState.js";
import type { SyncCallback } from "./TlaCache.js";
import type { TlaFseTlaCache } from "./TlaFseTlaCache.js";
import { type UnloadingDriver, unloadingDriver } from "./unloadingDriver.js";

/** A duplicate, or an FSE without its recipient, is stored but goes into no lot. */
const importedState = chooseBy<FseTlaTranslateState, FseDreState>("FseTlaDoublonState", {
  [FseTlaTranslateState.None]: FseDreState.ToBatch,
  [FseTlaTranslateState.Doublon]: FseDreState.UnloadedDuplicated,
  [FseTlaTranslateState.ImpossibleCodification]: FseDreState.UnloadedNotTranslated,
});

const expectsPatient = isOneOf(TlaCacheTreatment.Create, TlaCacheTreatment.Update, TlaCacheTreatment.Attach);

/** Saves the FSE of a row as an invoice. The flag of the callback says that its unloaded data are to be removed. */
export function importFse(row: TlaFseTlaCache, callback: SyncCallback): void {
  let driver: UnloadingDriver;
  let invoice: Invoice;
  try {
    driver = unloadingDriver();
    invoice = toInvoice(row);
  } catch (error) {
    callback(toMessageBoxInfo(error), false);
    return;
  }
  if (isPatientOpen(row)) {
    const message = `Le patient de la facture n° ${row.getInvoiceNumber()} doit d'abord être créé ou choisi.`;
    callback(new MessageBoxInfo(message, "Patient à définir"), false);
    return;
  }
  driver.selectPrescriberForInvoice(invoice, (box, suppress) => {
    // The wish to stop only concerns the rows after this one.
    if (box && box.title !== driver.FLAG_EXIT_ITERATE) return callback(box, false);
    driver.saveFseTlaInvoice(invoice, row.Id, suppress, (success, failures) =>
      callback(success ? box : failures, suppress),
    );
  });
}

/** The invoice would then bring a second patient, without the name that the reader doesn't know. */
function isPatientOpen(row: TlaFseTlaCache): boolean {
  const { beneficiary } = row;
  if (!beneficiary || patientOf(row)) return false;
  // With the card's data, the row on which somebody could be chosen is gone.
  if (beneficiary.treatment === TlaCacheTreatment.Delete) return false;
  return beneficiary.availablePatients !== null || expectsPatient(beneficiary.treatment);
}

/** Deleting the card's data links its row to nobody, but the one file that they matched is still the patient's. */
function patientOf(row: TlaFseTlaCache): Patient | null {
  const { beneficiary } = row;
  const matches = beneficiary?.treatment === TlaCacheTreatment.Delete ? beneficiary.availablePatients : null;
  return row.getPatient() ?? (matches?.length === 1 ? single(matches) : null);
}

function toInvoice(row: TlaFseTlaCache): Invoice {
  const { Value, unloadDate, translateState } = row;
  const state = importedState(translateState);
  const translation = Value?.group.translateResult;
  if (!translation) throw new NullReferenceException("La FSE TLA n'a pas été traduite.");
  const { group, hpId, tlaId } = Value;
  const patient = patientOf(row);
  const invoice = translation.toInvoice(group, defaultFseTlaRdvTime(), hpId, patient, group.P01, unloadDate, tlaId);
  for (const flow of invoice.FseDres ?? []) flow.Status = state;
  return invoice;
}
