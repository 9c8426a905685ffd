import type { BaseClass } from "./BaseClass.js";
import { addChangeListener, type ChangeListener, notifyChange } from "./changes.js";
import { assignMember, type Child, type Names, readPath, writePath } from "./paths.js";

/** Gives a class observable members: what `set` changes is told to listeners, while a plain assignment stays silent. */
export function WithChanges<B extends BaseClass>(Base: B) {
  abstract class Observable extends Base {
    get(path: string): unknown {
      return readPath(this, path);
    }

    set<A extends Names<this>>(name: A, value: this[A]): void;
    set<A extends Names<this>, B extends Names<Child<this, A>>>(path: `${A}.${B}`, value: Child<this, A>[B]): void;
    set<A extends Names<this>, B extends Names<Child<this, A>>, C extends Names<Child<Child<this, A>, B>>>(
      path: `${A}.${B}.${C}`,
      value: Child<Child<this, A>, B>[C],
    ): void;
    set(path: string, value: unknown): void {
      writePath(this, path, (holder, name) => assignMember(holder, name, value));
    }

    bind(_event: "change", listener: ChangeListener): void {
      addChangeListener(this, listener);
    }

    /** Announces a change that `set` doesn't see, such as that of a computed member ("uiGetPrice()"). */
    notifyChange(field: string): void {
      notifyChange(this, field);
    }
  }
  return Observable;
}

/** Base of the models that screens and other models listen to. */
export class ObservableObject extends WithChanges(Object) {}
