/** A phone on the invoices screen, and the moves of its user. */
import { expect, vi } from "vitest";
import { settled } from "../../../test/settled.fixture.js";
import { AmcManagementType } from "../../codes/amc/AmcManagementType.js";
import { AmcConventionSelectionAction } from "../../codes/amcPhase/AmcConventionSelectionAction.js";
import { PhaseAmcAction } from "../../codes/amcPhase/PhaseAmcAction.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { last } from "../../foundation/lists/elements.js";
import { toObservable } from "../../foundation/model/Observable.js";
import { attestationSupport, rightsOfYear } from "../../records/amc/amcSupports.fixture.js";
import { chosenCard } from "../../records/vitale/vitale.fixture.js";
import { dreRow } from "../../rules/amc/conventions/conventions.fixture.js";
import { stsOf } from "../../rules/amc/phase/amcPhase.fixture.js";
import type { EditFormulaParamsModel } from "../../rules/amc/pricing/EditFormulaParamsModel.js";
import { UiProvider } from "../../wizard/screens/UiProvider.js";
import { ShowInvoicesModel } from "../../wizard/steps/invoices/ShowInvoicesModel.js";
import { InvoiceStepAdmWizard } from "../wizardDriver/InvoiceStepAdmWizard.js";
import { openPhone } from "../wizardDriver/phone.fixture.js";
import { modelOnShow } from "../wizardDriver/stepOnShow.js";

export type Json = Record<string, unknown>;
export type Run = Awaited<ReturnType<typeof reachInvoices>>;
/**
 * May return a promise or nothing; `play` awaits it in both cases.
 */
export type Move = (run: Run) => unknown;

/** An AMI 4 (12.60, AMO 7.56) and its IFA (2.50, AMO 1.50) in both third payings, up to the choice of a convention. */
export async function reachInvoices(isBySts: boolean, visits: Record<string, string[]> = { "08:00": ["AMI 4"] }) {
  const phone = openPhone();
  const { host, request } = phone;
  // The single convention in the table, so index 0 is the right answer wherever a convention is
  // chosen. The flag is inverted: pricing by STS means that they are not deactivated.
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
  const prescription = await phone.prescribe(visits, {
    patient,
    withCps: true,
    values: { SecureType: SecureType.SV_Visite, ...thirdPaying },
  });
  const invoices = await phone.buildInvoices(prescription);
  const wizard = new InvoiceStepAdmWizard();
  // The order matters: the wizard needs its prescription before "Validate" is answered, and the
  // save, the context and the invoice count are then asked for in turn. The count of 41 becomes
  // the number of the saved invoice.
  wizard.startFacturation(() => {}, prescription.Patient);
  wizard._invoiceStepContext.setPrescription(toObservable(prescription));
  await phone.answer("Validate");
  phone.answerSave();
  request("GetInvoicesContext").reply(invoices);
  (await vi.waitFor(() => request("LockNextInvoiceCount"))).reply({ Data: 41 });

  // The host keeps all messages it was sent, so answered ones are remembered by identity. What
  // remains is the stack of open screens, with the top one last.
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
      // Waits for the screen to appear and fails if another one stays on top, so a move cannot
      // answer the wrong question.
      await vi.waitFor(() => expect(openScreens().at(-1)?.request).toMatchObject({ step }));
      const screen = last(openScreens());
      // Marked before the reply, because the reply may open the next screen at once.
      answered.add(screen);
      // Null is passed on as it is and means that the user backs out. Other values get `success:
      // true` unless they set it themselves.
      screen.reply(values && { success: true, ...values });
    },
  };
}

export const reply =
  (step: string, values?: Json | null): Move =>
  (run) =>
    run.reply(step, values);
/**
 * Tries again until the press goes through, since the box may not be on show yet.
 */
export const press =
  (button: string): Move =>
  (run) =>
    vi.waitFor(() => run.host.press(button));
export const sts =
  (...answer: Parameters<Run["answerSts"]>): Move =>
  (run) =>
    run.answerSts(...answer);
export const onInvoice = (action: PhaseAmcAction): Move[] => [
  (run) => run.operations.openSelectEditStsActionOnInvoice(0, () => {}),
  reply("SelectEditStsAction", { action }),
];
/**
 * The moves in between act on a copy. With `isKept` false the last answer is null, the callback
 * sees no success and the invoice stays as it was.
 */
export const onActs = (moves: Move[], isKept = true): Move[] => [
  (run) =>
    run.operations.openEditInvoiceItems(0, (success, copy) => {
      if (success && copy) run.model().invoices.splice(0, 1, copy);
    }),
  ...moves,
  reply("EditInvoiceItems", isKept ? {} : null),
];
export const typeAmo = (amount: number, line = 0): Move[] => [
  (run) => run.operations.openEditAmoPart(line, () => {}),
  reply("EditAmoPart", { amount }),
];
export const typeAmc = (amount: number, line = 0): Move[] => [
  (run) => run.operations.openEditAmcPart(line, () => {}),
  reply("EditAmcAmount", { amount }),
];
export const onAct = (action: PhaseAmcAction, line = 0): Move[] => [
  (run) => run.operations.openOtherActionsOnAmcPart(line, () => {}),
  reply("SelectEditStsAction", { action }),
];
/**
 * Two screens follow each other: the choice of the action, then the amount.
 */
export const typeTotal = (amount: number): Move[] => [
  ...onInvoice(PhaseAmcAction.ForceTotalRefoundableAmountByTyping),
  reply("EditAmcAmount", { amount }),
];
/**
 * Leaves the step only once the validation succeeds. It does not wait for that, so moves listed
 * after it can answer what the validation asks.
 */
export const confirm: Move = (run) =>
  run.model().validateInputs((result) => {
    if (result.success) run.wizard.terminateCurrentStep({ goBack: false });
  });

export const convention = reply("AmcConventionList", { amcConventionIndex: 0 });
export const usualFormula = reply("SelectAmcFormula", { formulaIndex: 0 });
/** Types that share of the basis into the parameters of formula "020", whose ceiling is set out of reach. */
export const enterPercent = (percent: number): Move[] => [
  () => {
    // Read when the move is played, not when the list is built, as the model exists only while its
    // screen is open.
    const model = UiProvider.singleton.engine2ui.peekModel() as EditFormulaParamsModel;
    // By position: the percentage, 0, then 1000 as the ceiling; further parameters get 0. The
    // model is changed directly, so the answer to the screen carries no values.
    for (const [i, param] of model.allParams.entries()) param.val = [percent, 0, 1000][i] ?? 0;
  },
  reply("EditParams"),
];
/**
 * Index 2 is the formula with parameters, which is why the "EditParams" screen comes next.
 */
export const engineFormula = (percent: number): Move[] => [
  reply("SelectAmcFormula", { formulaIndex: 2 }),
  ...enterPercent(percent),
];
/**
 * The whole ticket modérateur of both lines: 12.60 - 7.56 = 5.04 and 2.50 - 1.50 = 1. The AMC
 * total is 6.04 and the patient has nothing to pay.
 */
export const bySts = [convention, sts({ amounts: [5.04, 1] })];
/**
 * Turning down the convention brings up the question of what to do without one; choosing the DRP
 * there still leads to a formula.
 */
export const onPaper = [
  reply("AmcConventionList", null),
  reply("SelectAmcConventionAbsenceAction", { action: AmcConventionSelectionAction.ActivateDrp }),
  usualFormula,
];

/**
 * Each move settles before the next, so a move finds the screen or the call that the previous one
 * has caused.
 */
export async function play(isBySts: boolean, moves: Move[]): Promise<Run> {
  const run = await reachInvoices(isBySts);
  for (const move of moves) {
    await move(run);
    await settled();
  }
  return run;
}

/** Lets the formatting that is under way succeed. Gives the groups that it received, and the invoice that is then saved. */
export async function finish(run: Run) {
  // The formatting must be the latest call, so the step has to be confirmed and left beforehand.
  const formatting = last(run.host.sentTo("SV-Api"));
  const groups = JSON.parse((formatting.request as { inputData: string }).inputData);
  formatting.reply({
    Result: 0,
    ApiResult: 0,
    Data: { G152: { P01: "crl", P02: "FSE" }, G162: { P01: "crl", P02: "DRE" } },
  });
  // The save is requested only after the reply has been worked through, hence the wait. It is read
  // here but not answered.
  const { params } = await vi.waitFor(() => run.request("SaveInvoices"), { interval: 1 });
  return { groups, invoices: params._invoices as (Json & { InvoiceItems: Json[] })[] };
}
