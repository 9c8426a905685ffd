import { eLogicielType } from "../../codes/products/eLogicielType.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";

type Form = [short: boolean, plural: boolean, withPronoun: boolean];

/** The profession that a product line serves; "PS" is any health professional. */
export const professionName = chooseBy<eLogicielType, string, Form>(
  "eLogicielType",
  {
    [eLogicielType.Tarvo]: nurse,
    [eLogicielType.Sorvath]: physiotherapist,
    [eLogicielType.Dremani]: nurse,
    [eLogicielType.Quinel]: nurse,
  },
  "PS",
);

function nurse(...[short, plural, withPronoun]: Form): string {
  if (short) return "Inf.";
  if (plural) return withPronoun ? "les Infirmiers" : "Infirmiers";
  return withPronoun ? "l'Infirmier" : "Infirmier";
}

function physiotherapist(...[short, plural, withPronoun]: Form): string {
  const [one, several] = short ? ["M.Kiné", "M.Kinés"] : ["Masseur-kiné", "Masseurs-kinés"];
  if (plural) return withPronoun ? `les ${several}` : several;
  return withPronoun ? `le ${one}` : one;
}
