/*
 * Checks the choice of a complementary for a prescription, on its model directly, and for an
 * invoice, through a played step. openChoice builds the prescription's side, and openPage adds the
 * web page mode, in which the attestation handed out by the model is edited in place. A typical
 * test sets amcSupportAction, submits, and then looks at which record the prescription or the
 * invoice holds. In the data 12345678 is the insurer on file and 87654321 another one, and M1 is
 * the stored record that typing may go over.
 */
import { describe, expect, test, vi } from "vitest";
import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcSupportAction } from "../../../codes/amc/AmcSupportAction.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { required } from "../../../foundation/objects/required.js";
import type { SupportFields } from "../../../records/amc/amcSupports.fixture.js";
import {
  adriSupport,
  attestationSupport,
  cardSupport,
  patientSupport,
  rightsOfYear,
} from "../../../records/amc/amcSupports.fixture.js";
import { AmcSupportFormula } from "../../../records/amc/formulas/AmcSupportFormula.js";
import { anInvoice } from "../../../records/invoices/invoices.fixture.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { stored } from "../../../records/prescriptions/prescriptions.fixture.js";
import { verdict } from "../../../records/settings/settings.fixture.js";
import { mutualGroup } from "../../../records/vitale/vitale.fixture.js";
import { openSteps, StepPlayer, submit } from "../steps.fixture.js";
import { SelectInvoiceAmcSupportActionModel } from "./SelectInvoiceAmcSupportActionModel.js";
import { SelectPrescriptionAmcSupportActionModel } from "./SelectPrescriptionAmcSupportActionModel.js";

const { None, IgnoreAmcSupport, SelectPatientFileAmc, SelectVitaleCardAmc, SelectVitaleADRiAmc } = AmcSupportAction;
const { EditPrescriptionAmcSupport, SelectAttestationAmo } = AmcSupportAction;

/**
 * The year decides the rights: 2021 serves as open and 2019 as closed. Callers that need another
 * record spread this one and set a different Id after it.
 */
const mutual = (year: number): SupportFields => ({
  ...stored("M1"),
  ...rightsOfYear(year),
  mutnum: "12345678",
  DataType: AmcDataType.Mutual,
  EffectiveGuaranties: "OOOOOOOO",
});

/**
 * A null file gives a patient without an attestation. The values are spread after Patient, so a
 * case may also replace the patient.
 */
function openChoice(file: SupportFields | null, values: Partial<Prescription> = {}, mode?: InvoiceStepMode) {
  const practice = openSteps();
  const Patient = practice.insured({ AttestationAmcSupport: file && patientSupport(file) });
  const { context, prescription } = practice.contextOf({ Patient, ...values }, mode);
  return { ...practice, prescription, model: new SelectPrescriptionAmcSupportActionModel(context, prescription) };
}

test("a new prescription starts with the file's open complementary, and can do without again", () => {
  const { model, prescription } = openChoice(mutual(2021));
  // The elements are evaluated from left to right: the initial choice, then the validation, then
  // the identifier that this validation has written. Other assertions here rely on the same order.
  expect([model.amcSupportAction, submit(model), prescription.AmcSupportId]).toEqual([
    SelectPatientFileAmc,
    [true],
    "M1",
  ]);
  // Doing without leads to removeAmcSupport, which has to undo what the first validation wrote.
  model.set("amcSupportAction", IgnoreAmcSupport);
  submit(model);
  expect(prescription).toMatchObject({ AmcSupport: null, AmcPayingThird: false, amcSupportAction: IgnoreAmcSupport });
});

// Continuing reports true and writes M1. Correcting reports false, and the identifier stays
// undefined because nothing was ever written.
test.each([
  ["Poursuivre avec cette complémentaire", true, "M1"],
  ["Corriger", false, undefined],
])("closed rights only reach the prescription with the answer: %s", (answer, isValid, id) => {
  const { model, prescription, host } = openChoice(mutual(2019));
  // A complementary with closed rights isn't proposed by default, so the test chooses it by hand.
  expect(model.amcSupportAction).toBe(None);
  model.set("amcSupportAction", SelectPatientFileAmc);
  // submit returns its list before the question is answered, and the callback fills it later. It
  // is therefore compared only after the button is pressed.
  const outcomes = submit(model);
  // Undefined and not null: the writing waits for the result of the validation.
  expect(prescription.AmcSupport).toBeUndefined();
  host.press(answer);
  expect([outcomes, prescription.AmcSupportId]).toEqual([[isValid], id]);
});

test("an insurer's answer is taken over as a record of the prescription's own", () => {
  const formula = Object.assign(new AmcSupportFormula(), stored("F1"));
  const { model, prescription } = openChoice({
    ...mutual(2021),
    PecResponsePresentation: true,
    AmcSupportFormula: formula,
  });
  // The file's support goes through ownCopyIfAnswered, which returns a separate record for an
  // insurer's answer. Without that, the prescription and the patient would share one object.
  expect(submit(model)).toEqual([true]);
  const own = required(prescription, "AmcSupport");
  const { Id, AmcSupportFormula: ownFormula, AmcSupportFormulaId } = own;
  // The formula carries the identifier of its support, and the foreign key has to name the same
  // one.
  expect([own.isNew(), ownFormula?.isNew(), ownFormula?.Id, AmcSupportFormulaId]).toEqual([true, true, Id, Id]);
  // The patient's side still has both stored records, M1 and F1.
  expect(prescription.Patient?.AttestationAmcSupport).toMatchObject({
    ...stored("M1"),
    AmcSupportFormula: stored("F1"),
  });
});

// In the first case the number makes it another payer, so the typed support becomes a record of
// its own and the file keeps 12345678 with contract 2021. In the second only the contract changes,
// so the payer is the same, the file receives the correction, and choosing it again gives 2022.
test.each([
  ["87654321", "2021", "12345678"],
  ["12345678", "2022", "12345678"],
])("the file's attestation can be chosen again after the number %s was typed over it", (mutnum, contract, expected) => {
  const { model, prescription } = openChoice({ ...mutual(2021), ContractType: "2021" });
  submit(model);
  const typed = Object.assign(model.getPrescriptionAmcSupport(), { uiMutnum: mutnum, ContractType: contract });
  // Outside a web page the model doesn't remember the attestation that it handed out, so the test
  // puts it on the prescription as the screen would.
  Object.assign(prescription, { AmcSupport: typed, AmcSupportId: typed.Id });
  model.set("amcSupportAction", EditPrescriptionAmcSupport);
  expect([submit(model), prescription.AmcSupport?.getOriginalMutnum()]).toEqual([[true], mutnum]);
  model.set("amcSupportAction", SelectPatientFileAmc);
  submit(model);
  // A correction of the same insurer's attestation is saved over the file's.
  const ContractType = mutnum === expected ? contract : "2021";
  expect(prescription.AmcSupport).toMatchObject({ Id: "M1", Mutnum: expected, ContractType });
});

describe("on a web page, an attestation that is changed in place", () => {
  function openPage(file: SupportFields | null) {
    const opened = openChoice(file);
    // Set after the model is built, which is early enough: the model reads it when the attestation
    // is asked for.
    opened.config.isInHtml = true;
    // Without fields the attestation isn't asked for again, and the form is submitted as it
    // stands.
    const type = (fields: object) => {
      // A bound field asks for the attestation anew.
      for (const [name, value] of Object.entries(fields))
        Object.assign(opened.model.getPrescriptionAmcSupport(), { [name]: value });
      opened.model.set("amcSupportAction", EditPrescriptionAmcSupport);
      return submit(opened.model);
    };
    return { ...opened, type };
  }

  test("is the prescription's, and never the file's", () => {
    const { model, prescription, type } = openPage({ ...mutual(2021), ContractType: "2021" });
    submit(model);
    // Only the contract changes, so the payer is the same and the record stays M1.
    expect([type({ ContractType: "2022" }), prescription.AmcSupport]).toMatchObject([[true], { Id: "M1" }]);
    // A correction of the same insurer's is for the file too. The page stays open, and the next one is of another.
    Object.assign(model.getPrescriptionAmcSupport(), { uiMutnum: "87654321" });
    // The number was just changed in place on the prescription's attestation. The file still shows
    // 12345678 because separateOtherPayer gave it a copy at the last validation, which already has
    // the contract 2022.
    const onFile = prescription.Patient?.AttestationAmcSupport;
    expect(onFile).toMatchObject({ Id: "M1", Mutnum: "12345678", ContractType: "2022" });
    // Another payer over the stored M1 makes the validation call makeOwn, hence a new record.
    expect([type({}), prescription.AmcSupport?.isNew(), prescription.AmcSupport?.Mutnum]).toEqual([
      [true],
      true,
      "87654321",
    ]);
    // makeOwn changes the identifier during the validation, so the foreign key has to be written
    // after it.
    expect(prescription.AmcSupportId).toBe(prescription.AmcSupport?.Id);
    model.set("amcSupportAction", SelectPatientFileAmc);
    expect([submit(model), prescription.AmcSupport]).toMatchObject([[true], { Id: "M1", Mutnum: "12345678" }]);
  });

  test("replaces the card's, and is still required where nothing was typed", () => {
    const { prescription, type, titles } = openPage(null);
    // An empty contract leaves the attestation equal to the copy from before the changes, so
    // takeEdited puts nothing on the prescription and the choice is refused. The message is on
    // show and no outcome is reported yet.
    expect([type({ ContractType: "" }), titles()]).toEqual([[], ["Attestation Papier non saisie"]]);
    // This support wasn't there when the form was first filled. The next field therefore gets a
    // new blank attestation with the card's as its source, and the typed one may replace that
    // source.
    prescription.AmcSupport = cardSupport(mutual(2021));
    const { Single: ManagementType } = AmcManagementType;
    expect(type({ ...rightsOfYear(2021), ManagementType, uiMutnum: "87654321" })).toEqual([true]);
    expect(prescription.AmcSupport).toMatchObject({ Mutnum: "87654321" });
  });

  test("replaces the card's also without a number, as that of a CMU-C", () => {
    const { prescription, type } = openPage(null);
    prescription.AmcSupport = cardSupport(mutual(2021));
    const fields = { CmuOrAmeType: CmuOrAmeType.CmuC, ManagementType: AmcManagementType.Single };
    expect(type({ ...rightsOfYear(2021), ...fields })).toEqual([true]);
    // The empty number shows that the card's 12345678 isn't carried over. The CMU-C, the
    // management and the rights are change enough for the attestation to be taken.
    expect(prescription.AmcSupport).toMatchObject({ ...fields, Mutnum: "" });
  });

  // Two states, only typed or already accepted, are crossed with an unchanged form and a corrected
  // one. In all four 87654321 has to be gone.
  test.each([
    ["is only typed", false, {}],
    ["is only typed", false, { ContractType: "2022" }],
    ["was the prescription's", true, {}],
    ["was the prescription's", true, { ContractType: "2022" }],
  ])("is dropped with its insurer once another choice is accepted: it %s", (_, isChosen, correction) => {
    const { model, prescription, type } = openPage(mutual(2021));
    submit(model);
    Object.assign(model.getPrescriptionAmcSupport(), { uiMutnum: "87654321" });
    // Where this runs, 87654321 is written on the prescription. Otherwise only the model's edited
    // attestation has it.
    if (isChosen) type({});
    model.set("amcSupportAction", SelectPatientFileAmc);
    // Accepting the file's support makes the model forget what the attestation was made from. An
    // unchanged form then leaves the file's in place, and a new field starts from a copy of the
    // file's.
    submit(model);
    expect([type(correction), prescription.AmcSupport]).toMatchObject([[true], { Mutnum: "12345678", ...correction }]);
  });

  test("is taken by a form that was shown before the file's was chosen", () => {
    const { model, prescription } = openPage(mutual(2021));
    // Kept by reference, as a form does that doesn't ask the model again.
    const shown = model.getPrescriptionAmcSupport();
    submit(model);
    expect(prescription.AmcSupportId).toBe("M1");
    Object.assign(shown, { ...rightsOfYear(2021), ManagementType: AmcManagementType.Single, uiMutnum: "87654321" });
    model.set("amcSupportAction", EditPrescriptionAmcSupport);
    // The prescription holds the support that was accepted last, so takeEdited lets the changed
    // attestation replace it.
    expect([submit(model), prescription.AmcSupport]).toEqual([[true], shown]);
  });

  test("is still the file's where that was saved since the form was shown", () => {
    const { model, prescription, type } = openPage(mutual(2021));
    submit(model);
    model.getPrescriptionAmcSupport();
    // The object stays the same and only its version moves on, so the model has to compare the
    // version besides the identity. The next field then gets a fresh copy with v2, and the
    // correction goes over the current version.
    Object.assign(required(prescription, "AmcSupport"), { TimeStampDatas: "v2" });
    expect([type({ ContractType: "2022" }), prescription.AmcSupport]).toMatchObject([
      [true],
      { Id: "M1", TimeStampDatas: "v2", ContractType: "2022" },
    ]);
  });

  test("gives way to one that the page itself puts on the prescription", () => {
    const { model, prescription, type } = openPage(mutual(2021));
    submit(model);
    model.getPrescriptionAmcSupport();
    const own = attestationSupport({ ...mutual(2021), Id: "M2", mutnum: "87654321" });
    // This is neither what the edited attestation was made from nor the support accepted last, so
    // takeEdited forgets its own and leaves M2 in place.
    prescription.AmcSupport = own;
    model.set("amcSupportAction", EditPrescriptionAmcSupport);
    expect([submit(model), prescription.AmcSupport]).toEqual([[true], own]);
    expect(type({ ContractType: "2022" })).toEqual([true]);
    // The next field starts from a copy of M2, which is why its number stays beside the new
    // contract.
    expect(prescription.AmcSupport).toMatchObject({ Mutnum: "87654321", ContractType: "2022" });
  });
});

test("an attestation that is saved on the file meanwhile isn't replaced by the prescription's former version", () => {
  const { model, prescription } = openChoice(mutual(2021));
  submit(model);
  // The same record M1 in a later version, while the prescription still holds the former object.
  // The differing versions make separateOtherPayer turn the typed support into a record of its own
  // and leave the file's alone.
  const saved = patientSupport({ ...mutual(2021), TimeStampDatas: "v2" });
  required(prescription, "Patient").AttestationAmcSupport = saved;
  model.set("amcSupportAction", EditPrescriptionAmcSupport);
  expect([submit(model), prescription.Patient?.AttestationAmcSupport]).toEqual([[true], saved]);
  // The server would refuse the former version.
  expect([prescription.AmcSupport?.isNew(), prescription.AmcSupportId === "M1"]).toEqual([true, false]);
});

// A missing choice is accepted while a prescription is only created, and refused when it is
// invoiced. The rights service may return nothing: a null support has no checks to run and passes.
// A paper attestation has to be there even for a mere creation.
test.each([
  [None, InvoiceStepMode.CreatingPrescription, "valid"],
  [None, InvoiceStepMode.InvoicingNewPrescription, "amcSupportAction: Complémentaire non sélectionnée"],
  [SelectVitaleADRiAmc, InvoiceStepMode.InvoicingNewPrescription, "valid"],
  [EditPrescriptionAmcSupport, InvoiceStepMode.CreatingPrescription, "amcSupportAction: Attestation Papier non saisie"],
])("choice %i without any complementary, in mode %i: %s", (action, mode, expected) => {
  const { model } = openChoice(null, {}, mode);
  model.set("amcSupportAction", action);
  expect(verdict(model)).toBe(expected);
});

test("a service that is no longer on the attestation is no longer the choice", () => {
  // The recorded choice needs a service that this patient's AMO support doesn't show, so it
  // becomes null. As the prescription is stored, the file's open complementary isn't proposed
  // instead.
  const { model } = openChoice(mutual(2021), { ...stored("P1"), amcSupportAction: SelectAttestationAmo });
  expect(model.amcSupportAction).toBeNull();
});

// The last column gives the rights service first and the card second. A complementary from the
// service hides the card's in the second case, but not in the third, where the card's is already
// chosen. The degraded mode refuses the card even when chosen, and paper offers neither.
test.each([
  [SecureType.SV_Visite, null, null, [false, true]],
  [SecureType.SV_Visite, adriSupport(mutual(2021)), null, [true, false]],
  [SecureType.SV_Visite, adriSupport(mutual(2021)), SelectVitaleCardAmc, [true, true]],
  [SecureType.SV_Degraded, null, SelectVitaleCardAmc, [false, false]],
  [SecureType.Paper, adriSupport(mutual(2021)), null, [false, false]],
])("the rights service and the card are offered by secure type: case %#", (type, ADRiAmcSupport, action, offered) => {
  const { contextOf, cardHolder } = openSteps();
  const Patient = cardHolder({}, { G107: mutualGroup() });
  const { context, prescription } = contextOf({ SecureType: type, Patient, ADRiAmcSupport });
  // The choice is set after the construction, in place of the one that the constructor worked out.
  const model = Object.assign(new SelectPrescriptionAmcSupportActionModel(context, prescription), {
    amcSupportAction: action,
  });
  expect([model.uiIsSelectVitaleADRiAmcVisible(), model.uiIsSelectVitaleCardAmcVisible()]).toEqual(offered);
});

describe("the correction of an invoice", () => {
  function correct() {
    const practice = openSteps();
    const former = attestationSupport(mutual(2021));
    // The file has M2 and the invoice M1, both of the same insurer, so the identifier shows which
    // of them ends up on the invoice.
    const Patient = practice.insured({ AttestationAmcSupport: patientSupport({ ...mutual(2021), Id: "M2" }) });
    const invoice = anInvoice(undefined, { AmcSupport: former, AmcSupportId: former.Id, Patient });
    const player = new StepPlayer();
    const done = vi.fn();
    player.startEditAmcSupport(invoice, done);
    return { ...practice, invoice, former, player, done, model: player.model(SelectInvoiceAmcSupportActionModel) };
  }

  test("changes the invoice when the user goes on", () => {
    const { model, player, invoice, former, done } = correct();
    model.set("amcSupportAction", SelectPatientFileAmc);
    // Validating only accepts the choice. The invoice keeps its former support until next is
    // called.
    expect([player.validate(), invoice.AmcSupport]).toEqual([[true], former]);
    player.screen.next();
    // After the success flag come the new complementary and the one that it replaces, in this
    // order.
    expect(done.mock.calls).toEqual([[true, invoice.Patient?.AttestationAmcSupport, former]]);
  });

  test("takes what a web page changes in place, and other invoices keep what they share with it", () => {
    const { config, model, player, invoice, former, done } = correct();
    config.isInHtml = true;
    const typed = Object.assign(model.getPrescriptionAmcSupport(), { uiMutnum: "87654321" });
    // The model hands out a copy, so typing another number doesn't reach the object that other
    // invoices may share.
    expect([player.validate(), former]).toMatchObject([[true], { Id: "M1", Mutnum: "12345678" }]);
    player.screen.next();
    // By now the validation has put the typed attestation on the invoice already. The former one
    // can only be reported because the step noted it when it was shown.
    expect([done.mock.calls, invoice.AmcSupport]).toEqual([[[true, typed, former]], typed]);
  });

  // Neither value is a source, so both are refused here, although a prescription accepts
  // IgnoreAmcSupport.
  test.each([None, IgnoreAmcSupport])("refuses the choice %i", (action) => {
    const { model, player, invoice, former, titles } = correct();
    model.set("amcSupportAction", action);
    player.validate();
    expect([titles(), invoice.AmcSupport]).toEqual([["Complémentaire non sélectionnée"], former]);
  });

  test("can be given up, also once the screen has put another attestation on the invoice", () => {
    const { player, host, done, titles, invoice, former } = correct();
    invoice.setAmcSupport(attestationSupport({ ...mutual(2021), Id: "M3" }));
    player.screen.jumper.askCancelConfirmation();
    host.press("Abandonner la correction");
    // Giving up reports failure without any support, neither a new one nor a former one.
    expect([titles(), done.mock.calls]).toEqual([
      ["Abandonner la correction des informations de la complémentaire ?"],
      [[false, null, null]],
    ]);
    // The very same object has to be back on the invoice, and its identifier with it.
    expect([invoice.AmcSupport === former, invoice.AmcSupportId]).toEqual([true, former.Id]);
  });
});
