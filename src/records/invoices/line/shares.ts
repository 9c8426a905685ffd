import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { isDefined } from "../../../foundation/enums/Enum.js";
import { ArgumentTypeException } from "../../../foundation/exceptions/ArgumentTypeException.js";
import { round } from "../../../foundation/texts/amounts.js";
import type { Invoice } from "../invoice/Invoice.js";
import { setPatientShare } from "../setPatientShare.js";
import type { InvoiceItem } from "./InvoiceItem.js";

const { ActeGratuit, NonRemboursableAMO, AccordSMG } = QualifierCode;

export function setQualifierCode(this: InvoiceItem, code: string): void {
  if (!isDefined(QualifierCode, code)) {
    throw new ArgumentTypeException(
      `Le paramètre qualifierCode ne contient pas une valeur de svEnums.QualifierCode : sa valeur actuelle est ${code}.`,
    );
  }
  this.QualifierCode = code;
  this.isReimbursableAmo = code !== NonRemboursableAMO;
}

const isClaimed = (code: string) => code !== ActeGratuit && code !== NonRemboursableAMO;

/** The state pays, and the AMO reimburses nothing. A free act stays free. */
export function enterAmeB(this: InvoiceItem): void {
  // Kilometres that an abatement has made free may be billed again, with this qualifier.
  const unabated = this.savedIkAbattementRateQualifierCode;
  if (unabated != null && isClaimed(unabated)) {
    this.qualifierBeforeAmeB = unabated;
    this.savedIkAbattementRateQualifierCode = NonRemboursableAMO;
  }
  if (!isClaimed(this.QualifierCode)) return;
  this.qualifierBeforeAmeB = this.QualifierCode;
  // Kilometres lose their rate here, and no later pass gives them one while an abatement keeps them free.
  if (this.isKilometerAllowance()) this.savedIkAbattementRateAmoRate ??= this.AmoRate;
  this.setQualifierCode(NonRemboursableAMO);
}

/** Gives back the qualifier and the excess. A line that is "N" for a reason of its own stays so. */
export function leaveAmeB(this: InvoiceItem): void {
  const before = this.qualifierBeforeAmeB;
  this.qualifierBeforeAmeB = undefined;
  if (before === undefined) return;
  if (this.savedIkAbattementRateQualifierCode === NonRemboursableAMO) this.savedIkAbattementRateQualifierCode = before;
  if (this.QualifierCode !== NonRemboursableAMO) return;
  this.setQualifierCode(before);
  this.ExceedingAmount = this.savedExceedingAmount ?? this.ExceedingAmount;
  this.savedExceedingAmount = undefined;
}

export function calculateAmoAmount(this: InvoiceItem): number {
  return round((this.ReimbursableBasis * this.AmoRate) / 100, 2);
}

export function updateAmoAmount(this: InvoiceItem): void {
  this.TotalAmo = this.calculateAmoAmount();
}

/** The AMO pays nothing for a free act, and knows no basis for one that it doesn't reimburse. */
export function updateAmoAmountAccordingToQualifierCode(this: InvoiceItem): void {
  if (this.QualifierCode === NonRemboursableAMO) this.ReimbursableBasis = 0;
  else if (this.QualifierCode !== ActeGratuit) return;
  this.AmoRate = 0;
  this.TotalAmo = 0;
}

/**
 * The fees, by schema SP1. Call it before the qualifier is applied to the AMO part: the fees of an act that isn't
 * reimbursed come from the basis that it then loses.
 */
export function updateTotalAmountAccordingToQualifierCode(this: InvoiceItem, invoiceSecureType: SecureType): void {
  if (this.AllowanceCode === AllowanceCode.HN) {
    const isByCoefficient = invoiceSecureType === SecureType.HadSsiad;
    this.TotalAmount = isByCoefficient ? round(this.AllowancePrice * this.InvoiceCoefficient, 2) : this.AllowancePrice;
    this.setQualifierCode(NonRemboursableAMO);
  } else if (this.QualifierCode === NonRemboursableAMO) {
    this.TotalAmount = round(this.ReimbursableBasis + this.getSavedExceedingAmountForSchemaSP1(), 2);
    if (this.TotalAmount === 0) makeFree(this);
  }

  if (this.QualifierCode === ActeGratuit) this.TotalAmount = 0;
  if (this.QualifierCode === ActeGratuit || this.QualifierCode === NonRemboursableAMO) {
    this.ExceedingAmount = 0;
    return;
  }
  this.TotalAmount = round(this.ReimbursableBasis + this.ExceedingAmount, 2);
  this.ReimbursableBasis = Math.min(this.ReimbursableBasis, this.TotalAmount);
  if (this.TotalAmount === 0 && this.QualifierCode !== AccordSMG) makeFree(this);
}

/** An act that isn't reimbursed has no excess, yet each later pricing must still add the one that the user entered. */
export function getSavedExceedingAmountForSchemaSP1(this: InvoiceItem): number {
  if (this.savedExceedingAmount == null) {
    this.savedExceedingAmount = this.ExceedingAmount;
    this.ExceedingAmount = 0;
  }
  return this.savedExceedingAmount;
}

export function updatePatientAmount(this: InvoiceItem, invoice: Invoice): void {
  setPatientShare(this, this.TotalAmo, this.TotalAmc, invoice);
}

/** Says whether the complementary part is now the user's. An AMO part that is typed back no longer brings an older one. */
export function setAmcAmountTyped(this: InvoiceItem, isTyped: boolean): void {
  this.isAmcAmountTyped = isTyped;
  this.sharesBeforeAmoEdit = null;
}

function makeFree(line: InvoiceItem): void {
  line.setQualifierCode(ActeGratuit);
  line.updateAmoAmountAccordingToQualifierCode();
}
