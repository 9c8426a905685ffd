import type { TreatmentCareAgreementResponse } from "../../../codes/acts/TreatmentCareAgreementResponse.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { TreatmentCareAgreementAsking } from "../../../invoicing/contexts/wizardRun/TreatmentCareAgreementAsking.js";
import type { TreatmentCareAgreementModel as Model } from "../../../wizard/steps/treatment/TreatmentCareAgreementModel.js";
import { convertDateFromNative } from "./convertDateFromNative.js";
import { type Answered, type ShowOptions, ShowPWCommand } from "./ShowPWCommand.js";

interface View {
  readonly description: string;
  readonly response: TreatmentCareAgreementResponse | null;
  readonly sentDate: Date | null | undefined;
}

/** The view of one prior agreement. */
export class ShowPWEditTreatmentAgreement extends ShowPWCommand<Model, View> {
  constructor(private readonly id: string | null | undefined) {
    super();
  }

  getUiType(): string {
    return "PW_EditTreatmentAgreement";
  }

  buildViewModel(model: Model): View {
    const request = this.findRequest(model);
    const { ResponseCode, SendDate } = request.treatmentCareAgreement;
    // What the host asks of the step while this view is on show is about this agreement.
    model.current = request;
    return { description: request.getPopupMessage(), response: ResponseCode, sentDate: SendDate };
  }

  updateModel(model: Model, { response, sentDate }: Answered<View>): void {
    const agreement = this.findRequest(model).treatmentCareAgreement;
    setPropertyValue(agreement, "SendDate", convertDateFromNative(sentDate));
    setPropertyValue(agreement, "ResponseCode", response);
    // Silently: a listener would take the date and the answer away again.
    agreement.agreementSent = agreement.isSent();
  }

  /** Not the others, which the user couldn't enter while this one is refused for them. The save checks them all. */
  protected override validateUi({ model }: ShowOptions<Model>, callback: (isValid: boolean) => void): void {
    this.findRequest(model).validateInputs((result) =>
      result.success ? callback(true) : result.showInvalidMsgBox(callback),
    );
  }

  private findRequest({ items }: Model): TreatmentCareAgreementAsking {
    const request = items.find(({ treatmentCareAgreement }) => treatmentCareAgreement.Id === this.id);
    if (request) return request;
    throw new InvalidOperationException(
      `Impossible de retrouver le TreatmentCareAgreementAsking pour l'identifiant « ${this.id} »`,
    );
  }
}
