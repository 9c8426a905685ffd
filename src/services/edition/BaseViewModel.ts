import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import { setPropertyValue, toObservable } from "../../foundation/model/Observable.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { notifyChange } from "../../platform/changes.js";
import { isObservableObject } from "../../platform/isObservableObject.js";
import { ObservableObject } from "../../platform/ObservableObject.js";
import type { Names } from "../../platform/paths.js";
import type { EditionViewModelHandlers } from "./EditionViewModelHandlers.js";

/** What a page binds to. It edits a copy of its record, so that "Annuler" leaves the record as it was. */
export class BaseViewModel<T extends object = object> extends ObservableObject {
  /** The values from before the edit. */
  readonly cache: T;
  model: T & ObservableObject;

  /** With `editThisInstance` the edits land on the record itself, which must be observable. */
  constructor(record: object | null, Class: Constructor<T>, editThisInstance = false) {
    super();
    this.cache = buildWithProperties(record, Class);
    if (editThisInstance && !isObservableObject(record)) {
      throw new ArgumentException("L'objet à éditer doit être observable pour être édité sans copie.");
    }
    this.model = editThisInstance ? (record as T & ObservableObject) : toObservable(this.cache);
  }

  /** Starts the reactions to changes. Each call adds its own, so the page calls it once. */
  initialize(handlers?: EditionViewModelHandlers | null): void {
    this.model.bind("change", ({ field }) => {
      this.onPropertyChanged(field);
      handlers?.onModelPropertyChanged?.(field);
    });
    if (handlers?.onVmPropertyChange) this.bind("change", ({ field }) => handlers.onVmPropertyChange?.(field));
  }

  /** Reacts to a change of the record. */
  onPropertyChanged(_name: string): void {}

  /** Makes the page read a member again; a computed one is named with its parentheses: "uiGetPrice()". */
  change(name: string): void {
    this.notifyChange(name);
  }

  modelChange(name: string): void {
    notifyChange(this.model, name);
  }

  changeOn(target: object, name: string): void {
    notifyChange(target, name);
  }

  setModel<Name extends Names<T>>(name: Name, value: T[Name]): void {
    setPropertyValue<T, Name>(this.model, name, value);
  }
}
