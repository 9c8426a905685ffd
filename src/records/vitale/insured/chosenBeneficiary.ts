import { NullReferenceException } from "../../../foundation/exceptions/NullReferenceException.js";
import type { AnyVitale } from "./VitaleCardAndADRi.js";

/** For what only makes sense once the user has said who is the patient. */
export function chosenBeneficiary<Vitale extends AnyVitale>({
  VitaleBeneficiary,
}: Vitale): NonNullable<Vitale["VitaleBeneficiary"]> {
  if (!VitaleBeneficiary) throw new NullReferenceException("La propriété VitaleBeneficiary vaut null.");
  return VitaleBeneficiary;
}
