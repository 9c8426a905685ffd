import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NomenclatureAct } from "../sessions/NgapCareSessionItem.js";

/** A technical act that is paid in addition to a nursing package is invoiced as AMX, with its coefficient. */
export function convertAmiToAmx(this: NgapCareSession): void {
  const amx = this.findApplicableAllowance(AllowanceCode.AMX);
  if (!amx) return;
  const acts = this.getSupportActs()
    .filter((act) => act.hasNgap())
    .filter(({ allowance }) => !allowance.isTravelAllowance());
  const converted = acts.filter(
    (act) =>
      !act.isAlreadyInvoiced() && isBesidePackage(act, [...acts, ...this.omittedPackages], this.careSessionDateTime),
  );
  if (!converted.length) return;
  const details = this.allowanceDiverseByCodes.get(AllowanceCode.AMX);
  for (const act of converted) {
    act.allowance = amx;
    act.allowanceDiverse = details;
    act.invoiceItem.allowance = amx;
    act.invoiceItem.AllowanceCode = AllowanceCode.AMX;
  }
  // An AMX may forbid what the AMI allowed.
  this.removeForbiddenSecondaryItems();
  this.removeIncompatibleIncreases();
}

const isBesidePackage = (act: NomenclatureAct, acts: readonly NomenclatureAct[], date: Date): boolean =>
  acts.some(
    (other) => other !== act && act.ngap.isAmxConversionApplicable(other.ngap, date, other.getPrescriptionType()),
  );
