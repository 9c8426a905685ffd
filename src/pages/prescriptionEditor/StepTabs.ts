/*
 * Keeps the editor's tab strip in line with the prescription and translates between steps and
 * positions in the strip. A tab carries its step in an attribute, and its pane is the panel at the
 * same index, so look-ups go from step to index to element. The risk type decides which of three
 * tabs is visible, while the secure type and the need for an agreement set the "disabled" class on
 * others. A click only reaches the callback; the tab on show changes through selectTab.
 */
import { RiskType } from "../../codes/amo/RiskType.js";
import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { SecureTypeHelper } from "../../codes/secureTypes/SecureTypeHelper.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import type { HtmlElement } from "../../platform/elements.js";
import { TabStrip } from "../../platform/TabStrip.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";

const { PecAdditionalInfo, EditWorkAccidentInfos, EditFreeCareInfos } = InvoiceStep;

/** The three tabs share one place in the strip. */
const tabOfRisk = chooseBy<RiskType, InvoiceStep>("svEnums.RiskType", {
  [RiskType.None]: PecAdditionalInfo,
  [RiskType.Disease]: PecAdditionalInfo,
  [RiskType.Maternity]: PecAdditionalInfo,
  [RiskType.FreeCare]: EditFreeCareInfos,
  [RiskType.WorkAccident]: EditWorkAccidentInfos,
});

/** Of no use where no insurer is billed. */
const insuranceTabs = [
  InvoiceStep.SelectAmoDatasToEdit,
  InvoiceStep.SelectAmcSupportAction,
  InvoiceStep.EditAmoSupportedCareType,
  EditFreeCareInfos,
  EditWorkAccidentInfos,
  InvoiceStep.EditThirdPayingMode,
];

/**
 * A missing attribute reads as 0, since Number(null) is 0, and text that isn't a number gives NaN,
 * which matches no step.
 */
const stepOf = (tab: HtmlElement): InvoiceStep => Number(tab.getAttribute("data-invoicestep"));

/** The editor's tabs, by their steps. A click is only reported: the editor alone changes the tab on show. */
export class StepTabs {
  private readonly tabStrip: TabStrip;

  constructor(element: HtmlElement, onClick: (step: InvoiceStep) => void) {
    this.tabStrip = new TabStrip(element, {
      onSelect: ({ item, preventDefault }) => {
        // Keeps the strip from switching by itself: the wizard may still refuse to leave the
        // current step.
        preventDefault();
        onClick(stepOf(item));
      },
    });
  }

  /**
   * Gives -1 for a step without a tab. Indexing an array with -1 yields undefined, which getTab
   * and getPane turn into null.
   */
  getTabIndex(step: InvoiceStep): number {
    return this.tabStrip.items().findIndex((tab) => stepOf(tab) === step);
  }

  getTab(step: InvoiceStep): HtmlElement | null {
    return this.tabStrip.items()[this.getTabIndex(step)] ?? null;
  }

  getPane(step: InvoiceStep): HtmlElement | null {
    return this.tabStrip.panels()[this.getTabIndex(step)] ?? null;
  }

  tabExists(step: InvoiceStep): boolean {
    return this.getTab(step) !== null;
  }

  /**
   * A removed tab counts as disabled, so a walk towards it is given up. A tab that is merely
   * hidden does not.
   */
  isTabDisabled(step: InvoiceStep): boolean {
    return this.getTab(step)?.classList.contains("disabled") ?? true;
  }

  removeTab(step: InvoiceStep): void {
    // The pane goes first because it is found through its tab's index. With the tab gone, the pane
    // could no longer be located, and later panes would be paired with the wrong tabs.
    this.getPane(step)?.remove();
    this.getTab(step)?.remove();
  }

  selectTab(step: InvoiceStep): void {
    if (!this.tabExists(step)) throw new InvalidOperationException("L'onglet n'a pas été sélectionné");
    this.tabStrip.activate(this.getTabIndex(step));
  }

  updateAtSmgTabs(prescription: Prescription): void {
    const shown = tabOfRisk(prescription.RiskType);
    for (const step of [PecAdditionalInfo, EditWorkAccidentInfos, EditFreeCareInfos]) {
      const tab = this.getTab(step);
      if (tab) tab.hidden = step !== shown;
    }
  }

  updateAPTabState(prescription: Prescription): void {
    const isHad = SecureTypeHelper.isHadSecureType(prescription.SecureType);
    this.enable(InvoiceStep.EditTreatmentAgreement, prescription.isTreatmentAgreementRequired() && !isHad);
  }

  updateTabForSecureType({ SecureType }: Prescription): void {
    const isHn = SecureTypeHelper.isHnSecureType(SecureType);
    this.enable(InvoiceStep.EditPrescriptionHeader, !isHn);
    for (const step of insuranceTabs) this.enable(step, !isHn && !SecureTypeHelper.isHadSecureType(SecureType));
  }

  private enable(step: InvoiceStep, isEnabled: boolean): void {
    this.getTab(step)?.classList.toggle("disabled", !isEnabled);
  }
}
