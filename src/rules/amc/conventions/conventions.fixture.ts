import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcNormedTableAttestationUseIndicator } from "../../../codes/amcPhase/AmcNormedTableAttestationUseIndicator.js";
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import { attestationSupport, rightsOfYear, type SupportFields } from "../../../records/amc/amcSupports.fixture.js";
import { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aLine, anAmoSupport, anInvoice, march, priced } from "../../../records/invoices/invoices.fixture.js";
import { aNurse, aPatient } from "../../../records/people/people.fixture.js";
import { newPractice } from "../../../records/settings/settings.fixture.js";
import { ScreenDouble } from "../../../wizard/screens/ScreenDouble.fixture.js";
import { InvoiceAmcConventionSelectorModel } from "./InvoiceAmcConventionSelectorModel.js";

type Row = Partial<AmcConvention>;

/** What every row for a nurse holds. */
export const forNurses = { CategoryCode: 6, SpecialityCode: 24 } as const;

/** In the FSE and in third paying, for the AMC 123456 under the general regime. */
export const fseRow = (values: Row = {}): Row => ({
  ...forNurses,
  Id: "fse",
  SignatoryCode: "42",
  ConventionType: "RO",
  SecondaryEndPoint: "01???????",
  AmcCode: "123456",
  AgreementType: "T",
  ...values,
});

/** By DRE and in third paying, signed by the AMC 123456, with a full address. */
export const dreRow = (values: Row = {}): Row => ({
  ...forNurses,
  Id: "dre",
  SignatoryCode: "123456",
  ConventionType: "MU",
  AgreementType: "T",
  PaperAttestationUse: AmcNormedTableAttestationUseIndicator.FromConvention,
  RoutingCode: "OC",
  HostIdentifier: "001",
  DomaineName: "amc.example",
  ...values,
});

export const conventionOf = (row: Row): AmcConvention => buildWithProperties(row, AmcConvention);

/** The fund 01 751 0000. */
export const generalRegime = () => anAmoSupport({}, "017510000");

/** An attestation of the AMC 123456 for 2024, in single management. */
export const singleSupport = (fields: SupportFields = {}) =>
  attestationSupport({ AmcCode: "123456", ...rightsOfYear(2024), ...fields }, generalRegime());

export const separateSupport = (fields: SupportFields = {}) =>
  singleSupport({ ManagementType: AmcManagementType.Separate, ...fields });

export interface Tables {
  conventions?: Row[];
  groupings?: Row[];
  correspondences?: object[];
}

/** A phone with its screens, and a billing context that already holds these tables. */
export function practiceWithTables(amcNormedTablesManager: Tables = {}) {
  const practice = newPractice();
  const screens = ScreenDouble.install();
  const billingContext = buildWithProperties({ amcNormedTablesManager }, BillingContext);
  const Patient = aPatient();

  /** An AMI 4 on each of these days of March 2024, priced, in both third payings; no flow is decided. */
  function invoiceWith(AmcSupport: AmcSupportBase | null, values: Partial<Invoice> = {}, days = [11]): Invoice {
    const lines = days.map((day) => aLine({ RdvDate: march(day) }));
    const parties = { Patient, Hp: aNurse({ InvoicingNumber: "756123451" }), AmoSupport: generalRegime(), AmcSupport };
    const undecided = { AmcFlowType: AmcFlowType.None, FlowType: InvoicingFlowType.None };
    const modes = { SecureType: SecureType.SV_Visite, AmcPayingThird: true, IsolatedItems: days.length === 1 };
    return priced(anInvoice(lines, { ...parties, ...undecided, ...modes, ...values }));
  }

  /** The conventions of the open list. */
  function listed(): AmcConvention[] {
    const model = screens.peekModel();
    if (!Array.isArray(model)) throw new Error("No list of conventions is open");
    return model;
  }

  /** The open screen that asks what to do without a convention. */
  function alternatives(): InvoiceAmcConventionSelectorModel {
    const model = screens.peekModel();
    if (!(model instanceof InvoiceAmcConventionSelectorModel)) throw new Error("No alternatives are offered");
    return model;
  }

  const pick = (index = 0) => screens.answer(true, listed()[index]);
  const offered = () =>
    alternatives()
      .getDataSource()
      .map(({ value }) => value);
  return { ...practice, screens, billingContext, invoiceWith, listed, pick, alternatives, offered };
}
