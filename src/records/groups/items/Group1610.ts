/*
 * Writes and reads the fields that are particular to an act's line: place, codes, coefficient,
 * quantity and counting. The base class handles the amounts and calls in here between them and the
 * complements. On writing, the place depends on the whole invoice, since a travel charged for a
 * session puts its acts at home.
 */
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { ExecutingLocation } from "../../../codes/invoices/ExecutingLocation.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import { round } from "../../../foundation/texts/amounts.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import { getFsvFieldValueString, toNumber } from "../formats/fsvFields.js";
import { Group16X0 } from "./Group16X0.js";
import { Group1840 } from "./Group1840.js";
import { Group1880, Group1890 } from "./LineComplement.js";

const isHome = chooseBy<string, boolean>("svEnums.ExecutingLocation", {
  [ExecutingLocation.Home]: true,
  [ExecutingLocation.Office]: false,
});

/** The line of an act, an increase or an IFI. */
export class Group1610 extends Group16X0 {
  /**
   * Acts have four fields more than the base class declares; they hold the rate, the AMO's and the
   * complementary's amounts and the increased share.
   */
  P13: string | null = null;
  P14: string | null = null;
  P15: string | null = null;
  P16: string | null = null;

  G1840?: Group1840 | null;
  G1880?: Group1880 | null;
  G1890?: Group1890 | null;

  override ctorMappings(received: unknown): CtorMappings {
    return {
      ...super.ctorMappings(received),
      G1840: new CtorMappingInfoObject(Group1840),
      G1880: new CtorMappingInfoObject(Group1880),
      G1890: new CtorMappingInfoObject(Group1890),
    };
  }

  getId(): 1610 {
    return 1610;
  }

  /**
   * The two checks come before the line's counting and coefficient are used, since the quantity
   * sent is a product: 2 acts counted 3 times are written as 6, with 3 in P10.
   */
  protected loadOwnFields(item: InvoiceItem, invoice: Invoice): void {
    item.assertCountingValue();
    item.assertCoefficientValue();
    this.P03 = isDoneAtHome(item, invoice) ? ExecutingLocation.Home : ExecutingLocation.Office;
    this.P04 = item.AllowanceCode ?? "";
    this.P05 = item.IncreaseCode ?? "";
    this.P08 = getFsvFieldValueString(item.InvoiceCoefficient, 6, true);
    this.P09 = getFsvFieldValueString(item.InvoiceQuantity * item.Counting, 2, false, true);
    this.P10 = getFsvFieldValueString(item.Counting, 2);
  }

  /**
   * Relies on the base class having read the amounts first: the qualifier, the basis and the act's
   * price are used below.
   */
  protected readOwnFields(item: InvoiceItem): void {
    const coefficient = toNumber(this.P08, true);
    item.IsRunningAtHome = isHome(this.P03) || isUnprescribedTravel(item);
    item.AllowanceCode = this.P04?.trim() ?? "";
    item.IncreaseCode = this.P05?.trim() ?? "";
    item.InvoiceCoefficient = item.OriginalCoefficient = coefficient;
    item.InvoiceQuantity = item.OriginalQuantity = toInteger(this.P09);
    item.Counting = Math.max(1, toInteger(this.P10));
    // A fixed increase has no field for its price: it is what the basis holds beyond the act.
    const beyondAct = item.ReimbursableBasis - round(item.AllowancePrice * coefficient, 2);
    // With a price of 3.15, a coefficient of 2 and a basis of 8.95, the increase is 8.95 - 6.30 =
    // 2.65. A basis below the act's price gives 0 and not a negative increase.
    item.IncreasePrice = item.IncreaseCode ? round(Math.max(0, beyondAct), 2) : 0;
    this.G1840?.completeInvoiceItem(item);
  }
}

const isUnprescribedTravel = (item: InvoiceItem) => item.QualifierCode === QualifierCode.DeplacementNonPrescrit;

/**
 * A line without an allowance gives undefined, which counts as no travel.
 */
const chargesTravel = (item: InvoiceItem) =>
  isUnprescribedTravel(item) || item.allowance?.isTravelAllowance() || item.allowance?.isIfi();

/** A session for which a travel is charged took place at home, whatever its acts say. */
function isDoneAtHome(item: InvoiceItem, invoice: Invoice): boolean {
  if (item.IsRunningAtHome || isUnprescribedTravel(item)) return true;
  // Lines belong to one session when their dates have the same value; two Date objects would
  // differ under ===. The line itself is among those searched, so an IFI is at home by its own
  // doing.
  return invoice.InvoiceItems.some((other) => isSameValue(other.RdvDate, item.RdvDate) && chargesTravel(other));
}
