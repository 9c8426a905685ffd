/*
 * Reads and writes the list of act codes stored as one text such as "AIS - AMI - DI". Each
 * question about compatibility parses that text again, so a change to the field takes effect at
 * once. Callers choose between the row's own list and the published one, and the difference
 * between null and empty must survive every step.
 */
import { orderBy } from "../../../foundation/lists/ordering.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { InputProblem } from "../../core/InputProblem.js";
import { AllowanceObject } from "./AllowanceObject.js";

/** Table 12: the acts that a secondary allowance may go with. A missing list means every act, an empty one none. */
export class AllowanceAssociation extends AllowanceObject {
  SupportCodes: string | null = null;
  /** The published list, kept beside one that the practice changed. */
  CdcSvSupportCodes: string | null = null;
  /** The published table writes both the hyphen and the dash. */
  readonly supportCodeSeparatorChars: readonly string[] = ["-", "–"];

  getCompatibleSupportCodesCore(codes: string | null | undefined): string[] | null {
    if (codes == null) return null;
    // Each separator splits the pieces left by the one before: "AMI - AIS – DI" gives two pieces
    // at the hyphen and three after the dash. Blank pieces are dropped, so an empty text gives an
    // empty list.
    return this.supportCodeSeparatorChars
      .reduce((pieces, separator) => pieces.flatMap((piece) => piece.split(separator)), [codes])
      .map((piece) => piece.trim())
      .filter((code) => code);
  }

  getCompatibleSupportCodes(): string[] | null {
    return this.getCompatibleSupportCodesCore(this.SupportCodes);
  }

  getCompatibleCdcSvSupportCodes(): string[] | null {
    // A published row has its published list in SupportCodes itself; the separate field counts
    // only for a changed row.
    return this.getCompatibleSupportCodesCore(this.IsCdcSv ? this.SupportCodes : this.CdcSvSupportCodes);
  }

  isCodeCompatible(supportCode: string | null | undefined, fromCdcSv: boolean): boolean {
    const codes = fromCdcSv ? this.getCompatibleCdcSvSupportCodes() : this.getCompatibleSupportCodes();
    // A missing code is looked up as an empty text, which no parsed list contains, so it is
    // accepted only where the list is null.
    return codes?.includes(supportCode ?? "") ?? true;
  }

  supportCodesToString(): string {
    return this.getCompatibleSupportCodes()?.join(", ") ?? "Toutes les prestations supports";
  }

  initCompatibleSupportCodes(codes: readonly string[] | null | undefined): void {
    // Null codes are stored as an empty text, which accepts no act, and not as null, which would
    // accept every one.
    this.SupportCodes = orderBy(codes ?? []).join(" - ");
  }

  protected override findInputProblem(): InputProblem | null {
    const problem = super.findInputProblem();
    if (problem || this.SupportCodes) return problem;
    return [
      "SupportCodes",
      `Les prestations « Support » à associer à la prestation secondaire « ${escapeText(this.AllowanceCode)} » n'ont pas été sélectionnées.`,
      "Prestations Support requises",
    ];
  }
}
