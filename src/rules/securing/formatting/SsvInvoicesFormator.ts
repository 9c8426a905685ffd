/*
 * Walks through the sorted invoices one at a time: goTo picks one, process chooses between storing
 * it as it is and securing it, and settle writes its records and moves on. Securing gets the
 * cards, calls the service and then either takes the output or offers ways out, which lead back to
 * goTo, to postponing or to the end. The steps hand over by callbacks wrapped with resume, so that
 * an error in a late one still ends the run. The position and the last card inputs are shared by
 * the steps.
 */
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import {
  isCpsAndVitaleRequired,
  isCpsRequired,
  isPaperSecureType,
  isVitaleCardInsertionRequired,
} from "../../../codes/secureTypes/secureTypeRequirements.js";
import { FseDreState } from "../../../codes/transmission/FseDreState.js";
import { guarded, type Resume, unguarded } from "../../../foundation/exceptions/guarded.js";
import { isSameId } from "../../../foundation/identifiers/isSameId.js";
import { replace } from "../../../foundation/lists/editing.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { ask } from "../../../invoicing/processing/ask.js";
import type { FseDre } from "../../../records/flows/FseDre.js";
import type { FormaterFacturesResult } from "../../../records/groups/output/FormaterFacturesResult.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { hasCardReader } from "../../../services/cardApi/hasCardReader.js";
import type { FormaterFacturesInputs, SSVInputs } from "../../../services/cardApi/inputs.js";
import { getSanteApiManagerInstance } from "../../../services/cardApi/SanteApiManagerFactory.js";
import { globals } from "../../../shared.js";
import { missingOutputBox, tooOldActsBox } from "./boxes.js";
import { askForCards, cardsInPlace, formattingInputs, needsCard } from "./cards.js";
import { formattedRecords, unsecuredRecords } from "./flowRecords.js";
import { canWaitForCps, resolveFailure, resolveNoCps, type WaysOut } from "./resolveFailure.js";
import { SsvInvoicesFormatorBase } from "./SsvInvoicesFormatorBase.js";

/**
 * Gives the invoices of a run their FSE and DRE records: asks for the cards, and has the SESAM-Vitale services format
 * and secure each, or stores it unsecured for later. An instance serves one run, which stops at the first failure.
 */
export class SsvInvoicesFormator extends SsvInvoicesFormatorBase {
  /** The holders for whom the user has agreed to postpone the securing. */
  readonly hpAllowedToReportSecure = new Set<Invoice["HpId"]>();
  /**
   * Starts with what the caller knows, follows each successful call that needed a card, and is
   * cleared by a failed one.
   */
  private lastInputs: FormaterFacturesInputs | null = null;
  private invoices: readonly Invoice[] = [];
  private index = 0;
  /**
   * A placeholder until formatInvoices puts in the one that belongs to the guarded run.
   */
  private resume: Resume = unguarded;
  private end: (success: boolean) => void = () => {};

  formatInvoices(
    invoices: readonly Invoice[],
    lastInputs: FormaterFacturesInputs | null,
    callback: (success: boolean, inputs: FormaterFacturesInputs | null) => void,
  ): void {
    this.lastInputs = lastInputs;
    const { TheWaitPopupManager } = globals;
    // Read before the first step, because the run opens and closes this popup itself and has to
    // restore it at the end.
    const [wasOpen, message] = [TheWaitPopupManager.isOpen(), TheWaitPopupManager.message()];
    const finish = (success: boolean) => {
      // A failed run hands back null inputs, so the caller can't take the cards for being in
      // place.
      const report = () => callback(success, success ? this.lastInputs : null);
      if (wasOpen) this._displaySecurisationWaitingPopup(message, report);
      else this._closeSecurisationWaitingPopup(report);
    };
    // An error in a step finishes the run with false. One thrown by the caller's callback is
    // passed on to the caller.
    guarded(finish, [false], (done, resume) => {
      this.end = done;
      this.resume = resume;
      // In this order each card is asked for once.
      this.invoices = orderBy(invoices, (invoice) => invoice.getOrderByString(true, false));
      this.goTo(0);
    });
  }

  /** The card and the reader that were used last. */
  getLastSsvInputs(): FormaterFacturesInputs | null {
    return this.lastInputs;
  }

  private goTo(index: number): void {
    this.index = index;
    const invoice = this.invoices[index];
    // Going through resume keeps a long row of paper invoices from nesting its calls. Past the
    // last invoice, or with an empty list, the run is a success.
    if (invoice) this.resume(() => this.process(invoice))();
    else this.end(true);
  }

  private process(invoice: Invoice): void {
    // Read again on each pass, so a retry after desynchronise follows the new type. Paper and
    // postponed invoices are sorted out first, as they must not reach the cards.
    const type = invoice.realSecureType;
    // An earlier attempt may have formatted what has since turned to paper: it would be claimed twice.
    if (isPaperSecureType(type)) this.settle(invoice, invoice.isAlreadyInvoiced() ? [...invoice.FseDres] : []);
    else if (this.isPostponed(invoice)) this.postpone(invoice);
    else if (type === SecureType.SV_Mobile) this.settle(invoice, unsecuredRecords(invoice, FseDreState.ToSendMobile));
    else this.secure(invoice);
  }

  private settle(invoice: Invoice, records: FseDre[]): void {
    // Changes the invoice's own list in place. The paper case passes a copy, so that the list
    // isn't read while it is being rewritten.
    replace(invoice.FseDres, records);
    this.goTo(this.index + 1);
  }

  /** The professional's card can be had later, but not the patient's. */
  private isPostponed({ realSecureType: type, delayedDegradedSecureType, HpId }: Invoice): boolean {
    // SV_Degraded can wait. SV_Vitale can't, even if its holder is in the set, because the
    // patient's card has to be there now.
    const canWait = isCpsRequired(type) && !isVitaleCardInsertionRequired(type);
    return canWait && (delayedDegradedSecureType === true || this.hpAllowedToReportSecure.has(HpId));
  }

  private postpone(invoice: Invoice): void {
    this.settle(invoice, unsecuredRecords(invoice, FseDreState.ToFinalizeDegraded));
  }

  private secure(invoice: Invoice): void {
    // Null cards mean that the user gave up, which ends the run without a message.
    const formatWith = this.resume((cards: SSVInputs | null) => {
      if (!cards) return this.end(false);
      const format = this.resume(() => this.format(invoice, cards));
      // The popup comes first and the formatting starts from its callback, so the user sees which
      // invoice is being worked on.
      this._displaySecurisationWaitingPopup(this.describeProgress(invoice), format);
    });
    // Cards known from the last call are reused without a dialog. This is why the invoices are
    // sorted and why a failure clears the last inputs.
    const inPlace = cardsInPlace(invoice, this.lastInputs);
    if (inPlace) {
      formatWith(inPlace);
      return;
    }
    const signatory = invoice.getElectronicInvoiceSignatoryHp();
    const request = this.resume(() => {
      // Without a reader a dialog would be pointless for an invoice that can wait for the CPS, so
      // the ways out are offered straight away.
      if (canWaitForCps(invoice) && !hasCardReader()) resolveNoCps(invoice, this.resume, this.waysOut(invoice));
      else askForCards(invoice.realSecureType, invoice.Patient, signatory, formatWith);
    });
    // The wait popup has to be gone before a dialog or a question opens, hence the request as its
    // callback.
    this._closeSecurisationWaitingPopup(request);
  }

  private describeProgress(invoice: Invoice): string {
    const action = needsCard(invoice.realSecureType) ? "Sécurisation" : "Formatage";
    // Counts from one and is left out for a single invoice. The second of three gives
    // "Sécurisation de la facture n° 12...(2 / 3)...".
    const rank = this.invoices.length > 1 ? `(${this.index + 1} / ${this.invoices.length})...` : "";
    return `${action} de la facture n° ${invoice.InvoiceNumber}...${rank}`;
  }

  private format(invoice: Invoice, cards: SSVInputs): void {
    // Checked here rather than in process, so postponed and mobile invoices aren't refused for
    // their age.
    const refusal = tooOldActsBox(invoice, this.invoices.length > 1);
    if (refusal) {
      this.failAfter(refusal);
      return;
    }
    const inputs = formattingInputs(invoice, cards);
    const onReply = this.resume((reply: FormaterFacturesResult | null) => {
      // The client has said why it sent nothing.
      if (!reply) return this.end(false);
      // Success is judged inside the callback, after the certificate step. In approval mode a
      // reply with code 0xfe01 and a full output thus ends as a success.
      const goOn = () => (reply.isSuccess() ? this.takeOutput(invoice, reply, inputs) : this.recover(invoice, reply));
      this.treatFormaterFacturesResultCertificatErrors(reply, this.resume(goOn));
    });
    getSanteApiManagerInstance().SSV_FormaterFactures(inputs, onReply);
  }

  private takeOutput(invoice: Invoice, reply: FormaterFacturesResult, inputs: FormaterFacturesInputs): void {
    // Null when a group that the invoice needs is missing or empty. Nothing has been written at
    // that point, so the former records stay.
    const records = formattedRecords(invoice, reply);
    if (!records) {
      this.failAfter(missingOutputBox());
      return;
    }
    // A type without cards leaves the remembered inputs alone, so a home visit between two card
    // invoices doesn't cause a new dialog.
    if (needsCard(invoice.realSecureType)) this.lastInputs = inputs;
    this.settle(invoice, records);
  }

  private failAfter(box: MessageBoxInfo): void {
    // The run ends when the user presses Ok, so the caller isn't told before the message has been
    // read.
    ask(box, this.resume, { [DialogResult.Ok]: () => this.end(false) });
  }

  private recover(invoice: Invoice, failure: FormaterFacturesResult): void {
    // Nobody knows any more which cards are in the reader.
    this.lastInputs = null;
    // The inputs are cleared before the ways out are offered, so a retry asks for the cards again.
    resolveFailure(failure, invoice, this.resume, this.waysOut(invoice));
  }

  private waysOut(invoice: Invoice): WaysOut {
    return {
      // The index hasn't moved since the failure, so this takes up the same invoice.
      retry: () => this.goTo(this.index),
      retryWithoutCps: () => {
        // The type must change before going back, as process reads it to choose the cards.
        this.desynchronise(invoice);
        this.goTo(this.index);
      },
      postpone: () => this.postpone(invoice),
      postponeAll: () => {
        // Invoices of this holder that come later and can wait are then caught by isPostponed and
        // no longer asked about.
        this.hpAllowedToReportSecure.add(invoice.HpId);
        this.postpone(invoice);
      },
      giveUp: () => this.end(false),
    };
  }

  /** The signatory's card is missing for their following invoices too. */
  private desynchronise(failed: Invoice): void {
    const { Id } = failed.getElectronicInvoiceSignatoryHp();
    // Starts at the current invoice: those before it are settled and keep the type they were
    // secured with.
    for (const invoice of this.invoices.slice(this.index)) {
      // The failed invoice is matched by identity, so it is changed whatever isSameId says about
      // its signatory's identifier.
      const isConcerned = invoice === failed || isSameId(invoice.getElectronicInvoiceSignatoryHp().Id, Id);
      // Limited to types that need both cards. A degraded invoice of the same signatory keeps its
      // type and can still be postponed.
      if (isConcerned && isCpsAndVitaleRequired(invoice.realSecureType)) invoice.setSecureType(SecureType.SV_Desynchro);
    }
  }
}
