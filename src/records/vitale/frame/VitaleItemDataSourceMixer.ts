import { type eVitaleDataSource, eVitaleDataSourceHelper } from "../../../codes/cards/eVitaleDataSource.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import type { VitaleItemBase } from "./VitaleItemBase.js";

type Absent = null | undefined;

/** A live view of the records that several sources give of one thing. It copies nothing and never travels. */
export abstract class VitaleItemDataSourceMixer<Item extends VitaleItemBase> {
  /** Highest priority first; never empty. */
  private readonly _items: readonly Item[];

  constructor(items: readonly (Item | Absent)[]) {
    const present = items.filter((item) => item != null);
    if (!present.length) {
      const reason = items.length ? "ne peut pas contenir que des valeurs null" : "ne peut pas être vide";
      throw new ArgumentException(
        `Le tableau _vitaleItems passé en paramètre du constructeur de la classe « ${this.constructor.name} » ${reason}.`,
      );
    }
    const priorities = this._getPriorityLevelOrderedVitaleDataSources();
    checkSources(present.map(sourceOf), priorities);
    this._items = orderBy(present, (item) => priorities.indexOf(sourceOf(item)));
  }

  abstract getVitaleDataSource(): eVitaleDataSource;

  /** The sources that the view accepts, highest priority first. */
  protected abstract _getPriorityLevelOrderedVitaleDataSources(): readonly eVitaleDataSource[];

  /** The record that answers, or that of one source. */
  protected _getVitaleItem(): Item;
  protected _getVitaleItem(source: eVitaleDataSource): Item | null;
  protected _getVitaleItem(source?: eVitaleDataSource): Item | null {
    return this._items.find((item) => source === undefined || sourceOf(item) === source) ?? null;
  }

  /** The view of a child, which any source may give. A child that none has stays absent. */
  protected _getVitaleItemChildMixer<Child, View>(
    read: (item: Item) => Child | Absent,
    build: (children: Child[]) => View,
  ): View | null {
    const children = this._items.map(read).filter((child) => child != null);
    return children.length ? build(children) : null;
  }

  /** One view for each thing that the sources' lists hold; the key tells which entries are the same thing. */
  protected _getVitaleItemChildMixers<Child extends VitaleItemBase, View>(
    read: (item: Item) => readonly (Child | Absent)[] | Absent,
    build: (children: Child[]) => View,
    keyOf: (child: Child) => unknown,
  ): View[] | null {
    const children = this._items.flatMap((item) => read(item) ?? []).filter((child) => child != null);
    if (!children.length) return null;
    return groupBy(children, keyOf).flatMap(({ items }) => pairSources(items).map(build));
  }
}

const sourceOf = (item: VitaleItemBase) => item.getVitaleDataSource();

/** A source may list two things under one key, such as a couple born on one day: they pair in their order. */
function pairSources<Child extends VitaleItemBase>(children: readonly Child[]): Child[][] {
  const pairs: Child[][] = [];
  for (const child of children) {
    const pair = pairs.find((others) => !others.map(sourceOf).includes(sourceOf(child)));
    if (pair) pair.push(child);
    else pairs.push([child]);
  }
  return pairs;
}

function checkSources(sources: readonly eVitaleDataSource[], accepted: readonly eVitaleDataSource[]): void {
  const toText = (source: eVitaleDataSource) => eVitaleDataSourceHelper.toText(source);
  const unexpected = sources.filter((source) => !accepted.includes(source));
  if (unexpected.length) {
    throw new InvalidOperationException(
      `Certains éléments ont les types de source inattendus suivants : ${unexpected.map(toText).join(", ")}`,
    );
  }
  const repeated = sources.find((source, index) => sources.indexOf(source) < index);
  if (repeated !== undefined) {
    throw new InvalidOperationException(
      `La liste des éléments Vitale à gérer ne peut pas contenir plusieurs éléments ayant le même type de source « ${toText(repeated)} ».`,
    );
  }
}
