import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import type { ADRiQueryResult } from "./ADRiQueryResult.js";
import type { VitaleItemBase } from "./VitaleItemBase.js";
import { VitaleItemDataSourceMixer } from "./VitaleItemDataSourceMixer.js";

/** Base of the views that merge a card's record with that of the rights service, whose data are the more recent. */
export abstract class VitaleItemCardAndADRi<
  Item extends VitaleItemBase = VitaleItemBase,
> extends VitaleItemDataSourceMixer<Item> {
  constructor(
    items: readonly (Item | null | undefined)[],
    protected readonly _adriQueryResult: ADRiQueryResult | null = null,
  ) {
    super(items);
  }

  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.VitaleCardAndADRiQuery;
  }

  getVitalePriorityLevelDataSource(): eVitaleDataSource {
    return this._getVitaleItem().getVitaleDataSource();
  }

  protected _getPriorityLevelOrderedVitaleDataSources(): readonly eVitaleDataSource[] {
    return [eVitaleDataSource.ADRiQuery, eVitaleDataSource.VitaleCard];
  }

  /** Builds the merged views of children. */
  protected _viewsOf<Child, View>(
    Class: new (children: Child[], adriQueryResult: ADRiQueryResult | null) => View,
  ): (children: Child[]) => View {
    return (children) => new Class(children, this._adriQueryResult);
  }
}
