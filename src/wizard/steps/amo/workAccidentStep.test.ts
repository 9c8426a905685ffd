/*
 * Tests the work accident screen, first within a walk through the wizard and then with its model
 * opened directly on a stored accident. The organisation's code is the thread between them: the
 * screen shows it as regime, fund and centre, and the prescription stores the three joined. The
 * walk covers the question about the sheet, the table covers the splitting of stored codes, and
 * the last test covers a refused and then an accepted entry.
 */
import { expect, test } from "vitest";
import { EditingRiskType } from "../../../codes/amo/EditingRiskType.js";
import { SelectVitalWorkAccident } from "../../../codes/cards/SelectVitalWorkAccident.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { TreatmentWorkAccident } from "../../../records/prescriptions/prescription/TreatmentWorkAccident.js";
import { VitaleAt } from "../../../records/vitale/workAccidents/VitaleAt.js";
import { EditAmoSupportedCareTypeJPCModel } from "../careType/EditAmoSupportedCareTypeJPCModel.js";
import { openSteps, StepPlayer, submit } from "../steps.fixture.js";
import { EditWorkAccidentInfosJPCModel } from "./EditWorkAccidentInfosJPCModel.js";

test("a work accident asks for its sheet once, and stores the managing organisation", async () => {
  const { cardHolder, host, titles, config } = openSteps();
  // The clock stands after the prescription of 6 March, which itself follows the accident of 5
  // March.
  config.dateNow = day("15/03/2024");
  const player = new StepPlayer();
  player.startPrescription(null, cardHolder());
  const prescription = player._invoiceStepContext.currentTreatment;
  prescription.PrescriptionDate = day("06/03/2024");
  await player.walkTo(InvoiceStep.EditAmoSupportedCareType);
  player.model(EditAmoSupportedCareTypeJPCModel).set("editingRiskType", EditingRiskType.WorkAccident);
  // The list is still to be filled here: the validation waits for the answer about the sheet,
  // which the press below gives.
  const outcomes = player.validate();
  host.press("Oui");
  expect(outcomes).toEqual([true]);

  await player.walkTo(InvoiceStep.EditWorkAccidentInfos);
  Object.assign(player.model(EditWorkAccidentInfosJPCModel), {
    AccidentDate: day("05/03/2024"),
    amoCodeExists: true,
    regimeCode: "01",
    caisseCode: "751",
    centreCode: "0000",
    atNumberExists: true,
    AccidentNumber: "240305011",
  });
  await player.walkTo(InvoiceStep.EditTreatmentList);
  // One title for the whole walk proves that passing the accident screen did not ask again.
  expect(titles()).toEqual(["Présentation d'un feuillet AT ?"]);
  // "01", "751" and "0000" are joined to "017510000".
  expect(prescription.TreatmentWorkAccident).toMatchObject({ AmoCode: "017510000", AccidentNumber: "240305011" });
});

/**
 * Without values the prescription has no accident at all; with them it gets a real
 * TreatmentWorkAccident, not a bare object.
 */
function openAccident(values?: Partial<TreatmentWorkAccident>) {
  const practice = openSteps();
  const { context, prescription } = practice.contextOf({
    TreatmentWorkAccident: values && Object.assign(new TreatmentWorkAccident(), values),
  });
  return { ...practice, prescription, model: new EditWorkAccidentInfosJPCModel(context) };
}

/**
 * Months count from zero, so this is 20 February 2021.
 */
const AccidentDate = new Date(2021, 1, 20);

// A stored code is cut after two and five characters, and the centre takes what is left:
// "01751001" gives "01", "751" and "001", while "0634" gives "06", "34" and an empty centre. An
// empty code reads as a "no" only if the accident has a date; without one the question is still
// open.
test.each([
  [undefined, { amoCodeExists: null, regimeCode: "", atNumberExists: null, atDateExists: false }],
  [{ AmoCode: "" }, { amoCodeExists: null }],
  [
    { AmoCode: "", AccidentDate },
    { amoCodeExists: false, atNumberExists: true, AccidentCoveredByShipOwner: null },
  ],
  [
    { AmoCode: "067510002", AccidentDate },
    { caisseCode: "751", centreCode: "0002", atNumberExists: null, AccidentCoveredByShipOwner: false },
  ],
  [
    { AmoCode: "01751001", AccidentDate },
    { regimeCode: "01", caisseCode: "751", centreCode: "001", atNumberExists: true },
  ],
  [
    { AmoCode: "0634", AccidentDate },
    { regimeCode: "06", caisseCode: "34", centreCode: "" },
  ],
])("the stored accident %j opens as %j", (accident, shown) => {
  expect(openAccident(accident).model).toMatchObject(shown);
});

test("an incomplete code stores nothing; another regime stores no number", () => {
  const { model, prescription, alert } = openAccident();
  // The accident read from the card fills the form, including the centre "0001" and the support
  // code "5" expected at the end.
  model.applyVitaleAt(
    Object.assign(new VitaleAt(SelectVitalWorkAccident.At1, "AT", "017510001", "5"), {
      Date: AccidentDate,
      Number: "240305011",
    }),
  );
  // Two characters are too few for the fund, so the submission must name that field and leave the
  // prescription without an accident.
  Object.assign(model, { regimeCode: "02", caisseCode: "75" });
  submit(model);
  expect([alert().message, prescription.TreatmentWorkAccident]).toEqual([
    expect.stringContaining("« Code caisse »"),
    undefined,
  ]);
  model.caisseCode = "751";
  expect(submit(model)).toEqual([true]);
  // "02", "751" and the centre from the card give "027510001". The number is emptied because of
  // the regime, while the date and the support code stay.
  expect(prescription.TreatmentWorkAccident).toMatchObject({
    AmoCode: "027510001",
    AccidentDate,
    AccidentNumber: "",
    ADRiRightsSupportCode: "5",
  });
});
