import { Mutnum } from "../../../codes/amc/Mutnum.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import type { ADRiQueryResult } from "../../vitale/frame/ADRiQueryResult.js";
import type { VitaleCard } from "../../vitale/insured/VitaleCard.js";
import { VitaleCardAndADRi } from "../../vitale/insured/VitaleCardAndADRi.js";
import type { Patient } from "./Patient.js";

export function getVitale(this: Patient): VitaleCard | null {
  return this.__vitale;
}

export function setVitale(this: Patient, card: VitaleCard | null | undefined): void {
  this.__vitale = card ?? null;
  this.__vitaleCardAndADRi = null;
}

export function getADRiQueryResult(this: Patient): ADRiQueryResult | null {
  return this.__adriQueryResult;
}

/** The answer never travels: it lives as long as this object. */
export function setADRiQueryResult(this: Patient, result: ADRiQueryResult | null | undefined): void {
  this.__adriQueryResult = result ?? null;
  this.__vitaleCardAndADRi = null;
}

/** Whether the rights were asked online; with a date, even null, whether they were asked for that date. */
export function isADRiQueryResult(this: Patient, ...date: [] | [referenceDate: Date | null | undefined]): boolean {
  const result = this.__adriQueryResult;
  return result != null && (date.length === 0 || Dates.compare(result.ReferenceDate, date[0]) === 0);
}

/** The rights of the card and of the online answer as one; null when there are neither. */
export function getVitaleCardAndADRi(this: Patient): VitaleCardAndADRi | null {
  this.__vitaleCardAndADRi ??= VitaleCardAndADRi.buildVitaleCardAndADRi(this.__vitale, this.__adriQueryResult) ?? null;
  return this.__vitaleCardAndADRi;
}

export function getAmcSupportFromADRi(this: Patient): AmcSupportBase | null {
  return this.__adriQueryResult?.getAmcSupportFromADRi() ?? null;
}

export function isVitaleRead(this: Patient): boolean {
  return this.VitaleRead;
}

export function isSameCertifiedNir(this: Patient, certifiedNir: string | null | undefined): boolean {
  return (this.CertifiedNir ?? null) === (certifiedNir ?? null);
}

// The following tests read the card alone, never the online answer. They are false until a beneficiary is chosen.

export function isVitaleCardCoverages(this: Patient): boolean {
  return (this.__vitale?.VitaleBeneficiary?.VitaleCoverages?.length ?? 0) > 0;
}

export function isComplementaryInVitale(this: Patient): boolean {
  return this.__vitale?.VitaleBeneficiary?.isComplementaryInVitale() ?? false;
}

export function isMutualInBeneficiaryAmoServiceInVitale(this: Patient): boolean {
  return this.__vitale?.VitaleBeneficiary?.isMutualInBeneficiaryAmoService() ?? false;
}

export function isMutualInVitale(this: Patient): boolean {
  return this.__vitale?.VitaleBeneficiary?.isMutualInVitale() ?? false;
}

export function isAmcInVitale(this: Patient): boolean {
  return this.__vitale?.VitaleBeneficiary?.isAmcInVitale() ?? false;
}

/** A card holds no formula as such: its switch code names the pricing service (STS) that derives one from it. */
export function isAmcFormulaInVitale(this: Patient): boolean {
  const complementary = this.__vitale?.VitaleBeneficiary?.getVitaleAmcBase();
  return !Strings.isNullOrWhiteSpace(complementary?.StsSwitchCode);
}

/** Despite its name, true when state medical aid (AME de base) is ruled out: it is for people without a card. */
export function isAmeBaseCompatible(this: Patient): boolean {
  return this.__vitale != null;
}

export function getAmeBaseIncompatibilityMsgBoxInfos(this: Patient): MessageBoxInfo {
  return Mutnum.buildAmeBaseAndVitaleCardIncompatibilityMsgBoxInfos();
}

export function checkAmeBaseCompatibility(this: Patient, callback: (success: boolean) => void): void {
  if (!this.isAmeBaseCompatible()) {
    callback(true);
    return;
  }
  const box = this.getAmeBaseIncompatibilityMsgBoxInfos();
  box.dialogResultCallback = () => callback(false);
  showAndCallback(box);
}
