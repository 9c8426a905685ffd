/*
 * Prepares the AMO support that the step edits, then enters the ALD period if the options ask for
 * it. When the rights rest on the patient's file, the support of that file takes the place of the
 * model's own. This must come first, because the ALD values are written to whichever support the
 * model holds afterwards.
 */
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { SelectAmoDatasToEditJPCModel } from "../../../wizard/steps/amo/SelectAmoDatasToEditJPCModel.js";
import { enter, enterSilently } from "../enter.js";
import { StepMockerBaseG, type UpdateCallback } from "../StepMockerBaseG.js";

interface Options {
  aldBeneficiary?: boolean | null;
  aldBeneficiaryBegin?: Date | null;
  aldBeneficiaryEnd?: Date | null;
}

export class SelectAmoDataToEditMocker extends StepMockerBaseG<SelectAmoDatasToEditJPCModel, Options | null> {
  getStep(): InvoiceStep {
    return InvoiceStep.SelectAmoDatasToEdit;
  }

  updateModel({ prescription, coverageModel }: SelectAmoDatasToEditJPCModel, report: UpdateCallback): void {
    if (restsOnPatientFile(prescription)) {
      const support = prescription.Patient?.AmoSupport;
      // A patient without a support leaves null here, and the ALD entry below is then skipped even
      // if it was asked for.
      enterSilently(coverageModel, { amoSupport: support ? toObservable(support) : null });
    }
    // Null options, or an aldBeneficiary that is false or null, leave the ALD fields alone: this
    // step can set the flag but not clear it.
    if (this.options?.aldBeneficiary && coverageModel.amoSupport) {
      enter(coverageModel.amoSupport, {
        AldBeneficiary: true,
        AldBeneficiaryBegin: this.options.aldBeneficiaryBegin,
        AldBeneficiaryEnd: this.options.aldBeneficiaryEnd,
      });
    }
    report(null);
  }
}

/** Neither a card nor the rights service proves the rights. */
const restsOnPatientFile = ({ SecureType, Patient, AmoSupport }: Prescription): boolean =>
  SecureTypeHelper.isFseWithoutVitale(SecureType) &&
  !Patient?.isADRiQueryResult() &&
  AmoSupport?.AmoRightsDocumentType !== AmoRightsDocumentType.VitaleADRi;
