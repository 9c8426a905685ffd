/*
 * Answers the two requests of an invoicing, saving a prescription and getting its invoices, from
 * memory. Saving must come first, because a query is answered with the prescription kept in
 * `serverPrescription`. Requests arrive through the mock options and `answer`, while
 * `invoicePrescription` takes the same two steps by direct calls. The invoices themselves come
 * from a new `InvoiceContextBuilder` for each request.
 */
import { ePrescriptionSavingMode } from "../../codes/prescriptions/ePrescriptionSavingMode.js";
import type { SecureType } from "../../codes/secureTypes/SecureType.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { single } from "../../foundation/lists/elements.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { required } from "../../foundation/objects/required.js";
import { SaveResult } from "../../foundation/requests/SaveResult.js";
import type { InvoiceContextResult } from "../../invoicing/contexts/invoicingRun/InvoiceContextResult.js";
import { InvoicablePrescriptionSummaryInfo } from "../../invoicing/referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import { InvoicableRdvPeriodInfo } from "../../invoicing/referenceData/summaries/InvoicableRdvPeriodInfo.js";
import { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import type { InvoicingPrescriptionSummaryInfo } from "../../wizard/workflows/queries/InvoicingPrescriptionSummaryInfo.js";
import { PrescriptionSavingInfo } from "../../wizard/workflows/queries/PrescriptionSavingInfo.js";
import { initNavigationObjectId } from "../practice/NavigationObjects.js";
import { InvoiceContextBuilder } from "./InvoiceContextBuilder.js";
import type { ComputedMockOptions, MockRequest } from "./PerformPostMockOptions.js";

interface SaverOptions {
  /** Gets the engine's own object, before it is stored. */
  beforeSavingPrescription?(prescription: Prescription): void;
  /** Replaces the secure type that an invoicing asks for. */
  desiredSecureType?: SecureType | null;
}

interface Params {
  _prescriptionSavingInfo?: PrescriptionSavingInfo;
  _invoicingPrescriptionSummaryInfo?: InvoicingPrescriptionSummaryInfo;
}

/**
 * Both are compared with the end of the requested URL, so whatever stands before them makes no
 * difference.
 */
const saveUrl = "Invoice/SavePrescription";
const contextUrl = "Invoice/GetInvoicesContext";

/** The server of one scenario: it stores the last prescription that was saved, and invoices it. */
export class PrescriptionSaverMocker {
  /**
   * Null until the first save. Each later save replaces it, so one instance must not be shared by
   * scenarios that run side by side.
   */
  serverPrescription: Prescription | null = null;

  constructor(readonly options: SaverOptions = {}) {}

  async savePrescription(savingInfo: PrescriptionSavingInfo): Promise<{ Item: InvoicablePrescriptionSummaryInfo }> {
    const prescription = required(savingInfo, "PrescriptionToSave");
    // Runs before the copy is made, so what the hook changes is both in the engine's object and in
    // the stored one.
    this.options.beforeSavingPrescription?.(prescription);
    // The creation flag and the identifier go to this copy, which leaves those two fields of the
    // engine's prescription as they were.
    const stored = buildWithProperties(prescription, Prescription);
    stored.createdPrescription = true;
    // Has to come before the period below reads `stored.Id`.
    initNavigationObjectId(stored);
    this.serverPrescription = stored;

    const period = new InvoicableRdvPeriodInfo();
    period.Prescriptions = [stored];
    period.PrescriptionIds = [stored.Id ?? ""];
    const Item = new InvoicablePrescriptionSummaryInfo();
    Item.InvoicableRdvPeriodInfo = period;
    return { Item };
  }

  /** A query stands for the stored prescription, whichever it names. */
  async getInvoicesContext(source: InvoicingPrescriptionSummaryInfo | Prescription): Promise<InvoiceContextResult> {
    // A prescription is invoiced as it is, even when nothing was saved. The class check decides,
    // so a plain object with the same fields is taken for a query.
    const prescription = source instanceof Prescription ? source : this.serverPrescription;
    if (!prescription) throw new InvalidOperationException("Aucune prescription n'a été enregistrée.");
    return new InvoiceContextBuilder().buildInvoiceContextResult([prescription]);
  }

  /** Saves and invoices a prescription without the wizard, reading the answer as the engine does. */
  async invoicePrescription(prescription: Prescription): Promise<InvoiceContextResult> {
    const savingInfo = new PrescriptionSavingInfo();
    savingInfo.SavingMode = ePrescriptionSavingMode.CreatePrescriptionForInvoicing;
    savingInfo.PrescriptionToSave = prescription;
    // The answer is a plain object with an `Item`. It needs the class around it before `isSuccess`
    // can be called.
    const result = buildWithProperties(await this.savePrescription(savingInfo), SaveResult<object>);
    if (!result.isSuccess()) {
      throw new InvalidOperationException(
        "Une erreur est survenue lors de la simulation de « l'enregistrement » de la prescription.",
      );
    }
    const summary = buildWithProperties(result.Item, InvoicablePrescriptionSummaryInfo);
    // `savePrescription` puts exactly one prescription in the period, which is what `single`
    // relies on. As it is a `Prescription`, `getInvoicesContext` invoices it directly and does not
    // look at the stored one.
    return this.getInvoicesContext(single(summary.InvoicableRdvPeriodInfo?.Prescriptions ?? []));
  }

  getPerformPostMockOptions(): ComputedMockOptions {
    return {
      filter: ({ url }) => url.endsWith(saveUrl) || url.endsWith(contextUrl),
      resultSerializationDisabled: true,
      // The arrow function keeps `this`, so the options still reach the stored prescription when
      // they are passed around on their own.
      response: (request) => this.answer(request),
    };
  }

  private async answer({ url, params }: MockRequest): Promise<object> {
    const sent: Params = params ?? {};
    if (url.endsWith(saveUrl)) return this.savePrescription(required(sent, "_prescriptionSavingInfo"));
    // The filter lets through just the two known URLs. This stops a third one that is added to the
    // filter but not handled here.
    if (!url.endsWith(contextUrl)) {
      throw new InvalidOperationException(`L'url « ${url} » n'est pas géré dans la classe PrescriptionSaverMocker.`);
    }
    const query = required(sent, "_invoicingPrescriptionSummaryInfo");
    // The engine reads its own query again when the answer arrives.
    if (this.options.desiredSecureType != null) query.SecureType = this.options.desiredSecureType;
    return this.getInvoicesContext(query);
  }
}
