/*
 * Drives the checker of complementary flows through whole dialogues: a test builds invoices,
 * starts the check, then answers screens, alerts and table requests in the order in which they
 * come up. What counts is the flow type left on the invoices and the result handed to the
 * callback, true to go on and false to stop. Each call of flows() sets up its own practice, and
 * helpers such as pick act on what is open at that moment, so the order of the answers matters.
 */
import { describe, expect, it, vi } from "vitest";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcSupportContentType } from "../../../codes/amc/AmcSupportContentType.js";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { eAcsTpiFlowType } from "../../../codes/amc/eAcsTpiFlowType.js";
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first } from "../../../foundation/lists/elements.js";
import { required } from "../../../foundation/objects/required.js";
import { InvoicingInvoiceContext } from "../../../invoicing/contexts/invoicingRun/InvoicingInvoiceContext.js";
import { holdAmoPhases } from "../../../invoicing/processing/heldAmoPhases.fixture.js";
import { cardSupport, rightsOfYear, serviceOfYear } from "../../../records/amc/amcSupports.fixture.js";
import { DreAddressInfos } from "../../../records/amc/DreAddressInfos.js";
import { AmcSupportFormula } from "../../../records/amc/formulas/AmcSupportFormula.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aPatient } from "../../../records/people/people.fixture.js";
import { InvoicingParameter } from "../../../records/settings/InvoicingParameter.js";
import {
  dreRow,
  forNurses,
  fseRow,
  generalRegime,
  practiceWithTables,
  separateSupport,
  singleSupport,
  type Tables,
} from "../conventions/conventions.fixture.js";
import { InvoiceAmcFlowChecker } from "./InvoiceAmcFlowChecker.js";
import { InvoiceFlowChecker } from "./InvoiceFlowChecker.js";

const { None, NoAmcFlow, InFse, InDre, InDrp, InFseByCoordinatedManagement } = AmcFlowType;
const { OtherThirdPayingMode, ShowAmcConventionsList, RetrySelection } = AmcConventionSelectionAction;

/**
 * The key an invoice takes over from the fseRow() convention. The recorded supports further down
 * differ from it in the first character and still lead to that convention.
 */
const key = "6240000000042RO01???????0000123456T";
const paper = { SecureType: SecureType.Paper };
const offThirdPaying = { AmcPayingThird: false };
const stopMessage = "<p>Le calcul de la part complémentaire a été interrompu.</p>";

function flows(tables: Tables = {}) {
  const practice = practiceWithTables(tables);
  // The mock's list of calls is returned as results and fills up as checks end: [[true]] means one
  // call with true, so a callback that ran twice would show.
  const callback = vi.fn();
  const check = (invoices: Invoice[], isFormulaAllowed = false, mode = PhaseAmcMode.Invoicing) =>
    new InvoiceAmcFlowChecker(practice.billingContext, mode).checkAmcFlowType(invoices, isFormulaAllowed, callback);
  // A function, so that it gives the alerts raised up to the moment a test asks.
  const messages = () => practice.alerts().map(({ message }) => message);
  return { ...practice, check, messages, results: callback.mock.calls };
}

/**
 * Changes the support it is given and returns the same object.
 */
const withFormula = (support: AmcSupportBase, StsFormula: boolean) =>
  Object.assign(support, {
    AmcSupportFormula: Object.assign(new AmcSupportFormula(), { FormulaCode: "052", StsFormula }),
  });

describe("one pick", () => {
  // Flow type, invoicing flow, convention key and operator code, in the order in which the test
  // reads them from an invoice.
  const inFse = [InFse, InvoicingFlowType.Fse_Only, key, "00123456"];

  // The values go to the second invoice alone. Without any it takes over the picked convention;
  // paper and free care each impose InDrp, with an empty key and no operator code.
  it.each<[Partial<Invoice>, unknown[]]>([
    [{}, inFse],
    [paper, [InDrp, InvoicingFlowType.Fsp_And_Drp, "", undefined]],
    [{ RiskType: RiskType.FreeCare }, [InDrp, InvoicingFlowType.Fse_And_Drp, "", undefined]],
  ])("serves the next invoice of the same attestation, unless it imposes its flow: %o", (values, expected) => {
    const { invoiceWith, check, pick, screens, results } = flows({ conventions: [fseRow()] });
    const support = singleSupport();
    const invoices = [invoiceWith(support), invoiceWith(support, values)];
    check(invoices);
    // A single pick has to do for both invoices, which the count of one opened screen confirms.
    pick();
    // The expected rows include FlowType, so the general flow checker runs once the complementary
    // flow is settled.
    new InvoiceFlowChecker(new InvoicingInvoiceContext()).processInvoices(invoices, () => {});
    expect([results, screens.opened.length]).toEqual([[[true]], 1]);
    expect(
      invoices.map((invoice) => [
        invoice.AmcFlowType,
        invoice.FlowType,
        invoice.SelectedConventionCompositeKey,
        invoice.amcConvention?.ssvGroup1330_OperatorCode,
      ]),
    ).toEqual([inFse, expected]);
  });

  it("doesn't serve another patient, and survives the stop at theirs", () => {
    const { invoiceWith, check, pick, screens, results } = flows({ conventions: [fseRow()] });
    const support = singleSupport();
    // The support is the same object, but the patient differs, and that is enough for a second
    // question.
    const invoices = [invoiceWith(support), invoiceWith(support, { Patient: aPatient() })];
    check(invoices, false, PhaseAmcMode.AmcFormulaSelection);
    pick();
    // Refusing the second patient's screen ends the whole check with false, yet the first invoice
    // keeps the InFse it got from the pick.
    screens.answer(false);
    expect([results, invoices.map((invoice) => invoice.AmcFlowType)]).toEqual([[[false]], [InFse, None]]);
  });
});

it("addresses each DRE to its own insurer under a shared convention", () => {
  const union = { SignatoryCode: "77", ConventionType: "MU" };
  // Both insurer codes are tied to the one grouped convention by a grouping row of their own.
  const codes = ["11110001", "22220002"];
  const { invoiceWith, check, pick } = flows({
    conventions: [dreRow({ ...union, ConventionGrouped: 1, StsSwitchCode: "4" })],
    groupings: codes.map((AmcCode) => ({ ...forNurses, ...union, AmcCode })),
  });
  const invoices = codes.map((AmcCode) => invoiceWith(separateSupport({ AmcCode })));
  check(invoices);
  // Two supports take two picks, even though both end at the same convention row.
  pick();
  pick();
  // The insurer's part of the address comes from the support, not from the shared convention, and
  // is padded to ten digits: 11110001 becomes 0011110001.
  const addressOf = (invoice: Invoice) =>
    new DreAddressInfos(required(invoice, "AmcSupport"), required(invoice, "amcConvention")).getDreAddress();
  expect(invoices.map(addressOf)).toEqual(["DRE.0011110001.001.0@amc.example", "DRE.0022220002.001.0@amc.example"]);
  expect(invoices[0]).toMatchObject({ AmcFlowType: InDre, amcConvention: { validatedStsSwitchCode: "4" } });
});

it("stops, and drops nothing, when the tables can't be loaded for a new search", () => {
  const { invoiceWith, check, alternatives, offered, screens, request, host, messages, results } = flows();
  const invoice = invoiceWith(singleSupport());
  check([invoice]);
  // With empty tables nothing matches, so the check starts with the alternatives rather than a
  // list of conventions.
  expect([alternatives().title, offered()]).toEqual(["Convention en tiers-payant non trouvée", [4, 6, 7, 8, 9]]);
  // Asking for the list sends a request. Its empty reply brings nothing to choose, and closing
  // that screen leads back to the alternatives, where the retry is picked.
  screens.answer(true, ShowAmcConventionsList);
  request().reply({ Data: {} });
  screens.answer();
  screens.answer(true, RetrySelection);
  request().fail(500, "Serveur en panne");
  // The server's error and the stop message are separate alerts, and both are acknowledged before
  // the result is compared.
  for (let shown = 0; shown < 2; shown++) host.press("Ok");
  expect([messages(), results]).toEqual([[expect.stringContaining("Serveur en panne"), stopMessage], [[false]]]);
  // The stop leaves the invoice undecided and still under third paying, so a later check can start
  // from the same state.
  expect([invoice.AmcFlowType, invoice.AmcPayingThird]).toEqual([None, true]);
});

// A row holds a part of the expected alert, the support, the tables in the reply, and whether a
// convention has to be picked before the fault shows.
it.each<[string, () => AmcSupportBase, Tables, boolean]>([
  ["est réservé", () => separateSupport({ AmcCode: "88888888" }), {}, false],
  ["MutualProcessingIndicator", () => singleSupport({ ProcessingIndicator: "32" }), { conventions: [fseRow()] }, true],
  ["ne peut retourner que 1 élément", singleSupport, { conventions: [fseRow(), fseRow({ Id: "twin" })] }, true],
  [
    "La table de correspondances est invalide.",
    () => singleSupport({ AmcCode: "", mutnum: "12345678" }),
    { correspondences: ["1", "2"].map((AmcCode) => ({ Mutnum: "12345678", AmoCode: "017510000", AmcCode })) },
    false,
  ],
])("shows faulty data that come to light after a reply, then fails once (%#)", (message, support, Data, isListed) => {
  const { invoiceWith, billingContext, check, request, pick, host, messages, results } = flows();
  // Without this reset the check would not have to ask for tables, and the faulty data could not
  // arrive with a reply.
  billingContext.resetAmcNormedTablesManager();
  check([invoiceWith(support())]);
  request().reply({ Data });
  // The two rows with conventions get as far as the list and fail on the pick; the other two fail
  // on the reply itself.
  if (isListed) pick();
  host.press("Ok");
  host.press("Ok");
  expect([messages(), results]).toEqual([[expect.stringContaining(message), stopMessage], [[false]]]);
});

/**
 * These are functions, so that each case builds a support of its own and changes to one can't
 * reach another.
 */
const closed = () => singleSupport(rightsOfYear(2023));
const cmu = () => singleSupport({ CmuOrAmeType: CmuOrAmeType.CmuC });
const foreignAgreement = () => singleSupport({ PecResponsePresentation: true });
const computed = (values: Partial<AmcSupportBase>) => () => Object.assign(singleSupport(), values);

// The order of the rules shows in neighbouring rows: a decided invoice keeps InFse even with
// closed rights, and closed rights give free care NoAmcFlow until they are forced, which gives
// InDrp.
it.each<[string, () => AmcSupportBase | null, Partial<Invoice>, AmcFlowType]>([
  ["a decided invoice", closed, { AmcFlowType: InFse }, InFse],
  ["no complementary", () => null, {}, NoAmcFlow],
  ["a full AMO part", singleSupport, { TotalAmo: 12.6 }, NoAmcFlow],
  ["a social ACS", computed({ ContentType: AmcSupportContentType.NoAmc }), {}, NoAmcFlow],
  ["paper off third paying", separateSupport, { realSecureType: SecureType.Paper, ...offThirdPaying }, NoAmcFlow],
  ["another insurer's agreement", foreignAgreement, {}, InDrp],
  ["closed rights, even for free care", closed, { RiskType: RiskType.FreeCare }, NoAmcFlow],
  ["forced rights for free care", closed, { RiskType: RiskType.FreeCare, amcRightsForcing: true }, InDrp],
  ["free care off third paying", separateSupport, { RiskType: RiskType.FreeCare, ...offThirdPaying }, NoAmcFlow],
  ["single management off third paying", singleSupport, offThirdPaying, NoAmcFlow],
  [
    "an outgoing CMU off third paying",
    computed({ _computedManagementType: AmcManagementType.AttestationRequiredElseNoAmc }),
    offThirdPaying,
    NoAmcFlow,
  ],
  ["a CMU-C", cmu, {}, InFse],
])("asks nothing about %s", (_, build, values, flow) => {
  const { invoiceWith, check, screens, host, results } = flows();
  const invoice = Object.assign(invoiceWith(null), values);
  // Past the setter, which would compute the support's types anew.
  Reflect.set(invoice, "_amcSupport", build());
  check([invoice]);
  // No screen may open and nothing may be sent, so the flow has to follow from the invoice and its
  // support alone.
  expect([results, invoice.AmcFlowType, screens.opened, host.sent]).toEqual([[[true]], flow, [], []]);
  // Comparing the builder singles out the one row that uses it: there the check also turns the
  // invoice's real secure type into paper.
  if (build === foreignAgreement) expect(invoice.realSecureType).toBe(SecureType.Paper);
});

it("needs the practice's ACS setting, which then decides", () => {
  const { invoiceWith, check, host, alerts, results } = flows();
  const acs = () => invoiceWith(cardSupport(serviceOfYear(BeneficiaryAmoServiceCode.AcsTpiA, 2024), generalRegime()));
  check([acs()]);
  // The setting is still missing, so the first check raises an alert, and stopping there gives
  // false.
  host.press("Arrêter");
  InvoicingParameter.current().AcsTpiFlow = eAcsTpiFlowType.AmoCoordinatedPayment;
  const invoice = acs();
  check([invoice]);
  // The second check passes without a question: the alert count stays at one.
  expect([results.flat(), alerts().length]).toEqual([[false, true], 1]);
  expect([invoice.AmcFlowType, invoice.getDesiredAcsTpiFlowType()]).toEqual([
    InFseByCoordinatedManagement,
    eAcsTpiFlowType.AmoCoordinatedPayment,
  ]);
});

describe("the support's own convention", () => {
  const recorded = () => singleSupport({ SelectedConventionCompositeKey: `0${key.slice(1)}` });

  // After the invoice values come the formula's StsFormula, the convention's StsDeactivated, the
  // flow and the formula code. A formula with StsFormula is dropped if the convention deactivates
  // it or the invoice is on paper; the flow is the same with or without it.
  it.each<[Partial<Invoice>, boolean, boolean, AmcFlowType, string | undefined]>([
    [{}, false, true, InFse, "052"],
    [{}, true, true, InFse, undefined],
    [{}, true, false, InFse, "052"],
    [paper, false, false, InDrp, "052"],
    [paper, true, false, InDrp, undefined],
  ])("brings a formula that can be computed (%#)", (values, isStsFormula, StsDeactivated, flow, code) => {
    const { invoiceWith, check, results } = flows({ conventions: [fseRow({ StsDeactivated })] });
    const invoice = invoiceWith(withFormula(recorded(), isStsFormula), values);
    check([invoice], true);
    expect([results, invoice.AmcFlowType, invoice.InvoiceItems[0]?.amcFormula?.Code]).toEqual([[[true]], flow, code]);
  });

  it("is taken in its form off third paying", () => {
    const { invoiceWith, check } = flows({ conventions: [dreRow({ AgreementType: "H" })] });
    // The support records the key ending in T, while the table's row has agreement type H. Off
    // third paying the invoice ends up with the same stem and the H.
    const stem = "6240000123456MU         0000000000";
    const invoice = invoiceWith(separateSupport({ SelectedConventionCompositeKey: `${stem}T` }), offThirdPaying);
    check([invoice], true);
    expect([invoice.AmcFlowType, invoice.SelectedConventionCompositeKey]).toEqual([InDre, `${stem}H`]);
  });

  // In the first row the caller doesn't allow formulas; in the second it does, but the support's
  // switch code "8" isn't accepted. Either way the list opens with one convention and no alert.
  it.each([
    [false, ""],
    [true, "8"],
  ])("is left to the user where it isn't allowed or valid (%#)", (isAllowed, StsSwitchCode) => {
    const { invoiceWith, check, listed, alerts } = flows({ conventions: [fseRow()] });
    check([invoiceWith(Object.assign(recorded(), { StsSwitchCode }))], isAllowed);
    expect([listed().length, alerts()]).toEqual([1, []]);
  });
});

describe("a switch to third paying with closed rights", () => {
  // Brings two invoices to the question about closed rights: they start off third paying, where no
  // convention is found, and the user then switches to the other mode.
  function switched(support = separateSupport(rightsOfYear(2023))) {
    const practice = flows({ conventions: [dreRow()] });
    const invoices = [1, 2].map(() => practice.invoiceWith(support, offThirdPaying));
    practice.check(invoices);
    practice.screens.answer(true, OtherThirdPayingMode);
    // Read anew on each call, since the answers given after the switch change the invoices.
    const states = () =>
      invoices.map((invoice) => [invoice.AmcFlowType, invoice.AmcPayingThird, invoice.amcRightsForcing]);
    return { ...practice, states };
  }

  it("forces them on the similar invoices too", () => {
    const { host, pick, states, results } = switched();
    host.press("Forcer les droits à la date de l'acte au vu d'une attestation");
    pick();
    // One forcing and one pick settle both invoices, each with third paying on and its rights
    // marked as forced.
    expect([results, states()]).toEqual([[[true]], Array(2).fill([InDre, true, true])]);
  });

  it("that is given up leads back to the choice", () => {
    const { host, alternatives, states } = switched();
    host.press("Arrêter");
    expect(alternatives().title).toBe("Convention en hors tiers-payant non trouvée");
    // Third paying is off again on both invoices, so the abandoned switch leaves no trace on them.
    expect(states()).toEqual(Array(2).fill([None, false, false]));
  });

  it("fails where the AMO phase that the forcing calls for does, or the old shares could be secured", () => {
    // Holds the AMO phase that the forcing starts, so that the test itself can end it as
    // cancelled.
    const phases = holdAmoPhases();
    const { host, results } = switched(separateSupport({ ...rightsOfYear(2023), CmuOrAmeType: CmuOrAmeType.AmeB }));
    host.press("Forcer les droits à la date de l'acte au vu d'une attestation");
    first(phases).end(CdcSvRuleApplyResult.Cancelled);
    // The cancelled phase ends the check at once, before any convention is picked.
    expect(results).toEqual([[false]]);
  });

  it("may end without the complementary, on this invoice alone", () => {
    const { host, states } = switched();
    host.press("Ignorer la complémentaire");
    // The first invoice is settled without its complementary. The second stays undecided, and the
    // switch to third paying is undone on both.
    expect(states()).toEqual([
      [NoAmcFlow, false, false],
      [None, false, false],
    ]);
  });
});
