/*
 * Checks what an answer to the treatment view leaves in the prescription, and what a refused one
 * leaves untouched. The tests start from a stored prescription with a single treatment of three
 * acts, which `editTreatment` opens after an optional change. They then answer the view and look
 * at the records, at the view that follows, or at both.
 */
import { expect, test } from "vitest";
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { first, last } from "../../../foundation/lists/elements.js";
import { Zone } from "../../../records/places/Zone.js";
import { act, asHostData, openPhone } from "../phone.fixture.js";

async function editTreatment(prepare = (_treatment: Awaited<ReturnType<typeof stored>>["treatment"]) => {}) {
  const { phone, prescription, treatment } = await stored();
  // Changes the records before `phone.edit` hands them to the wizard, so that the view is built
  // from the changed values.
  prepare(treatment);
  phone.edit(prescription);
  await phone.jump("PW_EditTreatment", treatment.Id);
  const cares = asHostData(phone.view().data).cares as object[];
  // The treatment is a function because a validated answer puts another object into the list; one
  // kept from before would still show the old values.
  return { phone, cares, treatment: () => first(phone.prescription().Treatments) };
}

async function stored() {
  const phone = openPhone();
  const prescription = await phone.prescribe({ "08:00": ["IM", "PSG"], "18:00": ["ISCI"] }, { days: 3 });
  return { phone, prescription, treatment: first(prescription.Treatments) };
}

test("the answered acts come first, and one that is left out stays for the server to delete", async () => {
  const { phone, cares, treatment } = await editTreatment();
  // The acts come in the order of their hours: IM and PSG at 08:00, then ISCI at 18:00. The
  // skipped PSG is the one left out of the answer.
  const [im, , isci] = cares;
  await phone.validate({ cares: [{ ...isci, invoicingRatio: 50 }, im, act("PLU", { hour: "12:00" })] });
  expect(phone.titles()).toEqual([]);
  // The deleted PSG bears number 2 like the IM, so line numbers are unique only among the acts
  // that remain. The hour "12:00" is held as noon on 1 January 1901, the date being a mere
  // carrier.
  expect(treatment().TreatmentCares).toMatchObject([
    { ngapName: "ISCI", LineNumber: 1, InvoicingRatio: 50, AutomaticInvoicingRatio: false },
    { ngapName: "IM", LineNumber: 2, AutomaticInvoicingRatio: true },
    { ngapName: "PLU", LineNumber: 3, Id: expect.any(String), Counting: 1, Hour: new Date(1901, 0, 1, 12) },
    { ngapName: "PSG", LineNumber: 2, isDeleted: true },
  ]);
});

test("the night increase is the only one that the view takes away", async () => {
  const { Night, PublicHoliday, None } = FixedIncreaseCode;
  // IM gets the public holiday and ISCI the night, while PSG has no increase. All three are then
  // answered with `nightIncrease: false`, which may clear only the last one.
  const { phone, cares, treatment } = await editTreatment(({ TreatmentCares }) => {
    first(TreatmentCares).IncreaseCode = PublicHoliday;
    last(TreatmentCares).IncreaseCode = Night;
  });
  await phone.validate({ cares: cares.map((care) => ({ ...care, nightIncrease: false })) });
  expect(treatment().TreatmentCares.map(({ IncreaseCode }) => IncreaseCode)).toEqual([PublicHoliday, None, None]);
});

test("another tour and another nurse are what is saved, and no intervals keep the rhythm", async () => {
  const { phone, treatment } = await editTreatment((it) => {
    // Both the object and its identifier are set, to show that the answered "Z2" wins over a zone
    // that is already loaded.
    it.Zone = Object.assign(new Zone(), { Id: "Z1" });
    it.ZoneId = "Z1";
  });
  const nurse = phone.editingContext.hpExecutes.find(({ Id }) => Id !== treatment().CareBeginHpId);
  // The flag is stored inverted: allowing the automatic adding gives `MauAddingDisabled: false`.
  await phone.validate({ zoneId: "Z2", careBeginHpId: nurse?.Id, intervals: [], autoriseMauAutomaticAdding: true });
  expect(asHostData(treatment())).toMatchObject({ ZoneId: "Z2", CareBeginHpId: nurse?.Id, MauAddingDisabled: false });
  expect(first(treatment().TreatmentIntervals).IntervalType).toBe(CareIntervalType.AllDays);
});

test.each([
  [{ intervals: [{ IntervalType: 1 }, { IntervalType: 2 }] }, "Impossible de déterminer le type des intervals"],
  [{ cares: [{ id: "C0" }] }, "Impossible de retrouver l'acte identifié par C0"],
  [{ cares: [{ id: null, hour: "08:00", ngap: null }] }, "n'a pas d'acte NGAP"],
  [{ cares: [] }, "acte"],
])("%j brings the view back as it was, and the prescription stays untouched", async (changes, message) => {
  const { phone, treatment } = await editTreatment();
  const [shown, before] = [phone.view(), asHostData(treatment())];
  // The comment is acceptable by itself. It is sent along to show that a refusal also undoes the
  // changes that weren't at fault.
  await phone.validate({ careComment: "Refusé", ...changes });
  expect(phone.alert().message).toContain(message);
  await phone.press("Ok");
  // One view came before the treatment's, which is then counted twice: when opened and after the
  // refusal.
  expect(phone.views()).toHaveLength(3);
  expect(phone.view()).toEqual(shown);
  await phone.answer("Back");
  expect(asHostData(treatment())).toEqual(before);
});

test("a deleted treatment stays in the list with all that it holds flagged", async () => {
  const { phone, treatment } = await editTreatment();
  await phone.answer("Delete");
  expect(phone.view().data).toMatchObject({ treatments: [], hasBeenUpdated: true });
  const records = [treatment(), ...treatment().TreatmentCares, ...treatment().TreatmentIntervals];
  // Five records: the treatment, its three acts and its one interval. The view above lists no
  // treatment, though the record is still there.
  expect(records.map(({ isDeleted }) => isDeleted)).toEqual([true, true, true, true, true]);
});

test("a new treatment is offered the hours of the others, and can't be deleted", async () => {
  const { phone } = await editTreatment();
  expect(phone.view().data.proposedHours).toEqual([]);
  await phone.answer("Back");
  // A blank identifier counts as none, so this opens a creation. The stored treatment is now one
  // of the others, and its acts are grouped by hour.
  await phone.jump("PW_CreateTreatment", " ");
  expect(phone.view().data.proposedHours).toEqual([
    { hour: "08:00:00", cares: ["IM", "PSG"] },
    { hour: "18:00:00", cares: ["ISCI"] },
  ]);
  await phone.answer("Delete");
  expect(phone.alert().message).toContain("Impossible de supprimer le traitement en cas de création");
  await phone.press("Ok");
  expect(phone.views().slice(-2)).toEqual(["PW_CreateTreatment", "PW_CreateTreatment"]);
});
