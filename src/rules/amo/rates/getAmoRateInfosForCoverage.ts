/*
 * Works out a coverage's rate by filling an InvoiceItemInfos by hand and running two rate rules on
 * it. regle_T02bis looks for the coverage's own rate, and regle_T07 gives the base rate that
 * replaces a missing or lower one. Both rules read the same record, so its fields must be set
 * before the first one runs.
 */
import { AmoRate } from "../../../codes/amo/AmoRate.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import type { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import { Amo } from "../../../records/amo/Amo.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { AmoRateInfos } from "./AmoRateInfos.js";
import { type Coverage, CoverageInfos } from "./CoverageInfos.js";
import { InvoiceItemInfos } from "./InvoiceItemInfos.js";

/** The rate that a coverage gives the speciality's usual act, outside any invoice and without a question. */
export function getAmoRateInfosForCoverage(
  context: AmoRateGettingContext,
  coverage: Coverage,
  hpSpecialityCode: SpecialityCode,
  regimeCode?: string | null,
  aldRelated?: boolean | null,
  avpRelated?: boolean | null,
  prescriberSpecialityCode?: SpecialityCode | null,
  prescriberSNCF?: boolean | null,
): AmoRateInfos {
  const secureType = typeof coverage === "number" ? SecureType.SV_Vitale : SecureType.SV_Degraded;
  const infos = new InvoiceItemInfos(context, { secureType, amoThirdPaying: true });
  infos.allowanceCode = context.getPreferedAllowanceCodeForInvoicingSimulation(hpSpecialityCode);
  infos.initialExemptionCode = ExemptionCode.None;
  infos.aldRelated = aldRelated ?? false;
  infos.avpRelated = avpRelated ?? false;
  infos.hpSpecialityCode = hpSpecialityCode;
  // A zero code falls back to MedecineGenerale as well, not just null.
  infos.prescriberSpecialityCode = prescriberSpecialityCode || SpecialityCode.MedecineGenerale;
  infos.prescriberSNCF = prescriberSNCF ?? false;
  infos.currentCoverageInfos = new CoverageInfos(supportOf(regimeCode), dateNow(), coverage);
  // A missing or empty regime is taken from the coverage, so currentCoverageInfos has to be set
  // before this line.
  infos.amoRegimeCode = regimeCode || infos.currentCoverageInfos.getCoverageRegimeCode();
  infos.vitaleRegimeCode = infos.amoRegimeCode;

  const rate = atLeastBaseRate(infos, findCoverageRate(infos));
  // Applies to the coverage's rate and to the base rate alike, so callers don't have to handle
  // None.
  if (rate.exemptionCode === ExemptionCode.None) rate.exemptionCode = ExemptionCode.NoExemption;
  return rate;
}

function supportOf(regimeCode: string | null | undefined): AmoSupport {
  const support = new AmoSupport();
  support.Amo = new Amo();
  support.Amo.RegimeCode = regimeCode ?? "";
  return support;
}

/** Nobody is there to correct an outdated coverage or to force an ALD: such a coverage counts as none. */
function findCoverageRate(infos: InvoiceItemInfos): AmoRateInfos | null {
  try {
    return infos.regle_T02bis();
  } catch {
    // regle_T07 runs next on this same record and must not find the coverage that has just failed.
    infos.currentCoverageInfos = null;
    return null;
  }
}

function atLeastBaseRate(infos: InvoiceItemInfos, rate: AmoRateInfos | null): AmoRateInfos {
  // A full rate can't be improved and a refusal must stand, so neither needs the base rate.
  if (rate && (rate.amoRate >= AmoRate.Full || !rate.isReimbursed())) return rate;
  const base = infos.regle_T07();
  // On a tie the coverage's own result is kept, along with its exemption code and its label.
  return rate && rate.amoRate >= base.amoRate ? rate : base;
}
