import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOfOrRefuse } from "../../foundation/enums/isOneOf.js";

/** The functional type of a portable reader. The numbers must be the codes that the reader reports. */
export enum TlaFunctionalityType {
  Prescribers = 0,
  Paramedics = 1,
  PrescribersAndParamedics = 2,
  Pharmacists = 3,
  /** Makes no isolated acts. */
  Reduced = 4,
}

const isSupported = isOneOfOrRefuse(
  "TlaFunctionalityType.TlaParamedics",
  TlaFunctionalityType,
  TlaFunctionalityType.Paramedics,
  TlaFunctionalityType.PrescribersAndParamedics,
  TlaFunctionalityType.Reduced,
);

const describe = chooseBy<TlaFunctionalityType, string>("TlaFunctionalityType", {
  [TlaFunctionalityType.Prescribers]: "TLA Prescripteurs",
  [TlaFunctionalityType.Paramedics]: "TLA Auxiliaires Médicaux",
  [TlaFunctionalityType.PrescribersAndParamedics]: "TLA Prescripteurs / Auxiliaires Médicaux",
  [TlaFunctionalityType.Pharmacists]: "TLA Pharmaciens",
  [TlaFunctionalityType.Reduced]: "TLA réduit (sans acte isolé)",
});

type ReportedType = TlaFunctionalityType | string;

/** The reader reports its type as a text; NaN when that text holds no number. */
const parse = (type: ReportedType): number => (typeof type === "string" ? Number.parseInt(type, 10) : type);

export const TlaFunctionalityTypeHelper = {
  isFunctionalTypeSupportedForMedicalAuxiliary(type: ReportedType): boolean {
    const number = parse(type);
    return !Number.isNaN(number) && isSupported(number);
  },

  getDescription(type: ReportedType): string {
    const number = parse(type);
    return Number.isNaN(number) ? "" : describe(number);
  },
};
