/*
 * Searches the conventions applicable to an invoice's support, lets the user pick one and has the
 * pick validated, or offers alternatives where there is none to use. Control is a loop: `search`
 * leads to the list or to the alternatives, and `follow` either goes back to `search` on
 * `RetrySelection` or ends the selection. `found` keeps the last result between rounds and is
 * emptied whenever the rows must be read again. The callbacks of screens and requests pass through
 * `resume`, which comes from `guarded` and travels with the selection.
 */
import { AmcThirdPayingService } from "../../../codes/amc/AmcThirdPayingService.js";
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import type { CategoryCode } from "../../../codes/people/professionals/CategoryCode.js";
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import { guarded, type Resume } from "../../../foundation/exceptions/guarded.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { NullReferenceException } from "../../../foundation/exceptions/NullReferenceException.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { required } from "../../../foundation/objects/required.js";
import type { AmcNormedTablesManager } from "../../../invoicing/amc/normedTables/AmcNormedTablesManager.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import { ObservableObject } from "../../../platform/ObservableObject.js";
import type { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { withoutWaitPopup } from "../../../services/popups/withoutWaitPopup.js";
import { engine, globals } from "../../../shared.js";
import type { ScreenAnswer } from "../../../wizard/screens/Engine2UiProvider.js";
import { describeCancelledSelection, describeFruitlessSearch, findCmuDreRefusal } from "./absenceReasons.js";
import { InvoiceAmcConventionSelectorModel } from "./InvoiceAmcConventionSelectorModel.js";
import { InvoiceAmcConventionValidator } from "./InvoiceAmcConventionValidator.js";

/** Only `Selected` comes with a convention. `None` and `Cancelled` decide nothing: the caller stops. */
export type OnConventionSelected = (action: AmcConventionSelectionAction, convention: AmcConvention | null) => void;

/** One call of `selectApplicableConvention`. */
interface Selection {
  /**
   * These values stay fixed through all rounds of one selection; what changes between rounds is
   * kept in the selector's own fields.
   */
  readonly support: AmcSupportBase;
  readonly refDate: Date;
  readonly category: CategoryCode;
  readonly done: OnConventionSelected;
  readonly resume: Resume;
}

/**
 * The manager is kept with its rows, so a pick is looked up in the same tables that supplied the
 * list.
 */
interface Found {
  readonly manager: AmcNormedTablesManager;
  readonly conventions: AmcConvention[];
}

const { None, Selected, RetrySelection, ShowAmcConventionsList, Cancelled } = AmcConventionSelectionAction;

/**
 * Has the user pick the convention of one invoice or, where none can be used, choose what becomes of its
 * complementary part. It never changes the invoice.
 */
export class InvoiceAmcConventionSelector extends ObservableObject {
  /** The outcome so far: the user's last choice, or `Selected` while a pick is validated. */
  amcConventionSelectionAction = None;

  private readonly support: AmcSupportBase | null;
  private service = AmcThirdPayingService.None;
  /**
   * Kept apart from `service`, which may be `BothThirdPaying` and then doesn't tell the invoice's
   * own mode.
   */
  private isInvoiceThirdPaying = false;
  /** Null while the applicable conventions must be searched again. */
  private found: Found | null = null;

  constructor(
    private readonly billingContext: BillingContext,
    private readonly mode: PhaseAmcMode,
    private readonly invoice: Invoice,
  ) {
    super();
    // Read once: every later round works with this support.
    this.support = invoice.getMergedAmcSupport();
  }

  /** The convention that the invoice had gets no preference. */
  selectApplicableConvention(
    refDate: Date,
    isInvoiceThirdPaying: boolean,
    service: AmcThirdPayingService,
    callback: OnConventionSelected,
  ): void {
    this.isInvoiceThirdPaying = isInvoiceThirdPaying;
    this.service = service;
    // A selector can be used again, and rows found for an earlier service must not be offered for
    // this one.
    this.found = null;
    // `None` with no convention is the outcome that decides nothing, so it can't be taken for a
    // choice of the user.
    guarded(callback, [None, null], (done, resume) => {
      const support = this.support ?? required(this.invoice, "AmcSupport");
      this.search({ support, refDate, category: CategoryCodeHelper.getCategoryCode(this.invoice.Hp), done, resume });
    });
  }

  /** Always calls back true; the choice is in `amcConventionSelectionAction`. */
  selectAmcConventionAbsenceAction(reason: MessageBoxInfo, callback: (isActionSelected: boolean) => void): void {
    // The field is set before the callback runs, because the callback's boolean doesn't carry the
    // choice.
    const onChosen = (action: AmcConventionSelectionAction) => {
      this.amcConventionSelectionAction = action;
      callback(true);
    };
    guarded(onChosen, [Cancelled], (done, resume) => {
      // Must be read before `withoutWaitPopup` takes the popup away, otherwise the delay below
      // would never apply.
      const isWaiting = globals.TheWaitPopupManager.isOpen();
      withoutWaitPopup<[AmcConventionSelectionAction]>(
        (onEnded) => this.askAlternative(reason, resume, onEnded),
        (action) => {
          const goOn = globals.TheRunTracker.bind(() => done(action));
          // The wait popup gets time to appear again, before long work blocks the page.
          if (isWaiting) setTimeout(goOn, 100);
          else goOn();
        },
        resume,
      );
    });
  }

  /**
   * An invoice without a support counts as not separate.
   */
  isSeparateManagement(): boolean {
    return this.support?.isSeparateManagement() === true;
  }

  /** The modes for which the last search found a convention. */
  getThirdPayingApplicableServices(): AmcThirdPayingService {
    if (!this.found) throw new NullReferenceException("Les conventions applicables n'ont pas été chargées.");
    const { conventions } = this.found;
    // Within this method `None` is the service, hiding the selection action of the same name
    // declared above.
    const { None, ThirdPaying, OffThirdPaying, BothThirdPaying } = AmcThirdPayingService;
    const isAnyOff = conventions.some((convention) => convention.isOffThirdPaying());
    // Rows of both kinds give `BothThirdPaying`, rows of one kind give that mode, and an empty
    // result gives `None`.
    if (conventions.some((convention) => convention.isThirdPaying())) return isAnyOff ? BothThirdPaying : ThirdPaying;
    return isAnyOff ? OffThirdPaying : None;
  }

  private search(selection: Selection): void {
    // Checked again in every round and before the tables are touched, so a retry can't get past a
    // refusal.
    const refusal = findCmuDreRefusal(selection.support, selection.refDate);
    if (refusal) this.offerAlternatives(selection, refusal);
    else if (this.found?.conventions.length) this.offerConventions(selection, this.found);
    else this.loadConventions(selection);
  }

  private loadConventions(selection: Selection): void {
    const { support, category, done, resume } = selection;
    this.billingContext.getAmcNormedTablesManager(
      resume((_success, manager) => {
        // Never `RetrySelection`, under which an invoice would lose its complementary part.
        if (!manager) return done(None, null);
        // Stored even when empty, so that `getThirdPayingApplicableServices` can tell a search
        // without result, which gives `None`, from no search at all, which throws.
        this.found = { manager, conventions: manager.getApplicableConventions(support, this.service, category) };
        if (this.found.conventions.length) return this.offerConventions(selection, this.found);
        const criteria = manager.getConventionAccessCriterions();
        this.offerAlternatives(selection, describeFruitlessSearch(this.invoice, support, this.service, criteria));
      }),
    );
  }

  private offerConventions(selection: Selection, { manager, conventions }: Found): void {
    const { support, category, resume } = selection;
    const { engine2ui } = engine.UiProvider.singleton;
    // The screen receives the applicable rows and also the whole table, so its answer may be a row
    // that isn't applicable. That is why the answer is looked up again below.
    const ask = (onAnswered: ScreenAnswer<AmcConvention>) =>
      engine2ui.openRelevantConventionsRequired(conventions, manager.getAmcConventions(), onAnswered);
    withoutWaitPopup(
      ask,
      resume((success, answer) => {
        // The list was closed without a pick; what this means depends on the mode.
        if (!success) return this.leaveList(selection);
        // Set ahead of the validation. If that fails, or if the pick is refused, `follow`
        // overwrites it.
        this.amcConventionSelectionAction = Selected;
        // The screen may have changed the row, and another search its operator code.
        const key = answer?.getCompositeKey();
        // An answer without a row has no key and is treated like an inapplicable one.
        const picked = key && manager.getApplicableConventionFromCompositeKey(support, this.service, category, key);
        if (picked) this.validate(selection, manager, picked);
        else this.refuseInapplicable(selection);
      }),
      resume,
    );
  }

  private leaveList(selection: Selection): void {
    // An invoice being made needs a decision about its complementary part, so the user must choose
    // an alternative. While a formula is selected, closing the list simply ends the selection.
    if (this.mode === PhaseAmcMode.Invoicing) {
      this.offerAlternatives(selection, describeCancelledSelection(this.invoice, selection.support));
    } else if (this.mode === PhaseAmcMode.AmcFormulaSelection) selection.done(None, null);
    else throw new InvalidEnumException("KelmEnums.PhaseAmcMode", this.mode);
  }

  private refuseInapplicable(selection: Selection): void {
    // Makes the retry search the tables again instead of showing the same result.
    this.found = null;
    showAndCallback(
      "La convention sélectionnée n'est pas applicable.\n\nVeuillez sélectionner une autre convention.",
      "Convention non applicable",
      MessageBoxButtons.Ok,
      MessageBoxIcon.Error,
      selection.resume(() => this.follow(selection, RetrySelection)),
    );
  }

  /**
   * The validator gets the selector itself, unlike the one used for a recorded convention, which
   * works without questions.
   */
  private validate(selection: Selection, manager: AmcNormedTablesManager, picked: AmcConvention): void {
    new InvoiceAmcConventionValidator(false, this).validateConvention(
      picked,
      selection.support,
      this.isInvoiceThirdPaying,
      selection.resume((success, action, validated) => {
        // A failure without a choice becomes a retry; passed on as it is, `None` would end the
        // selection. An action chosen during validation is followed unchanged.
        if (!success) return this.follow(selection, action === None ? RetrySelection : action);
        // Comes before the callback, so that the table already holds the validated row when the
        // caller goes on.
        manager.updateConventionToLoaded(validated);
        selection.done(Selected, validated);
      }),
    );
  }

  private offerAlternatives(selection: Selection, reason: MessageBoxInfo): void {
    this.selectAmcConventionAbsenceAction(
      reason,
      selection.resume(() => this.follow(selection, this.amcConventionSelectionAction)),
    );
  }

  /**
   * `RetrySelection` stays inside the selector and leads to another round. Every other action
   * reaches the caller, without a convention.
   */
  private follow(selection: Selection, action: AmcConventionSelectionAction): void {
    this.amcConventionSelectionAction = action;
    if (action === RetrySelection) this.search(selection);
    else selection.done(action, null);
  }

  /**
   * Calls itself after the list of conventions has been shown: the user comes back to the same
   * reason and choices, and `onChosen` runs only once a real choice is made.
   */
  private askAlternative(
    reason: MessageBoxInfo,
    resume: Resume,
    onChosen: (action: AmcConventionSelectionAction) => void,
  ): void {
    engine.UiProvider.singleton.engine2ui.openSelectAmcConventionAbsenceActionRequired(
      new InvoiceAmcConventionSelectorModel(this.invoice, this.service, this.isInvoiceThirdPaying, reason),
      resume((success, action) => {
        // A screen closed without success counts as `Cancelled`, whatever action came with it.
        if (!success) return onChosen(Cancelled);
        if (action !== ShowAmcConventionsList) return onChosen(action);
        // The user opens the list to add the missing convention, so the tables are read again.
        this.found = null;
        // Must come before the list opens. Emptying `found` matters too: after a cancelled pick it
        // still holds rows, and a later retry would offer those instead of the updated ones.
        this.billingContext.resetAmcNormedTablesManager();
        this.billingContext.showAmcConventionsList(resume(() => this.askAlternative(reason, resume, onChosen)));
      }),
    );
  }
}
