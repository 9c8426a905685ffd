import { eVitaleDataSource, eVitaleDataSourceHelper } from "../../../codes/cards/eVitaleDataSource.js";
import { ComparerResult } from "../../../codes/runtime/ComparerResult.js";
import { isDefined } from "../../../foundation/enums/Enum.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { comparer } from "../../../foundation/objects/comparer.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import type { VitaleDatas } from "./VitaleHelper.js";
import { areSameDatas } from "./VitaleHelper.js";

/** Base of the records that hold what a Vitale card, or the rights service (ADRi), says of an insured family. */
export abstract class VitaleItemBase extends MedicalObject {
  abstract getVitaleDataSource(): eVitaleDataSource;

  /** Whether the other record says the same, wherever and whenever each was read. */
  abstract isSameVitaleDatas(other: VitaleItemBase): boolean;

  /** Travels with the record. The class decides it, so a received one is only checked. */
  get VitaleDataSource(): eVitaleDataSource {
    return this.getVitaleDataSource();
  }

  /** The source whose data the record shows; only a merged view has a choice. */
  getVitalePriorityLevelDataSource(): eVitaleDataSource {
    return this.getVitaleDataSource();
  }

  isDateEquals(date1: Date | null | undefined, date2: Date | null | undefined): boolean {
    return comparer(date1, date2) === ComparerResult.Equal;
  }

  areSameDatas(first: VitaleDatas, second: VitaleDatas): boolean {
    return areSameDatas(first, second);
  }

  override ctorMappings(received: object): CtorMappings {
    checkOwnSource(this);
    // A record that is copied has the source as an accessor of its class: nobody sent it.
    if (Object.hasOwn(received, "VitaleDataSource"))
      checkReceivedSource(this, Reflect.get(received, "VitaleDataSource"));
    return super.ctorMappings(received);
  }
}

function checkOwnSource(record: VitaleItemBase): void {
  const source: eVitaleDataSource | null = record.getVitaleDataSource();
  if (source != null && source !== eVitaleDataSource.Unknown) return;
  const value = source == null ? "null" : `« ${eVitaleDataSourceHelper.toText(source)} »`;
  throw new InvalidOperationException(
    `La valeur retournée par la méthode « getVitaleDataSource() » est ${value} pour l'objet de classe « ${record.constructor.name} ».\n` +
      "La méthode de cette classe doit retourner une valeur non null.",
  );
}

/** An answer of the rights service must never pass for a card read, nor the reverse. */
function checkReceivedSource(record: VitaleItemBase, received: unknown): void {
  const source = record.getVitaleDataSource();
  if (received == null || received === source) return;
  const { toText } = eVitaleDataSourceHelper;
  const text = isDefined(eVitaleDataSource, received) ? toText(received) : `Valeur inconnue coté client : ${received}`;
  throw new InvalidOperationException(
    `Le type de source de données Vitale indiqué par le serveur (${text}) ne correspond pas à celui géré (${toText(source)}) par la classe « ${record.constructor.name} ».`,
  );
}
