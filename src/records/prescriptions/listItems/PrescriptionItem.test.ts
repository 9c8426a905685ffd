/*
 * Checks what the lists display about a prescription: its state icon, planning bars, tooltip and
 * one-line description. Items are built from plain objects, as received data would be, so the
 * mapping of `TreatmentItems` to their class is exercised as well. The tooltip test replaces the
 * server and the page with doubles and answers the request by hand.
 */
import { expect, it, vi } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { ePrescriptionState } from "../../../codes/prescriptions/ePrescriptionState.js";
import { eLogicielType } from "../../../codes/products/eLogicielType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { ResultStatus } from "../../../foundation/requests/ResultStatus.js";
import { ServerDouble } from "../../../foundation/requests/ServerDouble.fixture.js";
import { engine } from "../../../shared.js";
import { march } from "../prescriptions.fixture.js";
import { PlanificationProgressBarManager } from "./PlanificationProgressBarManager.js";
import { PrescriptionItem } from "./PrescriptionItem.js";
import { TreatmentItemCounts } from "./TreatmentItemCounts.js";

const anItem = (TreatmentItems: object[], values: object = {}) =>
  buildWithProperties({ TreatmentItems, ...values }, PrescriptionItem);
/**
 * Prescribes 10 sessions and 1 assessment, the latter already invoiced. The treatment is fully
 * invoiced once `InvoicedRdvActeCount` reaches 10, as 10 + 1 = 10 + 1.
 */
const sessions = { CareDurationType: CareDurationType.Rdvs, CareDuration: 10, RdvBDKCount: 1, InvoicedRdvBDKCount: 1 };

// An empty list counts as archived unless the state says new. With 9 invoiced sessions the sum is
// 10 instead of 11, so no icon appears.
it.each([
  [[], {}, "qfx-archive"],
  [[], { State: ePrescriptionState.NewFromSketApplication }, "qfx-new-prescription"],
  [[{ NotInvoicedCount: null }, { ...sessions, InvoicedRdvActeCount: 10 }], {}, "qfx-archive"],
  [[{ ...sessions, InvoicedRdvActeCount: 9 }], {}, undefined],
  [[{}, { NotInvoicedCount: 1 }], {}, undefined],
])("shows the state of %j %j", (items, values, icon) => {
  // Without an icon the pattern finds nothing, which gives the `undefined` of the table.
  expect(/svg-prescriptionState (\S+)"/.exec(anItem(items, values).htmlStateIcon())?.[1]).toBe(icon);
});

it("adds up the counters of treatments, and nothing else", () => {
  const total = new TreatmentItemCounts();
  for (const item of anItem([
    { Id: "a", ...sessions, InvoicedCount: 3 },
    { ...sessions, InvoicedCount: 2, NotInvoicedCount: 15 },
  ]).TreatmentItems)
    total.sum(item);
  expect(total).toMatchObject({ CareDuration: 20, InvoicedCount: 5, RdvBDKCount: 2 });
  // All is planned because 20 <= 5 + 15. The 12 keys prove that `Id` and `CareDurationType` were
  // not added to the total.
  expect([total.allRdvPlanified(), Object.keys(total).length]).toEqual([true, 12]);
});

it.each([
  ["<img src=x> & suite", "<img src=x> & suite"],
  [" ", "Pas d'observation saisie"],
])("writes the observation %j into the tooltip as text", (Data, text) => {
  const server = ServerDouble.install();
  const element = { textContent: "", innerHTML: "" };
  const item = anItem([{ Id: "t", ...sessions }]);
  // The id is new for each tooltip, so it has to be read back from the markup.
  const id = /<p id="([^"]+)"/.exec(PrescriptionItem.getTooltipOptions(() => item, true).content(null))?.[1];
  // Only the tooltip's own id finds the element. The stub must stand before the reply, because the
  // element is looked up when the answer arrives.
  vi.stubGlobal("document", { getElementById: (wanted: string) => (wanted === id ? element : null) });
  expect(server.sent).toMatchObject([{ url: "Treatment/GetObservation", params: { _id: "t" } }]);
  server.sent[0]?.reply({ Status: ResultStatus.Success, Data });
  // An `innerHTML` left empty shows that the observation was never parsed as markup.
  expect(element).toEqual({ textContent: text, innerHTML: "" });
});

// 1 of 8 is 12.5 %, rounded to 13. More than the total gives 100, even for a total of 0, and an
// unlimited total draws half a bar.
it.each([
  [1, 8, true, 13, "<span>1 planifié</span><span>8 prescrits</span>"],
  [3, 0, false, 100, "<span>3 facturés</span><span>0 effectué</span>"],
  [0, 0, false, 0, "<span>0 facturé</span><span>0 effectué</span>"],
  [2, 32767, true, 50, "<span>2 planifiés</span><span><span>∞</span> prescrits</span>"],
])("draws %d of %d", (count, total, isTop, share, text) => {
  expect(PlanificationProgressBarManager.getBarHtml(count, total, isTop)).toEqual({
    bar: `<div><div style="width:${share}%;"></div><div style="width:${100 - share}%;"></div></div>`,
    text: `<div>${text}</div>`,
  });
});

it("counts a physiotherapist's sessions in the feminine", () => {
  configure({ logicielType: eLogicielType.Sorvath });
  // Each participle agrees with its own number: 2 takes the plural, 1 the singular.
  expect(PlanificationProgressBarManager.getBarHtml(2, 1, true).text).toContain(
    "2 planifiées</span><span>1 prescrite<",
  );
});

it("describes a prescription by what is known of it", () => {
  expect(engine.PrescriptionHelper.getDescription(emptyDate(), "", null, null)).toBe("Prescription");
  expect(engine.PrescriptionHelper.getDescription(march(1), "MARTIN", null, null)).toBe(
    `Prescription du ${march(1).toLocaleDateString()} du Dr MARTIN (N° mobile: inconnu - N° fixe: inconnu)`,
  );
});
