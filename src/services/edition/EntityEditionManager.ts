/*
 * Takes one record through lookup, popup, saving and deletion for the controller a subclass names.
 * `new` and `edit` share one path: `getPrefixFor` yields the address prefix, `lookUp` reads or
 * makes the record, `withRecord` hands it on, and `openPopup` builds the view model and wires the
 * buttons, whose clicks lead to `save` or `deleteFromPopup`. Expected failures travel as message
 * boxes to the callbacks of the options, or in the outcome that is returned. The module-wide
 * `newest` is shared by all managers, so that a doubled request can be recognised whichever
 * instance received it.
 */
import { eEditableListAction } from "../../codes/dialogs/eEditableListAction.js";
import { ArgumentNullException } from "../../foundation/exceptions/ArgumentNullException.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { toMessageBoxInfo } from "../../foundation/exceptions/toMessageBoxInfo.js";
import * as Guid from "../../foundation/identifiers/Guid.js";
import { type ClickHandler, type ClosePopup, closeThen, untilClosed } from "../../foundation/messages/clickHandlers.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import type { ResultBase } from "../../foundation/requests/ResultBase.js";
import type { MedicalObject } from "../../records/core/MedicalObject.js";
import { globals } from "../../shared.js";
import { failureBox } from "../pageControllers/failureBox.js";
import { PopupSavePageContext } from "../popups/PopupSavePageContext.js";
import { DeleteItemResult } from "./DeleteItemResult.js";
import { EditItemReturnType } from "./EditItemReturnType.js";
import type {
  CreationOptions,
  DeletionOutcome,
  EditionOptions,
  LookupOutcome,
  RecordEditor,
  SavingOptions,
} from "./editionOptions.js";

const { New, Copy, Edit, Consult } = eEditableListAction;

/**
 * Left out, it counts as `Entity` when the record is saved.
 */
type Returning = { desiredReturnType?: EditItemReturnType };

type PopupOptions<Entity> = SavingOptions<Entity, object> &
  Pick<EditionOptions<Entity, object>, "canceled" | "deleted"> &
  Returning;

/** What the newest popup was opened for: a page, and the record or its identifier. */
let newest: { readonly url?: string; readonly wanted: unknown } | null = null;

/** Nothing covers the page until the record is there, so an impatient user may ask for its popup twice. */
class EditionPopupContext extends PopupSavePageContext {
  /**
   * Kept as a reference: each opening assigns a new object to `newest`, so a different reference
   * later means that some popup has opened since this click.
   */
  private readonly newestBefore = newest;

  /**
   * Must run at the click, before the lookup starts, because the state of `newest` is captured
   * here. `wanted` is an identifier, a record, or null for a new one.
   */
  constructor(readonly wanted: unknown) {
    super();
  }

  /** The reply to the second click may also come once the first popup is closed again. */
  isRepeated(): boolean {
    // Two quick clicks on record "a" both start with `newest` null. The first reply opens its
    // popup and sets `newest`; the second then finds another reference with the same address and
    // "a", and is dropped. A click made after that opening captures the new reference and may open
    // the record again. The address holds the mode, so consulting and editing one record are
    // different requests.
    return newest !== this.newestBefore && newest?.url === this.url && newest?.wanted === this.wanted;
  }
}

/**
 * Creates, copies, edits, shows and deletes the records of one controller of the server, in a popup of a web page.
 * It shows no failure itself: the caller receives its box.
 */
export abstract class EntityEditionManager<Entity extends MedicalObject, ListItem extends object = object> {
  /** Asked at each operation. The box says why no address can be built. */
  abstract getAreaUrlPrefixWithoutEndingSlash(): { mbi?: MessageBoxInfo | null; value?: string | null };
  /**
   * The part of every address between the prefix and the action.
   */
  abstract getControllerName(): string;
  /**
   * Instantiated without arguments for a new record, and given to requests as the class of the
   * data they return.
   */
  abstract getEntityClass(): Constructor<Entity>;
  /**
   * Asked only when a save is to return a list item.
   */
  abstract getListItemClass(): Constructor<ListItem>;
  /** With null no popup opens, and the operation ends in silence. */
  abstract buildViewModel(
    record: Entity,
    mode: eEditableListAction,
    callback: (viewModel: RecordEditor<Entity> | null) => void,
  ): void;
  /**
   * Asked only after `checkBeforeDeletion` has succeeded. False ends the deletion as `Canceled`,
   * with no request sent.
   */
  abstract confirmDeletion(record: Entity): PromiseLike<boolean>;

  /**
   * Lets each record pass unless a subclass overrides it. Any result but `Success` stops the
   * deletion before the user is asked, and reaches the caller unchanged.
   */
  checkBeforeDeletion(_record: Entity): PromiseLike<DeletionOutcome> {
    return Promise.resolve({ mbi: null, result: DeleteItemResult.Success });
  }

  /**
   * The signature ties what `saved` receives to the class requested from the server. The return
   * type stands after the spread, so that it wins over one already in the options.
   */
  newAndReturnEntity(options: CreationOptions<Entity, Entity>): void {
    this.new({ ...options, desiredReturnType: EditItemReturnType.Entity });
  }

  newAndReturnListItem(options: CreationOptions<Entity, ListItem>): void {
    this.new({ ...options, desiredReturnType: EditItemReturnType.ListItem });
  }

  editAndReturnEntity(options: EditionOptions<Entity, Entity>): void {
    this.edit({ ...options, desiredReturnType: EditItemReturnType.Entity });
  }

  editAndReturnListItem(options: EditionOptions<Entity, ListItem>): void {
    this.edit({ ...options, desiredReturnType: EditItemReturnType.ListItem });
  }

  /**
   * Without `copy` the popup gets a fresh record; with it, `copyId` is required and is read from
   * the server first.
   */
  new(options: CreationOptions<Entity, object> & Returning): void {
    const { copy, copyId } = options;
    // Comes first because it throws when `saved` is absent; the code below calls `saved` without
    // checking it.
    const prefix = this.getPrefixFor(options);
    if (prefix === null) return;
    if (copy && Guid.isNullOrEmpty(copyId)) {
      options.saved(new MessageBoxInfo("_options.copyId est null ou vide", ""), null);
      return;
    }
    const wanted = copy ? copyId : null;
    const popup = new EditionPopupContext(wanted);
    this.withRecord(this.lookUp(prefix, wanted), options, (record) => {
      // Cuts the copy loose from its source. With the source's `Id` still there, the next line
      // would choose `Edit` and not `Copy`.
      if (copy) Object.assign(record, { Id: null, TimeStampDatas: null });
      // A record whose class already gives it an `Id` on creation opens in `Edit`, though nothing
      // was read.
      const mode = Guid.isNullOrEmpty(record.Id) ? (copy ? Copy : New) : Edit;
      // Creation has nothing to delete: without `deleted`, `openPopup` wires no deletion, and
      // without `canceled`, cancelling calls nothing of the caller's.
      this.openPopup(popup, prefix, record, mode, { ...options, canceled: undefined, deleted: undefined });
    });
  }

  /**
   * An identifier is read from the server, a record is taken as it is, and null leads to a new
   * one.
   */
  edit(options: EditionOptions<Entity, object> & Returning): void {
    const prefix = this.getPrefixFor(options);
    if (prefix === null) return;
    const popup = new EditionPopupContext(options.modelIdOrInstance);
    this.withRecord(this.lookUp(prefix, options.modelIdOrInstance), options, (record) => {
      // Either the caller or the record can impose `Consult`, but a record without an `Id` opens
      // as `New` even then.
      const savedMode = options.isReadOnly || record.isReadOnly() ? Consult : Edit;
      this.openPopup(popup, prefix, record, Guid.isNullOrEmpty(record.Id) ? New : savedMode, options);
    });
  }

  /** Reads a record with `get`, and else makes a new one. No popup opens. */
  async buildOrGetItem(options: { get?: boolean; id?: string | Entity | null }): Promise<LookupOutcome<Entity>> {
    const { mbi, value } = this.getAreaUrlPrefixWithoutEndingSlash();
    // `id` counts only together with `get`; with `get` and a null `id` the result is still a new
    // record.
    return mbi ? { mbi, model: null } : this.lookUp(value ?? "", options.get ? options.id : null);
  }

  /**
   * Reports each outcome through `deleted`, a cancellation included. The error handler is the
   * second argument of `then`, so an exception thrown by `deleted` itself doesn't call it a second
   * time.
   */
  deleteItem(record: Entity, deleted: (outcome: DeletionOutcome) => void): void {
    const { mbi, value } = this.getAreaUrlPrefixWithoutEndingSlash();
    if (mbi) deleted(failedDeletion(mbi));
    else
      this.tryDeletion(value ?? "", record).then(deleted, (error) => deleted(failedDeletion(toMessageBoxInfo(error))));
  }

  /**
   * With the controller "Prescriber", prefix "Area" and action "GetItem" give
   * "Area/Prescriber/GetItem"; an empty or null prefix gives "Prescriber/GetItem".
   */
  buildUrl(prefix: string | null | undefined, action: string): string {
    return `${prefix ? `${prefix}/` : ""}${this.getControllerName()}/${action}`;
  }

  /**
   * Maps the return type to the class of the saved item, and throws for any other value.
   */
  getDesiredType(returnType: EditItemReturnType): Constructor<object> {
    if (returnType === EditItemReturnType.Entity) return this.getEntityClass();
    if (returnType === EditItemReturnType.ListItem) return this.getListItemClass();
    throw new InvalidEnumException("EditItemReturnType", returnType);
  }

  /** Null once the caller has been told why there is none. */
  private getPrefixFor(options: SavingOptions<Entity, object>): string | null {
    if (!options.saved) throw new ArgumentNullException("_options.saved");
    const { mbi, value } = this.getAreaUrlPrefixWithoutEndingSlash();
    // An empty prefix is valid, so callers must test for null and not for falsiness.
    if (!mbi) return value ?? "";
    options.saved(mbi, null);
    return null;
  }

  /**
   * Resolves with a box or a record. Only a string causes a request; a record passed in comes back
   * as the same object.
   */
  private async lookUp(prefix: string, wanted: string | Entity | null | undefined): Promise<LookupOutcome<Entity>> {
    const dataClass = this.getEntityClass();
    if (typeof wanted !== "string") return { mbi: null, model: wanted ?? new dataClass() };
    // `copy` is false even when a copy is wanted, since `new` clears the identity itself.
    const request = { url: this.buildUrl(prefix, "GetItem"), params: { _id: wanted, copy: false }, dataClass };
    return new Promise((resolve) => {
      globals.KelmTools.Ajax.getItemResult(request, (result) => {
        // A successful reply without data counts as a failure too, so `open` is not called with
        // null.
        const model = result.isSuccess() ? (result.Data as Entity | null) : null;
        resolve({ mbi: model ? null : failureBox(result), model });
      });
    });
  }

  /** Goes on in a later turn, also where nothing had to be read. */
  private withRecord(
    lookup: Promise<LookupOutcome<Entity>>,
    options: SavingOptions<Entity, object>,
    open: (record: Entity) => void,
  ): void {
    lookup
      .then(({ mbi, model }) => {
        // An exception thrown in here, for example while the view model is built, is turned into a
        // box below and ends in `saved`.
        if (model) open(model);
        return mbi;
      })
      .catch(toMessageBoxInfo)
      .then((mbi) => mbi && options.saved(mbi, null));
  }

  private openPopup(
    context: EditionPopupContext,
    prefix: string,
    record: Entity,
    mode: eEditableListAction,
    options: PopupOptions<Entity>,
  ): void {
    context.dynamicSize = options.dynamicSize ?? false;
    // Set before the view model is built, because `isRepeated` compares this address.
    context.url = this.buildUrl(prefix, `EditItem?mode=${mode}`);
    this.buildViewModel(record, mode, (viewModel) => {
      if (!viewModel || context.isRepeated()) return;
      // Recorded in the same turn as the check above, so that no other callback can slip in
      // between.
      newest = { url: context.url, wanted: context.wanted };
      options.buildedViewModel?.(viewModel);
      context.model = viewModel;
      // A reply that comes once « Annuler » has closed the popup would close the page beneath.
      const guard = (onClick: ClickHandler) => untilClosed(onClick, context.showing);
      context.onCanceled = guard(closeThen(() => options.canceled?.()));
      // Consulting wires neither saving nor deletion.
      if (mode === Consult) context.buttonTextCancel = "Fermer";
      else {
        context.buttonTextSave = options.saveTextButton ?? context.buttonTextSave;
        // A new record would be stored twice.
        context.onSave = guard((close) => this.save(viewModel, options, close));
        // The caller allows deletion by passing `deleted`.
        if (options.deleted) context.onDelete = guard((close) => this.deleteFromPopup(viewModel.model, options, close));
      }
      globals.ThePopupManager.openPopup(context);
    });
  }

  /**
   * `preparedModelToSave` runs first and can still change what is sent. The prefix is asked for
   * again, and a box in its place ends the save before any request.
   */
  private save(viewModel: RecordEditor<Entity>, options: PopupOptions<Entity>, close: ClosePopup): void {
    options.preparedModelToSave?.(viewModel);
    const prefix = this.getPrefixFor(options);
    if (prefix === null) return;
    const { desiredReturnType = EditItemReturnType.Entity } = options;
    const request = {
      url: this.buildUrl(prefix, "SaveItem"),
      params: { _toSave: viewModel.model, _desiredReturnType: desiredReturnType },
      dataClass: this.getDesiredType(desiredReturnType),
      waitPopupMessage: "Enregistrement...",
    };
    globals.KelmTools.Ajax.saveItem(request, (result) => {
      // Success without an item is handled as a failure, because `saved` would have no record to
      // pass on.
      if (result.isSuccess() && result.Item) return close(true, () => options.saved(null, result.Item));
      close(false);
      options.saved(failureBox(result), null);
    });
  }

  /**
   * Success closes the popup and reports null, a cancellation only shows a notice, and any other
   * result passes its box to `deleted` without closing.
   */
  private deleteFromPopup(record: Entity, options: PopupOptions<Entity>, close: ClosePopup): void {
    this.deleteItem(record, ({ mbi, result }) => {
      if (result === DeleteItemResult.Success) close(true, () => options.deleted?.(null));
      else if (result === DeleteItemResult.Canceled) globals.TheNotifier.info("Suppression annulée");
      else options.deleted?.(mbi);
    });
  }

  /**
   * The order matters: check, question, request. The user isn't asked about a record that can't be
   * deleted, and nothing is sent before the answer.
   */
  private async tryDeletion(prefix: string, record: Entity): Promise<DeletionOutcome> {
    const check = await this.checkBeforeDeletion(record);
    if (check.result !== DeleteItemResult.Success) return check;
    if (!(await this.confirmDeletion(record))) return { mbi: null, result: DeleteItemResult.Canceled };
    const url = this.buildUrl(prefix, "DeleteItem");
    const request = { url, params: { id: record.Id }, waitPopupMessage: "Suppression..." };
    // The promise has no reject path for a refusal: such a reply resolves as well, and `isSuccess`
    // tells them apart.
    const reply = await new Promise<ResultBase>((resolve) => globals.KelmTools.Ajax.getResultBase(request, resolve));
    return reply.isSuccess() ? { mbi: null, result: DeleteItemResult.Success } : failedDeletion(failureBox(reply));
  }
}

/**
 * A constant below the class is enough, since it is only read when methods run, after the module
 * has loaded.
 */
const failedDeletion = (mbi: MessageBoxInfo): DeletionOutcome => ({ mbi, result: DeleteItemResult.Error });
