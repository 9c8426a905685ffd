import { FixedKilometersNumber } from "./FixedKilometersNumber.js";
import { type KilometersLocality, KilometerType, KilometerTypeHelper } from "./KilometerType.js";

export const FixedKilometersNumberHelper = {
  /** As `KilometerTypeHelper` counts them, but the kind `None` is accepted. */
  getFixedKilometersNumber: (locality: KilometersLocality, type: KilometerType): number =>
    type === KilometerType.None
      ? FixedKilometersNumber.None
      : KilometerTypeHelper.getFixedKilometersNumber(locality, type),
};
