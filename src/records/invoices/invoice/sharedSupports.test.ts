/*
 * Checks when invoices share one complementary support and when they must stay independent, from
 * the reading of a server reply to the saving of a split invoice. The first test builds five
 * invoices from a raw reply, the second changes the AMO rights of one of two invoices that hold
 * the same support, and the third reads the request that the server double has recorded.
 */
import { expect, test } from "vitest";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { ServerDouble } from "../../../foundation/requests/ServerDouble.fixture.js";
import { InvoicingInvoiceContext } from "../../../invoicing/contexts/invoicingRun/InvoicingInvoiceContext.js";
import { saveInvoices } from "../../../invoicing/helpers/requests/invoiceSaving.js";
import { AmoCodificationManager } from "../../../invoicing/referenceData/AmoCodificationManager.js";
import { adriSupport, patientSupport } from "../../amc/amcSupports.fixture.js";
import { stored } from "../../prescriptions/prescriptions.fixture.js";
import { aLine, anAmoSupport, anInvoice, march } from "../invoices.fixture.js";

const cmuC = { BeneficiaryAmoService: true, BeneficiaryAmoServiceCode: BeneficiaryAmoServiceCode.CmuOperatedByAmo };

test("invoices share the complementary that they name where their services and their funds agree", () => {
  const fund = (CaisseCode: string) => ({ ...stored(CaisseCode), RegimeCode: "01", CaisseCode, CentreCode: "0001" });
  // Supports 0 and 4 have the fund 751 and no service, 1 and 3 the same fund with CMU-C, and 2 the
  // fund 691. `values` is spread last so that its `AmoId` replaces the default 751.
  const amoSupports = [{}, cmuC, { AmoId: "691" }, cmuC, {}].map((values, index) => ({
    ...stored(`amo-${index}`),
    AmoId: "751",
    ...values,
  }));
  // Each invoice names its own AMO support, but all name the complementary `mutual`: a plain
  // lookup by identifier would hand one object to the five of them.
  const reply = {
    invoices: amoSupports.map(({ Id }) => ({ AmoSupportId: Id, AmcSupportId: "mutual", RiskType: RiskType.Disease })),
    amoSupports,
    amcSupports: [{ ...stored("mutual"), RightsSupportType: RightsSupportType.PatientFile, Mutnum: "12345678" }],
    billingContext: { amoes: [fund("751"), fund("691")] },
  };
  const invoices = buildWithProperties(reply, InvoicingInvoiceContext).getInvoices();
  const supports = Array.from(invoices, ({ AmcSupport }) => AmcSupport);
  // Each support is replaced by the index at which the same object first appears: the 1 in fourth
  // place means that invoices 1 and 3 hold one object, and the 2 that the third invoice has its
  // own.
  expect(supports.map((support) => supports.indexOf(support))).toEqual([0, 1, 2, 1, 0]);
  expect(supports.map((support) => support?.getAmoSupport()?.AmoId)).toEqual(["751", "751", "691", "751", "751"]);
  const areCmuC = supports.map((support) => support?.getAmcSpecificityInfos(march(1)).isCmuC());
  expect(areCmuC).toEqual([false, true, false, true, false]);
  expect(supports).toMatchObject(Array(5).fill(stored("mutual")));
});

test("the rights that ADRi gives one invoice don't change another's scheme", () => {
  const AmcSupport = patientSupport({ mutnum: "12345678" }, anAmoSupport());
  const invoices = [0, 1].map(() => anInvoice(undefined, { AmcSupport, SecureType: SecureType.SV_Degraded }));
  // Both invoices start with the very same `AmcSupport`, so a change made in place on it would
  // turn the second answer below to true as well.
  invoices[0]?.setAmoSupportFromADRi(anAmoSupport(cmuC), new AmoCodificationManager());
  expect(invoices.map((invoice) => invoice.getAmcSpecificityInfos()?.isCmuC())).toEqual([true, false]);
});

test("the parts of a split name the supports that they share, though these came without an identifier", () => {
  const server = ServerDouble.install();
  // Two days at 6000 make 12000, which is too much for one invoice, so the split by size gives two
  // parts.
  const lines = [1, 2].map((day) => aLine({ RdvDate: march(day), TotalAmount: 6000 }));
  const invoice = anInvoice(lines, { AmcSupport: adriSupport({ mutnum: "12345678" }) });
  const ignore = () => {};
  saveInvoices(invoice.getValidatedSizeInvoices(), null, null, false, ignore, ignore);
  // The first part is sent with its supports in full, the second with their identifiers.
  const [first, second] = asSent(server.sent[0]?.params ?? {})._invoices;
  expect([second.AmoSupportId, second.AmcSupportId]).toEqual([first.AmoSupport.Id, first.AmcSupport.Id]);
  // The comparison above would also hold with undefined on both sides, so this one demands real
  // strings.
  expect([second.AmoSupportId, second.AmcSupportId]).toEqual([expect.any(String), expect.any(String)]);
});
