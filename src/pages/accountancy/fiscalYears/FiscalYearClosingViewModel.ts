/*
 * Shows whether the current fiscal year can be closed, and closes it once the user confirms. The
 * state received from the server selects the block to show: unfinished transfers, failed controls,
 * or the closing entry to come. The click asks for confirmation, then a single request is sent,
 * which ends in a message or in a move to another page.
 */
import { eFiscalYearClosingState } from "../../../codes/accountancy/taxes/eFiscalYearClosingState.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { goToAddress } from "../../../platform/page.js";
import { BeforeFiscalYearClosingFailedControl } from "../../../records/accountancy/BeforeFiscalYearClosingFailedControl.js";
import { FiscalYearClosingAccountancyWritingLine } from "../../../records/accountancy/FiscalYearClosingAccountancyWritingLine.js";
import { CtorMappingInfoArray } from "../../../records/core/CtorMappingInfo.js";
import { onAnswer } from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";
import { currentBeginYear, pageProxy } from "../pageServices.js";

/** The server's verdict on closing the current fiscal year, which the closing page binds to. */
export class FiscalYearClosingViewModel extends ModelObject {
  /**
   * While this is null, the subtitle is visible and none of the three blocks that depend on the
   * state is.
   */
  State: eFiscalYearClosingState | null = null;
  FailedControls: BeforeFiscalYearClosingFailedControl[] = [];
  ClosingAccountancyWritingLines: FiscalYearClosingAccountancyWritingLine[] = [];

  /** The server works on the closing or has done it: sent again, it could write the closing entry twice. */
  private isSent = false;

  /**
   * Adds to the inherited mappings, so that the elements of both lists are built as records of
   * their own classes. The inherited ones are spread first, so these two win under the same name.
   */
  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      FailedControls: new CtorMappingInfoArray(BeforeFiscalYearClosingFailedControl),
      ClosingAccountancyWritingLines: new CtorMappingInfoArray(FiscalYearClosingAccountancyWritingLine),
    };
  }

  uiGetTitle(): string {
    return `Clôture de l'exercice ${currentBeginYear()}`;
  }

  uiIsSubTitleVisible(): boolean {
    return this.State !== eFiscalYearClosingState.Ok;
  }

  /** The page shows that block only until this model arrives. */
  uiIsWaitingDivVisible(): boolean {
    return false;
  }

  uiIsTreasuryAccountTransferNotFinalizedVisible(): boolean {
    return this.State === eFiscalYearClosingState.TransferNotFinalized;
  }

  uiIsBeforeClosingFailedControlsVisible(): boolean {
    return this.State === eFiscalYearClosingState.ControlFailure;
  }

  uiIsFiscalYearClosingWritingDivVisible(): boolean {
    return this.State === eFiscalYearClosingState.Ok;
  }

  uiGetBeforeClosingFailedControlsGridFieldSetTitle(): string {
    return `Contrôles ayant échoué avant clôture de l'exercice ${currentBeginYear()}`;
  }

  uiGetFiscalYearClosingDivText(): string {
    return (
      "La clôture <strong>renumérote</strong> les écritures <strong>puis</strong> les <strong>valide</strong>." +
      "<br/><br/>Elles ne pourront <strong>plus</strong> être <strong>modifiées ni supprimées</strong>." +
      "<br/><br/><strong>Une écriture de clôture</strong> sera générée <strong>dans l'exercice suivant</strong>."
    );
  }

  /**
   * Asks on each click, even while a request is under way. `closeFiscalYear` is what ignores a
   * second "Yes".
   */
  uiOnCloseFiscalYearClicked(): void {
    showAndCallback(
      "Confirmez-vous la clôture de l'exercice ?",
      this.uiGetTitle(),
      MessageBoxButtons.YesNo,
      MessageBoxIcon.Question,
      onAnswer({ [DialogResult.Yes]: () => this.closeFiscalYear(), [DialogResult.No]: () => {} }),
    );
  }

  private closeFiscalYear(): void {
    if (this.isSent) return;
    // Must be set before the request starts, so that a confirmation arriving before the answer is
    // dropped.
    this.isSent = true;
    new (pageProxy("FiscalYearClosingProxy"))().closeFiscalYear((failure, nextAddress) => {
      if (failure) {
        // A refused closing may be tried again, for instance once its cause is settled. After a
        // success the flag stays set, so the button does nothing more while the page is being
        // left.
        this.isSent = false;
        showAndCallback(failure);
        return;
      }
      globals.TheNotifier.success("L'exercice a bien été clôturé");
      // The server chooses the next page, so the address is used just after a success.
      goToAddress(nextAddress);
    });
  }
}
