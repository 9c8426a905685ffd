import type { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { RdvCareLocationTypeHelper } from "../../../codes/prescriptions/RdvCareLocationType.js";
import type { Rdv } from "../../../records/planning/Rdv.js";
import type { RdvTreatmentCare } from "../../../records/planning/RdvTreatmentCare.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { notDeleted } from "../../../records/prescriptions/deletion.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";

/** A care act with what holds it. The records themselves have no links upwards, which would travel as cycles. */
export interface PrescribedAct {
  readonly prescription: Prescription;
  readonly treatment: Treatment;
  readonly care: TreatmentCare;
}

/** Such an act at one of its appointments. */
export interface GivenAct extends PrescribedAct {
  readonly rdv: Rdv;
  readonly link: RdvTreatmentCare;
  readonly date: Date;
}

export const treatmentsOf = (prescriptions: readonly Prescription[]): Treatment[] =>
  prescriptions.flatMap((prescription) => notDeleted(prescription.Treatments));

export const prescribedActs = (prescriptions: readonly Prescription[]): PrescribedAct[] =>
  prescriptions.flatMap((prescription) =>
    treatmentsOf([prescription]).flatMap((treatment) =>
      treatment.getNotDeletedTreatmentCares().map((care) => ({ prescription, treatment, care })),
    ),
  );

/** The location that decides which travel is billed. */
export const effectiveLocation = ({ treatment, rdv }: GivenAct): CareLocationType =>
  RdvCareLocationTypeHelper.computeEffectiveCareLocation(treatment.CareLocation, rdv.CareLocation);
