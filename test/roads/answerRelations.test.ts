/*
 * Enters random answers and compares two roads that must end alike, so no expected results are
 * written down. A refused answer must leave what no answer leaves, a changed answer must count as
 * if only the second had been given, and a stored prescription that is walked through must send
 * what it sends untouched. A random history is entered first, then the answers under test, all
 * drawn from one table by view. The runs of a situation share one opened Entry, so each road
 * begins by creating a prescription or editing a stored one.
 */
import fc from "fast-check";
import { describe, expect, test } from "vitest";
import { AmcManagementType } from "../../src/codes/amc/AmcManagementType.js";
import { AmcSupportAction } from "../../src/codes/amc/AmcSupportAction.js";
import { BeneficiaryAmoServiceCode as Service } from "../../src/codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType } from "../../src/codes/amc/CmuOrAmeType.js";
import { EditingAldQuestionResponse as Ald } from "../../src/codes/amo/EditingAldQuestionResponse.js";
import { EditingDiseaseSpecificity as Specificity } from "../../src/codes/amo/EditingDiseaseSpecificity.js";
import { EditingRiskType as Risk } from "../../src/codes/amo/EditingRiskType.js";
import { ePrescriptionType } from "../../src/codes/prescriptions/ePrescriptionType.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { accident, acsService, cards, Entry, type Situation, views } from "./Entry.js";
import type { Json } from "./json.js";
import { insurerCode, prescriber } from "./PracticeServer.js";
import { attestation, disease } from "./User.js";

/** ANSWER_RUNS=500 searches further, with a new seed each time. */
const longRuns = Number(process.env.ANSWER_RUNS);
/**
 * The fixed seed draws the same three inputs each time. endOnFailure reports the first failing
 * input as it is, without shrinking it, which would replay many roads.
 */
const runs = longRuns ? { numRuns: longRuns, endOnFailure: true } : { numRuns: 3, seed: 50, endOnFailure: true };
/**
 * Zero turns the time limit off for the long searches.
 */
const timeout = longRuns ? 0 : 60_000;

const { Paper, SV_Degraded } = SecureType;

/**
 * Each situation gets its own group of tests and one Entry for all of them.
 */
const situations: Record<string, Situation> = {
  "a card, and a mutual on file": { hasMutual: true },
  "a card with an ALD": { card: cards.ald },
  "a card with a maternity and an ALD": { card: cards.maternity },
  "a pension and a service on file": { onFile: { WarPensioner: true, ...acsService } },
  "paper, a local plan and a service": { secureType: Paper, card: cards.localPlan, onFile: acsService },
  "degraded, with an ALD": { secureType: SV_Degraded, card: cards.ald },
};

/**
 * Picks evenly among its arguments, so a value that is repeated comes up more often: Risk.Disease
 * stands twice among six and is drawn in a third of the cases.
 */
const some = fc.constantFrom;
const on = (day: string) => `${day}T00:00:00`;
const [past, later, future] = [on("2021-01-10"), on("2021-02-10"), on("2022-01-01")];
/**
 * Besides plain dates it gives none at all and one in another notation.
 */
const date = some(past, later, future, null, "10/01/2021");
/**
 * Each field may be missing, so an answer can change anything from nothing to all of them.
 */
const changes = (fields: Record<string, fc.Arbitrary<unknown>>) => fc.record(fields, { requiredKeys: [] });
const mutual = (fields: object) => attestation({ AmcCode: insurerCode, ...fields });
/**
 * One shared object, because changesOfMind recognises it by identity. Its rights end on 10 January
 * 2021 instead of 31 December.
 */
const closedMutual = mutual({ RightsPeriodEnd: past });

/**
 * The possible answers by view, acceptable and unacceptable ones mixed. For the AMO view five
 * parts are drawn and merged, the later winning: an ALD from 10 January 2021 to 1 January 2022 in
 * the first part is turned round if the second part, in one case of four, brings the same dates
 * reversed.
 */
const answers: Record<string, fc.Arbitrary<object>> = {
  [views.header]: changes({
    prescriptionDate: some(later, on("1960-01-01"), "soon"),
    isolatedCare: fc.boolean(),
    type: some(ePrescriptionType.Standard, ePrescriptionType.RemoteInspection, null),
    preventionFlag: fc.boolean(),
    toRenew: fc.boolean(),
    prescriber: some(null, { ...prescriber, Id: "unknown" }),
  }),
  [views.amo]: fc
    .tuple(
      some(
        {},
        { aldBeneficiary: false },
        { aldBeneficiary: false, amoCoverageText: "Non exonéré", useVitaleCoverage: false },
        { aldBeneficiary: true, aldBegin: past, aldEnd: future },
      ),
      some({}, {}, {}, { aldBeneficiary: true, aldBegin: future, aldEnd: past }),
      some(
        {},
        { amoServiceCode: Service.None, amoServiceBegin: null, amoServiceEnd: null },
        { amoServiceCode: Service.CmuOperatedByAmo, amoServiceBegin: past, amoServiceEnd: future },
        { amoServiceCode: Service.AcsTpiA, amoServiceBegin: future, amoServiceEnd: past },
      ),
      changes({
        warPensioner: fc.boolean(),
        childRealBirthDate: some(later, later, null, future),
        useVitaleCoverage: fc.boolean(),
        thirdPayingMode: fc.boolean(),
      }),
      some({}, {}, { localPlan: false, amoCoverageText: "100 % toutes prestations" }),
    )
    .map((parts) => Object.assign({}, ...parts)),
  [views.amc]: some(
    { amc: AmcSupportAction.IgnoreAmcSupport, thirdPayingMode: false },
    { amc: AmcSupportAction.SelectAttestationAmo, thirdPayingMode: true },
    { amc: AmcSupportAction.SelectPatientFileAmc, amcSupport: null, thirdPayingMode: true },
    { amc: AmcSupportAction.EditPrescriptionAmcSupport, amcSupport: null },
    mutual({}),
    closedMutual,
    mutual({ ManagementType: AmcManagementType.None }),
    attestation({ CmuOrAmeType: CmuOrAmeType.CmuC, ManagementType: AmcManagementType.Single }),
  ),
  [views.maternity]: fc.record({ maternitySpecificQuestionResponse: fc.boolean(), pregnancyPresumedDate: date }),
  [views.ald]: fc.record({ aldSpecificQuestionResponse: some(Ald.AllAldCare, Ald.AnyAldCare, Ald.NoAldCare) }),
  [views.risk]: fc.record({
    editingRiskType: some(
      Risk.Disease,
      Risk.Disease,
      Risk.PrivacyAccident,
      Risk.Maternity,
      Risk.WorkAccident,
      Risk.FreeCare,
    ),
    editingDiseaseSpecificity: some(
      Specificity.Other,
      Specificity.AllAld,
      Specificity.Particular,
      Specificity.Prevention,
      Specificity.CmuC,
    ),
    privacyAccidentDate: fc.oneof(some(past), date),
    pregnancyPresumedDate: fc.oneof(some(past), date),
  }),
  [views.accident]: fc.record({
    atDate: date,
    amoCodeExists: fc.boolean(),
    regimeCode: some("01", "02", "0"),
    caisseCode: some("751", "7"),
    centreCode: some("0001"),
    atNumberExists: fc.boolean(),
    atNumber: some("12", ""),
  }),
  [views.freeCare]: fc.record({ smgAmount: some(0, -5, 80) }),
  [views.agreement]: fc.record({ sentDate: fc.oneof(some(on("2021-03-01")), date), response: some(0, 1, 2) }),
};

/**
 * The view must be a key of the table above; the cast does not check it.
 */
const answerTo = (view: string) => answers[view] as fc.Arbitrary<object>;

/** What is entered before the answers under test. A refused part of it is simply left out. */
const history = fc.record({
  amo: fc.option(answerTo(views.amo), { freq: 2 }),
  amc: fc.option(answerTo(views.amc), { freq: 2 }),
  ald: answerTo(views.ald),
  risk: answerTo(views.risk),
  isAld: fc.boolean(),
});

/**
 * The type of the values that an arbitrary draws, so that the types below follow its definition.
 */
type ValueOf<Source> = Source extends fc.Arbitrary<infer Value> ? Value : never;
type History = ValueOf<typeof history>;

/**
 * The button to choose for each question, by its title. enter sets these anew, since the Entry is
 * shared between runs.
 */
const agreeing = { "Acte en rapport": "Non" };
/**
 * In force only while a tested answer is given, so that a question can end in a refusal.
 */
const declining = {
  "Présentation d'un feuillet": "Non",
  "Poursuivre sans feuillet": "Non",
  "Absence de prise en charge ALD": "Arrêter",
  "Droits de la complémentaire": "Corriger",
  "Montant de prise en charge": "Non",
  "Acte saisi": "Annuler",
};

/** The host offers only what the view lists. */
function isOffered(
  { user: { view } }: Entry,
  { editingRiskType: risk, editingDiseaseSpecificity, amc }: Json,
): boolean {
  // An answer for the complementary is judged by its action alone.
  if (amc !== undefined) return !view.unavailableAmcs.includes(amc);
  // Answers for other views name neither an action nor a risk and count as offered.
  if (risk === undefined) return true;
  const specificities = view.availableEditingDiseaseSpecificities;
  // An empty list of specificities sets no limit, so then the risk alone decides.
  return (
    view.availableEditingRiskTypes.includes(risk) &&
    (!specificities.length || specificities.includes(editingDiseaseSpecificity))
  );
}

/** Whether the answer is accepted; null without one, or where the view doesn't come or doesn't offer it. */
async function give(entry: Entry, view: string, answer: object | null): Promise<boolean | null> {
  // An agreement is opened by its id; the first one is taken, and without any the id is undefined.
  await entry.jump(view, view === views.agreement ? entry.user.view.agreements?.[0]?.id : undefined);
  // null means that nothing was tried, which is why callers test for true or false explicitly.
  const isAccepted = answer && entry.onShow === view && isOffered(entry, answer) ? await entry.answer(answer) : null;
  // Also done after an accepted answer and without one, so that both roads of a comparison leave
  // the view in the same way.
  await entry.back();
  return isAccepted;
}

/**
 * Enters the history in a fixed order. Answers that are refused or not offered don't stop it.
 */
async function enter(entry: Entry, { amo, amc, ald, risk, isAld }: History, hasTreatment = true): Promise<void> {
  entry.buttons = agreeing;
  if (amo) await give(entry, views.amo, amo);
  if (amc) await give(entry, views.amc, amc);
  await give(entry, views.maternity, { maternitySpecificQuestionResponse: false });
  await give(entry, views.ald, ald);
  // Both a refusal and an answer that was never tried fall back to a plain disease, so that the
  // entry can go on.
  if (!(await give(entry, views.risk, risk))) await give(entry, views.risk, disease);
  await completeRisk(entry);
  if (hasTreatment) await addCare(entry, isAld);
}

async function completeRisk(entry: Entry): Promise<void> {
  // Tried whatever the risk is: where the view doesn't come, give does nothing but go back.
  await give(entry, views.accident, accident);
  await give(entry, views.freeCare, { smgAmount: 150 });
}

async function addCare(entry: Entry, isAld: boolean): Promise<void> {
  await entry.jump(views.newTreatment);
  // The view may not come after some histories; then the prescription stays without a treatment.
  if (entry.onShow === views.newTreatment) {
    const { allAld, isAldAvailable } = entry.user.view;
    // The act is marked for the ALD where the view demands it, or where it was drawn and the view
    // allows it.
    const cares = [{ ...entry.user.care("08:00", "IM"), ald: allAld || (isAld && isAldAvailable), ap: true }];
    // treatment brings the dates of two days, 1 and 2 March 2021, and an empty list of cares,
    // which the single act replaces.
    await entry.answer({ ...entry.user.treatment({}, 2), cares });
  }
  await entry.back();
}

async function store(entry: Entry, before: History): Promise<string> {
  await entry.create();
  await enter(entry, before);
  const saved = await entry.save();
  // A history that ends without a saved treatment is discarded, and fast-check draws another
  // instead of failing.
  fc.pre(saved?.Treatments.length > 0);
  return saved.Id;
}

/** Also without what is null, false or flagged as deleted, which says the same as being left out. */
const without = (value: Json, names = /^$/): Json =>
  JSON.parse(
    JSON.stringify(value, (name, member) =>
      name && (member === null || member === false || member?.isDeleted || names.test(name)) ? undefined : member,
    ),
  );

/** A treatment that is validated gets its intervals as new records. */
function withRhythmOnly(prescription: Json): Json {
  const saved = without(prescription);
  // JSON writes null in a list where without drops an item, hence the filter. The intervals then
  // lose their ids and versions, and only their content is compared.
  for (const each of saved.Treatments)
    each.TreatmentIntervals = without(each.TreatmentIntervals.filter(Boolean), /Id$|^TimeStamp/);
  return saved;
}

/** A support that is sent under the identifier of the file's is stored on the file. */
function expectFileUntouched({ patient }: Entry, saved: Json): void {
  // A support with an identifier of its own belongs to the prescription and may differ from the
  // file.
  if (saved?.AmoSupport?.Id !== patient.AmoSupport.Id) return;
  // Dates with and without ".000" mean the same time, so the milliseconds go. Parsing the text
  // again makes the comparison independent of the order of members.
  const comparable = (support: Json) => JSON.stringify(without(support, /^(Amo|RegimeCode)$/)).replaceAll(".000", "");
  expect(JSON.parse(comparable(saved.AmoSupport))).toEqual(JSON.parse(comparable(patient.AmoSupport)));
}

/** A refusal, then "Back", against "Back" alone. */
async function refusalLeavesNothing(entry: Entry, id: string, view: string, answer: object, isPassed: boolean) {
  const play = async (given: object | null) => {
    // Opens the stored prescription afresh, so that the second road doesn't start from what the
    // first one left.
    await entry.edit(id);
    entry.buttons = declining;
    const isAccepted = await give(entry, view, given);
    // Only the answer under test meets the declining buttons; the steps after it are passed as
    // usual.
    entry.buttons = agreeing;
    if (isPassed) await entry.passSteps();
    // Read from the page itself, since a refused answer could change the patient there without
    // showing in the summary.
    const file = without(await entry.host.read("TheMainContext.currentTreatment.Patient"), /^_/);
    return { isAccepted, left: { summary: entry.user.view, file, saved: await entry.peekSave() } };
  };
  const { isAccepted, left } = await play(answer);
  expectFileUntouched(entry, left.saved);
  // The second road is played only after a real refusal; accepted and untried answers have nothing
  // to compare.
  if (isAccepted === false) expect(left, view).toEqual((await play(null)).left);
}

/**
 * One change of answer in a view, with how the prescription starts: stored before, or entered anew
 * with its act before or after the answers.
 */
const changesOfMind = (view: string) =>
  fc.record({
    before: history,
    first: answerTo(view),
    // Closed rights that she has forced once stay forced while the complementary stays.
    second: answerTo(view).filter((answer) => answer !== closedMutual),
    start: some("stored", "with acts", "without acts"),
    isPassed: fc.boolean(),
  });

/** What is saved and invoiced after the second answer, with the first before it or without. */
async function outcomeOf(
  entry: Entry,
  view: string,
  change: ValueOf<ReturnType<typeof changesOfMind>>,
  id: string | null,
  hasFirst: boolean,
) {
  if (id) await entry.edit(id);
  else {
    await entry.create(entry.situation.secureType === SV_Degraded ? "createPrescription" : "startInvoicing");
    await enter(entry, change.before, change.start === "with acts");
  }
  // The view's data are taken before the first answer. Laid under the second one, they reset the
  // fields that only the first had changed: after a first answer with warPensioner and a second
  // without it, the original value is sent.
  await entry.jump(view);
  const shown = { ...entry.user.view, amcSupport: entry.user.view.prescriptionAmcSupport };
  await entry.back();
  // Only an accepted first answer is a change of mind; other draws are discarded.
  if (hasFirst) fc.pre((await give(entry, view, change.first)) === true);
  if (hasFirst && change.isPassed) await entry.passSteps();
  // Required on both roads, with the first answer and without it.
  fc.pre((await give(entry, view, { ...shown, ...change.second })) === true);

  // The second answer may have chosen a risk that needs its accident or free care data.
  if (view === views.risk) await completeRisk(entry);
  // An accepted choice may propose third paying, which a later one doesn't take back.
  await give(entry, views.amo, { thirdPayingMode: true });
  await give(entry, views.amc, { thirdPayingMode: false });
  await entry.passSteps();
  // Here the act is added after both answers, so it must follow the second one only.
  if (change.start === "without acts") await addCare(entry, change.before.isAld);
  const saved = await entry.peekSave();
  expectFileUntouched(entry, saved);
  // Each road makes records and invoices of its own, so ids, versions and invoice numbers differ
  // even when the content agrees.
  return without({ saved, invoices: await entry.confirmInvoices() }, /Id$|^TimeStamp|^InvoiceNumber$|^FseDres$/);
}

describe.each(Object.entries(situations))("with %s", { timeout }, (_name, situation) => {
  // Opened by the first run that needs it and then shared by the tests of this situation.
  let opening: Promise<Entry> | undefined;
  const holds = <Input>(inputs: fc.Arbitrary<Input>, relation: (entry: Entry, input: Input) => Promise<void>) =>
    fc.assert(
      fc.asyncProperty(inputs, async (input) => {
        // The promise is kept, not its result, so that the Entry is opened only once.
        opening ??= Entry.open(situation);
        const entry = await opening;
        await relation(entry, input);
        // An error in the page fails the run even if the relation itself holds.
        expect(entry.host.page.errors).toEqual([]);
      }),
      runs,
    );

  // One answer for each of the nine views, in the order of the table.
  const attempts = fc.tuple(...Object.entries(answers).map(([view, answer]) => fc.tuple(some(view), answer)));

  test("a refused answer leaves the prescription and the file as they were", () =>
    holds(fc.tuple(history, attempts, fc.boolean()), async (entry, [before, tried, isPassed]) => {
      const id = await store(entry, before);
      // The answers don't build on one another, as each one edits the stored prescription again.
      for (const [view, answer] of tried) await refusalLeavesNothing(entry, id, view, answer, isPassed);
    }));

  test.each([views.risk, views.amo, views.amc])("in %s, an answer that is changed counts for nothing", (view) =>
    holds(changesOfMind(view), async (entry, change) => {
      // A stored start is saved once and edited on both roads; otherwise each road enters the same
      // history from the beginning.
      const id = change.start === "stored" ? await store(entry, change.before) : null;
      const changed = await outcomeOf(entry, view, change, id, true);
      expect(changed).toEqual(await outcomeOf(entry, view, change, id, false));
    }),
  );

  // A subarray of full length is a permutation, so each view is visited once, in random order.
  const orders = fc.shuffledSubarray(Object.keys(answers), { minLength: Object.keys(answers).length });

  test("a stored prescription that is walked through unchanged sends the same data", () =>
    holds(fc.tuple(history, orders), async (entry, [before, order]) => {
      const id = await store(entry, before);
      await entry.edit(id);
      const untouched = await entry.peekSave();
      // Edited again, so that the walk starts from the stored state just as the untouched save
      // did.
      await entry.edit(id);
      // An empty answer names no action and no risk, so isOffered lets it through in each view
      // that comes.
      for (const view of order) await give(entry, view, {});
      // The treatment view is not in the table of answers, so it is validated separately, with the
      // first treatment.
      await entry.fill(views.treatment, {}, entry.user.view.treatments[0].id);
      // Validating the treatment makes new interval records, so their ids and versions must not
      // count.
      expect(withRhythmOnly(await entry.peekSave())).toEqual(withRhythmOnly(untouched));
    }));
});
