import type { ADRiQueryResult } from "./ADRiQueryResult.js";
import type { VitaleItemBase } from "./VitaleItemBase.js";
import { VitaleItemCardAndADRi } from "./VitaleItemCardAndADRi.js";

type View<Item extends VitaleItemBase, Name extends keyof Item> = abstract new (
  items: readonly (Item | null | undefined)[],
  adriQueryResult?: ADRiQueryResult | null,
) => VitaleItemCardAndADRi<Item> & Readonly<Pick<Item, Name>>;

/**
 * The base of a family's merged view. The named fields and operations are those of one record, the rights service's
 * when there is one: even where its value is empty, the card's doesn't show through.
 *
 *     export class VitaleAmcCardAndADRi extends MergedView(VitaleAmc, ["AmcCode", "isAmcRightsOpened"]) {}
 */
export function MergedView<Item extends VitaleItemBase, Name extends keyof Item & string>(
  Generic: abstract new () => Item,
  names: readonly Name[],
): View<Item, Name> {
  abstract class Merged extends VitaleItemCardAndADRi<Item> {}
  for (const name of names) {
    function get(this: Merged): unknown {
      return this._getVitaleItem()[name];
    }
    function value(this: Merged, ...parameters: unknown[]): unknown {
      const item = this._getVitaleItem();
      return (item[name] as (...parameters: unknown[]) => unknown).apply(item, parameters);
    }
    const isOperation = typeof Generic.prototype[name] === "function";
    Object.defineProperty(Merged.prototype, name, isOperation ? { value, writable: true } : { get });
  }
  return Merged as unknown as View<Item, Name>;
}
