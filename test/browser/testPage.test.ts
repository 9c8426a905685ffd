import { expect, onTestFinished, test } from "vitest";
import { launchBrowser } from "../../tools/browser.js";
import { addressOf, serveTestPage } from "../../tools/serve.js";

test("the five buttons of the served test page work one after another, without a native host", async () => {
  const browser = await launchBrowser();
  onTestFinished(() => browser.close());
  const server = await serveTestPage();
  onTestFinished(() => void server.close());
  const page = await browser.newPage({ timezoneId: "Europe/Paris" });
  const errors: string[] = [];
  page.on("pageerror", (error) => errors.push(error.message));
  await page.goto(`${addressOf(server)}bridge/mob.index.html`);

  const press = (name: string) => page.getByRole("button", { name, exact: true }).last().click();
  const shows = (text: string) => expect.poll(async () => errors[0] ?? page.innerText("body")).toContain(text);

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
  const logged = page.waitForEvent("console", (line) => line.text() === "Callback received: button 'No' pressed.");
  await press("Non");
  await logged;
  expect(errors).toEqual([]);
}, 180_000);
