import { min } from "../../../foundation/lists/ordering.js";
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { engine } from "../../../shared.js";
import type { Group1110 } from "../header/Group1110.js";
import type { Group16X0 } from "../items/Group16X0.js";
import { FSVGroup } from "./FSVGroup.js";

/** The groups of one invoice, each under its number: `G1110` and the other headers, the act lines `G16X0`... */
export class FSVInvoiceContent extends FSVGroup {
  declare G1110?: Group1110 | null;
  declare G16X0?: Group16X0[] | null;

  /** Rebuilds every received group into the class of its number. */
  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    for (const [name, received] of Object.entries(this)) {
      if (!name.startsWith("G")) continue;
      const value = Array.isArray(received)
        ? received.map((group) => rebuild(group, name === "G16X0" ? findClass(group.Id) : this.getCtor(name)))
        : rebuild(received, this.getCtor(name));
      Object.assign(this, { [name]: value });
    }
  }

  /** The class of what a property holds: `Group1110` for "G1110". */
  getCtor(name: string): Constructor<FSVGroup> | null {
    return findClass(name.slice(1));
  }

  getInvoiceNumber(): number | null {
    return this.G1110?.getInvoiceNumber() ?? null;
  }

  getInvoiceDate(): Date | null {
    return this.G1110?.getInvoiceDate() ?? null;
  }

  /** The date of the earliest act. */
  getPeriodBeginDate(): Date | null {
    return min(this.G16X0 ?? [], (line) => line.getInvoiceItemDate());
  }
}

/** The number comes from outside: it must lead to a group, not to anything else that is named "Group...". */
function findClass(groupNumber: unknown): Constructor<FSVGroup> | null {
  const Class: unknown = Reflect.get(engine, `Group${groupNumber}`);
  return typeof Class === "function" && Class.prototype instanceof FSVGroup ? (Class as Constructor<FSVGroup>) : null;
}

/** A group that the engine doesn't know stays as it was received. */
const rebuild = (group: object | null, Class: Constructor<FSVGroup> | null) =>
  Class ? buildWithProperties(group, Class, false) : group;
