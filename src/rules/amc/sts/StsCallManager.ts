import { StsCallManagerMode } from "../../../codes/amcPhase/StsCallManagerMode.js";
import { guarded } from "../../../foundation/exceptions/guarded.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { required } from "../../../foundation/objects/required.js";
import type { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import type { STSResult } from "../../../records/groups/sts/STSResult.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { getSanteApiManagerInstance } from "../../../services/cardApi/SanteApiManagerFactory.js";
import { type Blocking, findBlocking } from "./findBlocking.js";
import { noFormulaBox, refusedFormulasBox } from "./noFormulaMessages.js";
import { findOfferedFormulas, groupsForSts } from "./stsBuffer.js";

/** A result that is no success is the caller's to show. Without a result the user has been told why already. */
type OnAnswered = (success: boolean, result: STSResult | null) => void;

/** A failure comes with the number of the diagnosis that explains it, if there is one. */
type OnFormulas = (success: boolean, formulas: AmcFormula[] | null, errorCode: number | null) => void;

/** Calls the pricing services (STS) for one invoice, which takes their answer over. */
export class StsCallManager {
  constructor(private readonly mode: StsCallManagerMode) {}

  /** Also fails, with a result that is a success, where the answer holds a blocking diagnosis. */
  callStsPricing(invoice: Invoice, callback: OnAnswered): void {
    guarded(callback, [false, null], (done, resume) => {
      const blocking = findBlocking(invoice);
      if (blocking) return refusePricing(blocking, () => done(false, null));
      const onAnswer = resume((result: STSResult) => {
        if (!result.isSuccess()) return done(false, result);
        const buffer = required(result, "Data");
        buffer.transferStsOutputToInvoice(invoice);
        buffer.updateInvoiceWithStsPricing(invoice);
        done(!findBlocking(invoice), result);
      });
      getSanteApiManagerInstance().STS_Tarification(invoice.getStsCallReason(), groupsForSts(invoice), onAnswer);
    });
  }

  callStsHelp(invoice: Invoice, line: InvoiceItem | null, callback: OnAnswered): void {
    guarded(callback, [false, null], (done, resume) => {
      const onAnswer = resume((result: STSResult) => {
        if (!result.isSuccess()) return done(false, result);
        const buffer = required(result, "Data");
        buffer.transferStsOutputToInvoice(invoice, line);
        buffer.updateInvoiceWithStsHelp(invoice);
        done(true, result);
      });
      const scope = line?.LineNumber ?? 0;
      getSanteApiManagerInstance().STS_Assistance(
        invoice.getStsCallReason(line),
        scope,
        groupsForSts(invoice),
        onAnswer,
      );
    });
  }

  /** Shows every failure itself. The formulas and unforced amounts that it clears stay cleared. */
  getAmcFormulas(invoice: Invoice, line: InvoiceItem | null, callback: OnFormulas): void {
    guarded(callback, [false, null, null], (done, resume) => {
      const fail = () => done(false, null, null);
      clearPricing(invoice, line);
      this.callStsHelp(
        invoice,
        line,
        resume((success, result) => {
          if (success) this.reportOffer(invoice, line, done);
          else if (result) result.displayError(fail);
          else fail();
        }),
      );
    });
  }

  private reportOffer(invoice: Invoice, line: InvoiceItem | null, callback: OnFormulas): void {
    const formulas = findOfferedFormulas(invoice, line);
    const infos = invoice.getStsDiagnosisInfos();
    const isFromPatientFile = this.mode === StsCallManagerMode.AmcFormulaSelection;
    // The STS offer nothing, and say nothing, where the card itself holds a formula.
    if (formulas || (isFromPatientFile && !infos)) {
      callback(true, formulas, null);
      return;
    }
    const box = infos ? refusedFormulasBox(infos, isFromPatientFile) : noFormulaBox(invoice);
    const errorCode = infos?.getLevelFirstStsErrorCode() ?? null;
    box.dialogResultCallback = () => callback(false, null, errorCode);
    showAndCallback(box);
  }
}

function refusePricing({ subject, isOnLine }: Blocking, then: () => void): void {
  const [count, level] = isOnLine ? ["au moins un", "l'acte"] : ["un", "la facture"];
  showAndCallback(
    `${subject}\n\nIl subsiste ${count} diagnostic bloquant retourné par les Services de Tarifications Spécifiques (STS) au niveau de ${level}.` +
      "\n\nVous devez d'abord procéder à sa correction.",
    "Tarification STS impossible",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Error,
    then,
  );
}

/** The STS only offer formulas for what has neither a formula nor an amount of theirs. */
function clearPricing(invoice: Invoice, line: InvoiceItem | null): void {
  if (line) {
    invoice.removeAmcFormula(line, true);
    invoice.removeNotForcedAmcAmount(line, true);
  } else invoice.removeAllNotForcedAmcAmountAndAmcFormula();
}
