/*
 * Walks through the prescription editor in a real browser, tab by tab, as a user would, and checks
 * both the page and what reached the practice server. openEditorPage gives each test its own
 * editor, with helpers that click and press, the host behind the page, and the patients. The enter
 * functions build on one another, so a test can start from the depth it needs. After a step, state
 * is compared with at, and server.prescriptions and server.invoices show what was saved. Several
 * tests change the server or the wizard in mid-entry to bring about refusals, and then check that
 * the user can go back, correct and go on.
 */
import type { Locator } from "playwright-core";
import { afterEach, expect, test } from "vitest";
import { RightsSupportType } from "../../src/codes/amc/RightsSupportType.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { TsRuntimeMode } from "../../src/foundation/environment/TsRuntimeMode.js";
import { insurerCode } from "../roads/PracticeServer.js";
import { attestation } from "../roads/User.js";
import { openEditorPage } from "./editorPage.js";
import { useHostPage } from "./useHostPage.js";

const hostPage = useHostPage();
// Any error that the host page has recorded fails the test, even if its own expectations were met.
afterEach(() => expect(hostPage.errors).toEqual([]));

/**
 * Shared by the file's rights and expected in the saved prescriptions, where it shows that the
 * support came from the patient's file.
 */
const fileId = "11111111-1111-4111-8111-111111111111";

type Editor = Awaited<ReturnType<typeof openEditorPage>>;

/**
 * The state of a settled editor: the shown tab and the wizard's step agree, nothing is waiting,
 * and the open boxes are just those listed. So at(40) also demands that no alert is open.
 */
const at = (step: number, ...boxes: string[]) => ({ tab: step, step, isWaiting: false, boxes });

/** From the tab of the patient, who is chosen, to that of the complementary. */
async function enterCoverage({ click, clickTab }: Editor) {
  await clickTab(40);
  await hostPage.page.fill("#date", "2021-03-01");
  await click("#prescriber", "#series");
  await clickTab(51);
  await click("#noMutual");
}

/** And on to a tab after that of the disease. */
async function enterDisease(editor: Editor, step: number) {
  const { click, clickTab, press } = editor;
  await enterCoverage(editor);
  await press("Suivant");
  await click("#disease", "#plainDisease");
  await clickTab(step);
}

/** And on to that of the treatments, with one treatment in it. */
async function enterPrescription(editor: Editor, ...treatmentBoxes: string[]) {
  const { click, state } = editor;
  await enterDisease(editor, 250);
  // The boxes of the treatment are ticked before it is added, for example "#kilometres" and
  // "#agreement".
  await click(...treatmentBoxes, "#addTreatment");
  expect(await state()).toEqual(at(250));
}

/** Gives the file of the first patient other rights. */
function changeFile({ host: { server }, patients }: Editor, MembershipNumber: string, AmoCoverageText = "") {
  const fields = { Id: fileId, RightsSupportType: RightsSupportType.PatientFile, AmcCode: insurerCode };
  const { amcSupport } = attestation({ ...fields, MembershipNumber });
  // The support for AMO keeps its other fields, including its Id, and gets a new coverage text.
  // The rest of the file is saved back unchanged, apart from the attestation.
  const { AmoSupport, ...file } = server.patients.get(patients[0].Id);
  const supports = { AmoSupport: { ...AmoSupport, AmoCoverageText }, AttestationAmcSupport: amcSupport };
  return server.savePatient({ ...file, ...supports, AttestationAmcSupportId: fileId });
}

test("a prescription is entered tab by tab, and its invoice is saved", async () => {
  const editor = await openEditorPage(hostPage);
  const { host, press, patients } = editor;
  await press("DURAND");
  await enterPrescription(editor);
  await press("Facturer");
  // Going back from the invoice and invoicing again may not store a second prescription: the
  // expected list below has one entry, and toMatchObject compares the length of arrays.
  await press("Précédent");
  expect(await editor.state()).toEqual(at(250));
  await press("Facturer");
  // Two visits of AMI 1, MAU and IFA.
  expect([host.screens, await hostPage.page.textContent("#total")]).toEqual([[], "14"]);
  await press("Enregistrer");

  const PatientId = patients[0].Id;
  expect([...host.server.prescriptions.values()]).toMatchObject([
    { PatientId, PrescriptionDate: "2021-03-01T00:00:00.000" },
  ]);
  expect(host.server.invoices).toMatchObject([{ PatientId, TotalAmount: 14 }]);
  const end = [
    await host.read("[outcome, TheWaitPopupManager.isOpen()]"),
    await hostPage.page.locator("section").count(),
  ];
  // The wizard ended with true, no wait popup was left open, and the editor's sections are gone
  // from the page.
  expect(end).toEqual([[true, false], 0]);
});

test("rights that were changed on the file since the entry began are refused once, and then taken", async () => {
  const editor = await openEditorPage(hostPage);
  const { host, press, click, clickTab } = editor;
  const { server } = host;
  changeFile(editor, "OLD");
  // From here on, the server refuses rights that are older than those on the file. The entry
  // starts with "OLD", which is still current at that time.
  server.refusesOutdated = true;
  await press("DURAND");
  await enterPrescription(editor);
  await clickTab(51);
  await click("#fileMutual");
  await clickTab(250);
  // The file changes after its rights were chosen in the editor, so what the wizard holds is now
  // outdated.
  const { AmoSupport } = changeFile(editor, "NEW", "100 % toutes prestations");
  await press("Facturer");
  // The refusal must come before anything is stored, hence the size of 0.
  expect([host.screen?.request.title, server.prescriptions.size]).toEqual([
    "Erreur lors de l'enregistrement de la prescription",
    0,
  ]);
  await editor.user.press("Ok");
  // The tabs after it show the new rights.
  expect(await editor.state()).toEqual(at(40));
  await clickTab(250);
  await press("Facturer");
  const { Id, AmoCoverageText } = AmoSupport;
  // The second attempt carries the rights that were changed in between, both the coverage text and
  // the number "NEW", without the user having entered them.
  expect([...server.prescriptions.values()]).toMatchObject([
    { AmoSupport: { Id, AmoCoverageText }, AmcSupport: { Id: fileId, MembershipNumber: "NEW" } },
  ]);
});

test("the file's attestation can be corrected in the page's fields, and chosen again once that is saved", async () => {
  const editor = await openEditorPage(hostPage);
  const { host, user, press, click, clickTab } = editor;
  changeFile(editor, "OLD");
  host.server.refusesOutdated = true;
  await press("DURAND");
  await enterPrescription(editor);
  await clickTab(51);
  await click("#fileMutual");
  await clickTab(250);
  // The tab is left and entered again first, so the file's attestation has already been taken over
  // when its number is corrected.
  await clickTab(51);
  await hostPage.page.fill("#member", "NEW");
  await click("#typedMutual");
  const saved = () =>
    [...host.server.prescriptions.values()].map(({ AmcSupport: { Id, MembershipNumber } }) => [Id, MembershipNumber]);
  await clickTab(250);
  await press("Facturer");
  // The typed number is stored under the Id of the file's attestation, so the correction counts as
  // that attestation and isn't refused as outdated.
  expect(saved()).toEqual([[fileId, "NEW"]]);
  // The invoicing asks for a convention.
  await host.answer("SelectAmcConventionAbsenceAction", { success: false });
  await user.press("Ok");
  await press("Précédent");
  await clickTab(51);
  await click("#fileMutual");
  await clickTab(250);
  await press("Facturer");
  // Reaching the question about the convention again shows that the file's attestation passed the
  // save, and there is still one prescription.
  expect([host.screen?.subject, saved()]).toEqual(["SelectAmcConventionAbsenceAction", [[fileId, "NEW"]]]);
});

test("whoever clicks on « Facturer » until the invoices are shown doesn't save them unread", async () => {
  const { page } = hostPage;
  const editor = await openEditorPage(hostPage);
  const { host, press } = editor;
  await press("DURAND");
  await enterPrescription(editor);
  await press("Facturer");
  await page.hover('button:has-text("Enregistrer")');
  // A count of 2 makes this the second press of a double click whose first press was on
  // "Facturer". It lands on the button that has since appeared under the mouse.
  await page.mouse.down({ clickCount: 2 });
  await page.mouse.up({ clickCount: 2 });
  await host.run("");
  // The invoice is shown but not saved. The separate press that follows has to save it, once.
  expect([host.server.invoices, await page.textContent("#total")]).toEqual([[], "14"]);
  await press("Enregistrer");
  expect(host.server.invoices).toHaveLength(1);
});

test("another patient gets a new prescription, and stays chosen when the user comes back", async () => {
  const editor = await openEditorPage(hostPage);
  const { host, user, click, clickTab, press, state, patients } = editor;
  // Reads the patient's name from the page itself, so a wizard that holds the right patient but
  // shows another one would be noticed.
  const shownPatient = () => hostPage.page.textContent("#pane10 strong");
  await press("DURAND");
  await enterPrescription(editor);
  await clickTab(20);
  await press("Précédent");
  await click("#btSelectPatientFromList");
  await user.press("Poursuivre la sélection");
  await press("PETIT");
  expect(await shownPatient()).toContain("PETIT");

  await press("Suivant");
  await press("Précédent");
  expect([await state(), await shownPatient()]).toEqual([at(10), expect.stringContaining("PETIT")]);
  await click("#btSelectPatientFromList");
  // Opening the list and cancelling it must leave PETIT chosen, as the saved PatientId confirms at
  // the end.
  await user.press("Annuler");

  await clickTab(40);
  // The empty date shows that the entry made for DURAND was dropped with the change of patient, so
  // everything has to be entered anew.
  expect([await state(), await hostPage.page.inputValue("#date")]).toEqual([at(40), ""]);
  await enterPrescription(editor);
  await press("Facturer");
  // One treatment is expected, the one just added for the second patient. One left over from
  // DURAND would make the list longer.
  expect([...host.server.prescriptions.values()]).toMatchObject([{ PatientId: patients[1].Id, Treatments: [{}] }]);
});

test.each([
  ["an impatient hand on", (next: Locator) => next.click({ clickCount: 3 })],
  [
    "Enter that is held down on",
    async (next: Locator) => {
      await next.focus();
      // Repeated downs without an up are what a held key sends, so the button gets several
      // activations from one press.
      for (let i = 0; i < 3; i++) await next.page().keyboard.down("Enter");
      await next.page().keyboard.up("Enter");
    },
  ],
])("%s the next button passes no tab unseen", async (_name, press3Times) => {
  const editor = await openEditorPage(hostPage);
  const { host, click, press, state } = editor;
  await press("DURAND");
  await enterCoverage(editor);
  await press("Suivant");
  await click("#disease", "#plainDisease");
  await press3Times(hostPage.page.locator('button:has-text("Suivant")'));
  await host.run("");
  // Three fast activations move on by one tab, to 170. The separate press that follows must work
  // and leads to 250.
  expect(await state()).toEqual(at(170));
  await press("Suivant");
  expect(await state()).toEqual(at(250));
});

test("the treatments' tab is left backwards while it is still empty", async () => {
  const editor = await openEditorPage(hostPage);
  const { user, clickTab, press, state } = editor;
  await press("DURAND");
  await enterDisease(editor, 250);
  // Going back doesn't require a treatment, whether by the button or by a tab further back. The
  // alert is kept for going forward, as the end of the test shows.
  await press("Précédent");
  expect(await state()).toEqual(at(170));
  await press("Suivant");
  await clickTab(40);
  expect(await state()).toEqual(at(40));

  await clickTab(250);
  await press("Facturer");
  expect(await state()).toEqual(at(250, "Alert: Traitement requis"));
  await user.press("Ok");
});

test("without an answer about the rights, the header of a visit is left backwards to choose another secure type", async () => {
  const editor = await openEditorPage(hostPage);
  const { host, user, clickTab, press, state } = editor;
  // Sets the type directly on the wizard's current treatment by a script in the page, without
  // using the tab's own controls.
  const choose = (type: SecureType) => host.run(`wizard._invoiceStepContext.currentTreatment.SecureType = ${type}`);
  await press("DURAND");
  await clickTab(20);
  await choose(SecureType.SV_Visite);
  // The card was never read.
  await host.run("wizard._invoiceStepContext.currentTreatment.Patient.VitaleRead = false");
  await clickTab(40);
  await hostPage.page.fill("#date", "2021-03-01");
  await editor.click("#prescriber", "#series");
  await press("Suivant");
  expect(await state()).toEqual(at(40, "Alert: Appel du service ADR obligatoire"));
  await user.press("Ok");
  // The missing answer blocks the way forward, but must not lock the user in on this tab.
  await press("Précédent");
  expect(await state()).toEqual(at(20));

  await choose(SecureType.SV_Degraded);
  // The two presses lead from 20 to 40 and from there to 42. With the new type the second one
  // raises no alert.
  await press("Suivant");
  await press("Suivant");
  expect(await state()).toEqual(at(42));
});

test("after a refused third paying the user goes back to correct the complementary", async () => {
  const editor = await openEditorPage(hostPage);
  const { host, user, click, clickTab, press, state } = editor;
  await host.run(`KelmConfig.tsRuntimeMode = ${TsRuntimeMode.FullHtml}`);
  await press("DURAND");
  await enterDisease(editor, 170);
  await click("#bothInsurers");
  await press("Suivant");
  // The same button is refused twice with different alerts: first the complementary is missing,
  // then the third paying is undefined. Neither may move the user off the tab.
  expect(await state()).toEqual(at(170, "Alert: Complémentaire non indiquée"));
  await user.press("Ok");
  await press("Suivant");
  expect(await state()).toEqual(at(170, "Alert: TP AMO/AMC non défini"));
  await user.press("Ok");
  await press("Précédent");
  expect(await state()).toEqual(at(85));
  await clickTab(51);
  // Nothing more is chosen on 51. Having gone back there is enough for the walk to pass 170
  // without the former alerts.
  await clickTab(250);
  expect(await state()).toEqual(at(250));
});

test("a walk ends on the complementary's tab when the tables that come next can't be loaded", async () => {
  const editor = await openEditorPage(hostPage);
  const { host, user, clickTab, press, state } = editor;
  await press("DURAND");
  await enterCoverage(editor);
  // Signing in drops the tables.
  await user.signIn();
  const { meddler } = host;
  // Answers the PerformPost messages with a failure and lets the others through to the normal
  // reply.
  host.meddler = async (message, reply) => [message.name === "PerformPost" ? { status: "KO" } : await reply()];
  await clickTab(85);
  await user.press("Ok");
  // The walk was meant for 85 but must settle on the last tab it could reach, with no box left
  // open. Polled, since it may still be settling after the alert is closed.
  await expect.poll(state).toEqual(at(51));

  // With the former handler back, the same click must succeed, so the failed load may not be
  // remembered.
  host.meddler = meddler;
  await clickTab(85);
  expect(await state()).toEqual(at(85));
});

test("a walk that the route of the treatments stops ends on their tab, from where the user goes on", async () => {
  const editor = await openEditorPage(hostPage);
  const { host, user, clickTab, press, state } = editor;
  await press("DURAND");
  await enterPrescription(editor, "#kilometres", "#agreement");
  await clickTab(40);
  await clickTab(300);
  // The walk from 40 to 300 stops on the way, and the tab shown must be the one where the missing
  // locality can be dealt with, not the one where the walk began.
  expect(await state()).toEqual(at(250, "Alert: Localité requise"));
  await user.press("Ok");
  expect(await state()).toEqual(at(250));

  await clickTab(40);
  expect(await state()).toEqual(at(40));
  // Supplies the locality directly in the wizard, so that the same walk from 40 now gets through
  // to 300.
  await host.run(
    `wizard._invoiceStepContext.currentTreatment.Patient.LocalityId = "0f0e5c52-6d0a-4c57-9d53-2d1f4a8b7c02"`,
  );
  await clickTab(300);
  expect(await state()).toEqual(at(300));
});
