/*
 * Takes prescriptions through entry, saving and reopening, and checks what happens to treatments
 * that are already stored. A test usually opens an entry, has `store` save a first version,
 * reopens it by its Id with `edit`, answers views through `change` or `fill`, and compares what
 * `save` returns. Several tests alter the simulated server's records between the first save and
 * the reopening, which is how they get states that the views alone wouldn't give. Refusals show as
 * a false answer together with a text in `entry.alerts`. The nomenclature is shared between tests,
 * so a change to it has to be undone or made on a copy.
 */
import { randomUUID } from "node:crypto";
import { describe, expect, onTestFinished, test } from "vitest";
import { AllowancePriceLocation } from "../../src/codes/acts/AllowancePriceLocation.js";
import { SpecialityCode } from "../../src/codes/people/professionals/SpecialityCode.js";
import { CareDurationType } from "../../src/codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../src/codes/prescriptions/CareIntervalType.js";
import { CareLocationType } from "../../src/codes/prescriptions/CareLocationType.js";
import { cardNurse, hpExecuteIdOf } from "../../src/simulation/referenceData/nurse/professionals.js";
import { Entry, views } from "./Entry.js";
import type { Json } from "./json.js";
import { disease, type Visits } from "./User.js";

/**
 * Midnight without a time zone, as the engine's messages write dates: "02-20" becomes
 * "2021-02-20T00:00:00". The same text serves as answer and as expected value.
 */
const day = (monthAndDay: string) => `2021-${monthAndDay}T00:00:00`;

/**
 * Gives one interval per date, in the order of the arguments; without arguments the list is empty.
 */
const sessions = (...days: string[]) =>
  days.map((it) => ({ IntervalType: CareIntervalType.CalendarDates, PassingDate: day(it) }));

/** Stores a prescription with one treatment, on the first two days of March unless the answer says otherwise. */
async function store(entry: Entry, visits: Visits, answer: object = {}): Promise<Json> {
  // The order is that of the views: the risk is chosen in an entry that exists, and the treatment
  // is filled in before the save that returns the stored prescription.
  await entry.create();
  await entry.chooseRisk(disease);
  // The answer is spread last, so its values win over those of the default treatment.
  await entry.fill(views.newTreatment, { ...entry.user.treatment(visits, 2), ...answer });
  return entry.save();
}

/** Answers the view of the treatment at that place of the summary. */
const change = (entry: Entry, answer: object, index = 0): Promise<boolean> =>
  entry.fill(views.treatment, answer, entry.user.view.treatments[index].id);

test.each([
  [["BSI1", "IM"], {}],
  [["BSI1"], { careLocation: CareLocationType.IFIMultiPatientsSansIK }],
])("a stored prescription of %j with %j can be saved again", async (acts, answer) => {
  const entry = await Entry.open();
  const { Id } = await store(entry, { "08:00": acts }, answer);
  await entry.edit(Id);
  // A new date in the header gives the second save something to change. The same Id in the result
  // shows that the stored prescription was updated and no second one made.
  await entry.fill(views.header, { prescriptionDate: day("02-20") });
  expect(await entry.save(), `${entry.alerts}`).toMatchObject({ Id, PrescriptionDate: day("02-20") });
});

test("only a change of a stored treatment warns that its appointments are planned anew", async () => {
  const entry = await Entry.open();
  const { Id } = await store(entry, { "08:00": ["IM"] });
  const invoicing = { AllowancePriceLocation: AllowancePriceLocation.Metropolitan, InvoiceOnlyDoneRdv: true };
  await entry.host.call("initParams", { invoicing });
  await entry.edit(Id);
  // Adds a second treatment beside the stored one, so index 1 below is the new treatment and index
  // 0 the stored one.
  await entry.fill(views.newTreatment, entry.user.treatment({ "08:00": ["PLU"] }, 3, 10));
  // Five days that end on 14 March begin on the 10th; for the stored treatment below, five days
  // that end on 5 March begin on the 1st. Both changes lengthen a treatment, and they differ only
  // in whether it was stored.
  await change(entry, { careEndDate: day("03-14"), careDuration: 5 }, 1);
  // Has to be checked before the next change, since afterwards nothing would tell which of the two
  // treatments caused the warning.
  expect(entry.alerts).toEqual([]);
  await change(entry, { careEndDate: day("03-05"), careDuration: 5 });
  expect(entry.alerts).toEqual(["Replanification complète de l'ordonnance"]);
});

test("a stored act stays given twice at its hour, and only another act is given once", async () => {
  const entry = await Entry.open();
  const { Id } = await store(entry, { "08:00": ["IM", "PLU"] });
  // Sets the count on the server's own record, before `edit` reads it, so that both acts come back
  // as given twice.
  for (const care of entry.host.server.prescriptions.get(Id).Treatments[0].TreatmentCares) care.Counting = 2;
  await entry.edit(Id);
  await entry.jump(views.treatment, entry.user.view.treatments[0].id);
  const [im, plu] = entry.user.view.cares;
  // One care of each kind: IM is returned untouched, PLU keeps its other values but gets the act
  // PSG, and ISCI is new at the same hour. Hence the expected counts 2, 1 and 1: replacing the act
  // of a stored care loses its count.
  const cares = [im, { ...plu, ngap: entry.host.server.ngap("PSG") }, entry.user.care("08:00", "ISCI")];
  expect(await entry.answer({ cares })).toBe(true);
  const [{ TreatmentCares }] = (await entry.save()).Treatments;
  expect(TreatmentCares.map(({ Counting }: Json) => Counting)).toEqual([2, 1, 1]);
});

test("a treatment can be changed to sessions, and these planned, for a patient who has been absent", async () => {
  const entry = await Entry.open();
  const { Id } = await store(entry, { "08:00": ["IM"] });
  // The absence lies in January, well before the treatment in March. It is set after the first
  // save, so only the reopened prescription meets it.
  entry.patient.Absences = [{ Id: randomUUID(), StartDateTime: day("01-01"), EndDateTime: day("01-03") }];
  await entry.edit(Id);
  // Changes the kind of duration without naming any dates, and the save that follows has to
  // succeed with the sessions still unplanned. They are planned in a second edit.
  expect(await change(entry, { careDurationType: CareDurationType.Rdvs, careDuration: 4 })).toBe(true);
  expect(await entry.save(), `${entry.alerts}`).not.toBeNull();
  await entry.edit(Id);
  expect(await change(entry, { intervals: sessions("03-10", "03-12") }), `${entry.alerts}`).toBe(true);
  // The dates of the sessions live in the intervals alone, so the begin and end of the earlier
  // daily treatment must be gone.
  expect((await entry.save()).Treatments).toMatchObject([
    { CareBeginDate: null, CareEndDate: null, TreatmentIntervals: sessions("03-10", "03-12") },
  ]);
});

// An answer that leaves the intervals out and one that empties them have to end alike.
test.each([{}, { intervals: [] }])(
  "sessions that were stored with a daily rhythm lose it with the answer %j",
  async (answer) => {
    const entry = await Entry.open();
    const { Id } = await store(entry, { "08:00": ["IM"] });
    const [treatment] = entry.host.server.prescriptions.get(Id).Treatments;
    // Turns the stored daily treatment into sessions behind the engine's back. Its interval stays
    // as it was stored, which gives the mix of sessions and daily rhythm that the test needs.
    Object.assign(treatment, { CareDurationType: CareDurationType.Rdvs, CareBeginDate: null });
    await entry.edit(Id);
    await change(entry, answer);
    // The old interval is still sent, marked as deleted, and isn't just left out of the request.
    expect((await entry.save()).Treatments).toMatchObject([{ TreatmentIntervals: [{ isDeleted: true }] }]);
  },
);

describe("sessions of March", () => {
  // Sessions have no begin or end of their own, so both dates are null. The duration of 4 stays
  // above the two dates planned in `answer`, so not all sessions need a date.
  const inSessions = {
    careDurationType: CareDurationType.Rdvs,
    careDuration: 4,
    careBeginDate: null,
    careEndDate: null,
  };
  const answer = { ...inSessions, intervals: sessions("03-10", "03-12") };

  /** The simulated nomenclature is that of all tests. */
  function setRules({ host }: Entry, name: string, ...changes: object[]) {
    // Each new rule is a copy of the act's first rule with an Id of its own and the given changes.
    // The old list is kept and put back when the test ends, because later tests read the same act.
    const act = host.server.ngap(name);
    const { NgapRules } = act;
    onTestFinished(() => Object.assign(act, { NgapRules }));
    act.NgapRules = changes.map((values) => ({ ...NgapRules[0], Id: randomUUID(), ...values }));
  }

  // The two periods meet without a gap or an overlap: 31 March is the last day of the one and 1
  // April the first day of the other.
  const untilMarch = { EndApplicationDate: day("03-31") };
  const fromApril = { StartApplicationDate: day("04-01") };

  /** The nomenclature changes on 1 April, after the sessions were stored. */
  async function storeBefore(...later: object[]) {
    // The prescription is stored under the unchanged rules, and only then does the act's rule end
    // on 31 March. Without arguments no rule follows, so the act no longer exists from April on.
    const entry = await Entry.open();
    const { Id } = await store(entry, { "08:00": ["IM"] }, answer);
    setRules(entry, "IM", untilMarch, ...later.map((values) => ({ ...fromApril, ...values })));
    return { entry, Id };
  }

  const quotations = ({ Treatments }: Json): string[] =>
    Treatments[0].TreatmentCares.map(({ Cotation }: Json) => Cotation);

  test("keep their quotation, and only new ones take that of their day", async () => {
    const { entry, Id } = await storeBefore({ Coefficient: 1.5 });
    await entry.edit(Id);
    // An empty answer passes the view without touching the sessions of 10 and 12 March, so they
    // keep 1AMI1. The session of 20 April further down falls under the later rule, whose
    // coefficient of 1.5 gives 1AMI1.5.
    await change(entry, {});
    expect(quotations(await entry.save())).toEqual(["1AMI1"]);
    await entry.edit(Id);
    await change(entry, { intervals: sessions("04-20") });
    expect(quotations(await entry.save())).toEqual(["1AMI1.5"]);
  });

  test.each(["editOrConsultPrescription", "renewPrescription"] as const)(
    "outlive their act in %s, which gets no new ones",
    async (operation) => {
      const { entry, Id } = await storeBefore();
      await entry.edit(Id, operation);
      await entry.fill(views.header, { prescriptionDate: day("03-01") });
      expect(await change(entry, {}), `${entry.alerts}`).toBe(true);
      // One date without a rule is enough for a refusal: 10 March is still covered, 20 April
      // isn't.
      expect(await change(entry, { intervals: sessions("03-10", "04-20") })).toBe(false);
      expect(entry.alerts).toEqual(["Acte non applicable"]);
      // Goes on after the refusal, and the saved quotation shows that the refused dates left no
      // trace.
      await entry.passSteps();
      expect(quotations(await entry.save())).toEqual(["1AMI1"]);
    },
  );

  // In each row the added act has no rule for the treatment's days. In the first two, a session on
  // 10 March meets an act that begins in April; in the last, one on 10 April meets an act that
  // ended in March. The third row has no session yet, but IM ends before PLU begins, so no day
  // could suit both.
  test.each([
    [sessions("03-10"), {}, fromApril],
    [sessions("03-10"), untilMarch, fromApril],
    [[], untilMarch, fromApril],
    [sessions("04-10"), {}, untilMarch],
  ])("%j of an act with %j take no other with %j", async (intervals, first, added) => {
    const entry = await Entry.open();
    const { Id } = await store(entry, { "08:00": ["IM"] }, { ...inSessions, intervals });
    setRules(entry, "IM", first);
    setRules(entry, "PLU", added);
    await entry.edit(Id);
    await entry.jump(views.treatment, entry.user.view.treatments[0].id);
    // Keeps the stored act and adds PLU at the same hour, so the refusal concerns the two acts
    // together.
    const cares = [...entry.user.view.cares, entry.user.care("08:00", "PLU")];
    expect(await entry.answer({ cares })).toBe(false);
    expect(entry.alerts).toEqual(["Acte non applicable"]);
  });
});

test("a physiotherapist's sessions are stored with the professional of the settings", async () => {
  const entry = await Entry.open();
  const { host, user } = entry;
  const { Infirmier, MasseurKine } = SpecialityCode;
  // The server only has the tables of nurses, which stand for hers.
  const change = (text: string, from: SpecialityCode, to: SpecialityCode) =>
    JSON.parse(text, (name, value) => (/speciality/i.test(name) && value === from ? to : value));
  // Swaps the speciality on the way to the server and back again in its answer, so the server sees
  // a nurse while the engine sees a physiotherapist. Operations other than PerformPost get their
  // usual reply.
  host.meddler = async ({ name, json }, properReply) => {
    if (name !== "PerformPost") return [await properReply()];
    const answer = await host.server.answer(change(json, MasseurKine, Infirmier));
    return [{ status: "OK", data: JSON.stringify(change(answer, Infirmier, MasseurKine)) }];
  };
  // The copy keeps the change to the rules below out of the nomenclature that other tests read.
  const care: Json = structuredClone(user.care("09:00", "IM"));
  for (const rule of care.ngap.NgapRules) rule.TravelAllowanceForbidden = true;

  await host.call("initParams", { specialityCode: MasseurKine });
  await entry.create();
  await entry.chooseRisk(disease);
  // Makes two treatments of one session each, which is why two professionals are expected at the
  // end.
  for (const date of ["03-02", "03-05"])
    await entry.fill(views.newTreatment, { intervals: sessions(date), cares: [care] });
  const { Treatments } = await entry.save();
  expect(Treatments.map(({ CareBeginHpId }: Json) => CareBeginHpId)).toEqual(Array(2).fill(hpExecuteIdOf(cardNurse)));
});
