import { AmoCoverageText } from "../../../codes/amo/AmoCoverageText.js";
import {
  type Reimbursement,
  type ReimbursementType,
  Response,
  SearchInList,
} from "../../../codes/amo/AmoRateSearch.js";
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { twoDigits } from "../../../foundation/texts/padding.js";
import { AmoCoverageObject } from "./AmoCoverageObject.js";

const getAldCode = (coverageCode: number): number => Math.floor(coverageCode / 10000);
const getSituationCode = (coverageCode: number): number => coverageCode % 10000;
const getRegimeCode = (coverageCode: number): string => twoDigits(Math.floor(getSituationCode(coverageCode) / 100));

/** A fact that shows in a card's coverage code (or bare situation code), and in a coverage text by a word. */
const coverageTest =
  (word: string, holdsForCode: (code: number) => boolean) =>
  (coverage: number | string | null | undefined): boolean =>
    typeof coverage === "number" ? holdsForCode(coverage) : (coverage?.toLowerCase().includes(word) ?? false);

const inSituations =
  (...situationCodes: number[]) =>
  (code: number): boolean =>
    situationCodes.includes(getSituationCode(code));

const isAgriculturalLocalPlan = inSituations(205, 206, 207, 225, 226, 227);
const isGeneralRegime = isOneOf<string>(RegimeCode.General, RegimeCode.Fan, RegimeCode.Csss);
const isRegimeWithoutFsv = isOneOf<string>(RegimeCode.Sncf, RegimeCode.Bdf);

/** The mutual funds (91 to 99) number their situations like the general regime. */
function isLocalPlanCode(code: number): boolean {
  const regime = getRegimeCode(code);
  if (!isGeneralRegime(regime) && regime < RegimeCode.Mgen) return isAgriculturalLocalPlan(code);
  return code % 100 >= 5 && code % 100 <= 10;
}

/** Tables 8.2 and 50.x: the rate and the exemption that a coverage gives. */
export class AmoCoverage extends AmoCoverageObject {
  static readonly DefaultAmoCoverageText = AmoCoverageText.NoExemption;

  /** Two-digit codes of the executing professionals' specialities. */
  SpecialityList = "";
  RegimeList = "";
  /** Mostly a rate and a wording: "100 % toutes prestations". */
  CoverageText = "";
  ExemptionCode = "";
  Rate = 0;
  ReimbursementType: Reimbursement | 0 = 0;
  ExemptionType: ReimbursementType | 0 = 0;
  /** The coverage to use instead, where `ExemptionType` says so. */
  CoverageCodeResponse = 0;
  AldResponse: Response = Response.None;
  AccidentResponse: Response = Response.None;
  PrescriberResponse: Response = Response.None;
  /** Whether table 20.x must list the prescriber's speciality. */
  PrescriberType: SearchInList = SearchInList.None;
  PrescriberSpecialityList = "";
  /** Whether table 21.x must list the act's allowance. */
  AllowanceType: SearchInList = SearchInList.None;
  AllowanceCodeList = "";

  static readonly getAldCode = getAldCode;
  static readonly getSituationCode = getSituationCode;
  static readonly getRegimeCode = getRegimeCode;

  static readonly isAldBeneficiary = coverageTest("ald", (code) => [1, 2, 3].includes(getAldCode(code)));
  /** The plan of Alsace-Moselle. */
  static readonly isLocalPlan = coverageTest("alsace", isLocalPlanCode);
  static readonly isFsvExemption = coverageTest(
    "fsv",
    (code) => code % 100 === 4 && !isRegimeWithoutFsv(getRegimeCode(code)),
  );
  static readonly isMaternity = coverageTest("accouchement", inSituations(103, 107, 110, 203, 207, 405, 1003, 9003));
  static readonly isAskingForSncfPrescriber = coverageTest("sncf", inSituations(401));

  /** An ALD text names 100 % once for the ALD itself; a second time means the other care too. */
  static isMaxRateExceptForAld(coverageText: string): boolean {
    const count = coverageText.split("100").length - 1;
    return AmoCoverage.isAldBeneficiary(coverageText) ? count > 1 : count === 1;
  }

  isCoverageForRegimeCode(regimeCode: string): boolean {
    return this.RegimeList.includes(twoDigits(regimeCode));
  }

  isCoverageForSpecialityCode(specialityCode: number): boolean {
    return this.SpecialityList.includes(twoDigits(specialityCode));
  }

  getRateFromCoverageText(): number {
    const text = this.CoverageText ?? "";
    return toInteger(text.substring(0, text.indexOf("%") - 1));
  }

  getRateText(): string {
    const rate = this.getRateFromCoverageText();
    return rate === 0 ? "" : `${rate} %`;
  }

  /** The text without its rate. */
  getLibelle(): string {
    if (!this.CoverageText?.trim()) return "";
    const percentSign = this.CoverageText.indexOf("%");
    return percentSign < 0 ? this.CoverageText : this.CoverageText.slice(percentSign + 2);
  }

  getExoCodeText(): string {
    return this.ExemptionCode;
  }
}
