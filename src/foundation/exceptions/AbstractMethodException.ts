import { NotImplementedException } from "./NotImplementedException.js";

/** Thrown by an operation that only some of the derived classes provide. It is shown under its base's name. */
export class AbstractMethodException extends NotImplementedException {
  constructor(object?: object | null, methodName?: string) {
    const method = methodName ? ` « ${methodName} »` : "";
    const owner = object ? ` sur la classe « ${object.constructor.name} »` : "";
    super(`La méthode${method} abstraite doit être implémentée${owner}.`);
    this.name = "NotImplementedException";
  }
}
