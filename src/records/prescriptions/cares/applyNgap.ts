/*
 * Copies onto a care act what the rule of an NGAP act decides at a date, and works out whether the
 * caller must treat the care as changed. applyNgap first notes the old values, then lets each
 * helper write its share directly into the care, and compares at the end. Values outside
 * ruledNames, such as the extra visits and the increase, are reported by the helpers themselves.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { RatioHelper } from "../../../codes/acts/RatioHelper.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { Ngap } from "../../acts/ngap/Ngap.js";
import type { NgapRule } from "../../acts/ngap/NgapRule.js";
import type { TreatmentCare } from "./TreatmentCare.js";

export const defaultBsiDistribution = 30;

/** What the rule of an NGAP act decides, and which a change of rule may therefore change. */
const ruledNames = [
  "InvoicingRatio",
  "AutomaticInvoicingRatio",
  "AllowanceCode",
  "IfdCode",
  "Designation",
  "ExcessAmount",
] as const;

/** Gives a care act the values of an NGAP act's rule at the date. True when the care's data changed. */
export function applyNgap(care: TreatmentCare, ngap: Ngap, date: Date): boolean {
  const rule = ngap.getProperRule(date);
  // Taken before any write. Undefined becomes null, here and in the comparison below, so that a
  // field that was never set doesn't look changed.
  const before = ruledNames.map((name) => care[name] ?? null);
  // Must be read before care.ngap is replaced, or every act would seem to be the same one.
  const isOtherAct = !care.ngap || care.ngap.Id !== ngap.Id;
  // An agreement is given for one act.
  if (care.ngap && isOtherAct) care.clearAgreement();
  care.ngap = ngap;
  care.NgapId = ngap.Id;
  // getNullableCareInfo throws when an act holds both an NGAP act and a live typed quotation.
  care.clearWithoutNgapTreatmentCareInfo();
  care.ngapName = ngap.getNgapName();

  // Applying the same act again, for instance at another date, keeps the ratio that the care
  // already has.
  if (isOtherAct) applyDefaultRatio(care, rule);
  applyQuotation(care, rule);
  applyIfdCode(care, ngap.getDefaultIfdCode(date));
  // The array makes all three helpers run. Chained with ||, the first true would skip the others
  // and leave their values unapplied.
  const changes = [applyAgreement(care, rule), limitExtraVisits(care, rule), dropForbiddenIncrease(care, rule)];
  setPropertyValue(care, "Designation", rule.Designation);
  // An excess fee entered earlier is overwritten at each application, even by the same act.
  setPropertyValue(care, "ExcessAmount", rule.AllowanceCodeList === AllowanceCode.HN ? rule.SinglePrice : 0);

  // For an act with a single rule, differences in the ruled values aren't reported.
  const isOtherRule = ngap.NgapRules.length > 1 && ruledNames.some((name, i) => (care[name] ?? null) !== before[i]);
  return isOtherAct || isOtherRule || changes.includes(true);
}

/** The certification tests invoice every act in full. */
function applyDefaultRatio(care: TreatmentCare, rule: NgapRule): void {
  const ratio = isCndaMode() ? Ratio.Full : rule.DefaultRatio;
  setPropertyValue(care, "AutomaticInvoicingRatio", RatioHelper.isAutomaticRatio(ratio));
  setPropertyValue(care, "InvoicingRatio", ratio);
}

function applyQuotation(care: TreatmentCare, rule: NgapRule): void {
  const code = rule.defaultAllowanceCode;
  // The forcing flag survives as long as the code stays the same.
  if (code !== care.AllowanceCode) {
    setPropertyValue(care, "AllowanceCode", code);
    care.AllowanceForcing = false;
  }
  // Quantity 2, code AMI and coefficient 1.5 give "2AMI1.5"; without a quantity the text is
  // "AMI1.5".
  setPropertyValue(care, "Cotation", `${rule.Quantity ?? ""}${code}${rule.Coefficient}`);
  setPropertyValue(care, "BsiDistribution", AllowanceCode.isBsxCode(code) ? defaultBsiDistribution : null);
}

function applyIfdCode(care: TreatmentCare, code: string): void {
  if (code === care.IfdCode) return;
  setPropertyValue(care, "IfdCode", code);
  care.IfdCodeForcing = false;
}

/** A dropped agreement leaves its identifier behind. */
function applyAgreement(care: TreatmentCare, rule: NgapRule): boolean {
  const isRequired = rule.AgreementRequired ?? false;
  // Computed before the writes below, which overwrite what it compares. A care whose
  // AgreementRequired was never set counts as changed, since undefined differs from false.
  const changed =
    care.AgreementRequired !== isRequired || (rule.AgreementRequired == null && care.TreatmentCareAgreement != null);
  setPropertyValue(care, "AgreementRequired", isRequired);
  if (!isRequired) care.TreatmentCareAgreement = null;
  return changed;
}

function limitExtraVisits(care: TreatmentCare, rule: NgapRule): boolean {
  const count = care.ExtraVisitCount ?? 0;
  // With 3 visits and a limit of 2, the care keeps 2 and the result is true. A rule without a
  // limit allows none.
  care.ExtraVisitCount = Math.min(count, rule.AmoSupportedExtraVisitCount ?? 0);
  return care.ExtraVisitCount !== count;
}

function dropForbiddenIncrease(care: TreatmentCare, rule: NgapRule): boolean {
  // Only the increase that the care has now is tested; codes other than night and public holiday
  // are left alone.
  const isForbidden = care.isNightFixedIncrease()
    ? rule.isNightIncreaseForbidden()
    : care.IncreaseCode === FixedIncreaseCode.PublicHoliday && rule.isPublicHolidayIncreaseForbidden();
  if (isForbidden) setPropertyValue(care, "IncreaseCode", FixedIncreaseCode.None);
  return isForbidden;
}
