/*
 * Follows an invoice from the AMO phase into the complementary one, and a patient's support from
 * the list of conventions to a chosen formula. The first two tests let a basic AME take over the
 * whole price, once through the correction wizard and once through a rerun that also splits the
 * invoice. The formula tests share a setup that stops at the conventions; from there the answers
 * given on screen lead either to the engine's table or to a call of the STS. One mock serves as
 * callback throughout, so its calls outlive a test unless they are cleared.
 */
import { describe, expect, it, vi } from "vitest";
import { settled } from "../../../../test/settled.fixture.js";
import { stubEngine } from "../../../../test/stubEngine.fixture.js";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { PhaseAmcAction } from "../../../codes/amcPhase/PhaseAmcAction.js";
import { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first, last } from "../../../foundation/lists/elements.js";
import { selectAmcSupportFormula } from "../../../invoicing/amc/AmcSupportManager.js";
import { attestationSupport, patientSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import { sharesOf } from "../../../records/invoices/invoices.fixture.js";
import { openPractice } from "../../../simulation/practice/practice.fixture.js";
import { getAmcFormulasReadDatas, getPmssReadDatas } from "../../../simulation/referenceData/amcFormulas.js";
import { getAllowanceTables, nurseAllowances } from "../../../simulation/referenceData/nurse/allowances.js";
import { ScreenDouble } from "../../../wizard/screens/ScreenDouble.fixture.js";
import { openPhasePractice } from "../../amo/phase/amoPhase.fixture.js";
import { offers } from "./amcPhase.fixture.js";
import { PhaseAmcManager } from "./PhaseAmcManager.js";

const done = vi.fn();

it("moves the AMO part of an invoice to the complementary when that becomes the basic AME", async () => {
  const practice = openPhasePractice();
  const fetched = await practice.invoice(
    await practice.prescribe({ "08:00": ["AMI 4"] }, { values: { AmoPayingThird: true } }),
  );
  // The AMO phase has to run first: without its share there would be nothing to move to the
  // complementary.
  await practice.runPhase(fetched);
  const invoice = first(fetched.invoices);
  // The shares read total, AMO part, complementary part. Here 60 % of 12.6 gives 7.56, and the
  // complementary has nothing yet.
  expect(sharesOf(first(invoice.InvoiceItems))).toEqual([12.6, 7.56, 0]);

  const ame = attestationSupport(
    { CmuOrAmeType: CmuOrAmeType.AmeB, ...rightsOfYear(2021) },
    invoice.AmoSupport ?? undefined,
  );
  // The stub replies at once with the new support, so the correction goes on as if the user had
  // confirmed the wizard.
  const startEditAmcSupport = vi.fn((_invoice, reply) => reply(true, ame, null));
  stubEngine({ Factory: { build: () => ({ getPrescriptionEditingWizard: () => ({ startEditAmcSupport }) }) } });
  new PhaseAmcManager(fetched.context, PhaseAmcMode.Invoicing).applyPhaseAmcAction(
    PhaseAmcAction.CorrectAmcInfos,
    invoice,
    null,
    done,
  );
  // The action ends asynchronously, so the shares may be read only after the callback has come.
  await vi.waitFor(() => expect(done).toHaveBeenCalledWith(true));
  expect([practice.alerts(), invoice.AmcFlowType]).toEqual([[], AmcFlowType.InDrp]);
  // The total is unchanged; the 7.56 of the AMO and the rest the patient owed are now both in the
  // complementary part.
  expect(sharesOf(first(invoice.InvoiceItems))).toEqual([12.6, 0, 12.6]);
});

it("prices and shows both parts of an invoice that the rerun before its validation splits", async () => {
  const practice = openPhasePractice();
  const values = { AmoPayingThird: true, AmcPayingThird: true };
  const { context } = await practice.invoice(await practice.prescribe({ "08:00": ["AMI 4"] }, { days: 2, values }));
  await new Promise((resolve) => context.applyCdcSvRules(resolve));
  const screen = context.getShowInvoicesModel(false);
  // The pending flag makes the validation run the AMO phase again. Without it the support set
  // below would not reach shares that are already computed.
  const invoice = Object.assign(first(screen.invoices), { InvoiceNumber: 11, isAmoPhaseRerunPending: true });
  invoice.setAmcSupport(
    attestationSupport({ CmuOrAmeType: CmuOrAmeType.AmeB, ...rightsOfYear(2021) }, invoice.AmoSupport ?? undefined),
  );
  // Two days at 15.1 make 30.2, which exceeds 20, so the rerun has to split the invoice into two
  // parts of 15.1.
  practice.config.dbInvoiceTotalAmountMax = 20;
  practice.server.mocks.push({
    filter: ({ url }) => url.endsWith("LockNextInvoiceCount"),
    // The number that the server locks goes to the part split off; the first part keeps 11.
    response: () => ({ Data: 20 }),
  });

  expect(await new Promise((resolve) => screen.validateInputs(resolve))).toMatchObject({ success: true });
  // The screen and the context hold their own lists, and both must show the new part, or the user
  // would see something other than what is invoiced.
  for (const invoices of [screen.invoices, context.getInvoices()]) {
    expect(Array.from(invoices, (part) => [part.InvoiceNumber, ...sharesOf(part)])).toEqual([
      [11, 15.1, 0, 15.1],
      [20, 15.1, 0, 15.1],
    ]);
  }
});

describe("the formula of a patient's complementary", () => {
  /** Up to the list of conventions. */
  async function select() {
    const practice = openPractice();
    const screens = ScreenDouble.install();
    const patient = practice.patient();
    const support = patientSupport({ AmcCode: "0011111111", ...rightsOfYear(2021) }, patient.AmoSupport ?? undefined);
    const Data = {
      ...getAllowanceTables(nurseAllowances),
      amcFormulas: getAmcFormulasReadDatas(),
      pmsses: getPmssReadDatas(),
    };
    practice.server.mocks.push({
      filter: ({ url }) => url.endsWith("FormulaSelectionContext"),
      response: () => ({ Data }),
    });
    const nurse = practice.editingContext.hpExecutes.map(({ HolderHp }) => HolderHp).filter((hp) => hp?.HpSmartcard);
    practice.server.mocks.push({ filter: ({ url }) => url === "Hp/GetAllHp", response: () => ({ Data: nurse }) });
    // The mock is shared by the whole module, and the tests below compare its complete list of
    // calls.
    done.mockClear();
    selectAmcSupportFormula(support, patient, SecureType.SV_Degraded, done);
    await settled();
    expect(practice.alerts()).toEqual([]);
    // Reads the model of the current screen anew at each call, so the same helper serves for the
    // conventions and then for the formulas.
    const listed = () => first([screens.peekModel()].filter(Array.isArray));
    return { practice, screens, support, listed };
  }

  it("is chosen among the engine's", async () => {
    const { screens, support, listed } = await select();
    // The first answer takes a convention, the second a formula from the list that replaces it.
    screens.answer(true, listed()[0]);
    screens.answer(true, listed()[0]);
    await settled();
    expect(done.mock.calls).toEqual([[true, AmcFlowType.InFse]]);
    expect(support).toMatchObject({ AmcSupportFormula: { FormulaCode: "052", StsFormula: false } });
    expect(support.SelectedConventionCompositeKey).toContain("0011111111");
  });

  it("is chosen among those that the STS offer for a priced act", async () => {
    const { practice, screens, support, listed } = await select();
    // The convention is altered before it is returned, which sends the choice to the STS instead
    // of the engine's table.
    screens.answer(true, Object.assign(listed()[0], { StsDeactivated: false, StsSwitchCode: "M" }));
    expect(practice.alerts()).toEqual([]);
    const { request, reply } = last(practice.host.sent, ({ name }) => name === "SV-Api");
    // The last string of the request is JSON in base64. It is decoded so that the reply can send
    // the same groups back along with the offers.
    const groups = JSON.parse(Buffer.from(last((request as { data: string[] }).data), "base64").toString());
    // The act is priced before the STS are asked: "0000315" is 3.15, and "0000189" is 60 % of it,
    // 1.89.
    expect(groups.G16X0).toMatchObject([{ P06: "0000315", P14: "0000189" }]);
    reply({ Result: 0, ApiResult: 0, Data: { ...groups, ...offers(0, "010") } });
    screens.answer(true, listed()[0]);
    await settled();
    expect([support.AmcSupportFormula, done.mock.calls]).toMatchObject([
      { FormulaCode: "010", StsFormula: true },
      [[true, AmcFlowType.InFse]],
    ]);
  });
});
