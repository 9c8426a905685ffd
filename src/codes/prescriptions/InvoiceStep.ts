import { getName } from "../../foundation/enums/Enum.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { ArgumentTypeException } from "../../foundation/exceptions/ArgumentTypeException.js";

/** The steps of the wizard. A higher number lies further on, and a step's name is the name of its view. */
export enum InvoiceStep {
  Start = 0,
  SelectPatient = 10,
  SelectSecureType = 20,
  /** Prescription date and prescriber. */
  EditPrescriptionHeader = 40,
  SelectAmoDatasToEdit = 42,
  SelectAmoCoverage = 43,
  /** Free medical care (SMG). */
  EditSmgSupporting = 47,
  EditBeneficiaryTpAcs = 48,
  SelectAmcSupportAction = 51,
  EditTreatmentAmcSupport = 52,
  EditAmoSupportedCareType = 85,
  /** Stands in for the next two while neither applies. */
  PecAdditionalInfo = 86,
  EditWorkAccidentInfos = 90,
  EditFreeCareInfos = 110,
  EditThirdPayingMode = 170,
  EditTreatment = 240,
  EditTreatmentList = 250,
  /** Prior agreement. */
  EditTreatmentAgreement = 300,
  InvoicingEntry = 350,
  ShowInvoices = 400,
  ShowInvoicesHADSSIAD = 410,
  /** Outside the nomenclature. */
  ShowInvoicesHn = 411,
  /** Summary of a physiotherapy assessment. */
  EditBDKSynth = 420,
  SaveInvoices = 450,
  PrescriptionStopEntry = 510,
  Finish = 999,
}

/** The steps that move the wizard's progress bar. */
const stageSteps: readonly InvoiceStep[] = [
  InvoiceStep.SelectPatient,
  InvoiceStep.SelectSecureType,
  InvoiceStep.EditPrescriptionHeader,
  InvoiceStep.SelectAmoDatasToEdit,
  InvoiceStep.SelectAmcSupportAction,
  InvoiceStep.EditAmoSupportedCareType,
  InvoiceStep.EditThirdPayingMode,
  InvoiceStep.EditTreatment,
  InvoiceStep.ShowInvoices,
  InvoiceStep.ShowInvoicesHADSSIAD,
  InvoiceStep.ShowInvoicesHn,
];

const buildViewUrl = (viewName: string): string => `InvoiceSteps/GetView?_viewName=${viewName}`;

export const InvoiceStepHelper = {
  buildViewUrl,

  /** The address of the page that shows a step, or a view that belongs to no step. */
  getViewUrl(step: InvoiceStep | string): string {
    const viewName = typeof step === "string" ? step : getName(InvoiceStep, step);
    if (viewName === null) throw new ArgumentTypeException("String", "Number", "step");
    return buildViewUrl(viewName);
  },

  isStageStep: isOneOf(...stageSteps),
  /** What each stage adds to the progress, in percent. A run never meets all of them, so it ends below 100. */
  getStageProgressionValue: (): number => 100 / stageSteps.length,
};
