import { eEditableListAction } from "../../../codes/dialogs/eEditableListAction.js";
import { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { toCurrencyFormat } from "../../../foundation/texts/amounts.js";
import { query } from "../../../platform/elements.js";
import { BankAccountStatement } from "../../../records/accountancy/BankAccountStatement.js";
import type { StatementWriting } from "../../../records/accountancy/StatementWriting.js";
import { success, type ValidateCallback } from "../../../services/popups/inputsValidation.js";
import * as UI from "../../../services/widgets/UI.js";
import { roundAmount, totalOf } from "../amounts.js";
import { WithTitleEditionViewModel } from "../WithTitleEditionViewModel.js";

const cannotLock = "Le verrouillage de l'extrait est impossible car le reste à pointer n'est pas égale à 0.";

/** Reconciles a bank statement: it can be locked once the pointed writings lead from its start to its end balance. */
export class EditBankAccountStatementViewModel extends WithTitleEditionViewModel<BankAccountStatement> {
  static readonly properties = { FILTER_AMOUND_VALUE: "FilterAmountValue" } as const;

  /** The page gives it its action. A consultation has none. */
  SaveWithLockButton?: ButtonInfo;

  // The page sets these.
  IsOtherStatementWritingsChecked = false;
  FilterAmountValue?: number | null;
  /** The number whose pointed writings follow a renumbering. */
  OldStatementindex: number | null = null;
  BankAccountUniqueNumber = "";
  BankAccountEntitled = "";

  IsInfoNotVisible?: boolean;
  uiDetailsFieldSetTitle?: string;
  uiRemainderToPointLabel?: string;
  uiPointedAmountLabel?: string;

  /** The last renumbering. A page may keep in `OldStatementindex` the number from before the first one. */
  private renumbering: { old: number | null; to: number } | null = null;
  /** While the number is empty: the one that the pointed writings have kept. */
  private emptiedIndex: number | null = null;
  /** Those that were pointed on a taken number before it was typed here. They are another statement's. */
  private foreignWritings: StatementWriting[] = [];

  constructor(statement: object | null, editMode: eEditableListAction) {
    super(statement, BankAccountStatement);
    this.editMode = editMode;
    this.initialize();
    if (editMode === eEditableListAction.Consult) return;
    const imageHtml = "<i class='qfx qfx-lock'></i>";
    this.SaveWithLockButton = new ButtonInfo("Enregistrer et verrouiller", null, { imageHtml });
  }

  /** The page calls it when a writing is pointed or unpointed. */
  UpdateVMOnPointedWriting(): void {
    this.releaseUnpointedWritings();
    this.set("uiRemainderToPointLabel", this.getRemainderToPointLabel());
    this.set("uiPointedAmountLabel", this.getPointedLabel());
    this.RefreshSaveWithLockButtonState();
  }

  RefreshSaveWithLockButtonState(): void {
    const canLock = this.canLockStatement();
    this.SaveWithLockButton?.set("enabled", canLock);
    this.SaveWithLockButton?.set("title", canLock ? "" : cannotLock);
  }

  canLockStatement(): boolean {
    return this.hasRemainder() && this.getRemainderToPointValue() === 0;
  }

  getPointedWritingOnStatement(): StatementWriting[] {
    return this.writingsPointedOn(this.model.StatementIndex);
  }

  getRemainderToPointLabel(): string {
    return this.hasRemainder() ? `Reste à pointer : <b>${toCurrencyFormat(this.getRemainderToPointValue())}</b>` : "";
  }

  getPointedLabel(): string {
    return `Départ + pointées : <b>${toCurrencyFormat(this.getPointedWithStartAmountValue())}</b>`;
  }

  getRemainderToPointValue(): number {
    return roundAmount((this.model.BalanceEndAmount ?? 0) - this.getPointedWithStartAmountValue());
  }

  /** The books and the bank count with opposite signs. */
  getPointedWithStartAmountValue(): number {
    const pointed = totalOf(this.getPointedWritingOnStatement(), (writing) => writing.BalanceAmount);
    return roundAmount((this.model.BalanceBeginAmount ?? 0) - pointed);
  }

  uiGetExactTitle(): string {
    return this.model.Exact ? "L'extrait est non modifiable car il est verrouillé" : "";
  }

  onUnFoldInfo(): void {
    this.showDetails(true, "Masquer les détails");
  }

  onFoldInfo(): void {
    const account = `${this.BankAccountUniqueNumber} (${this.BankAccountEntitled})`;
    this.showDetails(false, `Détails de l'extrait n°${this.getNumber() ?? ""} du compte ${account}`);
  }

  override getNumber(): string | null {
    return this.model.StatementIndex?.toString() ?? null;
  }

  uiBankAccount(): string {
    return `du compte ${this.BankAccountUniqueNumber} (${this.BankAccountEntitled}`;
  }

  override onPropertyChanged(name: string): void {
    if (name === "StatementIndex") {
      this.renumberPointedWritings();
      this.UpdateVMOnPointedWriting();
    }
    if (name === "BalanceBeginAmount") this.set("uiPointedAmountLabel", this.getPointedLabel());
    if (name === "BalanceBeginAmount" || name === "BalanceEndAmount") {
      this.set("uiRemainderToPointLabel", this.getRemainderToPointLabel());
      this.RefreshSaveWithLockButtonState();
    }
  }

  validateInputs(callback: ValidateCallback): void {
    callback(success());
  }

  isMale(): boolean {
    return true;
  }

  getEditableObjectName(): string {
    return "extrait";
  }

  private hasRemainder(): boolean {
    return this.getPointedWritingOnStatement().length > 0 && this.model.BalanceEndAmount != null;
  }

  /** Unpointed writings have no number either, so a statement without one would take them all. */
  private writingsPointedOn(index: number | null): StatementWriting[] {
    return index == null ? [] : this.model.StatementWritings.filter((writing) => writing.StatementIndex === index);
  }

  /** An empty number would unpoint the writings, so they wait for the next one. */
  private renumberPointedWritings(): void {
    const { OldStatementindex: old, renumbering } = this;
    const to = this.model.StatementIndex;
    const from = renumbering && old === renumbering.old ? renumbering.to : (old ?? this.emptiedIndex);
    this.emptiedIndex = to == null ? from : null;
    if (to == null) return;
    this.renumbering = { old, to };
    const own = this.writingsPointedOn(from).filter((writing) => !this.foreignWritings.includes(writing));
    this.foreignWritings = this.writingsPointedOn(to).filter((writing) => !own.includes(writing));
    for (const writing of own) setPropertyValue(writing, "StatementIndex", to);
  }

  /** The user has taken them from the other statement, and may point them on this one. */
  private releaseUnpointedWritings(): void {
    const index = this.model.StatementIndex ?? this.emptiedIndex;
    this.foreignWritings = this.foreignWritings.filter((writing) => writing.StatementIndex === index);
  }

  private showDetails(isShown: boolean, title: string): void {
    const details = query("#StatementFieldSetContent");
    if (details) UI.slideToggle(details, isShown);
    this.set("IsInfoNotVisible", !isShown);
    this.set("uiDetailsFieldSetTitle", title);
  }
}
