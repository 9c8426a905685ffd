/*
 * Gets the list of formulas from the STS and hands it to the base class, which shows it. The PMSS
 * amounts are initialised before the call. Where no list comes back during a formula selection,
 * the user may switch to the engine's table, go on without a formula, or cancel. These three
 * answers are translated into the pair of success and list that the base class understands, so it
 * needs no special case for them.
 */
import { StsCallManagerMode } from "../../../codes/amcPhase/StsCallManagerMode.js";
import { StsErrorCode } from "../../../codes/amcPhase/StsErrorCode.js";
import { guarded, type Resume } from "../../../foundation/exceptions/guarded.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { InvoiceContext } from "../../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import { ask } from "../../../invoicing/processing/ask.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { StsCallManager } from "../sts/StsCallManager.js";
import { groupsForSts } from "../sts/stsBuffer.js";
import { AmcFormulaSelectorAbs, type OnFormulasFound } from "./AmcFormulaSelectorAbs.js";

const { Yes, No, Cancel } = DialogResult;

/** Offers the formulas that the assistance of the STS returns. */
export class AmcFormulaSelectorBySts extends AmcFormulaSelectorAbs {
  constructor(
    invoiceContext: InvoiceContext,
    private readonly mode: StsCallManagerMode,
  ) {
    super(invoiceContext);
  }

  protected _getAmcFormulas(invoice: Invoice, line: InvoiceItem | null, callback: OnFormulasFound): void {
    // The STS are asked only after the PMSS amounts are ready. If that step fails, the choice ends
    // without a call.
    guarded(callback, [false, null], (done, resume) =>
      this._invoiceContext.requireBillingContext().initPmssAmount(
        invoice,
        resume((success) => (success ? this.askSts(invoice, line, resume, done) : done(false, null))),
      ),
    );
  }

  private askSts(invoice: Invoice, line: InvoiceItem | null, resume: Resume, callback: OnFormulasFound): void {
    new StsCallManager(this.mode).getAmcFormulas(
      invoice,
      line,
      resume((success, formulas, errorCode) => {
        // A missing error code counts as None, so a failure without a code isn't taken for a
        // refusal.
        const isRefused = (errorCode ?? StsErrorCode.None) !== StsErrorCode.None;
        // A success with null and a failure with an error code both mean that there is no list. An
        // empty array after a success is still a list, and a failure without a code is passed on
        // as it is.
        const hasNoList = success ? !formulas : isRefused;
        // In other modes the result goes back untouched, without a question.
        if (hasNoList && this.mode === StsCallManagerMode.AmcFormulaSelection) {
          this.offerWaysOut(invoice, isRefused, resume, callback);
        } else callback(success, formulas);
      }),
    );
  }

  /** A card with formulas of its own may do without a list, or give way to one of the engine's formulas. */
  private offerWaysOut(invoice: Invoice, isRefused: boolean, resume: Resume, callback: OnFormulasFound): void {
    // Without that group there is no formula of the card to fall back on, so the choice ends as
    // not made and no question appears.
    if (!groupsForSts(invoice).isGroup111()) {
      callback(false, null);
      return;
    }
    ask(noListQuestion(isRefused), resume, {
      // The engine's table takes the place of the missing list, and the usual choice screen
      // follows.
      [Yes]: () => callback(true, this._invoiceContext.requireBillingContext().amcFormulas),
      // Success without a list means no formula. When the base class applies this, it takes the
      // formulas off all the lines.
      [No]: () => callback(true, null),
      [Cancel]: () => callback(false, null),
    });
  }
}

/**
 * Used when the STS gave an error code. The button to go on doesn't mention the card's formula
 * here, unlike the text for a call that merely brought no list.
 */
const afterRefusal = {
  advice:
    "<strong>Sélectionnez une formule non SESAM-Vitale</strong> pour pratiquer le tiers-payant avec cette complémentaire.",
  goOn: "Continuer sans sélectionner une autre formule",
};

const afterSilence = {
  advice:
    "Mais, il semble qu'une formule de calcul soit indiquée dans les données de la carte Vitale." +
    "\n\nDans certains cas, <strong>cette formule ne peut pas être appliquée</strong> pour certaines prestations telles que les majorations MAU et MCI (diagnostic STS 0413)." +
    "\nC'est pourquoi, il peut s'avérer nécessaire de <strong>sélectionner une autre formule</strong> ne provenant pas des services SESAM-Vitale.",
  goOn: "Essayer avec la formule présente en carte Vitale",
};

const paymentNote =
  "<u>Note</u> :" +
  "\nLors de la facturation, <strong>un point orange</strong> peut apparaitre dans la <strong>colonne STS</strong> indiquant que la complémentaire <strong>ne garantit pas</strong> le remboursement." +
  "\nAssurez-vous que la part complémentaire <strong>est payée dans sa totalité</strong>.";

/**
 * Both cases share the buttons and their results; just the advice and the label of the No button
 * differ. The order of the buttons is the one in which they are listed here.
 */
function noListQuestion(isRefused: boolean): MessageBoxInfo {
  const { advice, goOn } = isRefused ? afterRefusal : afterSilence;
  return new MessageBoxInfo(
    `Les services SESAM-Vitale ne propose pas de liste de formules de calcul pour ce patient.\n\n${advice}\n\n${paymentNote}`,
    "Pas de liste de formules de calcul SESAM-Vitale",
    [
      { buttonText: "Sélectionner une formule non SESAM-Vitale", dialogResult: Yes },
      { buttonText: goOn, dialogResult: No },
      { buttonText: "Annuler", dialogResult: Cancel },
    ],
    MessageBoxIcon.Question,
  );
}
