/*
 * Edits a writing that consists of breakdown lines alone, with no main line to set a total. Every
 * line follows one convention, credit positive and debit negative, so the writing balances when
 * the signed amounts add up to 0. Each line added after the first proposes the amount that
 * restores that balance. For a writing that is not new, the editor works directly on the model's
 * array of lines, and `rebuildModel` hands the lines back to the model before it is used further.
 */
import { eAccountancyWritingMainType } from "../../../codes/accountancy/eAccountancyWritingMainType.js";
import { eAccountancyWritingType } from "../../../codes/accountancy/eAccountancyWritingType.js";
import { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { eEditableListAction } from "../../../codes/dialogs/eEditableListAction.js";
import { getValues } from "../../../foundation/enums/Enum.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { AccountancyWritingLine } from "../../../records/accountancy/AccountancyWritingLine.js";
import type { Check } from "../../../services/popups/inputsValidation.js";
import { negate } from "../amounts.js";
import { refuseIf } from "../refuseIf.js";
import { editModeEnumName } from "../WithTitleEditionViewModel.js";
import { EditAccountancyWritingWithBreakdownsViewModel } from "./EditAccountancyWritingWithBreakdownsViewModel.js";
import { anyBreakdownCheck, balanceCheck, breakdownChecks, isOutsideFiscalYear, lacksDate } from "./lineChecks.js";
import { type Line, storeSignedAmount, toSignedAmount, totalOfLines } from "./writingLines.js";

const { WRITING_DATE, AMOUNT } = AccountancyWritingLine.properties;

/** A writing without a main line, on any accounts, whose credits (positive) and debits (negative) must balance. */
export class EditVariousOperationViewModel extends EditAccountancyWritingWithBreakdownsViewModel {
  static readonly properties = { BREAKDOWNS: "breakdowns", UI_GET_TITLE: "uiGetTitle()" } as const;

  constructor(writing: object | null, editMode: eEditableListAction, isGuide = false) {
    super(writing, editMode, isGuide);
    // Copying is not supported for this kind of writing, so the mode is refused as soon as the
    // editor is built, whatever writing was given.
    if (editMode === eEditableListAction.Copy) throw new InvalidEnumException(editModeEnumName, editMode);
    // The array is shared, not copied: a line appended to `breakdowns` also appears in the model
    // at once.
    if (editMode !== eEditableListAction.New) this.breakdowns = this.model.AccountancyWritingLines;
  }

  getAccountancyWritingMainType(): eAccountancyWritingMainType {
    return eAccountancyWritingMainType.VariousOperation;
  }

  getNewAccountancyWritingType(): eAccountancyWritingType {
    return eAccountancyWritingType.VariousOperation;
  }

  /**
   * No line has a special role, so the side is fixed instead of depending on the line.
   * `setCreditAndDebitAmount` must use the same side, or amounts would change sign between storing
   * and display.
   */
  getDisplayedAmountCore(line: Line): number {
    return toSignedAmount(line, "credit");
  }

  /**
   * Every type is eligible, `Unknown` included, so an account is proposed just when the whole list
   * holds a single one.
   */
  getBreakdownAccountTypes(): eAccountType[] {
    return getValues(eAccountType);
  }

  /** A further line repeats the label and the date of the last one, with the amount that balances the writing. */
  addBreakdown(date: Date | null): Line {
    // After lines of 100 and -30.25 the total is 69.75, so the next line proposes -69.75. The
    // first line has nothing to balance: its amount is null and its date is the argument. Numbers
    // start at 1 because no main line takes that place. The account is not repeated from the
    // previous line.
    const previous = this.breakdowns.at(-1);
    return this.appendBreakdown({
      LineNumber: this.breakdowns.length + 1,
      Entitled: previous ? previous.Entitled : "",
      WritingDate: previous ? previous.WritingDate : date,
      amount: previous ? negate(totalOfLines(this.breakdowns)) : null,
      FiscalYearAccountId: this.onlyBreakdownAccountId(),
    });
  }

  /**
   * An exact test, which relies on `totalOfLines` leaving no decimal residue. It says nothing
   * about how many lines there are; `getChecks` tests that separately.
   */
  isAccountancyWritingBalanced(): boolean {
    return totalOfLines(this.breakdowns) === 0;
  }

  rebuildModel(): void {
    this.model.set("AccountancyWritingLines", this.breakdowns);
  }

  /** The page calls it after an amount is typed. */
  setCreditAndDebitAmount(line: Line): void {
    storeSignedAmount(line, "credit");
  }

  protected getChecks(): Check[] {
    if (this.model.isGuide) return [];
    const lines = this.breakdowns;
    return [
      anyBreakdownCheck(lines, "Lignes de ventilation requises"),
      refuseIf(
        () => lines.length === 1,
        AMOUNT,
        "Une deuxième ligne de ventilation doit être saisie.",
        "Deuxième ligne de ventilation requise",
      ),
      refuseIf(
        () => lines.some(lacksDate),
        WRITING_DATE,
        "La date de toutes les lignes de ventilation doit être renseignée.",
        "Date requise",
      ),
      refuseIf(
        () => lines.some(isOutsideFiscalYear),
        WRITING_DATE,
        "La date d'une des lignes de ventilation n'est pas comprise dans l'exercice courant.",
        "Date invalide",
      ),
      ...breakdownChecks(lines),
      balanceCheck(this),
    ];
  }
}
