/*
 * Ties the fields, palettes, buttons and popups of the full form to its view model. Opening builds
 * them in a fixed order; from then on changes to the record come back through onRecordChanged,
 * which sends them by property name to the field rules or to an operation such as the change of
 * kind. The operations mixed into the class come from separate modules, while the controller keeps
 * the last accepted kind, the mailbox of the opening and the loaded professionals.
 */
import { eExecutePracticeMode } from "../../codes/people/substitutes/eExecutePracticeMode.js";
import { UserStatus } from "../../codes/products/UserStatus.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { WithOperations } from "../../foundation/model/WithOperations.js";
import { type HtmlElement, query } from "../../platform/elements.js";
import { GedManager } from "../../records/documents/GedManager.js";
import type { Hp } from "../../records/people/professionals/Hp.js";
import { globals } from "../../shared.js";
import * as cardReading from "./card/cardReading.js";
import { EditHpBasePageController } from "./EditHpBasePageController.js";
import { emptyColor } from "./form/agendaColors.js";
import { createColorPalettes } from "./form/colorPalettes.js";
import { cardReadOnlyClass, HpFormFields } from "./form/HpFormFields.js";
import { createHelpTooltips } from "./form/helpTooltips.js";
import * as holders from "./form/holders.js";
import * as kindChanges from "./form/kindChanges.js";
import * as transmission from "./form/transmission.js";
import type { HpEditionViewModel } from "./HpEditionViewModel.js";
import { hpPageComponents } from "./HpPageComponents.js";

/** The full form of a professional. It adds to the view model whatever needs a widget, or a question while editing. */
export class EditHpPageController extends WithOperations(
  EditHpBasePageController<HpEditionViewModel>,
  kindChanges,
  holders,
  transmission,
  cardReading,
) {
  static readonly EMPTY_COLOR = emptyColor;
  readonly CPS_READ_ONLY_CLASS = cardReadOnlyClass;
  /**
   * Both {0} are filled with the same words, such as « l'infirmier », and the line breaks are
   * HTML.
   */
  readonly executePracticeModeChangeMessage =
    "Il n'est pas possible de modifier le type de professionnel une fois {0} créé.<br/><br/>" +
    "Pour effectuer cette modification, veuillez rendre {0} inactif puis le recréer avec le type de professionel désiré.";
  readonly executePracticeModeChangeSpecificMessage =
    "Ce remplaçant avec CPS ne peut pas être converti en remplaçant sans CPS car il a déjà sécurisé des factures.";

  /** The mailbox at the opening. */
  originBalSvId: string | null = null;
  /** The kind that the page last accepted. While a question is open, the record holds the new one already. */
  oldExecutePracticeMode = eExecutePracticeMode.None;
  /** Inactive ones too; null until a load has succeeded. */
  allHps: Hp[] | null = null;
  private builtFields: HpFormFields | null = null;

  /** The colours are those that the practice's professionals have in the agenda. */
  constructor(
    readonly usedColors: string[] = [],
    readonly userNationalIdentificationNumber: string | null = null,
  ) {
    super();
  }

  /** The record under edit. */
  get hp(): Hp {
    return this._model.model;
  }

  get fields(): HpFormFields {
    if (!this.builtFields) throw new InvalidOperationException("La fiche n'a pas été initialisée.");
    return this.builtFields;
  }

  override init(): void {
    super.init();
    const viewModel = this._model;
    viewModel.initialize({ onModelPropertyChanged: (name) => this.onRecordChanged(name) });
    viewModel.initModel();
    // Read after initModel, so that whatever it sets counts as the opening state and not as a
    // change by the user.
    this.originBalSvId = viewModel.opening.mailboxId;
    this.oldExecutePracticeMode = this.hp.ExecutePracticeMode;
    this.loadHolders();

    // Must come before the calls below: several of them go through the fields getter, which throws
    // while nothing is built.
    this.builtFields = new HpFormFields(viewModel, this._page);
    createColorPalettes(viewModel, this.usedColors, this._page);
    this.onIdentificationTypeChanged(true);
    this.initButtons();
    this._onReload();
  }

  /**
   * Runs inside super.init, before the fields are built, so it works from the record and the page
   * alone.
   */
  override createTooltips(): void {
    super.createTooltips();
    createHelpTooltips(this.hp, this._page);
  }

  override _onReload(): void {
    this.fields.refreshCardFields();
  }

  private initButtons(): void {
    // This one stands among the popup's own buttons, outside the page.
    const readCard = query("#EditHp_btReadCps");
    const replacements = query("#manageReplacement", this._page);
    readCard?.addEventListener("click", () => this.readCps());
    replacements?.addEventListener("click", () => this.editReplacements());
    query("#btSelectDefaultInitials", this._page)?.addEventListener("click", () => this.hp.initInitials());
    if (globals.KelmConfig.userStatus !== UserStatus.SubstituteWithCPS) return;

    // A substitute changes neither an identification nor who replaces whom, and reads a card only into their own record.
    this.fields.lockIdentification();
    hide(replacements);
    hide(query("#editTitulaireAndExecuteBtn", this._page));
    const number = this.userNationalIdentificationNumber;
    // The button stays on the user's own stored record: with 10001234565 on both sides it is kept,
    // with 10009999999 against it, it goes. A user without a number loses it too, so two absent
    // numbers don't pass for a match.
    if (this.hp.isNew() || !number || this.hp.NationalIdentificationNumber !== number) hide(readCard);
  }

  /**
   * The names are those of the record's properties; a change to another property needs nothing
   * from the page.
   */
  private onRecordChanged(name: string): void {
    if (name === "ExecutePracticeMode") this.onExecutePracticeModeChanged();
    else if (name === "InvoicingNumber") this.fields.followInvoicingNumber();
    else if (name === "ConventionalCode") this.fields.followConventionalCode();
    else if (name === "SubstituteInvoiceMode") this.uiShowSubstituteInvoiceWarningMessage();
    else if (name === "NationalIdentificationType") this.onIdentificationTypeChanged(false);
  }

  onIdentificationTypeChanged(isOpening: boolean): void {
    // A number is bound to its type, so a change of type erases it. At the opening the two belong
    // together, and erasing would lose the stored number.
    if (!isOpening) this._model.setModel("NationalIdentificationNumber", null);
    this.fields.followIdentificationType();
    // The visibility is computed from the type, so it has to be announced again by hand.
    this._model.refresh("uiIsRppsInfosVisible");
  }

  onScanSignature(): void {
    const { ScanSignaturePageModel } = hpPageComponents();
    // Just the first image is used, and a scan that ends without one leaves the present signature
    // alone.
    GedManager.build().scan(new ScanSignaturePageModel(this.hp.Id), ([image]) => {
      if (image) this._model.setModel("Signature", image);
    });
  }
}

function hide(button: HtmlElement | null): void {
  if (button) button.hidden = true;
}
