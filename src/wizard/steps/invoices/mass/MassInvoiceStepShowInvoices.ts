import { eExecutePracticeMode } from "../../../../codes/people/substitutes/eExecutePracticeMode.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import { all } from "../../../../foundation/lists/querying.js";
import { round } from "../../../../foundation/texts/amounts.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import type { Patient } from "../../../../records/people/patients/Patient.js";
import { globals } from "../../../../shared.js";
import { InvoiceStepShowInvoicesBase } from "../InvoiceStepShowInvoicesBase.js";
import type { ShowInvoicesModel } from "../ShowInvoicesModel.js";

/** The invoices step of a mass invoicing, which spares the billing service a screen that has nothing to decide. */
export class MassInvoiceStepShowInvoices extends InvoiceStepShowInvoicesBase {
  private _hasScreen?: boolean;

  /** The wizard counts on the same answer, even after the invoices have changed. */
  isUiJumper(): boolean {
    this._hasScreen ??= !globals.KelmConfig.isSketInvoicer() || needsAttention(this.model);
    return this._hasScreen;
  }
}

function needsAttention({ invoices, patient }: ShowInvoicesModel): boolean {
  const hasPatientShare = invoices.some(({ TotalPatient }) => round(TotalPatient ?? 0, 2) !== 0);
  return (
    hasPatientShare ||
    !Strings.isNullOrWhiteSpace(patient?.Notes) ||
    !all(invoices, (invoice) => isRoutine(invoice, patient))
  );
}

/** The degraded mode needs a reason: no card was ever read, or a substitute gave the care. */
function isRoutine(invoice: Invoice, patient: Patient | null): boolean {
  if (invoice.SecureType !== SecureType.SV_Degraded) return invoice.SecureType === SecureType.SV_Visite;
  return (
    !patient?.VitaleRead ||
    invoice.InvoiceItems.some(
      (line) => line.HpExecute?.PhysicalHp?.ExecutePracticeMode === eExecutePracticeMode.Substitute,
    )
  );
}
