/*
 * Keeps an accountancy that is being edited consistent with its type. A change made through
 * `setModel` arrives in `onPropertyChanged`; a new type runs `onTypeChanged`, which updates the
 * professionals' modes, the page's bindings, the tooltip, the tax report, the identity fields and
 * the initials, in that order. That work calls `setModel` again, so `onPropertyChanged` is entered
 * anew for the fields that it clears or fills. The page hands over the edit mode, the names to
 * pre-fill and the grid after construction.
 */
import { eAccountancyTypeHelper } from "../../codes/accountancy/eAccountancyType.js";
import { eEditableListAction } from "../../codes/dialogs/eEditableListAction.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import { toObservable } from "../../foundation/model/Observable.js";
import { query } from "../../platform/elements.js";
import type { ObservableArray } from "../../platform/ObservableArray.js";
import { Accountancy } from "../../records/accountancy/Accountancy.js";
import type { AccountancyHp } from "../../records/accountancy/AccountancyHp.js";
import { AccountancyHpItem } from "../../records/accountancy/AccountancyHpItem.js";
import type { AccountancyUserRight } from "../../records/accountancy/AccountancyUserRight.js";
import { EditionViewModel } from "../../services/edition/EditionViewModel.js";
import { getWidget } from "../../services/widgets/getWidget.js";
import { Tooltip } from "../../services/widgets/menus/Tooltip.js";
import { globals } from "../../shared.js";
import { findInputs, setRequired } from "./pageInputs.js";
import type { PageGrid } from "./pageServices.js";

const { ACCOUNTANCY_TYPE, LAST_NAME, FIRST_NAME, KIND_TYPE, STRUCTURE_NAME, INITIALS } = Accountancy.properties;

/** Edits an accountancy: its type, the identity that goes with it, its professionals and its users. */
export class EditAccountancyViewModel extends EditionViewModel<Accountancy> {
  /** All three follow from the type. */
  static readonly properties = {
    ACCOUNTANCY_TYPE_SELECTED: "isAccountancyTypeSelected()",
    IS_PERSONAL_ACCOUNTANCY_VISIBLE: "isPersonalAccountancyVisible()",
    UNPAID_FIELDSET_NAME: "getUnpaidFieldsetName()",
  } as const;

  AccountancyHpItems: ObservableArray<AccountancyHpItem>;
  AccountancyUserRights: AccountancyUserRight[];
  AuthorizedUserIds: ObservableArray<string | null>;
  mustSetRequiredOnSiretField: boolean;

  // The page sets these.
  editMode?: eEditableListAction;
  prefilledAccountancy?: Pick<Accountancy, "LastName" | "FirstName" | "KindType"> | null;
  accountancyHpGrid?: { gridAccountancyHps: Pick<PageGrid<AccountancyHpItem>, "refresh"> };

  constructor(accountancy: object | null, Class: Constructor<Accountancy> = Accountancy, isSiretRequired = false) {
    super(accountancy, Class);
    const { AccountancyHps: hps, AccountancyUserRights: rights } = this.model;
    this.mustSetRequiredOnSiretField = isSiretRequired;
    this.AccountancyHpItems = toObservable(hps.map((hp) => toItem(hp, this.model)));
    // Existing rights stay in the model's own array, so that the page edits the model itself; an
    // empty list is replaced by a new observable one.
    this.AccountancyUserRights = rights.length > 0 ? rights : toObservable<AccountancyUserRight>([]);
    this.AuthorizedUserIds = toObservable(rights.map((right) => right.AuthorizedUserId));
  }

  /** The page calls it once its inputs exist. */
  init(): void {
    if (this.mustSetRequiredOnSiretField) setRequired(findInputs("ntbSiretNumber"), true);
  }

  defaultInitialClick(): void {
    this.model.initInitials();
  }

  isAccountancyTypeSelected(): boolean {
    // Compares with null, so that a type with the value 0 would count as selected.
    return this.model.AccountancyType != null;
  }

  isPersonalAccountancyVisible(): boolean {
    return this.model.isPersonal();
  }

  getUnpaidFieldsetName(): string {
    if (this.model.isPersonal()) return "Intégration des paiements";
    return `${globals.KelmConfig.getProfessionName(false, false, true)} de la société`;
  }

  getTitle(): string {
    return this.editMode === eEditableListAction.New ? "Nouvelle compta" : "Modification de compta";
  }

  /** The identity that the page hides is cleared, so that it isn't saved unseen. */
  setRequiredField(): void {
    const isPersonal = this.model.isPersonal();
    setRequired(findInputs("tbLastName", "tbFirstName"), isPersonal);
    setRequired(findInputs("tbStructureName"), !isPersonal);
    const hidden = isPersonal ? [STRUCTURE_NAME] : [LAST_NAME, FIRST_NAME, KIND_TYPE];
    // Runs before the pre-filling below. A hidden name is never one that the type shows, so these
    // calls don't touch the initials.
    for (const name of hidden) this.setModel(name, null);
    if (isPersonal && this.editMode === eEditableListAction.New) this.prefillPersonalAccountancy();
  }

  override onPropertyChanged(name: string): void {
    if (name === ACCOUNTANCY_TYPE) this.onTypeChanged();
    // Only a name that the current type shows can fill the initials, and only while they are
    // empty: once "Cabinet de soins" has given "CDS", a change to "Les Lilas" leaves them.
    const isShownName = this.model.isPersonal() ? name === FIRST_NAME || name === LAST_NAME : name === STRUCTURE_NAME;
    if (isShownName && !this.model.Initials) this.model.initInitials();
  }

  initUnpaidToolTip(): void {
    const button = this.model.isPersonal() ? query("#unpaidForPersonalAccountancy-infos-help-bt") : null;
    // The type can change many times on one page, so a button that already has its tooltip is left
    // alone.
    if (!button || getWidget(button, Tooltip)) return;
    const content =
      '<div style="text-align: left; width: 350px">' +
      `Pourquoi ajouter un autre ${globals.KelmConfig.getProfessionName(false, true)} ?<br /><br />` +
      "Cette situation vous concerne si vous avez changé de numéro de facturation et que vous souhaitez conserver une seule compta pour ces deux activités." +
      "</div>";
    new Tooltip(button, { content, position: "right" });
  }

  prefillPersonalAccountancy(): void {
    const source = this.prefilledAccountancy;
    if (source) for (const name of [LAST_NAME, FIRST_NAME, KIND_TYPE]) this.setModel(name, source[name]);
  }

  private onTypeChanged(): void {
    const type = this.model.AccountancyType;
    // Each item gets the type even when it is null, because this call also gives an item its own
    // mode back after a type that forced one.
    for (const item of this.AccountancyHpItems) item.setForcedIntegrationMode(type);
    this.accountancyHpGrid?.gridAccountancyHps.refresh();
    // These bindings are method calls and not fields that get assigned, so their change has to be
    // announced by hand.
    for (const binding of Object.values(EditAccountancyViewModel.properties)) this.change(binding);
    this.initUnpaidToolTip();
    this.model.TaxReturnReportType =
      type == null ? null : eAccountancyTypeHelper.getAccountancyTaxReturnReportType(type);
    this.setRequiredField();
    // Has to follow `setRequiredField`. If the initials are empty, pre-filling Martin, Luc sets
    // the last name first and fills them before the first name is there; the first name then finds
    // them taken. Computing them again here gives "LM". For a company they are emptied, so that
    // the structure name can fill them.
    if (this.model.isPersonal()) this.model.initInitials();
    else this.setModel(INITIALS, "");
  }
}

function toItem(hp: AccountancyHp, { AccountancyType }: Accountancy): AccountancyHpItem {
  const { Id, HpFullName, HpId, UserId, HpOrUserHasInvalidLink, TimeStamp, TimeStampDatas } = hp;
  const item = new AccountancyHpItem();
  Object.assign(item, { Id, HpFullName, HpId, UserId, HpOrUserHasInvalidLink, TimeStamp, TimeStampDatas });
  item.hpEditable = false;
  // The stored mode is handed over together with the type and isn't copied above, so that a type
  // that forces a mode does so from the start.
  item.setForcedIntegrationMode(AccountancyType, hp.IntegrationMode);
  return item;
}
