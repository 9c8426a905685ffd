/*
 * Exercises the agenda's appointment together with its prescriptions, acts and treatments. Most
 * cases rebuild the objects from plain data with buildWithProperties, so they cover the
 * constructor mappings and the finalizing step along with the method under test. The passages
 * built from a date use the constructor directly and depend on the configured slot. The last case
 * works on a static list that outlives the test, and so has to empty it.
 */
import { describe, expect, onTestFinished, test } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { eAgendaTimeSlot } from "../../../codes/planning/eAgendaTimeSlot.js";
import { eRdvTreatmentCareState } from "../../../codes/planning/eRdvTreatmentCareState.js";
import { eRtcDoneState } from "../../../codes/planning/eRtcDoneState.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { RdvCareLocationType } from "../../../codes/prescriptions/RdvCareLocationType.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { PlanningSlotParameter } from "../../settings/PlanningSlotParameter.js";
import { RdvItem } from "./RdvItem.js";
import { RdvListModel } from "./RdvListModel.js";
import { RdvPrescriptionItem } from "./RdvPrescriptionItem.js";
import { RdvTreatmentCareItem } from "./RdvTreatmentCareItem.js";

const { Created, Charged, ChargedForArchived, ChargedNotDone } = eRdvTreatmentCareState;
const { Unknown, Done, Unaccomplished } = eRtcDoneState;

/**
 * Each argument is the plain data of one prescription; calling it with none gives an appointment
 * with an empty list.
 */
const rdv = (...Prescriptions: object[]) => buildWithProperties({ Prescriptions }, RdvItem);

describe("a planned passage", () => {
  const start = new Date(2021, 0, 4, 8, 40);

  test.each([
    [null, 30],
    [new PlanningSlotParameter(), 30],
    [Object.assign(new PlanningSlotParameter(), { AgendaTimeSlot: eAgendaTimeSlot.TwentyMinutes }), 20],
  ])("lasts the agenda's slot (%#)", (agendaPlanning, minutes) => {
    // The slot is read when the passage is built, so the configuration has to come first. Without
    // agenda settings, or with settings that name no slot, the length is 30 minutes.
    configure({ agendaPlanning });
    expect(new RdvItem(start, null).getDurationToNumber()).toBe(minutes);
  });

  test("needs a date", () => {
    // An explicit null is refused, whereas passing no argument at all is allowed and gives an
    // appointment without a start or an end.
    expect(() => new RdvItem(null, "1")).toThrow("_date");
    expect([new RdvItem().getDurationToString(), new RdvItem().getDurationToNumber()]).toEqual([null, 0]);
  });

  test("tells its start and its length", () => {
    // The end that the constructor worked out is overwritten: from 08h40 to 09h45 is 65 minutes,
    // hence "1:05" with a padded minute.
    const item = Object.assign(new RdvItem(start, "1"), { end: new Date(2021, 0, 4, 9, 45) });
    expect([item.uiGetDateTime(), item.getDurationToString()]).toEqual(["Lun. 04 Janvier 2021 à 08h40", "1:05"]);
  });
});

test("a rebuilt appointment sorts and describes its acts", () => {
  const acts = (...names: string[]) => names.map((Description) => ({ Description }));
  const item = rdv({ Actes: acts("PSTD", "AMI 2"), SecondaryActes: acts("MCI", "IFA") }, { Actes: acts("IM") });
  // The description sorts acts within each prescription and keeps the prescriptions in their
  // order, so IM stays last.
  expect(item.description).toBe("AMI 2 + PSTD<br/>IM");
  // Here the main acts are sorted across both prescriptions, which puts IM before PSTD. The
  // secondary acts follow as a group sorted on its own.
  expect(item.allActsWithSecondaries?.map((act) => act.Description)).toEqual(["AMI 2", "IM", "PSTD", "IFA", "MCI"]);
  // The three results differ by what is held: acts without the flag give false, a prescription
  // without acts gives true, and an appointment that was never rebuilt has no list and gives
  // false.
  expect([item.IsBdk, rdv({}).IsBdk, new RdvItem().IsBdk]).toEqual([false, true, false]);
  // Without prescriptions the received description is kept, and text that looks like a date
  // remains text.
  expect(buildWithProperties({ description: "2024-03-05" }, RdvItem).description).toBe("2024-03-05");
});

// The invoiced flag decides whether the style comes from the invoicing state or from the done
// state. The last row has neither an invoice nor a known done state, so the escaped text comes
// back without a span.
test.each([
  [true, Charged, Done, '<span class="rtcInvoiced" title="Réalisé et facturé">A&lt;b&gt;</span>'],
  [true, ChargedForArchived, Unknown, '<span class="rtcInvoicedFree" title="Archivé">A&lt;b&gt;</span>'],
  [
    true,
    ChargedNotDone,
    Unaccomplished,
    '<span class="rtcInvoicedFree" title="Non facturable (non réalisé)">A&lt;b&gt;</span>',
  ],
  [false, Created, Done, '<span class="rtcDone" title="Réalisé et non facturé">A&lt;b&gt;</span>'],
  [
    false,
    Created,
    Unaccomplished,
    '<span class="rtcUnaccomplished" title="Non réalisé et non facturé">A&lt;b&gt;</span>',
  ],
  [false, Created, Unknown, "A&lt;b&gt;"],
])("an act invoiced: %s, in state %d, done: %d", (IsInvoiced, State, DoneState, html) => {
  const act = buildWithProperties({ Description: "A<b>", IsInvoiced, State, DoneState }, RdvTreatmentCareItem);
  expect(act.uiGetHtml()).toBe(html);
});

test("a prescription's note and prescriber are no markup", () => {
  const describe = (fields: object) => buildWithProperties(fields, RdvPrescriptionItem).getDetailedDescription();
  expect(describe({ Note: "TA < 14" })).toBe("Prescription<br/><br/>Observations : TA &lt; 14");
  // A blank note adds no remarks section; the pattern proves it by allowing no further tag after
  // the escaped name.
  expect(describe({ Note: " ", PrescriberName: "<i>" })).toMatch(/^Prescription du Dr &lt;i&gt; [^<]*$/);
});

test("only the treatments of the main acts decide the place", () => {
  const TreatmentsInfos = [
    { Id: "home", CareLocation: CareLocationType.Domicile },
    { Id: "practice", CareLocation: CareLocationType.Cabinet },
  ];
  const placeOf = (TrtId: string) => {
    // The secondary act always refers to the home treatment. With "practice" as the main act's
    // treatment, that home treatment must therefore be ignored.
    const item = rdv({ Actes: [{ TrtId }], SecondaryActes: [{ TrtId: "home" }], TreatmentsInfos });
    return [item.isDomicileLocationAllowed(), item.getDefaultRdvCareLocation()];
  };
  expect(placeOf("home")).toEqual([true, RdvCareLocationType.Domicile]);
  expect(placeOf("practice")).toEqual([false, RdvCareLocationType.Cabinet]);
});

// The empty row matters: without acts, an appointment is neither archived nor waiting for an
// invoice.
test.each([
  [[ChargedForArchived, ChargedNotDone], true, false],
  [[ChargedForArchived, Charged], false, false],
  [[Charged, Created], false, true],
  [[], false, false],
])("acts in the states %j are archived: %s, to invoice: %s", (states, ...expected) => {
  const item = rdv({ Actes: states.map((State) => ({ State, IsInvoiced: State !== Created })) });
  expect([item.areRdvActsArchived(), item.isOneRdvActNotInvoiced()]).toEqual(expected);
});

test("the pages of the agenda share the first copy of each act", () => {
  // The container is static, so acts left in it would still be known to later tests. It is emptied
  // in place because the field is readonly.
  onTestFinished(() => {
    RdvListModel.NgapContainer.length = 0;
  });
  const page = (...Ngaps: object[]) => buildWithProperties({ Ngaps }, RdvListModel);
  page({ Id: "1", NgapName: "IM" });
  // The second page repeats identifier 1 under another name; the name from the first page must
  // win, and only act 2 is added.
  page({ Id: "1", NgapName: "renamed" }, { Id: "2", NgapName: "PSG" });
  expect(RdvListModel.NgapContainer.map((ngap) => ngap.getNgapName())).toEqual(["IM", "PSG"]);
});
