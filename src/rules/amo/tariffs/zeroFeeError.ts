import * as Dates from "../../../foundation/dates/Dates.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { Patient } from "../../../records/people/patients/Patient.js";

/** An act outside the nomenclature has no tariff, so it can't be invoiced without its fee. Statistics bear that. */
export function zeroFeeError(
  schemaName: string,
  line: InvoiceItem,
  patient?: Patient | null,
): InvalidOperationException {
  const ofPatient = patient ? ` du patient ${patient.getFullName()}` : "";
  return new InvalidOperationException(
    `${schemaName} : Le montant des honoraires ne peut pas être 0 pour un acte HN.\n` +
      `=> Voir l'acte HN du ${Dates.getFullLittleDateTimeText(line.RdvDate)}${ofPatient}`,
  );
}
