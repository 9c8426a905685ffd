/*
 * Words the error for several rows of the beneficiary table that claim the same code, type and
 * date.
 */
import type { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { Exception } from "../../../foundation/exceptions/Exception.js";

export class DuplicateAllowanceBeneficiaryException extends Exception {
  constructor(allowanceCode: string, beneficiaryType: BeneficiaryType, date: Date) {
    // `beneficiaryType` is printed as its raw value, such as 0; AllowanceHelper.test.ts matches
    // these lines and their CRLF separators literally.
    super(
      [
        "La table SV 3 (Prestations compatibles avec un type de Bénéficiaire) contient des doublons",
        `- pour la prestation ${allowanceCode}`,
        `- pour le type ${beneficiaryType}`,
        `- à la date ${Dates.getDefaultDateText(date)}`,
      ].join("\r\n"),
    );
  }
}
