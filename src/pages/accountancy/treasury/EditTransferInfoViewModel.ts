/*
 * Words what a transfer will do to a treasury account's balance, tells which sections apply to the
 * account's type, and sends the request. The confirmation first goes through the check on the
 * number of lines, which answers at once or after a question to the user, and only then reaches
 * the proxy. A flag shared by the sending and its answer holds back a second request while one is
 * pending or after one has succeeded.
 */
import { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { eTransferStatus } from "../../../codes/accountancy/payments/eTransferStatus.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import { TransferInfo } from "../../../records/accountancy/TransferInfo.js";
import { success, type ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { negate, roundAmount } from "../amounts.js";
import { currentBeginYear } from "../pageServices.js";
import { WithTitleEditionViewModel } from "../WithTitleEditionViewModel.js";

/** The page's request that carries the transfer out. */
export interface TransferProxy {
  /**
   * A null failure means that the transfer was done; a box says why it was not.
   */
  transferWritings(
    accountId: string | null,
    accountType: eAccountType | null,
    callback: (failure: MessageBoxInfo | null) => void,
  ): void;
}

/** More open lines than this suggest that pointing or a deposit was forgotten. */
const usualLineCount = 10;

/**
 * An account type that is not listed gets the empty text.
 */
const balanceKind = chooseBy<eAccountType, string>(
  "eAccountType",
  {
    [eAccountType.CheckTreasury]: "de chèques",
    [eAccountType.CashTreasury]: "d'espèces",
    [eAccountType.BankTreasury]: "bancaire",
  },
  "",
);

/** Carries the balance and the open lines of a treasury account into the next fiscal year. */
export class EditTransferInfoViewModel extends WithTitleEditionViewModel<TransferInfo> {
  /** The server works on the transfer or has done it: sent again, the lines could be carried over twice. */
  private isSent = false;

  constructor(transfer: object | null) {
    super(transfer, TransferInfo);
    this.initialize();
  }

  /** Calls back with false when the user gives up. A failure is shown instead, and the user may try again. */
  confirmWritingsTransfer(proxy: TransferProxy, callback: (isTransferred: boolean) => void): void {
    // Success leaves the flag set for good. A failure clears it before the box is shown, so the
    // user can try again, and the caller is not called back.
    const onAnswered = (failure: MessageBoxInfo | null) => {
      this.isSent = !failure;
      if (failure) showAndCallback(failure);
      else callback(true);
    };
    this.checkWritingLineLimit((proceeds) => {
      if (!proceeds) return callback(false);
      // Checked once the user has answered, since another confirmation may have been sent while
      // the question was open. The repeated one ends silently; the caller hears from the first.
      if (this.isSent) return;
      // Set before the call: if the proxy answered with a failure at once, setting it afterwards
      // would block any new attempt.
      this.isSent = true;
      proxy.transferWritings(this.model.AccountId, this.model.AccountType, onAnswered);
    });
  }

  checkWritingLineLimit(callback: (proceeds: boolean) => void): void {
    // Missing lines count as none. Ten lines pass without a question, eleven raise it.
    const count = this.model.Lines?.length ?? 0;
    if (count <= usualLineCount) {
      callback(true);
      return;
    }
    // Any answer but Ok counts as giving up, and the second button, "Annuler", is the default. For
    // a year that began in 2021 the text names 2022.
    showAndCallback(
      `<strong>${count} lignes</strong> vont être transférées vers <strong>l’exercice ${currentBeginYear() + 1}</strong>.<br>` +
        "Ce nombre semble <strong>élevé</strong>.<br><br>Que souhaitez-vous faire ?<br>",
      "Confirmation",
      [
        textButton("Poursuivre le transfert", DialogResult.Ok, "check"),
        textButton("Annuler", DialogResult.Cancel, "times"),
      ],
      MessageBoxIcon.Question,
      (answer) => callback(answer === DialogResult.Ok),
      MessageBoxDefaultButton.Button2,
    );
  }

  getSoldeInfoText(): string {
    const { Balance: balance } = this.model;
    // The user reads the amounts with the bank's sign.
    const due = roundAmount(negate(balance?.Amount));
    // Both amounts are rounded before they are compared, so that floating-point remainders don't
    // make equal amounts differ.
    const carried = roundAmount(negate(balance?.AlreadyTransferedAmount));
    // Tested before the zero case, so a balance of 0 with nothing carried reads as already
    // transferred.
    if (due === carried) return `Le solde de <strong>${due} € a déjà été transféré</strong> dans l'exercice suivant`;
    if (carried === 0) {
      return `Le solde de <strong>${due} €</strong> n'a pas encore été transféré et sera transféré dans l'exercice suivant`;
    }
    // Reached only when a wrong amount was carried, say 100 where 150 is due. The status then
    // decides whether the text announces a correction or asks the user to unpoint the writing
    // first.
    if (balance?.TransferStatus !== eTransferStatus.ToManuallyProcecss) {
      return (
        `Un solde de <strong>${carried}</strong> € a déjà été transféré dans l'exercice suivant. Cependant, ce montant est incorrect et devrait être <strong>${due}</strong> € qui correspond au <strong>solde de l'exercice en cours</strong>.` +
        "<br/>Le montant va être <strong>rectifié</strong>."
      );
    }
    return (
      `Un solde de <strong>${carried} €</strong> a déjà été transféré dans l'exercice suivant. Cependant, le montant est incorrect et devrait être <strong>${due} €</strong> qui correspond au solde de l'exercice en cours.` +
      "<br/>Le montant ne peut <strong>pas être corrigé</strong> car l'écriture est rapprochée. <strong>Vous devez d'abord la dépointer</strong> pour que le logiciel puisse corriger le montant."
    );
  }

  GetSoldeFieldSetTitle(): string {
    return `Transfert du solde ${balanceKind(this.model.AccountType)}`;
  }

  /** Cheques are carried over one by one, and cash only as a balance. */
  IsSoldeInfoVisible(): boolean {
    // A bank account shows both the balance and the lines.
    return this.model.AccountType !== eAccountType.CheckTreasury;
  }

  IsLinesInfoVisible(): boolean {
    return this.model.AccountType !== eAccountType.CashTreasury;
  }

  validateInputs(callback: ValidateCallback): void {
    // There is nothing to refuse here; the question about many lines belongs to the confirmation.
    callback(success());
  }

  isMale(): boolean {
    return true;
  }

  getEditableObjectName(): string {
    return "transfert";
  }
}
