/*
 * Loads and saves the amounts, months and frequencies of the instalments at addresses that depend
 * on the current accountancy area. findAreaPrefix returns either the prefix as text or a message
 * that explains its absence, and the callers tell them apart by type. init and saveParameters look
 * first and hand the message to their callback, so nothing is sent outside the area. getBaseUrl
 * shows the message itself, because it can only return text.
 */
import type { eNextInstallmentsFrequency } from "../../../codes/accountancy/payments/eNextInstallmentsFrequency.js";
import { ParameterType } from "../../../codes/runtime/ParameterType.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import { failedResult } from "../../../foundation/requests/replies.js";
import { SaveResult } from "../../../foundation/requests/SaveResult.js";
import { globals } from "../../../shared.js";
import { type LoadCallback, ParameterBase } from "../ParameterBase.js";

/** An accountancy page knows the start of the addresses of its area, or why there is none. */
export interface AreaProxy {
  getAreaUrlPrefixWithoutEndingSlash(): { value?: string | null; messageBox?: MessageBoxInfo | null };
}

const properties = {
  URSSAF_FREQUENCY: "urssafFrequency",
  URSSAF_AMOUNT: "urssafAmount",
  URSSAF_MONTH: "urssafMonth",
  CARPIMKO_FREQUENCY: "carpimkoFrequency",
  CARPIMKO_AMOUNT: "carpimkoAmount",
  CARPIMKO_MONTH: "carpimkoMonth",
  TAXE_FREQUENCY: "taxeFrequency",
  TAXE_AMOUNT: "taxeAmount",
  TAXE_MONTH: "taxeMonth",
} as const;

/**
 * This list decides which fields are sent, so a new instalment field has to be added to properties
 * as well.
 */
const instalmentNames: readonly string[] = Object.values(properties);

/** The coming instalments of social contributions, pension contributions and tax, on the accountancy home page. */
export class NextInstallmentsSavedTileParameters extends ParameterBase {
  static readonly properties = properties;

  // They travel in spite of their lower-case names.
  urssafFrequency?: eNextInstallmentsFrequency | null;
  urssafAmount?: number | null;
  urssafMonth?: number | null;
  carpimkoFrequency?: eNextInstallmentsFrequency | null;
  carpimkoAmount?: number | null;
  carpimkoMonth?: number | null;
  taxeFrequency?: eNextInstallmentsFrequency | null;
  taxeAmount?: number | null;
  taxeMonth?: number | null;

  getParameterType(): ParameterType {
    return ParameterType.NextInstallmentsTileParameter;
  }

  /**
   * Listed names pass at once; for the others, such as serverJavaVersion, the inherited rule
   * decides.
   */
  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    return instalmentNames.includes(name) || super._isPropertySerializable(name, bag);
  }

  /** Outside the accountancy area it shows why there is no path, and is empty. */
  getBaseUrl(): string {
    const prefix = findAreaPrefix();
    // The prefix comes without its ending slash, so "Compta/2024" gives "Compta/2024/Home/".
    if (typeof prefix === "string") return `${prefix}/Home/`;
    showAndCallback(prefix);
    return "";
  }

  override getParameterUrl(): string {
    return this.urlOf("GetParameter");
  }

  saveUrl(): string {
    return this.urlOf("SaveNextInstallmentsParameter");
  }

  private urlOf(action: string): string {
    const base = this.getBaseUrl();
    // An empty base stays empty, so that the action's name alone never passes for an address.
    return base && base + action;
  }

  override init(callback: LoadCallback): void {
    // Tested before the inherited init, which would otherwise ask for an address that doesn't
    // exist outside the area.
    const prefix = findAreaPrefix();
    if (typeof prefix === "string") super.init(callback);
    else callback(prefix);
  }

  saveParameters(callback: (result: SaveResult<NextInstallmentsSavedTileParameters>) => void): void {
    const prefix = findAreaPrefix();
    if (typeof prefix === "string") {
      ParameterBase._saveParams<NextInstallmentsSavedTileParameters>(this.saveUrl(), this, callback);
      return;
    }
    const result = failedResult(SaveResult<NextInstallmentsSavedTileParameters>, prefix.message);
    // failedResult is given only the text, so the title is added for the caller to show both.
    result.Title = prefix.title;
    callback(result);
  }
}

function findAreaPrefix(): string | MessageBoxInfo {
  // A missing kelm, proxy or answer ends as an empty object, and so as the default message below.
  const { value, messageBox } = globals.kelm?.proxy?.getAreaUrlPrefixWithoutEndingSlash() ?? {};
  // A message wins over a value. Only null or undefined falls through, so an empty prefix is still
  // accepted as text.
  return messageBox ?? value ?? new MessageBoxInfo("Cette page n'appartient pas à la comptabilité.", "Comptabilité");
}
