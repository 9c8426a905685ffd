/*
 * Base of the rows in the unloading list, holding the state that they share: treatment, lock,
 * check mark and texts. The treatment leads: once makeStateSync has been called, each change event
 * on it recomputes the other three and then calls the onTreatmentChange hook. Rows are built from
 * a fresh value or restored from stored data by finalizeCtorMappings, which gives the group its
 * class back. Subclasses supply syncWithServer, which throws here.
 */
import { CacheType, CacheTypeHelper } from "../../../../codes/cards/CacheType.js";
import { TlaCacheTreatment } from "../../../../codes/cards/TlaCacheTreatment.js";
import { TlaCacheTreatmentHelper } from "../../../../codes/cards/TlaCacheTreatmentHelper.js";
import type { TlaUnloadingListItemType } from "../../../../codes/cards/TlaUnloadingListItemType.js";
import { chooseBy } from "../../../../foundation/enums/chooseBy.js";
import { AbstractMethodException } from "../../../../foundation/exceptions/AbstractMethodException.js";
import { InvalidEnumException } from "../../../../foundation/exceptions/InvalidEnumException.js";
import type { MessageBoxInfo } from "../../../../foundation/messages/MessageBoxInfo.js";
import type { Checkable } from "../../../../foundation/model/CheckableItem.js";
import { buildWithProperties } from "../../../../foundation/model/Prototype.js";
import { WithChanges } from "../../../../platform/ObservableObject.js";
import { Cache } from "../../../core/Cache.js";
import { Group101 } from "../../vitale/Group101.js";
import { Group72 } from "../Group72.js";
import type { TlaCacheValue } from "./TlaCacheValue.js";

/** What the user is to be told, and a flag whose meaning depends on the kind of row. */
export type SyncCallback = (problem: MessageBoxInfo | MessageBoxInfo[] | null, flag: boolean) => void;

const typeEnumName = "KelmEnums.CacheType";

/** An invoice of the workstation is on the server already. */
const isStored = chooseBy<CacheType, boolean>(typeEnumName, {
  [CacheType.FseTla]: true,
  [CacheType.TlaBeneficiary]: true,
  [CacheType.FsePdT]: false,
});

/**
 * A row of the list of what a portable reader has unloaded. The user chooses a treatment for each row, and the
 * checked rows are then carried out.
 */
export class TlaCache extends WithChanges(Cache) implements Checkable {
  declare Value: TlaCacheValue | null;
  /**
   * Decides whether the row can be stored, which class its group is rebuilt with and whether it
   * has a menu. It stays unset when the constructor gets no value.
   */
  Type?: CacheType;

  /** Of the holder. */
  invoicingNumber: string | null = null;
  unloadDate: Date | null = null;
  /**
   * Assigning this directly leaves the lock, check mark and text as they were; go through set or
   * setTreatmentAndCheckAndLock to keep them in step.
   */
  treatment: TlaCacheTreatment = TlaCacheTreatment.Undefined;
  treatmentDescription = "";
  /** Markup. */
  description = "";

  id = "";
  groupId = 0;
  /**
   * A row starts locked and unchecked, and stays so until a treatment says otherwise.
   */
  isLocked = true;
  isChecked = false;
  isCheckable = true;
  lockedMessage = "blabla";

  constructor(value: TlaCacheValue | null = null) {
    super(value);
    if (!value) return;
    // The field initialisers run straight after super and set this to null, so the value has to be
    // copied here, below them.
    this.invoicingNumber = value.invoicingNumber;
    // The kind is found from the class of the group, so a plain object of the same shape would
    // leave Type unset.
    if (value.group instanceof Group101) this.Type = CacheType.TlaBeneficiary;
    else if (value.group instanceof Group72) this.Type = CacheType.FseTla;
  }

  override finalizeCtorMappings(source?: object): void {
    super.finalizeCtorMappings(source);
    this.id = this.Id ?? "";
    this.unloadDate = this.TimeStamp;
    // FsePdT is refused, because such a row isn't stored and so can't be restored.
    if (!isStored(this.Type)) throw new InvalidEnumException(typeEnumName, this.Type);
    if (!this.Value) return;
    this.invoicingNumber = this.Value.invoicingNumber;
    // Restored data has no methods. Type picks the class, and the group is rebuilt with it so that
    // calls on the group work again.
    const group = buildWithProperties(this.Value.group, CacheTypeHelper.getCtor(this.Type));
    // A new object is assigned and the one that was read stays unchanged.
    this.Value = { ...this.Value, group };
  }

  isFromCache(): boolean {
    return true;
  }

  getType(): TlaUnloadingListItemType {
    return CacheTypeHelper.toTlaUnloadingListItemType(this.Type);
  }

  isSaveable(): boolean {
    return isStored(this.Type);
  }

  isMultiplePatient(): boolean {
    throw new AbstractMethodException(this, "isMultiplePatient");
  }

  /** Carries the treatment out. */
  syncWithServer(_deletesCache: boolean, _callback: SyncCallback): void {
    throw new AbstractMethodException(this, "syncWithServer");
  }

  /** The flag of the callback says whether the deletion was asked for, not how it went. */
  deleteCache(deletesCache: boolean, callback: SyncCallback): void {
    // When deletion was asked for, the flag is true even if it failed; the first argument tells of
    // the failure.
    if (deletesCache) Cache.delete(this, (failure) => callback(failure, true));
    else callback(null, false);
  }

  /** From now on the row follows its treatment. */
  makeStateSync(): void {
    // Only the text is set straight away. The lock and check mark keep their values until the
    // treatment next changes.
    this.treatmentDescription = TlaCacheTreatmentHelper.toText(this.treatment);
    this.bind("change", ({ field }) => {
      // The set calls below raise change events of their own, and this test keeps them from
      // running the handler again.
      if (field !== "treatment") return;
      this.set("isLocked", TlaCacheTreatmentHelper.isLocked(this.treatment));
      this.set("isChecked", TlaCacheTreatmentHelper.isChecked(this.treatment));
      this.set("treatmentDescription", TlaCacheTreatmentHelper.toText(this.treatment));
      // Comes last, so that an override finds the row up to date and may itself set another
      // treatment.
      this.onTreatmentChange();
    });
  }

  /**
   * A hook for subclasses; by default a change of treatment has no further effect.
   */
  onTreatmentChange(): void {}

  setTreatmentAndCheckAndLock(treatment: TlaCacheTreatment, raisesEvent = false): void {
    this.setTreatment(treatment, raisesEvent);
    // Reads the treatment afresh, so if a listener has replaced it during the event, the flags
    // follow the final one.
    this.updateCheckedAndLockedState();
  }

  /** Over a long list the events are slow. */
  setTreatment(treatment: TlaCacheTreatment, raisesEvent = false): void {
    // The silent way also leaves treatmentDescription as it was, since only the listener of
    // makeStateSync renews it.
    if (raisesEvent) this.set("treatment", treatment);
    else this.treatment = treatment;
  }

  updateCheckedAndLockedState(): void {
    // Plain assignments raise no events, so a view that is already bound isn't told of them.
    this.isChecked = TlaCacheTreatmentHelper.isChecked(this.treatment);
    this.isLocked = TlaCacheTreatmentHelper.isLocked(this.treatment);
  }

  getDescriptionTemplate(): string {
    // The description goes in as markup without escaping, so whoever fills it must escape names
    // and other text.
    return `<span>${this.description}</span>`;
  }

  getHpInvoicingNumber(): string | null {
    return this.invoicingNumber;
  }

  isActionExecutionAllowed(): boolean {
    return this.isChecked;
  }

  hasGridMenu(): boolean {
    // The menu is for checked beneficiary rows; FSE and workstation invoice rows don't get one.
    return this.isActionExecutionAllowed() && this.Type === CacheType.TlaBeneficiary;
  }

  /**
   * Returns the exception instead of throwing it, so the caller's own `throw` shows that the
   * branch ends there.
   */
  protected unhandledTreatment(treatment = this.treatment): InvalidEnumException {
    return new InvalidEnumException("KelmEnums.TlaCacheTreatment", treatment);
  }
}
