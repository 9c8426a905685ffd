/** A class that can be built without arguments. */
export type Constructor<T extends object = object> = new () => T;

/** How the value of one received property is rebuilt. */
export interface CtorMapping {
  /** `String` keeps a text that reads as a date as it is; `Date` is the class of a list of dates. */
  readonly ctorFunction: Constructor;
  readonly isList: boolean;
  /** Sets the properties of a rebuilt child in the order of their names, or else as they were received. */
  readonly sortProperties: boolean;
  /** The property that takes the value, where it isn't named as in the received object. */
  readonly propertyName: string | null;
}

/** The rules of a class, by the name of the received property. */
export type CtorMappings = Readonly<Record<string, CtorMapping>>;
