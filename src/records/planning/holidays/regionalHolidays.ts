/*
 * Asks the server which regional holidays still need a decision, puts the question to the user and
 * records the answer. Both exported checks go through `readHolidays`, then `askForActivation`,
 * which leads to `saveChoice` or `tellUndecided`. Everything runs through callbacks, so a caller
 * goes on in its callback and not after the call. The two checks differ in what they make of an
 * undecided user: the first reports false, the second accepts the input.
 */
import { type PublicHolidayType, PublicHolidayTypeHelper } from "../../../codes/planning/PublicHolidayType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { TsRuntimeModeHelper } from "../../../foundation/environment/TsRuntimeMode.js";
import { guarded } from "../../../foundation/exceptions/guarded.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { ServerRequest } from "../../../foundation/requests/AjaxBase.js";
import type { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { engine, globals } from "../../../shared.js";

/** The regional holidays that the server names, with their list for a message. */
interface Holidays {
  readonly types: readonly PublicHolidayType[];
  readonly list: string;
}

/**
 * These fragments are set into the French messages, so gender, article and elision must fit the
 * sentences around them. "Echec de " followed by `withArticle` gives "Echec de l'activation" here
 * and "Echec de la désactivation" for the other choice.
 */
const activation = {
  activates: true,
  noun: "Activation",
  withArticle: "l'activation",
  verb: "activer",
  done: "activés",
};
const deactivation = {
  activates: false,
  noun: "Désactivation",
  withArticle: "la désactivation",
  verb: "désactiver",
  done: "désactivés",
};

/**
 * `activates` is inferred as boolean, not as the literal true, which is why `deactivation` fits
 * this type as well.
 */
type Choice = typeof activation;

/** What the user chose, if anything, and whether the server has recorded it. */
type Answered = (isSaved: boolean, choice: Choice | null) => void;

/** No wizard starts while a regional holiday is undecided, since it changes the price of the acts on its day. */
export function checkAllSpecificHolidaysAlreadySetted(callback: (goesOn: boolean) => void): void {
  readHolidays({ url: "PublicHoliday/GetUnsettedSpecificPublicHolidayTypes" }, (holidays) => {
    // Two cases end here without a question. An empty list means that nothing is undecided and
    // gives true; null means that the state could not be read and gives false.
    if (!holidays?.types.length) return callback(holidays !== null);
    askForActivation(
      holidays,
      "Jours fériés supplémentaires",
      `Vous n'avez pas indiqué si vous souhaitez activer ou non les jours fériés supplémentaires ci-dessous.${holidays.list}`,
      (isSaved) => callback(isSaved),
    );
  });
}

/** Offers the holidays of a new professional's region. Who doesn't know yet is asked again by the next wizard. */
export function checkSpecificHolidaysActivationForInvoicingNumber(
  invoicingNumber: string | null | undefined,
  localityZipCode: string | null | undefined,
  callback: (result: ModelInputsValidationResult) => void,
): void {
  // The outcome is reported as a validation result. A refusal is attached to the `InvoicingNumber`
  // field, with its message and title.
  const accept = () => callback(new engine.ModelInputsValidationResult(true));
  const refuse = (message: string, title: string) =>
    callback(new engine.ModelInputsValidationResult("InvoicingNumber", message, title));
  // A missing value is sent as an explicit null, so both parameters are present in the request.
  const params = { _invoicingNumber: invoicingNumber ?? null, _localityZipCode: localityZipCode ?? null };

  readHolidays({ url: "PublicHoliday/GetUnactivatedSpecificPublicHolidayTypes", params }, (holidays) => {
    if (!holidays) {
      return refuse(
        "L'état des jours fériés n'a pas pu être chargé.",
        "Echec du chargement de l'état des jours fériés",
      );
    }
    // With no holiday left to activate, the input is accepted without a question.
    if (!holidays.types.length) return accept();
    askForActivation(
      holidays,
      "Activation des jours fériés supplémentaires",
      `Les jours fériés supplémentaires ci-dessous ne sont pas activés :${holidays.list}\n\n` +
        "Vous pouvez les activer si votre cabinet est concerné par ces jours fériés.",
      (isSaved, choice) => {
        // A null `choice` means that the user doesn't know yet, which must not block the input. A
        // refusal is left for a choice that was made but not recorded: a failed activation gives
        // "Activation échouée" and "n'ont pas pu être activés".
        if (isSaved || !choice) return accept();
        refuse(`Les jours fériés supplémentaires n'ont pas pu être ${choice.done}.`, `${choice.noun} échouée`);
      },
    );
  });
}

/** Calls back with null when they could not be read. */
function readHolidays(request: ServerRequest, callback: (holidays: Holidays | null) => void): void {
  globals.KelmTools.Ajax.getItemResult({ ...request, waitPopupMessage: "Contrôle des jours fériés..." }, (result) => {
    // A failed read shows its error first, then offers a retry. The retry passes on the same
    // request and callback, so the user can repeat it until it succeeds or is stopped, and the
    // caller hears nothing in between.
    if (!result.isSuccess()) {
      return result.showError(() =>
        offerRetry(
          () => readHolidays(request, callback),
          () => callback(null),
        ),
      );
    }
    // Data that is not an array counts as an empty list, which both checks take as nothing to ask.
    const types: PublicHolidayType[] = Array.isArray(result.Data) ? result.Data : [];
    // A newer server may know a holiday that this engine doesn't.
    guarded(callback, [null], (done) => {
      // Each entry begins with its own line break, so the list can be appended straight to a
      // sentence. Without types it is an empty string.
      const list = types.map((type) => `\n- <strong>${PublicHolidayTypeHelper.toText(type)}</strong>`).join("");
      done({ types, list });
    });
  });
}

/**
 * Leaves the decision to the caller's two functions; the dialog itself knows nothing of the
 * request.
 */
function offerRetry(retry: () => void, stop: () => void): void {
  showAndCallback(
    "Une erreur est survenue lors du chargement de l'état des jours fériés depuis le serveur.\n\nQue désirez-vous faire ?",
    "Erreur lors du chargement de l'état des jours feriés",
    [
      { buttonText: "Recommencer (recommandé)", dialogResult: DialogResult.Retry },
      { buttonText: "Arrêter", dialogResult: DialogResult.Cancel },
    ],
    MessageBoxIcon.Warning,
    chooseBy<DialogResult, void>("KelmEnums.DialogResult", {
      [DialogResult.Retry]: retry,
      [DialogResult.Cancel]: stop,
    }),
  );
}

/**
 * Takes just the types, since the caller has already put the readable list into `message`. The
 * types are what `saveChoice` sends.
 */
function askForActivation({ types }: Holidays, title: string, message: string, callback: Answered): void {
  showAndCallback(
    `${message}\n\nQue désirez-vous faire ?`,
    title,
    [
      { buttonText: "Activer ces jours fériés supplémentaires", dialogResult: DialogResult.Yes },
      { buttonText: "Ne pas activer ces jours fériés supplémentaires", dialogResult: DialogResult.Ok },
      { buttonText: "Je ne sais pas", dialogResult: DialogResult.Cancel },
    ],
    MessageBoxIcon.Question,
    chooseBy<DialogResult, void>("KelmEnums.DialogResult", {
      // The results are matched to the buttons above, not to their usual sense: Yes activates, Ok
      // declines and Cancel leaves the question open. Changing a button's result means changing
      // its entry here too.
      [DialogResult.Yes]: () => saveChoice(types, activation, callback),
      // Declining is sent to the server as well, with `_activated` false. It is a decision, unlike
      // "Je ne sais pas".
      [DialogResult.Ok]: () => saveChoice(types, deactivation, callback),
      // Nothing is sent in this case. The null choice is how the callback tells an undecided user
      // from a failed save.
      [DialogResult.Cancel]: () => tellUndecided(() => callback(false, null)),
    }),
  );
}

/**
 * Sends the same request for both choices; `choice.activates` makes the difference, and the other
 * fields just word the messages.
 */
function saveChoice(types: readonly PublicHolidayType[], choice: Choice, callback: Answered): void {
  const request = {
    url: "PublicHoliday/SetSpecificPublicHolidaysActivatedValue",
    params: { _specificPublicHolidayTypes: types, _activated: choice.activates },
    waitPopupMessage: `${choice.noun} des jours fériés supplémentaires...`,
  };
  globals.KelmTools.Ajax.getResultBase(request, (result) => {
    // After a failure too: the server may have recorded the choice, or the user makes it in the settings.
    engine.TreatmentEditingContext.forgetHolidays();
    if (result.isSuccess()) return callback(true, choice);
    // The boxes follow one another: the error, then the way to do it by hand, and the callback
    // after that one is closed. It still receives the choice, so that the caller can name what
    // failed.
    result.showError(() =>
      showAndCallback(
        `Vous pouvez ${choice.verb} manuellement les jours fériés depuis :\n\nRéglages -> Fichiers -> Jours fériés`,
        `Echec de ${choice.withArticle} des jours fériés supplémentaires`,
        MessageBoxButtons.Ok,
        MessageBoxIcon.None,
        () => callback(false, choice),
      ),
    );
  });
}

/** A phone shows no passing notices, and the wizard would stop without a word. */
function tellUndecided(then: () => void): void {
  if (TsRuntimeModeHelper.isRuntimeNativeEmbedded(globals.KelmConfig.tsRuntimeMode)) {
    showAndCallback(
      "Pour pouvoir continuer vous devez préciser si vous souhaitez activer les jours fériés supplémentaires ou non",
      "Action requise",
      MessageBoxButtons.Ok,
      MessageBoxIcon.Warning,
      then,
    );
    return;
  }
  // The notice doesn't hold up the flow, so `then` runs at once. In the branch above it waits for
  // the box to be closed, and the return keeps it from running twice.
  globals.TheNotifier.info("La question vous sera à nouveau posée plus tard");
  then();
}
