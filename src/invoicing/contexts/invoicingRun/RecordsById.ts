import * as Guid from "../../../foundation/identifiers/Guid.js";
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import { IdentityTable } from "../../../foundation/model/IdentityTable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import type { MedicalObject } from "../../../records/core/MedicalObject.js";

type Holder<Name extends string, T> = { [N in Name]?: T | null } & { [N in `${Name}Id`]?: string | null };

/** The records of one class that a reply lists, for those who name them. */
export class RecordsById<T extends MedicalObject> {
  private readonly records: Map<unknown, T>;
  private readonly identities = new IdentityTable();

  constructor(
    private readonly Class: Constructor<T>,
    records: readonly T[],
  ) {
    this.records = new Map(records.filter(({ Id }) => !Guid.isNullOrEmpty(Id)).map((record) => [record.Id, record]));
  }

  find(id: unknown): T | null {
    return this.records.get(id) ?? null;
  }

  /** Gives a holder the typed record that it names by its identifier or holds as plain data. */
  link<Name extends string>(holder: Holder<NoInfer<Name>, T>, name: Name): void {
    const nested: Partial<MedicalObject> | null | undefined = Reflect.get(holder, name);
    const record = this.find(nested?.Id ?? Reflect.get(holder, `${name}Id`)) ?? (nested && this.typed(nested));
    if (record) Reflect.set(holder, name, record);
  }

  private typed(nested: object): T {
    return nested instanceof this.Class ? nested : buildWithProperties(nested, this.Class, true, this.identities);
  }
}
