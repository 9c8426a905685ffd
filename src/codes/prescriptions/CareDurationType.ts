import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";
import type { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { DsiPrescriptionNature } from "./DsiPrescriptionNature.js";

/** The unit in which the duration of a treatment is counted. */
export enum CareDurationType {
  None = 0,
  Unspecified = 1,
  Acts = 2,
  Days = 3,
  Weeks = 4,
  Months = 5,
  /** Such a treatment is planned session by session and needs no repetition rule. */
  Rdvs = 6,
}

const { None, Unspecified, Acts, Days, Weeks, Months, Rdvs } = CareDurationType;

const helper = enumHelper(
  CareDurationType,
  chooseBy("KelmEnums.CareDurationType", {
    [None]: "Aucun",
    [Unspecified]: "Indéfinis",
    [Acts]: "Actes",
    [Days]: "Jours",
    [Weeks]: "Semaines",
    [Months]: "Mois",
    [Rdvs]: "Séances",
  }),
);

const unitsOfDsi = chooseBy<DsiPrescriptionNature, readonly CareDurationType[]>(
  "KelmEnums.DsiPrescriptionNature",
  {
    [DsiPrescriptionNature.AIS3]: [Weeks, Months],
    [DsiPrescriptionNature.AIS31]: [Days],
  },
  [],
);

export const CareDurationTypeHelper = {
  ...helper,

  /** The retired units are only offered to a treatment that already holds one. */
  getDataSourceWithCareDurationType(current: CareDurationType | null): ValueTextTuple<CareDurationType>[] {
    const retired = [None, Unspecified].filter((unit) => unit === current);
    return helper.fromValues([...retired, Acts, Days, Weeks, Months, Rdvs]);
  },

  dsiDataSource: (nature: DsiPrescriptionNature | null) => helper.fromValues(unitsOfDsi(nature)),
};
