import type { SsvInvoiceFormatMode } from "../../codes/invoices/SsvInvoiceFormatMode.js";
import { HttpQueryResult } from "../../codes/runtime/HttpQueryResult.js";
import type { SsvInvoiceSecureMode } from "../../codes/secureTypes/SsvInvoiceSecureMode.js";
import type { FSVInvoiceContent } from "../../records/groups/core/FSVInvoiceContent.js";
import { HttpResult } from "../../records/groups/results/HttpResult.js";
import { readResult } from "./readResult.js";
import { StrManager } from "./StrManager.js";

/** What "SSV_FormaterFactures" needs to format and secure an invoice. */
export interface FormaterFacturesInputs {
  /** The professional's card; empty, like the two that follow, where the invoice is secured without it. */
  cpsResourceName: string;
  readerResourceName: string;
  /** PIN code. */
  cp: string;
  ssvFormatMode: SsvInvoiceFormatMode;
  ssvSecureMode: SsvInvoiceSecureMode;
  /** The invoice's groups. */
  zDonneesEntree: FSVInvoiceContent;
}

/** The DRE that a formatting gives, by the way in which it was secured. */
type FormattedDre = { [group in "G160" | "G161" | "G162"]?: { inputData?: string | null } | null };

/** The client of the SESAM-Vitale services: one method a function, named after it. */
export class SanteApiManager extends StrManager {
  /** Keeps with the formatted DRE the groups that it was made from, as Base64. */
  SSV_FormmaterFacturesCallback(
    inputData: string,
    callback: (result: HttpResult<FormattedDre>) => void,
    reply: object | null,
  ): void {
    const result = readResult(reply, HttpResult<FormattedDre>);
    const { G160, G161, G162 } = result.Data ?? {};
    const dre = G160 ?? G161 ?? G162;
    if (result.Result === HttpQueryResult.Success && dre) dre.inputData = inputData;
    callback(result);
  }
}
