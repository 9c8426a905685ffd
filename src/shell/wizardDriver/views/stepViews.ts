/*
 * Finds how each wizard step is shown to the host. The table maps a step to a function that first
 * takes the model and the identifier, then returns a Show that waits for the remaining options,
 * the callback among them. Steps with a view go through shownBy, which ties the model to its class
 * and hands over to a command or to the care type sequence. Steps without one call back at once
 * with a fixed action. findStepView is the entry point and throws for a step that has no line in
 * the table.
 */
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { SelectAmcSupportActionModel } from "../../../wizard/steps/amc/SelectAmcSupportActionModel.js";
import { EditWorkAccidentInfosJPCModel } from "../../../wizard/steps/amo/EditWorkAccidentInfosJPCModel.js";
import { SelectAmoDatasToEditJPCModel } from "../../../wizard/steps/amo/SelectAmoDatasToEditJPCModel.js";
import { EditAmoSupportedCareTypeJPCModel } from "../../../wizard/steps/careType/EditAmoSupportedCareTypeJPCModel.js";
import { EditFreeCareInfosModel } from "../../../wizard/steps/freeCare/EditFreeCareInfosModel.js";
import { EditTrtPrescriptionHeaderModel } from "../../../wizard/steps/header/EditTrtPrescriptionHeaderModel.js";
import { TreatmentCareAgreementModel } from "../../../wizard/steps/treatment/TreatmentCareAgreementModel.js";
import { modelAs } from "../stepOnShow.js";
import { showCareTypeViews } from "./careTypeViews.js";
import type { Action, ShowOptions } from "./ShowPWCommand.js";
import { ShowPWEditFreeCareInfosCommand } from "./ShowPWEditFreeCareInfosCommand.js";
import { ShowPWEditPrescriptionHeaderCommand } from "./ShowPWEditPrescriptionHeaderCommand.js";
import { ShowPWEditTreatment } from "./ShowPWEditTreatment.js";
import { ShowPWEditTreatmentAgreement } from "./ShowPWEditTreatmentAgreement.js";
import { ShowPWEditWorkAccidentInfos } from "./ShowPWEditWorkAccidentInfos.js";
import { ShowPWSelectAmcSupportActionCommand } from "./ShowPWSelectAmcSupportActionCommand.js";
import { ShowPWSelectAmoDataToEditCommand } from "./ShowPWSelectAmoDataToEditCommand.js";

type Id = string | null | undefined;
/**
 * The model is left out because it is already bound when the caller receives this function.
 */
type Show = (options: Omit<ShowOptions<object>, "model">) => void;
type StepView = (model: object, id: Id) => Show;

/**
 * Pairs a model class with the function that shows it, so that the compiler checks that the two
 * fit while the table itself handles plain objects.
 */
const shownBy =
  <Model extends object>(
    Class: abstract new (...args: never[]) => Model,
    show: (options: ShowOptions<Model>, id: Id) => void,
  ): StepView =>
  (anyModel, id) => {
    // Resolved when the view is looked up, before anything is shown.
    const model = modelAs(anyModel, Class);
    // The bound model comes last in the spread, so it wins over a `model` that the options might
    // carry at run time.
    return (options) => show({ ...options, model }, id);
  };

/**
 * Builds a new command for each display, so no state passes from one to the next. A command whose
 * constructor takes no argument ignores the identifier.
 */
const command =
  <Model>(Command: new (id: Id) => { show(options: ShowOptions<Model>): void }) =>
  (options: ShowOptions<Model>, id: Id) =>
    new Command(id).show(options);

/** A step without a view answers for the user at once. */
const answering =
  (action: Action): StepView =>
  () =>
  ({ callback }) =>
    callback({ action });

// biome-ignore format: one step a line
const views: Partial<Record<InvoiceStep, StepView>> = {
  // The host has chosen these two before it started the run.
  [InvoiceStep.SelectPatient]: answering("Back"),
  [InvoiceStep.SelectSecureType]: answering("Back"),
  [InvoiceStep.EditPrescriptionHeader]: shownBy(EditTrtPrescriptionHeaderModel, command(ShowPWEditPrescriptionHeaderCommand)),
  [InvoiceStep.SelectAmoDatasToEdit]: shownBy(SelectAmoDatasToEditJPCModel, command(ShowPWSelectAmoDataToEditCommand)),
  [InvoiceStep.SelectAmcSupportAction]: shownBy(SelectAmcSupportActionModel, command(ShowPWSelectAmcSupportActionCommand)),
  [InvoiceStep.EditAmoSupportedCareType]: shownBy(EditAmoSupportedCareTypeJPCModel, showCareTypeViews),
  [InvoiceStep.EditWorkAccidentInfos]: shownBy(EditWorkAccidentInfosJPCModel, command(ShowPWEditWorkAccidentInfos)),
  [InvoiceStep.EditFreeCareInfos]: shownBy(EditFreeCareInfosModel, command(ShowPWEditFreeCareInfosCommand)),
  // Third paying is entered in the AMO and AMC views.
  [InvoiceStep.EditThirdPayingMode]: answering("Validate"),
  [InvoiceStep.EditTreatmentList]: shownBy(InvoiceStepContext, command(ShowPWEditTreatment)),
  [InvoiceStep.EditTreatmentAgreement]: shownBy(TreatmentCareAgreementModel, command(ShowPWEditTreatmentAgreement)),
};

/** The identifier names the treatment or the agreement to show. */
export function findStepView(step: InvoiceStep, model: object, id: Id): Show {
  // The table is partial, so a step may have no entry. The exception then comes from the lookup
  // itself, before the caller has a Show to run.
  const view = views[step];
  if (view) return view(model, id);
  throw new ArgumentException(
    `Impossible de traiter l'affichage de l'étape ${step}. Implémentez la méthode « showRequiredStep »`,
  );
}
