import { eAccountancyWritingMainType } from "../../../codes/accountancy/eAccountancyWritingMainType.js";
import { negate } from "../amounts.js";
import { EditAccountancyWritingViewModel } from "./EditAccountancyWritingViewModel.js";
import type { Line } from "./writingLines.js";

/** A writing whose breakdown lines the user adds, moves and removes in a grid. */
export abstract class EditAccountancyWritingWithBreakdownsViewModel extends EditAccountancyWritingViewModel {
  uiGetBreakdownsFieldsetTitle(): string {
    return "Ventilation";
  }

  uiIsBreakdownsFieldsetVisible(): boolean {
    return true;
  }

  /** The grid has a link of its own that adds a line. */
  uiIsAddBreakdownButtonVisible(): boolean {
    return false;
  }

  uiIsAddBreakdownButtonDisabled(): boolean {
    return true;
  }

  uiIsRemoveBreakdownButtonVisible(): boolean {
    return true;
  }

  uiAreUpDownBreakdownButtonsVisible(): boolean {
    return true;
  }

  /** Here a credit is positive for every kind of writing. */
  addBreakdownWithAccountancyWritingLine(
    source: Pick<Line, "FiscalYearAccountId" | "Entitled" | "CreditAmount" | "DebitAmount">,
    writingMainType: eAccountancyWritingMainType,
    writingDate: Date | null,
  ): Line {
    // A various operation has no main line.
    const firstNumber = writingMainType === eAccountancyWritingMainType.VariousOperation ? 1 : 2;
    return this.appendBreakdown({
      LineNumber: this.breakdowns.length + firstNumber,
      amount: source.CreditAmount === 0 ? negate(source.DebitAmount) : source.CreditAmount,
      FiscalYearAccountId: source.FiscalYearAccountId,
      Entitled: source.Entitled,
      WritingDate: writingDate,
    });
  }
}
