/*
 * Checks the groups of invoice lines in both directions. The writing tests price an invoice, turn
 * it into groups and compare the fields as they are sent, for the formatting and for the STS. The
 * reading tests go the other way: `read` builds one group from raw fields and lets it complete an
 * empty item. Amounts are in cents inside the fields and in euros on the records.
 */
import { describe, expect, test } from "vitest";
import { RiskType } from "../../../codes/amo/RiskType.js";
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { Invoice } from "../../invoices/invoice/Invoice.js";
import { aCoveredInvoice, aLine, anInvoice, aVisit, march, priced } from "../../invoices/invoices.fixture.js";
import { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import type { Group16X0 } from "./Group16X0.js";
import { Group1610 } from "./Group1610.js";
import { Group1620 } from "./Group1620.js";
import { Group1630 } from "./Group1630.js";
import { Group1910 } from "./Group1910.js";

describe("writing", () => {
  // Coefficient 4 at 3.15 gives 12.60, of which 60 % is 7.56. The coefficient travels in
  // hundredths, hence 000400 in P08.
  const act = {
    Id: 1610,
    P01: "0001",
    P02: "202403110000",
    P03: "1",
    P04: "AMI",
    P05: "",
    P06: "0001260",
    P07: "",
    P08: "000400",
    P09: "01",
    P10: "01",
    P11: "0000315",
    P12: "0001260",
    P13: "060",
    P14: "0000756",
    P15: "0000000",
    P16: "0000000",
    G1820: { P01: "0001", P02: "0" },
    G2020: { P01: "0001", P02: "0001260" },
  };

  // The first comparison is made on JSON text, because `toEqual` would accept the fields in
  // another order. P04 of the totals is 12.60 - 7.56 = 5.04. For the STS only P15 of the act
  // changes: P16 keeps its zeros.
  test("an act has zeros as its complementary part for the formatting, and nothing for the STS", () => {
    const invoice = priced(anInvoice([aLine()]));
    expect(JSON.stringify(asSent(invoice.toFsvGroups()).G16X0)).toBe(JSON.stringify([act]));
    expect(asSent(invoice.toFsvGroups()).G1910).toMatchObject({ P04: "00000504", P05: "00000000", P06: "00000000" });
    const forSts = asSent(invoice.toStsGroups());
    expect(forSts.G16X0).toEqual([{ ...act, P15: "" }]);
    expect(forSts.G1910).toMatchObject({ P05: "", P06: "" });
  });

  test("the two travel allowances hold amount and quantity in opposite order", () => {
    const [, ifa, ik] = asSent(aCoveredInvoice().toFsvGroups()).G16X0;
    // The thirteen values are the group's `Id` and then P01 to P12, in the order in which the
    // fields were set.
    const fields = (group: object) => Object.values(group).slice(0, 13).join("|");
    // P04 is the amount and P05 the quantity here, while the kilometres below put the quantity 12
    // first and then 4.20, which is 12 times 0.35.
    expect(fields(ifa)).toBe("1620|0002|202403110000|IFA|0000275|01|0000275|0000275|060|0000165|0000110||0000000");
    expect(fields(ik)).toBe("1630|0003|202403110000|IK|12|0000420|0000035|0000420|060|0000252|0000168||0000000");
  });

  // Both acts say that they aren't at home. The first becomes so through the allowance of its own
  // session; the other, on the 12th, has no travel of its own and stays at 0.
  test("an act is at home when its own session is charged a travel", () => {
    const [visitAct, ifa] = aVisit();
    visitAct.IsRunningAtHome = false;
    const invoice = priced(anInvoice([visitAct, ifa, aLine({ RdvDate: march(12), IsRunningAtHome: false })]));
    const [first, , other] = asSent(invoice.toFsvGroups()).G16X0;
    expect([first.P03, other.P03]).toEqual(["1", "0"]);
  });
});

describe("reading back", () => {
  function read(Class: Constructor<Group16X0>, fields: object, values: Partial<Invoice> = {}): InvoiceItem {
    const item = new InvoiceItem();
    const invoice = Object.assign(new Invoice(), { AmoPayingThird: true, RiskType: RiskType.Disease }, values);
    buildWithProperties({ P01: "0002", P02: "202403110000", ...fields }, Class).completeInvoiceItem(item, invoice);
    return item;
  }
  const act = { P03: "0", P04: "AMI  ", P05: "N", P06: "0002500", P07: " ", P08: "000400", P09: "06", P10: "03" };
  const nightAct = { ...act, P11: "0000315", P12: "0002175", P13: "060", P14: "0001305", P15: "" };

  // The increase is 21.75 - 4 x 3.15 = 9.15, and the excess 25.00 - 21.75 = 3.25. The patient pays
  // 25.00 less the insurer's 13.05, so 11.95. The empty P15 reads as a complementary part of 0.
  test("an act gives the price of its increase, and its quantity multiplied by the counting", () => {
    expect(read(Group1610, nightAct)).toMatchObject({
      LineNumber: 2,
      AllowanceCode: "AMI",
      IsRunningAtHome: false,
      InvoiceQuantity: 6,
      Counting: 3,
      InvoiceCoefficient: 4,
      IncreasePrice: 9.15,
      ExceedingAmount: 3.25,
      AmoRate: 60,
      TotalAmc: 0,
      TotalPatientToPay: 11.95,
      ExemptionCode: "?",
    });
  });

  // The same amounts now give 25 everywhere and no increase. The line counts as at home although
  // P03 is still 0; P07 is the one field that differs from the test above.
  test("without third paying the fees are the tariff", () => {
    const item = read(Group1610, { ...nightAct, P07: "F" }, { AmoPayingThird: false, RiskType: RiskType.Maternity });
    expect(item).toMatchObject({ AllowancePrice: 25, ReimbursableBasis: 25, TotalPatientToPay: 25, IncreasePrice: 0 });
    expect(item).toMatchObject({ IsRunningAtHome: true, ExemptionCode: "0" });
  });

  const sendDate = "202402010000";
  // Each complement is added alone to the same act. Answer 9 and a date of zeros both make
  // `Group1840` return before it sets anything, so no agreement is required.
  test.each([
    [{ G1820: { P02: "4" } }, { ExemptionCode: "4" }],
    [{ G1820: { P02: "8" } }, { ExemptionCode: " " }],
    [
      { G1840: { P02: "4", P03: sendDate } },
      { AgreementRequired: true, TreatmentCareAgreement: { ResponseCode: "4" } },
    ],
    [{ G1840: { P02: "9", P03: sendDate } }, { AgreementRequired: false }],
    [{ G1840: { P02: "4", P03: "000000000000" } }, { AgreementRequired: false }],
    [{ G2000: { P02: "A" } }, { AmoForcingCode: "A", TotalAmoForcing: false }],
    [{ G2000: { P02: "5" } }, { TotalAmoForcing: true }],
    [{ G2010: { P02: "F" } }, { AmcForcingCode: "F", TotalAmcForcing: false }],
    [{ G2010: { P02: "1" } }, { TotalAmcForcing: true }],
    [{ G2030: { P02: "O", P03: "AB " } }, { PreventionQualifier: "AB" }],
    [{ G2030: { P02: "N", P03: "AB" } }, { PreventionQualifier: null }],
  ])("the complement %j", (complement, expected) => {
    expect(read(Group1610, { ...nightAct, ...complement })).toMatchObject(expected);
  });

  // For an IFI the coefficient is the amount over the unit price, 7.50 / 2.50 = 3. A unit price of
  // zero can't divide and gives 1, and an IFA gets 0 whatever its price.
  test.each([
    ["IFI", "0000250", 3],
    ["IFI", "0000000", 1],
    ["IFA", "0000250", 0],
  ])("an %s at the unit price %s has the coefficient %d", (P03, P06, InvoiceCoefficient) => {
    const item = read(Group1620, { P03, P04: "0000750", P05: "01", P06, P07: "0000750" });
    expect(item).toMatchObject({ InvoiceCoefficient, TotalAmount: 7.5, InvoiceQuantity: 1, IsRunningAtHome: true });
  });

  // Without P05 the kilometres have no amount, and the line is refused rather than read as free.
  test("kilometres come before their amount; an incomplete line or an unknown place is refused", () => {
    expect(read(Group1630, { P04: "12", P05: "0000420" })).toMatchObject({ InvoiceQuantity: 12, TotalAmount: 4.2 });
    expect(() => read(Group1630, { P04: "12" })).toThrow("« TotalAmount » sur l'objet de classe « Group1630 »");
    expect(() => read(Group1610, { ...nightAct, P03: "7" })).toThrow("svEnums.ExecutingLocation");
  });

  // P05 holds the theoretical 18.12 and P06 the reimbursed 10.00; P06 alone feeds both
  // complementary totals.
  test("the complementary total is the one that is reimbursed", () => {
    const invoice = new Invoice();
    const totals = { P02: "00004530", P03: "00002718", P05: "00001812", P06: "00001000" };
    buildWithProperties(totals, Group1910).completeInvoice(invoice);
    expect(invoice).toMatchObject({ TotalAmount: 45.3, TotalAmoMax: 27.18, TotalAmc: 10, TotalAmcMax: 10 });
  });
});
