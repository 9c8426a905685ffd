/*
 * Gives the texts, the error code and the message box for the STS diagnosis of a line or an
 * invoice. The methods share one lookup that runs on each request, so an instance can be made
 * before the STS answer and follows later changes. Where there is no diagnosis, the texts are
 * empty, the code is StsErrorCode.None and no box appears.
 */
import { StsDiaLevel, StsDiaLevelHelper } from "../../../codes/amcPhase/StsDiaLevel.js";
import { StsErrorCode } from "../../../codes/amcPhase/StsErrorCode.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { Group3750 } from "../../../records/groups/sts/Group3750.js";
import type { STSDiagnosis } from "../../../records/groups/sts/STSDiagnosis.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";

/**
 * Begins with a blank line because it is appended directly to the diagnosis text, and only at the
 * Help level.
 */
const helpOffer =
  "\n\nVous pouvez, si vous le désirez, sélectionner une formule de calcul dans la liste qui va apparaître provenant de l'assistance STS." +
  "\nSinon, cliquez sur « Annuler » pour interrompre le processus.";

/** The texts of the STS diagnosis that a line, or else its invoice, carries when they are asked for. */
export class StsDiagnosisInfos {
  constructor(
    readonly invoice: Invoice,
    readonly invoiceItem: InvoiceItem | null = null,
  ) {}

  getMessageInfosTitle(): string {
    return new Group3750().getStsDiagMessageInfosTitle(this.invoice, this.invoiceItem);
  }

  getMessageInfosText(): string {
    // Takes only the first group of the diagnosis's level; the variant with solution below covers
    // the level's other groups too.
    return this.getDiagnosis()?.getLevelFirstGroup3750().getStsDiagMessageInfosText() ?? "";
  }

  getMessageInfosTextAndSolution(): string {
    return this.getDiagnosis()?.getStsDiagLevelMessageInfosTextAndSolution() ?? "";
  }

  getLevelFirstStsErrorCode(): number {
    return this.getDiagnosis()?.getLevelStsErrorCode() ?? StsErrorCode.None;
  }

  /** Without a diagnosis there is nothing to show, and it calls back at once. */
  show(callback: () => void): void {
    // Looked up once, so that the text, the level and the icon all come from the same diagnosis.
    const diagnosis = this.getDiagnosis();
    if (!diagnosis) {
      callback();
      return;
    }
    const text = diagnosis.getBlockingLevelStsDiagMessageInfosTextAndSolution();
    showAndCallback(
      `${escapeText(this.getMessageInfosTitle())}\n\n${text}${diagnosis.level === StsDiaLevel.Help ? helpOffer : ""}`,
      "Services de Tarifications Spécifiques",
      MessageBoxButtons.Ok,
      StsDiaLevelHelper.toMessageBoxIcon(diagnosis.level),
      () => callback(),
    );
  }

  private getDiagnosis(): STSDiagnosis | null {
    // A given line is asked alone: if it has no diagnosis, the invoice's is not used instead. The
    // invoice's own lookup may return the diagnosis of one of its acts.
    return (this.invoiceItem ?? this.invoice).getStsDiagnosis();
  }
}
