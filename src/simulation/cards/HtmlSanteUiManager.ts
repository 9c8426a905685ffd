/*
 * Runs the card reading dialogs. Each public method opens one popup through `openDialog` and
 * passes it the work to do once the action button is pressed. That work calls the service client
 * with the reader's settings and the typed values, and wraps its continuation in `onRead`, so that
 * failed reads end in one place. The caller then hears true with what was read, or false after a
 * cancel or a failed read.
 */
import { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import { type ClosePopup, closeNothing, closeThen } from "../../foundation/messages/clickHandlers.js";
import type { HttpResult } from "../../records/groups/results/HttpResult.js";
import type { LireCarteInputs } from "../../services/cardApi/LireCarteInputs.js";
import { getSanteApiManagerInstance as client } from "../../services/cardApi/SanteApiManagerFactory.js";
import type { CardsInsertionCallback, SanteUiManager } from "../../services/cardApi/SanteUiManager.js";
import { PopupMessagePageContext } from "../../services/popups/PopupMessagePageContext.js";
import { globals } from "../../shared.js";
import { CardDialogModel } from "./CardDialogModel.js";
import { FsvActionButtonText } from "./FsvActionButtonText.js";
import { getReader } from "./simulatedReader.js";

/** A dialog whose action button has been pressed. */
interface Dialog {
  readonly inputs: LireCarteInputs;
  readonly close: ClosePopup;
  /** Receives a read. One that failed closes the dialog, is shown, and counts as giving up. */
  onRead<R extends HttpResult>(goOn: (result: R) => void): (result: R) => void;
}

const { ReadCps, ReadVitale, Cancel } = FsvActionButtonText;

/** The card dialogs of the simulated workstation. */
export class HtmlSanteUiManager implements SanteUiManager {
  readCPS(callback: Parameters<SanteUiManager["readCPS"]>[0]): void {
    // The caller's callback doubles as the give-up handler. It is then called with false alone, so
    // its second argument is undefined.
    openDialog(ReadCps, callback, ({ inputs, close, onRead }) => {
      const { cpsResourceName } = inputs;
      client().SSV_LireCartePS(
        inputs,
        onRead((result) => close(true, () => callback(true, Object.assign(result, { cpsResourceName })))),
      );
    });
  }

  readCarteVitale(callback: Parameters<SanteUiManager["readCarteVitale"]>[0]): void {
    openDialog(ReadVitale, callback, ({ inputs, close, onRead }) =>
      client().SSV_LireDroitsVitale(
        inputs,
        onRead((result) => close(true, () => callback(true, result))),
      ),
    );
  }

  /** A card counts as inserted once it can be read. Whose card it is, the securing finds out. */
  askForCardsInsertion(
    callback: CardsInsertionCallback,
    _patient: unknown,
    _signatory: unknown,
    isCpsRequired: boolean,
    isVitaleRequired: boolean,
  ): void {
    const giveUp = () => callback(false, closeNothing, null);
    openDialog(isVitaleRequired ? ReadVitale : ReadCps, giveUp, ({ inputs, close, onRead }) => {
      // The dialog is not closed here: `close` goes to the caller, who has to call it. The inputs
      // go along because the securing needs the PIN code typed in them.
      const succeed = () => callback(true, close, inputs);
      const readVitale = () => (isVitaleRequired ? client().SSV_LireDroitsVitale(inputs, onRead(succeed)) : succeed());
      // The order is CPS first, then Vitale, and a failed CPS read means that the Vitale card is
      // not tried. With neither card required, pressing the button is enough to succeed.
      if (isCpsRequired) client().SSV_LireCartePS(inputs, onRead(readVitale));
      else readVitale();
    });
  }
}

function openDialog(actionText: string, giveUp: (success: false) => void, act: (dialog: Dialog) => void): void {
  const model = new CardDialogModel();
  const fail = () => giveUp(false);
  const onAction = (close: ClosePopup) =>
    act({
      inputs: typedInputs(model),
      close,
      // The error is displayed from the continuation of `close`, and `fail` is handed on to
      // `displayError`, so the caller is told last.
      onRead: (goOn) => (result) => (result.isSuccess() ? goOn(result) : close(true, () => result.displayError(fail))),
    });
  const context = new PopupMessagePageContext();
  context.model = model;
  context.addElement(new ButtonInfo(actionText, onAction));
  // The position matters to the tests, which cancel by choosing the button at index 1.
  context.addElement(new ButtonInfo(Cancel, closeThen(fail), { isImportant: false }));
  globals.ThePopupManager.openPopup(context);
}

/**
 * The reader's values are spread first, so that the typed ones replace those of the same name.
 */
const typedInputs = ({ uiCc, uiVirtualCardId, uiConsultationDate }: CardDialogModel): LireCarteInputs => ({
  ...getReader().toSSVResourcesInputs(),
  cp: uiCc,
  virtualCardNumber: uiVirtualCardId,
  consultationDate: uiConsultationDate,
});
