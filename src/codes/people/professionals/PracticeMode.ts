import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { CategoryCodeHelper } from "./CategoryCodeHelper.js";
import { PracticeCondition } from "./PracticeCondition.js";

/** How a professional practises: the codes of their card. */
export enum PracticeMode {
  None = -1,
  Liberal = 0,
  Salaried = 1,
  Substitute = 4,
  Volunteer = 7,
}

const { None, Liberal, Salaried, Substitute, Volunteer } = PracticeMode;
const enumName = "svEnums.PracticeMode";

interface Prescriber {
  readonly PracticeMode: PracticeMode;
  readonly IsHadSsiad?: boolean | null;
}

const labelOf = chooseBy(enumName, {
  [None]: "Aucun",
  [Liberal]: "Libéral",
  [Salaried]: "Salarié",
  [Substitute]: "Remplaçant",
  [Volunteer]: "Bénévole",
});

const conditionOf = chooseBy<PracticeMode, PracticeCondition>(enumName, {
  [Liberal]: PracticeCondition.Liberal,
  [Salaried]: PracticeCondition.Salaried,
  [Volunteer]: PracticeCondition.Volunteer,
});

const isInEstablishment = chooseBy<PracticeMode, boolean>(enumName, {
  [Liberal]: false,
  [Substitute]: false,
  [Salaried]: true,
  [Volunteer]: true,
});

export const PracticeModeHelper = {
  /** Also of a mode as the card writes it. */
  toPracticeCondition: (mode: PracticeMode | string): PracticeCondition =>
    conditionOf(typeof mode === "string" ? Number.parseInt(mode, 10) : mode),

  /** A home-hospitalisation service (HAD, SSIAD) prescribes without a mode. */
  toText(mode: PracticeMode | Prescriber): string {
    if (typeof mode === "number") return labelOf(mode);
    return mode.IsHadSsiad && mode.PracticeMode === None ? "HAD / SSIAD" : labelOf(mode.PracticeMode);
  },

  /** Whether the invoicing number is of the kind that the mode asks for. */
  isPracticeModeConsistency: (mode: PracticeMode, invoicingNumber: string | null | undefined): boolean =>
    isInEstablishment(mode) === CategoryCodeHelper.isHealthCenter(invoicingNumber),
};
