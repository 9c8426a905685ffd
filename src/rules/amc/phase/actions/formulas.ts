import { required } from "../../../../foundation/objects/required.js";
import { editParams } from "../../pricing/AmcFormulaParamsEditor.js";
import { copyFormula } from "../../pricing/copyFormula.js";
import { priceInvoices, priceWithoutSts } from "../priceInvoices.js";
import { selectFormula } from "../selectFormula.js";
import type { Correction } from "./Correction.js";

export function chooseFormula({ manager, invoice, line, done }: Correction): void {
  selectFormula(manager, invoice, line, done);
}

/** The pricing follows as it does after a choice. */
export function correctParams({ manager, invoice, line, done, resume }: Correction): void {
  editParams(
    copyFormula(required(line ?? invoice, "amcFormula")),
    resume((isEdited, formula) => {
      if (!isEdited) return done(false);
      // With the old amount at hand, the STS would have the user choose between it and the new one.
      invoice.removeAmcAmount(line, true);
      invoice.applyAmcFormula(formula, line, true);
      if (line) priceWithoutSts(manager, invoice, () => done(true));
      else priceInvoices(manager, [invoice], () => done(true));
    }),
  );
}

/** A blocking diagnosis about that formula would keep the STS from being called again. */
export function removeFormulaAndDiagnosis(correction: Correction): void {
  correction.invoice.removeStsDiag(correction.line);
  removeFormula(correction);
}

export function removeFormula({ invoice, line, done }: Correction): void {
  const hadFormula = (line ?? invoice).amcFormula != null;
  invoice.removeAmcFormula(line, hadFormula);
  // The pricing that is now due drops a total that was typed on paper, and the user is to see that.
  if (hadFormula) invoice.updateTotals();
  done(hadFormula);
}
