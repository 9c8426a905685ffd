import { entryOf } from "../entryOf.js";
import { SelectAmcConventionMocker } from "./SelectAmcConventionMocker.js";
import { SelectAmcFormulaMocker } from "./SelectAmcFormulaMocker.js";

/** The screens of the AMC phase that the simulated user can play. */
export const Mockers = {
  selectAmcConvention: entryOf(SelectAmcConventionMocker),
  selectAmcFormula: entryOf(SelectAmcFormulaMocker),
};
