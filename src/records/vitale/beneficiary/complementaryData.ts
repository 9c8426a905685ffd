/*
 * Answers which complementary data a beneficiary has, and builds the patient's support from it.
 * Three sources count: the AMO service, the mutual and the organisation. The first can make
 * isComplementaryInVitale true by itself, yet getVitaleAmcBase looks only at the other two. The
 * functions call one another through "this", as methods of VitaleBeneficiaryGeneric.
 */
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { PatientAmcSupport } from "../../amc/support/PatientAmcSupport.js";
import { BeneficiaryAmoServiceInfos } from "../../amo/BeneficiaryAmoServiceInfos.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import type { VitaleAmc } from "../complementary/VitaleAmc.js";
import type { VitaleMutualGeneric } from "../complementary/VitaleMutualGeneric.js";
import type { VitaleBeneficiaryGeneric } from "./VitaleBeneficiaryGeneric.js";

export function isAmcInVitale(this: VitaleBeneficiaryGeneric): boolean {
  // A record without a code counts as absent, so an empty VitaleAmc does not hide a mutual in
  // getVitaleAmcBase.
  return Boolean(this.VitaleAmc?.AmcCode);
}

export function isMutualInVitale(this: VitaleBeneficiaryGeneric): boolean {
  return Boolean(this.VitaleMutual?.getOriginalMutnum());
}

export function isBeneficiaryAmoServiceInVitale(this: VitaleBeneficiaryGeneric): boolean {
  // A null or undefined code means no service, just as None does.
  return this.BeneficiaryAmoServiceCode != null && this.BeneficiaryAmoServiceCode !== BeneficiaryAmoServiceCode.None;
}

export function isMutualInBeneficiaryAmoService(this: VitaleBeneficiaryGeneric): boolean {
  return new BeneficiaryAmoServiceInfos(this).isMutualInBeneficiaryAmoService();
}

export function isComplementaryInVitale(this: VitaleBeneficiaryGeneric): boolean {
  return this.isMutualInBeneficiaryAmoService() || this.isMutualInVitale() || this.isAmcInVitale();
}

/** The record that describes the complementary: of the two, the organisation's prevails. */
export function getVitaleAmcBase(this: VitaleBeneficiaryGeneric): VitaleAmc | VitaleMutualGeneric | null {
  if (this.isAmcInVitale()) return this.VitaleAmc;
  return this.isMutualInVitale() ? this.VitaleMutual : null;
}

/** The attestation for the patient's file. The AMO service has no place on it. */
export function toPatientAmcSupport(
  this: VitaleBeneficiaryGeneric,
  amoSupport: AmoSupport | null,
): PatientAmcSupport | null {
  // The null says that no support exists yet to be completed. Without an organisation or a mutual,
  // the result is null.
  return this.getVitaleAmcBase()?.fillOrCreateAmcSupport(true, null, () => new PatientAmcSupport(), amoSupport) ?? null;
}
