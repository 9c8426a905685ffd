/*
 * Looks for acts that tolerate no others and handles them in two steps. The first step covers
 * single passages and stops the invoicing outright. The second covers all the sessions together
 * and puts a question to the user, whose answer reaches the callback. Both steps read the rules of
 * each act's Ngap and change nothing in the sessions.
 */
import { distinct } from "../../../foundation/lists/querying.js";
import { ButtonInfo, type IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { required } from "../../../foundation/objects/required.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { getPrescriptionSummaryMessage } from "../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { NgapEngine } from "../NgapEngine.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import * as messages from "./incompatibilityMessages.js";
import { stopInvoicing } from "./stopInvoicing.js";

/**
 * True lets the invoicing go on, false ends it.
 */
type Callback = (success: boolean) => void;

/** Checks the acts that must stand alone: in their passage, or even outside any series of care. */
export class NgapIncompatibilityWithOtherNgapRuleChecker {
  static readonly buildIncompatibilityWithOtherNgapMessageBoxInfo =
    messages.buildIncompatibilityWithOtherNgapMessageBoxInfo;
  static readonly buildIncompatibilityWithCareSeriesMessageBoxInfo =
    messages.buildIncompatibilityWithCareSeriesMessageBoxInfo;
  static readonly buildIncompatibilityWithCareSeriesNgapUsageMessageBoxInfo =
    messages.buildIncompatibilityWithCareSeriesNgapUsageMessageBoxInfo;

  constructor(private readonly careSessions: readonly NgapCareSession[]) {}

  /**
   * The callback is answered by the second check alone. The first reports a conflict through
   * `stopInvoicing`, so it has to come before any question to the user.
   */
  checkIncompatibility(callback: Callback): void {
    this.assertIncompatibilityWithOtherNgapInCareSession();
    this.checkIncompatibilityWithOtherNgapInAllCareSessions(callback);
  }

  assertIncompatibilityWithOtherNgapInCareSession(): void {
    // Sessions that hold nothing new are left out, since there is nothing left to stop in them.
    for (const { careSessionItems: acts, careSessionDateTime } of this.careSessions.filter(addsToSeveralCares)) {
      const act = acts.find(
        ({ invoiceItem: { Ngap } }) =>
          Ngap && NgapEngine.SpecificRules.isIncompatibleWithAll(Ngap, careSessionDateTime),
      );
      if (!act) continue;
      // The agenda still shows the acts of a merged passage at their own times.
      const times = acts.flatMap(({ invoiceItem }) =>
        [invoiceItem.RdvDate, invoiceItem.beforeMergeRdvDate ?? []].flat(),
      );
      // The search above accepts only acts with an Ngap, so `required` can't fail here.
      const { NgapName } = required(act.invoiceItem, "Ngap");
      stopInvoicing(act.invoice, messages.buildIncompatibilityWithOtherNgapMessageBoxInfo(NgapName, times));
    }
  }

  /** An invoicing doesn't see all the patient's care, so the user decides. */
  checkIncompatibilityWithOtherNgapInAllCareSessions(callback: Callback): void {
    // Each session gives at most one suspect, its first, which lets the number of suspects be
    // compared with the number of sessions below.
    const suspects = this.careSessions.flatMap(({ careSessionItems }) => careSessionItems.find(forbidsSeries) ?? []);
    // An act that is still to be invoiced is preferred. Failing that, the first suspect is used,
    // and the message is told that it is invoiced already.
    const act = suspects.find(({ invoiceItem }) => !invoiceItem.isAlreadyInvoiced()) ?? suspects[0];
    if (!act) {
      callback(true);
      return;
    }
    const line = act.invoiceItem;
    const ngap = required(line, "Ngap");
    const name = ngap.NgapName;
    const substitute = NgapEngine.SpecificRules.getIncompatibleWithCareSeriesRule(ngap).substituteNgapName;
    // Other care shows in two ways. With three sessions and two suspects, 2 < 3 means that one
    // session has no such act. With one session and one suspect, 1 < 1 is false, but a second act
    // name in that session still counts. Two sessions that hold nothing but the same act give
    // false for both.
    const hasOtherCare = suspects.length < this.careSessions.length || this.countActNames() > 1;
    const box = hasOtherCare
      ? messages.buildIncompatibilityWithCareSeriesMessageBoxInfo(
          name,
          line.RdvDate,
          line.isAlreadyInvoiced(),
          substitute,
        )
      : messages.buildIncompatibilityWithCareSeriesNgapUsageMessageBoxInfo(name, substitute);
    warnOfCareSeries(box, name, act.invoice, callback);
  }

  /**
   * Lines without a name add nothing, and a name that comes back in several sessions counts once.
   */
  private countActNames(): number {
    const acts = this.careSessions.flatMap(({ careSessionItems }) => careSessionItems);
    return distinct(acts.flatMap(({ invoiceItem }) => invoiceItem.ngapName ?? [])).length;
  }
}

const addsToSeveralCares = (session: NgapCareSession): boolean =>
  session.getSupportActs().length > 1 && session.isAnyNotAlreadyInvoicedItems();

const forbidsSeries = ({ invoiceItem: { Ngap } }: NgapCareSessionItem): boolean =>
  Ngap != null && NgapEngine.SpecificRules.isIncompatibleWithCareSeries(Ngap);

function warnOfCareSeries(box: MessageBoxInfo, ngapName: string, invoice: Invoice, callback: Callback): void {
  // The order matters: the default button below is chosen by its position, and it has to be
  // "Arrêter".
  const buttons: IDialogResultTextButton[] = [
    {
      buttonText: `J'ai vérifié, ${ngapName} peut être facturé pour ce patient`,
      dialogResult: DialogResult.Ok,
      htmlImage: ButtonInfo.getOkIconHtml(),
      isImportant: false,
    },
    {
      buttonText: "Arrêter",
      dialogResult: DialogResult.Cancel,
      htmlImage: ButtonInfo.getCancelIconHtml(),
      isImportant: true,
      validatingButton: true,
    },
  ];
  // Any answer other than Ok reaches the callback as false, so the invoicing goes on only after an
  // explicit confirmation.
  showAndCallback(
    box.message + getPrescriptionSummaryMessage(invoice),
    box.title,
    buttons,
    MessageBoxIcon.Warning,
    (answer) => callback(answer === DialogResult.Ok),
    MessageBoxDefaultButton.Button2,
  );
}
