import type { Constructor, CtorMapping } from "../../foundation/model/CtorMapping.js";

/**
 * How a record rebuilds one of the properties that it receives:
 *
 *     override ctorMappings(received: object): CtorMappings {
 *       return { ...super.ctorMappings(received), Patient: new CtorMappingInfoObject(Patient) };
 *     }
 */
export class CtorMappingInfo implements CtorMapping {
  readonly sortProperties: boolean;
  readonly propertyName: string | null;

  /** A text names the property that takes the value; false sets the child's properties as they were received. */
  constructor(
    readonly ctorFunction: Constructor,
    readonly isList: boolean,
    option: string | boolean | null = null,
  ) {
    this.sortProperties = option !== false;
    this.propertyName = typeof option === "string" && option ? option : null;
  }
}

export class CtorMappingInfoObject extends CtorMappingInfo {
  constructor(ctorFunction: Constructor, propertyName: string | null = null) {
    super(ctorFunction, false, propertyName);
  }
}

export class CtorMappingInfoArray extends CtorMappingInfo {
  constructor(ctorFunction: Constructor, propertyName: string | null = null) {
    super(ctorFunction, true, propertyName);
  }
}
