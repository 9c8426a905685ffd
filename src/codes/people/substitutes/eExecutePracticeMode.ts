import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { globals } from "../../../shared.js";
import { eLogicielType } from "../../products/eLogicielType.js";
import { isCndaMode } from "../../runtime/isCndaMode.js";
import { CategoryCodeHelper } from "../professionals/CategoryCodeHelper.js";

/** The professional type of a health professional. */
export enum eExecutePracticeMode {
  None = 0,
  /** The holder of the practice, or the health centre. */
  Titulaire = 1,
  SubstituteWithCPS = 2,
  /** A substitute without a card, an executing professional, or an employee of a health centre. */
  Substitute = 3,
  Fictional = 4,
}

type Label = (isHealthCenter: boolean, isNurse: boolean, isPhysiotherapy: boolean) => string;

const getTitularLabel: Label = (isHealthCenter, isNurse, isPhysiotherapy) => {
  if (isHealthCenter) return "Centre de Soins";
  return isNurse || isPhysiotherapy ? "Titulaire" : "Titulaire ou Centre de Soins";
};

const getSubstituteLabel: Label = (isHealthCenter, isNurse, isPhysiotherapy) => {
  if (isHealthCenter) return "Salarié";
  const label = isCndaMode() ? "Exécutant" : "Remplaçant sans CPS";
  return isNurse || isPhysiotherapy ? label : `${label} ou Salarié`;
};

const textOf = chooseBy<eExecutePracticeMode, string, Parameters<Label>>("KelmEnums.eExecutePracticeMode", {
  [eExecutePracticeMode.None]: "Aucun",
  [eExecutePracticeMode.Titulaire]: getTitularLabel,
  [eExecutePracticeMode.SubstituteWithCPS]: "Remplaçant avec CPS",
  [eExecutePracticeMode.Substitute]: getSubstituteLabel,
  [eExecutePracticeMode.Fictional]: "Fictif",
});

export const eExecutePracticeModeHelper = {
  /** The invoicing number tells a health centre from a nurse; without it, the practice's professionals do. */
  toText(mode: eExecutePracticeMode | null, invoicingNumber?: string | null): string {
    const config = globals.KelmConfig;
    const isPhysiotherapy = config.logicielType === eLogicielType.Sorvath;
    if (!invoicingNumber?.trim()) {
      return textOf(mode, config.isOnlyCentreSanteHps(), config.isOnlyInfirmierHps(), isPhysiotherapy);
    }
    const isHealthCenter = CategoryCodeHelper.isHealthCenter(invoicingNumber);
    return textOf(mode, isHealthCenter, !isHealthCenter, isPhysiotherapy);
  },

  getTitularLabel,
  getSubstituteLabel,
};
