import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { InvoiceStepHelper } from "../../../codes/prescriptions/InvoiceStep.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import { untilClosed } from "../../../foundation/messages/clickHandlers.js";
import { addProperties } from "../../../foundation/model/Prototype.js";
import { endClick } from "../../../platform/endClick.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { PopupSavePageContext } from "../../../services/popups/PopupSavePageContext.js";
import { globals } from "../../../shared.js";
import type { ManyTreatmentCareJPCModel } from "../../../wizard/steps/cares/ManyTreatmentCareJPCModel.js";

export function appendCare<Care extends TreatmentCare>(rows: TreatmentCare[], care: Care): Care {
  care.LineNumber = rows.length + 1;
  rows.push(care);
  return care;
}

interface CarePopup {
  view: string;
  model: ManyTreatmentCareJPCModel;
  mode: PageControllerMode;
  rows: TreatmentCare[];
  /** The row that the model's act is a copy of. */
  original: TreatmentCare | null;
  onStored(): void;
}

/** Only "Valider" changes the rows. An edited row stays the same object, and so keeps its place. */
export function openCarePopup({ view, model, mode, rows, original, onStored }: CarePopup): void {
  // A second popup of the act could store its former values last.
  endClick();
  // A new act would be added twice.
  const store = untilClosed((close) => {
    if (mode === PageControllerMode.Unknown) appendCare(rows, model.treatmentCare);
    else if (mode === PageControllerMode.Editing && original) addProperties(model.treatmentCare, original);
    else throw new InvalidEnumException("KelmEnums.PageControllerMode", mode);
    close(true);
    onStored();
  });
  const popup = new PopupSavePageContext();
  popup.url = InvoiceStepHelper.getViewUrl(view);
  popup.model = model;
  popup.addElement(new ButtonInfo("Valider", store, { validate: true, imageHtml: ButtonInfo.getOkIconHtml() }));
  globals.ThePopupManager.openPopup(popup);
}
