/*
 * Checks the treatment grid by what its cells contain, without drawing a grid. Each test makes a
 * treatment, runs the column templates on it and compares the texts under their column titles,
 * first with the default configuration and then with a physiotherapist's.
 */
import { expect, test } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { Zone } from "../../../records/places/Zone.js";
import { aPrescription, aTreatment } from "../../../records/prescriptions/prescriptions.fixture.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { TreatmentGridHelper } from "./TreatmentGridHelper.js";

/**
 * The keys are the column titles, so a column that is left out is a missing key and not an empty
 * text.
 */
function rowOf(values: Partial<Treatment>) {
  const treatment = aTreatment(values);
  const { columns = [] } = new TreatmentGridHelper().getTreatmentsGridOptions(aPrescription(), [], [], []);
  return Object.fromEntries(columns.map(({ title, template }) => [title, template?.(treatment)]));
}

test("a nurse's treatment shows its tour, its period and its acts", () => {
  // The ampersand shows that the name is escaped in the cell's HTML.
  const zone = Object.assign(new Zone(), { Name: "A&B", PriorityLevel: 2 });
  expect(rowOf({ Zone: zone, CareOnPublicHoliday: true })).toMatchObject({
    Tournée: "A&amp;B<br/>(priorité 2)",
    Début: "05/03/24",
    Fin: "14/03/24",
    Répétition: "tous les jours",
    "j. férié": expect.stringContaining("checked"),
    Actes: expect.stringContaining("08h00 : INJ"),
  });
});

test("a physiotherapist's has no tour, and an end only where its sessions are unlimited", () => {
  // Must come before the options are built, as the speciality is read at that moment.
  configure({ specialityCode: SpecialityCode.MasseurKine });
  expect(rowOf({})).not.toHaveProperty("Tournée");
  // The same treatment shows no end with its default duration, and shows it with 32767, which
  // counts as unlimited.
  expect([rowOf({}).Fin, rowOf({ CareDuration: 32767 }).Fin]).toEqual(["", "14/03/24"]);
});
