/*
 * Tests the two incompatibility checkers on invoices made by the practice fixture. openVaccination
 * adds the vaccination acts and returns a check function that runs the chosen checker over some
 * invoices and gives back the failure it raised, or null. A refusal shows as a failure with done
 * left uncalled, while a warning shows as an alert whose button decides what done receives.
 */
import { describe, expect, it, vi } from "vitest";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { day } from "../../../records/acts/acts.fixture.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aPrescriber } from "../../../records/people/people.fixture.js";
import { asStored, failureOf, openNgapPractice } from "../driver.fixture.js";
import { NgapIncompatibilityWithOtherNgapRuleChecker } from "./NgapIncompatibilityWithOtherNgapRuleChecker.js";
import { NgapIncompatibilityWithPrescriberRuleChecker } from "./NgapIncompatibilityWithPrescriberRuleChecker.js";

const { Infirmier, MasseurKine, MedecineGenerale, None } = SpecialityCode;

function openVaccination(
  Checker: typeof NgapIncompatibilityWithOtherNgapRuleChecker | typeof NgapIncompatibilityWithPrescriberRuleChecker,
) {
  const practice = openNgapPractice();
  for (const name of ["VAC19", "INJ19", "PINJ19", "PINJI19"]) practice.addAct(name);
  const done = vi.fn();
  // A new checker is built for each call, but done is shared, so its calls add up within a test.
  const check = (...invoices: Invoice[]) =>
    failureOf(() => new Checker(practice.rulesOver(...invoices).getCareSessions()).checkIncompatibility(done));
  return { ...practice, check, done };
}

describe("the prescriber", () => {
  const open = () => openVaccination(NgapIncompatibilityWithPrescriberRuleChecker);
  const prescribedBy = (invoice: Invoice, SpecialityCode: SpecialityCode) =>
    Object.assign(invoice, { Prescriber: aPrescriber({ SpecialityCode, InvoicingNumber: "" }) });

  // A null in the last column means that no failure is expected. INJ19 and PINJ19 are opposites:
  // each passes with the prescriber that the other refuses. None is accepted for INJ19 but not for
  // PINJI19.
  it.each([
    ["INJ19", MedecineGenerale, null],
    ["INJ19", None, null],
    ["INJ19", Infirmier, "un médecin"],
    ["PINJ19", Infirmier, null],
    ["PINJ19", MedecineGenerale, "un(e) infirmier(e)"],
    ["PINJI19", None, "un(e) infirmier(e)"],
    ["IM", MasseurKine, null],
  ])("of %s, of speciality %i, must rather be %s", async (act, speciality, required) => {
    const { bill, check, done } = open();
    const failure = check(prescribedBy(await bill({ "08:00": [act] }), speciality));
    // Captures the words between "par" and the closing tag. Without a failure the optional chain
    // gives undefined, which is turned into the null of the table.
    expect(failure?.message.match(/prescrit <strong>par (.*)<\/strong>\.\n\nVérifiez/)?.[1] ?? null).toBe(required);
    expect(done.mock.calls).toEqual(required ? [] : [[true]]);
  });

  it("is refused for INJ19 first, whatever the times", async () => {
    const { bill, check } = open();
    // PINJ19 comes two hours earlier, so a failure that names INJ19 shows that time doesn't decide
    // which act is reported.
    const invoice = prescribedBy(await bill({ "08:00": ["PINJ19"], "10:00": ["INJ19"] }), MasseurKine);
    expect(check(invoice)).toMatchObject({ invoice, ruleName: "Prescripteur incompatible avec l'acte INJ19" });
  });

  it("isn't checked where there is none, for a HAD structure, or once invoiced", async () => {
    const { bill, check } = open();
    // Makes a fresh invoice each time that would be refused as it stands, like the PINJ19 row with
    // MedecineGenerale above. Each null below is therefore due to the one thing changed.
    const refused = async () => prescribedBy(await bill({ "08:00": ["PINJ19"] }), MedecineGenerale);
    expect(check(Object.assign(await refused(), { Prescriber: null }))).toBeNull();
    expect(check(Object.assign(await refused(), { SecureType: SecureType.HadSsiad }))).toBeNull();
    expect(check(asStored(await refused()))).toBeNull();
  });
});

describe("an act that must stand alone", () => {
  const open = () => openVaccination(NgapIncompatibilityWithOtherNgapRuleChecker);

  it("stops the invoicing beside other care, before any warning", async () => {
    const { bill, check, done, alerts } = open();
    // PINJI19 is earlier and gives a warning when it is alone, as a later test shows. No alert
    // appears here, because the failure for VAC19 comes first.
    const failure = check(await bill({ "07:00": ["PINJI19"], "08:00": ["VAC19", "AMI 1"] }));
    expect(failure?.ruleName).toBe("Acte VAC19 incompatible avec d'autres actes");
    expect(failure?.message).toMatch(/>agenda<\/a><\/strong> du 01\/03\/2021 à 08h00\.$/);
    expect([done.mock.calls, alerts()]).toEqual([[], []]);
  });

  it("names every time of a merged passage", async () => {
    const { bill, check } = open();
    const invoice = await bill({ "22:00": ["VAC19", "IM"] });
    // pop hands these out from the end, 21h00 first, and the message must list them in order all
    // the same. The expected text also has 22h00, the time of the passage itself.
    const formerTimes = [day("02/03/2021", 1), day("01/03/2021", 23), day("01/03/2021", 21)];
    for (const line of invoice.InvoiceItems) line.beforeMergeRdvDate = formerTimes.pop();
    expect(check(invoice)?.message).toContain("du 01/03/2021 à 21h00, 22h00 et 23h00 et 02/03/2021 à 01h00.");
  });

  it("passes with its travel alone, or in a passage that is wholly invoiced", async () => {
    const { bill, check, done } = open();
    const stored = asStored(await bill({ "18:00": ["VAC19", "IM"] }));
    check(await bill({ "08:00": ["VAC19"] }), stored);
    expect(done.mock.calls).toEqual([[true]]);
    // The same stored passage was accepted just above. A new PSG at 18:00 joins it, so it is no
    // longer wholly invoiced and is refused, with the stored invoice that holds VAC19 as the one
    // to blame.
    expect(check(stored, await bill({ "18:00": ["PSG"] }))?.invoice).toBe(stored);
  });

  it.each([
    ["J'ai vérifié, PINJI19 peut être facturé pour ce patient", true],
    ["Arrêter", false],
  ])("warns of a series of care that the invoicing may not see: %s", async (button, goesOn) => {
    const { bill, check, done, alert, host } = open();
    check(await bill({ "08:00": ["PINJI19"] }));
    expect(alert().title).toBe("Avertissement pour PINJI19");
    expect(alert().message).toContain("cet acte <strong>par PINJ19</strong>.<br/><br/>Prescription du");
    host.press(button);
    expect(done.mock.calls).toEqual([[goesOn]]);
  });

  it("points at the new act, or else the invoiced one, where there is other care", async () => {
    const { bill, check, alert } = open();
    const stored = asStored(await bill({ "08:00": ["PINJI19"] }));
    const other = await bill({ "12:00": ["IM"] });
    // The only PINJI19 is the invoiced one, so the text states a principle and uses "aurait été".
    // Once a new PINJI19 at 18:00 is added below, that act is named instead, with "est".
    check(stored, other);
    expect(alert().title).toBe("Acte PINJI19 incompatible avec une série de soins en cours");
    expect(alert().message).toMatch(/^<p>En principe.*PINJ19<\/strong> aurait été.*du 01\/03\/2021 à 08h00/);
    check(stored, other, await bill({ "18:00": ["PINJI19"] }));
    expect(alert().message).toMatch(
      /^<p>L'acte <strong>PINJI19<\/strong> du 01\/03\/2021 à 18h00.*PINJ19<\/strong> est /,
    );
  });
});
