/*
 * Gives each legal form a short and a long French text, a choice list and the tax return it files.
 * One table of text pairs feeds both the plain text and the combined text of the list. Only SCM
 * files report 2036; the three others file 2035.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { eAccountancyTaxReturnReportType } from "./taxes/eAccountancyTaxReturnReportType.js";

/** The legal form of an accountancy. */
export enum eAccountancyType {
  Liberal = 0,
  SCM = 1,
  SCP = 2,
  SDF = 3,
}

const { Liberal, SCM, SCP, SDF } = eAccountancyType;

const textsOf = chooseBy<eAccountancyType, readonly [short: string, long: string]>("eCompanyLegalForm", {
  [Liberal]: ["Libérale", "Libérale"],
  [SCM]: ["SCM", "Société civile de moyens"],
  [SCP]: ["SCP", "Société civile professionnelle"],
  [SDF]: ["SDF", "Société civile de fait"],
});

/**
 * The short text is the default: SCM gives "SCM", and with shortVersion false "Société civile de
 * moyens".
 */
const toText = (type: eAccountancyType | null | undefined, shortVersion = true): string =>
  textsOf(type)[shortVersion ? 0 : 1];

/**
 * SCP gives "SCP - Société civile professionnelle". Both texts of Liberal are the same and would
 * appear twice, so the choice list uses toText for it.
 */
const formatDataSourceText = (type: eAccountancyType | null | undefined): string => textsOf(type).join(" - ");

export const eAccountancyTypeHelper = {
  toText,
  formatDataSourceText,

  /** In the alphabetical order of the texts. */
  getDataSource: () => [
    new ValueTextTuple(Liberal, toText(Liberal)),
    ...toChoices([SCM, SCP, SDF], formatDataSourceText),
  ],

  /** The tax return that each legal form files. */
  getAccountancyTaxReturnReportType: chooseBy<eAccountancyType, eAccountancyTaxReturnReportType>("eAccountancyType", {
    [Liberal]: eAccountancyTaxReturnReportType.Report2035,
    [SCM]: eAccountancyTaxReturnReportType.Report2036,
    [SCP]: eAccountancyTaxReturnReportType.Report2035,
    [SDF]: eAccountancyTaxReturnReportType.Report2035,
  }),
};
