/*
 * Runs the patient functions against a simulated practice, answering their requests by hand and
 * checking what is sent next and what the callback receives. The update helper carries a card
 * through the lookup and the filling, so its tests begin at the save or at the question put to the
 * user. The other tests start a practice themselves. Replies have to follow the order in which the
 * code sends its requests.
 */
import { describe, expect, it } from "vitest";
import { stubEngine } from "../../../test/stubEngine.fixture.js";
import { closeNothing } from "../../foundation/messages/clickHandlers.js";
import { UiElementType } from "../../foundation/messages/UiElementType.js";
import { cardSupport, patientSupport } from "../../records/amc/amcSupports.fixture.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import { aPatient } from "../../records/people/people.fixture.js";
import { PopupDouble } from "../../records/settings/PopupDouble.fixture.js";
import { adriAnswer, chosenCard, day, mutualGroup } from "../../records/vitale/vitale.fixture.js";
import type { PageSection } from "../../services/widgets/DataBinding.js";
import { globals } from "../../shared.js";
import type { FusionPageControllerModel } from "./FusionPageControllerModel.js";
import * as PatientManager from "./PatientManager.js";
import { practiceWithCards } from "./patients.fixture.js";

/**
 * Built anew at each call, so that no test sees a card changed by another. Its mutual group
 * provides the rights period that the first test counts after the save.
 */
const card = () => chosenCard({ G106: [], G107: mutualGroup() });
const stored = (Id: string) => ({ Id, TimeStampDatas: "1" });
/**
 * The support in this reply has no rights periods, so any found after the save were carried over
 * from the patient that was sent.
 */
const saved = { Item: { ...stored("P1"), Vitales: [{ Id: "V1" }], VitaleAmcSupport: { Id: "S1" } } };

/**
 * The identifiers in found become the server's answer to the lookup. Afterwards either the save is
 * waiting for its reply or a message is on screen.
 */
function update(found: string[], patient: Patient | null = null, isInHtml = false) {
  const practice = practiceWithCards();
  practice.config.isInHtml = isInHtml;
  PatientManager.updatePatientsForVitale(card(), patient, day("2024-06-14"), practice.done);
  practice.request().reply({ Data: found.map(stored) });
  // Does nothing when a message is shown, because the last request is then still the lookup, which
  // has no ready reply.
  practice.answerFilling();
  return practice;
}

describe("the stored patients of a card", () => {
  it("are looked up by its identity; the only one is saved with the card, whoever the caller gave", () => {
    // The support of the caller's patient turns includeRegimeCode on. Its identifier matches no
    // found file, which doesn't matter when there is only one.
    const { server, request, alerts, done } = update(["P1"], aPatient({ Id: "other", AmoSupportId: "S" }));
    expect(server.sent[0]).toMatchObject({
      url: "Patient/GetPatientFromVitaleInfos",
      params: {
        secuNum: "2550814168025",
        secuNumKey: 38,
        birthDate: "14/08/1955",
        birthRank: 1,
        regimeCode: "01",
        includeRegimeCode: true,
        includeBeneficiaryType: true,
        includeCertifiedNir: false,
        allowFindInPatientData: true,
      },
    });
    expect(request()).toMatchObject({
      url: "Patient/SaveItem",
      params: { _toSave: { Id: "P1", Vitales: [{ SerialNumber: "000000004711" }] } },
    });
    request().reply(saved);
    const [success, patient] = done.mock.calls[0] as [boolean, Patient];
    // The practice's date is 15 June, so 14 June shows that RightDate comes from the read date
    // given by the caller.
    expect([success, alerts(), patient.getVitale()?.RightDate]).toEqual([true, [], day("2024-06-14")]);
    expect(patient.VitaleAmcSupport?.rightsPeriods).toHaveLength(1);
  });

  it.each(["a failure", "a success without a patient"])("a save that ends in %s is shown and leaves no list", (end) => {
    const { host, request, done } = update(["P1"]);
    // Held from before the reply, to check at the end that Vitales was removed from this very
    // object.
    const { _toSave } = request().request.params as { _toSave: Patient };
    if (end === "a failure") request().fail(500, "WebBridge unkonwn error");
    else request().reply({});
    // The callback has to wait until the user has dismissed the error box.
    expect(done).not.toHaveBeenCalled();
    host.press("Ok");
    expect([done.mock.calls, "Vitales" in _toSave]).toEqual([[[false, null]], false]);
  });

  it("a failed lookup is shown, and resolves the promise without a patient", async () => {
    const { host, request } = practiceWithCards();
    // Without a fourth argument the function returns a promise. The two nulls are the patient and
    // the read date.
    const patient = PatientManager.updatePatientsForVitale(card(), null, null);
    expect(request().params.includeRegimeCode).toBe(false);
    request().fail(500);
    host.press("Ok");
    expect(await patient).toBeNull();
  });

  it("of several, the caller's is updated", () => {
    // P1 comes first in the reply, so saving P2 shows that the identifier decides and not the
    // order.
    expect(update(["P1", "P2"], aPatient({ Id: "P2" })).request().params).toMatchObject({ _toSave: { Id: "P2" } });
  });

  it.each([
    [[], "Créer une nouvelle fiche patient"],
    [["P1", "P2"], "Créer un nouveau patient"],
  ])("with %j a new one can be created", (found, button) => {
    const { host, server, request, answerFilling, done } = update(found, null, true);
    // Taken before the press, while the box is still the current popup. Its callbacks can then be
    // called again after it has closed.
    const buttons = globals.TheConfirmPopupManager?.getCurrentContext()?.uiElementManager.byType(
      UiElementType.ButtonInfo,
    );
    host.press(button);
    const sent = server.sent.length;
    // The second half of a double click on a web page.
    buttons?.find(({ text }) => text === button)?.callback?.();
    expect(server.sent).toHaveLength(sent);
    answerFilling();
    // The new patient starts without a name, so this one was filled in from the card.
    expect(request().params).toMatchObject({ _toSave: { LastName: "DUPONT" } });
    request().reply(saved);
    expect(done.mock.calls).toMatchObject([[true, { Id: "P1" }]]);
  });

  // Each row gives the found files, the caller's patient, a part of the message and the buttons to
  // press in turn. In the third row the first button opens the list and "Annuler" then leaves it.
  // In the last, P3 is not among the found files.
  it.each<[string[], Patient | null, string, string[]]>([
    [[], null, "Il n'existe pas de fiche Patient", ["Annuler"]],
    [["P1", "P2"], null, "Il existe 2 fiches", ["Annuler"]],
    [["P1", "P2"], null, "Il existe 2 fiches", ["Sélectionner la fiche Patient à mettre à jour", "Annuler"]],
    [["P1", "P2"], aPatient({ Id: "P3" }), "Le patient d'origine n'a pas été trouvé", ["Ok"]],
  ])("with %j the user may end without a save", (found, patient, message, buttons) => {
    const { host, alert, done } = update(found, patient);
    expect(alert().message).toContain(message);
    for (const button of buttons) host.press(button);
    expect(done.mock.calls).toEqual([[false, null]]);
  });

  it("a child whom a portable reader read with the wrong century keeps the birthday that the user confirms", () => {
    const { request, view, answerFilling, done } = practiceWithCards();
    const child = aPatient({ Id: "P1", Birthday: "05/05/2015" });
    // The card's date begins with 1915 where the file has 2015. The argument true makes
    // updatePatient check the century, and the reply to the view below gives the confirmed
    // birthday.
    PatientManager.updatePatient(child, chosenCard({ P12: "191505050000", G106: [] }), true, done);
    view().reply({ birthday: "05/05/2015" });
    answerFilling();
    expect(request().params).toMatchObject({ _toSave: { Id: "P1", Birthday: "05/05/2015" } });
  });

  it("a century that can't be asked for is shown, and nothing is saved", () => {
    const { host, server, done } = practiceWithCards();
    // The built object has no getShowUiManager, so the question about the century can't be shown.
    stubEngine({ Factory: { build: () => ({}) } });
    PatientManager.updatePatient(aPatient({ Id: "P1" }), chosenCard({ P12: "191505050000" }), true, done);
    host.press("Ok");
    // The empty list of requests shows that even the filling did not begin.
    expect([done.mock.calls, server.sent]).toEqual([[[false, null]], []]);
  });

  it("a card is merged into the chosen file, under the wait popup that was open", () => {
    const { request, answerFilling, done } = practiceWithCards();
    const popups = PopupDouble.install();
    // A plain text is enough as a context here: the last line only checks that the same one comes
    // back.
    globals.TheWaitPopupManager.openPopup("Lecture...");
    PatientManager.mergePatient(card(), done);
    expect(request().url).toBe("Patient/GetPatientsWithoutVitale");
    request().reply({ Data: [stored("P7")] });
    const list = popups.getCurrentContext();
    // No row is chosen yet, so the update must not start and the wait popup must stay closed.
    list?.onSelected?.(closeNothing);
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
    // Setting the model stands for the user's choice of a row, which the next call of onSelected
    // then accepts.
    Object.assign(list ?? {}, { model: aPatient({ Id: "P7", Birthday: "", SocialSecurityNumber: "" }) });
    list?.onSelected?.(closeNothing);
    answerFilling();
    expect(request().params).toMatchObject({ _toSave: { Id: "P7" } });
    expect(globals.TheWaitPopupManager.getCurrentContext()).toBe("Lecture...");
  });
});

describe("other requests", () => {
  it("an ADRi answer is saved without a card", () => {
    const { request, answerFilling, done } = practiceWithCards();
    // The cast is enough because the function reads only the Vitale field of the answer.
    const answer = { Vitale: adriAnswer() } as Parameters<typeof PatientManager.updatePatientWithADRiQueryResult>[1];
    PatientManager.updatePatientWithADRiQueryResult(aPatient({ LastName: "Martin" }), answer, done);
    answerFilling();
    // The patient has no attached card, so Vitales is null and not a list. The birthday comes from
    // the answer.
    expect(request().params).toMatchObject({ _toSave: { Birthday: "14/08/1955", Vitales: null } });
  });

  it("a certified number that the server refuses is shown", () => {
    const { host, request, done } = practiceWithCards();
    PatientManager.updatePatientCertifiedNir("P1", "255081416802538", done);
    expect(request().params).toEqual({ _patientId: "P1", _patientCertifiedNir: "255081416802538" });
    request().fail(500);
    host.press("Ok");
    expect(done.mock.calls).toEqual([[false]]);
  });

  it("a patient is loaded with the card", () => {
    const { request, done } = practiceWithCards();
    PatientManager.loadPatientAndVitaleCardDatas("P1", done);
    // A loaded item carries its card in __vitale, while the reply to a save above uses Vitales.
    // getVitale has to find it in both cases.
    request().reply({ Data: { Id: "P1", __vitale: { Id: "V1" } } });
    expect(done.mock.calls[0]?.[0].Data.getVitale().Id).toBe("V1");
  });
});

describe("the web pages", () => {
  it("the merge page gets only the identifiers that there are, and reports its end", () => {
    const { done } = practiceWithCards();
    const popups = PopupDouble.install();
    PatientManager.fusionPatient("a&b", "", done);
    const page = popups.getCurrentContext();
    // An ampersand left as it is would end the identifier and start another parameter.
    expect(page?.url).toBe("Patient/Fusion?_showInPopup=true&_toKeepItemId=a%26b");
    expect(page?.model).toMatchObject<Partial<FusionPageControllerModel>>({ onPopupClosed: done, isReadOnly: false });
    popups.cancel();
    expect(done.mock.calls).toEqual([[false, null, null]]);
  });

  // The expected texts follow the order of the icons: AMO, first complementary, second
  // complementary. An empty one stands for a hidden icon.
  it.each([
    [null, ["", "Fiche patient", ""]],
    [cardSupport({ mutnum: "12345678" }), ["", "Carte vitale", "Fiche patient"]],
  ])("the help icons show the card's complementary first", (VitaleAmcSupport, sources) => {
    const { answerFilling } = practiceWithCards();
    const icons: { hidden?: boolean; innerHTML?: string }[] = [];
    // Each search adds a new icon and returns it: push gives the new length, so the first call
    // reads index 0. The array thus keeps the order in which the icons are set.
    const section = { querySelector: () => icons[icons.push({}) - 1] } as unknown as PageSection;
    const AttestationAmcSupport = patientSupport({ mutnum: "87654321" });
    PatientManager.initAmoAmcTooltips(section, aPatient({ VitaleAmcSupport, AttestationAmcSupport }));
    // The icons are filled only after the request for the rate context has been answered.
    answerFilling();
    expect(icons).toEqual(sources.map((text) => ({ hidden: !text, innerHTML: expect.stringContaining(text) })));
  });
});
