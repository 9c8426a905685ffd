/*
 * Answers a Vitale read from a prepared list of cards. The list is obtained at the first request,
 * kept in a static field and checked once for repeated numbers. `getLireDroitsVitaleResult` then
 * looks for the typed number without regard to case. A number that is not in the list gives a
 * failed result instead of an exception, so that the dialog can report it like a failed read.
 */
import { ApiResult } from "../../codes/cards/ApiResult.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { showError } from "../../foundation/exceptions/showError.js";
import { singleOrDefault } from "../../foundation/lists/elements.js";
import { groupBy } from "../../foundation/lists/groupBy.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { LireDroitsVitaleResult } from "../../records/groups/vitale/LireDroitsVitaleResult.js";
import { getDefaultVitaleReadDate } from "../../services/cardApi/LireCarteInputs.js";
import { getVirtualCards, type VirtualCardRead } from "./virtualCards.js";

/** The Vitale cards that are read by their number, without a reader. All instances share one list. */
export class VirtualVitaleReadMockDatasManager {
  static builtVirtualVitaleCardReadDatas?: VirtualCardRead[];

  /**
   * Kept in a field so that another source can be put in its place, as the tests do. A replacement
   * has no effect until `builtVirtualVitaleCardReadDatas` is undefined again.
   */
  static buildVirtualVitaleCardReadDatasCore = getVirtualCards;

  static buildVirtualVitaleCardReadDatas(): VirtualCardRead[] {
    const Manager = VirtualVitaleReadMockDatasManager;
    if (!Manager.builtVirtualVitaleCardReadDatas) {
      // The list is stored before it is checked, so later calls return it directly and the repeats
      // are reported only once.
      Manager.builtVirtualVitaleCardReadDatas = Manager.buildVirtualVitaleCardReadDatasCore();
      Manager.assertDuplicateVirtualVitaleCardReadInfos(Manager.builtVirtualVitaleCardReadDatas);
    }
    return Manager.builtVirtualVitaleCardReadDatas;
  }

  static assertDuplicateVirtualVitaleCardReadInfos(cards: readonly VirtualCardRead[]): void {
    // With FAM1, ALD1, MUT1, FAM1, ALD1 the groups have 2, 2 and 1 items, so FAM1 and ALD1 are
    // reported and MUT1 is not.
    const repeated = groupBy(cards, ({ cardNumber }) => cardNumber).filter(({ items }) => items.length > 1);
    if (!repeated.length) return;
    const error = new InvalidOperationException(
      "Les données des cartes Vitale virtuelles ci-après apparaissent plusieurs fois." +
        `\n=> Vérifiez ces données dans la classe ${VirtualVitaleReadMockDatasManager.name}.` +
        repeated.map(({ key, items }) => `\n- carte ${key} => ${items.length} fois`).join(","),
    );
    // Showing an error throws it, and the other cards must still be read.
    setTimeout(() => showError(error, () => {}), 0);
  }

  getLireDroitsVitaleResult(cardNumber: string): LireDroitsVitaleResult {
    const cards = VirtualVitaleReadMockDatasManager.buildVirtualVitaleCardReadDatas();
    // No match gives null, but two matches throw. A repeated number therefore fails only when that
    // very card is asked for.
    const card = singleOrDefault(cards, null, (other) => other.cardNumber.toUpperCase() === cardNumber.toUpperCase());
    // The stored reply is a plain object. It has to become a `LireDroitsVitaleResult` because
    // callers use methods such as `isSuccess`.
    return card ? buildWithProperties(card.readResponse, LireDroitsVitaleResult) : unknownCard(cardNumber);
  }
}

/** Of the services' errors, an empty reader comes closest. */
function unknownCard(cardNumber: string): LireDroitsVitaleResult {
  const result = new LireDroitsVitaleResult();
  result.ApiResult = ApiResult.NoVitaleInserted;
  result.Message = `Il n'existe pas de données pour la carte Vitale Virtuelle n° ${cardNumber}.`;
  result.Solution = [
    `=> Ajoutez les données de cette carte Vitale Virtuelle dans la classe ${VirtualVitaleReadMockDatasManager.name}`,
    "en lisant cette carte en mode CNDA depuis « Réglages / Lire une carte Vitale » en précisant",
    `- le n° de la carte Vitale Virtuelle ${cardNumber}`,
    `- et la date de consultation du ${Dates.getDefaultDateText(getDefaultVitaleReadDate())}.`,
  ].join("\n");
  return result;
}
