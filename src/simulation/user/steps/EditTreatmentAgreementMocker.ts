/*
 * Enters the date and the response of a prior agreement in the treatment that the step has as
 * current. The update takes these values one by one and reports success even if there was nothing
 * to fill in.
 */
import type { TreatmentCareAgreementResponse } from "../../../codes/acts/TreatmentCareAgreementResponse.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import type { TreatmentCareAgreementModel } from "../../../wizard/steps/treatment/TreatmentCareAgreementModel.js";
import { enter } from "../enter.js";
import { StepMockerBaseG, type UpdateCallback } from "../StepMockerBaseG.js";

interface Options {
  /** When the request was sent. */
  agreementDate?: Date | null;
  agreementResponse?: TreatmentCareAgreementResponse | null;
}

/** Fills in the prior agreement that is on show. What isn't given stays. */
export class EditTreatmentAgreementMocker extends StepMockerBaseG<TreatmentCareAgreementModel, Options> {
  getStep(): InvoiceStep {
    return InvoiceStep.EditTreatmentAgreement;
  }

  updateModel({ current }: TreatmentCareAgreementModel, report: UpdateCallback): void {
    const { agreementDate, agreementResponse } = this.options;
    // Without a current treatment, or without an agreement on it, both entries are skipped.
    const agreement = current?.treatmentCareAgreement;
    if (agreement && agreementDate) enter(agreement, { SendDate: agreementDate });
    // Compared with null rather than tested for truth, so a response whose code is 0 would still
    // be entered.
    if (agreement && agreementResponse != null) enter(agreement, { ResponseCode: agreementResponse });
    report(null);
  }
}
