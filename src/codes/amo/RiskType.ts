import { chooseBy } from "../../foundation/enums/chooseBy.js";
import * as Strings from "../../foundation/texts/Strings.js";
import { EditingRiskType } from "./EditingRiskType.js";
import { NatureCode } from "./NatureCode.js";

/** The insured risk of a prescription and of its invoices. */
export enum RiskType {
  None = 0,
  /** Also one that an accident of private life caused. */
  Disease = 1,
  Maternity = 2,
  WorkAccident = 3,
  FreeCare = 4,
  Prevention = 5,
}

const { None, Disease, Maternity, WorkAccident, FreeCare, Prevention } = RiskType;
const enumName = "svEnums.RiskType";

type Risk = RiskType | null | undefined;

const textOf = chooseBy<RiskType, string, [isLocalRegime: boolean]>(enumName, {
  [None]: "Aucun",
  [Disease]: (isLocalRegime) => (isLocalRegime ? "Maladie Régime Local" : "Maladie"),
  [Maternity]: "Maternité",
  [WorkAccident]: "Accident du Travail",
  [FreeCare]: "Soins Médicaux Gratuits",
  [Prevention]: "Prévention",
});

const riskOfNature = chooseBy<string, RiskType>("svEnums.NatureCode", {
  [NatureCode.Disease]: Disease,
  [NatureCode.DiseaseLocal]: Disease,
  [NatureCode.Maternity]: Maternity,
  [NatureCode.WorkAccident]: WorkAccident,
});

export const RiskTypeHelper = {
  /** Screens may ask before a risk is chosen: null then. */
  toText: (risk: Risk, isLocalRegime = false): string | null => (risk == null ? null : textOf(risk, isLocalRegime)),

  /** Card readers also return codes of their own, which are refused. */
  fromNatureCode: (code: string | null | undefined): RiskType =>
    Strings.isNullOrWhiteSpace(code) ? Disease : riskOfNature(code),

  toNatureCode: chooseBy<RiskType, NatureCode, [isLocalRegime: boolean]>(
    enumName,
    {
      [Disease]: (isLocalRegime) => (isLocalRegime ? NatureCode.DiseaseLocal : NatureCode.Disease),
      [Maternity]: NatureCode.Maternity,
      [WorkAccident]: NatureCode.WorkAccident,
      [FreeCare]: NatureCode.FreeCare,
      [Prevention]: NatureCode.Prevention,
    },
    NatureCode.None,
  ),

  /** Any date makes a disease an accident of private life, even the empty date of one that isn't entered yet. */
  toEditingRiskType: chooseBy<RiskType, EditingRiskType, [privacyAccidentDate?: Date | null]>(enumName, {
    [None]: EditingRiskType.None,
    [Disease]: (privacyAccidentDate) =>
      privacyAccidentDate ? EditingRiskType.PrivacyAccident : EditingRiskType.Disease,
    [Maternity]: EditingRiskType.Maternity,
    [WorkAccident]: EditingRiskType.WorkAccident,
    [FreeCare]: EditingRiskType.FreeCare,
  }),
};
