import type { NationalIdentificationType } from "../../../codes/people/professionals/NationalIdentificationType.js";
import { toInteger } from "../../../foundation/texts/conversions.js";

/** Who asks for a patient's rights online (ADRi). A full identifier begins with the digit of its type. */
export class HpInfoForAdriRequest {
  ExecuteNationalIdentifierType?: NationalIdentificationType | null;
  ExecuteNationalIdentifier?: string | null;

  static ExtractNationalIdentifierType(identifierWithType: string): NationalIdentificationType {
    return toInteger(identifierWithType.charAt(0));
  }

  static ExtractNationalIdentifierNumber(identifierWithType: string): string {
    return identifierWithType.slice(1);
  }

  getNationalIdentifierWithType(): string {
    return `${this.ExecuteNationalIdentifierType ?? ""}${this.ExecuteNationalIdentifier ?? ""}`;
  }
}
