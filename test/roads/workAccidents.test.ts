/*
 * Enters prescriptions for work accidents and checks what is invoiced, renewed or read back from
 * them. `enterAccident` is the shared step: it picks the risk and then answers the accident's
 * view, either in a running entry or as the callback of `entry.store`. The tests cover an accident
 * that ends up invoiced as a disease, a renewal that needs an accident record of its own, and a
 * seafarer without a fund for accidents.
 */
import { expect, test } from "vitest";
import { AmcSupportAction } from "../../src/codes/amc/AmcSupportAction.js";
import { EditingDiseaseSpecificity as Specificity } from "../../src/codes/amo/EditingDiseaseSpecificity.js";
import { EditingRiskType } from "../../src/codes/amo/EditingRiskType.js";
import { RiskType } from "../../src/codes/amo/RiskType.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { accident, Entry, views } from "./Entry.js";
import type { Json } from "./json.js";
import { cardWith, disease } from "./User.js";

const { Paper, SV_Degraded, SV_Visite } = SecureType;
const renewalDay = "2021-04-07T00:00:00";

async function enterAccident(entry: Entry, answer: object): Promise<boolean> {
  // The risk comes first, since the accident's view belongs to that choice. The result tells
  // whether the view accepted the answer.
  await entry.chooseRisk({ editingRiskType: EditingRiskType.WorkAccident });
  return entry.fill(views.accident, answer);
}

test.each([Specificity.Particular, Specificity.Prevention])(
  "an accident that is invoiced as a disease claims no exemption given up before it: %i",
  async (editingDiseaseSpecificity) => {
    const entry = await Entry.open();
    await entry.create("startInvoicing");
    await entry.fill(views.amc, { amc: AmcSupportAction.IgnoreAmcSupport, thirdPayingMode: false });
    // The disease and its specificity are chosen first and then replaced by the accident, so the
    // specificity is what could wrongly survive. Both rows expect the same 24.12, which shows that
    // it has no effect on the amount.
    await entry.chooseRisk({ ...disease, editingDiseaseSpecificity });
    // A regime that doesn't cover the risk.
    await enterAccident(entry, { ...accident, regimeCode: "02", atNumberExists: null });
    await entry.addTreatment(false, "PLU");
    await entry.save();
    expect(entry.alerts).toContain("R25.1");
    expect(await entry.confirmInvoices()).toMatchObject([{ RiskType: RiskType.Disease, TotalAmo: 24.12 }]);
  },
);

test("a renewal's work accident is its own", async () => {
  const entry = await Entry.open();
  const id = await entry.store(() => enterAccident(entry, accident));
  // Fetched before the renewal, to compare the Ids at the end.
  const first = entry.host.server.getPrescription(id).TreatmentWorkAccident;
  await entry.edit(id, "renewPrescription");
  await entry.fill(views.header, { prescriptionDate: renewalDay });
  // Only the date and the fund are answered anew. The fund's code 341 comes back within the
  // AmoCode 013410001.
  await entry.fill(views.accident, { atDate: "2021-03-20T00:00:00", caisseCode: "341" });
  // Moves the treatment to the renewal's own days, 7 and 8 April.
  const period = { careBeginDate: renewalDay, careEndDate: "2021-04-08T00:00:00" };
  await entry.fill(views.treatment, period, entry.user.view.treatments[0].id);
  const { Id, TreatmentWorkAccidentId, TreatmentWorkAccident: own } = await entry.save();
  expect(own).toMatchObject({
    Id: TreatmentWorkAccidentId,
    TreatmentId: Id,
    TimeStampDatas: null,
    AmoCode: "013410001",
  });
  // Neither the record's own Id nor its link to a prescription may lead back to the first
  // accident.
  expect([own.Id, own.TreatmentId]).not.toContain(first.Id);
});

test.each([Paper, SV_Degraded, SV_Visite])(
  "a seafarer says whether the ship-owner covers an accident without a fund of its own: secure type %i",
  async (secureType) => {
    const entry = await Entry.open({ secureType });
    // Reads a card whose P10 is "06", saves the patient on the server and copies the result into
    // the object that the entry already holds. This comes before `create`, so the prescription
    // starts with these data.
    Object.assign(
      entry.patient,
      entry.host.server.savePatient(await entry.user.readCard(entry.patient, { ...cardWith(), P10: "06" })),
    );
    await entry.create();
    // With no fund, no regime and no accident number, the ship-owner's cover is the one positive
    // statement left.
    const answer = {
      ...accident,
      amoCodeExists: false,
      regimeCode: "",
      atNumberExists: null,
      atCoveredByShipOwner: true,
    };
    expect(await enterAccident(entry, answer)).toBe(true);
    await entry.addTreatment();
    const saved: Json = await entry.save();
    expect(saved.TreatmentWorkAccident).toMatchObject({ AmoCode: "", AccidentCoveredByShipOwner: true });
    // Reopening shows that the view gets both answers back from the stored record, where the
    // missing fund is just an empty AmoCode.
    await entry.edit(saved.Id);
    await entry.jump(views.accident);
    expect(entry.user.view).toMatchObject({ amoCodeExists: false, atCoveredByShipOwner: true });
  },
);
