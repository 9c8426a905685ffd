import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Rank } from "../../../codes/acts/Rank.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { isHadSecureType } from "../../../codes/secureTypes/secureTypeRequirements.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import type { Allowance } from "../../../records/acts/allowances/Allowance.js";
import type { AllowanceDiverse } from "../../../records/acts/allowances/AllowanceDiverse.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";

/** An act that was chosen from the nomenclature, and that the speciality's rules can therefore know by its name. */
export type NomenclatureAct = NgapCareSessionItem & { readonly ngap: Ngap };

/** An invoice line within its care session, with what the NGAP rules work out about it. */
export class NgapCareSessionItem {
  /** The position of the act's group in the session, from 1. */
  groupOrder = 0;
  /** Under article 11B: 1 is paid in full, 2 by half, the others not at all. Null while the ranking runs. */
  groupRank: Rank | null = Rank.UndefinedRatioRank;
  rankInGroup: number | null = 0;
  /** The best rank that a package of the session leaves to the act. */
  startingRankInGroup: Rank = Rank.UndefinedRatioRank;
  readonly id = Guid.newGuid();
  /** The line's ratio before any ranking. */
  readonly savedRatio: Ratio;
  /** Acts with the same one share a rank. */
  invoicingGroup: string | null;

  // The ranking starts again whenever it removes a line, so its results stay here until its last round.
  tmpInvoiceCoefficient?: number;
  tmpRatio: Ratio = Ratio.Automatic;
  tmpQualifierCode?: string;
  tmpExceedingAmount?: number;

  // What the rules would make of the act. A stored line keeps its own, and the difference is an over-invoicing.
  private ncsiQualifierCode: string;
  private ncsiRatio: Ratio;

  private readonly packageFreeMakers = new Set<NgapCareSessionItem>();
  private readonly incompatibleFreeMakers = new Set<NgapCareSessionItem>();

  /** `initialAct` is given for a supplement line: the act that it follows. */
  constructor(
    public invoice: Invoice,
    readonly invoiceItem: InvoiceItem,
    public allowance: Allowance,
    public allowanceDiverse: AllowanceDiverse,
    readonly ngap: Ngap | null,
    initialAct?: NgapCareSessionItem,
  ) {
    this.savedRatio = invoiceItem.Ratio ?? Ratio.Automatic;
    this.ncsiRatio = this.savedRatio;
    this.ncsiQualifierCode = invoiceItem.QualifierCode;
    this.invoicingGroup = ngap?.InvoicingGroupName ?? null;
    if (initialAct) this.follow(initialAct);
  }

  /** A supplement is due even where its act is free, but isn't reimbursed where its act isn't. */
  private follow(act: NgapCareSessionItem): void {
    this.groupOrder = act.groupOrder + 1;
    this.groupRank = Rank.FullRatioRank;
    this.rankInGroup = 1;
    this.startingRankInGroup = Rank.FullRatioRank;
    this.tmpInvoiceCoefficient = act.tmpInvoiceCoefficient;
    this.tmpRatio = act.tmpRatio;
    const { None, NonRemboursableAMO } = QualifierCode;
    this.tmpQualifierCode = act.tmpQualifierCode === NonRemboursableAMO ? NonRemboursableAMO : None;
  }

  get allowanceCode(): string {
    return this.allowance.AllowanceCode;
  }

  hasNgap(): this is NomenclatureAct {
    return this.ngap != null;
  }

  isAlreadyInvoiced(): boolean {
    return this.invoice.isAlreadyInvoiced();
  }

  /** Paid by an organisation of home hospitalisation or home nursing, and not by the insurance. */
  isHad(): boolean {
    return isHadSecureType(this.invoice.SecureType);
  }

  /** By its line: a stored act that only the rules make free isn't. */
  isFree(): boolean {
    return this.invoiceItem.QualifierCode === QualifierCode.ActeGratuit;
  }

  isExtraCare(): boolean {
    return this.ngap?.isExtraCare(this.invoiceItem.RdvDate) ?? false;
  }

  isNightIncreaseForbidden(): boolean {
    return (
      !this.allowanceDiverse.isNightCompatibleOrIncludedInAllowancePrice() ||
      (this.ngap?.isNightIncreaseForbidden(this.invoiceItem.RdvDate) ?? false)
    );
  }

  isPublicHolidayIncreaseForbidden(): boolean {
    const { OriginalQuantity: quantity, OriginalCoefficient: coefficient, RdvDate } = this.invoiceItem;
    return (
      !this.allowanceDiverse.isPublicHolidayCompatibleOrIncludedInAllowancePrice(quantity, coefficient) ||
      (this.ngap?.isPublicHolidayIncreaseForbidden(RdvDate) ?? false)
    );
  }

  isTravelAllowanceForbidden(): boolean {
    return (
      !this.allowanceDiverse.CompatibleWithTravelAllowance ||
      (this.ngap?.isTravelAllowanceForbidden(this.invoiceItem.RdvDate) ?? false)
    );
  }

  isIfa(): boolean {
    return this.allowance.isIfa();
  }

  isIfi(): boolean {
    return this.allowance.isIfi();
  }

  isIfiFromIpaPrescription(): boolean {
    return this.isIfi() && this.getPrescriptionType() === ePrescriptionType.IPA;
  }

  isIfiNotFromIpaPrescription(): boolean {
    return this.isIfi() && this.getPrescriptionType() !== ePrescriptionType.IPA;
  }

  getPrescriptionType(): ePrescriptionType {
    return this.invoice.PrescriptionType ?? ePrescriptionType.Standard;
  }

  isCumulableAtFullRateWith(this: NomenclatureAct, other: NomenclatureAct): boolean {
    return this.ngap.isCumulableAtFullRateWith(other.ngap);
  }

  /** All that was entered for the line, before any ratio. */
  getEnteredCoefficient(): number {
    const { Counting, OriginalQuantity, OriginalCoefficient } = this.invoiceItem;
    return Counting * OriginalQuantity * OriginalCoefficient;
  }

  getNcsiQualifierCode(): string {
    return this.ncsiQualifierCode;
  }

  setNcsiQualifierCode(code: string): void {
    this.ncsiQualifierCode = code;
    if (!this.isAlreadyInvoiced()) this.invoiceItem.setQualifierCode(code);
  }

  getNcsiRatio(): Ratio {
    return this.ncsiRatio;
  }

  setNcsiRatio(ratio: Ratio): void {
    this.ncsiRatio = ratio;
    if (!this.isAlreadyInvoiced()) this.invoiceItem.Ratio = ratio;
  }

  /** A free act has the full ratio on its line, but ranks as free. */
  getOrderableTmpRatio(): Ratio {
    return this.tmpQualifierCode === QualifierCode.ActeGratuit ? Ratio.Free : this.tmpRatio;
  }

  /** Makes the provisional values final. A stored line stays as it was invoiced. */
  applyProvisionalValues(): void {
    const line = this.invoiceItem;
    if (!this.isAlreadyInvoiced()) {
      line.InvoiceCoefficient = this.tmpInvoiceCoefficient ?? line.InvoiceCoefficient;
      line.ExceedingAmount = this.tmpExceedingAmount ?? line.ExceedingAmount;
    }
    this.setNcsiRatio(this.tmpRatio);
    this.setNcsiQualifierCode(this.tmpQualifierCode ?? line.QualifierCode);
  }

  /** The packages that include this act, and so make it free. */
  getPackageIncludedFreeMakerCareSessionItems(): NgapCareSessionItem[] {
    return [...this.packageFreeMakers];
  }

  addPackageIncludedFreeMakerCareSessionItem(act: NgapCareSessionItem): void {
    this.packageFreeMakers.add(act);
  }

  removePackageIncludedFreeMakerCareSessionItem(act: NgapCareSessionItem): void {
    this.packageFreeMakers.delete(act);
  }

  /** The acts beside which this one may not be paid. */
  getIncompatibleCareFreeMakerCareSessionItems(): NgapCareSessionItem[] {
    return [...this.incompatibleFreeMakers];
  }

  addIncompatibleCareFreeMakerCareSessionItem(act: NgapCareSessionItem): void {
    this.incompatibleFreeMakers.add(act);
  }

  removeIncompatibleCareFreeMakerCareSessionItem(act: NgapCareSessionItem): void {
    this.incompatibleFreeMakers.delete(act);
  }
}
