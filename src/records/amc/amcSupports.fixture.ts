/*
 * Builds AMC and AMO supports for tests from just the fields that matter to a case. Supports read
 * from a card or from ADRi take their defaults from asRead, those entered by hand from asEntered,
 * and filled then puts the result on a new instance. The year helpers at the end return sets of
 * fields rather than supports, meant to be spread into the argument of a builder.
 */
import { AmcDataType } from "../../codes/amc/AmcDataType.js";
import { AmcManagementType } from "../../codes/amc/AmcManagementType.js";
import type { BeneficiaryAmoServiceCode } from "../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType } from "../../codes/amc/CmuOrAmeType.js";
import { AmoSupport } from "../amo/support/AmoSupport.js";
import type { AmcSupportBase } from "./support/AmcSupportBase.js";
import { AmcSupportFromVitaleADRi } from "./support/AmcSupportFromVitaleADRi.js";
import { AmcSupportFromVitaleCard } from "./support/AmcSupportFromVitaleCard.js";
import { PatientAmcSupport } from "./support/PatientAmcSupport.js";
import { PrescriptionAmcSupport } from "./support/PrescriptionAmcSupport.js";

/**
 * RightsSupportType can't be given by a test, and mutnum is no field of the support but the input
 * of setOriginalMutnum.
 */
export type SupportFields = Partial<Omit<AmcSupportFromVitaleCard, "RightsSupportType">> & { mutnum?: string };

/**
 * The mutual number is split off first, so that Object.assign doesn't leave a stray mutnum
 * property on the support. It goes through its setter after the other fields are in place, as an
 * empty text if none was given.
 */
function filled<T extends AmcSupportBase>(support: T, { mutnum, ...fields }: SupportFields, amo?: AmoSupport): T {
  Object.assign(support, fields).setOriginalMutnum(mutnum ?? "");
  support.setAmoSupport(amo);
  return support;
}

/** As a reader fills it: a mutual number makes a mutual that covers everything, an AMC code alone an AMC zone. */
function asRead(fields: SupportFields): SupportFields {
  const mutual = { DataType: AmcDataType.Mutual, EffectiveGuaranties: "OOOOOOOO" };
  // Without an AMC code the type is None, which also holds for a support built from no fields at
  // all.
  const zone = { DataType: fields.AmcCode ? AmcDataType.Amc : AmcDataType.None };
  // A mutual number wins over an AMC code when both are given. The test's own fields are spread
  // last, so an explicit DataType or CmuOrAmeType replaces the default.
  return { CmuOrAmeType: CmuOrAmeType.None, ...(fields.mutnum ? mutual : zone), ...fields };
}

/**
 * Single management is only a default, which a ManagementType among the fields overrides.
 */
const asEntered = (fields: SupportFields): SupportFields => ({ ManagementType: AmcManagementType.Single, ...fields });

export const cardSupport = (fields: SupportFields, amo?: AmoSupport) =>
  filled(new AmcSupportFromVitaleCard(), asRead(fields), amo);

export const adriSupport = (fields: SupportFields, amo?: AmoSupport) =>
  filled(new AmcSupportFromVitaleADRi(), asRead(fields), amo);

export const patientSupport = (fields: SupportFields, amo?: AmoSupport) =>
  filled(new PatientAmcSupport(), asEntered(fields), amo);

export const attestationSupport = (fields: SupportFields, amo?: AmoSupport) =>
  filled(new PrescriptionAmcSupport(), asEntered(fields), amo);

/** An AMO support on which the user entered a beneficiary's service, without dates. */
export const amoService = (code: BeneficiaryAmoServiceCode): AmoSupport =>
  Object.assign(new AmoSupport(), { BeneficiaryAmoService: true, BeneficiaryAmoServiceCode: code });

/**
 * Months count from 0, so 2024 gives 1 January to 31 December 2024. The end is the midnight that
 * starts the last day, not the one that closes it.
 */
export const rightsOfYear = (year: number): SupportFields => ({
  RightsPeriodOpened: true,
  RightsPeriodBegin: new Date(year, 0, 1),
  RightsPeriodEnd: new Date(year, 11, 31),
});

/**
 * Covers the same calendar year as rightsOfYear but sets other fields, so both can be spread into
 * one support. Unlike amoService, it gives the service its dates.
 */
export const serviceOfYear = (code: BeneficiaryAmoServiceCode, year: number): SupportFields => ({
  BeneficiaryAmoServiceCode: code,
  BeneficiaryAmoServiceBegin: new Date(year, 0, 1),
  BeneficiaryAmoServiceEnd: new Date(year, 11, 31),
});
