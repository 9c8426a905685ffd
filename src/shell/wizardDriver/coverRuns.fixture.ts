/*
 * Plays a whole invoicing on a simulated phone, from the patient's card or typed file up to the
 * save, and hands back the one invoice with the formatted groups. A run holds just what differs
 * from the usual entries. play opens the practice, makes the patient, starts the invoicing and
 * then makes one move at a time: it answers the oldest message still unanswered, or else ends the
 * current invoicing step. The current step is read from the shared globals, so one play has to
 * finish before another starts.
 */
import { expect, vi } from "vitest";
import { AmcSupportAction } from "../../codes/amc/AmcSupportAction.js";
import { eAcsTpiFlowType } from "../../codes/amc/eAcsTpiFlowType.js";
import type { AmcConventionSelectionAction } from "../../codes/amcPhase/AmcConventionSelectionAction.js";
import { AmoCoverageText } from "../../codes/amo/AmoCoverageText.js";
import { EditingDiseaseSpecificity } from "../../codes/amo/EditingDiseaseSpecificity.js";
import { EditingRiskType } from "../../codes/amo/EditingRiskType.js";
import { ExemptionCode } from "../../codes/amo/ExemptionCode.js";
import { eADRiFeatureLevel } from "../../codes/cards/eADRiFeatureLevel.js";
import { Gender } from "../../codes/people/patients/Gender.js";
import type { eSubstituteInvoiceMode } from "../../codes/people/substitutes/eSubstituteInvoiceMode.js";
import { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { first, single } from "../../foundation/lists/elements.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { AmoRateGettingContext } from "../../invoicing/referenceData/AmoRateGettingContext.js";
import { getLoadedSingleton } from "../../invoicing/referenceData/loading/ObjectLoader.js";
import { AmoCoverage } from "../../records/amo/coverages/AmoCoverage.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { Patient } from "../../records/people/patients/Patient.js";
import { InvoicingParameter } from "../../records/settings/InvoicingParameter.js";
import { beneficiaryGroup } from "../../records/vitale/vitale.fixture.js";
import { stsOf } from "../../rules/amc/phase/amcPhase.fixture.js";
import { globals } from "../../shared.js";
import { getOrCreateItemsMockOptions } from "../../simulation/answers/amoMockOptions.js";
import { answerTo } from "../../simulation/answers/answerTo.js";
import { completePatient } from "../../simulation/answers/completePatient.js";
import * as invoiceAnswers from "../../simulation/answers/invoiceMockOptions.js";
import { getLocalityFromNameOrCreateItMockOptions } from "../../simulation/answers/localityMockOptions.js";
import { getActivatedPublicHolidayDatesMockOptions } from "../../simulation/answers/publicHolidayMockOptions.js";
import { cardReply } from "../../simulation/cards/simulatedReader.js";
import { cardNurse, hpExecuteIdOf } from "../../simulation/referenceData/nurse/professionals.js";
import { PrescriptionSaverMocker } from "../../simulation/server/PrescriptionSaverMocker.js";
import type { PrescriptionSavingInfo } from "../../wizard/workflows/queries/PrescriptionSavingInfo.js";
import { act, asHostData, openPhone, prescriber } from "./phone.fixture.js";
import { onShow } from "./stepOnShow.js";

export type Json = Record<string, unknown>;
type Phone = ReturnType<typeof openPhone>;

/** Unless it says otherwise: an AMI 4 (12.60) at home (2.50) for a disease, the AMO in third paying, no complementary. */
export interface Run {
  /** Changes to group 104 of her Vitale card. On paper, without them, her file was typed. */
  card?: Json;
  /**
   * Laid over the AMO support of a typed patient. It has no effect with a card or in SV_Visite,
   * since the patient is then read from the card.
   */
  file?: Json;
  /** The substitute's acts are secured as the holder has set. */
  substitute?: eSubstituteInvoiceMode;
  /** What she enters in the views. */
  views?: Record<string, Json>;
  /** Her choices in step 350, which comes when the patient has another prescription to invoice. */
  entry?: Json;
  /** Every alert that is to come, with the button that she presses. */
  alerts?: [title: string, button: string][];
  withoutConvention?: AmcConventionSelectionAction;
}

const { SV_Visite, HadSsiad } = SecureType;
const summary = "PW_PrescriptionSummary";
export const header = "PW_EditPrescriptionHeader";
export const amo = "PW_SelectAmoDataToEdit";
export const amc = "PW_SelectAmcSupportAction";
export const risk = "PW_EditAmoSupportedCareType";
export const maternity = `${risk}_SpecificMaternity`;
export const ald = `${risk}_SpecificAld`;
export const accident = "PW_EditWorkAccidentInfos";
export const freeCare = "PW_EditFreeCareInfos";
export const treatment = "PW_CreateTreatment";

const firstOfMarch = "2021-03-01T00:00:00";
export const since2010 = { P01: "201001010000", P02: "000000000000" };
const maternityText = "Exonéré si liés à un accouchement sinon Non exonéré";

const usualEntries = (): Record<string, Json> => ({
  [header]: { prescriptionDate: firstOfMarch, isolatedCare: false, prescriber },
  [amc]: { amc: AmcSupportAction.IgnoreAmcSupport, thirdPayingMode: false },
  [risk]: { editingRiskType: EditingRiskType.Disease, editingDiseaseSpecificity: EditingDiseaseSpecificity.Other },
  [treatment]: { careBeginDate: firstOfMarch, careEndDate: firstOfMarch, careDuration: 1, cares: [act("PLU")] },
});

/** The sample tables have neither the local plan nor a maternity. */
function addCoverages({ editingContext }: Phone): void {
  for (const { amoCoverages: rows } of [editingContext, onShow(getLoadedSingleton(AmoRateGettingContext))]) {
    // The order of the sample rows matters: the first, at the usual rate, becomes code 103, and
    // the second, in full, becomes code 105 with its rate set to 90. On 15.10, that is 13.59 for
    // the AMO.
    const [usual, inFull] = rows;
    const localPlan = { CoverageCode: 105, CoverageText: AmoCoverageText.AlsaceMoselleRate, Rate: 90 };
    const added = [
      { ...inFull, ...localPlan, Id: "C105", ExemptionCode: ExemptionCode.NoExemption },
      { ...usual, Id: "C103", CoverageCode: 103, CoverageText: maternityText },
    ];
    // Spreading a row copies its own fields but not its prototype, so each new row is built again
    // as an AmoCoverage.
    rows.push(...added.map((row) => buildWithProperties(row, AmoCoverage)));
  }
}

function openPractice(InvoicingType: SecureType, run: Run): Phone {
  const phone = openPhone();
  const HpExecuteId = hpExecuteIdOf(cardNurse);
  const settings = { InvoicingType, HpExecuteId, AmoPayingThird: true, CareLocationType: CareLocationType.Domicile };
  Object.assign(phone.config.prescriptionParams ?? {}, settings, {
    AutomaticMauAddingAllowed: false,
    AutomaticMciAddingAllowed: false,
  });
  InvoicingParameter.current().ADRiFeatureLevel = eADRiFeatureLevel.Deactivated;
  InvoicingParameter.current().AcsTpiFlow = eAcsTpiFlowType.AmoCoordinatedPayment;
  addCoverages(phone);

  const nurse = single(phone.editingContext.hpExecutes, ({ Id }) => Id === HpExecuteId);
  if (run.substitute !== undefined) {
    Object.assign(nurse.HolderHp ?? {}, { SubstituteInvoiceMode: run.substitute });
    // She keeps her identifier and her holder, but takes over the physical person of the other
    // nurse. The lookup expects the sample to have just one other.
    const { PhysicalHp, PhysicalHpId } = single(phone.editingContext.hpExecutes, (other) => other !== nurse);
    Object.assign(nurse, { PhysicalHp, PhysicalHpId });
  }
  // The nurse doesn't travel with a treatment: a server finds her by her identifier.
  const saver = new PrescriptionSaverMocker({
    beforeSavingPrescription: ({ Treatments }) => Object.assign(first(Treatments), { CareBeginHp: nurse }),
  });
  const save = async ({ _prescriptionSavingInfo: info }: { _prescriptionSavingInfo: PrescriptionSavingInfo }) => {
    const answer = await saver.savePrescription(info);
    // A second prescription brings up the entry step, where nextMove copies the run's entry into
    // the context.
    if (run.entry) answer.Item.InvoicableRdvPeriodInfo?.PrescriptionIds?.push("another");
    return answer;
  };
  phone.server.mocks.push(
    saver.getPerformPostMockOptions(),
    answerTo("Invoice/SavePrescription", save),
    invoiceAnswers.getLockNextInvoiceCountMockOptions(),
    getOrCreateItemsMockOptions(),
    getLocalityFromNameOrCreateItMockOptions(),
    getActivatedPublicHolidayDatesMockOptions(),
    answerTo("Amc/GetConventionedAmcs", () => ({ Data: [] })),
  );
  return phone;
}

export async function readPatient({ operations, messages }: Phone, changes: Json): Promise<Patient> {
  // Changes replace whole groups: a run's G106 takes the place of the one here, with nothing of it
  // kept, while G105 stays unless it is given as well.
  const rights = { P12: "198005120000", G105: [since2010], G106: [{ ...since2010, P03: "0", P04: "0100" }] };
  const insured = { P01: "T", P02: "4711", P03: "000000000000", P04: "0", P08: "2800534172011", P09: "59" };
  const group101 = {
    ...insured,
    P10: "01",
    P11: "349",
    P12: "9881",
    G104: [beneficiaryGroup({ ...rights, ...changes })],
  };
  const filled = await new Promise((done) =>
    operations.convertVitale(group101, (card) => {
      operations.createOrUpdatePatientFromVitale(null, asHostData(card), "2021-03-15T00:00:00", done);
      // Takes the latest ShowUi, which the call above has to have sent by now, and picks its first
      // choice. With no such message, nothing is answered.
      messages("ShowUi").at(-1)?.reply({ success: true, index: 0 });
    }),
  );
  const patient = buildWithProperties(asHostData(filled), Patient);
  await new Promise((done) => completePatient(patient, done));
  return patient;
}

function typePatient(phone: Phone, file: Json = {}): Json {
  const patient = phone.patient({ Birthday: "12/05/1980", Gender: Gender.Female });
  const support = { ...asHostData(patient.AmoSupport), Amo: asHostData(patient.AmoSupport?.Amo), ...file };
  return { ...asHostData(patient), AmoSupport: support };
}

/**
 * Gathers the strings at any depth of objects and arrays; keys, numbers and null give none. The
 * value mustn't contain itself.
 */
function textsOf(value: unknown): string[] {
  if (typeof value === "string") return [value];
  return value && typeof value === "object" ? Object.values(value).flatMap(textsOf) : [];
}

/** Plays the user from the host's call to the save. Gives the invoice, and the groups that were formatted. */
export async function play(type: SecureType, run: Run) {
  const phone = openPractice(type, run);
  const patient =
    run.card || type === SV_Visite ? await readPatient(phone, run.card ?? {}) : typePatient(phone, run.file);
  const entries = usualEntries();
  // Merged one level deep: a run that gives only cares keeps the usual dates of the treatment, but
  // its list replaces the usual one rather than adding to it.
  for (const [view, data] of Object.entries(run.views ?? {})) entries[view] = { ...entries[view], ...data };
  const route = type === HadSsiad ? [header, treatment] : [header, amo, amc, risk, accident, freeCare, treatment];
  // Only views with entries are opened from the summary, in the order of the route. A work
  // accident gives header, amc, risk, accident, treatment; amo is passed over unless the run has
  // an entry for it. The maternity and ALD views are in no route, and are answered if they come
  // up.
  const toOpen = route.filter((view) => view in entries);
  // A copy, because alerts are taken off as they come, and the same run may be played twice.
  const alerts = [...(run.alerts ?? [])];
  // What was sent while the patient was made has been dealt with, and mustn't be answered again.
  const answered = new Set<unknown>(phone.host.sent);
  let groups: Json | undefined;

  const answers: Record<string, (request: Json, reply: (data: unknown) => void) => void> = {
    AlertOpen({ title }) {
      // With no alert left, expected is undefined and the check of the title fails. So each alert
      // has to be foreseen, in its order.
      const [expected, button = ""] = alerts.shift() ?? [];
      expect(title).toBe(expected);
      phone.host.press(button);
    },
    ShowUi({ view, data }, reply) {
      // Each time the summary comes, the next view is opened. Once none is left, shift gives
      // undefined and the summary itself is validated.
      const next = view === summary && toOpen.shift();
      if (next) reply({ action: "Jump", data: { view: next } });
      else reply({ action: "Validate", data: { ...asHostData(data), ...entries[String(view)] } });
    },
    // The first convention, and the formula that pays the patient's share.
    JumpToUiStep: (_request, reply) =>
      reply({ success: true, amcConventionIndex: 0, formulaIndex: 0, action: run.withoutConvention }),
    "SV-Api"({ action, inputData }, reply) {
      // 5.04 and 1 are the 40 % that the AMO leaves of 12.60 and 2.50: together 6.04, the
      // complementary's part with the usual acts.
      if (action === "STS_Tarification") return stsOf(phone.host).answerSts({ amounts: [5.04, 1] });
      // A later call overwrites this, so play returns the input of the last one.
      groups = JSON.parse(String(inputData));
      reply(cardReply({ G152: { P01: "crl", P02: "FSE" }, G162: { P01: "crl", P02: "DRE" } }));
    },
  };

  /** The invoicing steps come without a message. */
  function nextMove(): () => void {
    const message = phone.host.sent.find((sent) => sent.name in answers && !answered.has(sent));
    const { TheStepJumper: jumper, TheInvoiceStepContext: model, InvoiceStepWizard: wizard } = globals;
    answered.add(message);
    if (message) return () => answers[message.name]?.(message.request as Json, message.reply);
    // Throwing makes waitFor try again a little later: no message has come yet, and the current
    // step either needs one or has been played already.
    if (!jumper || !model || jumper.isPrescriptionJumper() || answered.has(jumper)) throw new Error("Nothing to do");
    answered.add(jumper);
    if (jumper.getStep() === InvoiceStep.InvoicingEntry) Object.assign(model, run.entry);
    // An invalid model leaves the step where it is. As the step counts as played, the wait then
    // runs out unless a message comes.
    return () => jumper.validateUiInput(model, (isValid) => isValid && wizard?.terminateCurrentStep({ goBack: false }));
  }

  phone.operations.startInvoicing(patient);
  const isSaving = () => phone.server.sent.length > 0;
  for (let move = 0; move < 40 && !isSaving(); move++) {
    // The move is chosen inside the wait but made outside it: an error thrown by an answer, such
    // as a wrong alert title, then fails the play at once instead of being retried.
    const make = await vi.waitFor(() => (isSaving() ? null : nextMove()), { interval: 2, timeout: 5000 });
    make?.();
  }
  expect(alerts).toEqual([]);
  const shown = [...phone.messages("ShowUi"), ...phone.messages("AlertOpen")].map(({ request }) => request);
  // Catches a missing value that was joined into a text on show or into a group.
  expect(textsOf([shown, groups]).filter((text) => /null|undefined|NaN/.test(text))).toEqual([]);
  return { invoice: single(phone.request("SaveInvoices").params._invoices as Invoice[]), groups };
}
