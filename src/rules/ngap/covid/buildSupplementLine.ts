/*
 * Makes the AMX line of a supplement that isn't added to an act's coefficient. It clones the act's
 * line, clears what must not be carried over, then sets identity, code, quantity and coefficient.
 * The caller marks which supplement it is and adds it to the invoice and the session.
 */
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import type { Allowance } from "../../../records/acts/allowances/Allowance.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";

/** What belongs to the carrying act alone. */
const unpriced: Partial<InvoiceItem> = {
  NgapId: null,
  Ngap: null,
  AgreementRequired: false,
  TreatmentCareAgreementId: null,
  TreatmentCareAgreement: null,
  IsEhpadSupplementAsked: false,
  IsCovidPositiveTestSupplementApplicable: false,
  IncreaseCode: FixedIncreaseCode.None,
  IncreasePrice: 0,
  AllowancePrice: 0,
  ExceedingAmount: 0,
  savedExceedingAmount: 0,
  ReimbursableBasis: 0,
  TotalAmo: 0,
  TotalAmount: 0,
};

/** A copy of the act's line, because the AMO rate and the exemption are settled by now. The next pricing prices it. */
export function buildSupplementLine(carrier: NgapCareSessionItem, amx: Allowance, coefficient: number): InvoiceItem {
  const line = Object.assign(carrier.invoiceItem.clone(), unpriced);
  line.Id = Guid.newGuid();
  line.LineNumber = Math.max(...carrier.invoice.InvoiceItems.map(({ LineNumber }) => LineNumber)) + 1;
  line.MainLineNumber = 0;
  line.bsxIfiCovidSupplement = true;
  line.allowance = amx;
  line.AllowanceCode = amx.AllowanceCode;
  line.Ratio = Ratio.Full;
  // The act's own quantity would multiply an amount that is due once a passage.
  line.OriginalQuantity = 1;
  line.InvoiceQuantity = 1;
  line.OriginalCoefficient = coefficient;
  line.InvoiceCoefficient = coefficient;
  // A free package may still bring a paid supplement, so its qualifier must not pass to the line;
  // that of an unreimbursed act stays.
  if (line.QualifierCode !== QualifierCode.NonRemboursableAMO) line.setQualifierCode(QualifierCode.None);
  return line;
}
