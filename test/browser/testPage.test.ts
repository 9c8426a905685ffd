/*
 * Drives the served test page in a browser as its user would, and checks how its server answers
 * odd paths. `openTestPage` starts a browser and a server, both closed when the test ends, and
 * hands back the page with its errors and two helpers. `press` clicks and `shows` waits for a
 * text, so a test alternates them to stay in step with the page.
 */
import { get } from "node:http";
import { expect, onTestFinished, test } from "vitest";
import { EditingRiskType } from "../../src/codes/amo/EditingRiskType.js";
import { launchBrowser } from "../../tools/browser.js";
import { addressOf, serveTestPage } from "../../tools/serve.js";

async function openTestPage() {
  const browser = await launchBrowser();
  onTestFinished(() => browser.close());
  const server = await serveTestPage();
  onTestFinished(() => void server.close());
  const page = await browser.newPage({ timezoneId: "Europe/Paris" });
  const errors: string[] = [];
  page.on("pageerror", (error) => errors.push(error.message));
  await page.goto(addressOf(server));

  // Several buttons of one name may be on the page, and the last is the current one. The match is
  // exact because one button's name begins with the whole name of another.
  const press = (name: string) => page.getByRole("button", { name, exact: true }).last().click();
  // A page error takes the place of the text, so that the failure names it instead of a missing
  // text.
  const shows = (text: string) => expect.poll(async () => errors[0] ?? page.innerText("body")).toContain(text);
  return { page, errors, press, shows };
}

test("the five buttons of the served test page work one after another, without a native host", async () => {
  const { page, errors, press, shows } = await openTestPage();
  await press("Lancer le test mobile");
  await shows('"view": "PW_PrescriptionSummary"');
  await press("Reply");
  await shows('"view": "PW_EditPrescriptionHeader"');

  await press("Convertir les données vitales");
  await shows("N° SS : 170017500100109");

  await press("Convertir les données vitales binaire");
  await shows("Vitale.SocialSecurityNumber : ");

  await press("Mettre à jour le patient");
  await shows('"view": "SelectBeneficiary"');
  await press("Reply");
  await shows("Patient initialisé : DURAND");

  await press("OpenTestPopup");
  await shows("Voulez-vous bien cliquer sur OK ?");
  // The wait is set up before the click, or the line could be logged before anyone listens.
  const logged = page.waitForEvent("console", (line) => line.text() === "Callback received: button 'No' pressed.");
  await press("Non");
  await logged;
  expect(errors).toEqual([]);
}, 180_000);

test("the proposed replies lead to a stored invoice, also from the views that lie beside their way", async () => {
  const { page, errors, press, shows } = await openTestPage();
  const replies = page.getByRole("button", { name: "Reply" });

  async function replyUntilSaved(): Promise<void> {
    const replyAndRead = async () => {
      // Clicks inside the page and waits for nothing, so a turn without a button does no harm: the
      // poll simply tries again until the saved view shows.
      await replies.evaluateAll((buttons) => buttons.at(-1)?.click());
      return errors[0] ?? page.innerText("body");
    };
    await expect.poll(replyAndRead).toContain("PW_PrescriptionSaved");
    expect(await page.innerText("body")).toMatch(/Invoice 1 is stored: \d+\.\d\d euros/);
  }

  async function replyInstead(reply: object): Promise<void> {
    await page.locator("textarea").fill(JSON.stringify(reply));
    await press("Reply");
  }

  /** A refusal would bring an alert, and the view again. */
  async function acceptProposal(view: string): Promise<void> {
    await shows(`"view": "${view}"`);
    await press("Reply");
  }

  await press("Lancer le test mobile");
  await replyUntilSaved();
  await shows("Invoice 1 is stored: 7.00 euros");

  const risks = {
    PW_EditFreeCareInfos: EditingRiskType.FreeCare,
    PW_EditWorkAccidentInfos: EditingRiskType.WorkAccident,
  };
  await press("Lancer le test mobile");
  // The former result has to be gone first, or its text would end the waits of this round too
  // early.
  await page.getByText("is stored").waitFor({ state: "detached" });
  for (const view of ["PW_EditPrescriptionHeader", "PW_SelectAmoDataToEdit", "PW_SelectAmcSupportAction"]) {
    await acceptProposal("PW_PrescriptionSummary");
    await acceptProposal(view);
  }
  for (const [view, editingRiskType] of Object.entries(risks)) {
    // The way is left by a jump to the kind of care, whose new risk makes a view reachable that
    // the proposed replies pass by.
    await replyInstead({ action: "Jump", data: { view: "PW_EditAmoSupportedCareType" } });
    await replyInstead({ action: "Validate", data: { editingRiskType } });
    // She has the accident sheet.
    if (editingRiskType === EditingRiskType.WorkAccident) await press("Oui");
    await replyInstead({ action: "Jump", data: { view } });
    await acceptProposal(view);
  }
  await replyUntilSaved();
  expect(errors).toEqual([]);
}, 180_000);

test.each([
  ["//", 302],
  ["/?a=b", 302],
  ["//a:b/", 404],
  ["/../package.json", 404],
])("the server answers GET %s with %d", async (path, status) => {
  const server = await serveTestPage();
  onTestFinished(() => void server.close());
  // `path` is given beside the address because a URL would be normalised: /../package.json would
  // become /package.json before it is sent. `resume` drains the reply, whose body isn't needed.
  const answered = new Promise((done) => get(addressOf(server), { path }, (reply) => done(reply.resume().statusCode)));
  expect(await answered).toBe(status);
});
