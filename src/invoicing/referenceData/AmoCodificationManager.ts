/*
 * Resolves the code of an AMO organisation to a row with its name, recipient and server. Each
 * lookup splits the code into regime, fund and centre, searches the table, and turns to the
 * recipient rules when no row gives a recipient. Names and the completion of records both build on
 * that lookup. The table comes either whole, through the singleton loader, or piece by piece for
 * given records, where new rows must be added before the records are updated.
 */
import { RegimeCode } from "../../codes/amo/RegimeCode.js";
import * as Enum from "../../foundation/enums/Enum.js";
import { guarded } from "../../foundation/exceptions/guarded.js";
import { singleOrDefault } from "../../foundation/lists/elements.js";
import { distinct } from "../../foundation/lists/querying.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../foundation/model/ModelObject.js";
import type { Amo } from "../../records/amo/Amo.js";
import { AmoCodification } from "../../records/amo/AmoCodification.js";
import * as AmoHelper from "../../records/amo/AmoHelper.js";
import { CtorMappingInfoArray } from "../../records/core/CtorMappingInfo.js";
import { globals } from "../../shared.js";
import { isLike } from "./codification/isLike.js";
import { type AmoCodes, deriveRecipient } from "./codification/recipientRules.js";
import type { LoadingCallback } from "./loading/ILoadableObjectByUrl.js";
import * as ObjectLoader from "./loading/ObjectLoader.js";

/**
 * "016810001" becomes "01", "681" and "0001".
 */
const splitCode = (amoCode: string): AmoCodes => [
  AmoHelper.getRegimeCode(amoCode),
  AmoHelper.getCaisseCode(amoCode),
  AmoHelper.getCentreCode(amoCode),
];

/**
 * A missing code becomes an empty string, so rows and records can be compared and keyed without
 * null.
 */
const codesOf = (amo: Amo | AmoCodification): AmoCodes => [
  amo.RegimeCode ?? "",
  amo.CaisseCode ?? "",
  amo.CentreCode ?? "",
];

/** Names each AMO organisation and tells where its invoices go. What its table lacks, it derives by rule. */
export class AmoCodificationManager extends ModelObject {
  /**
   * These are the rows that lookups hand out, not copies: a change to a returned row changes the
   * table.
   */
  private _codifications: AmoCodification[] = [];

  static getLoadingUrl(): string {
    return "AmoCodification/GetAmoCodificationManager";
  }

  static getLoadingUrlParams(): object {
    return { _loadAllAmoCodification: true };
  }

  static getLoadingWaitMessage(): string {
    return "Chargement de la codification des caisses de sécurité sociale...";
  }

  /**
   * In this and the next static methods `this` is the class that is handed to the loader, so they
   * must be called on the class and not as detached functions.
   */
  static startSingletonLoading(): void {
    ObjectLoader.startSingletonLoading(this);
  }

  static waitOnSingletonLoading(callback: LoadingCallback<AmoCodificationManager>): void {
    ObjectLoader.waitOnSingletonLoading(this, callback);
  }

  static isSingletonLoaded(): boolean {
    return ObjectLoader.isSingletonLoaded(this);
  }

  static getLoadedSingleton(): AmoCodificationManager | null {
    return ObjectLoader.getLoadedSingleton(this);
  }

  /**
   * Exactly one of the two arguments tells the outcome: after a failure the box is set, after a
   * success it is null. The box is only built here; showing it is up to the caller.
   */
  static load(callback: (manager: AmoCodificationManager | null, failure: MessageBoxInfo | null) => void): void {
    this.waitOnSingletonLoading((success, manager) => callback(manager, success ? null : buildLoadingFailureBox()));
  }

  /**
   * The server's data names the list `svAmoCodifications`, while the class keeps it in
   * `_codifications`; this links the two and makes each entry an `AmoCodification`.
   */
  override ctorMappings(): CtorMappings {
    return { svAmoCodifications: new CtorMappingInfoArray(AmoCodification, "_codifications") };
  }

  isLike(pattern: string, value: string): boolean {
    return isLike(pattern, value);
  }

  /**
   * Looks at the table alone. A matching wildcard counts, even without a recipient, but a code
   * that only the rules can resolve is unknown and will be asked for.
   */
  isAmoCodeKnown(...codes: AmoCodes): boolean {
    return this.findRows(codes).length > 0;
  }

  getSvAmoCodification(amoCode: string): AmoCodification | null {
    return this.getSvAmoCodificationByCodes(splitCode(amoCode));
  }

  /** The flag is for an FSE that was unloaded from a portable reader. */
  getSvAmoCodificationByCodes(codes: AmoCodes, isFseTranslation = false): AmoCodification | null {
    // No match gives null, but several matches throw, which is why `addRows` keeps doubles out.
    const row = singleOrDefault(this.findRows(codes), null);
    // A complete row is final: neither the check of the regime nor the rules come into play.
    if (row?.RecipientCode) return row;
    // Nothing can be sent to a regime that doesn't exist, whatever name the table has for it.
    if (!Enum.isValueDefined(RegimeCode, codes[0])) return null;
    const derived = deriveRecipient(codes, isFseTranslation);
    // Without a rule the answer is the row that has only a name, or null if there is none.
    if (!derived) return row;
    // Only the two codes are taken over, so the table's name outweighs the derived one: 01 681
    // 0002 stays "Centre 0002" and gets recipient 681.
    if (row) return Object.assign(row, { RecipientCode: derived.RecipientCode, ServerCode: derived.ServerCode });
    // The new row takes its name from the rules as well. It isn't added to the table, so the code
    // stays unknown and a later load still asks for it.
    return Object.assign(this.buildRow(codes), derived);
  }

  getGenericAmoName(amoCode: string): string {
    return this.genericNameOf(splitCode(amoCode));
  }

  getAmoName(amoCode: string): string {
    return this.nameOf(splitCode(amoCode));
  }

  private genericNameOf(codes: AmoCodes): string {
    const codification = this.getSvAmoCodificationByCodes(codes);
    // A row without a name gives an empty text. The fallback with the codes, such as "Caisse 03
    // 001 0010", is for codes without any codification.
    return codification ? (codification.Name ?? "") : `Caisse ${codes.join(" ")}`;
  }

  /** The funds of the two large regimes have many centres under one name. */
  private nameOf(codes: AmoCodes): string {
    const [regime, , centre] = codes;
    const name = this.genericNameOf(codes);
    const hasManyCentres = regime === RegimeCode.General || regime === RegimeCode.Agricole;
    // The name stays as it is when the code means the whole fund or the name already contains the
    // centre, as in "CPAM 751 0001".
    if (!hasManyCentres || centre === "????" || name.includes(centre)) return name;
    // "CPAM Colmar" becomes "CPAM Colmar (6810)", and "CPAM Colmar (Nord)" becomes "CPAM Colmar
    // (Nord - 0001)", so there is never a second pair of brackets.
    return name.endsWith(")") ? `${name.slice(0, -1)} - ${centre})` : `${name} (${centre})`;
  }

  /** Fills only what the record lacks. */
  completeAmo(amo: Amo | null | undefined): void {
    if (!amo) return;
    // An empty name is replaced as well, not only a missing one.
    amo.Name ||= this.getAmoName(amo.getAmoCode());
    // Recipient and server are filled together or not at all. A record that has a recipient keeps
    // its server code too, even if that is missing.
    const codification = amo.svRecipientCode ? null : this.getSvAmoCodificationByCodes(codesOf(amo));
    if (!codification) return;
    amo.svRecipientCode = codification.RecipientCode;
    amo.svServerCode = codification.ServerCode;
  }

  /** A failure is shown before the callback runs. */
  loadMissingAmoCodificationsAndUpdateAmoes(amoes: readonly Amo[], callback: (success: boolean) => void): void {
    // Only codes without a matching row are requested, so a repeated call for the same records
    // sends nothing once their rows have arrived.
    const unknown = amoes.filter((amo) => !this.isAmoCodeKnown(...codesOf(amo)));
    if (!unknown.length) {
      this.updateAmoes(amoes, callback);
      return;
    }
    globals.KelmTools.Ajax.getItemResult(
      {
        url: "AmoCodification/GetAmoCodifications",
        params: { _amoCodes: distinct(unknown.map((amo) => amo.getAmoCode())) },
        dataClass: [AmoCodification],
        waitPopupMessage: "Chargement des codifications AMO manquants...",
      },
      (result) => {
        // The records are left unchanged here, and the caller hears of the failure only once the
        // message is closed.
        if (!result.isSuccess()) return result.showMessage(() => callback(false));
        // Must come before the update, or the records would get derived names and recipients
        // instead of the loaded ones. Codes for which the server has no row still fall back to the
        // rules.
        this.addRows(result.Data ?? []);
        this.updateAmoes(amoes, callback);
      },
    );
  }

  /** A row for the very centre wins over one with wildcards. */
  private findRows([regime, fund, centre]: AmoCodes): AmoCodification[] {
    // Regime and fund must match literally; only the centre of a row may hold wildcards.
    const rows = this._codifications.filter((row) => row.RegimeCode === regime && row.CaisseCode === fund);
    const exact = rows.filter((row) => row.CentreCode === centre);
    // All matching wildcard rows are returned, with no ranking: for centre 0001 both "00??" and
    // "0???" match, which makes the lookup fail.
    return exact.length ? exact : rows.filter(({ CentreCode }) => CentreCode != null && isLike(CentreCode, centre));
  }

  private buildRow([regime, fund, centre]: AmoCodes): AmoCodification {
    const row = new AmoCodification();
    row.RegimeCode = regime;
    row.CaisseCode = fund;
    row.CentreCode = centre;
    // Borrows the first version in the table that is neither missing nor 0; an empty table gives
    // 0.
    row.TableVersion = this._codifications.find(({ TableVersion }) => TableVersion)?.TableVersion ?? 0;
    return row;
  }

  /** Two centres of a fund may bring the same wildcard row, and a doubled row makes its lookup ambiguous. */
  private addRows(rows: readonly AmoCodification[]): void {
    // The key compares the centre as text, so "????" and "0001" are different rows and may stand
    // side by side.
    const keyOf = (row: AmoCodification) => codesOf(row).join(" ");
    const known = new Set(this._codifications.map(keyOf));
    // Doubles are removed within the new rows and against the table, where the existing row stays.
    this._codifications.push(...distinct(rows, keyOf).filter((row) => !known.has(keyOf(row))));
  }

  private updateAmoes(amoes: readonly Amo[], callback: (success: boolean) => void): void {
    // An ambiguous lookup throws in this loop. The guard shows it and answers false; records that
    // came earlier in the list keep their changes.
    guarded(callback, [false], (done) => {
      for (const amo of amoes) {
        // An unsaved record may still bear the name that the rules made up for it.
        if (amo.isNew()) amo.Name = this.nameOf(codesOf(amo));
        // Runs after the renaming, so the name is usually set by now and what remains to fill is
        // the recipient and server.
        this.completeAmo(amo);
      }
      done(true);
    });
  }
}

/**
 * Builds a new box for each failure, so that callers don't share one.
 */
const buildLoadingFailureBox = () =>
  new MessageBoxInfo(
    "Une erreur est survenue lors du chargement de la codification des caisses de sécurité sociale.",
    "Erreur lors du chargement",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Error,
  );
