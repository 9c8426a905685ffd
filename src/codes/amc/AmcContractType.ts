import { chooseBy } from "../../foundation/enums/chooseBy.js";
import type { AcsTpiLabel } from "./AcsTpiLabel.js";
import { acsTpiLabels } from "./acsTpiLabels.js";
import { Mutnum } from "./Mutnum.js";

/** The contract types of group 1321 that the engine knows; a contract may have another one, from "01" to "98". */
export const AmcContractType = {
  None: "",
  CmuOutgoing: "01",
  CmuC: "89",
  // To be confirmed with the insurers: the codes of the ACS contracts and of the OCT.
  AcsTpiA: "91",
  AcsTpiB: "92",
  AcsTpiC: "93",
  /** Reserved for the teletransmission through a technical concentrator. */
  OCT: "99",
} as const;

export type AmcContractType = (typeof AmcContractType)[keyof typeof AmcContractType];

const { CmuOutgoing, CmuC, AcsTpiA, AcsTpiB, AcsTpiC } = AmcContractType;
const enumName = "svEnums.AmcContractType";

export const AmcContractTypeHelper = {
  toAcsTpiLabel: chooseBy<string, AcsTpiLabel>(enumName, acsTpiLabels(AmcContractType)),

  toMutnum: chooseBy<string, Mutnum>(
    enumName,
    {
      [CmuOutgoing]: Mutnum.CmuOutgoing,
      [CmuC]: Mutnum.CmuOperatedByAmo,
      [AcsTpiA]: Mutnum.AcsTpiA,
      [AcsTpiB]: Mutnum.AcsTpiB,
      [AcsTpiC]: Mutnum.AcsTpiC,
    },
    Mutnum.None,
  ),
};
