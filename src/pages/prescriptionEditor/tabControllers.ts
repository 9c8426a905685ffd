/*
 * Chooses and creates the controller for a step's tab. The patient and secure type steps have
 * fixed classes; the other steps listed here take a class that the web page offers under a given
 * name, or else the plain ISPrescriptionPageController.
 */
import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { globals } from "../../shared.js";
import type { InvoiceStepJumper } from "../../wizard/steps/jumpers/InvoiceStepJumper.js";
import { SelectPatientPageController } from "../../wizard/steps/patient/SelectPatientPageController.js";
import { ISSelectSecureTypePageController } from "../../wizard/steps/secureType/ISSelectSecureTypePageController.js";
import { ISPrescriptionPageController } from "../../wizard/steps/tabs/ISPrescriptionPageController.js";

type Parts = [jumper: InvoiceStepJumper, onTreatmentChanged: () => void];

/** The controllers that a web page brings for its tabs, by name. */
export type PageTabControllers = Partial<Record<string, new (...parts: Parts) => ISPrescriptionPageController>>;

/** Where the page brings none, the tab is only bound to its model and validated by its step. */
const ofPage =
  (name: string) =>
  (...[jumper, onTreatmentChanged]: Parts): ISPrescriptionPageController => {
    // Looked up when a tab's controller is built, not when this module loads, so the page may
    // define its classes later, as long as it does so before the tab is first bound.
    const Controller = globals.kelm?.jumpers?.[name];
    // Only a class from the page receives onTreatmentChanged. With the plain controller, nothing
    // here reports a changed treatment to the editor.
    return Controller ? new Controller(jumper, onTreatmentChanged) : new ISPrescriptionPageController(jumper);
  };

/**
 * The names are keys into the page's own object and must match it exactly. A misspelt one raises
 * no error: the tab silently gets the plain controller.
 */
export const buildTabController = chooseBy<InvoiceStep, ISPrescriptionPageController, Parts>("KelmEnums.InvoiceStep", {
  [InvoiceStep.SelectPatient]: (jumper) => new SelectPatientPageController(jumper),
  [InvoiceStep.SelectSecureType]: (jumper) => new ISSelectSecureTypePageController(jumper),
  [InvoiceStep.EditPrescriptionHeader]: ofPage("ISEditTrtPrescriptionHeaderPageController"),
  [InvoiceStep.SelectAmoDatasToEdit]: ofPage("SelectAmoDatasToEditPageController"),
  [InvoiceStep.SelectAmcSupportAction]: ofPage("SelectPrescriptionAmcSupportActionPageController"),
  [InvoiceStep.EditAmoSupportedCareType]: ofPage("EditAmoSupportedCareTypePageController"),
  [InvoiceStep.EditWorkAccidentInfos]: ofPage("EditWorkAccidentInfosPageController"),
  [InvoiceStep.EditFreeCareInfos]: ofPage("EditFreeCareInfosPageController"),
  [InvoiceStep.EditThirdPayingMode]: ofPage("EditThirdPayingModePageController"),
  [InvoiceStep.EditTreatmentList]: ofPage("ISEditTreatmentListPageController"),
  [InvoiceStep.EditTreatmentAgreement]: ofPage("ISTrtEditTreatmentAgreement"),
});
