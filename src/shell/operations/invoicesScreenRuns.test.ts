import { expect, test, vi } from "vitest";
import { AmcManagementType } from "../../codes/amc/AmcManagementType.js";
import { AmcConventionSelectionAction } from "../../codes/amcPhase/AmcConventionSelectionAction.js";
import { PhaseAmcAction } from "../../codes/amcPhase/PhaseAmcAction.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { last } from "../../foundation/lists/elements.js";
import { toObservable } from "../../foundation/model/Observable.js";
import { attestationSupport, rightsOfYear } from "../../records/amc/amcSupports.fixture.js";
import { chosenCard } from "../../records/vitale/vitale.fixture.js";
import { dreRow } from "../../rules/amc/conventions/conventions.fixture.js";
import { diagnoses, stsOf } from "../../rules/amc/phase/amcPhase.fixture.js";
import { settled } from "../../settled.fixture.js";
import { ShowInvoicesModel } from "../../wizard/steps/invoices/ShowInvoicesModel.js";
import { InvoiceStepAdmWizard } from "../wizardDriver/InvoiceStepAdmWizard.js";
import { openPhone } from "../wizardDriver/phone.fixture.js";
import { modelOnShow } from "../wizardDriver/stepOnShow.js";

type Json = Record<string, unknown>;
type Run = Awaited<ReturnType<typeof reachInvoices>>;
type Move = (run: Run) => unknown;

/** An AMI 4 (12.60, AMO 7.56) and its IFA (2.50, AMO 1.50) in both third payings, up to the choice of a convention. */
async function reachInvoices(isBySts: boolean) {
  const phone = openPhone();
  const { host, request } = phone;
  const conventions = [dreRow({ StsDeactivated: !isBySts, StsSwitchCode: "M" })];
  phone.server.mocks.push({
    filter: ({ url }) => url.endsWith("/GetAmcNormedTablesManager"),
    response: () => ({ Data: { conventions, groupings: [], correspondences: [] } }),
  });
  const AmcSupport = attestationSupport({
    Id: "0f0e5c52-6d0a-4c57-9d53-2d1f4a8b7c02",
    AmcCode: "123456",
    ManagementType: AmcManagementType.Separate,
    ...rightsOfYear(2021),
  });
  const thirdPaying = { AmcSupport, AmcSupportId: AmcSupport.Id, AmoPayingThird: true, AmcPayingThird: true };
  const patient = phone.patient({ VitaleRead: true });
  const period = { P01: "202001010000", P02: "202512310000" };
  patient.setVitale(chosenCard({ G105: [period], G106: [{ ...period, P03: "0", P04: "0100" }] }));
  const prescription = await phone.prescribe(
    { "08:00": ["AMI 4"] },
    { patient, withCps: true, values: { SecureType: SecureType.SV_Visite, ...thirdPaying } },
  );
  const invoices = await phone.buildInvoices(prescription);
  const wizard = new InvoiceStepAdmWizard();
  wizard.startFacturation(() => {}, prescription.Patient);
  wizard._invoiceStepContext.setPrescription(toObservable(prescription));
  await phone.answer("Validate");
  phone.answerSave();
  request("GetInvoicesContext").reply(invoices);
  (await vi.waitFor(() => request("LockNextInvoiceCount"))).reply({ Data: 41 });

  const answered = new Set<object>();
  const openScreens = () => host.sentTo("JumpToUiStep").filter((message) => !answered.has(message));
  return {
    ...phone,
    ...stsOf(host),
    wizard,
    openScreens,
    model: () => modelOnShow(ShowInvoicesModel),
    /** Answers the screen on top, which must be the one that is named. */
    async reply(step: string, values: Json | null = {}): Promise<void> {
      await vi.waitFor(() => expect(openScreens().at(-1)?.request).toMatchObject({ step }));
      const screen = last(openScreens());
      answered.add(screen);
      screen.reply(values && { success: true, ...values });
    },
  };
}

const reply =
  (step: string, values?: Json | null): Move =>
  (run) =>
    run.reply(step, values);
const press =
  (button: string): Move =>
  (run) =>
    vi.waitFor(() => run.host.press(button));
const sts =
  (...answer: Parameters<Run["answerSts"]>): Move =>
  (run) =>
    run.answerSts(...answer);
const onInvoice = (action: PhaseAmcAction): Move[] => [
  (run) => run.operations.openSelectEditStsActionOnInvoice(0, () => {}),
  reply("SelectEditStsAction", { action }),
];
const onActs = (moves: Move[], isKept = true): Move[] => [
  (run) =>
    run.operations.openEditInvoiceItems(0, (success, copy) => {
      if (success && copy) run.model().invoices.splice(0, 1, copy);
    }),
  ...moves,
  reply("EditInvoiceItems", isKept ? {} : null),
];
const typeAmo = (amount: number): Move[] => [
  (run) => run.operations.openEditAmoPart(0, () => {}),
  reply("EditAmoPart", { amount }),
];
const typeTotal = (amount: number): Move[] => [
  ...onInvoice(PhaseAmcAction.ForceTotalRefoundableAmountByTyping),
  reply("EditAmcAmount", { amount }),
];
const confirm: Move = (run) =>
  run.model().validateInputs((result) => {
    if (result.success) run.wizard.terminateCurrentStep({ goBack: false });
  });

const convention = reply("AmcConventionList", { amcConventionIndex: 0 });
const usualFormula = reply("SelectAmcFormula", { formulaIndex: 0 });
const bySts = [convention, sts({ amounts: [5.04, 1] })];
const onPaper = [
  reply("AmcConventionList", null),
  reply("SelectAmcConventionAbsenceAction", { action: AmcConventionSelectionAction.ActivateDrp }),
  usualFormula,
];

async function play(isBySts: boolean, moves: Move[]): Promise<Run> {
  const run = await reachInvoices(isBySts);
  for (const move of moves) {
    await move(run);
    await settled();
  }
  return run;
}

test.each<[string, Move[], [amo: number, amc: number, toPay: number]]>([
  ["a typed total", [...bySts, ...typeTotal(4)], [9.06, 4, 2.04]],
  [
    "a choice of formula that the STS refuse",
    [
      ...bySts,
      ...onInvoice(PhaseAmcAction.SelectAmcFormulaForInvoice),
      sts({ invoice: diagnoses(0, ["3U0103"]) }),
      press("Ok"),
    ],
    [9.06, 0, 6.04],
  ],
  ["a correction of the acts that is dropped", [...bySts, ...onActs(typeAmo(5), false)], [9.06, 6.04, 0]],
  [
    "a validation that prices again",
    [...bySts, ...onActs(typeAmo(5)), confirm, sts({ amounts: [7.6, 1] })],
    [6.5, 8.6, 0],
  ],
])("the screen's totals follow %s", async (_name, moves, totals) => {
  const { totalAmo, totalAmc, totalPatientToPay } = (await play(true, moves)).model();
  expect([totalAmo, totalAmc, totalPatientToPay]).toEqual(totals);
});

test("a total that is typed while an act waits for the STS goes to them", async () => {
  const run = await play(true, [...bySts, ...onActs(typeAmo(5)), ...typeTotal(4), confirm]);
  expect(run.stsCalls().map(({ groups }) => groups.G1910.P05)).toEqual(["", "00000400"]);
});

const formulaForAct: Move[] = [
  (run) => run.operations.openOtherActionsOnAmcPart(0, () => {}),
  reply("SelectEditStsAction", { action: PhaseAmcAction.SelectAmcFormulaForAct }),
  usualFormula,
];

test.each<[string, boolean, Move[], formatted: [amo: string, amc: string], saved: Json]>([
  [
    "an AMO part that the STS have priced again",
    true,
    [...bySts, ...onActs(typeAmo(5)), confirm, sts({ amounts: [7.6, 1] })],
    ["00000650", "00000860"],
    { TotalAmo: 6.5, TotalAmc: 8.6, TotalPatientToPay: 0 },
  ],
  [
    "a paper claim in place of the DRE",
    true,
    [...bySts, ...onInvoice(PhaseAmcAction.DoNotTeletransAmc), usualFormula, confirm],
    ["00000906", "00000000"],
    { TotalAmc: 6.04, TotalPatientToPay: 0 },
  ],
  [
    "a total that was typed on a paper claim while a pricing was due",
    false,
    [...onPaper, ...onActs(formulaForAct), ...typeTotal(4), confirm],
    ["00000906", "00000000"],
    { TotalAmc: 4, TotalPatientToPay: 2.04 },
  ],
  [
    "the part that an interrupted phase had left open",
    false,
    [
      reply("AmcConventionList", null),
      reply("SelectAmcConventionAbsenceAction", null),
      press("Ok"),
      confirm,
      convention,
      usualFormula,
    ],
    ["00000906", "00000604"],
    { TotalAmc: 6.04, TotalPatientToPay: 0 },
  ],
])("the formatting and the save carry %s", async (_name, isBySts, moves, formatted, saved) => {
  const run = await play(isBySts, moves);
  const formatting = last(run.host.sentTo("SV-Api"));
  const { G1910 } = JSON.parse((formatting.request as { inputData: string }).inputData);
  expect([G1910.P03, G1910.P06]).toEqual(formatted);
  formatting.reply({
    Result: 0,
    ApiResult: 0,
    Data: { G152: { P01: "crl", P02: "FSE" }, G162: { P01: "crl", P02: "DRE" } },
  });
  const { params } = await vi.waitFor(() => run.request("SaveInvoices"));
  expect(params._invoices).toMatchObject([{ InvoiceNumber: 41, TotalAmount: 15.1, ...saved }]);
  expect(run.openScreens()).toEqual([]);
});
