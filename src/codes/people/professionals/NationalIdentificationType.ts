import { chooseBy, refuse } from "../../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../../foundation/enums/enumHelper.js";
import { checkADELINumber, checkPrescripteurRPPSNumber } from "../../../foundation/identifiers/Checker.js";

/** Kind of national identification of a health professional, as SESAM-Vitale codes it. 7 is not attributed. */
export enum NationalIdentificationType {
  ADELI = 0,
  CabinetADELIAndEmployNumber = 1,
  DRASS = 2,
  FINESSAndEmploy = 3,
  SIRENAndEmploy = 4,
  SIRETAndEmploy = 5,
  RPPSAndEmploy = 6,
  RPPS = 8,
}

const { ADELI, CabinetADELIAndEmployNumber, DRASS, FINESSAndEmploy } = NationalIdentificationType;
const { SIRENAndEmploy, SIRETAndEmploy, RPPSAndEmploy, RPPS } = NationalIdentificationType;
const enumName = "svEnums.NationalIdentificationType";

type Type = NationalIdentificationType | null | undefined;

const toTypeDescription = chooseBy(enumName, {
  [ADELI]: "ADELI",
  [CabinetADELIAndEmployNumber]: "ADELI + N° d'employé",
  [DRASS]: "DRASS",
  [FINESSAndEmploy]: "FINESS + N° d'employé",
  [SIRENAndEmploy]: "SIREN + N° d'employé",
  [SIRETAndEmploy]: "SIRET + N° d'employé",
  [RPPSAndEmploy]: "RPPS + N° d'employé",
  [RPPS]: "RPPS",
});

const toText = (type: Type): string => `${type} - ${toTypeDescription(type)}`;

type Problem = "incomplet" | "incorrect" | null;

const ofLength =
  (length: number, isCorrect: (number: string) => boolean) =>
  (number: string): Problem => {
    if (number.length !== length) return "incomplet";
    return isCorrect(number) ? null : "incorrect";
  };

/** The employer's number, a slash and the employee's number. */
const likeEmployee =
  (format: RegExp) =>
  (number: string): Problem =>
    format.test(number) ? null : "incorrect";

const findProblem = chooseBy<NationalIdentificationType, Problem, [number: string]>(
  enumName,
  {
    [ADELI]: ofLength(9, checkADELINumber),
    [CabinetADELIAndEmployNumber]: likeEmployee(/^\d[a-z\d]\d{7}\/./i),
    [DRASS]: ofLength(11, () => true),
    [FINESSAndEmploy]: likeEmployee(/^\d[a-z\d]\d{7}\/./i),
    [SIRENAndEmploy]: likeEmployee(/^\d{9}\/./),
    [SIRETAndEmploy]: likeEmployee(/^[a-z\d]{14}\/./i),
    [RPPSAndEmploy]: likeEmployee(/^\d{11}\/./),
    [RPPS]: ofLength(11, checkPrescripteurRPPSNumber),
  },
  null,
);

export const NationalIdentificationTypeHelper = {
  ...enumHelper(NationalIdentificationType, toText),

  toTypeDescription,

  /** The mask of the input field: "0" is a digit, "A" a letter or digit, "C" any character. */
  toIdentificationNumberMask: chooseBy<NationalIdentificationType, string | null>(enumName, {
    [ADELI]: "0A0000000",
    [CabinetADELIAndEmployNumber]: null,
    [DRASS]: "CCCCCCCCCCC",
    [FINESSAndEmploy]: null,
    [SIRENAndEmploy]: null,
    [SIRETAndEmploy]: null,
    [RPPSAndEmploy]: null,
    [RPPS]: "00000000000",
  }),

  /** What is wrong with a number, or null. */
  validate(type: Type, number: string | null | undefined): string | null {
    if (!number) return `Veuillez saisir le numéro ${toText(type)} du professionnel.`;
    const problem = findProblem(type, number);
    return problem && `Le n° ${toText(type)} est ${problem}.`;
  },

  /** A professional in their own name, or a health centre; the others are employees. */
  isTitular: chooseBy(
    enumName,
    {
      [ADELI]: true,
      [CabinetADELIAndEmployNumber]: false,
      [DRASS]: false,
      [FINESSAndEmploy]: false,
      [SIRENAndEmploy]: false,
      [SIRETAndEmploy]: false,
      [RPPSAndEmploy]: false,
      [RPPS]: true,
    },
    refuse(enumName),
  ),
};

/** The identifications that a substitute can have. */
export const NationalIdentificationTypeSubstituteHelper = enumHelper(
  NationalIdentificationType,
  chooseBy<NationalIdentificationType, string>(enumName, {
    [ADELI]: "ADELI",
    [RPPS]: "RPPS",
  }),
  () => [ADELI, RPPS],
);
