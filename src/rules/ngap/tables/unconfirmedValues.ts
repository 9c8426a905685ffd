// Values of the rule tables that no document fixes, listed in docs/values-to-confirm.md. An act name must be
// exactly that of the server's table, or its rule silently never applies.

export const ifiCoefficient = 1;
export const bsxCoefficient = 1;

/** The day of the first AMX price. */
export const amiToAmxConversionStartDate = new Date(2020, 0, 1);

/** From this day on the Covid-19 acts escape article 11B. */
export const covidStartDate = new Date(2020, 2, 1);

/** Article 5 bis counts the analgesia before a diabetic's dressing among the diabetes acts. */
export const furtherDiabetesActs: readonly string[] = ["ATPD"];

export const analgesiaActs: readonly string[] = ["ATPLE", "ATPLU", "ATPUGC", "ATPD"];

export const actsIncludingSurveillance: readonly string[] = ["SICR"];

/** Any other injection stays free beside a package. */
export const actsCumulableWithPackageSinceMay2020: readonly string[] = ["IM", "ISCI", "OBSD"];

export const actsInvoicableBesideHadSsiad: readonly string[] = ["PVAG"];

export const actsWithoutAgeIncrease: readonly string[] = [];
export const actsWithoutCovidPositiveTestSupplement: readonly string[] = [];
export const actsWithoutEhpadSupplement: readonly string[] = [];

/** Follows the name of a superseded act, after a blank. */
export const oldNgapActWordFlag = "(ancien)";
