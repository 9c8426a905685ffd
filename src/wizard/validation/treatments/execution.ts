/*
 * Checks who performs a treatment's care, on which round, at which place and under which
 * prescription type. The exported functions are independent of one another: they work at once,
 * without a callback, and return null for no objection or a failure with a property name, a French
 * message and a title. Within a function the first objection ends the check, so later lines rely
 * on the earlier conditions having passed. The messages contain HTML, which is why the names of
 * holders, rounds and acts go through escapeText first.
 */
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { CareLocationTypeHelper } from "../../../codes/prescriptions/CareLocationTypeHelper.js";
import { ePrescriptionTypeHelper } from "../../../codes/prescriptions/ePrescriptionType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { toProperCase } from "../../../foundation/texts/casing.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { type Finding, failure } from "../../../services/popups/inputsValidation.js";
import {
  getInvalidTreatmentCares,
  isCareLocationTypeAllowed,
} from "../../workflows/treatments/PrescriptionTypeHelper.js";
import { passageText } from "./passages.js";

/** An electronic invoice is signed with the holder's card, in a practice situation that may sign. */
export function validateCareBeginHp(
  { CareBeginHp }: Treatment,
  { SecureType }: Prescription,
  isRequired: boolean,
): Finding {
  // A missing performer is an objection only when the caller requires one. Otherwise the next
  // lines find no holder and return null.
  if (!CareBeginHp && isRequired) {
    return failure("CareBeginHp", "Veuillez sélectionner le PS exécutant les soins.", "PS requis");
  }
  const holder = CareBeginHp?.HolderHp;
  // The loose comparison catches null and undefined only, so a SecureType with the value 0 still
  // reaches isCpsRequired.
  if (!holder || SecureType == null || !SecureTypeHelper.isCpsRequired(SecureType)) return null;
  const name = escapeText(toProperCase(holder.getFullName()));
  const refuse = (message: string) => failure("CareBeginHp", message, "Lecture CPS requise");
  if (!holder.HpSmartcard) {
    return refuse(
      `Pour établir une facture dans le mode « ${SecureTypeHelper.toText(SecureType)} », la carte PS de « ${name} » doit avoir été lue.`,
    );
  }
  const situation = holder.HpSmartcard.HpSmartcardContext;
  // Only an explicit false refuses. A card without a situation, or with the permission left unset,
  // passes. After this line the situation is known to exist, so the message can read its number.
  if (situation?.InvoiceSignatureAllowed !== false) return null;
  return refuse(
    `La situation de facturation sélectionnée n° ${situation.LogicalContextNumber} lors de la lecture de la carte PS de ${name} ne permet pas de sécuriser une facture.`,
  );
}

export function validateZone({ Zone }: Treatment): Finding {
  // A missing priority level counts as 0 and both are refused; any other number passes. A
  // treatment without a round has nothing to check.
  if (!Zone || (Zone.PriorityLevel ?? 0) !== 0) return null;
  const tour = `la tournée <strong>${escapeText(Zone.Name)}</strong>`;
  return failure(
    "ZoneId",
    `Pour indiquer ${tour} dans le traitement, le niveau de priorité doit être indiqué dans sa fiche.` +
      "<br/><br/>Enregistrez la prescription sans indiquer de tournée." +
      `<br/>Puis, allez dans les réglages pour indiquer un niveau de priorité dans la fiche de ${tour}.` +
      "<br/>Enfin, modifiez la prescription pour indiquer cette tournée dans le traitement.",
    "Niveau de priorité requis",
  );
}

const isLinkedToBsi = (care: TreatmentCare): boolean =>
  CareLocationTypeHelper.authorizeIFIMultiPatients(care.AllowanceCode, care.ngapName);

export function validateCareLocation(treatment: Treatment): Finding {
  // A location that was never set is treated like None, so one branch reports both.
  const location = treatment.CareLocation ?? CareLocationType.None;
  if (location === CareLocationType.None) {
    return failure("CareLocation", "Le lieu d'exécution des actes n'a pas été saisi.", "Lieu d'exécution non saisi");
  }
  if (!CareLocationTypeHelper.isIFIMultiPatients(location)) return null;
  // Grouping is by the hour's text, as in getPassages, but acts without an hour are kept here as
  // one group with an empty key. With no acts there are no groups, and the location passes.
  const passages = groupBy(treatment.getNotDeletedTreatmentCares(), passageText);
  // One linked act is enough for its passage, but each passage needs its own. With a linked act at
  // 08h00 and only other acts at 18h00, the 18h00 group is found and its key goes into the
  // message.
  const bare = passages.find(({ items }) => !items.some(isLinkedToBsi));
  if (!bare) return null;
  return failure(
    "CareLocation",
    `Ce traitement indique <strong>${CareLocationTypeHelper.toText(location)}</strong> comme lieu mais aucun acte lié au BSI n'est présent à <strong>${bare.key}</strong>.` +
      "<br/><br/><strong>Corrigez la prescription</strong> en ajoutant un acte lié au BSI (BSA, BSB, BSC, BSI1, BSI2, BSI3 ou IFI) ou en changeant le lieu prescrit.",
    "Lieu d'exécution incohérent",
  );
}

export function validatePrescriptionType(treatment: Treatment, { Type }: Prescription): Finding {
  const ofType = `avec le type de prescription <strong>${ePrescriptionTypeHelper.toText(Type)}</strong>.`;
  // The acts are judged before the location, so an incompatible location is reported only once no
  // act is incompatible. The helper takes a list of treatments, hence the array around this one.
  const acts = getInvalidTreatmentCares([treatment], Type);
  if (acts.length > 0) {
    return failure(
      "TreatmentCares",
      `Les actes <strong>${escapeText(Strings.joinWithLastElementDifferentSeparator(acts))}</strong> sont <strong>incompatibles</strong> ${ofType}` +
        "<br/><br/>Retirez les actes concernés ou changez le type de prescription.",
      "Saisie des actes incohérente",
    );
  }
  if (isCareLocationTypeAllowed(treatment.CareLocation, Type)) return null;
  return failure(
    "CareLocation",
    `Le lieu d'exécution <strong>${CareLocationTypeHelper.toText(treatment.CareLocation)}</strong> est incompatible ${ofType}`,
    "Lieu d'exécution incompatible avec le type de prescription",
  );
}
