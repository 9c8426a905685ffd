/*
 * Checks the amounts that SchemaSP1 gives to a line, and that running it again changes nothing. A
 * helper builds an invoice around one line, computes its basis and runs the schema. The table
 * compares the line's amounts as a single string, so that each case stays on one row. A last test
 * covers the act without a fee, which passes for statistics and fails when invoicing.
 */
import { expect, it } from "vitest";
import { eNgapEngineMode } from "../../../codes/acts/eNgapEngineMode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { TreatmentCareAgreementResponse } from "../../../codes/acts/TreatmentCareAgreementResponse.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { attestationSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aLine, anAmoSupport, anInvoice } from "../../../records/invoices/invoices.fixture.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { aPatient } from "../../../records/people/people.fixture.js";
import { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import { stored } from "../../../records/prescriptions/prescriptions.fixture.js";
import { newPractice } from "../../../records/settings/settings.fixture.js";
import { aBillingContext, ngapContextOf, run } from "../rates/pricing.fixture.js";
import { SchemaSP1 } from "./SchemaSP1.js";

/**
 * The invoice is new at each call while the line is the caller's. A second call therefore meets
 * the qualifier and amounts that the first one left.
 */
function apply(line: InvoiceItem, values: Partial<Invoice> = {}, mode?: eNgapEngineMode) {
  const context = aBillingContext();
  const invoice = anInvoice([line], { SecureType: SecureType.Paper, Patient: aPatient(), ...values });
  // The schema starts from the basis, so this has to come before the run. It also restores the
  // basis that an earlier pass may have set to zero.
  line.updateReimbursableBasis(invoice, true);
  return run(new SchemaSP1(ngapContextOf(context, mode), context), invoice);
}

/** Qualifier, basis, fees, AMO part and excess. */
const amountsOf = (line: InvoiceItem) =>
  [line.QualifierCode || "-", line.ReimbursableBasis, line.TotalAmount, line.TotalAmo, line.ExceedingAmount].join(" ");

/**
 * With a basis of 12.6 the total becomes 17.6, and the excess is found again as 17.6 - 12.6 = 5.
 */
const excess = { QualifierCode: "E", ExceedingAmount: 5 };
/**
 * The half only counts for a HAD: 20 x 0.5 = 10 with a coefficient of 1. Elsewhere the schema sets
 * the ratio back to full, which gives 20.
 */
const halfHn = { AllowanceCode: "HN", AllowancePrice: 20, Ratio: Ratio.Half };
/**
 * The refusal alone changes nothing. It takes effect on a line that required the agreement, or on
 * a secondary allowance such as IFA.
 */
const refused = {
  TreatmentCareAgreement: Object.assign(new TreatmentCareAgreement(), {
    ResponseCode: TreatmentCareAgreementResponse.Refused,
  }),
};
/**
 * The year decides whether the rights still cover the act, which takes place in 2024: those of
 * 2023 have ended and count only when forced.
 */
const basicAme = (year: number) => ({
  AmcSupport: attestationSupport(
    { mutnum: Mutnum.Ame, CmuOrAmeType: CmuOrAmeType.AmeB, ...rightsOfYear(year) },
    anAmoSupport(),
  ),
});

// An ordinary act keeps its basis of 12.6 and gets 60 % of it, 7.56. A line that turns to "N"
// loses basis and AMO part but keeps its fees. The stored line keeps its 9 and 4, because the
// schema leaves it before touching anything.
it.each<[string, Partial<InvoiceItem>, Partial<Invoice>, string]>([
  ["an act", {}, {}, "- 12.6 12.6 7.56 0"],
  ["with an excess", excess, {}, "E 12.6 17.6 7.56 5"],
  ["free, even under the AME", { QualifierCode: "G" }, basicAme(2024), "G 12.6 0 0 0"],
  ["under the basic AME", excess, basicAme(2024), "N 0 17.6 0 0"],
  ["whose AME has ended", {}, basicAme(2023), "- 12.6 12.6 7.56 0"],
  ["whose ended AME is forced", {}, { ...basicAme(2023), amcRightsForcing: true }, "N 0 12.6 0 0"],
  ["whose agreement is refused", { ...refused, AgreementRequired: true }, {}, "N 0 12.6 0 0"],
  ["the travel of such an act", { ...refused, AllowanceCode: "IFA" }, {}, "N 0 3.15 0 0"],
  ["that needed no agreement", refused, {}, "- 12.6 12.6 7.56 0"],
  ["outside the nomenclature", halfHn, {}, "N 0 20 0 0"],
  ["the same for a HAD", { ...halfHn, OriginalCoefficient: 1 }, { SecureType: SecureType.HadSsiad }, "N 0 10 0 0"],
  ["that is stored", { ...stored("line-1"), TotalAmount: 9, TotalAmo: 4 }, basicAme(2024), "- 12.6 9 4 0"],
])("the amounts of %s, the same at each pass", (_name, values, invoiceValues, expected) => {
  const line = aLine(values);
  // The second pass starts from the first one's results: a line already marked "N" must not lose
  // its fees along with its basis.
  for (const _pass of [1, 2]) {
    const { result, invoices } = apply(line, invoiceValues);
    expect([result, amountsOf(line)]).toEqual(["Success", expected]);
    // The invoice has this one line, so its totals must equal the line's amounts.
    expect(invoices).toMatchObject([{ TotalAmount: line.TotalAmount, TotalAmoMax: line.TotalAmo }]);
  }
});

it("bears an act outside the nomenclature without a fee only for statistics", () => {
  const { host, alert } = newPractice();
  const line = aLine({ ...halfHn, AllowancePrice: 0 });
  expect(apply(line, {}, eNgapEngineMode.StatisticalCalculation).result).toBe("Success");
  // The paper invoice drops the quotation: the half ratio that was entered has become a full one.
  expect(line).toMatchObject({ OriginalCoefficient: 0, InvoiceCoefficient: 1, Ratio: Ratio.Full });

  // The same line, now without the statistical mode, raises the error about its zero fee.
  const outcome = apply(line);
  expect(alert().message).toMatch(/SchemaSP1 : .*Voir l'acte HN du 11\/03\/24 à 08:30 du patient Dupont Marie/is);
  // The result is read only after the alert has been answered.
  host.press("Ok");
  expect(outcome.result).toBe("Exception");
});
