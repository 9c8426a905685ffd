import { chooseBy } from "../../foundation/classes/chooseBy.js";
import { toChoices } from "../../foundation/classes/enumHelper.js";
import type { ValueTextTuple } from "../../foundation/classes/ValueTextTuple.js";
import { InvalidTypeException } from "../../foundation/exceptions/InvalidTypeException.js";

/** The type of a physiotherapy diagnostic assessment (BDK). */
export enum eBdkType {
  Initial = 0,
  Intermediate = 1,
  Final = 2,
}

const { Initial, Intermediate, Final } = eBdkType;

const getNameTypeBDK = chooseBy<eBdkType, string>(
  "KelmEnums.eBdkType",
  {
    [Initial]: "Initial",
    [Intermediate]: "Intermédiaire",
    [Final]: "Final",
  },
  () => {
    throw new InvalidTypeException("Le type bdk n'éxiste pas");
  },
);

export const eTypeBdkHelper = {
  getNameTypeBDK,
  dataSource: (): ValueTextTuple<eBdkType>[] => toChoices([Initial, Intermediate, Final], getNameTypeBDK),
};
