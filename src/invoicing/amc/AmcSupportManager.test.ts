/*
 * Drives the complementary manager against a simulated practice, where the test itself replies to
 * each request and presses the buttons of each box by their label. That leaves room to act between
 * a request and its reply, or between a question and its answer. Results come back through the
 * `done` mock, whose list of calls is compared as a whole, so a missing or repeated callback fails
 * the test. The cases go from finding an insurer and choosing the support of a document to saving
 * on the patient and editing in a popup, where cancelling must undo what was typed.
 */
import { describe, expect, it, vi } from "vitest";
import { AmcSupportType } from "../../codes/amc/AmcSupportType.js";
import { BeneficiaryAmoServiceCode } from "../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType } from "../../codes/amc/CmuOrAmeType.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { closeNothing } from "../../foundation/messages/clickHandlers.js";
import { setPropertyValue, toObservable } from "../../foundation/model/Observable.js";
import { addChangeListener } from "../../platform/changes.js";
import { adriSupport, amoService, cardSupport, patientSupport } from "../../records/amc/amcSupports.fixture.js";
import { AmcSupportFormula as Formula } from "../../records/amc/formulas/AmcSupportFormula.js";
import { Amc } from "../../records/amc/support/Amc.js";
import type { AmcSupportBase } from "../../records/amc/support/AmcSupportBase.js";
import { AmcSupportFromVitaleADRi } from "../../records/amc/support/AmcSupportFromVitaleADRi.js";
import { PatientAmcSupport } from "../../records/amc/support/PatientAmcSupport.js";
import { aPatient } from "../../records/people/people.fixture.js";
import { anAmoSupport, aPatientWithCard } from "../../records/prescriptions/prescriptions.fixture.js";
import { PopupDouble } from "../../records/settings/PopupDouble.fixture.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import type { ADRiQueryResult } from "../../records/vitale/frame/ADRiQueryResult.js";
import { adriAnswer, amcGroup, chosenCard, day, mutualGroup } from "../../records/vitale/vitale.fixture.js";
import { globals } from "../../shared.js";
import * as Manager from "./AmcSupportManager.js";
import type { EditAmcSupportModelBase } from "./edition/EditAmcSupportModelBase.js";
import { EditVitaleMutualAmcSupportModel } from "./edition/EditVitaleMutualAmcSupportModel.js";
import { ComplementaryType } from "./kinds/ComplementaryType.js";

const mutual = { mutnum: "12345678" };
/**
 * Each call makes a new practice with an unused `done`, so a test counts its own callbacks and no
 * others.
 */
const setUp = () => ({ ...newPractice(), done: vi.fn() });

describe("the insurer of a support", () => {
  // The insurer is replaced when exactly one is found: O2 takes the place of O1. With no result,
  // or with both O2 and O3, the support keeps O1. The callback gets null in all three cases, so it
  // doesn't tell them apart.
  it.each([
    [["O2"], "O2"],
    [[], "O1"],
    [["O2", "O3"], "O1"],
  ])("after %j is %s", (ids, id) => {
    const { request, done } = setUp();
    const support = cardSupport({ ...mutual, Amc: Object.assign(new Amc(), { Id: "O1" }) });
    Manager.fillAmcSupportWithAmc(support, null, true, done);
    expect(request().request.waitPopupMessage).toBe("Recherche du nom de la complémentaire...");
    request().reply({ Data: ids.map((Id) => ({ Id })) });
    expect([support.AmcId, done.mock.calls]).toEqual([id, [[null]]]);
  });

  it("is searched for the complementary of an ADRi answer, where there is one", () => {
    const { host, request, done } = setUp();
    const patient = aPatient();
    // The patient has no ADRi answer at this point. The call still ends with true, but with a null
    // support: having nothing to build is not a failure.
    Manager.buildAmcSupportFromVitaleADRi(patient, true, done);
    patient.setADRiQueryResult({ Vitale: adriAnswer({ VitaleMutual: { Mutnum: "12345678" } }) } as ADRiQueryResult);
    Manager.buildAmcSupportFromVitaleADRi(patient, true, done);
    expect(request().params).toMatchObject({ _amcSupport: { Mutnum: "12345678" }, _amo: { CaisseCode: "751" } });
    // An empty search result is no failure either: the support is handed over without a found
    // insurer. Only the third call, whose request fails with 500, gives false and null.
    request().reply({ Data: [] });
    Manager.buildAmcSupportFromVitaleADRi(patient, true, done);
    request().fail(500);
    host.press("Ok");
    expect(done.mock.calls).toEqual([
      [true, null],
      [true, expect.any(AmcSupportFromVitaleADRi)],
      [false, null],
    ]);
  });
});

describe("the support that a document uses", () => {
  const withMutual = { G107: mutualGroup() };

  // The columns are the support, the groups present on the card, whether ADRi is used, and what
  // comes out. The same ADRi mutual stays as it is when ADRi is used, and gives a new
  // PrescriptionAmcSupport when it isn't. A patient's support is replaced only in the row where
  // the card carries a mutual of its own.
  it.each<[string, AmcSupportBase, Record<string, unknown>, boolean, string]>([
    ["ADRi's, in separate management", adriSupport({ AmcCode: "0000123456" }), withMutual, false, "itself"],
    ["ADRi's, with ADRi's mandatory rights", adriSupport(mutual), withMutual, true, "itself"],
    ["ADRi's, without them", adriSupport(mutual), {}, false, "PrescriptionAmcSupport"],
    ["the file's, beside a card without any", patientSupport(mutual), {}, false, "itself"],
    ["the file's, beside a card with one", patientSupport(mutual), withMutual, false, "PatientAmcSupport"],
  ])("%s", (_, support, beneficiary, isADRiUsed, expected) => {
    const used = Manager.buildMergedAmcSupport(support, chosenCard(beneficiary), isADRiUsed, day("2024-06-15"));
    // Identity is tested before the class name, because the last row returns a PatientAmcSupport
    // that is not the object passed in. The class name alone couldn't tell such a new object from
    // the original.
    expect(used === support ? "itself" : used?.constructor.name).toBe(expected);
  });

  // Each row takes away the data that won in the row before. G109 wins over G107, and G107 wins
  // over P15, which counts only when nothing better is there. P15 is not enough by its presence:
  // "01" gives a kind, "11" gives None.
  it.each([
    [{ ...withMutual, G109: amcGroup() }, AmcSupportType.VitaleAmc],
    [{ ...withMutual, P15: "01" }, AmcSupportType.VitaleMutual],
    [{ P15: "01" }, AmcSupportType.VitaleBeneficiaryAmoService],
    [{ P15: "11" }, AmcSupportType.None],
  ])("has the kind of the card's most precise data", (beneficiary, type) => {
    expect(Manager.getAmcSupportType(chosenCard(beneficiary))).toBe(type);
  });
});

describe("the patient's file", () => {
  // Leaves the save request unanswered, so that each test chooses the reply. The support carries
  // the PEC reference AB12, which lets a test follow what happens to it on the way to the server
  // and back.
  function save(type = AmcSupportType.Attestation) {
    const practice = setUp();
    const [patient, support] = [
      aPatient({ Id: "P1" }),
      patientSupport({ ...mutual, PecReference: "AB12" }, anAmoSupport()),
    ];
    // A wait popup is already open when the save starts, as it would be during an invoicing. The
    // save must work beneath it and must not close it, since it belongs to the caller.
    globals.TheWaitPopupManager.openPopup("Facturation...");
    Manager.saveOnPatient(type, patient, support, practice.done);
    return { ...practice, patient, support };
  }

  it("gets a support without its PEC answer, also under an open wait popup", () => {
    const { request, patient, support, done } = save();
    expect(request()).toMatchObject({
      url: "AmcSupport/SaveItem",
      params: { _patientId: "P1", _toSave: { PecReference: "" } },
    });
    request().reply({ Item: { Id: "S1", TimeStampDatas: "1", PecReference: "" } });
    const saved = patient.AttestationAmcSupport;
    expect(done.mock.calls).toEqual([[true, expect.any(PatientAmcSupport)]]);
    // AB12 is blanked in what is sent, and the server replies with an empty reference too. It must
    // nevertheless survive on both the support that was passed in and the one now held by the
    // patient, so the saved item can't simply be the server's reply.
    expect([support.PecReference, saved?.PecReference, patient.AttestationAmcSupportId]).toEqual([
      "AB12",
      "AB12",
      "S1",
    ]);
    // The reply holds no AMO support, so the saved item has to take over the very object of the
    // support it was made from.
    expect(saved?.getAmoSupport()).toBe(support.getAmoSupport());
    expect(globals.TheWaitPopupManager.isOpen()).toBe(true);
  });

  // A reply with an error status and one without any item are both failures. The patient gets no
  // support, and the blanking of the PEC reference for the request leaves no trace on the support.
  it.each([{ Status: 1 }, {}])("stays as it is after the reply %j", (reply) => {
    const { host, request, patient, support, done } = save(AmcSupportType.VitaleMutual);
    request().reply(reply);
    host.press("Ok");
    expect([done.mock.calls, support.PecReference, patient.VitaleAmcSupport]).toEqual([
      [[false, null]],
      "AB12",
      undefined,
    ]);
  });

  it("loses its attestation only after a confirmation", () => {
    const { host, server, request, done } = setUp();
    Manager.askToRemoveAmcSupport("P1", "S1", done);
    host.press("Non");
    // A refusal must end before the server is reached, but still calls back, with false. Without
    // that call the caller would wait forever.
    expect(server.sent).toEqual([]);
    Manager.askToRemoveAmcSupport("P1", "S1", done);
    host.press("Oui, je confirme la supression de la complémentaire");
    expect(request()).toMatchObject({
      url: "AmcSupport/DeleteItem",
      params: { _patientId: "P1", _amcSupportId: "S1" },
    });
    request().reply({ Status: 0, DeleteStatus: 0 });
    expect(done.mock.calls).toEqual([[false], [true]]);
  });

  it("gives copies for editing, which know their AMO support", () => {
    const VitaleAmcSupport = cardSupport(mutual, anAmoSupport());
    const patient = aPatientWithCard({ G107: mutualGroup() }, { VitaleAmcSupport });
    const copy = Manager.getVitaleCardAmcSupportForEdition(patient);
    expect(copy).not.toBe(VitaleAmcSupport);
    // The copy is a new object, yet it points to the card's own mutual data rather than to a
    // duplicate of it.
    expect(copy?.vitaleAmcData).toBe(patient.getVitale()?.VitaleBeneficiary?.VitaleMutual);
    expect([copy?.isSingleManagement(), copy?.getAmoSupport()?.getAmoCode()]).toEqual([true, "017510001"]);
    // The fallback text keeps the comparison honest: if the patient had no AMO support, undefined
    // on both sides would otherwise pass.
    expect(Manager.getPatientAmcSupportForEdition(patient).getAmoSupport()).toBe(patient.AmoSupport ?? "missing");
    patient.setVitale(null);
    // Without a card the call throws instead of returning null, so a caller must make sure that
    // there is card data first.
    expect(() => Manager.getVitaleCardAmcSupportForEdition(patient)).toThrow("Il n'existe pas de données");
  });
});

describe("the edit popup", () => {
  function display(support: AmcSupportBase, readOnly = false) {
    const [practice, popups] = [setUp(), PopupDouble.install()];
    const amo = amoService(BeneficiaryAmoServiceCode.CmuOutgoing);
    const type = support.amcSupportType;
    Manager.displayAMC(type, support, amo, aPatient(), null, SecureType.Paper, readOnly, practice.done);
    // The popup is read through a function because it may not exist yet: a new attestation first
    // asks a question, and its popup opens after the answer.
    return { ...practice, popups, popup: () => popups.getCurrentContext() };
  }

  // A support whose scheme is None is taken for a new attestation, and the user is asked for its
  // kind first. The answer sets both the code on the support and the choice that the form starts
  // with.
  it.each([
    ["Je saisis une attestation « Sortant CMU-C »", CmuOrAmeType.CmuOutgoing, ComplementaryType.CMU],
    ["Je saisis un autre type d'attestation", CmuOrAmeType.Unknown, ComplementaryType.None],
  ])("of a new attestation starts from the answer « %s »", (button, scheme, uiComplementaryType) => {
    const support = toObservable(patientSupport({ CmuOrAmeType: CmuOrAmeType.None }));
    const { host, popup, done } = display(support);
    host.press(button);
    expect(popup()).toMatchObject({ url: "AmcSupport/EditItem", model: { uiComplementaryType } });
    popup()?.onOk?.(closeNothing);
    expect([support.CmuOrAmeType, done.mock.calls]).toEqual([scheme, [[true, support]]]);
  });

  it("asks again for the kind of attestation once it was cancelled", () => {
    const support = toObservable(patientSupport({ CmuOrAmeType: CmuOrAmeType.None }));
    // Both rounds use the same support. If cancelling left the scheme of the first answer on it,
    // the second round would find an attestation that already has a kind.
    for (let i = 0; i < 2; i++) {
      const { host, popups, popup } = display(support);
      host.press("Je saisis une attestation « Sortant CMU-C »");
      expect(popup()).toMatchObject({ model: { uiComplementaryType: ComplementaryType.CMU } });
      popups.cancel();
      expect(support.CmuOrAmeType).toBe(CmuOrAmeType.None);
    }
  });

  it("leaves the support as it was when it is cancelled, also while its insurer is searched", () => {
    // The formula is an object inside the support, so restoring the top-level fields alone would
    // leave its code at 002.
    const AmcSupportFormula = Object.assign(new Formula(), { FormulaCode: "001" });
    const fields = { ...mutual, CmuOrAmeType: CmuOrAmeType.CmuC, AmcSupportFormula };
    const support = toObservable(patientSupport(fields));
    const { popups, popup, request } = display(support);
    const model = popup()?.model as EditAmcSupportModelBase | undefined;
    const showOnPageBelow = vi.fn(() => support.Mutnum);
    // The listener stands for a page that displays the same support. It reads the number at each
    // change, so its last result shows whether the page was told after the former value came back,
    // and not just before.
    addChangeListener(support, showOnPageBelow);
    model?.set("amcSupport.uiMutnum", "87654321");
    model?.set("amcSupport.AmcSupportFormula.FormulaCode", "002");
    model?.searchAmc();
    popups.cancel();
    // The reply arrives after the cancellation. Its single insurer O2 would normally be written to
    // the support, but AmcId must remain null.
    request().reply({ Data: [{ Id: "O2" }] });
    expect(support).toMatchObject({ Mutnum: "12345678", AmcId: null, AmcSupportFormula: { FormulaCode: "001" } });
    expect(showOnPageBelow).toHaveLastReturnedWith("12345678");
  });

  it("hands over what was entered once, though more is clicked while it closes", () => {
    const support = toObservable(patientSupport({ ...mutual, CmuOrAmeType: CmuOrAmeType.CmuC }));
    const { popups, popup, done } = display(support);
    setPropertyValue(support, "Mutnum", "87654321");
    const closed: ((() => void) | undefined)[] = [];
    // The close function given here merely keeps what is to run once the popup is closed. The
    // popup therefore stays open for the second click, as during a closing animation.
    for (const _click of [1, 2]) popup()?.onOk?.((_success, onClosed) => closed.push(onClosed));
    // This cancellation comes after « Ok » but before the closing is over. It must neither restore
    // the old number nor add a call with false.
    popups.cancel();
    for (const onClosed of closed) onClosed?.();
    expect([support.Mutnum, done.mock.calls]).toEqual(["87654321", [[true, support]]]);
  });

  // Closing the question counts as cancelling the whole edit: the callback gets false and null,
  // and no popup context is ever set.
  it("doesn't open when that question is cancelled", () => {
    const { host, popup, done } = display(patientSupport({}));
    host.press("Annuler");
    expect([popup(), done.mock.calls]).toEqual([null, [[false, null]]]);
  });

  // A card's support already has its kind, so no question precedes the popup. In read-only mode
  // `onOk` is null, which leaves nothing that could hand over a change.
  it("of a card's mutual opens at once, without « Ok » for a consultation", () => {
    const { popup } = display(cardSupport(mutual), true);
    expect(popup()).toMatchObject({
      url: "VitaleMutual/EditItem",
      onOk: null,
      model: expect.any(EditVitaleMutualAmcSupportModel),
    });
  });
});
