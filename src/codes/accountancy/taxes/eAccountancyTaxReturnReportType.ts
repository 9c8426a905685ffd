import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** The tax return whose boxes an accountancy fills. */
export enum eAccountancyTaxReturnReportType {
  None = 0,
  /** Non-commercial profits. */
  Report2035 = 1,
  /** Companies that only share means. */
  Report2036 = 2,
}

const toText = chooseBy("eAccountancyTaxReturnReportType", {
  [eAccountancyTaxReturnReportType.None]: "Aucune",
  [eAccountancyTaxReturnReportType.Report2035]: "2035",
  [eAccountancyTaxReturnReportType.Report2036]: "2036",
});

export const eAccountancyTaxReturnReportTypeHelper = { toText, toDetailedText: toText };
