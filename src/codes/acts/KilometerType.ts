import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";
import { engine } from "../../shared.js";
import type { AllowanceCode } from "./AllowanceCode.js";
import { FixedKilometersNumber } from "./FixedKilometersNumber.js";

/** The kinds of kilometres between the office and a patient's locality, each billed under its own code. */
export enum KilometerType {
  None = 0,
  Plain = 1,
  Montain = 2,
  Special = 3,
}

const { None, Plain, Montain, Special } = KilometerType;
const enumName = "KelmEnums.KilometerType";

/** The fixed distance is deducted from the locality's main kind; without one, from every kind. */
export type KilometersLocality = { readonly KilometersMainType: KilometerType | null };

const fixedKilometers = chooseBy<KilometerType, number>(enumName, {
  [Plain]: FixedKilometersNumber.Plain,
  [Montain]: FixedKilometersNumber.Montain,
  [Special]: FixedKilometersNumber.Special,
});

export const KilometerTypeHelper = {
  ...enumHelper(
    KilometerType,
    chooseBy(enumName, {
      [None]: "Inconnu",
      [Plain]: "Plaine",
      [Montain]: "Montagne",
      [Special]: "Spécial",
    }),
  ),

  getKilometerAllowanceCode: (type: KilometerType): AllowanceCode =>
    engine.AllowanceCode.getKilometerAllowanceCode(type),

  getFixedKilometersNumber: ({ KilometersMainType }: KilometersLocality, type: KilometerType): number =>
    KilometersMainType != null && KilometersMainType !== type ? 0 : fixedKilometers(type),
};
