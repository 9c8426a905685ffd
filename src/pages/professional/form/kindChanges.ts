/*
 * Governs the change of a professional's kind. A new record may take any kind, while a stored one
 * may only follow the table of transitions, some of which need the server's agreement or the
 * user's. The model already holds the new kind when `onExecutePracticeModeChanged` runs, and
 * `oldExecutePracticeMode` on the page keeps the last accepted one, to which a refusal returns.
 * The exported functions take the page as `this` and reach each other through it, so they must be
 * called as its methods.
 */
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { eExecutePracticeMode } from "../../../codes/people/substitutes/eExecutePracticeMode.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { formatText } from "../../../foundation/texts/formatText.js";
import { HpProperties } from "../../../records/people/professionals/HpProperties.js";
import { questionBox } from "../../../services/popups/inputsValidation.js";
import { WaitPopupContext } from "../../../services/popups/WaitPopupContext.js";
import { globals } from "../../../shared.js";
import type { EditHpPageController } from "../EditHpPageController.js";
import type { HpEditionViewModel } from "../HpEditionViewModel.js";

const { Titulaire, SubstituteWithCPS, Substitute, Fictional } = eExecutePracticeMode;

type Page = EditHpPageController;

/** The only changes of a stored record: its invoices and appointments were made under its kind. */
const transitions = [
  { from: Fictional, to: Titulaire, apply: becomeTitular },
  { from: Substitute, to: SubstituteWithCPS, apply: askToGiveCard },
  { from: SubstituteWithCPS, to: Substitute, apply: askToTakeCard },
];

/**
 * The direction counts: from `Fictional` to `Titulaire` there is a transition, from `Titulaire` to
 * `Fictional` the result is undefined.
 */
const findTransition = (former: eExecutePracticeMode, kind: eExecutePracticeMode) =>
  transitions.find(({ from, to }) => from === former && to === kind);

/** Judged against the kind that the record had at the opening. A refusal without a message has been shown already. */
export function isExecutePracticeModeChangeable(
  this: Page,
  kind: eExecutePracticeMode,
  callback: (isGranted: boolean, message: string) => void,
): void {
  if (!findTransition(this._model.cache.ExecutePracticeMode, kind)) {
    const profession = globals.KelmConfig.getProfessionName(false, true, false, true);
    callback(false, formatText(this.executePracticeModeChangeMessage, profession));
  } else if (kind === Substitute) {
    // Only the loss of the card needs the server: in the table, `Substitute` is reached from
    // `SubstituteWithCPS` alone, and secured invoices already made forbid it.
    const request = {
      url: "Hp/HasSecuredInvoices",
      params: { _hpId: this.hp.Id },
      // The record holds the new kind already, and mustn't be saved with it yet.
      waitPopupMessage: WaitPopupContext.DEFAULT_MESSAGE,
    };
    globals.KelmTools.Ajax.getItemResult(request, (result) => {
      // The callback waits for the error to be shown, and the empty message keeps the caller from
      // opening a second box.
      if (!result.isSuccess()) result.showError(() => callback(false, ""));
      else if (result.Data) callback(false, this.executePracticeModeChangeSpecificMessage);
      else callback(true, "");
    });
  } else callback(true, "");
}

/**
 * Each path ends with the model and `oldExecutePracticeMode` in agreement, or with a question or
 * request whose answer will settle it.
 */
export function onExecutePracticeModeChanged(this: Page): void {
  const kind = this.hp.ExecutePracticeMode;
  // Restoring a refused kind sets the model back to this same value, so a further call caused by
  // that ends here.
  if (kind === this.oldExecutePracticeMode) return;
  // Nothing was made under the former kind yet, so there is nothing to ask. Links in both
  // directions are emptied, because which list means holders and which means substitutes depends
  // on the kind.
  if (this.hp.isNew()) {
    this.oldExecutePracticeMode = kind;
    this._model.setModel("HpExecutePhysicals", []);
    this._model.setModel("HpExecuteHolders", []);
    this.resetFieldsOnExecutePracticeModeChanged();
    return;
  }
  this.isExecutePracticeModeChangeable(kind, (isGranted, message) => {
    // The user has chosen again while the server answered.
    if (this.hp.ExecutePracticeMode !== kind) return;
    if (isGranted) return applyTransition(this, kind);
    // The former kind is put back even when there is no message to show, as after a failed
    // request.
    restoreKind(this);
    if (message) showAndCallback(message, "Modification impossible", MessageBoxButtons.Ok, MessageBoxIcon.Information);
  });
}

function applyTransition(page: Page, kind: eExecutePracticeMode): void {
  // Starts from the last accepted kind, as the model already holds the new one. A pair missing
  // from the table throws before any field is reset.
  const transition = findTransition(page.oldExecutePracticeMode, kind);
  if (!transition) throw new InvalidOperationException("Ce changement de type de professionnel n'est pas autorisé");
  transition.apply(page);
}

function restoreKind(page: Page): void {
  page._model.setModel("ExecutePracticeMode", page.oldExecutePracticeMode);
}

/**
 * The only transition without a question. The kind is accepted before the fields are reset.
 */
function becomeTitular(page: Page): void {
  page.oldExecutePracticeMode = Titulaire;
  page.resetFieldsOnExecutePracticeModeChanged();
}

function askToGiveCard(page: Page): void {
  const labels = [page._model.uiGetSubstituteLabel(), page._model.uiGetSubstituteWithCpsLabel()] as const;
  // Confirming isn't enough here: the kind is accepted in the callback that `editReplacements`
  // calls once the replacement periods have been stored in the record.
  confirmChange(page, "Pour passer", labels, "il faut saisir ses périodes de remplacement", () =>
    page.editReplacements(() => {
      page.oldExecutePracticeMode = SubstituteWithCPS;
      page.resetFieldsOnSubstituteWithCpsSelected();
    }),
  );
}

function askToTakeCard(page: Page): void {
  const labels = [page._model.uiGetSubstituteWithCpsLabel(), page._model.uiGetSubstituteLabel()] as const;
  const loss = "ses périodes de remplacement et son accès au logiciel seront supprimés";
  confirmChange(page, "En passant", labels, loss, () => {
    page.oldExecutePracticeMode = Substitute;
    // Only the periods are emptied. The links themselves stay, so the substitute keeps their
    // holders.
    for (const link of page.hp.HpExecutePhysicals ?? []) setPropertyValue(link, "Replacements", []);
    page.resetFieldsOnSubstituteSelected();
  });
}

/**
 * Builds one sentence from its parts, such as "En passant", the name, the two labels and the loss.
 * The record shows the new kind while the question is open, so a "No" must put the former one
 * back, and the lasting changes belong in `onConfirmed`.
 */
function confirmChange(
  page: Page,
  opening: string,
  [from, to]: readonly [string, string],
  consequence: string,
  onConfirmed: () => void,
): void {
  // The name is placed inside markup, where a character such as "<" would otherwise be read as
  // part of a tag.
  const name = escapeText(page.hp.getFriendlyFullName());
  showAndCallback(
    questionBox({
      title: "Changement de type de professionnel",
      message:
        `${opening} ${name} de <strong>« ${from} »</strong> à <strong>« ${to} »</strong>, ${consequence}.<br/><br/>` +
        `Confirmez-vous le passage en <strong>« ${to} »</strong> ?`,
      buttons: MessageBoxButtons.YesNo,
      icon: MessageBoxIcon.Information,
      answers: { [DialogResult.Yes]: onConfirmed, [DialogResult.No]: () => restoreKind(page) },
    }),
  );
}

/** Numbers, card and mailbox belonged to the former kind. */
export function resetFieldsOnExecutePracticeModeChanged(this: Page): void {
  const form = this._model;
  form.setModel("InvoicingNumber", "");
  form.setModel("NationalIdentificationType", null);
  form.setModel("NationalIdentificationNumber", null);
  form.setModel("SmartcardRead", false);
  form.setModel("HpSmartcard", null);
  // Comes after the card values have been emptied, because the locks are worked out from
  // `SmartcardRead` and `HpSmartcard`.
  this.fields.refreshCardFields();
  this.onIdentificationTypeChanged(false);
  announceKind(form);
  if (this.hp.isFictional()) this.hp.PracticeMode = PracticeMode.None;
  form.initSpecialityCode();
  form.setModel("BalSvHps", []);
}

/**
 * These values aren't set through `setModel` here, so whatever is bound to them has to be told
 * that they may differ. A new property that depends on the kind needs its place in this list.
 */
function announceKind(form: HpEditionViewModel): void {
  form.refresh("uiIsHasCpsVisible");
  form.modelChange(HpProperties.IS_TITULAR);
  form.refresh("uiIsSubstituteSecureInvoicingVisible");
  form.modelChange(HpProperties.IS_SUBSTITUTE);
  form.modelChange(HpProperties.IS_SUBSTITUTE_WITH_CPS);
  form.modelChange(HpProperties.IS_SUBSTITUTE_OR_SUBSTITUTE_WITH_CPS);
  form.modelChange(HpProperties.IS_FICTIONAL);
  form.modelChange(HpProperties.IS_NOT_FICTIONAL);
  form.refresh(
    "isInvoicingContextInfosVisible",
    "uiIsRppsInfosVisible",
    "isProfessionalInfoVisible",
    "isPracticeModeVisible",
    "isSubstituteWithCpsUserPasswordVisible",
    "uiIsInvoicingNumberVisible",
  );
}

/**
 * Lighter than the full reset: the invoicing number and the card go, but the national
 * identification type and number are kept. `SmartcardRead` becomes null here and false for a
 * substitute with a card; the locks treat both as no card read.
 */
export function resetFieldsOnSubstituteSelected(this: Page): void {
  const form = this._model;
  form.setModel("SmartcardRead", null);
  form.setModel("HpSmartcard", null);
  form.setModel("InvoicingNumber", "");
  form.refresh("uiIsHasCpsVisible", "uiIsInvoicingNumberVisible");
}

/**
 * Empties neither the invoicing number nor the national identification, so what was entered before
 * the change remains.
 */
export function resetFieldsOnSubstituteWithCpsSelected(this: Page): void {
  const form = this._model;
  form.setModel("SmartcardRead", false);
  form.setModel("HpSmartcard", null);
  form.refresh("uiIsInvoicingNumberVisible");
}
