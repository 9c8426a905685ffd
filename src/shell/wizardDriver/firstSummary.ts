import { AmcSupportAction } from "../../codes/amc/AmcSupportAction.js";
import { ePrescriptionEditingMode } from "../../codes/prescriptions/ePrescriptionEditingMode.js";
import { guarded, type Resume } from "../../foundation/exceptions/guarded.js";
import type { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { globals } from "../../shared.js";
import { initThirdPayingModeToDefault } from "../../wizard/routing/thirdPayingDefaults.js";
import { SelectPrescriptionAmcSupportActionModel } from "../../wizard/steps/amc/SelectPrescriptionAmcSupportActionModel.js";
import { MobileOnInitAmoSupportBuilder } from "./MobileOnInitAmoSupportBuilder.js";

/** Gives the prescription the coverage that its steps would propose, since the user may never open them. */
export function prepareFirstSummary(context: InvoiceStepContext, callback: () => void): void {
  guarded(callback, [], (done, resume) =>
    proposeAmoSupport(context, resume, () => proposeAmcSupport(context, resume, done)),
  );
}

function proposeAmoSupport(context: InvoiceStepContext, resume: Resume, then: () => void): void {
  const prescription = context.currentTreatment;
  if (prescription.AmoSupport) {
    then();
    return;
  }
  new MobileOnInitAmoSupportBuilder(prescription).buildAmoSupport(
    resume((success, support) => {
      if (success && support) {
        prescription.AmoSupport = support;
        // By this identifier the AMO step sees that the support is the patient's, and edits a copy.
        prescription.AmoSupportId = support.Id;
      }
      initThirdPayingModeToDefault(prescription);
      then();
    }),
  );
}

/** A complementary that fails its validation, or raises a question, is left out without a word. */
function proposeAmcSupport(context: InvoiceStepContext, resume: Resume, then: () => void): void {
  const prescription = context.currentTreatment;
  const isWanted = !prescription.AmcSupport && prescription.editingMode === ePrescriptionEditingMode.CreatePrescription;
  const model = isWanted ? new SelectPrescriptionAmcSupportActionModel(context, prescription) : null;
  if (!model || model.amcSupportAction === AmcSupportAction.None) {
    then();
    return;
  }
  model.validateInputs(
    resume(() => {
      if (globals.KelmConfig.prescriptionParams?.AmcPayingThird) prescription.AmcPayingThird = true;
      then();
    }),
  );
}
