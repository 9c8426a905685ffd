/*
 * Answers through a callback whether a rights request is needed before going on. A builder fixes
 * how the decision is made, and `checkIsNeeded` runs it unless the service is off. In that case
 * the decision is bypassed: either the user is asked, if the request is mandatory, or the callback
 * reports success. The callback may thus come after a dialog, so callers can't count on an answer
 * by the time the call returns.
 */
import { eADRiCallType } from "../../codes/cards/eADRiCallType.js";
import { eADRiFeatureLevel } from "../../codes/cards/eADRiFeatureLevel.js";
import type { SecureType } from "../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../codes/secureTypes/SecureTypeHelper.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { iconHtml } from "../../foundation/messages/iconHtml.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxDefaultButton } from "../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { firstCharUp } from "../../foundation/texts/casing.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import type { VitaleGeneric } from "../../records/vitale/insured/VitaleGeneric.js";
import { globals } from "../../shared.js";
import * as AdrHelper from "./AdrHelper.js";
import { vitaleCallType } from "./vitaleCallType.js";

/** Success means that the rights are current. Otherwise a request is wanted, unless the reason is `None` or `Canceled`. */
export type AdrCallNeededCallback = (success: boolean, reason: eADRiCallType) => void;

/**
 * Going on gives the reason of a missing card, since the dialog appears where the card wasn't
 * read.
 */
const reasonOfAnswer = chooseBy<DialogResult, eADRiCallType>("KelmEnums.DialogResult", {
  [DialogResult.Ok]: eADRiCallType.TargetedVitaleMissing,
  [DialogResult.Cancel]: eADRiCallType.Canceled,
});

/** Decides whether a patient's rights must be asked of the insurer's rights service (ADRi). */
export class AdrCallNeededChecker {
  /**
   * Calling this function directly skips the test of whether the service is off; `checkIsNeeded`
   * is the way in.
   */
  private constructor(readonly checkIsNeededCore: (refDate: Date, callback: AdrCallNeededCallback) => void) {}

  /**
   * A null card is accepted and is itself a ground for a request. Success is derived from the
   * reason, so the two can't disagree.
   */
  static buildVitaleCard(vitale: VitaleGeneric | null | undefined): AdrCallNeededChecker {
    return new AdrCallNeededChecker((refDate, callback) => {
      // The level is read when the check runs, not when the checker is built, so a later change of
      // the settings counts.
      const reason = vitaleCallType(vitale, AdrHelper.getADRiFeatureLevel(), refDate);
      callback(reason === eADRiCallType.None, reason);
    });
  }

  static buildWithoutVitaleCard(): AdrCallNeededChecker {
    return new AdrCallNeededChecker((_refDate, callback) => callback(false, eADRiCallType.TargetedVitaleMissing));
  }

  /**
   * Reports false so that the rights don't pass as current, with `None` so that no request
   * follows.
   */
  static buildNoCall(): AdrCallNeededChecker {
    return new AdrCallNeededChecker((_refDate, callback) => callback(false, eADRiCallType.None));
  }

  checkIsNeeded(
    refDate: Date,
    secureType: SecureType | null | undefined,
    patient: Patient | null | undefined,
    callback: AdrCallNeededCallback,
  ): void {
    // The level comes first because `vitaleCallType` may throw on `Deactivated`. For instance,
    // with the service off and a card already read, the request isn't mandatory and the callback
    // gets true and `None`, whatever the builder.
    if (AdrHelper.getADRiFeatureLevel() !== eADRiFeatureLevel.Deactivated) this.checkIsNeededCore(refDate, callback);
    else if (AdrHelper.isAdriCallMandatory(secureType, patient)) askToCallAnyway(secureType, callback);
    else callback(true, eADRiCallType.None);
  }
}

/**
 * Either answer reports false, as the rights stay unconfirmed. The second button, "Annuler", is
 * the default, so going on with a disabled service takes a deliberate choice.
 */
function askToCallAnyway(secureType: SecureType | null | undefined, callback: AdrCallNeededCallback): void {
  const { adriServiceName, adriServiceNameWithArticle } = globals.KelmConfig;
  showAndCallback(
    `${firstCharUp(adriServiceNameWithArticle)} est <strong>actuellement désactivé</strong>.` +
      `<br/><br/>Or, un appel à ce service est <strong>obligatoire</strong> car le mode de sécurisation choisi est <strong>${SecureTypeHelper.toLongText(secureType)}</strong> et que <strong>la carte Vitale n'a pas été lue</strong>.`,
    `${firstCharUp(adriServiceName)} désactivé`,
    [
      {
        buttonText: `Poursuivre en appelant ${adriServiceNameWithArticle}`,
        dialogResult: DialogResult.Ok,
        htmlImage: iconHtml("check"),
      },
      { buttonText: "Annuler", dialogResult: DialogResult.Cancel, htmlImage: iconHtml("close") },
    ],
    MessageBoxIcon.Information,
    (answer) => callback(false, reasonOfAnswer(answer)),
    MessageBoxDefaultButton.Button2,
  );
}
