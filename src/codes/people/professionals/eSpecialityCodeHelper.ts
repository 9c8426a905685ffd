import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../../foundation/enums/enumHelper.js";
import { globals } from "../../../shared.js";
import { SpecialityCode } from "./SpecialityCode.js";

const { None, Infirmier, MasseurKine, Orthophoniste, Orthoptiste } = SpecialityCode;

/** Physiotherapists, and the specialities that share their rules. */
const likeKineSpecialityCodes: readonly SpecialityCode[] = [MasseurKine, Orthophoniste, Orthoptiste];

/** The host sets the configured speciality, as a number or as a text. */
const isSpecialityCodes = (codes: readonly SpecialityCode[]): boolean =>
  codes.includes(Number(globals.KelmConfig.specialityCode));

const isSpecialityCode = (code: SpecialityCode): boolean => isSpecialityCodes([code]);

/** The specialities that the software can be configured for, and the tests of the configured one. */
export const eSpecialityCodeHelper = {
  ...enumHelper(
    SpecialityCode,
    chooseBy<SpecialityCode, string>("SpecialityCode", {
      [None]: "Tous les métiers",
      [Infirmier]: "Infirmier",
      [MasseurKine]: "Masseur Kiné",
      [Orthophoniste]: "Orthophoniste",
      [Orthoptiste]: "Orthoptiste",
    }),
    () => [None, Infirmier, ...likeKineSpecialityCodes],
  ),

  likeKineSpecialityCodes,
  isSpecialityCodes,
  isSpecialityCode,
  isNurse: () => isSpecialityCode(Infirmier),
  isKine: () => isSpecialityCode(MasseurKine),
  isOrthophoniste: () => isSpecialityCode(Orthophoniste),
  isOrthoptiste: () => isSpecialityCode(Orthoptiste),
  isLikeKine: () => isSpecialityCodes(likeKineSpecialityCodes),
};
