/** Attestations for 2021 that the AMC phase prices without a question, under the simulated practice's conventions. */
import { AmcManagementType } from "../codes/amc/AmcManagementType.js";
import type { CmuOrAmeType } from "../codes/amc/CmuOrAmeType.js";
import * as Guid from "../foundation/identifiers/Guid.js";
import { first } from "../foundation/lists/elements.js";
import { buildWithProperties } from "../foundation/model/Prototype.js";
import { attestationSupport, rightsOfYear, type SupportFields } from "../records/amc/amcSupports.fixture.js";
import { AmcConvention } from "../records/amc/normedFiles/AmcConvention.js";
import { getAmcFormulas } from "../simulation/referenceData/amcFormulas.js";
import { getNormedTables } from "../simulation/referenceData/nurse/conventions.js";

/** A percentage of the basis plus a flat amount, up to a ceiling. Without them the whole ticket modérateur is paid. */
export type Guarantee = readonly [percent: number, flat: number, ceiling: number];

/**
 * The given fields come last, so they win over the Id and the rights of the year. Each call makes
 * a new Id.
 */
const attestation = (fields: SupportFields) =>
  attestationSupport({ Id: Guid.newGuid(), ...rightsOfYear(2021), ...fields });

export const publicScheme = (CmuOrAmeType: CmuOrAmeType) => attestation({ CmuOrAmeType });

/**
 * Differs from `insurerByDre` in the convention and the management type only; both price by the
 * same formulas.
 */
export const mutualInFse = (guarantee?: Guarantee) =>
  underConvention("0011111111", AmcManagementType.Single, guarantee);

export const insurerByDre = (guarantee?: Guarantee) =>
  underConvention("0022222222", AmcManagementType.Separate, guarantee);

/**
 * Finds the convention by its signatory code, picks the formula by whether there is a guarantee,
 * and builds the attestation from both.
 */
function underConvention(AmcCode: string, ManagementType: AmcManagementType, guarantee?: Guarantee) {
  const row = first(getNormedTables().conventions, ({ SignatoryCode }) => SignatoryCode === AmcCode);
  const formula = first(getAmcFormulas(), ({ Code }) => Code === (guarantee ? "020" : "052"));
  // The parameters are filled by position: [80, 2.5, 30] puts 80 in the first, 2.5 in the second
  // and 30 in the third. Every parameter is written, with 0 where the guarantee has no value, so
  // nothing that stood there before counts. This must precede `toAmcSupportFormula`.
  for (const [i, param] of (formula.AmcFormulaParams ?? []).entries()) param.val = guarantee?.[i] ?? 0;
  return attestation({
    AmcCode,
    ManagementType,
    SelectedConventionCompositeKey: buildWithProperties(row, AmcConvention).getCompositeKey(),
    AmcSupportFormula: formula.toAmcSupportFormula(),
  });
}
