import { ApiResult, ApiResultHelper } from "../../../codes/cards/ApiResult.js";
import { HttpQueryResult } from "../../../codes/runtime/HttpQueryResult.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import type { HttpResult } from "../../../records/groups/results/HttpResult.js";
import { WaitPopupContext } from "../../../services/popups/WaitPopupContext.js";
import { updateWaitPopupMessage } from "../../../services/popups/WaitPopupMessageStackManager.js";
import { globals } from "../../../shared.js";

/** What the securing of invoices and that of a cancellation share. */
export abstract class SsvInvoicesFormatorBase {
  /** Card dialogs and questions close the popup, so each formatting may have to open it again. */
  protected _displaySecurisationWaitingPopup(message: string | null, then: () => void): void {
    const { TheWaitPopupManager } = globals;
    if (TheWaitPopupManager.isOpen()) {
      updateWaitPopupMessage(message);
      then();
    } else TheWaitPopupManager.openPopup(new WaitPopupContext(message), then);
  }

  protected _closeSecurisationWaitingPopup(then: () => void): void {
    if (globals.TheWaitPopupManager.isOpen()) globals.TheWaitPopupManager.closePopup(then);
    else then();
  }

  /** Approval tests use cards whose certificates have run out: there the warning is shown and counts as a success. */
  treatFormaterFacturesResultCertificatErrors(result: HttpResult, then: () => void): void {
    if (result.isSuccess()) {
      then();
      return;
    }
    this._closeSecurisationWaitingPopup(() => {
      const isWarning =
        result.Result === HttpQueryResult.Success && ApiResultHelper.isCertificatWarningResult(result.ApiResult);
      if (!isWarning || !isCndaMode()) return then();
      result.displayError(() => {
        result.ApiResult = ApiResult.Success;
        then();
      });
    });
  }
}
