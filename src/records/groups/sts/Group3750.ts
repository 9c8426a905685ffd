/*
 * Reads one diagnosis out of its fields and words it for a message box. The first field packs
 * three things by position, which the getters cut apart: "3U0413" gives level 3, module "U" and
 * error 413. The message texts are then put together from these getters, and the title from the
 * invoice and its line.
 */
import { StsDiaLevel } from "../../../codes/amcPhase/StsDiaLevel.js";
import { StsModuleCode } from "../../../codes/amcPhase/StsModuleCode.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { getName } from "../../../foundation/enums/Enum.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import { With3790 } from "./With3790.js";

/**
 * Blocking and Help share the same word.
 */
const levelWord = chooseBy<StsDiaLevel, string>("svEnums.StsDiaLevel", {
  [StsDiaLevel.Comment]: "Le commentaire",
  [StsDiaLevel.Reporting]: "L'avertissement",
  [StsDiaLevel.Blocking]: "L'erreur",
  [StsDiaLevel.Help]: "L'erreur",
});

/** One diagnosis of the STS. */
export class Group3750 extends With3790 {
  /** The level, the module and the error code: "3U0413". */
  P01: string | null = null;
  P02: string | null = null;
  /** The line that it is about, or 0 for the whole invoice. */
  P03: string | null = null;
  /**
   * Not a numbered field of the group, unlike P01 to P03; it may be absent, and then reads as an
   * empty text.
   */
  Solution?: string | null;

  getStsDiagCode(): string {
    return this.P01 ?? "";
  }

  getStsDiagLevel(): StsDiaLevel {
    return toInteger(this.getStsDiagCode().charAt(0));
  }

  getStsDiagModuleCode(): string {
    return this.getStsDiagCode().charAt(1);
  }

  getStsDiagModuleName(): string {
    return `STS-${this.getModuleName()}`;
  }

  getStsDiagErrorCode(): number {
    // As a number, the code loses its leading zeros: "0413" becomes 413.
    return toInteger(this.getStsDiagCode().slice(2));
  }

  getStsDiagMessage(): string {
    return this.P02 ?? "";
  }

  getStsDiagSolution(): string {
    return this.Solution ?? "";
  }

  /** For the message of a box, like the next. */
  getStsDiagMessageInfosText(): string {
    // Escapes the finished sentence, so the texts of the diagnosis can't act as markup.
    return escapeText(
      `${levelWord(this.getStsDiagLevel())} n° ${this.getStsDiagCode()} est retournée par le module « ${this.getModuleName()} » des Services de Tarifications Spécifiques (STS) : \n\n${this.getStsDiagMessage()}`,
    );
  }

  getStsDiagMessageInfosTextAndSolution(): string {
    const solution = escapeText(this.getStsDiagSolution());
    // An empty solution stays an empty string, which leaves out the arrow as well.
    return this.getStsDiagMessageInfosText() + (solution && `\n\n==> ${solution}`);
  }

  /** Reads nothing of the group, so a blank one will do. */
  getStsDiagMessageInfosTitle(invoice: Invoice, item?: InvoiceItem | null): string {
    if (!item) return `Facture n° ${invoice.InvoiceNumber}`;
    return `Acte n° ${item.LineNumber} de la facture n° ${invoice.InvoiceNumber} : ${item.toCotationExpression()}`;
  }

  private getModuleName(): string {
    const code = this.getStsDiagModuleCode();
    // A module without a name in the enumeration is shown by its letter.
    return getName(StsModuleCode, code) ?? code;
  }
}
