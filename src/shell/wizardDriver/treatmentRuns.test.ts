/*
 * Plays whole runs of the wizard from the phone's side against a simulated server, and compares
 * the invoices or the stored prescription with expectations written out as text or numbers.
 * openRun builds the phone, registers the server's answers and returns what a user can do; its
 * waiting helpers answer alerts and SV-Api messages while they wait. The summary is the hub: a
 * view is reached from it by a jump and comes back to it, and identifiers are read while it is on
 * show. The practice is reached through shared globals, so a test opens its run before anything
 * else.
 */
import { describe, expect, test, vi } from "vitest";
import { KilometerType } from "../../codes/acts/KilometerType.js";
import { QualifierCode } from "../../codes/acts/QualifierCode.js";
import { AmcSupportAction } from "../../codes/amc/AmcSupportAction.js";
import { EditingDiseaseSpecificity } from "../../codes/amo/EditingDiseaseSpecificity.js";
import { EditingRiskType } from "../../codes/amo/EditingRiskType.js";
import { eADRiFeatureLevel } from "../../codes/cards/eADRiFeatureLevel.js";
import { CareDurationType } from "../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../codes/prescriptions/CareIntervalType.js";
import { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { ePrescriptionType } from "../../codes/prescriptions/ePrescriptionType.js";
import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { first, last, single } from "../../foundation/lists/elements.js";
import { groupBy } from "../../foundation/lists/groupBy.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { AllowancePrice } from "../../records/acts/prices/AllowancePrice.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { notDeleted } from "../../records/prescriptions/deletion.js";
import { InvoicingParameter } from "../../records/settings/InvoicingParameter.js";
import { globals } from "../../shared.js";
import { getOrCreateItemsMockOptions } from "../../simulation/answers/amoMockOptions.js";
import { answerTo } from "../../simulation/answers/answerTo.js";
import * as invoiceAnswers from "../../simulation/answers/invoiceMockOptions.js";
import { getLocalityFromNameOrCreateItMockOptions } from "../../simulation/answers/localityMockOptions.js";
import { cardNurse, hpExecuteIdOf } from "../../simulation/referenceData/nurse/professionals.js";
import { PrescriptionSaverMocker } from "../../simulation/server/PrescriptionSaverMocker.js";
import type { PrescriptionSavingInfo } from "../../wizard/workflows/queries/PrescriptionSavingInfo.js";
import { type Json, readPatient } from "./coverRuns.fixture.js";
import { act, asHostData, openPhone, prescriber } from "./phone.fixture.js";
import { onShow } from "./stepOnShow.js";

const summary = "PW_PrescriptionSummary";

/** Midnight of a day of March 2021, whose first is a Monday, as a host writes it. */
const march = (day: number) => `2021-03-${String(day).padStart(2, "0")}T00:00:00`;
/**
 * The act needs seconds, so "08:00" becomes "08:00:00". The values are spread last and could
 * replace the hour.
 */
const at = (time: string, name: string, values: Json = {}) => act(name, { hour: `${time}:00`, ...values });

/** At home, every day from the first to the last. */
const daily = (cares: Json[], from = 1, to = from, values: Json = {}): Json => ({
  cares,
  careLocation: CareLocationType.Domicile,
  careOnPublicHoliday: true,
  careBeginDate: march(from),
  careEndDate: march(to),
  careDuration: to - from + 1,
  ...values,
});

/** "7 08:00 AMI/F 11.65, IFA 2.5": the day and time of a visit, and each line with its increase and its fee. */
function describeVisits({ InvoiceItems }: Invoice): string[] {
  // The key holds the day of the month without the month, so visits of 1 March and 1 April at the
  // same time would fall together. The periods described here stay within one month. Hours are
  // local, which lets the case of the clock change expect 08:00 on all three days.
  const visits = groupBy(InvoiceItems, ({ RdvDate }) => `${RdvDate.getDate()} ${RdvDate.toTimeString().slice(0, 5)}`);
  return visits.map(({ key, items }) => {
    const lines = items.map(
      (line) => `${[line.AllowanceCode, line.IncreaseCode].filter(Boolean).join("/")} ${line.TotalAmount}`,
    );
    return `${key} ${lines.join(", ")}`;
  });
}

/** A phone with a server that stores and invoices. `buttons` answer the alerts in turn, and the first one any other. */
function openRun(InvoicingType = SecureType.Paper, buttons: string[] = []) {
  // openPhone has just set paper invoicing, so the parameters below must be assigned after it for
  // InvoicingType to win.
  const phone = openPhone();
  const HpExecuteId = hpExecuteIdOf(cardNurse);
  // The expected visits contain MAU and MCI lines that no test enters; they depend on these two
  // settings.
  const increases = { AutomaticMauAddingAllowed: true, AutomaticMciAddingAllowed: true };
  Object.assign(phone.config.prescriptionParams ?? {}, { InvoicingType, HpExecuteId, ...increases });
  InvoicingParameter.current().ADRiFeatureLevel = eADRiFeatureLevel.Deactivated;

  const nurse = single(phone.editingContext.hpExecutes, ({ Id }) => Id === HpExecuteId);
  const saver = new PrescriptionSaverMocker();
  const save = async ({ _prescriptionSavingInfo: info }: { _prescriptionSavingInfo: PrescriptionSavingInfo }) => {
    // The store must have its prescription before the nurse can be put on the treatments, so the
    // saver runs first. onShow, borrowed from the shell, throws if there is still none.
    const answer = await saver.savePrescription(info);
    // The nurse doesn't travel with a treatment: a server finds her by her identifier.
    for (const treatment of onShow(saver.serverPrescription).Treatments) treatment.CareBeginHp = nurse;
    return answer;
  };
  // One list for the whole run: invoices of a second sending would be added to the first, and a
  // test that takes a single one would then fail.
  const saved: Invoice[] = [];
  // A first save and a replacement go through the same function, so stored() gives the latest
  // prescription in both cases.
  phone.server.mocks.push(
    saver.getPerformPostMockOptions(),
    answerTo("Invoice/SavePrescription", save),
    answerTo("Invoice/ReplacePrescription", save),
    invoiceAnswers.getLockNextInvoiceCountMockOptions(),
    answerTo("Invoice/SaveInvoices", ({ _invoices }: { _invoices: Invoice[] }) => {
      saved.push(..._invoices);
      return { Item: _invoices };
    }),
    invoiceAnswers.getAssertInvoicesExistenceMockOptions(),
    getOrCreateItemsMockOptions(),
    getLocalityFromNameOrCreateItMockOptions(),
  );

  // Messages are remembered by identity, because answerHost runs again at each poll over the full
  // list of what was sent. Without this set an alert would be pressed several times and would use
  // up buttons meant for later ones.
  const answered = new Set<unknown>();
  const toPress = [...buttons];
  const formatted = { Result: 0, ApiResult: 0, OS: 1, Data: { G152: { P01: "crl", P02: "FSE" } } };
  function answerHost(): void {
    // The filter takes its list before the loop starts, so a message that is sent in reply to a
    // press waits for the next poll. A message is marked before it is answered, so a press that
    // throws isn't repeated.
    for (const message of phone.host.sent.filter((each) => !answered.has(each))) {
      answered.add(message);
      // Buttons are used in order of the alerts, not matched by title. Once they run out, the
      // first button of the alert is pressed, and an unexpected alert shows up only where a test
      // compares the titles.
      if (message.name === "AlertOpen") phone.host.press(toPress.shift() ?? first(phone.alert().buttonsText));
      if (message.name === "SV-Api") message.reply(formatted);
    }
  }
  // Answering belongs inside the retried function: the awaited state may lie behind an alert, and
  // a wait that only checked would then run out after five seconds. A check signals "not yet" by
  // throwing.
  const reach = (check: () => void) =>
    vi.waitFor(
      () => {
        answerHost();
        check();
      },
      { interval: 1, timeout: 5000 },
    );
  // The titles of the alerts are the failure message, so a run that is stuck tells which alerts
  // came up on the way.
  const reachView = (view: string) => reach(() => expect(phone.view().view, phone.titles().join()).toBe(view));

  async function fill(view: string, changes: Json, id?: unknown): Promise<void> {
    await phone.jump(view, id);
    await reachView(view);
    // The views are counted before the answer, so that only later ones are compared. The summary
    // that was shown before the jump can't pass for the return, and a refused entry that shows
    // something else, or nothing, fails here.
    const shown = phone.views().length;
    await phone.validate(changes);
    await reach(() => expect(phone.views().slice(shown)).toEqual([summary]));
  }

  async function showInvoices(): Promise<void> {
    await phone.answer("Validate");
    // No view of the phone is awaited here: the step is read from the published jumper, which is
    // null while no step is on show, hence the optional access.
    await reach(() => expect(globals.TheStepJumper?.getStep()).toBe(InvoiceStep.ShowInvoices));
  }

  async function end(): Promise<void> {
    await reachView("PW_PrescriptionSaved");
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
    // Looks for texts whose values were not filled in, such as "{0}" or "undefined". A null field
    // is written ":null" in JSON and is allowed; a null inside a sentence follows another
    // character and is caught.
    expect(JSON.stringify(phone.alerts())).not.toMatch(/undefined|NaN|[^:]null|&lt;|%l|\{\d\}/);
  }

  // Reads the view on show at the moment of the call, so it works at the summary, whose data holds
  // these lists, and not inside a treatment's view.
  const idsIn = (list: string) => (phone.view().data[list] as Json[]).map(({ id }) => id);
  return {
    ...phone,
    fill,
    showInvoices,
    stored: () => onShow(saver.serverPrescription),
    treatmentIds: () => idsIn("treatments"),
    // single expects exactly one agreement in the summary, so this suits runs with one act that
    // asks for it.
    fillAgreement: (answer: Json) => fill("PW_EditTreatmentAgreement", answer, single(idsIn("agreements"))),
    /** Enters a prescription for a disease, without a complementary, into the run that has just started. */
    async enter(treatments: Json[], header: Json = {}): Promise<void> {
      await fill("PW_EditPrescriptionHeader", {
        prescriptionDate: march(1),
        isolatedCare: false,
        prescriber,
        ...header,
      });
      // Each fill ends at the summary, from which the next one jumps, so these entries can't run
      // in parallel.
      await fill("PW_SelectAmcSupportAction", { amc: AmcSupportAction.IgnoreAmcSupport, thirdPayingMode: false });
      await fill("PW_EditAmoSupportedCareType", {
        editingRiskType: EditingRiskType.Disease,
        editingDiseaseSpecificity: EditingDiseaseSpecificity.Other,
      });
      for (const treatment of treatments) await fill("PW_CreateTreatment", treatment);
    },
    // For runs that end without invoices: after the summary is validated, the next view awaited is
    // that of the saved prescription. A run begun with startInvoicing passes through the invoices
    // and needs invoiceAll.
    async save(): Promise<void> {
      await phone.answer("Validate");
      await end();
    },
    /** From the summary to the end. Gives the invoices that the server has received. */
    async invoiceAll(): Promise<Invoice[]> {
      await showInvoices();
      // The step is left forward only if its model is valid. Otherwise nothing moves, and the wait
      // in end fails with the titles of the alerts.
      onShow(globals.TheStepJumper).validateUiInput(onShow(globals.TheInvoiceStepContext), (isValid) => {
        if (isValid) onShow(globals.InvoiceStepWizard).terminateCurrentStep({ goBack: false });
      });
      await end();
      return saved;
    },
  };
}

type Run = ReturnType<typeof openRun>;

/**
 * What is left out has a meaning: no patient gives the practice's default one, and no alerts means
 * that none may appear. The visits are those of one single invoice.
 */
interface Case {
  patient?: Parameters<Run["patient"]>[0];
  locality?: Json;
  header?: Json;
  treatments: Json[];
  /** Every alert that is to come, with the button that the user presses. */
  alerts?: [title: string, button: string][];
  visits: string[];
}

/**
 * Aged 96 in March 2021, so the packages raise no R2bis alert, unlike the case of a patient under
 * 90. Birthdays are written day first: the child of "02/03/2014" turns seven on 2 March, and loses
 * MIE on that day.
 */
const aged96 = { Birthday: "01/01/1925" };
const night = { nightIncrease: true };
const injection = "AMI 3.15, IFA 2.5, MAU 1.35";
/**
 * The Sunday increase is 8.50 on the act's own line: 3.15 + 8.50 = 11.65. The travel and MAU stay
 * as on a weekday.
 */
const sundayInjection = "AMI/F 11.65, IFA 2.5, MAU 1.35";
/**
 * The second act counts half, 3.15 / 2 = 1.575, rounded to 1.58, and the visit has one travel fee
 * and no MAU, in all 21.68. Apart, the injection costs 7.00 and the dressing 12.60 + 2.50 + 5 =
 * 20.10, in all 27.10. The difference is the 5,42 € in the title of the alert on close passages.
 */
const dressingAndInjection = "AMI 12.6, AMI 1.58, IFA 2.5, MCI 5";
/**
 * Makes one interval per value, under the field that this kind of interval reads. With
 * PassingDayOfWeek and [1, 0] it gives two intervals, Monday and Sunday, which fall on 1 and 7
 * March.
 */
const rhythm = (IntervalType: CareIntervalType, field: string, values: unknown[]) =>
  values.map((value) => ({ IntervalType, [field]: value }));

// biome-ignore format: one visit a line
const cases = (): Record<string, Case> => ({
  "a package is due once a day, its IFI and kilometres at each visit, and an injection beside it is half an AMX": {
    patient: { ...aged96, kilometers: 10 },
    treatments: [daily([at("08:00", "BSB"), at("08:00", "IM"), at("21:00", "BSB", night)], 7)],
    visits: ["7 08:00 BSB 18.2, AMX 1.58, IFI/F 11, IK 2.1", "7 21:00 IFI/N 11.65, IK 2.1"],
  },
  "an assessment and the package of another treatment share one trip": {
    patient: aged96,
    treatments: [daily([at("08:00", "BSI1")]), daily([at("08:00", "BSC")], 1, 2)],
    visits: ["1 08:00 DI 25, BSC 28.7, IFI 2.5", "2 08:00 BSC 28.7, IFI 2.5"],
  },
  "a package for a patient under 90 is forced once for all its days": {
    treatments: [daily([at("08:00", "BSA")], 1, 2)],
    alerts: [["R2bis", "Forcer cette règle"]],
    visits: ["1 08:00 BSA 13, IFI 2.5", "2 08:00 BSA 13, IFI 2.5"],
  },
  "sessions of nursing care are all due, with one Sunday increase a visit": {
    treatments: [daily([at("08:00", "NUR1"), at("08:00", "NUR1"), at("18:00", "NUR1"), at("18:00", "PLU")], 7)],
    visits: ["7 08:00 AIS/F 16.45, AIS 7.95, IFA 2.5", "7 18:00 AIS/F 16.45, AMX 12.6, IFA 2.5, MCI 5"],
  },
  "a child's increase ends on the seventh birthday": {
    patient: { Birthday: "02/03/2014" },
    treatments: [daily([at("08:00", "IM")], 1, 2)],
    visits: [`1 08:00 ${injection}, MIE 3.15`, `2 08:00 ${injection}`],
  },
  "a remote consultation at home": {
    header: { type: ePrescriptionType.RemoteInspection },
    treatments: [daily([at("08:00", "TLD")])],
    visits: ["1 08:00 TLD 15, IFA 2.5"],
  },
  "at the office no travel is due": {
    patient: { kilometers: 10 },
    treatments: [daily([at("08:00", "IM"), at("08:00", "PLU")], 1, 1, { careLocation: CareLocationType.Cabinet })],
    visits: ["1 08:00 AMI 12.6, AMI 1.58"],
  },
  "the fixed distance is taken off the main kind of road only": {
    patient: { kilometers: 6 },
    locality: { KilometersMainType: KilometerType.Montain, KilometersNumberMontain: 10 },
    treatments: [daily([at("08:00", "IM"), at("08:00", "PLU")])],
    visits: ["1 08:00 AMI 12.6, AMI 1.58, IFA 2.5, IK 2.1, IKM 4, MCI 5"],
  },
  "an excess fee is added, and a free act brings no travel and no paid increase": {
    treatments: [daily([
      at("08:00", "IM", { costQualifier: QualifierCode.ExigenceMalade, excessAmount: 5 }),
      at("12:00", "PLU", { costQualifier: QualifierCode.ActeGratuit }),
    ])],
    visits: ["1 08:00 AMI 8.15, IFA 2.5, MAU 1.35", "1 12:00 AMI 0, MCI 0"],
  },
  "close passages are merged on every day after one question": {
    treatments: [daily([at("08:00", "IM"), at("09:00", "PLU")], 1, 2)],
    alerts: [["Risque de surfacturation pour 5,42 €", "Regrouper les actes à 09:00"]],
    visits: [`1 09:00 ${dressingAndInjection}`, `2 09:00 ${dressingAndInjection}`],
  },
  "close passages that the user keeps apart": {
    treatments: [daily([at("08:00", "IM"), at("09:00", "PLU")])],
    alerts: [["Risque de surfacturation pour 5,42 €", "Continuer, je vérifierai avant d'enregistrer la facture"]],
    visits: [`1 08:00 ${injection}`, "1 09:00 AMI 12.6, IFA 2.5, MCI 5"],
  },
  "every third day": {
    treatments: [daily([at("08:00", "IM")], 1, 8, { intervals: rhythm(CareIntervalType.IntervalInDays, "IntervalInDays", [3]) })],
    visits: [`1 08:00 ${injection}`, `4 08:00 ${injection}`, `7 08:00 ${sundayInjection}`],
  },
  "a week of Mondays and Sundays": {
    treatments: [daily([at("08:00", "IM")], 1, 7, {
      careDurationType: CareDurationType.Weeks,
      careDuration: 1,
      intervals: rhythm(CareIntervalType.WeekDays, "PassingDayOfWeek", [1, 0]),
    })],
    visits: [`1 08:00 ${injection}`, `7 08:00 ${sundayInjection}`],
  },
  "chosen dates": {
    treatments: [daily([at("08:00", "IM")], 1, 9, { intervals: rhythm(CareIntervalType.CalendarDates, "PassingDate", [march(1), march(9)]) })],
    visits: [`1 08:00 ${injection}`, `9 08:00 ${injection}`],
  },
  "three acts, from an evening on": {
    treatments: [daily([at("18:00", "IM"), at("08:00", "IM")], 1, 2, { careDurationType: CareDurationType.Acts, careDuration: 3 })],
    visits: [`1 18:00 ${injection}`, `2 08:00 ${injection}`, `2 18:00 ${injection}`],
  },
  "sessions at their own times": {
    treatments: [daily([at("08:00", "IM")], 2, 5, {
      careDurationType: CareDurationType.Rdvs,
      careDuration: 2,
      intervals: rhythm(CareIntervalType.CalendarDates, "PassingDate", ["2021-03-02T09:00:00", "2021-03-05T17:00:00"]),
    })],
    visits: [`2 09:00 ${injection}`, `5 17:00 ${injection}`],
  },
  "the Sunday when the clocks go forward": {
    header: { prescriptionDate: "2020-03-01T00:00:00" },
    treatments: [daily([at("08:00", "IM")], 1, 3, { careBeginDate: "2020-03-28T00:00:00", careEndDate: "2020-03-30T00:00:00" })],
    visits: [`28 08:00 ${injection}`, `29 08:00 ${sundayInjection}`, `30 08:00 ${injection}`],
  },
});

test.each(Object.entries(cases()))(
  "%s",
  async (_name, { patient, locality, header, treatments, alerts = [], visits }) => {
    // The buttons go in by position, so the alerts of a case must be listed in the order in which
    // they appear.
    const run = openRun(
      SecureType.Paper,
      alerts.map(([, button]) => button),
    );
    const invoiced = run.patient(patient);
    // The distances by kind of road belong to the locality and not to the patient, so they are set
    // on it, before the run starts. For a patient without a locality they would go to an object
    // that is thrown away.
    Object.assign(invoiced.Locality ?? {}, locality);
    run.operations.startInvoicing(invoiced);
    await run.enter(treatments, header);
    expect(describeVisits(single(await run.invoiceAll()))).toEqual(visits);
    // Compares the whole list, so a missing alert fails as much as one too many, which openRun
    // would have answered silently with its first button.
    expect(run.titles()).toEqual(alerts.map(([title]) => title));
  },
);

describe("an entry that is corrected", () => {
  test("of three treatments one is changed, one deleted, and one left as it was", async () => {
    const run = openRun();
    run.operations.startInvoicing(run.patient());
    await run.enter([daily([at("08:00", "IM")]), daily([at("12:00", "PLU")]), daily([at("18:00", "IM")])]);
    // Identifiers are taken once, in the order of entry, before a deletion can shift the positions
    // in the list.
    const [changed, deleted, left] = run.treatmentIds();
    await run.fill("PW_EditTreatment", daily([at("07:00", "PLU"), at("07:00", "IM")], 2), changed);
    // Deleting and going back carry no data, so they are plain answers and not a fill. Both lead
    // to the summary, but only the deletion counts as a change there.
    await run.jump("PW_EditTreatment", deleted);
    await run.answer("Delete");
    await run.jump("PW_EditTreatment", left);
    await run.answer("Back");
    expect(describeVisits(single(await run.invoiceAll()))).toEqual([
      `1 18:00 ${injection}`,
      `2 07:00 ${dressingAndInjection}`,
    ]);
  });

  test("back from the invoices, a treatment is added, and the agreement still goes with its act", async () => {
    const run = openRun();
    run.operations.startInvoicing(run.patient());
    await run.enter([daily([at("08:00", "PLU", { ap: true })])]);
    await run.fillAgreement({ response: "4", sentDate: march(1) });
    await run.showInvoices();
    // Leaves the invoices backward, before any is sent, so the server later receives one invoice
    // and not two.
    onShow(globals.InvoiceStepWizard).terminateCurrentStep({ goBack: true });
    await run.fill("PW_CreateTreatment", daily([at("08:00", "IM")]));
    const invoice = single(await run.invoiceAll());
    expect(describeVisits(invoice)).toEqual([`1 08:00 ${dressingAndInjection}`]);
    // The first two lines are the dressing at 12.60, which has the agreement, and the added
    // injection at 1.58, which must not inherit it. The travel and MCI lines that follow aren't
    // compared.
    expect(invoice.InvoiceItems.slice(0, 2).map((line) => line.TreatmentCareAgreement?.ResponseCode)).toEqual([
      "4",
      undefined,
    ]);
  });
});

test("electronic invoices end at 200 lines and at a new tariff, and no act is lost or doubled", async () => {
  const run = openRun(SecureType.SV_Visite);
  const prices = run.editingContext.allowancePrices;
  const travel = single(prices, ({ AllowanceCode }) => AllowanceCode === "IFA");
  // The new IFA price is added beside the old one and applies from 1 March, since months count
  // from 0. It must be there before the run starts pricing, and is 0.25 above the former 2.50.
  prices.push(
    buildWithProperties({ ...travel, Id: "new", ApplicationDate: new Date(2021, 2, 1), Price: 2.75 }, AllowancePrice),
  );
  run.operations.startInvoicing(await readPatient(run, {}));
  const careBeginDate = "2021-02-01T00:00:00";
  const thrice = ["08:00", "12:00", "18:00"].map((time) => at(time, "IM"));
  // The helper's end stays 2 March while the start is moved to 1 February, so the duration must be
  // given too: 28 + 2 = 30 days, where the helper would have counted 2. The prescription is dated
  // back as well, or it would be later than the first care.
  await run.enter([daily(thrice, 1, 2, { careBeginDate, careDuration: 30 })], { prescriptionDate: careBeginDate });

  const invoices = await run.invoiceAll();
  // A day has nine lines and costs 21.00, a Sunday 25.50 more.
  expect(invoices.map(({ InvoiceItems, TotalAmount }) => [InvoiceItems.length, TotalAmount])).toEqual([
    [198, 538.5],
    [54, 151.5],
    [18, 43.5],
  ]);
  expect(new Set(invoices.map(({ InvoiceNumber }) => InvoiceNumber)).size).toBe(3);
  expect(run.messages("SV-Api")).toHaveLength(3);
  expect(run.titles()).toEqual([]);
});

describe("a stored prescription", () => {
  async function store() {
    const run = openRun();
    run.operations.createPrescription(run.patient());
    const dressing = at("21:00", "PLU", {
      ...night,
      ap: true,
      costQualifier: QualifierCode.ExigenceMalade,
      excessAmount: 3,
    });
    await run.enter([daily([at("08:00", "IM"), dressing], 1, 10)]);
    await run.fillAgreement({ response: "4", sentDate: march(1) });
    await run.save();
    const { Id, Treatments } = run.stored();
    // Looks the act up at each call, because a later save or a renewal changes what is stored.
    // Deleted acts are left out first, as they may stand after the dressing.
    const dressingOf = () => last(notDeleted(single(run.stored().Treatments).TreatmentCares));
    const ids = { prescription: Id, treatment: single(Treatments).Id, care: dressingOf().Id };
    // The stamp makes the prescription look like one that a server has stored, as the phone's own
    // edit does.
    run.stored().TimeStampDatas = "v1";
    return { run, ids, dressingOf };
  }
  // The "N" comes from the night increase that was entered as a flag.
  const asEntered = { IncreaseCode: "N", CostQualifier: QualifierCode.ExigenceMalade, ExcessAmount: 3 };

  test("is edited under its identifiers, and an act that stays keeps all that was entered", async () => {
    const { run, ids, dressingOf } = await store();
    run.operations.editOrConsultPrescription(run.stored());
    await run.jump("PW_EditTreatment", ids.treatment);
    // Drops the injection, the first of the two acts, and sends the dressing back just as the view
    // gave it, so that whatever the host's copy loses would show after the save.
    await run.validate({ cares: (asHostData(run.view().data).cares as Json[]).slice(1) });
    await run.save();
    expect(run.stored()).toMatchObject({ Id: ids.prescription, Treatments: [{ Id: ids.treatment }] });
    // The removed injection stays in the treatment, marked as deleted, behind the dressing that
    // was kept.
    expect(single(run.stored().Treatments).TreatmentCares.map(({ isDeleted }) => isDeleted)).toEqual([false, true]);
    expect(dressingOf()).toMatchObject({ ...asEntered, Id: ids.care, TreatmentCareAgreement: { ResponseCode: "4" } });
  });

  test("is renewed as new records, with an agreement of its own", async () => {
    const { run, ids, dressingOf } = await store();
    // Must be read before the renewal is saved, since dressingOf would then find the new act.
    const oldAgreementId = dressingOf().TreatmentCareAgreementId;
    run.operations.renewPrescription(run.stored());
    await run.fill("PW_EditPrescriptionHeader", { prescriptionDate: march(10), prescriber });
    const period = { careBeginDate: march(11), careEndDate: march(13), careDuration: 3 };
    // The treatment's identifier comes from the summary and not from ids, because the renewed
    // treatment is a new record.
    await run.fill("PW_EditTreatment", period, single(run.treatmentIds()));
    // The answer differs from the stored "4", so the last check can tell the new agreement from a
    // copy of the old one.
    await run.fillAgreement({ response: "0", sentDate: march(10) });
    await run.save();
    const { Id, Treatments } = run.stored();
    const oldIds = [...Object.values(ids), oldAgreementId];
    const newIds = [Id, single(Treatments).Id, dressingOf().Id, dressingOf().TreatmentCareAgreementId];
    // Prescription, treatment, act and agreement give four old identifiers and four new ones; one
    // that is used again would leave seven.
    expect(new Set([...oldIds, ...newIds]).size).toBe(8);
    expect(single(Treatments).CareBeginDate).toEqual(new Date(2021, 2, 11));
    expect(dressingOf()).toMatchObject({ ...asEntered, TreatmentCareAgreement: { ResponseCode: "0" } });
  });
});
