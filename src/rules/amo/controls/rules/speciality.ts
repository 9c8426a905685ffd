import { SpecialityCode } from "../../../../codes/people/professionals/SpecialityCode.js";
import { SpecialityCodeHelper } from "../../../../codes/people/professionals/SpecialityCodeHelper.js";
import { isOneOf } from "../../../../foundation/enums/isOneOf.js";
import { NotImplementedException } from "../../../../foundation/exceptions/NotImplementedException.js";
import type { Control } from "../Control.js";

const { Infirmier, MasseurKine, Orthophoniste, Orthoptiste, Labo, Pharmacien, SageFemme } = SpecialityCode;

const isSupported = isOneOf(Infirmier, MasseurKine, Orthophoniste, Orthoptiste);
const isOtherWithoutDevice = isOneOf(Labo, Pharmacien, SageFemme);

/** The approval number of a device concerns none of these. */
export function r10({ invoice }: Control): void {
  const speciality = invoice.getHpHolderSpecialityCode();
  if (SpecialityCodeHelper.isAuxiliaire(speciality) || isOtherWithoutDevice(speciality)) return;
  throw new NotImplementedException("Ne nous concerne pas");
}

/** Stands for the rules of the care pathway (R37 to R39) and for R17ter, which spare these four professions. */
export function throwExceptionIfSpecialityNotAllowed({ invoice }: Control): void {
  const speciality = invoice.getHpHolderSpecialityCode();
  if (isSupported(speciality)) return;
  throw new NotImplementedException(
    `La spécialité <strong>${SpecialityCodeHelper.toText(speciality)}</strong> n'est pas implémentée.`,
  ).asMarkup();
}
