/*
 * Checks the invoice through its public operations: what is sent to the server, what a copy
 * shares, how lines are numbered and tied together, the sort texts, the reference dates of the
 * rights, and the needs for card and payment. The invoices come from shared fixtures, to which
 * each test adds just the values that it is about. Many cases are tables whose last columns are
 * the expected results. The fixtures' dates fall in March 2024, so a day number is enough to tell
 * the expected dates apart.
 */
import { describe, expect, it } from "vitest";
import { AllowanceFunctionalGroup } from "../../../codes/acts/AllowanceFunctionalGroup.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcRightsReferenceDateType } from "../../../codes/amc/AmcRightsReferenceDateType.js";
import { eAcsTpiFlowType } from "../../../codes/amc/eAcsTpiFlowType.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { FseDreState } from "../../../codes/transmission/FseDreState.js";
import { ArgumentTypeException } from "../../../foundation/exceptions/ArgumentTypeException.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { isObservableObject } from "../../../platform/isObservableObject.js";
import { row, secondaryRow, supportRow } from "../../acts/acts.fixture.js";
import { AllowanceAssociation } from "../../acts/allowances/AllowanceAssociation.js";
import { attestationSupport, cardSupport } from "../../amc/amcSupports.fixture.js";
import { AmcSupportFromVitaleCard } from "../../amc/support/AmcSupportFromVitaleCard.js";
import { PatientAmcSupport } from "../../amc/support/PatientAmcSupport.js";
import { PrescriptionAmcSupport } from "../../amc/support/PrescriptionAmcSupport.js";
import { FseDre } from "../../flows/FseDre.js";
import { aNurse } from "../../people/people.fixture.js";
import type { Hp } from "../../people/professionals/Hp.js";
import { HpExecute } from "../../people/professionals/HpExecute.js";
import { aCoveredInvoice, aLine, anAmoSupport, anInvoice, aVisit, march, priced } from "../invoices.fixture.js";
import type { InvoiceItem } from "../line/InvoiceItem.js";
import { Invoice } from "./Invoice.js";

/**
 * Spread into an invoice, these values make it count as already stored instead of new, which
 * changes what it sends.
 */
const stored = { Id: "invoice-1", TimeStampDatas: "AAA=" };
/**
 * Pairs each line's number with that of its main line, 0 meaning that it has none.
 */
const numbers = (invoice: Invoice) => invoice.InvoiceItems.map((line) => [line.LineNumber, line.MainLineNumber]);

describe("what travels", () => {
  it("an emptied invoice still sends its removed lines, the secondary ones first", () => {
    const invoice = aCoveredInvoice();
    // Removing the act takes its two secondary lines along, which empties the visit.
    invoice.removeInvoiceItem(1);
    expect(invoice.isAnyInvoicableItems()).toBe(false);
    expect(asSent(invoice).InvoiceItems).toMatchObject(
      ["IFA", "IK", "AMI"].map((AllowanceCode) => ({ AllowanceCode, NgapEngineExcluded: true })),
    );
    // The copy has forgotten the removed lines, so the server doesn't hear of them twice. The
    // stored case has to come last, because `Object.assign` changes the invoice itself.
    expect(asSent(invoice.clone()).InvoiceItems).toEqual([]);
    expect(asSent(Object.assign(invoice, stored)).InvoiceItems).toEqual([]);
  });

  it("only a new invoice from a portable reader sends its parties", () => {
    const parties = (values: Partial<Invoice>) => {
      const record = asSent(anInvoice([], values));
      // The patient's Id is compared by value, the three objects by the mere presence of their key
      // in what is sent.
      return [record.PatientId, "Patient" in record, "Prescriber" in record, "AmoSupport" in record];
    };
    expect(parties({})).toEqual(["patient-1", false, false, true]);
    expect(parties({ SecureType: SecureType.SV_TLA })).toEqual(["patient-1", true, true, true]);
    expect(parties({ SecureType: SecureType.SV_TLA, ...stored })).toEqual(["patient-1", false, false, true]);
  });

  it.each([
    [RightsSupportType.VitaleCard, AmcSupportFromVitaleCard],
    [RightsSupportType.PatientFile, PatientAmcSupport],
    [RightsSupportType.None, PrescriptionAmcSupport],
  ])("a complementary of source %i comes back in its class", (RightsSupportType, Class) => {
    // The nested complementary arrives as plain data, and its `RightsSupportType` alone decides
    // the class that is built. The next check on `getAmoSupport` covers the link that is restored
    // once both supports exist.
    const invoice = buildWithProperties({ AmcSupport: { RightsSupportType }, AmoSupport: {} }, Invoice);
    expect(invoice.AmcSupport).toBeInstanceOf(Class);
    expect(invoice.AmcSupport?.getAmoSupport()).toBe(invoice.AmoSupport);
  });

  it("refuses what a host gets wrong", () => {
    const invoice = anInvoice();
    expect(() => Object.assign(invoice, { AmcSupport: { Id: "plain" } })).toThrow(ArgumentTypeException);
    // `JSON.parse` returns `any`, which lets the text "true" past the compiler, as untyped host
    // code could.
    expect(() => invoice.setAmcThirdPaying(JSON.parse('"true"'))).toThrow(ArgumentTypeException);
    // Both refusals must come before the write, so the earlier values are still there.
    expect([invoice.AmcSupport, invoice.AmcPayingThird]).toEqual([undefined, false]);
  });
});

describe("a copy", () => {
  it.each([
    ["a plain", (invoice: Invoice) => invoice],
    ["an observable", (invoice: Invoice) => toObservable(invoice)],
  ])("of %s invoice has its own Id and list, and the same lines", (_, wrap) => {
    // The stored Id matters here: an invoice that has one must get a new one when it is copied.
    const invoice = wrap(anInvoice(aVisit(), stored));
    const copy = invoice.clone();
    // Shortening the copy's list shows that the arrays are distinct, while `toBe` below shows that
    // the lines in them are the same objects.
    copy.InvoiceItems.pop();
    expect([invoice.InvoiceItems.length, copy.InvoiceItems.length]).toEqual([3, 2]);
    expect(copy.InvoiceItems[0]).toBe(invoice.InvoiceItems[0]);
    expect(copy.Id).not.toBe(invoice.Id);
    expect(isObservableObject(copy)).toBe(isObservableObject(invoice));
  });

  it("leaves the shared complementary with the ACS flow that was asked for", () => {
    const invoice = anInvoice();
    // The flow is asked for before the complementary is set, because the setter hands it on to a
    // support that knows its mandatory one. Original and copy share that support, so a copy that
    // set it without knowing the flow would wipe the choice for both.
    invoice.setDesiredAcsTpiFlowType(eAcsTpiFlowType.StandardSvProcedure);
    invoice.AmcSupport = cardSupport({ mutnum: Mutnum.AcsTpiA }, anAmoSupport());
    expect(invoice.clone().AmcSupport?.getComputedManagementType()).toBe(AmcManagementType.AttestationRequired);
  });
});

describe("lines", () => {
  it.each([
    [
      [
        [2, 0],
        [5, 0],
        [9, 5],
      ],
      [
        [1, 0],
        [2, 0],
        [3, 2],
      ],
    ],
    [
      [
        [3, 0],
        [2, 0],
        [1, 3],
      ],
      [
        [1, 0],
        [2, 0],
        [3, 1],
      ],
    ],
    [
      [
        [1, 0],
        [0, 1],
        [2, 0],
      ],
      [
        [1, 0],
        [2, 1],
        [3, 0],
      ],
    ],
    [
      [
        [4, 0],
        [5, 1],
      ],
      [
        [1, 0],
        [2, -1],
      ],
    ],
  ])("numbers %j as %j", (before, after) => {
    const lines = before.map(([LineNumber, MainLineNumber]) => aLine({ LineNumber, MainLineNumber }));
    expect(numbers(anInvoice(lines))).toEqual(after);
  });

  it("a removal updates numbers, period and totals", () => {
    const invoice = priced(anInvoice([...aVisit(), aLine({ RdvDate: march(12) })]));
    // An unknown number is refused without touching the lines, so the removal that follows starts
    // from the full invoice.
    expect(() => invoice.removeInvoiceItem(7)).toThrow("Il n'existe pas d'actes dans la facture ayant le n° 7.");
    invoice.removeInvoiceItem(invoice.getSupportInvoiceItem(3));
    expect([numbers(invoice), invoice.PeriodBegin, invoice.TotalAmount]).toEqual([[[1, 0]], march(12), 12.6]);
  });

  it("a secondary line goes with the nearest act before it that may carry it", () => {
    const allowances = [supportRow("AMI"), supportRow("AIS"), secondaryRow("MAU")];
    // The association lets AMI alone carry MAU, although AIS is a support act too.
    const associations = [row(AllowanceAssociation, "MAU", { SupportCodes: "AMI" })];
    const tied = (...codes: string[]) => {
      const invoice = anInvoice(codes.map((AllowanceCode) => aLine({ AllowanceCode })));
      invoice.applyMainLineIndex(allowances, associations);
      return invoice.InvoiceItems.map((line) => invoice.getMainInvoiceItem(line)?.LineNumber);
    };
    expect(tied("AMI", "AMI", "AIS", "MAU")).toEqual([undefined, undefined, undefined, 2]);
    // An act that comes after the secondary line doesn't count, even with the right code.
    expect(() => tied("MAU", "AMI")).toThrow("l'acte secondaire MAU (N° 1).\nActes de support attendus : (AMI)");
  });

  it("undoes the supplements of free medical care", () => {
    const supplement = () =>
      aLine({
        AllowanceCode: "DAP",
        allowance: secondaryRow("DAP", { FunctionalGroup: AllowanceFunctionalGroup.SD_SMG }),
      });
    // The saved AMO amount is 0 on purpose: it must be restored as a real amount, whereas null
    // means that nothing was saved.
    const act = aLine({ TotalAmount: 5, TotalAmo: 5, totalAmountBeforeSdSmg: 12.6, totalAmoBeforeSdSmg: 0 });
    // With two supplements in a row, a removal that skipped the line after each deleted one would
    // leave the second behind.
    const invoice = anInvoice([act, supplement(), supplement()]);
    invoice.undoAutomaticSdSmgAdding();
    expect(invoice.InvoiceItems).toEqual([act]);
    expect([act.TotalAmount, act.TotalAmo, act.totalAmoBeforeSdSmg]).toEqual([12.6, 0, null]);
  });

  // No line gives "0", one shared code gives that code, and a mixture gives "X". A line without a
  // code counts as a different one.
  it.each([
    [[], "0"],
    [["3", "3"], "3"],
    [["3", "3", ""], "X"],
  ])("exemptions %j give %s", (codes, expected) => {
    const invoice = anInvoice(codes.map((ExemptionCode) => aLine({ ExemptionCode })));
    invoice.updateExemptionCode();
    expect(invoice.ExemptionCode).toBe(expected);
  });
});

describe("texts", () => {
  const substitute = () => aNurse({ Id: "hp-2", Initials: "RP" });
  // The pair keeps the holder hp-1 whoever gives the care, so only the physical professional tells
  // the holder's lines from a substitute's.
  const by = (PhysicalHp: Hp) => {
    const pair = Object.assign(new HpExecute(), { HolderHpId: "hp-1", PhysicalHpId: PhysicalHp.Id, PhysicalHp });
    return aLine({ HpExecuteId: `pair-${PhysicalHp.Id}`, HpExecute: pair });
  };

  // The last two columns are the displayed name and the piece of the sort key that depends on who
  // gave the care. With both at work the name becomes a count, and the key is the same as for
  // nobody.
  it.each<[string, () => InvoiceItem[], string, string]>([
    ["nobody", () => [], "", "ZZZZZ"],
    ["the holder", () => [by(aNurse({ Initials: "AD" }))], "", "- "],
    ["a substitute", () => [by(substitute()), by(substitute())], "RP", "RP"],
    ["both", () => [by(aNurse()), by(substitute())], "2 PS", "ZZZZZ"],
  ])("names and sorts care given by %s", (_, lines, name, key) => {
    const invoice = anInvoice(lines(), { Hp: aNurse({ Initials: "AD" }) });
    expect(invoice.getRplName()).toBe(name);
    expect(invoice.getOrderByString(true, false)).toBe(`0-AD-hp-1-AD-hp-1${key}-DUPONT Marie-patient-1-000000057`);
  });

  it("sorts the invoices that a substitute signs last", () => {
    const invoice = anInvoice(aVisit(), { Hp: aNurse({ Initials: "AD" }), SignatoryHp: substitute() });
    // The leading 1 puts these invoices after those that start with 0, and the signatory now comes
    // before the holder. With these arguments the key ends in a date and time instead of a number.
    expect(invoice.getOrderByString(false, true)).toMatch(/^1-RP-hp-2-AD-hp-1.*-202403110830$/);
  });
});

describe("reference dates", () => {
  // The first line keeps the fixture's day, 11 March, and the second falls on the 20th.
  const series = () => [aLine(), aLine({ RdvDate: march(20) })];
  const separate = () => attestationSupport({ AmcCode: "123456", ManagementType: AmcManagementType.Separate });

  // The two numbers are the expected days for the AMO and the AMC: 1 is the first of the month, 11
  // the first act and 20 the last. Separate management moves the AMC date of a series to the first
  // act and leaves the AMO date alone.
  it.each<[string, () => Partial<Invoice>, number, number]>([
    ["a series", () => ({ AmoSupport: null }), 1, 1],
    ["isolated acts", () => ({ IsolatedItems: true, AmcSupport: separate() }), 11, 11],
    ["the AMPI regime", () => ({ AmoSupport: anAmoSupport({}, "037510001") }), 20, 20],
    ["a series in separate management", () => ({ AmcSupport: separate() }), 1, 11],
  ])("of %s", (_, values, amoDay, amcDay) => {
    const invoice = anInvoice(series(), values());
    // Months count from 0, so 2 is March. The expected dates are at midnight, without the time of
    // the act.
    expect(invoice.getAmoRightsReferenceDate()).toEqual(new Date(2024, 2, amoDay));
    expect(invoice.getAmcRightsReferenceDate()).toEqual(new Date(2024, 2, amcDay));
  });

  it("the user's choice holds until it is cleared", () => {
    const invoice = anInvoice(series());
    invoice.setAmcRightsReferenceDate(march(31), AmcRightsReferenceDateType.InvoiceDate);
    expect([invoice.getAmcRightsReferenceDate(), invoice.isAmcRightsReferenceDateType()]).toEqual([
      new Date(2024, 2, 31),
      true,
    ]);
    // A null date clears the choice even though a type is passed with it, and the computed first
    // of the month returns.
    invoice.setAmcRightsReferenceDate(null, AmcRightsReferenceDateType.InvoiceDate);
    expect([invoice.getAmcRightsReferenceDate(), invoice.isAmcRightsReferenceDateType()]).toEqual([
      new Date(2024, 2, 1),
      false,
    ]);
  });
});

// A card already read during the run must still be inserted but needn't be read again. A stored
// invoice with no requested type needs neither.
it.each<[Partial<Invoice>, boolean, boolean]>([
  [{ invoicingSecureType: SecureType.SV_Vitale }, true, true],
  [{ invoicingSecureType: SecureType.SV_Vitale, vitaleReadDuringInvoicing: true }, true, false],
  [{ invoicingSecureType: SecureType.SV_Visite }, false, false],
  [stored, false, false],
])("with %o, needs the card inserted: %s, read: %s", (values, inserted, read) => {
  const invoice = anInvoice([], values);
  expect([invoice.isVitaleCardInsertionRequired(), invoice.isVitaleReadRequired()]).toEqual([inserted, read]);
});

// In floating point 0.1 + 0.2 gives 0.30000000000000004, slightly more than 0.3. An exact
// comparison would call the full payment short, while 0.29 really lacks a cent.
it.each([
  [0.3, false],
  [0.29, true],
])("a payment of %f for 0.10 + 0.20 leaves the AMC part unpaid: %s", (PayementValue, expected) => {
  const FseDres = [Object.assign(new FseDre(), { Status: FseDreState.Paid, PayementValue })];
  const invoice = anInvoice([], { FseDres, AmcPayingThird: true, TotalAmo: 0.1, TotalAmc: 0.2 });
  expect(invoice.isFseInSingleManagementTypeWithAmcPartNotPaid()).toBe(expected);
});
