/*
 * Opens the form for an AMC support in a popup and reports the outcome to the caller's callback.
 * Control starts in `displayAMC`, which may first ask for the kind of attestation, and then passes
 * to `buidDisplayAmcPopupContext`, which builds the model and ties the popup's buttons to it. Both
 * share the undo function that `noteEntry` returns. It has to be taken before the chosen kind is
 * written and before the model is built, because "Annuler" brings back the state of that moment.
 */
import type { AmcSupportType } from "../../../codes/amc/AmcSupportType.js";
import { BeneficiaryAmoServiceCodeHelper } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType, CmuOrAmeTypeHelper } from "../../../codes/amc/CmuOrAmeType.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import { untilClosed } from "../../../foundation/messages/clickHandlers.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { takeSnapshot } from "../../../foundation/objects/takeSnapshot.js";
import { notifyChange } from "../../../platform/changes.js";
import { AmcSupportFormula } from "../../../records/amc/formulas/AmcSupportFormula.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { BeneficiaryAmoServiceInfos } from "../../../records/amo/BeneficiaryAmoServiceInfos.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { AnyVitaleBeneficiary } from "../../../records/vitale/beneficiary/VitaleBeneficiaryCardAndADRi.js";
import { PopupSavePageContext } from "../../../services/popups/PopupSavePageContext.js";
import { globals } from "../../../shared.js";
import { EditAmcSupportModelBase } from "../edition/EditAmcSupportModelBase.js";
import { controllerOf } from "./controllerOf.js";

/** Not called when the popup is cancelled. */
type Edited = (isEdited: boolean, support: AmcSupportBase | null) => void;

/** The page that the popup shows validates the model before "Ok". */
export function buidDisplayAmcPopupContext(
  type: AmcSupportType,
  support: AmcSupportBase,
  patient: Patient,
  secureType: SecureType,
  readOnly: boolean,
  onEdited: Edited,
  restore = noteEntry(support),
): PopupSavePageContext {
  const controller = controllerOf(type);
  const model = EditAmcSupportModelBase.build(support, patient, secureType);
  model.readOnly = readOnly;
  const popup = new PopupSavePageContext();
  popup.init(controller);
  popup.url = `${controller}/EditItem`;
  popup.model = model;
  // A popup that is only read gets neither handler, so `onEdited` isn't called and nothing is
  // restored when it closes.
  if (readOnly) return popup;
  // "Annuler" that is pressed while "Ok" closes the form must not take the entry back, once it was handed over.
  const leave = (goOn: () => void) =>
    untilClosed((close) => {
      // Set before the closing starts, so that whatever looks at the model during it already finds
      // it left. `goOn` is handed to `close` rather than called here, which ties the caller's work
      // to the closing.
      model.isLeft = true;
      close(true, goOn);
    }, popup.showing);
  // `model.amcSupport` is read when "Ok" is pressed, not when the popup is built, so the caller
  // gets the support that the model holds by then.
  popup.onOk = leave(() => onEdited(true, model.amcSupport));
  // The old values come back before the change is announced; in the other order the page below
  // would redraw the abandoned entry.
  popup.onCanceled = leave(() => {
    restore();
    // The page below shows the support too, and has followed the entry.
    notifyChange(model.amcSupport);
  });
  return popup;
}

/** The form may edit the support that a prescription holds. */
const noteEntry = (support: AmcSupportBase) => takeSnapshot(support, (value) => value instanceof AmcSupportFormula);

/** Before a new attestation is entered, proposes the kind that the patient's AMO service points to. */
export function displayAMC(
  type: AmcSupportType,
  support: AmcSupportBase,
  amoSupport: AmoSupport | null,
  patient: Patient,
  beneficiary: AnyVitaleBeneficiary | null,
  secureType: SecureType,
  readOnly: boolean,
  onEdited: Edited,
): void {
  // "Annuler" also takes back the kind that was chosen, so that it is asked again.
  const restore = noteEntry(support);
  // Run either at once or after the question. The model is only built in here, so it sees the kind
  // that was chosen.
  const open = () =>
    globals.ThePopupManager.openPopup(
      buidDisplayAmcPopupContext(type, support, patient, secureType, readOnly, onEdited, restore),
    );
  const service = isBlankAttestation(support) ? findService(support, amoSupport, beneficiary) : null;
  // Without a service both optional calls give undefined, and the form opens directly. The
  // question is only asked for a service with a mutual or with an outgoing CMU.
  if (!service?.isMutualInBeneficiaryAmoService() && !service?.isCmuOutgoing()) {
    open();
    return;
  }
  askForScheme(service, (scheme) => {
    // Only `null`, from "Annuler" in the question, ends here, and unlike a cancelled popup it does
    // call `onEdited`. "Another kind" arrives as `Unknown` and goes on to the form.
    if (scheme === null) return onEdited(false, null);
    // Before the model is built, which derives its choices once.
    setPropertyValue(support, "CmuOrAmeType", scheme);
    open();
  });
}

/**
 * A support that already carries a definite kind is never asked about again.
 */
const isBlankAttestation = (support: AmcSupportBase) =>
  support.isNew() && !support.isVitaleSourceAmcSupport() && CmuOrAmeTypeHelper.isNoneOrUnknown(support.CmuOrAmeType);

function findService(
  support: AmcSupportBase,
  amoSupport: AmoSupport | null,
  beneficiary: AnyVitaleBeneficiary | null,
): BeneficiaryAmoServiceInfos {
  // The AMO support comes first if it is itself such a service, then what the support knows from
  // the card, and last the beneficiary, which may be null. A service is thus returned in each
  // case.
  if (amoSupport?.isBeneficiaryAmoService()) return amoSupport.toBeneficiaryAmoServiceInfos();
  return support.getVitaleBeneficiaryAmoServiceInfos() ?? new BeneficiaryAmoServiceInfos(beneficiary);
}

function askForScheme(service: BeneficiaryAmoServiceInfos, callback: (scheme: CmuOrAmeType | null) => void): void {
  const scheme = BeneficiaryAmoServiceCodeHelper.toCmuOrAmeType(service.serviceCode);
  const { Yes, No, Cancel } = DialogResult;
  const buttons = [
    { buttonText: `Je saisis une attestation « ${CmuOrAmeTypeHelper.toLabel(scheme)} »`, dialogResult: Yes },
    { buttonText: "Je saisis un autre type d'attestation", dialogResult: No },
    { buttonText: "Annuler", dialogResult: Cancel },
  ];
  ButtonInfo.initDefaultHtmlImages(buttons);
  const title = "Quelle type d'attestation à saisir ?";
  showAndCallback(service.getMessageInfos(), title, buttons, MessageBoxIcon.Question, (answer) => {
    // An answer that is neither `Cancel` nor `Yes` counts as `Unknown`, which leaves the kind to
    // be chosen in the form.
    if (answer === Cancel) callback(null);
    else callback(answer === Yes ? scheme : CmuOrAmeType.Unknown);
  });
}
