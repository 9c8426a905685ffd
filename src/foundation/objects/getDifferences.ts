import { isSameValue } from "./comparer.js";

/** A property that is told to the user when it changes. */
export interface InformationCompare<T> {
  readonly valueGetter: (object: T) => unknown;
  readonly propertyDescription: string;
}

export interface InformationCompareResult {
  readonly propertyValue: unknown;
  readonly propertyDescription: string;
  readonly propertyOldValue: unknown;
}

/** An object that knows which of its properties are worth comparing. */
interface Compared<T> {
  buildComparerDetail(): { getPropertiesToAnalyse(): readonly InformationCompare<T>[] };
}

/** What changed from the reference to the new object, in the order in which the object lists its properties. */
export const getDifferences = <T extends Compared<T>>(newObject: T, reference: T): InformationCompareResult[] =>
  reference
    .buildComparerDetail()
    .getPropertiesToAnalyse()
    .map(({ valueGetter, propertyDescription }) => ({
      propertyValue: valueGetter(newObject),
      propertyDescription,
      propertyOldValue: valueGetter(reference),
    }))
    .filter(({ propertyValue, propertyOldValue }) => !isSameValue(propertyValue, propertyOldValue));
