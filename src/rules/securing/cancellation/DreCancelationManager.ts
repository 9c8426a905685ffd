/*
 * Takes a DRE cancellation from the user's choice of securing to a record saved on the server. The
 * choice is made first, then the invoice's context is loaded, and the DRE is either built
 * unsecured for later or formatted by the card service with the cards it needs. Both ways draw
 * their content from the same converted groups. A null or false result ends the chain early and
 * passes up to the public entry point, which also catches what the steps throw. The choice and the
 * groups stay on the instance, so one instance stands for one invoice.
 */
import { SsvInvoiceFormatMode } from "../../../codes/invoices/SsvInvoiceFormatMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { DreType } from "../../../codes/transmission/DreType.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { reportError } from "../../../foundation/exceptions/reportError.js";
import { buildBase64 } from "../../../foundation/objects/Json.js";
import type { ItemResult } from "../../../foundation/requests/ItemResult.js";
import type { ResultBase } from "../../../foundation/requests/ResultBase.js";
import { FseDre } from "../../../records/flows/FseDre.js";
import type { FormaterFacturesResult } from "../../../records/groups/output/FormaterFacturesResult.js";
import type { STSAssistanceContent } from "../../../records/groups/sts/STSAssistanceContent.js";
import { SVDegradedDesynchoData } from "../../../records/groups/sts/SVDegradedDesynchoData.js";
import type { SSVInputs } from "../../../services/cardApi/inputs.js";
import { getSanteApiManagerInstance } from "../../../services/cardApi/SanteApiManagerFactory.js";
import { updateWaitPopupMessage } from "../../../services/popups/WaitPopupMessageStackManager.js";
import { globals } from "../../../shared.js";
import { answerOf } from "../answerOf.js";
import { missingOutputBox } from "../formatting/boxes.js";
import { askForCards, needsCard, noCards } from "../formatting/cards.js";
import { holdsData } from "../formatting/flowRecords.js";
import { SsvInvoicesFormatorBase } from "../formatting/SsvInvoicesFormatorBase.js";
import { askSecureType } from "./askSecureType.js";
import { cancellationGroups } from "./cancellationGroups.js";
import { DreCancelationContext } from "./DreCancelationContext.js";

type Context = DreCancelationContext;

/**
 * Both the delayed data and the call to the card service carry this mode, so the two ways ask for
 * the same content.
 */
const { DreOnly } = SsvInvoiceFormatMode;

/**
 * Builds and saves the DRE that asks a complementary insurer to cancel its payment of an invoice which the mandatory
 * insurer has rejected. A step that gives null has told the user why.
 */
export class DreCancelationManager extends SsvInvoicesFormatorBase {
  /**
   * Null until the user has answered, and again null when they give up.
   */
  cancelationDreSelectedSecureType: SecureType | null = null;
  /**
   * Undefined before the answer and after a choice of type without delay, null after giving up,
   * false in approval tests, true for the delayed choice.
   */
  cancelationDreDelayedDegradedSecureType?: boolean | null;
  /**
   * Filled as a side effect of getInvoiceFsvGroups, so it is still null when the run stops before
   * the groups are converted, for instance when the cards aren't inserted.
   */
  cancelationDreFsvGroups: STSAssistanceContent | null = null;

  constructor(
    readonly invoiceId: string,
    readonly invoiceNumber: number,
    readonly initialDreSecureType: SecureType,
  ) {
    super();
  }

  /** Tells whether the cancellation was saved. It never rejects. */
  async askThenCreateCancelationDre(): Promise<boolean> {
    try {
      const isSaved = await this.createCancelationDre();
      // False covers more than a user who gives up: a failed load, a refused formatting or a
      // failed save, each after its own message, also ends in the "abandonnée" notice.
      const outcome = isSaved ? "enregistrée" : "abandonnée";
      const notice = `DRE d'annulation pour la facture n° ${this.invoiceNumber} ${outcome} !`;
      globals.TheNotifier[isSaved ? "success" : "info"](notice);
      return isSaved;
    } catch (error) {
      // Waits until the report calls back, so that the popup is closed in the finally block after
      // the error has been dealt with.
      await waitFor((then) => reportError(error, then));
      return false;
    } finally {
      // Runs on each way out, including the one where the user gave up before this run had opened
      // the popup.
      await waitFor((then) => this._closeSecurisationWaitingPopup(then));
    }
  }

  getCancelationDreSelectedSecureType(): SecureType | null {
    return this.cancelationDreSelectedSecureType;
  }

  isCancelationDreDelayedDegradedSelected(): boolean {
    // The strict comparison turns undefined and null into false.
    return this.cancelationDreDelayedDegradedSecureType === true;
  }

  private async createCancelationDre(): Promise<boolean> {
    // Asked before anything is loaded, so giving up costs no request.
    const { secureType, isDelayed } = await askSecureType(this.initialDreSecureType);
    this.cancelationDreSelectedSecureType = secureType;
    this.cancelationDreDelayedDegradedSecureType = isDelayed;
    if (secureType === null) return false;

    await waitFor((then) => this._displaySecurisationWaitingPopup("Génération de la DRE d'annulation...", then));
    const context = await this.getDreCancelationContext();
    if (!context) return false;
    // Must be set before either build: cancellationGroups compares this type with that of the
    // invoice to decide about G1420.
    context.cancelationDreSecureType = secureType;
    const dre = isDelayed ? this.buildDelayedDegradedCancelationDre(context) : await this.secureCancelationDre(context);
    // A null DRE skips the save and gives false, since the step that returned it has already ended
    // the matter with the user.
    return dre !== null && this.saveCancelationDre(dre);
  }

  private async getDreCancelationContext(): Promise<Context | null> {
    const request = {
      url: "FseDre/GetDreCancelationCxt",
      params: { _invoiceId: this.invoiceId },
      dataClass: DreCancelationContext,
      waitPopupMessage: `Chargement des informations de la facture n° ${this.invoiceNumber}...`,
    };
    const result = await new Promise<ItemResult<Context>>((resolve) =>
      globals.KelmTools.Ajax.getItemResult(request, resolve),
    );
    // The error is shown and closed before null goes back, so the caller needs no message of its
    // own.
    if (!(await isSuccessElseShown(result))) return null;
    // Without data, the missing groups are reported.
    return result.Data ?? new DreCancelationContext();
  }

  private getInvoiceFsvGroups(context: Context): STSAssistanceContent {
    // May throw when the input data lacks G1321. Both callers let that rise to
    // askThenCreateCancelationDre.
    this.cancelationDreFsvGroups = cancellationGroups(context);
    return this.cancelationDreFsvGroups;
  }

  private buildDelayedDegradedCancelationDre(context: Context): FseDre {
    // No card and no service call here: the groups and the mode are packed as they are, to be
    // secured at a later time.
    const data = buildBase64(new SVDegradedDesynchoData(this.getInvoiceFsvGroups(context), DreOnly));
    return FseDre.buildToFinalizeDegradedCancelationDre(data, initialDreOf(context));
  }

  private async secureCancelationDre(context: Context): Promise<FseDre | null> {
    // Null cards short-circuit the next line, so the service isn't called. The noCards value is an
    // object and passes.
    const cards = await askForCardsInsertion(context);
    const result = cards && (await this.formatCancelationDre(context, cards));
    if (!result) return null;
    // Certificate errors are dealt with before the result is judged, so their message comes ahead
    // of a failure message.
    await waitFor((then) => this.treatFormaterFacturesResultCertificatErrors(result, then));
    // The first group that holds data wins. An empty G160 next to a filled G162 gives G162.
    const group = [result.Data?.G160, result.Data?.G161, result.Data?.G162].find(holdsData);
    if (result.isSuccess() && group) return group.toCancelationDre(initialDreOf(context), result.OS);
    // A reply without an error message of its own, such as a success with no filled group, is
    // reported as a missing output.
    await answerOf(result.toMessageBoxInfo() ?? missingOutputBox());
    return null;
  }

  private formatCancelationDre(context: Context, cards: SSVInputs): Promise<FormaterFacturesResult | null> {
    // The groups are converted before the popup text changes and before the service is called, so
    // bad input data stops the run ahead of any card work.
    const zDonneesEntree = this.getInvoiceFsvGroups(context);
    const type = context.getCancelationDreSecureTypeConvertedForSsvFormating();
    const modes = { ssvFormatMode: DreOnly, ssvSecureMode: SecureTypeHelper.toSsvInvoiceSecureMode(type) };
    updateWaitPopupMessage("Sécurisation de la DRE d'annulation...");
    return new Promise((resolve) =>
      getSanteApiManagerInstance().SSV_FormaterFactures({ ...cards, ...modes, zDonneesEntree }, resolve),
    );
  }

  private async saveCancelationDre(dre: FseDre): Promise<boolean> {
    const request = {
      url: "FseDre/SaveDreCancelation",
      params: { _dre: dre },
      waitPopupMessage: `Enregistrement de la DRE d'annulation de la facture n° ${this.invoiceNumber}...`,
    };
    return isSuccessElseShown(await new Promise((resolve) => globals.KelmTools.Ajax.getResultBase(request, resolve)));
  }
}

/**
 * Bridges callback steps to await. A step that throws at once rejects the promise, but one that
 * drops its callback would leave the caller waiting for good.
 */
const waitFor = (step: (then: () => void) => void) => new Promise<void>((resolve) => step(() => resolve()));

async function isSuccessElseShown(result: ResultBase): Promise<boolean> {
  if (!result.isSuccess()) await waitFor((then) => result.showError(then));
  return result.isSuccess();
}

/**
 * Gives null when the cards weren't obtained. An undefined type throws instead, as there would be
 * no mode to format with.
 */
async function askForCardsInsertion(context: Context): Promise<SSVInputs | null> {
  const type = context.getCancelationDreSecureTypeConvertedForSsvFormating();
  if (type === SecureType.None) {
    throw new InvalidOperationException("Le mode de sécurisation de la DRE d'annulation n'a pas été défini.");
  }
  if (!needsCard(type)) return noCards;
  return new Promise((resolve) => askForCards(type, context.Patient, context.Hp, resolve, DreType.Cancellation));
}

/**
 * Without the initial DRE there is nothing to attach the cancellation to, so this throws rather
 * than returning null.
 */
function initialDreOf({ InitiallyDre }: Context): FseDre {
  if (!InitiallyDre) throw new InvalidOperationException("La DRE initiale de la facture est introuvable.");
  return InitiallyDre;
}
