import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { eAmoCodeComponentLength } from "../../../codes/amo/eAmoCodeComponentLength.js";
import { SecondaryEndPointValidationResult } from "./SecondaryEndPointValidationResult.js";

/** The identifiers of a complementary insurance come from many sources. They are stored and compared in one form. */

export const amcCodeLength = 10;
export const signatoryCodeLength = 10;
export const operatorCodeLength = 10;
export const mutnumLength = 8;
export const hostIdentifierLength = 3;
/** The code of an AMO organisation. */
export const singleManagementSecondaryEndPointLength = 9;
export const separateManagementSecondaryEndPointLength = 3;
export const regimeCodeLength: number = eAmoCodeComponentLength.RegimeCodeLength;
export const caisseCodeLength: number = eAmoCodeComponentLength.CaisseCodeLength;
export const centreCodeLength: number = eAmoCodeComponentLength.CentreCodeLength;

/** Under this convention type the complementary part travels in the FSE. */
export const singleManagementConventionType = "RO";

type Text = string | null | undefined;

/** A text gives a text, and a missing one null. */
interface Format<Options extends unknown[]> {
  (value: string, ...options: Options): string;
  (value: Text, ...options: Options): string | null;
}

const keepingNull = <Options extends unknown[]>(format: (value: string, ...options: Options) => string) =>
  ((value: Text, ...options: Options) => (value == null ? null : format(value, ...options))) as Format<Options>;

const clean = (value: string) => value.trim().toUpperCase();

/** Zeros alone identify nothing. A longer value, such as a SIRET number, is never cut. */
export const formatAmcInfo = keepingNull((value, length: number) => {
  const code = clean(value);
  return /^0*$/.test(code) ? "" : code.padStart(length, "0");
});

const formatOn = (length: number) => keepingNull((value) => formatAmcInfo(value, length));

export const formatAmcCode = formatOn(amcCodeLength);
export const formatSignatoryCode = formatOn(signatoryCodeLength);
export const formatOperatorCode = formatOn(operatorCodeLength);
export const formatMutnum = formatOn(mutnumLength);
export const formatHostIdentifier = formatOn(hostIdentifierLength);
export const formatConventionType = keepingNull(clean);

const isNumeric = (text: string) => /^[+-]?(\d+\.?\d*|\.\d+)(E[+-]?\d+)?$/.test(text);

export const formatSecondaryEndPoint = keepingNull((value, management: AmcManagementType | null | undefined) => {
  if (management === AmcManagementType.Single) return formatAmcInfo(value, singleManagementSecondaryEndPointLength);
  if (management !== AmcManagementType.Separate) return value;
  const code = clean(value);
  return isNumeric(code) ? formatAmcInfo(code, separateManagementSecondaryEndPointLength) : code;
});

type Rule = readonly [form: RegExp, message: string];

const singleManagementRules: readonly Rule[] = [
  [
    /^\d\d/,
    "En gestion unique, le critère secondaire doit commencer par le code du régime de l'assurance maladie obligatoire.",
  ],
  [
    /^\d\d[\d?]{7}$/,
    "En gestion unique, le critère secondaire doit commencer par 2 chiffres suivis de 7 chiffres ou ?.",
  ],
];

const separateManagementRules: readonly Rule[] = [
  [/^.{1,3}$/s, "En gestion séparée, le critère secondaire ne peut pas dépasser 3 caractères."],
  [
    /^(\d{3}|[A-Z][A-Z\d]*)$/,
    `En gestion séparée, le critère secondaire <strong>doit être composé</strong> :
- soit de <strong>3 chiffres</strong> (ex : 001)
- soit de <strong>1 à 3 caractères</strong> alphanumériques majuscules non accentués commençant par 1 lettre (ex : A, B0, C01, AB ou ABC...)`,
  ],
];

/** Judges the value as it is given: format it first. A blank one is valid. */
export function validateSecondaryEndPoint(
  value: Text,
  management: AmcManagementType | null | undefined,
): SecondaryEndPointValidationResult {
  const rules = management === AmcManagementType.Single ? singleManagementRules : separateManagementRules;
  const broken = value?.trim() ? rules.find(([form]) => !form.test(value)) : undefined;
  return broken ? new SecondaryEndPointValidationResult(broken[1]) : new SecondaryEndPointValidationResult();
}

/** The fields of a convention's key, with their padding zeros. */
export interface ConventionKeyFields {
  categoryCode: string;
  specialityCode: string;
  signatoryCode: string;
  conventionType: string;
  secondaryEndPoint: string;
  amcCode: string;
  agreementType: string;
}

/** Reads what `getCompositeKey` of a convention wrote. Where a field ran over its width, nothing can be read. */
export function parseConventionCompositKey(key: Text): ConventionKeyFields | null {
  if (key?.length !== 35) return null;
  const field = (start: number, end: number) => key.slice(start, end).trim();
  return {
    categoryCode: field(0, 1),
    specialityCode: field(1, 3),
    signatoryCode: field(3, 13),
    conventionType: field(13, 15),
    secondaryEndPoint: field(15, 24),
    amcCode: field(24, 34),
    agreementType: field(34, 35),
  };
}
