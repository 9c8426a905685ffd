/*
 * Tells which acts and care places a prescription type refuses. One table holds the rules of each
 * type; the two listing functions drop the deleted treatments, then test what remains against that
 * table. An empty list means that nothing is refused.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { notDeleted } from "../../../records/prescriptions/deletion.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";

/** What a type of prescription allows. */
interface TypeRules {
  /**
   * Receives a care's AllowanceCode; callers leave out cares that have none.
   */
  allowsAct(code: string): boolean;
  refusedPlaces: readonly CareLocationType[];
}

/**
 * Taken off AllowanceCode as bare functions, which works as long as they don't rely on `this`.
 */
const { isTlxCode, isPaiCode, isMipCode, isIfiCode } = AllowanceCode;
const multiPatientPlaces = [CareLocationType.IFIMultiPatientsAvecIK, CareLocationType.IFIMultiPatientsSansIK];

const rulesOf = chooseBy<ePrescriptionType, TypeRules>("KelmEnums.ePrescriptionType", {
  [ePrescriptionType.Standard]: {
    // Standard excludes three families and lets the rest through, so AMI passes. The two other
    // types list what they admit, so AMI is refused there.
    allowsAct: (code) => !isTlxCode(code) && !isPaiCode(code) && !isMipCode(code),
    refusedPlaces: [],
  },
  [ePrescriptionType.RemoteInspection]: { allowsAct: isTlxCode, refusedPlaces: multiPatientPlaces },
  [ePrescriptionType.IPA]: {
    allowsAct: (code) => isPaiCode(code) || isMipCode(code) || isIfiCode(code),
    refusedPlaces: multiPatientPlaces,
  },
});

/** The quotation of each act that the type refuses. A row without an act has none: its own validation reports it. */
export function getInvalidTreatmentCares(treatments: readonly Treatment[], type: ePrescriptionType): string[] {
  const rules = rulesOf(type);
  // One entry per refused care, without merging: two AMI acts under IPA give two entries. Each
  // name is made at the reference date of the care's own treatment.
  return notDeleted(treatments).flatMap((treatment) =>
    treatment
      .getNotDeletedTreatmentCares()
      .filter((care) => care.AllowanceCode && !rules.allowsAct(care.AllowanceCode))
      .map((care) => care.toCotationName(treatment.getCareInfoRefDate())),
  );
}

export const isCareLocationTypeAllowed = (place: CareLocationType, type: ePrescriptionType): boolean =>
  !rulesOf(type).refusedPlaces.includes(place);

export function getInvalidCareLocationTypes(
  treatments: readonly Treatment[],
  type: ePrescriptionType,
): CareLocationType[] {
  // Duplicates go before the filter, so a place shared by several treatments is reported once.
  const places = distinct(notDeleted(treatments).map((treatment) => treatment.CareLocation));
  return places.filter((place) => !isCareLocationTypeAllowed(place, type));
}
