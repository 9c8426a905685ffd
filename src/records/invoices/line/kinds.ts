import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import type { Hash } from "../../../foundation/objects/Hash.js";
import type { Ngap } from "../../acts/ngap/Ngap.js";
import type { InvoiceItem } from "./InvoiceItem.js";

export function getNgap(this: InvoiceItem, ngaps: Hash<string, Ngap>): Ngap | null {
  return this.NgapId && ngaps.containsKey(this.NgapId) ? ngaps.get(this.NgapId) : null;
}

/** The table of allowances decides; the engine's own list of codes stands in until the row is attached. */
export function isSecondaryAllowance(this: InvoiceItem): boolean {
  return this.allowance?.isSecondary() ?? AllowanceCode.isSecondary(this.AllowanceCode);
}

/** An IFI is a travel allowance by its name only: it is priced and sent like an act. */
export function isFlatTravelAllowance(this: InvoiceItem): boolean {
  return AllowanceCode.isIfx(this.AllowanceCode) && !AllowanceCode.isIfiCode(this.AllowanceCode);
}

export function isKilometerAllowance(this: InvoiceItem): boolean {
  return AllowanceCode.isIkx(this.AllowanceCode);
}

export function isTravelAllowance(this: InvoiceItem): boolean {
  return this.allowance?.isTravelAllowance() ?? (this.isFlatTravelAllowance() || this.isKilometerAllowance());
}

/** Whether the treatment leaves the ratio to the NGAP ranking. */
export function isTreatmentCareAutomaticRatio(this: InvoiceItem): boolean {
  return this.automaticRatio === true;
}

/** The flag isn't stored. A stored one is told by what no entered act is: an AMX without a name that asks for one. */
export function isBsxIfiCovidSupplement(this: InvoiceItem): boolean {
  const asks = this.IsEhpadSupplementAsked || this.IsCovidPositiveTestSupplementApplicable;
  return this.bsxIfiCovidSupplement === true || (asks && this.AllowanceCode === AllowanceCode.AMX && !this.NgapId);
}

/** "Ne pas facturer" is the free ratio of a nursing package, which the ranking turns into the qualifier "G". */
export function isBsxToNotInvoice(this: InvoiceItem): boolean {
  const isFree = this.Ratio === Ratio.Free || this.QualifierCode === QualifierCode.ActeGratuit;
  return AllowanceCode.isBsxCode(this.AllowanceCode) && (isFree || this.Ratio === Ratio.NotToInvoice);
}

export function isVac(this: InvoiceItem): boolean {
  return this.AllowanceCode === AllowanceCode.VAC;
}

export function isInj(this: InvoiceItem): boolean {
  return this.AllowanceCode === AllowanceCode.INJ;
}

export function isTllOrTld(this: InvoiceItem): boolean {
  return AllowanceCode.isTllOrTld(this.AllowanceCode);
}
