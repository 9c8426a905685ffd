/*
 * Holds in one object the values that the nurses' tables compare acts against. The allowance codes
 * come from `AllowanceCode`, while several coefficients, act lists and dates are taken from
 * `unconfirmedValues`. In the dates written here the month counts from 0, so month 11 is December
 * and month 2 is March, at local midnight. `as const` makes the members read-only for the compiler
 * and freezes nothing at run time.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import * as unconfirmed from "./unconfirmedValues.js";

const { AIS, AMI, BSA, BSB, BSC, IFI } = AllowanceCode;
/**
 * Nine start dates below share this one value, so changing it moves them together;
 * `vc19ApplicationStartDate` has its own.
 */
const { covidStartDate } = unconfirmed;

/**
 * `isNursingCotation` compares with `===`: AIS 3 passes, while AIS 4 or a null coefficient does
 * not.
 */
const nursingAisCoefficient = 3;

/** The codes, coefficients and dates of the nurses' rules. `SpecificRulesNurse` offers them as its statics. */
export const NurseConstants = {
  nursingAllowanceCode: AIS,
  nursingAisCoefficient,
  bsaAllowanceCode: BSA,
  bsbAllowanceCode: BSB,
  bscAllowanceCode: BSC,
  bsxCoefficient: unconfirmed.bsxCoefficient,
  ifiAllowanceCode: IFI,
  ifiCoefficient: unconfirmed.ifiCoefficient,

  amiToAmxConversionApplicationStartDate: unconfirmed.amiToAmxConversionStartDate,
  psgNoArticle11bApplicationStartDate: new Date(2019, 11, 1),
  vc19ApplicationStartDate: new Date(2020, 2, 1),
  cumulableWithPackageAtMay2020ApplicationStartDate: new Date(2020, 4, 1),
  ifiMultiPatientsApplicationStartDate: new Date(2021, 0, 1),

  /** That of PSC19 too. */
  pc19ApplicationStartDate: covidStartDate,
  vdsi19ApplicationStartDate: covidStartDate,
  taid19ApplicationStartDate: covidStartDate,
  taic19ApplicationStartDate: covidStartDate,
  tac19ApplicationStartDate: covidStartDate,
  vac19ApplicationStartDate: covidStartDate,
  inj19ApplicationStartDate: covidStartDate,
  pinj19ApplicationStartDate: covidStartDate,
  pinji19ApplicationStartDate: covidStartDate,

  covidSupplementAllowedAllowanceCodes: [AMI, AIS, BSA, BSB, BSC, IFI] as readonly string[],
  covidPositiveTestSupplementForbiddenNgaps: unconfirmed.actsWithoutCovidPositiveTestSupplement,
  ehpadSupplementForbiddenNgaps: unconfirmed.actsWithoutEhpadSupplement,

  /** Whether it is AIS 3, and not one of the other AIS packages. */
  isNursingCotation: (allowanceCode: string, coefficient: number | null | undefined): boolean =>
    allowanceCode === AIS && coefficient === nursingAisCoefficient,
} as const;
