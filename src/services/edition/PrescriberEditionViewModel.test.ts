/*
 * Covers the prescriber form and `savePrescriber`, which stores a prescriber once the checks pass.
 * The form tests read validation results, cleared fields and directory flags straight from the
 * view model. The saving tests replace the host and the server with doubles, press the buttons of
 * the message boxes, answer the requests by hand, and watch when the callback is called and with
 * what.
 */
import { expect, test, vi } from "vitest";
import { eHadPsiadInvoicingMode } from "../../codes/invoices/eHadPsiadInvoicingMode.js";
import { PracticeMode } from "../../codes/people/professionals/PracticeMode.js";
import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import { aPrescriber } from "../../records/people/people.fixture.js";
import { Prescriber } from "../../records/people/prescribers/Prescriber.js";
import { SVPrescriber } from "../../records/people/prescribers/SVPrescriber.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import type { InputsValidationResult } from "../popups/InputsValidationResult.js";
import { PrescriberEditionViewModel } from "./PrescriberEditionViewModel.js";
import { savePrescriber } from "./savePrescriber.js";

const { None, Salaried, Volunteer, Substitute } = PracticeMode;
/**
 * An identifier the checks take for an establishment's: it conflicts with a liberal practice, but
 * goes with a salaried one or a substitute.
 */
const hospital = "750123457";
/**
 * Both values are needed to switch SESAM-Vitale off. With the practice mode alone cleared, the
 * form still asks for one, as a row below shows.
 */
const noSesamVitale = { InvoicingNumber: null, PracticeMode: None };

// Each row changes a valid prescriber and names the title of the expected box, or null. Rows with
// two faults fix the order of the checks: the billing type comes before the name, and the HAD mode
// before the RPPS number. Without a third value the message isn't compared, because any text
// contains the empty default.
test.each<[Partial<Prescriber>, string | null, string?]>([
  [{}, null],
  [{ ...noSesamVitale, LastName: "" }, "Type de facturation requis"],
  [{ LastName: "" }, "Nom du prescripteur requis"],
  [{ IsHadSsiad: true, RppsNumber: "1" }, "Mode de facturation HAD / SSIAD requis"],
  [{ ...noSesamVitale, IsHadSsiad: true, HadInvoicingMode: eHadPsiadInvoicingMode.AllFull }, null],
  [{ RppsNumber: "1000123456", InvoicingNumber: "75" }, "N° RPPS incomplet", "les 11 chiffres"],
  [{ RppsNumber: "00000000000" }, "N° RPPS interdit", "« 00000000000 »"],
  [{ InvoicingNumber: "7511" }, "Identifiant incomplet", "L'identifiant  de facturation"],
  [{ InvoicingNumber: "000000000" }, "Identifiant interdit"],
  [{ InvoicingNumber: "2A1123456" }, "Identifiant incorrect", "ADELI"],
  [{ PracticeMode: None }, "Mode d'exercice requis"],
  [
    { InvoicingNumber: hospital },
    "Mode d'exercice incohérent",
    "« Libéral » est incompatible avec un identifiant de facturation d'un établissement",
  ],
  [{ PracticeMode: Volunteer }, "Mode d'exercice incohérent", "activité libérale"],
  [{ PracticeMode: Salaried, InvoicingNumber: hospital }, "Spécialité requise", "du prescripteur Salarié."],
  [{ PracticeMode: Salaried, InvoicingNumber: hospital, SpecialityCode: SpecialityCode.Infirmier }, null],
  [{ PracticeMode: Substitute, InvoicingNumber: hospital }, null],
  [{ StructureNumber: "AB 12345678901" }, null],
  [{ StructureNumber: "AB 123456789012" }, "Identifiant de la structure"],
  [{ StructureNumber: "ab", InvoicingNumber: "" }, "Identifiant de la structure"],
  [{ InvoicingNumber: "" }, "Identifiant de facturation requis", "Le n° RPPS n'est pas suffisant."],
])("a prescriber with %j: %s", (values, title, text = "") => {
  const prescriber = aPrescriber(values);
  const results: InputsValidationResult[] = [];
  new PrescriberEditionViewModel(prescriber).validateInputs((result) => results.push(result));
  // Exactly one result is expected, also for the empty invoicing number, whose question stays
  // unanswered here.
  expect(results.map(({ success, invalidMsgBoxInfo }) => [success, invalidMsgBoxInfo?.title ?? null])).toEqual([
    [title === null, title],
  ]);
  expect(results[0]?.invalidMsgBoxInfo?.message ?? "").toContain(text);
  // Building the form already clears unused fields, but only in its copy.
  expect(prescriber).toEqual(aPrescriber(values));
});

test("switching the billing options off clears what they needed, in the copy", () => {
  const prescriber = aPrescriber({ IsHadSsiad: true, Email: "a@b.fr", LocalityId: "l", LocalityName: "Paris" });
  const form = new PrescriberEditionViewModel(prescriber);
  const onModelPropertyChanged = vi.fn();
  form.initialize({ onModelPropertyChanged });
  // This mode fills both counts with 1, which gives the later switch something to clear.
  form.setModel("HadInvoicingMode", eHadPsiadInvoicingMode.LikeCDC);
  expect(form.model).toMatchObject({ HadInvoicingFullCount: 1, HadInvoicingHalfCount: 1 });

  // Gives the directory an entry, so that its emptying can be seen.
  form.svPrescribers.push(new SVPrescriber());
  // This alone clears the SESAM-Vitale fields, by the form's own binding; the directory waits for
  // the next call. The name stays because HAD billing is still on.
  form.set("uiIsSesamVitale", false);
  form.setuiIsIdentificationChecked();
  expect(form.model).toMatchObject({ ...noSesamVitale, FirstName: null, RppsNumber: null, LastName: "Martin" });
  expect([form.svPrescribers.length, form.isModelEmptyWithoutCheckToNameAndInvoicingNumber()]).toEqual([0, false]);

  // Takes the invoicing mode back to none, and the counts with it. The name and the contact
  // details go only with the following call, which finds no billing option left.
  form.setModel("IsHadSsiad", false);
  form.setuiIsIdentificationChecked();
  expect(form.model).toMatchObject({ HadInvoicingFullCount: null, LastName: null, Email: null, LocalityId: null });
  expect(form.model.localityDescription()).toBe("");
  expect(onModelPropertyChanged).toHaveBeenCalledWith("localityDescription");
  expect(form.isModelEmptyWithoutCheckToNameAndInvoicingNumber()).toBe(true);
  // Neither the prescriber passed in nor the form's cache follows the changes of the copy.
  expect([prescriber.Email, form.cache.Email]).toEqual(["a@b.fr", "a@b.fr"]);
});

// Four entries fit: with 4 the disclaimer shows, with 5 the magnifier replaces it until the page
// shows them all, and with none both stay hidden.
test.each([
  [0, false, [false, false]],
  [4, false, [false, true]],
  [5, false, [true, false]],
  [5, true, [false, true]],
])("a directory of %i entries, all shown: %s", (length, isMaxSvPrescribersVisible, expected) => {
  const svPrescribers = Array.from({ length }, () => new SVPrescriber());
  const form = Object.assign(new PrescriberEditionViewModel(null), { svPrescribers, isMaxSvPrescribersVisible });
  expect([form.isPrescriberDirectoryMagnifierVisible(), form.isPrescriberDirectoryDisclaimerVisible()]).toEqual(
    expected,
  );
});

/**
 * The doubles must be installed before `savePrescriber` runs, since a valid prescriber is sent at
 * once.
 */
function startSaving(values: Partial<Prescriber>) {
  const [host, server, callback] = [HostDouble.install(), ServerDouble.install(), vi.fn()];
  savePrescriber(aPrescriber(values), callback);
  return { host, server, callback };
}

const refusal = { result: false, prescriber: null };

test("saving without an invoicing number waits for the user, who may go on", () => {
  const { host, server, callback } = startSaving({ InvoicingNumber: null });
  host.press("Continuer l'enregistrement");
  // Going on only sends the request; the callback waits for the server's reply.
  expect(callback).not.toHaveBeenCalled();
  expect(server.sent).toMatchObject([{ url: "Prescriber/SaveItem", params: { _toSave: { LastName: "Martin" } } }]);
  server.sent[0]?.reply({ Status: 0, Item: { Id: "p", TimeStampDatas: "1", LastName: "MARTIN" } });
  // The plain object of the reply must come back as a `Prescriber`, with the identifier the server
  // gave it.
  expect(callback).toHaveBeenCalledExactlyOnceWith({ result: true, prescriber: expect.any(Prescriber) });
  expect(callback.mock.calls[0]?.[0].prescriber.Id).toBe("p");
  // Also proves that the question was the only box.
  expect(host.alerts()).toMatchObject([
    { title: "Identifiant de facturation requis", buttonsText: ["Continuer l'enregistrement", "Corriger"] },
  ]);
});

test("correcting instead saves nothing", () => {
  const { host, server, callback } = startSaving({ InvoicingNumber: null });
  host.press("Corriger");
  expect(callback).toHaveBeenCalledExactlyOnceWith(refusal);
  // No request has left, and the single box is the question itself.
  expect([server.sent.length, host.alerts().length]).toEqual([0, 1]);
});

test("an invalid prescriber is refused once, while its box is still open", () => {
  const { host, callback } = startSaving({ LastName: null });
  // The refusal doesn't wait for the box to be closed, and pressing "Ok" afterwards must not
  // repeat it.
  expect(callback).toHaveBeenCalledOnce();
  host.press("Ok");
  expect(callback).toHaveBeenCalledExactlyOnceWith(refusal);
});

// One reply carries a failing status, the other has no status at all; both must end as a refusal.
test.each([{ Status: 2 }, { Message: "Authorization has been denied" }])("the reply %j is no save", (reply) => {
  const { host, server, callback } = startSaving({});
  server.sent[0]?.reply(reply);
  expect(callback).toHaveBeenCalledExactlyOnceWith(refusal);
  // A failed save reaches the caller through the callback alone, with no box shown.
  expect(host.alerts()).toEqual([]);
});
