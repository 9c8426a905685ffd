/*
 * Checks what the AMC phase does to an invoice once the search for a convention has ended or the
 * complementary has changed. Each outcome settles the flow, the third paying and the amounts
 * together, so the tests compare them as a group. An amount priced by the STS is wiped, while one
 * computed by the engine may stay. The last tests cover who sets the AMC price, when ACS rights
 * count as open, and when third paying by the AMC alone is forbidden.
 */
import { describe, expect, it, vi } from "vitest";
import { stubEngine } from "../../../../test/stubEngine.fixture.js";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcPecResponseThirdPayingMode } from "../../../codes/amc/AmcPecResponseThirdPayingMode.js";
import { AmcRightsReferenceDateType } from "../../../codes/amc/AmcRightsReferenceDateType.js";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { eAcsTpiFlowType } from "../../../codes/amc/eAcsTpiFlowType.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { engine } from "../../../shared.js";
import { amoService, attestationSupport, cardSupport, rightsOfYear } from "../../amc/amcSupports.fixture.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import { chosenCard } from "../../vitale/vitale.fixture.js";
import { aConvention, aCoveredInvoice, anInvoice, answerAsSts, aVisit, march } from "../invoices.fixture.js";
import type { Invoice } from "./Invoice.js";

const Action = AmcConventionSelectionAction;
const { None, NoAmcFlow, InFse, InFseByCoordinatedManagement, InDre, InDrp } = AmcFlowType;

const separate = () => attestationSupport({ AmcCode: "123456", ManagementType: AmcManagementType.Separate });
/**
 * Rights of 2024 are open on the date these invoices are judged by, those of 2020 are closed; the
 * year is all that a test changes to close a contract.
 */
const scheme = (mutnum: string, year = 2024) => cardSupport({ mutnum, ...rightsOfYear(year) });

describe("the outcome of the search for a convention", () => {
  // `NotRequired` depends on the support: single management goes into the FSE, separate management
  // into a DRE, an open ACS gets no flow, and an ACS whose rights are closed is treated like any
  // other complementary. The rows that start with `AmcPayingThird: false` show whether the action
  // itself switches third paying on: coordinated management and DRP do, `NotRequired` with
  // separate management or an open ACS does not.
  it.each<[keyof typeof Action, () => Partial<Invoice>, AmcFlowType, boolean]>([
    ["None", () => ({}), None, true],
    ["NoAmcFlow", () => ({}), NoAmcFlow, false],
    ["DropDre", () => ({}), NoAmcFlow, false],
    ["RetrySelection", () => ({}), NoAmcFlow, false],
    ["OtherThirdPayingMode", () => ({}), None, false],
    ["OtherAmoThirdPayingMode", () => ({}), None, true],
    ["ActivateCoordinatedManagement", () => ({ AmcPayingThird: false }), InFseByCoordinatedManagement, true],
    ["ActivateDrp", () => ({ AmcPayingThird: false }), InDrp, true],
    ["NotRequired", () => ({}), InFse, true],
    ["NotRequired", () => ({ AmcSupport: separate(), AmcPayingThird: false }), InDre, false],
    ["NotRequired", () => ({ AmcSupport: scheme(Mutnum.AcsTpiA), AmcPayingThird: false }), NoAmcFlow, false],
    ["NotRequired", () => ({ AmcSupport: scheme(Mutnum.AcsTpiA, 2020) }), InFse, true],
    [
      "ActivateAcsTpiByCoordinatedPayment",
      () => ({ AmcSupport: scheme(Mutnum.AcsTpiA) }),
      InFseByCoordinatedManagement,
      true,
    ],
    ["ActivateAcsTpiBySvStandardProcedure", () => ({}), None, true],
  ])("%s wipes what the STS priced and settles the flow (%#)", (action, values, flow, isThirdPaying) => {
    // The invoice starts with a convention, an STS identifier and an executed STS pricing, so that
    // there is something to wipe in each of the three.
    const invoice = aCoveredInvoice({ ...values(), amcConvention: aConvention(), StsIdentifier: "M" });
    invoice.setStsPricingExecution();
    invoice.applyAmcConventionSelectionAction(Action[action]);
    expect(invoice).toMatchObject({
      AmcFlowType: flow,
      AmcPayingThird: isThirdPaying,
      TotalAmc: 0,
      StsIdentifier: "",
      amcConvention: null,
    });
    // With the AMC amount at 0 the patient takes over the 7.82 that it covered.
    // `OtherAmoThirdPayingMode` leaves the patient the whole 19.55, which is 11.73 more.
    expect(invoice.TotalPatientToPay).toBe(action === "OtherAmoThirdPayingMode" ? 19.55 : 7.82);
    expect(invoice.isStsPricingExecuted()).toBe(false);
  });

  it("a convention decides on third paying, and drops the STS buffers", () => {
    const invoice = aCoveredInvoice();
    // Leaves buffers on the invoice and its lines and a diagnosis, which the selection further
    // down has to clear.
    answerAsSts(invoice, ["3M0100"]);
    // Selecting without handing over a convention fails, and a cancelled search is not an outcome
    // that can be applied. Neither attempt may touch the amount, which is still 7.82 afterwards.
    expect(() => invoice.applyAmcConventionSelectionAction(Action.Selected)).toThrow("La convention sélectionnée");
    expect(() => invoice.applyAmcConventionSelectionAction(Action.Cancelled)).toThrow(InvalidEnumException);
    expect(invoice.TotalAmc).toBe(7.82);

    // With this agreement type third paying ends up off, though the flow still goes into the FSE.
    const convention = aConvention({ AgreementType: "H" });
    invoice.applyAmcConventionSelectionAction(Action.Selected, convention);
    expect(invoice).toMatchObject({
      AmcFlowType: InFse,
      AmcPayingThird: false,
      SelectedConventionCompositeKey: convention.getCompositeKey(),
    });
    expect([invoice.stsBuffer, invoice.getInvoiceItem(1).stsBuffer, invoice.getStsDiagnosis()]).toEqual([
      null,
      null,
      null,
    ]);
  });

  it("a paper claim keeps the engine's amounts, which the patient then no longer pays", () => {
    const invoice = aCoveredInvoice({ AmcPayingThird: false });
    expect(invoice.TotalPatientToPay).toBe(7.82);
    invoice.applyAmcConventionSelectionAction(Action.ActivateDrp);
    // No STS pricing had been executed here, so the 7.82 stays with the AMC. In the table above
    // the same action follows an STS pricing, and there the amount falls to 0.
    expect(invoice.TotalAmc).toBe(7.82);
    // Four zeros, for the invoice and its three lines: the totals of the lines have to follow the
    // invoice's.
    expect([invoice, ...invoice.InvoiceItems].map((one) => one.TotalPatientToPay)).toEqual([0, 0, 0, 0]);
  });

  it("an ACS flow that the user chose survives a reset", () => {
    const invoice = aCoveredInvoice();
    invoice.applyAmcConventionSelectionAction(Action.ActivateAcsTpiBySvStandardProcedure);
    // The reset clears the phase but not the wish, which is the user's and not a result. Only
    // another outcome, such as `NoAmcFlow` below, puts it back to None.
    invoice.resetPhaseAmc();
    expect(invoice.isAcsTpiFlowBySvStandard()).toBe(true);
    invoice.applyAmcConventionSelectionAction(Action.NoAmcFlow);
    expect(invoice.getDesiredAcsTpiFlowType()).toBe(eAcsTpiFlowType.None);
  });
});

describe("a changed complementary", () => {
  // Returns the arguments of every call to the callback, so a test sees both what was reported and
  // that it was reported exactly once.
  function change(invoice: Invoice, support: AmcSupportBase | null) {
    const callback = vi.fn();
    invoice.applyAmcSupport(support, invoice.AmcSupport, new BillingContext(), callback);
    return callback.mock.calls;
  }

  it("that is removed takes its identifier and its forcings with it", () => {
    const invoice = aCoveredInvoice({
      AmcSupportId: "old",
      amcRightsForcing: true,
      AmoForcingCode: "O",
      AmcForcingCode: "D",
    });
    // A reference date chosen for the old complementary must not outlive it; the last check of
    // this test expects its type to be gone.
    invoice.setAmcRightsReferenceDate(march(31), AmcRightsReferenceDateType.InvoiceDate);
    // The AMO phase need not run again here: the callback gets true and this invoice alone.
    expect(change(invoice, null)).toEqual([[true, [invoice]]]);
    // The two forcing codes do not end alike: the AMO's goes from "O" to "M", the AMC's from "D"
    // to an empty text.
    expect(asSent(invoice)).toMatchObject({ AmcSupportId: null, AmoForcingCode: "M", AmcForcingCode: "", TotalAmc: 0 });
    expect([invoice.amcRightsForcing, invoice.isAmcRightsReferenceDateType()]).toEqual([false, false]);
  });

  // Third paying starts off in both cases. A plain attestation switches it on; a presented PEC
  // answer that rules it out keeps it off.
  it.each([
    [{}, true],
    [{ PecResponsePresentation: true, PecThirdPayingMode: AmcPecResponseThirdPayingMode.OffThirdPaying }, false],
  ])("in single management with %o ends in third paying: %s", (answer, expected) => {
    const invoice = aCoveredInvoice({ AmcPayingThird: false });
    change(invoice, attestationSupport({ mutnum: "87654321", ...answer }));
    expect(invoice.AmcPayingThird).toBe(expected);
  });

  it("that enters or leaves basic AME has the AMO phase run again, and reports what it gives", () => {
    const invoice = aCoveredInvoice();
    const splitOff = anInvoice();
    // The stub reports false and one invoice more than it was given, so the test can tell that the
    // callback receives the rerun's own result and not a fixed one.
    const rerunAmoPhase: typeof engine.AmoPhaseRerun.rerunAmoPhase = (invoices, _, callback) =>
      callback(false, [...invoices, splitOff]);
    stubEngine({ AmoPhaseRerun: { rerunAmoPhase } });
    const qualifiers = () => invoice.InvoiceItems.map((line) => line.QualifierCode);

    // Entering basic AME marks all three lines with the qualifier "N".
    const ame = attestationSupport({ mutnum: Mutnum.Ame, CmuOrAmeType: CmuOrAmeType.AmeB, ...rightsOfYear(2024) });
    expect(change(invoice, ame)).toEqual([[false, [invoice, splitOff]]]);
    expect(qualifiers()).toEqual(["N", "N", "N"]);
    // A qualifier set in the meantime belongs to the line: on leaving AME only the lines that
    // still have "N" are emptied, and this "G" stays.
    invoice.getInvoiceItem(3).setQualifierCode("G");
    expect(change(invoice, scheme("12345678"))).toEqual([[false, [invoice, splitOff]]]);
    expect(qualifiers()).toEqual(["", "", "G"]);
  });
});

// A convention is not enough by itself: one with the STS deactivated, a paper invoice and a paper
// claim all rule the STS out. A CMU-C needs no convention, but its rights must be open or forced;
// the two rows for 2020 differ in the forcing alone.
it.each<[string, () => Partial<Invoice>, boolean]>([
  ["a convention", () => ({ amcConvention: aConvention() }), true],
  ["a convention without STS", () => ({ amcConvention: aConvention({ StsDeactivated: true }) }), false],
  ["a paper invoice", () => ({ amcConvention: aConvention(), SecureType: SecureType.Paper }), false],
  ["a paper claim", () => ({ amcConvention: aConvention(), AmcFlowType: InDrp }), false],
  ["a mutual without convention", () => ({}), false],
  ["a CMU-C", () => ({ AmcSupport: scheme(Mutnum.CmuOperatedByAmo) }), true],
  ["a closed CMU-C", () => ({ AmcSupport: scheme(Mutnum.CmuOperatedByAmo, 2020) }), false],
  ["a forced CMU-C", () => ({ AmcSupport: scheme(Mutnum.CmuOperatedByAmo, 2020), amcRightsForcing: true }), true],
  [
    "an ACS paid by the AMO",
    () => ({ AmcSupport: scheme(Mutnum.AcsTpiB), AmcFlowType: InFseByCoordinatedManagement }),
    true,
  ],
])("the STS price %s (%#)", (_, values, expected) => {
  expect(aCoveredInvoice(values()).isAmcPricingBySts()).toBe(expected);
});

it("tells an ACS from its rights, which may also stand on the AMO support or the card", () => {
  // The contract is an ACS whatever its dates, so only the two questions about open rights turn
  // false for 2020.
  const closed = aCoveredInvoice({ AmcSupport: scheme(Mutnum.AcsTpiC, 2020) });
  expect([closed.isAcsTpi(), closed.isAcsTpiRightsOpened(), closed.isAcsBeneficiaryRightsOpened()]).toEqual([
    true,
    false,
    false,
  ]);
  const keyedIn = anInvoice(aVisit(), { AmoSupport: amoService(BeneficiaryAmoServiceCode.AcsSocialAmo) });
  // Nothing is keyed in on this invoice's AMO support, so the answer has to come from the card set
  // on the next line.
  const onCard = anInvoice();
  onCard.Patient?.setVitale(chosenCard({ P15: "11", P16: "202401010000" }));
  expect([keyedIn, onCard].map((invoice) => invoice.isAcsBeneficiaryRightsOpened())).toEqual([true, true]);
});

it("forbids AMC third paying alone in single management", () => {
  // Only the middle case is forbidden: third paying is off for the AMO but on for the AMC, under
  // single management. Separate management lifts the ban with the same AMO setting.
  const cases = [{}, { AmoPayingThird: false }, { AmoPayingThird: false, AmcSupport: separate() }];
  expect(cases.map((values) => aCoveredInvoice(values).isAmcThirdPayingInSigleManagementForbidden())).toEqual([
    false,
    true,
    false,
  ]);
});
