/*
 * Checks the HTML that sums up a prescription's planning, mostly through its bare text. The small
 * builders make treatment rows of two kinds, those lasting a number of days and those counted in
 * appointments, because the summary adds up the second kind and takes a period from the first. The
 * speciality comes from global configuration, which one test changes on its way.
 */
import { expect, test } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { ePrescriptionState } from "../../../codes/prescriptions/ePrescriptionState.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { PrescriptionItem } from "../../../records/prescriptions/listItems/PrescriptionItem.js";
import { TreatmentItem } from "../../../records/prescriptions/listItems/TreatmentItem.js";
import { htmlPlanificationCore } from "./planningSummary.js";

const item = (values: Partial<TreatmentItem>) =>
  Object.assign(new TreatmentItem(), { CareDurationType: CareDurationType.Days }, values);
const period = (first: string, last: string) => item({ MinRdvDateTime: day(first), MaxRdvDateTime: day(last) });
const series = (CareDuration: number, values: Partial<TreatmentItem> = {}) =>
  item({ CareDurationType: CareDurationType.Rdvs, CareDuration, ...values });
const listed = (...TreatmentItems: TreatmentItem[]) => Object.assign(new PrescriptionItem(), { TreatmentItems });
/**
 * A run of tags and white space becomes one space, so the expected texts don't depend on the
 * markup.
 */
const textOf = (html: string) => html.replace(/(<[^>]*>|\s)+/g, " ").trim();

/**
 * The later period stands first on purpose: the summary has to search for the earliest start and
 * the latest end, not take the first and last row.
 */
const spring = [period("10/03/2021", "30/04/2021"), period("02/03/2021", "05/03/2021")];
const counts = { InvoicedRdvActeCount: 1, NotInvoicedRdvActeCount: 2, ActeDoneCount: 2 };

// Without appointments the earliest requested start is shown, here 4 March. A period within one
// year names the year once, one across two years names both. Series add up, 3 + 4 = 7, but 32767
// makes the sum ∞. For the two rows with counts: planned (1 + 2) × 2 = 6, prescribed 4 + 6 = 10,
// invoiced 1 × 2 = 2, done 2 × 2 = 4.
test.each([
  [[], "Pas de traitement"],
  [[item({})], "Pas de rendez-vous"],
  [
    [item({}), ...["09/03/2021", "04/03/2021"].map((date) => item({ RequestedCareBeginDate: day(date) }))],
    "04/03/2021",
  ],
  [spring, "02/03 au 30/04/21"],
  [[period("15/12/2020", "15/01/2021"), series(3), series(4)], "15/12/20 au 15/01/21 7 rendez-vous ponctuels"],
  [[item({}), series(32767), series(1)], "Pas de rendez-vous ∞ rendez-vous ponctuels"],
  [[series(4, counts), series(6, counts)], "6 planifiés 10 prescrits 2 facturés 4 effectués"],
])("summary %#", (items, text) => {
  expect(textOf(listed(...items).htmlPlanification())).toBe(text);
});

// The state wins over the rows: the periods of spring are there, but not shown.
test("a new prescription has no planning yet", () => {
  const prescription = Object.assign(listed(...spring), { State: ePrescriptionState.NewFromSketApplication });
  expect(textOf(prescription.htmlPlanification())).toBe("Nouvelle prescription");
});

test("the speciality names the sessions", () => {
  // Built once, before either configuration, so the speciality must be read when the HTML is made.
  const mixed = listed(...spring, series(3));
  configure({ specialityCode: SpecialityCode.Orthoptiste });
  expect(mixed.htmlPlanification()).toContain("3 séances");
  configure({ specialityCode: SpecialityCode.None });
  expect(() => mixed.htmlPlanification()).toThrow("eLogicielType");
});

test("a tooltip shows the period only where there are no bars", () => {
  const html = htmlPlanificationCore(listed(...spring, series(3)), true, "obs");
  expect(html).toMatch(/^<div class="planification tooltip"><div class="planificationTrtObs"><p id="obs"><\/p>/);
  expect(textOf(html)).toBe("0 planifié 3 prescrits 0 facturé 0 effectué");
  expect(textOf(htmlPlanificationCore(listed(...spring), true, null))).toBe("02/03 au 30/04/21");
});
