/*
 * Creates the input widgets of a professional's form and keeps their masks, lists and locks in
 * line with the record. The constructor builds them once; the other public methods are for use
 * after a change, and most read the model again, so it must already hold the new value. A widget
 * whose element isn't on the page is null, and calls on it are skipped. Outside the full HTML mode
 * `web` is null, which leaves out most of the enabling and disabling.
 */
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import { NationalIdentificationTypeHelper } from "../../../codes/people/professionals/NationalIdentificationType.js";
import { TsRuntimeMode } from "../../../foundation/environment/TsRuntimeMode.js";
import { type HtmlElement, query, queryAll, type Searchable } from "../../../platform/elements.js";
import { createHpKindTypeDDl } from "../../../services/professionals/HpHelper.js";
import { DropDownList } from "../../../services/widgets/inputs/DropDownList.js";
import { MaskedTextBox } from "../../../services/widgets/inputs/maskedText.js";
import { phoneNumberInternational } from "../../../services/widgets/inputs/phoneInput.js";
import { globals } from "../../../shared.js";
import type { HpEditionViewModel } from "../HpEditionViewModel.js";
import { type CodeCombo, hpPageComponents } from "../HpPageComponents.js";

/** Marks a field whose tooltip tells why it is disabled. */
export const cardReadOnlyClass = "cpsRoTooltip";

/** A substitute's number may have a letter in second place. */
const cardNumberMask = "0A0000000";

interface WebWidgets {
  zid: CodeCombo;
  convention: CodeCombo;
  identificationNumber: MaskedTextBox | null;
}

/** The widgets of a professional's form, and which of them the user may change. */
export class HpFormFields {
  /**
   * The speciality and zik combos are created in every mode, but enabled or disabled only when
   * `web` exists.
   */
  private readonly speciality: CodeCombo;
  private readonly zik: CodeCombo;
  private readonly identificationType: DropDownList | null;
  private readonly invoicingNumber: MaskedTextBox | null;
  /** Only the full web version has them, and only there are widgets enabled and disabled as the record changes. */
  private readonly web: WebWidgets | null;

  /**
   * Parameter properties are assigned before the body runs, so the helpers called from it can
   * already use `form` and `page`.
   */
  constructor(
    private readonly form: HpEditionViewModel,
    private readonly page: Searchable,
  ) {
    const components = hpPageComponents();
    createHpKindTypeDDl("#kindTypeCmb");
    this.createLocalityCombo();
    this.speciality = components.createSpecialityCombo("#specialityCmb");
    components.createRegionCodeCombo("#regionCodeCmb");
    this.zik = components.createZikCombo("#zikCmb");
    // The mode is read only here; later methods test `web` instead.
    this.web = globals.KelmConfig.tsRuntimeMode === TsRuntimeMode.FullHtml ? this.createWebWidgets() : null;
    this.identificationType = this.createIdentificationTypeList();
    this.invoicingNumber = this.maskedBox("#invoicingNumberTxt");
    for (const id of ["#tbPhoneNumber", "#tbFaxNumber", "#tbCellNumber"]) {
      for (const input of queryAll(id, page)) phoneNumberInternational(input);
    }
  }

  /** With the types of employees too, whose cards a health centre reads. */
  private createIdentificationTypeList(): DropDownList | null {
    const element = query("#identificationTypeDdl", this.page);
    const list = element && DropDownList.of(element);
    // The entry with a null value lets the user go back to no type, which
    // `followIdentificationType` treats as nothing chosen.
    list?.setItems([
      { value: null, text: "Sélectionner une valeur" },
      ...NationalIdentificationTypeHelper.dataSource(),
    ]);
    return list;
  }

  private maskedBox(selector: string): MaskedTextBox | null {
    const input = query(selector, this.page);
    return input && MaskedTextBox.of(input);
  }

  private createLocalityCombo(): void {
    const combo = hpPageComponents().createLocalityCombo("#selectLocality", {
      placeholder: "Sélectionnez une localité",
      // `combo` is assigned only once the creation has returned, so this handler relies on not
      // being called with an empty locality before then. Clearing the text keeps typed words from
      // staying beside a record without a locality.
      onChange: (locality) => {
        this.form.model.updateLocality(locality);
        if (!locality) combo.clearText();
      },
    });
  }

  private createWebWidgets(): WebWidgets {
    const { form } = this;
    const components = hpPageComponents();
    const identificationNumber = this.maskedBox("#identificationNumberMask");
    // Letters are stored as capitals, so "2a1" becomes "2A1". A missing text becomes null, but an
    // empty one stays empty, as `??` replaces only null and undefined.
    identificationNumber?.onChange((text) =>
      form.setModel("NationalIdentificationNumber", text?.toUpperCase() ?? null),
    );
    // The guards are passed as functions, so they judge the record as it is when the combo calls
    // them, not as it was at creation.
    return {
      zid: components.createZidCombo("#zidCmb", form.model, () => this.mayChooseZid()),
      convention: components.createConventionalCodeCombo("#conventionalCodeCmb", form.model, () =>
        this.mayChooseConvention(),
      ),
      identificationNumber,
    };
  }

  private mayChooseZid(): boolean {
    if (this.form.isConventionalCodeSelected()) return true;
    globals.TheNotifier.info("Veuillez d'abord sélectionner le code Convention.");
    return false;
  }

  /**
   * Tells a missing number from a wrong one, so that the user knows whether to enter or to correct
   * it.
   */
  private mayChooseConvention(): boolean {
    const { model } = this.form;
    if (model.isInvoicingNumberValid()) return true;
    globals.TheNotifier.info(
      model.hasInvoicingNumber()
        ? "Le n° de facturation n'est pas valide.\nVeuillez d'abord le corriger."
        : "Veuillez d'abord saisir un numéro de facturation.",
    );
    return false;
  }

  /**
   * The list of conventions is reloaded for the new number before the locks are worked out again.
   * The locks are refreshed without `web` too, since the structure number depends on them in every
   * mode.
   */
  followInvoicingNumber(): void {
    this.web?.convention.reload();
    this.refreshInvoicingContext();
  }

  followConventionalCode(): void {
    this.web?.zid.reload();
  }

  followIdentificationType(): void {
    if (!this.web) return;
    const type = this.form.model.NationalIdentificationType;
    // Compared with null and not tested for truth, so a type whose value is 0 would still count as
    // chosen. Without a type, both number boxes stay closed.
    this.web.identificationNumber?.enable(type != null);
    this.invoicingNumber?.enable(type != null);
    const mask = type == null ? null : NationalIdentificationTypeHelper.toIdentificationNumberMask(type);
    this.web.identificationNumber?.setMask(mask);
  }

  lockIdentification(): void {
    this.identificationType?.enable(false);
    this.web?.identificationNumber?.enable(false);
  }

  /** Locks what a card has given. */
  refreshCardFields(): void {
    const { model } = this.form;
    if (model.SmartcardRead) {
      for (const field of queryAll(".cps-read-only", this.page)) lockByCard(field, true);
      this.invoicingNumber?.setMask(cardNumberMask);
      // Runs after the general lock and so has the last word on this field: it is locked only if
      // the card's number is an RPPS one, and opened otherwise, also when there is no card data.
      for (const field of queryAll("#rppsTxt", this.page))
        lockByCard(field, Boolean(model.HpSmartcard?.isRppsNumber()));
      if (this.web) this.identificationType?.enable(false);
    }
    this.refreshInvoicingContext();
  }

  /** The card of a health centre holds no zones, so there they stay open. */
  refreshInvoicingContext(): void {
    const { model } = this.form;
    const isOpen = !model.SmartcardRead;
    for (const field of queryAll("#structureNumberTextbox", this.page)) field.disabled = !isOpen;
    if (!this.web) return;
    const isHealthCenter = CategoryCodeHelper.isHealthCenter(model);
    // Outside a health centre, the speciality is also closed when the category code already
    // determines it.
    const mayChooseSpeciality = isOpen && !this.form.isSpecialityCodeFromCategoryCode();
    // In a health centre, speciality and convention are open only while they are empty, whether or
    // not a card was read. With a card read, a null `SpecialityCode` leaves its combo open, while
    // a `ConventionalCode` that is set closes the other.
    this.speciality.enable(isHealthCenter ? model.SpecialityCode == null : mayChooseSpeciality);
    this.web.convention.enable(isHealthCenter ? model.ConventionalCode == null : isOpen);
    // Zid and zik are closed in one case only: a card was read and the record isn't a health
    // centre.
    this.web.zid.enable(isHealthCenter || isOpen);
    this.zik.enable(isHealthCenter || isOpen);
  }
}

/**
 * The class follows the disabled state, so the tooltip that explains the lock finds the field, and
 * an opened field loses it.
 */
function lockByCard(field: HtmlElement, isLocked: boolean): void {
  field.disabled = isLocked;
  field.classList.toggle(cardReadOnlyClass, isLocked);
}
