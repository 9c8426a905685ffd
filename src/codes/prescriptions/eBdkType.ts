/*
 * Numbers the stages of an assessment and supplies their French names, alone or as a choice list
 * in the order of care.
 */
import { chooseBy, refuse } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { InvalidTypeException } from "../../foundation/exceptions/InvalidTypeException.js";

/** The type of a physiotherapy diagnostic assessment (BDK). */
export enum eBdkType {
  Initial = 0,
  Intermediate = 1,
  Final = 2,
}

const { Initial, Intermediate, Final } = eBdkType;

/**
 * The last argument handles values outside the table, with a message and exception type of its
 * own.
 */
const getNameTypeBDK = chooseBy<eBdkType, string>(
  "KelmEnums.eBdkType",
  {
    [Initial]: "Initial",
    [Intermediate]: "Intermédiaire",
    [Final]: "Final",
  },
  refuse("Le type bdk n'éxiste pas", InvalidTypeException),
);

export const eTypeBdkHelper = {
  getNameTypeBDK,
  dataSource: () => toChoices([Initial, Intermediate, Final], getNameTypeBDK),
};
