import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { AmoRate } from "../../../codes/amo/AmoRate.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { AmoRateInfos } from "./AmoRateInfos.js";
import { findSupportLine } from "./findSupportLine.js";
import type { InvoiceItemInfos } from "./InvoiceItemInfos.js";

/** The coverage table holds every rate of these regimes. */
const hasNoBaseRate = isOneOf<string>(RegimeCode.Sncf, RegimeCode.Mines);

/** Sub-schema ST2: the rate of the line that the infos describe. A risk that pays in full leaves nothing to choose. */
export function chooseActRate(
  infos: InvoiceItemInfos,
  invoice: Invoice,
  line: InvoiceItem,
  riskRate: AmoRateInfos | null,
): AmoRateInfos {
  const rate = riskRate?.clone() ?? regle_T08(findCandidates(infos), invoice, line);
  regle_T13(rate, line);
  return rate;
}

/** Rule T12 for prevention; else sub-schema ST3, the coverage, completed by ST4bis. */
function findCandidates(infos: InvoiceItemInfos): AmoRateInfos[] {
  if (infos.initialExemptionCode === ExemptionCode.Prevention) return [exemptedAsEntered(infos)];
  const rate = infos.regle_T02bis();
  return !rate.isReimbursed() || rate.amoRate === AmoRate.Full ? [rate] : schemaST4bis(infos, rate);
}

/** Rule T05 for exempted care, then the base rate. No act of an auxiliary falls under T04 or T06. */
function schemaST4bis(infos: InvoiceItemInfos, coverageRate: AmoRateInfos): AmoRateInfos[] {
  if (infos.initialExemptionCode === ExemptionCode.Particular && infos.amoRegimeCode !== RegimeCode.Mines) {
    return [coverageRate, exemptedAsEntered(infos)];
  }
  if (hasNoBaseRate(coverageRate.coverageRegimeCode)) return [coverageRate];
  const base = infos.regle_T07();
  if (coverageRate.amoRate >= base.amoRate) return [coverageRate, base];
  // The coverage keeps its exemption: a travel allowance under the FSV has the base rate and still the code "9".
  coverageRate.amoRate = base.amoRate;
  coverageRate.baseAmoRate = true;
  return [coverageRate];
}

const exemptedAsEntered = (infos: InvoiceItemInfos) =>
  AmoRateInfos.outsideAld(infos, AmoRate.Full, infos.initialExemptionCode);

/** The best rate, the first of equals. A secondary line prefers the coverage of its act, whose invoice it shares. */
function regle_T08(candidates: readonly AmoRateInfos[], invoice: Invoice, line: InvoiceItem): AmoRateInfos {
  const supportCode = findSupportLine(invoice, line)?.coverageCode;
  const ofSupport = candidates.filter(({ coverageCode }) => coverageCode === supportCode);
  const rate = (ofSupport.length ? ofSupport : candidates).reduce((best, other) =>
    other.amoRate > best.amoRate ? other : best,
  );
  const { ActeGratuit, NonRemboursableAMO } = QualifierCode;
  if (line.QualifierCode === ActeGratuit || line.QualifierCode === NonRemboursableAMO) rate.dropRate();
  return rate;
}

function regle_T13(rate: AmoRateInfos, line: InvoiceItem): void {
  if (line.AllowanceCode === AllowanceCode.HN) rate.qualifierCode = QualifierCode.NonRemboursableAMO;
  if (!rate.isReimbursed()) rate.dropRate();
}
