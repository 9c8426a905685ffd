/*
 * Writes an invoice's line into numbered fields, and fills a line from them. Values shared by the
 * kinds of line sit in different fields, so the code names a role, such as the total, and a table
 * gives the field's number for the kind. Subclasses supply their kind and handle the remaining
 * fields through two hooks, called in the middle of loading and of reading. Setters change single
 * fields afterwards, and the complements hang on the line as groups of their own.
 */
import { Ratio } from "../../../codes/acts/Ratio.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { ForcageIndic3 } from "../../../codes/invoices/ForcageIndic3.js";
import { ForcageIndic4 } from "../../../codes/invoices/ForcageIndic4.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { round } from "../../../foundation/texts/amounts.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { AmcFormula } from "../../amc/formulas/AmcFormula.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import { FSVGroup } from "../core/FSVGroup.js";
import {
  fsvDateToDate,
  getFsvFieldValueString,
  getPrestationNumber,
  toFsvDate,
  toNumber,
} from "../formats/fsvFields.js";
import { Group3710 } from "../sts/Group3710.js";
import { Group3715 } from "../sts/Group3715or3725.js";
import { Group3750 } from "../sts/Group3750.js";
import { Group3760 } from "../sts/Group3760.js";
import { readField, writeField } from "../sts/numberedFields.js";
import { readAmount, toLineAmountField } from "./amountFields.js";
import { Group1820 } from "./Group1820.js";
import { Group1870 } from "./Group1870.js";
import { Group2000 } from "./Group2000.js";
import { Group2010 } from "./Group2010.js";
import { Group2020 } from "./Group2020.js";
import { Group2030 } from "./Group2030.js";

/** The number of the field that holds each value, by the kind of line. */
const fieldNumbers = {
  1610: { total: 6, qualifier: 7, unitPrice: 11, basis: 12, rate: 13, amo: 14, amc: 15, increasedShare: 16 },
  1620: { total: 4, qualifier: 11, unitPrice: 6, basis: 7, rate: 8, amo: 9, amc: 10, increasedShare: 12 },
  1630: { total: 5, qualifier: 11, unitPrice: 6, basis: 7, rate: 8, amo: 9, amc: 10, increasedShare: 12 },
} as const;

type Kind = keyof typeof fieldNumbers;
/**
 * The keys of a union are those its members share, so a role missing from one kind's row doesn't
 * compile when used.
 */
type Role = keyof (typeof fieldNumbers)[Kind];

/**
 * A line of an invoice, with its complements. Once the STS have answered, the line keeps its group and writes its
 * changes into it.
 */
export abstract class Group16X0 extends FSVGroup {
  /** The kinds share one list, so each says what it is. */
  Id: number | null = null;
  // The line's number and date.
  P01: string | null = null;
  P02: string | null = null;
  /**
   * From here on a field's meaning depends on the kind: P06 is the total of an act but the unit
   * price of a travel. Go through a role and not a field's name in code that serves the three
   * kinds.
   */
  P03: string | null = null;
  P04: string | null = null;
  P05: string | null = null;
  P06: string | null = null;
  P07: string | null = null;
  P08: string | null = null;
  P09: string | null = null;
  P10: string | null = null;
  P11: string | null = null;
  P12: string | null = null;

  G1820?: Group1820 | null;
  G1870?: Group1870 | null;
  G2000?: Group2000 | null;
  G2010?: Group2010 | null;
  G2020?: Group2020 | null;
  G2030?: Group2030 | null;
  G3710?: Group3710 | null;
  G3715?: Group3715 | null;
  G3750?: Group3750[] | null;
  G3760?: Group3760[] | null;
  /** The display tops, as received. Only a line that the STS have priced has them. */
  G3790?: { P01?: string | null } | null;

  /**
   * Chooses the row of fieldNumbers, so reading or writing any role depends on it.
   */
  abstract getId(): Kind;
  protected abstract loadOwnFields(item: InvoiceItem, invoice: Invoice): void;
  protected abstract readOwnFields(item: InvoiceItem, invoice: Invoice): void;

  override ctorMappings(received: unknown): CtorMappings {
    return {
      ...super.ctorMappings(received),
      G1820: new CtorMappingInfoObject(Group1820),
      G1870: new CtorMappingInfoObject(Group1870),
      G2000: new CtorMappingInfoObject(Group2000),
      G2010: new CtorMappingInfoObject(Group2010),
      G2020: new CtorMappingInfoObject(Group2020),
      G2030: new CtorMappingInfoObject(Group2030),
      G3710: new CtorMappingInfoObject(Group3710),
      G3715: new CtorMappingInfoObject(Group3715),
      G3750: new CtorMappingInfoArray(Group3750),
      G3760: new CtorMappingInfoArray(Group3760),
    };
  }

  /** The line attaches the complements itself. The STS only compute a complementary amount that is left empty. */
  loadFromDB(item: InvoiceItem, invoice: Invoice, forStsCall: boolean): void {
    // Comes before the first assignment, so a line refused here leaves the group as it was.
    assertWritable(item, invoice);
    this.Id = this.getId();
    this.P01 = getPrestationNumber(item);
    this.P02 = toFsvDate(item.RdvDate);
    // The hook's fields and the table's don't overlap: for an act it fills 3, 4, 5, 8, 9 and 10,
    // and the roles 6, 7 and 11 to 16. A field added to one must stay out of the other.
    this.loadOwnFields(item, invoice);
    this.setTotalAmount(item.TotalAmount);
    this.setQualifierCode(item.QualifierCode);
    this.write("unitPrice", toLineAmountField(item.AllowancePrice));
    this.setReimbursableBasis(item.ReimbursableBasis);
    this.setAmoRate(item.AmoRate);
    this.setAmoAmount(item.TotalAmo);
    // A forced amount is sent even to the STS, which would otherwise compute their own in its
    // place.
    const isLeftToSts = forStsCall && !item.isOwnAmcAmountForced();
    // Outside an electronic complementary flow the amount passed is 0, whatever the line holds.
    this.write("amc", toLineAmountField(invoice.isElectronicAmcFlow() ? item.TotalAmc : 0, isLeftToSts));
    this.write("increasedShare", toLineAmountField(0));
  }

  /** Fills a new line of an invoice that already has its risk, its third paying and the lines before this one. */
  completeInvoiceItem(item: InvoiceItem, invoice: Invoice): void {
    // Read once: the line's date keeps the time, while the date of reference for the rights loses
    // it.
    const date = this.getInvoiceItemDate();
    item.LineNumber = this.getAllowanceNumber();
    item.RdvDate = date;
    item.RightsReferenceDate = datePart(date);
    item.Ratio = Ratio.Full;
    // The order matters. The subclasses work out an increase or a coefficient from the basis read
    // here, and the complements come last, on a line that has its codes and amounts.
    this.readAmounts(item, invoice);
    this.readOwnFields(item, invoice);
    this.readComplements(item, invoice);
  }

  getAllowanceNumber(): number {
    return toInteger(this.P01);
  }

  getInvoiceItemDate(): Date {
    return fsvDateToDate(this.P02 ?? "");
  }

  /**
   * Takes a field's number, 6 for P06, and is where each role's value ends up.
   */
  setFieldValue(field: number, value: string): void {
    writeField(this, field, value);
  }

  /**
   * Deletes the member instead of setting it to null, so that nothing of the group remains on the
   * line.
   */
  removeGroup(groupNumber: number): void {
    Reflect.deleteProperty(this, `G${groupNumber}`);
  }

  setTotalAmount(amount: number | null | undefined): void {
    this.write("total", toLineAmountField(amount));
  }

  setQualifierCode(code: string | null | undefined): void {
    this.write("qualifier", code ?? "");
  }

  /** Group 2020 repeats the basis, and the insurers mustn't get two. */
  setReimbursableBasis(amount: number | null | undefined): void {
    this.write("basis", toLineAmountField(amount));
    // Changed only where the group exists; setting a basis doesn't create one.
    if (this.G2020) this.G2020.P02 = toLineAmountField(amount);
  }

  setAmoRate(rate: number | null | undefined): void {
    this.write("rate", getFsvFieldValueString(rate, 3));
  }

  setAmoAmount(amount: number | null | undefined): void {
    this.write("amo", toLineAmountField(amount));
  }

  /**
   * Null empties the field, which differs from an amount of 0. The other setters pass null on to
   * the formatting.
   */
  setAmcAmount(amount: number | null | undefined): void {
    this.write("amc", amount == null ? "" : toLineAmountField(amount));
  }

  getTotalAmount(): number | null {
    return readAmount(this.fieldOf("total"));
  }

  getAmoAmount(): number | null {
    return readAmount(this.fieldOf("amo"));
  }

  getAmcAmount(): number | null {
    return readAmount(this.fieldOf("amc"));
  }

  /** The formulas that the STS offer for this line, or null. */
  getStsAmcFormulas(): AmcFormula[] | null {
    // An empty list also gives null, so callers have one case to test for no offer.
    if (!this.G3760?.length) return null;
    // The mark tells that the formula belongs to this line. It is put on what toAmcFormula
    // returns, not on the offer received.
    return this.G3760.map((offer) => Object.assign(offer.toAmcFormula(), { isInvoiceItemAmcFormula: true }));
  }

  protected getUnitPrice(): number {
    return toNumber(this.fieldOf("unitPrice"), true);
  }

  /** Without AMO third paying a reader asks for no tariff, so that the fees stand for it. */
  private readAmounts(item: InvoiceItem, invoice: Invoice): void {
    const euros = (role: Role) => toNumber(this.fieldOf(role), true);
    const fees = euros("total");
    // With third paying, fees of 30 and a basis of 25 leave an excess of 5. Without it the basis
    // is the fees, so the excess is 0 and the patient pays the 30.
    const basis = invoice.AmoPayingThird ? euros("basis") : fees;
    item.TotalAmount = fees;
    item.QualifierCode = this.fieldOf("qualifier").trim();
    item.AllowancePrice = invoice.AmoPayingThird ? this.getUnitPrice() : fees;
    item.ReimbursableBasis = basis;
    // The rate isn't read through euros, whose flag takes the last two digits as cents.
    item.AmoRate = toNumber(this.fieldOf("rate"));
    item.TotalAmo = euros("amo");
    item.TotalAmc = euros("amc");
    // Placed after the fees and both insurers' shares are on the line, and before TotalPatient is
    // read below.
    item.updatePatientAmount(invoice);
    item.ExceedingAmount = round(Math.max(0, fees - basis), 2);
    item.TotalPatientToPay = invoice.AmoPayingThird ? item.TotalPatient : fees;
  }

  private readComplements(item: InvoiceItem, invoice: Invoice): void {
    // These defaults come before the complements, since set afterwards they would erase a forcing
    // that a group has just brought.
    item.TotalAmoForcing = false;
    item.TotalAmcForcing = false;
    item.AmoForcingCode = ForcageIndic3.None;
    item.AmcForcingCode = ForcageIndic4.None;
    // Absent groups are skipped. Groups 1870 and 2020 are not read back here.
    for (const group of [this.G1820, this.G2000, this.G2010, this.G2030]) group?.completeInvoiceItem(item);
    // Fills in a code only where the line still has none after the complements. It looks at the
    // invoice's risk, which must therefore be read before the lines.
    item.ExemptionCode ||= invoice.RiskType === RiskType.Disease ? ExemptionCode.Vitale : ExemptionCode.NoExemption;
  }

  /**
   * The total, for instance, is read from P06 for 1610, P04 for 1620 and P05 for 1630.
   */
  private fieldOf(role: Role): string {
    return readField(this, fieldNumbers[this.getId()][role]);
  }

  private write(role: Role, value: string): void {
    this.setFieldValue(fieldNumbers[this.getId()][role], value);
  }
}

/** Under the basic AME the mandatory insurer pays nothing, and the qualifier must say so. */
function assertWritable(item: InvoiceItem, invoice: Invoice): void {
  // An invoice without a complementary gives undefined here, which the comparison turns into a
  // plain false.
  const isAmeB = invoice.getAmcSpecificityInfos()?.isAmeB() === true;
  item.assertQuantityValue();
  item.assertAllowanceCode();
  item.assertQualifierCode(isAmeB);
  item.assertAmoRate();
  item.assertReimbursableBasis();
  item.assertTotalAmo();
  item.assertTotalAmc();
  item.assertTotalPatient();
}
