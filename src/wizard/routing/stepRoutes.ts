/*
 * Decides which step of the wizard opens once the current one is validated. showNextJumper adds
 * the left step's share of the progress, then looks up its route in a table and runs it. Routes
 * push a newly built step onto the wizard, or hand over to saving, securing or invoicing. What
 * depends on the prescription, such as its care type, is read from the context when the route
 * runs, not when the table is built. destroyJumper takes the progress back, and createPopupContext
 * prepares the popup for a step.
 */
import { AmcSupportAction } from "../../codes/amc/AmcSupportAction.js";
import { AmoSupportedCareType } from "../../codes/amo/AmoSupportedCareType.js";
import { InvoiceStep, InvoiceStepHelper } from "../../codes/prescriptions/InvoiceStep.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import type { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { pageHandlers } from "../../platform/page.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import type { InvoiceStepJumperUiManager } from "../stack/InvoiceStepJumperUiManager.js";
import { InvoiceStepSelectAmcDatas } from "../steps/amc/InvoiceStepSelectAmcDatas.js";
import { InvoiceStepEditWorkAccidentInfos } from "../steps/amo/InvoiceStepEditWorkAccidentInfos.js";
import { InvoiceStepSelectAmoDatasToEdit } from "../steps/amo/InvoiceStepSelectAmoDatasToEdit.js";
import { InvoiceStepEditAmoSupportedCareType } from "../steps/careType/InvoiceStepEditAmoSupportedCareType.js";
import { InvoiceStepEditFreeCareInfos } from "../steps/freeCare/InvoiceStepEditFreeCareInfos.js";
import { InvoiceStepEditTrtPrescriptionHeader } from "../steps/header/InvoiceStepEditTrtPrescriptionHeader.js";
import type { InvoiceStepJumper } from "../steps/jumpers/InvoiceStepJumper.js";
import { JumperPopupSavePageContext } from "../steps/jumpers/JumperPopupSavePageContext.js";
import { InvoiceStepSelectSecureTypeJumper } from "../steps/secureType/InvoiceStepSelectSecureTypeJumper.js";
import { InvoiceStepEditThirdPayingMode } from "../steps/thirdPaying/InvoiceStepEditThirdPayingMode.js";
import { InvoiceStepEditTreatmentList } from "../steps/treatment/InvoiceStepEditTreatmentList.js";
import { InvoiceStepEditTrtTreatmentAgreement } from "../steps/treatment/InvoiceStepEditTrtTreatmentAgreement.js";
import { clonePatientAmoSupportAndApplyToPrescription } from "./amoSupportCloning.js";
import { routeSaveOrSecure } from "./endOfEntry.js";
import { InvoicingPipeline } from "./InvoicingPipeline.js";
import { secureAndSaveInvoices } from "./secureAndSaveInvoices.js";

type Wizard = InvoiceStepJumperUiManager;
type Route = (context: InvoiceStepContext, wizard: Wizard) => void;

/**
 * Turns a builder into a route. The builder runs each time the route is taken, so a step that is
 * reached twice gets a new jumper and keeps nothing from the one before.
 */
const push =
  (build: (context: InvoiceStepContext) => InvoiceStepJumper): Route =>
  (context, wizard) =>
    wizard.pushJumper(build(context));

/**
 * These two have to stand above the table, which reads them while the module loads. The function
 * declarations further down are hoisted and can be named there before they appear.
 */
const toThirdPaying = push(() => new InvoiceStepEditThirdPayingMode());
const toTreatmentList = push(() => new InvoiceStepEditTreatmentList());

/** What follows each step once it is validated. */
const routes: Partial<Record<InvoiceStep, Route>> = {
  [InvoiceStep.SelectPatient]: push(() => new InvoiceStepSelectSecureTypeJumper()),
  [InvoiceStep.SelectSecureType]: push(() => new InvoiceStepEditTrtPrescriptionHeader()),
  [InvoiceStep.EditPrescriptionHeader]: push(() => new InvoiceStepSelectAmoDatasToEdit()),
  [InvoiceStep.SelectAmoDatasToEdit]: push(() => new InvoiceStepSelectAmcDatas()),
  [InvoiceStep.SelectAmcSupportAction]: leaveAmcChoice,
  [InvoiceStep.EditTreatmentAmcSupport]: toCareType,
  [InvoiceStep.EditAmoSupportedCareType]: push(afterCareType),
  [InvoiceStep.EditWorkAccidentInfos]: toThirdPaying,
  [InvoiceStep.EditFreeCareInfos]: toThirdPaying,
  [InvoiceStep.EditThirdPayingMode]: toTreatmentList,
  [InvoiceStep.EditTreatment]: toTreatmentList,
  [InvoiceStep.EditTreatmentList]: leaveTreatments,
  [InvoiceStep.EditTreatmentAgreement]: routeSaveOrSecure,
  [InvoiceStep.InvoicingEntry]: createInvoices,
  [InvoiceStep.ShowInvoices]: leaveInvoices,
  [InvoiceStep.ShowInvoicesHADSSIAD]: leaveInvoices,
  [InvoiceStep.ShowInvoicesHn]: leaveInvoices,
};

export function showNextJumper(context: InvoiceStepContext, wizard: Wizard, current: InvoiceStepJumper): void {
  // Checked before the progress is touched: a move that the wizard doesn't accept must not count
  // as a step done.
  if (!wizard.acceptsMoves()) return;
  const step = current.getStep();
  context.progressionPercent += progressOf(step);
  const route = routes[step];
  if (route) route(context, wizard);
  else pageHandlers.alert("Navigate à implémenter");
}

/** Takes back a popped step's share of the progress. What was entered in it stays. */
export function destroyJumper(jumper: InvoiceStepJumper, context: InvoiceStepContext): void {
  context.progressionPercent -= progressOf(jumper.getStep());
}

export function createPopupContext(jumper: InvoiceStepJumper): JumperPopupSavePageContext {
  const context = new JumperPopupSavePageContext();
  // The step's own button asks before it cancels.
  context.isDefaultCancelVisible = false;
  context.lateBinding = jumper.lateBinding;
  context.url = InvoiceStepHelper.getViewUrl(jumper.getStep());
  return context;
}

/**
 * Shared by the way forward and the way back, so that a step gives back exactly what it added. A
 * step that isn't a stage weighs nothing in either direction.
 */
const progressOf = (step: InvoiceStep): number =>
  InvoiceStepHelper.isStageStep(step) ? InvoiceStepHelper.getStageProgressionValue() : 0;

function leaveAmcChoice(context: InvoiceStepContext, wizard: Wizard): void {
  const keepsSupport = context.amcSupportAction === AmcSupportAction.EditPrescriptionAmcSupport;
  // Has to happen before the care type step opens. Any action other than editing the
  // prescription's support, a missing one included, drops the selected support.
  if (!keepsSupport) context.currentTreatment.clearSelectedAmcSupport();
  toCareType(context, wizard);
}

function toCareType(context: InvoiceStepContext, wizard: Wizard): void {
  // The care type step is pushed from the callback, so it never opens on a context that isn't
  // loaded. A failed load pushes nothing and is reported to the wizard instead.
  context.loadTreatmentEditingContext((isLoaded) => {
    if (isLoaded) wizard.pushJumper(new InvoiceStepEditAmoSupportedCareType());
    else wizard.onRouteFailed();
  });
}

/**
 * Runs when the care type step is left and so sees the choice just made. A null care type falls
 * through to third paying, like every type other than work accident and free care.
 */
function afterCareType({ currentTreatment: prescription }: InvoiceStepContext): InvoiceStepJumper {
  const careType = prescription.amoSupportedCareType;
  if (careType === AmoSupportedCareType.WorkAccident) return new InvoiceStepEditWorkAccidentInfos();
  if (careType !== AmoSupportedCareType.FreeCare) return new InvoiceStepEditThirdPayingMode();
  // Comes before the free care step is built, so that the step finds the prescription's own
  // support already in place.
  prepareFreeCare(prescription, InvoiceStep.EditAmoSupportedCareType);
  return new InvoiceStepEditFreeCareInfos(false);
}

/** Free care is granted for one prescription: entered on the patient's own support, the next ones would inherit it. */
function prepareFreeCare(prescription: Prescription, step: InvoiceStep): void {
  const { AmoSupport: support, Patient: patient } = prescription;
  // A support that already has free care, marked by another step or by none, is left as it is. One
  // marked by this same step goes on, which lets the user come back to the care type and leave it
  // again.
  if (support?.SmgSupport && support.smgSupportEditionInvoiceStep !== step) return;
  // The Id tells whether the support is still the patient's. With "S" on both sides it is copied;
  // a copy whose Id is null differs from "S" and is kept, with what was entered in it.
  const isOfFile = !support || (patient?.AmoSupport && support.Id === patient.AmoSupport.Id);
  if (isOfFile) clonePatientAmoSupportAndApplyToPrescription(prescription);
  // Read again from the prescription because the cloning replaces its support. Marking the
  // variable from above would write the step onto the patient's record.
  if (prescription.AmoSupport) prescription.AmoSupport.smgSupportEditionInvoiceStep = step;
}

function leaveTreatments(context: InvoiceStepContext, wizard: Wizard): void {
  // The agreement step is a detour: its own route also ends in routeSaveOrSecure, so both ways
  // come out at the same place.
  if (!context.currentTreatment.isTreatmentAgreementRequired()) routeSaveOrSecure(context, wizard);
  else wizard.pushJumper(new InvoiceStepEditTrtTreatmentAgreement());
}

function createInvoices(context: InvoiceStepContext, wizard: Wizard): void {
  const subject = context.invoicingPrescriptionSummaryInfo;
  // Nothing is started without a choice of prescriptions: the pipeline takes this summary as its
  // subject.
  if (!subject) throw new InvalidOperationException("Les prescriptions à facturer n'ont pas été choisies.");
  new InvoicingPipeline(context, wizard, { subject }).start();
}

function leaveInvoices(_context: InvoiceStepContext, wizard: Wizard): void {
  // The invoices are held by the wizard, not by the step context, which is why the first parameter
  // goes unused. The three steps that show invoices all leave through here.
  const invoiceContext = wizard.getInvoiceContext();
  if (!invoiceContext) throw new InvalidOperationException("Les factures n'ont pas été créées.");
  secureAndSaveInvoices(wizard, invoiceContext);
}
