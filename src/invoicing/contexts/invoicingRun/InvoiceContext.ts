import { InvoicingProcessType } from "../../../codes/invoices/InvoicingProcessType.js";
import type { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { Constructor, CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { Ngap } from "../../../records/acts/ngap/Ngap.js";
import { AmcSupportFromServer } from "../../../records/amc/support/AmcSupportFromServer.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../../records/core/CtorMappingInfo.js";
import { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { Prescriber } from "../../../records/people/prescribers/Prescriber.js";
import { HpExecute } from "../../../records/people/professionals/HpExecute.js";
import { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import { TreatmentWorkAccident } from "../../../records/prescriptions/prescription/TreatmentWorkAccident.js";
import type { ShowInvoicesModel } from "../../../wizard/steps/invoices/ShowInvoicesModel.js";
import type { InvoicingPrescriptionSummaryInfo } from "../../../wizard/workflows/queries/InvoicingPrescriptionSummaryInfo.js";
import { InvoicesGettingResult } from "../../referenceData/InvoicesGettingResult.js";
import { InvoicingPrescriptionActsData } from "../../referenceData/InvoicingPrescriptionActsData.js";
import { BillingContext } from "../BillingContext.js";
import { InvoiceContextBase } from "./InvoiceContextBase.js";
import { linkRecords } from "./linkRecords.js";
import * as preparation from "./preparation.js";
import * as saving from "./saving.js";
import * as screenModel from "./screenModel.js";
import * as stages from "./stages.js";

/** What the server is told with the invoices, about the run that they come from. */
export interface SaveInvoicesParams {
  readonly hpExecuteIds: readonly string[] | null;
  readonly limitDateTime: Date | null;
}

/**
 * The invoices that the server has built for one run, with all that they refer to. It takes them through the AMO
 * phase, numbering, the invoices screen, formatting and saving, one call a stage.
 */
export abstract class InvoiceContext extends WithOperations(
  InvoiceContextBase,
  preparation,
  stages,
  screenModel,
  saving,
) {
  /** Says why, where the server has built no invoice. */
  invoicesGettingResult?: InvoicesGettingResult | null;
  /** The query from which the server built the invoices. */
  invoicingPrescriptionSummaryInfo?: InvoicingPrescriptionSummaryInfo;
  /** The BSx acts of the invoiced prescriptions. */
  InvoicingPrescriptionActsData?: InvoicingPrescriptionActsData[];

  _hpExecutes: HpExecute[] = [];
  _prescribers: Prescriber[] = [];
  _amcSupports: AmcSupportFromServer[] = [];
  _amoSupports: AmoSupport[] = [];
  _workAccidents: TreatmentWorkAccident[] = [];
  _treatmentCareAgreements: TreatmentCareAgreement[] = [];
  _ngaps: Ngap[] = [];
  /** The latest model that isn't read-only: that of the invoices screen, once it is shown. */
  _editedModel: ShowInvoicesModel | null = null;
  /** The invoices that the server has accepted, as they were sent and as it has stored them. */
  _confirmedSave: { readonly sent: Invoice[]; readonly saved: Invoice[] } | null = null;
  /** The reply to a save was lost: the next one first asks whether the invoices are stored. */
  _isSaveUnconfirmed = false;

  protected _invoicingProcessType = InvoicingProcessType.None;
  private _billingContext: BillingContext | null = null;

  /** Whether established invoices too are given the AMO of their risk. */
  abstract initAlreadyInvoicedInvoices(): boolean;

  abstract getSaveInvoicesParams(): SaveInvoicesParams;

  override getInvoiceClass(): Constructor<Invoice> {
    return Invoice;
  }

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      billingContext: new CtorMappingInfoObject(BillingContext, "_billingContext"),
      hpExecutes: new CtorMappingInfoArray(HpExecute, "_hpExecutes"),
      prescribers: new CtorMappingInfoArray(Prescriber, "_prescribers"),
      amcSupports: new CtorMappingInfoArray(AmcSupportFromServer, "_amcSupports"),
      amoSupports: new CtorMappingInfoArray(AmoSupport, "_amoSupports"),
      workAccidents: new CtorMappingInfoArray(TreatmentWorkAccident, "_workAccidents"),
      treatmentCareAgreements: new CtorMappingInfoArray(TreatmentCareAgreement, "_treatmentCareAgreements"),
      ngaps: new CtorMappingInfoArray(Ngap, "_ngaps"),
      invoicesGettingResult: new CtorMappingInfoObject(InvoicesGettingResult),
      InvoicingPrescriptionActsData: new CtorMappingInfoArray(InvoicingPrescriptionActsData),
    };
  }

  override finalizeCtorMappings(): void {
    // First, so that the base makes the linked records observable together with the invoices.
    linkRecords(this);
    super.finalizeCtorMappings();
    const billingContext = this._billingContext;
    if (!billingContext) return;
    this.initAllowances(billingContext);
    this.initInvoicesAmoAndAmoSupport(billingContext);
    this.initAllowanceIkAbatements(this.getInvoices(), billingContext);
  }

  /** A reply without invoices brings none. */
  getBillingContext(): BillingContext | null {
    return this._billingContext;
  }

  requireBillingContext(): BillingContext {
    if (this._billingContext) return this._billingContext;
    throw new InvalidOperationException("BillingContext est null sur InvoiceContext.");
  }

  setBillingContext(billingContext: BillingContext): void {
    this._billingContext = billingContext;
  }

  setInvoiceStepMode(mode: InvoiceStepMode): void {
    if (!this._billingContext) {
      throw new InvalidOperationException(
        "InvoiceStepMode ne peut pas être défini sur BillingContext car BillingContext est null sur InvoiceContext.",
      );
    }
    this._billingContext.invoiceStepMode = mode;
  }

  /** The server also sends established invoices, whose acts the NGAP rules must know. */
  isAnyInvoicesCreated(): boolean {
    return this.getInvoices().some((invoice) => !invoice.isAlreadyInvoiced());
  }

  /** Those with an act that the NGAP rules have left. Only they are numbered, shown and formatted. */
  getInvoicableItemsInvoices(): Invoice[] {
    return this.getInvoices().filter((invoice) => invoice.isAnyInvoicableItems());
  }

  isDreCancellationProcessing(): boolean {
    return this._invoicingProcessType === InvoicingProcessType.DreCancellation;
  }

  isDreCorrectionProcessing(): boolean {
    return this._invoicingProcessType === InvoicingProcessType.DreCorrection;
  }
}
