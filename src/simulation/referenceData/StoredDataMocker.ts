import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { globals } from "../../shared.js";
import type { ComputedMockOptions } from "../server/PerformPostMockOptions.js";

/** The data that are stored for a speciality. Only nurses have any. */
export function getSpecilityServerDatas<T>(specialityCode: SpecialityCode | undefined, getNurseDatas: () => T): T {
  if (specialityCode === SpecialityCode.Infirmier) return getNurseDatas();
  throw new InvalidOperationException(`La simulation n'a pas de données pour la spécialité ${specialityCode}.`);
}

/** Answers a request for reference data, and keeps the object of each speciality for scenarios. */
export class StoredDataMocker<Kept, Params extends object = object> {
  private readonly kept = new Map<SpecialityCode, Kept>();

  constructor(
    private readonly url: string,
    private readonly getServerDatas: (params: Partial<Params>) => object,
    private readonly buildMockObject: (specialityCode: SpecialityCode) => Kept,
  ) {}

  /** Nothing resets it: what a scenario changes in it lasts as long as the engine. */
  getMockObject(specialityCode = globals.KelmConfig.specialityCode): Kept {
    const object = this.kept.get(specialityCode) ?? this.buildMockObject(specialityCode);
    this.kept.set(specialityCode, object);
    return object;
  }

  getPerformPostMockOptions(): ComputedMockOptions {
    return {
      filter: ({ url }) => url.endsWith(this.url),
      response: ({ params }) => ({ Data: this.getServerDatas(params ?? {}) }),
    };
  }
}
