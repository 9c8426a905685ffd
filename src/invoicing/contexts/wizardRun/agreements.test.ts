/*
 * Checks how extractTreatmentCareAgreements gathers acts into askings, how the request reads for
 * various dates, and what an answer does to the agreement. contextOf and askingOf build a run
 * around a fixture prescription, so a test names only the values it depends on. The fixture's own
 * values show in the expected texts: a treatment without other dates runs from 05/03/24 to
 * 14/03/24.
 */
import { expect, test } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { first } from "../../../foundation/lists/elements.js";
import { setPropertyValue, toObservable } from "../../../foundation/model/Observable.js";
import { aPatient, aPrescriber } from "../../../records/people/people.fixture.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import {
  aCare,
  anNgap,
  aPrescription,
  aTreatment,
  march,
  stored,
} from "../../../records/prescriptions/prescriptions.fixture.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { InvoiceStepContext } from "./InvoiceStepContext.js";

/**
 * Requires an agreement unless the values say otherwise, as they are spread last. The coefficient
 * sets the quotation, so 4 reads "AMI 4" and 4.5 belongs to another group.
 */
const ami = (Coefficient: number, values: Partial<TreatmentCare> = {}) =>
  aCare({ AgreementRequired: true, ...values }, anNgap("PST", { Coefficient }));

function contextOf(treatments: Partial<Treatment>[], values: Partial<Prescription> = {}): InvoiceStepContext {
  const context = new InvoiceStepContext();
  // A treatment gets one act of coefficient 4 unless it brings its own TreatmentCares.
  const Treatments = treatments.map((treatment) => aTreatment({ TreatmentCares: [ami(4)], ...treatment }));
  // Wrapped before it is handed over: setPrescription expects an observable prescription, and
  // TreatmentCareAgreementAsking refuses an agreement that isn't observable.
  context.setPrescription(toObservable(aPrescription({ Treatments, ...values })));
  return context;
}

const askingOf = (treatment: Partial<Treatment>, values: Partial<Prescription> = {}) =>
  first(contextOf([treatment], values).extractTreatmentCareAgreements());

test("acts of one quotation share an agreement across treatments, unless theirs is stored and sent", () => {
  const sent = Object.assign(new TreatmentCareAgreement(), stored("sent"), { SendDate: march(2) });
  const context = contextOf([
    { TreatmentCares: [ami(4, { Id: "a" }), ami(4.5, { Id: "b" }), ami(4, { Id: "c", TreatmentCareAgreement: sent })] },
    { TreatmentCares: [ami(4, { Id: "d" }), ami(4, { isDeleted: true }), ami(4, { AgreementRequired: false })] },
    { isDeleted: true },
  ]);
  const askings = context.extractTreatmentCareAgreements();
  // Acts a and d meet across two treatments through their coefficient 4, and b stands alone with
  // 4.5. Act c has the quotation of a but keeps its sent agreement. The deleted act, the one
  // without a requirement and the deleted treatment yield nothing.
  expect(askings.map((asking) => asking.getTcs().map(({ Id }) => Id))).toEqual([["a", "d"], ["b"], ["c"]]);
  const ids = askings.map(({ treatmentCareAgreement }) => treatmentCareAgreement.Id);
  // New agreements have an identifier before anything is saved, because the acts refer to them by
  // it, as the next expectation shows.
  expect(ids).toEqual([expect.any(String), expect.any(String), "sent"]);
  expect(first(askings).treatmentCares.map((care) => care.TreatmentCareAgreementId)).toEqual([ids[0], ids[0]]);
  // Extracting again must find the same agreements; new ones would lose what the user has answered
  // in between.
  expect(context.extractTreatmentCareAgreements().map((asking) => asking.treatmentCareAgreement.Id)).toEqual(ids);
});

test("an agreement that a stored prescription repeats at each of its acts is asked about and answered once", () => {
  // A function, so that each act gets an object of its own with the same identifier. With one
  // shared object the last expectation would hold without any work by the code under test.
  const sent = () => Object.assign(new TreatmentCareAgreement(), stored("sent"), { SendDate: march(2) });
  const act = (Id: string, isDeleted = false) => ami(4, { Id, isDeleted, TreatmentCareAgreement: sent() });
  const context = contextOf([
    { isDeleted: true, TreatmentCares: [act("of a deleted treatment", true)] },
    { TreatmentCares: [act("deleted", true), act("a")] },
    { TreatmentCares: [act("b")] },
  ]);
  const askings = context.extractTreatmentCareAgreements();
  expect(askings.map((asking) => asking.getTcs().map(({ Id }) => Id))).toEqual([["a", "b"]]);
  // The answer is given once, on the agreement of the asking, and has to reach the acts that came
  // with their own copies.
  setPropertyValue(first(askings).treatmentCareAgreement, "ResponseCode", "4");
  // Deleted acts are sent too.
  const cares = context.currentTreatment.Treatments.flatMap(({ TreatmentCares }) => [...TreatmentCares]);
  // The four are the act of the deleted treatment, the deleted act, a and b. The first two aren't
  // asked about, yet they must carry the same answer.
  expect(cares.map((care) => care.TreatmentCareAgreement?.ResponseCode)).toEqual(["4", "4", "4", "4"]);
});

const one = "L'acte PST (AMI 4) prescrit";
const many = "Les actes PST (AMI 4) prescrits";
const subject = "soumis à une demande d'accord préalable.";
/**
 * Begins with the paragraph break, so the case without a start can leave the whole sentence out.
 */
const sending = "\n\nLa date d'envoi de la demande doit être";

// The cases are, in order: care on a single day after the prescription, which gives the singular;
// a prescription on the first day of care, which leaves one sending date; neither an end nor a
// prescription date; and no start, which leaves only the first paragraph.
test.each([
  [
    { CareEndDate: march(5) },
    march(1),
    `${one} le 01/03/24 est ${subject}\n\nCet acte est exécuté le 05/03/24.${sending} située entre la date de prescription du 01/03/24 et celle de début des soins du 05/03/24.`,
  ],
  [
    {},
    march(5),
    `${many} le 05/03/24 sont ${subject}\n\nCes actes sont exécutés du 05/03/24 au 14/03/24.${sending} au 05/03/24.`,
  ],
  [
    { CareEndDate: null },
    null,
    `${many} sont ${subject}\n\nCes actes sont exécutés à partir du 05/03/24.${sending} située entre la date de prescription et celle de début des soins du 05/03/24.`,
  ],
  [{ CareBeginDate: null }, null, `${one} est ${subject}`],
])("the request for a treatment with %j, prescribed on %s", (treatment, PrescriptionDate, text) => {
  // Without a patient the expected texts need no name between the date and the verb.
  expect(askingOf(treatment, { PrescriptionDate, Patient: null }).getPopupMessage()).toBe(text);
});

test("names are encoded only where the text is markup", () => {
  const asking = askingOf({}, { Patient: aPatient({ LastName: "A<B" }), Prescriber: aPrescriber() });
  expect(asking.getPopupMessage()).toContain(" par MARTIN Paul pour A<B Marie sont");
  configure({ isInHtml: true });
  // The dot doesn't match a line feed, so the pattern also proves that none is left before "Ces
  // actes".
  expect(asking.getPopupMessage()).toMatch(/^Les actes <strong>PST \(AMI 4\)<\/strong>.*A&lt;B.*<br\/><br\/>Ces actes/);
});

test("a request that wasn't sent loses its date and answer, and the help says what printing needs", () => {
  // Leaves three things missing for printing: the prescription date, the maternity date and the
  // prescriber, whom the fixture doesn't set.
  const asking = askingOf({}, { PrescriptionDate: null, RiskType: RiskType.Maternity });
  const agreement = asking.treatmentCareAgreement;
  expect(asking.agreementNoSentComplementInfos).toMatch(/^Vous pouvez répondre ultérieurement/);
  agreement.SendDate = march(2);
  // "R" is a known code and is stored; "7" isn't, and must leave "R" in place.
  for (const code of ["R", "7"]) asking.saveTreatmentAgreementAmoResponse(code);
  // A yes keeps the date and the answer already entered, and removes the help.
  setPropertyValue(agreement, "agreementSent", true);
  expect([agreement.SendDate, agreement.ResponseCode]).toEqual([march(2), "R"]);
  expect(asking.agreementNoSentComplementInfos).toBeNull();

  // Set through setPropertyValue, so that the asking's listener hears of it and clears both
  // fields.
  setPropertyValue(agreement, "agreementSent", false);
  expect([agreement.SendDate, agreement.ResponseCode]).toEqual([null, ""]);
  // The accident date isn't listed, although it is missing too, because the risk is maternity.
  expect(asking.agreementNoSentComplementInfos?.split("\n")).toEqual([
    "Afin de pouvoir imprimer la demande d'accord préalable, vous devez d'abord :",
    " - renseigner le prescripteur",
    " - renseigner la date de prescription",
    " - renseigner la date présumée de grossesse",
  ]);
});
