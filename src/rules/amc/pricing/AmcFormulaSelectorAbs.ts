/*
 * Leads the user from a list of formulas to a chosen one with its parameters filled in, and can
 * then apply it to an invoice. The list comes from the caller or, if it gives none, from the
 * subclass, whose answer may arrive later. Control then passes through the list screen and, for a
 * formula that has parameters, the parameter screen. Success and formula are separate results:
 * true with null means that the matter is settled without a formula, while false means that
 * nothing was chosen.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { AmcFormulaApplyAction } from "../../../codes/amcPhase/AmcFormulaApplyAction.js";
import { DefaultAmcFormulaCode } from "../../../codes/amcPhase/DefaultAmcFormulaCode.js";
import { guarded, type Resume } from "../../../foundation/exceptions/guarded.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { InvoiceContext } from "../../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import type { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import { getAmcFormula } from "../../../records/amc/getAmcFormula.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { withoutWaitPopup } from "../../../services/popups/withoutWaitPopup.js";
import { engine } from "../../../shared.js";
import type { ScreenAnswer } from "../../../wizard/screens/Engine2UiProvider.js";
import { editParams } from "./AmcFormulaParamsEditor.js";
import { copyFormula } from "./copyFormula.js";

type Formulas = readonly AmcFormula[];
export type OnSelected = (isSelected: boolean, formula: AmcFormula | null) => void;

/** A success without a list settles the choice: no formula at all. */
export type OnFormulasFound = (success: boolean, formulas: Formulas | null) => void;
type OnFormulaApplied = (isSelected: boolean, formula: AmcFormula | null, scope: AmcFormulaApplyAction) => void;

const { None, OnAllItems, OnCurrentItem } = AmcFormulaApplyAction;

/** Has the user choose the formula of one line or, without one, of a whole invoice, and enter its parameters. */
export abstract class AmcFormulaSelectorAbs {
  constructor(protected readonly _invoiceContext: InvoiceContext) {}

  /** The list to choose from, where the caller gives none. */
  protected abstract _getAmcFormulas(invoice: Invoice, line: InvoiceItem | null, callback: OnFormulasFound): void;

  /** The callback gets a copy of the listed formula. */
  selectAmcFormula(invoice: Invoice, line: InvoiceItem | null, formulas: Formulas | null, callback: OnSelected): void {
    guarded(callback, [false, null], (done, resume) => {
      // An empty list still goes to choose, which reports it. A null list skips the screens:
      // (true, null) ends as a success without a formula, (false, null) as a failure.
      const onFound: OnFormulasFound = (success, found) =>
        success && found ? choose(found, line, resume, done) : done(success, null);
      if (formulas) onFound(true, formulas);
      else this._getAmcFormulas(invoice, line, resume(onFound));
    });
  }

  /** Choosing no formula takes those of all the lines off, even for one line: the card's is then to price them. */
  selectAmcFormulaAndApplyIt(
    invoice: Invoice,
    line: InvoiceItem | null,
    formulas: Formulas | null,
    callback: OnFormulaApplied,
  ): void {
    guarded(callback, [false, null, None], (done, resume) => {
      const apply: OnSelected = (isSelected, formula) => {
        // Leaving the choice must not touch the formulas that the lines already have.
        if (!isSelected) return done(false, null, None);
        // A line with a formula changes that line alone. A line with null, like no line at all,
        // gives OnAllItems.
        const scope = line && formula ? OnCurrentItem : OnAllItems;
        invoice.applyAmcFormulaOnInvoiceItems(line, formula, scope);
        done(true, formula, scope);
      };
      this.selectAmcFormula(invoice, line, formulas, resume(apply));
    });
  }
}

function choose(formulas: Formulas, line: InvoiceItem | null, resume: Resume, callback: OnSelected): void {
  // Nothing can be picked from an empty list, so the choice fails, but only once the message has
  // been answered.
  if (!formulas.length) {
    showAndCallback(
      "Il n'existe aucune formule de calcul pour cette facture.",
      "Absence de formule",
      MessageBoxButtons.Ok,
      MessageBoxIcon.None,
      () => callback(false, null),
    );
    return;
  }
  const { engine2ui } = engine.UiProvider.singleton;
  const ask = (onAnswered: ScreenAnswer<AmcFormula>) =>
    engine2ui.openSelectAmcFormulaRequired(usualFirst(formulas), titleFor(formulas, line), onAnswered);
  withoutWaitPopup(
    ask,
    resume((isSelected, listed) => {
      if (!isSelected || !listed) return callback(false, null);
      // The parameters are entered on a copy, because the listed object belongs to a table that
      // other invoices may choose from too.
      const formula = copyFormula(listed);
      if (!formula.AmcFormulaParams?.length) return callback(true, formula);
      // Parameters left unconfirmed undo the choice as well, so a formula with half its values
      // never reaches the invoice.
      editParams(formula, (isEdited) => callback(isEdited, isEdited ? formula : null));
    }),
    resume,
  );
}

/**
 * Returns a new array and keeps the order of the rest: 010, 020, 052 becomes 052, 010, 020 when
 * 052 is the usual one. Without a usual formula the order stays as it was.
 */
function usualFirst(formulas: Formulas): AmcFormula[] {
  const usual = getAmcFormula(formulas, DefaultAmcFormulaCode.Default);
  return usual ? [usual, ...formulas.filter((formula) => formula !== usual)] : [...formulas];
}

function titleFor(formulas: Formulas, line: InvoiceItem | null): string {
  const origin = formulas.some((formula) => formula.amcFormulaSts) ? " STS" : "";
  const subject = line ? `l'acte ${nameOf(line)}` : "tous les actes de la facture";
  return `Veuillez sélectionner la formule de calcul${origin} pour ${subject}`;
}

/** With the quantity as it was entered, but the coefficient as it is invoiced. */
function nameOf(line: InvoiceItem): string {
  const { OriginalQuantity, AllowanceCode: code, InvoiceCoefficient } = line;
  // A quantity of 1 isn't worth naming. With 2, AMI and 1.5 the result is "2 AMI 1,5".
  const quantity = OriginalQuantity > 1 ? `${OriginalQuantity} ` : "";
  // Codes that aren't a support, such as IFA, stand alone without a coefficient. The decimal point
  // becomes a French comma.
  const coefficient = AllowanceCode.isSupport(code) ? ` ${String(InvoiceCoefficient).replace(".", ",")}` : "";
  const quotation = quantity + code + coefficient;
  // An act with a name of its own shows that first and the quotation in brackets, as in "PSTT (AMI
  // 4)". The identifier alone isn't enough; the name must be there as well.
  return Guid.isNullOrEmpty(line.NgapId) || !line.ngapName ? quotation : `${line.ngapName} (${quotation})`;
}
