import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { addChangeListener } from "../../../platform/changes.js";
import { Prescriber } from "../../../records/people/prescribers/Prescriber.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { type SavedPrescriber, savePrescriber } from "../../../services/edition/savePrescriber.js";
import { globals } from "../../../shared.js";
import { InvoiceStepContextJPCModel } from "./InvoiceStepContextJPCModel.js";
import type { PageControllerModelWithSavingInputsWithoutValidation } from "./PageControllerModelWithSavingInputsWithoutValidation.js";

/** A step's model that edits a prescription. Unless it says otherwise, going back validates it too. */
export class PrescriptionJPCModelBase
  extends InvoiceStepContextJPCModel
  implements PageControllerModelWithSavingInputsWithoutValidation
{
  /** The prescriber whom the user is creating from this screen. */
  prescriberCreationModel?: Prescriber;

  constructor(
    context: InvoiceStepContext,
    public prescription: Prescription,
  ) {
    super(context);
    this.relayChanges("prescription", prescription);
  }

  isHadSecureType(): boolean {
    return SecureTypeHelper.isHadSecureType(this.prescription.SecureType);
  }

  createNewPrescriber(): void {
    this.prescriberCreationModel = toObservable(new Prescriber());
  }

  savePrescriber(callback: (answer: SavedPrescriber) => void): void {
    savePrescriber(this.prescriberCreationModel ?? new Prescriber(), callback);
  }

  isSavingInputsWithoutValidationAllowed(): boolean {
    return false;
  }

  saveInputsWithoutValidation(_onSaved: (success: boolean) => void): void {
    throw new NotImplementedException();
  }

  /** What a page computes from a record of the model is only drawn again once the model announces the record's change. */
  protected relayChanges(name: string, record: object): void {
    if (globals.KelmConfig.isInHtml) addChangeListener(record, ({ field }) => this.notifyChange(`${name}.${field}`));
  }
}
