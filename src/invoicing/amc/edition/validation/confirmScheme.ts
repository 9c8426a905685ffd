/*
 * Asks the user to confirm or change the chosen scheme before the validation goes on.
 * confirmScheme compares the entry with what the beneficiary's AMO service grants and shows one
 * question at most. The callback receives true at once when there is nothing to ask; otherwise it
 * waits for the box and receives true only for Ok. Accepting the offer of basic AME also changes
 * the support and the model before the callback runs.
 */
import { BeneficiaryAmoServiceCodeHelper } from "../../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType, CmuOrAmeTypeHelper } from "../../../../codes/amc/CmuOrAmeType.js";
import { ButtonInfo } from "../../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../../foundation/messages/MessageBox.js";
import { MessageBoxDefaultButton } from "../../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../../foundation/messages/MessageBoxIcon.js";
import { setPropertyValue } from "../../../../foundation/model/Observable.js";
import { AmeType } from "../../kinds/AmeType.js";
import type { EditAmcSupportModelBase as Model } from "../EditAmcSupportModelBase.js";
import { attestationTitles } from "./attestationTitles.js";

type Answered = (goesOn: boolean) => void;

const { Ok, Cancel } = DialogResult;

/** Questions a scheme that the beneficiary's AMO service contradicts, or that the funds no longer accept. */
export function confirmScheme(model: Model, callback: Answered): void {
  // A missing scheme is read as Unknown, which raises neither question.
  const entered = model.amcSupport.CmuOrAmeType ?? CmuOrAmeType.Unknown;
  const service = model.amcSupport.getBeneficiaryAmoServiceInfos();
  const granted = BeneficiaryAmoServiceCodeHelper.toCmuOrAmeType(service.serviceCode);
  // Warns only when both sides say something definite and differ. None counts as definite on the
  // entered side: None against a granted CmuC is questioned, while Unknown against CmuC is not.
  if (!CmuOrAmeTypeHelper.isNoneOrUnknown(granted) && entered !== CmuOrAmeType.Unknown && entered !== granted) {
    warnOfOtherScheme(service.getMessageInfos(), labelOf(entered), labelOf(granted), callback);
  } else if (entered === CmuOrAmeType.AmeC) offerBasicAme(model, callback);
  else callback(true);
}

/**
 * None gets a label of its own because the text has to name what the user chose, here an ordinary
 * mutual insurer.
 */
const labelOf = (scheme: CmuOrAmeType) =>
  scheme === CmuOrAmeType.None ? "Mutuelle" : CmuOrAmeTypeHelper.toLabel(scheme);

function warnOfOtherScheme(serviceText: string, entered: string, granted: string, callback: Answered): void {
  // Button2, the one that goes back to correct, is the default, so keeping a contradicted scheme
  // takes a deliberate choice. An answer other than Ok counts as a refusal.
  showAndCallback(
    `${serviceText}\n\nMais, vous avez indiqué « <strong>${entered}</strong> » comme type d'attestation au lieu de « <strong>${granted}</strong> ».` +
      `\n\n<strong>Veuillez vérifier</strong> sur l'attestation ou auprès du patient, que la complémentaire n'est pas plutôt de type « <strong>${granted}</strong> ».` +
      "\n\nQue désirez-vous faire ?",
    "Avertissement !",
    [
      { buttonText: `Continuer avec « ${entered} »`, dialogResult: Ok },
      { buttonText: "Corriger", dialogResult: Cancel },
    ],
    MessageBoxIcon.Warning,
    (answer) => callback(answer === Ok),
    MessageBoxDefaultButton.Button2,
  );
}

function offerBasicAme(model: Model, callback: Answered): void {
  showAndCallback(
    "Désormais la caisse d’assurance maladie <strong>n’autorise plus</strong> la saisie d'AME complémentaire.<br />Pour enregistrer vous devez <strong>basculer le type « AME complémentaire »  en « AME »</strong>.",
    attestationTitles.ameComplementaryIsInvalidDuringAmcSupportValidation,
    [
      { buttonText: "Enregistrer en AME", dialogResult: Ok, htmlImage: ButtonInfo.getOkIconHtml() },
      { buttonText: "Annuler", dialogResult: Cancel, htmlImage: ButtonInfo.getCancelIconHtml() },
    ],
    MessageBoxIcon.Warning,
    (answer) => {
      // On any other answer the scheme stays AmeC, and the false given to the callback stops the
      // caller.
      if (answer === Ok) {
        // The support's scheme and the model's `uiAmeType` are changed together, so that the form
        // shows what will be saved. Both are set before the callback, which therefore already
        // finds AmeB.
        setPropertyValue(model.amcSupport, "CmuOrAmeType", CmuOrAmeType.AmeB);
        model.set("uiAmeType", AmeType.BaseOrTotal);
      }
      callback(answer === Ok);
    },
    MessageBoxDefaultButton.Button2,
  );
}
