/*
 * Runs the invoicing phase over invented practices and checks what happens to passages less than
 * three hours apart: the question, its amounts, and the times and fees after each answer. Most
 * tests build visits, start the phase, press buttons of the open message and then read the
 * endings, which stay empty while a question waits. After a regrouping the phase ranks, prices and
 * validates anew, so the final totals come from a later run than the question. The expected
 * amounts follow from each other: an AMI is worth 3.15 here and the travel line (IFA) 2.50.
 */
import { describe, expect, it, onTestFinished, vi } from "vitest";
import { stubEngine } from "../../../../test/stubEngine.fixture.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { first } from "../../../foundation/lists/elements.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { chosenCard } from "../../../records/vitale/vitale.fixture.js";
import { globals } from "../../../shared.js";
import { describeLines } from "../../../simulation/practice/practice.fixture.js";
import { openNgapPractice } from "../driver.fixture.js";
import { openInvoicedPractice } from "../overInvoicing/earlierInvoicing.fixture.js";
import { RiskedOverInvoicingSessionInfo } from "./RiskedOverInvoicingSessionInfo.js";

const { Cabinet } = CareLocationType;
/**
 * The labels must match the message box to the letter, since the tests find a button by its text.
 */
const keepApart = "Continuer, je vérifierai avant d'enregistrer la facture";
const at = (time: string) => `Regrouper les actes à ${time}`;
const success = [{ step: "Finish", result: "Success" }];
/**
 * Apart: 12.60 + 2.50 and 6.30 + 2.50, so 23.90 in four lines. Together: 12.60 + 3.15 + 2.50 =
 * 18.25 in three lines, since the second act counts half and one travel line goes. The excess is
 * 5.65, which many tests below rely on.
 */
const twoPassages = { "08:00": ["AMI 4"], "09:30": ["AMI 2"] };

const timesOf = ({ InvoiceItems }: Invoice, mask = "HH:mm") =>
  InvoiceItems.map((line) => formatDate(line.RdvDate, mask));

type Care = Parameters<ReturnType<typeof openInvoicedPractice>["build"]>;

/** `adapt` changes each line before the phase runs. */
async function open(visits: Care[0], options?: Care[1], adapt?: (line: InvoiceItem) => void) {
  // The order of the spreads below matters: the practice has a function `invoice`, and the built
  // invoice must replace it in the result.
  const practice = openInvoicedPractice();
  const built = await practice.build(visits, options);
  // This has to come before the phase, which groups the lines into passages by their times and
  // nurses.
  for (const line of built.invoice.InvoiceItems) adapt?.(line);
  return { ...practice, ...built, run: await practice.runPhase(built) };
}

describe("two close passages", () => {
  it("are compared with a single one", async () => {
    const { alert, messageLines, invoice } = await open(twoPassages);
    expect(alert()).toMatchObject({
      title: "Risque de surfacturation pour 5,65 €",
      buttonsText: [at("08:00"), at("09:30"), keepApart, "Arrêter"],
    });
    // The percentage relates the excess to the merged fees and is cut, not rounded: 5.65 / 18.25
    // is 30.96 %, shown as 30.
    expect(messageLines()).toEqual([
      "Il existe 1 rendez-vous proche de 1h30 du précédent, pouvant générer une surfacturation :",
      "- le 01/03/21 à 08:00 : AMI 4 + IFA = 15.10 €",
      "- le 01/03/21 à 09:30 : AMI 2 + IFA = 8.80 €",
      "=> soit un total de <strong>23.90 €</strong>.",
      "",
      "<strong>Si vous aviez indiqué, par exemple 08:00 pour tous les actes, vous auriez uniquement :</strong>",
      "- le 01/03/21 à 08:00 : AMI 4 + AMI 2/2 + IFA = <strong>18.25 €</strong>",
      "",
      "<strong>=> soit une surfacturation de : 23.90 - 18.25 = 5.65 €</strong><strong> (+30 %)</strong>",
      "",
      "Si l'intervalle de 1h30 entre ces 2 passages n'est pas justifié par les <strong>prescriptions médicales (protocole de perfusion...(?))</strong>, vous devez saisir les actes à la même heure, <strong>par exemple 08:00</strong> au lieu de 08:00 et 09:30.",
      "Ainsi, vous évitez la surfacturation.",
      "",
      `Cela concerne le patient <strong>${invoice.Patient?.getFriendlyFullName()}</strong>.`,
      "",
      "Que désirez-vous faire lorsque cette situation survient ?",
    ]);
  });

  it.each([
    [at("08:00"), ["08:00", "08:00", "08:00"], 18.25],
    [at("09:30"), ["09:30", "09:30", "09:30"], 18.25],
    [keepApart, ["08:00", "08:00", "09:30", "09:30"], 23.9],
  ])("after « %s » lie at %j for %d", async (button, times, fees) => {
    // One alert is expected although the phase validates again after a regrouping: the saved
    // answer is found and applied without asking.
    const { press, run, invoice, alerts } = await open(twoPassages);
    await press(button);
    expect([run.endings, timesOf(invoice), invoice.TotalAmount, alerts().length]).toEqual([success, times, fees, 1]);
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
  });

  it("stop the invoicing where the user says so", async () => {
    const { press, run, invoice } = await open(twoPassages);
    await press("Arrêter");
    expect(run.endings).toEqual([{ step: "ValidateDurationBetweenCareSession", result: "Stopped" }]);
    // The four amounts add up to 23.90. The simulation priced copies, so a stop leaves the lines
    // as they were priced before it.
    expect(invoice.InvoiceItems.map((line) => line.TotalAmount)).toEqual([12.6, 2.5, 6.3, 2.5]);
  });

  // Five times 18.25 is 91.25, and five times 23.90 is 119.50. An answer is matched by clock times
  // and acts, not by the day, so the first day's answer settles the other four.
  it.each([
    [at("08:00"), 91.25],
    [keepApart, 119.5],
  ])("on five days take the one answer « %s »", async (button, fees) => {
    const { press, run, invoice, alerts } = await open(twoPassages, { days: 5 });
    await press(button);
    expect([run.endings, invoice.TotalAmount, alerts().length]).toEqual([success, fees, 1]);
  });

  it("take an answer from another patient only for the same acts", async () => {
    const { build, patient, runBeside, press, alerts } = openInvoicedPractice();
    const forNewPatient = (visits: Care[0]) => build(visits, { patient: patient({ Id: Guid.newGuid() }) });
    const built = await forNewPatient(twoPassages);
    const alike = await forNewPatient(twoPassages);
    // The times are the same as before, but the acts have changed places, so the saved answer
    // doesn't match and a second question comes.
    const swapped = await forNewPatient({ "08:00": ["AMI 2"], "09:30": ["AMI 4"] });
    const run = await runBeside(built, alike.invoice, swapped.invoice);
    await press(at("08:00"));
    await press(keepApart);
    expect([run.endings, alerts().length]).toEqual([success, 2]);
    // The second patient takes over the merging at 08:00 without a question, while the third keeps
    // the two passages at full price.
    expect([built, alike, swapped].map(({ invoice }) => invoice.TotalAmount)).toEqual([18.25, 18.25, 23.9]);
  });

  // The gap counts in whole minutes. The last row, 179 minutes, is the longest that still raises
  // the question, as 180 counts as distinct.
  it.each([
    ["08:01", "1 minute"],
    ["08:59", "59 minutes"],
    ["09:05", "1h05"],
    ["10:00", "2h"],
    ["10:59", "2h59"],
  ])("at 08:00 and %s are %s apart", async (time, gap) => {
    const { alert } = await open({ "08:00": ["IM"], [time]: ["PSG"] });
    expect(alert().message).toContain(`proche de ${gap} du précédent`);
  });

  it("give an exact percentage", async () => {
    const { alert } = await open({ "08:00": ["AMI 4", "PLU"], "09:00": ["AMI 3"] }, { location: Cabinet });
    // Here the division leaves nothing to cut: 9.45 / 18.90 is exactly one half.
    expect(alert().message).toContain("28.35 - 18.90 = 9.45 €</strong><strong> (+50 %)");
  });

  it("are regrouped over midnight, although their times have seconds", async () => {
    // The line at 00:30 moves to the second day, which makes it the later passage, one hour after
    // 23:30 on the first. The seconds must not keep the answer from matching, as only hours and
    // minutes are compared.
    const { press, run, invoice, alert } = await open({ "00:30": ["AMI 2"], "23:30": ["AMI 4"] }, {}, ({ RdvDate }) => {
      RdvDate.setSeconds(20);
      if (RdvDate.getHours() === 0) RdvDate.setDate(2);
    });
    // After noon the later time is preferred.
    expect(alert().message).toContain("par exemple 00:30 pour tous les actes");
    await press(at("00:30"));
    // The chosen hour alone doesn't name a day. The lines take the whole date of the passage that
    // has this hour, so those of the first day move to the second.
    expect([run.endings, new Set(timesOf(invoice, "dd HH:mm"))]).toEqual([success, new Set(["02 00:30"])]);
  });

  it("are recommended to be regrouped where that costs nothing", async () => {
    // No travel is invoiced at the office, and the merged passage costs as much as the two. An
    // excess of zero is settled without asking only where one of the passages is an assessment, so
    // the question still comes here.
    const { alert } = await open({ "08:00": ["AMI 4"], "09:00": ["PSG"] }, { location: Cabinet });
    expect(alert().title).toBe("Regroupement d'actes recommandé");
    expect(alert().message).toContain("même s'il n'y a pas surfacturation");
    expect(alert().message).not.toContain("soit une surfacturation");
  });
});

it("a remote consultation without care is only asked about after the regrouping, since the invoicing then restarts", async () => {
  stubEngine({ KelmToolsPrescriptionHelper: { editPrescriptionFromRtcId: async () => true } });
  const { press, run } = await open({ "08:00": ["TLS"], "09:30": ["TLS"] }, { location: Cabinet });
  // The first button answers about the gap. The other two belong to the later check of the remote
  // consultation, which ends the phase with a restart.
  for (const button of [keepApart, "Non", "Modifier la prescription"]) await press(button);
  expect(run.endings).toEqual([{ step: "CheckTlsUse", result: "Restart" }]);
});

it.each([
  ["TLL", 29.6],
  ["TLD", 32.6],
])("%s is invoiced beside close care, unless they are regrouped", async (remote, fees) => {
  // The care with its travel makes 15.10, as in the first test, which leaves 14.50 for the passage
  // with TLL and 17.50 for the one with TLD.
  const apart = await open({ "08:00": [remote], "09:30": ["AMI 4"] });
  await apart.press(keepApart);
  expect([apart.run.endings, apart.invoice.TotalAmount]).toEqual([success, fees]);
  const regrouped = await open({ "08:00": [remote], "09:30": ["AMI 4"] });
  await regrouped.press(at("09:30"));
  // This is a later message than the question: once regrouped, the remote act shares its passage
  // with care, and the phase asks for TLS instead.
  expect(regrouped.alert().message).toContain("utiliser des actes <strong>TLS</strong> à la place");
});

describe("no question", () => {
  it("comes from three hours on", async () => {
    // The gap is exactly 180 minutes, the first value that needs no justification. No button is
    // pressed, so a question would leave the endings empty.
    expect((await open({ "08:00": ["IM"], "11:00": ["PSG"] })).run.endings).toEqual(success);
  });

  it("comes where another nurse called in between", async () => {
    // Only neighbours in time are compared, and both pairs have different nurses. The first
    // nurse's passages at 08:00 and 09:00 are never compared, although one hour lies between them.
    const { run } = await open({ "08:00": ["IM"], "08:30": ["IM"], "09:00": ["IM"] }, {}, (line) => {
      if (line.RdvDate.getMinutes() === 30) line.HpExecuteId = "other";
    });
    expect(run.endings).toEqual(success);
  });

  it("comes for the passages that a HAD pays", async () => {
    const { prescribe, invoice, rulesOver } = openNgapPractice();
    const built = await invoice(await prescribe(twoPassages));
    built.invoice.SecureType = SecureType.HadSsiad;
    const done = vi.fn();
    rulesOver(built.invoice).validateDurationBetweenCareSessions(built.billingContext, [], done);
    // Nothing was merged and nothing canceled. Such passages are left out before pairs are formed,
    // so the callback comes without any simulation.
    expect(done.mock.calls).toEqual([[false, false]]);
  });

  it("comes for an assessment, which joins the care", async () => {
    const practice = openInvoicedPractice();
    const patient = practice.patient({ Birthday: "01/01/1930" });
    const built = await practice.build({ "08:00": ["BSI1"], "09:00": ["AMI 4"] }, { patient, location: Cabinet });
    expect((await practice.runPhase(built)).endings).toEqual(success);
    // An assessment takes the time of the care, here the later one. The answer is saved without a
    // question, and the regrouping follows in the next run.
    expect(timesOf(built.invoice)).toEqual(["09:00", "09:00"]);
  });

  it("comes where the regrouped acts couldn't be invoiced: an assessment at the office beside a home visit's travel", async () => {
    const { prescribe, invoice, runPhase, patient: aPatient } = openInvoicedPractice();
    const patient = aPatient({ Birthday: "01/01/1930" });
    // Two prescriptions are needed because the places differ: the care is a home visit with
    // travel, the assessment is done at the office.
    const built = await invoice(
      await prescribe({ "07:30": ["AMI 4"] }, { patient }),
      await prescribe({ "09:00": ["BSI1"] }, { patient, location: Cabinet }),
    );
    expect((await runPhase(built)).endings).toEqual(success);
    // The care and its travel stay at 07:30. The assessment is set aside for the rest of the
    // validation, and no answer is saved.
    expect(built.invoices.flatMap((one) => timesOf(one))).toEqual(["07:30", "07:30", "09:00"]);
  });
});

it("an assessment at the office stays apart from a home visit although the same acts were regrouped on another day", async () => {
  const { prescribe, invoice, runPhase, patient: aPatient } = openInvoicedPractice();
  const patient = aPatient({ Birthday: "01/01/1930" });
  // The first day is wholly at the office, so its pair is regrouped and leaves an answer. Travel
  // doesn't count in the acts of an answer, so the second day's pair matches it. It stays apart
  // because the refused travel is checked before the saved answers.
  const built = await invoice(
    await prescribe({ "07:30": ["AMI 4"], "09:00": ["BSI1"] }, { patient, location: Cabinet }),
    await prescribe({ "07:30": ["AMI 4"] }, { patient, from: "02/03/2021" }),
    await prescribe({ "09:00": ["BSI1"] }, { patient, from: "02/03/2021", location: Cabinet }),
  );
  expect((await runPhase(built)).endings).toEqual(success);
  const times = built.invoices.flatMap((one) => timesOf(one, "dd HH:mm"));
  expect(times).toEqual(["01 07:30", "01 07:30", "02 07:30", "02 07:30", "02 09:00"]);
});

it("an assessment at the office between two home visits doesn't hide that these lie close together", async () => {
  const { prescribe, invoice, runPhase, titles, patient: aPatient } = openInvoicedPractice();
  const patient = aPatient({ Birthday: "01/01/1930" });
  const built = await invoice(
    await prescribe({ "07:30": ["AMI 4"], "09:30": ["AMI 2"] }, { patient }),
    await prescribe({ "08:30": ["BSI1"] }, { patient, location: Cabinet }),
  );
  await runPhase(built);
  // The first round pairs 07:30 with the assessment at 08:30, and 09:30 has to wait. Once the
  // assessment is set aside, a second round finds 07:30 and 09:30 as neighbours, 120 minutes
  // apart, and asks about them.
  expect(titles()).toEqual(["Risque de surfacturation pour 5,65 €"]);
});

describe("three passages of one morning", () => {
  const morning = { "08:00": ["AMI 4"], "09:00": ["AMI 3"], "10:00": ["AMI 2"] };

  it("are asked about pair by pair, and a refusal holds for the regrouped neighbour", async () => {
    const { press, run, invoice, alerts, alert } = await open(morning);
    expect(alert().buttonsText.slice(0, 2)).toEqual([at("08:00"), at("09:00")]);
    // This refusal concerns 08:00 and 09:00. Only then does the pair of 09:00 and 10:00 have its
    // turn.
    await press(keepApart);
    await press(at("10:00"));
    expect([run.endings, alerts().length]).toEqual([success, 2]);
    // The regrouping at 10:00 changes the later passage of the refused pair. The refusal is copied
    // for 08:00 and the new passage with both acts, so these two stay apart without a third
    // question.
    expect(timesOf(invoice)).toEqual(["08:00", "08:00", "10:00", "10:00", "10:00"]);
  });

  // The first day has the first two passages and the second day the last two. The third has them as the second ends.
  it.each([
    ["08:00", "08:00"],
    ["09:00", "10:00"],
  ])("a regrouping at %s becomes one at %s with the regrouped neighbour", async (chosen, expected) => {
    const { prescribe, invoice, runPhase, press, alerts } = openInvoicedPractice();
    // The second prescription needs its two days. The answer to the first of them is only saved,
    // while the same pair on the next day is regrouped at once. That makes the copy of the first
    // answer which the last day then finds, in the same round.
    const built = await invoice(
      await prescribe({ "08:00": ["AMI 4"], "09:00": ["AMI 3"] }),
      await prescribe({ "09:00": ["AMI 3"], "10:00": ["AMI 2"] }, { from: "02/03/2021", days: 2 }),
      await prescribe({ "08:00": ["AMI 4"], "10:00": ["AMI 3", "AMI 2"] }, { from: "04/03/2021" }),
    );
    const lastDay = built.invoices[2];
    const run = await runPhase(built);
    await press(at(chosen));
    await press(at("10:00"));
    expect([run.endings, alerts().length]).toEqual([success, 2]);
    // A choice of the earlier time, 08:00, stays as it is. A choice of 09:00 meant the later
    // passage, which has moved to 10:00, so the copied answer says 10:00.
    expect(new Set(lastDay && timesOf(lastDay))).toEqual(new Set([expected]));
  });
});

describe("beside invoiced passages", () => {
  it("only their time is offered, and their invoice stays as it is", async () => {
    const { store, build, runBeside, press, alert } = openInvoicedPractice();
    const stored = await store({ "09:30": ["AMI 4"] });
    // Taken before the phase, as the regrouping works on passages that hold these stored lines
    // too.
    const saved = JSON.stringify(stored);
    const built = await build({ "08:00": ["AMI 2"] });
    const run = await runBeside(built, stored);
    expect(alert()).toMatchObject({
      title: "Risque de surfacturation pour 5,65 €",
      buttonsText: [at("09:30"), keepApart, "Arrêter"],
    });
    expect(alert().message).toContain("<i>AMI 4</i> + AMI 2/2 + <i>IFA</i> = <strong>18.25 €</strong>");
    expect(alert().message).toContain("<strong>ne seront pas refacturés</strong>");
    await press(at("09:30"));
    // The new act alone is invoiced: it ranks second behind the stored AMI 4, so it counts half,
    // 3.15, and the travel is already on the stored invoice.
    expect([run.endings, timesOf(built.invoice), built.invoice.TotalAmount]).toEqual([success, ["09:30"], 3.15]);
    expect(JSON.stringify(stored)).toBe(saved);
  });

  // With visits at 09:30 the second passage mixes stored and new lines, so neither of the two is
  // free of invoiced acts.
  async function besideTwo(visits: Care[0]) {
    const practice = openInvoicedPractice();
    const stored = [await practice.store({ "08:00": ["AMI 4"] }), await practice.store({ "09:30": ["AMI 3"] })];
    const built = await practice.build(visits);
    return { ...practice, ...built, run: await practice.runBeside(built, ...stored) };
  }

  it("two of them are ranked as one, and no appointment moves", async () => {
    const { press, alert, run, invoice } = await besideTwo({ "09:30": ["AMI 2"] });
    // No time can be offered, since both passages hold invoiced lines that keep theirs.
    expect(alert().buttonsText).toEqual(["Regrouper les actes", keepApart, "Arrêter"]);
    await press("Regrouper les actes");
    // The new AMI 2 ranks third behind the stored AMI 4 and AMI 3, and so costs nothing. The lines
    // stay in their own passages, which merely share one time for the ranking.
    expect([run.endings, timesOf(invoice), invoice.TotalAmount]).toEqual([success, ["09:30"], 0]);
  });

  it("two to which nothing is added raise no question", async () => {
    // The stored passages lie 90 minutes apart, but a pair without any line still to be invoiced
    // is no risk. The new one at 18:00 is too far from both.
    expect((await besideTwo({ "18:00": ["AMI 2"] })).run.endings).toEqual(success);
  });
});

describe("the simulation", () => {
  it("asks nothing about an ALD that the card shows", async () => {
    const { build, runPhase, press, titles } = openInvoicedPractice();
    const values = { SecureType: SecureType.SV_Vitale, AmoPayingThird: true };
    const built = await build(twoPassages, { withCps: true, values });
    const { invoice, billingContext } = built;
    const rights = { G105: [{ P01: "202001010000", P02: "000000000000" }], G106: [{ P03: "1", P04: "0100" }] };
    invoice.Patient?.setVitale(chosenCard(rights));
    invoice.vitaleReadDuringInvoicing = true;
    Object.assign(invoice.getAmo() ?? {}, { svRecipientCode: "349" });
    for (const line of invoice.InvoiceItems) line.aldRelated = true;
    const run = await runPhase(built);
    await press(at("08:00"));
    expect([run.endings, titles()]).toEqual([success, ["Risque de surfacturation pour 5,65 €"]]);
    // The simulation works under the same billing context, so it must not leave an answer about
    // the ALD there that the user never gave.
    expect(billingContext).toMatchObject({ aldForcingAlreadyAccepted: false, aldForcingAlreadyRefused: false });
    expect(invoice.TotalAmo).toBe(18.25);
  });

  // With the standard type the package takes in the AMI 2, and the excess is its whole price, 2 x
  // 3.15 = 6.30. With the other type the merged passage saves nothing, so the regrouping is merely
  // recommended.
  it.each([
    [ePrescriptionType.Standard, "Risque de surfacturation pour 6,30 €"],
    [ePrescriptionType.IPA, "Regroupement d'actes recommandé"],
  ])("knows whether a package of the prescription type %i includes other acts", async (type, title) => {
    const { build, runPhase, titles } = openInvoicedPractice();
    const built = await build({ "08:00": ["NUR1"], "09:00": ["AMI 2"] }, { location: Cabinet });
    // Set on the invoice after the build, so the merged copies must carry the type along for the
    // simulation to see it.
    built.invoice.PrescriptionType = type;
    await runPhase(built);
    expect(titles()).toEqual([title]);
  });

  it("writes nothing to the buffers of lines that the STS have priced", async () => {
    const buffers = new Map<InvoiceItem, unknown>();
    const { invoice } = await open(twoPassages, {}, (line) => {
      const ignore = () => {};
      const setters = {
        setReimbursableBasis: ignore,
        setAmoRate: ignore,
        setQualifierCode: ignore,
        setAmoAmount: ignore,
      };
      // Each setter is bound to the entered line, not to the object it is called on. If a copy
      // shared this buffer, the simulated price would overwrite the real one, such as 3.15 in
      // place of 6.30 for the AMI 2.
      Object.assign(line, { stsBuffer: { ...setters, setTotalAmount: (fees: number) => buffers.set(line, fees) } });
    });
    expect(invoice.InvoiceItems.map((line) => buffers.get(line))).toEqual([12.6, 2.5, 6.3, 2.5]);
  });

  it("shows a problem of the merged passage without a prescriber, and stops the invoicing", async () => {
    const { addAct, build, runPhase, press, alerts, alert } = openInvoicedPractice();
    addAct("VAC19");
    const built = await build({ "08:00": ["VAC19"], "09:00": ["AMI 4"] });
    const run = await runPhase(built);
    expect(alert().message).toContain("<strong>VAC19</strong>");
    await press("Arrêter");
    expect(run.endings).toEqual([{ step: "ValidateDurationBetweenCareSession", result: "Stopped" }]);
    // The one alert is the problem itself. A simulation that fails cancels the validation, so the
    // question about the merging never follows.
    expect([alerts().length, first(describeLines(built.invoice))]).toEqual([1, "AMI 1"]);
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
  });
});

it("an exception after an answer is shown, and ends the invoicing", async () => {
  // Two days are needed for the failure to come right after the answer: the first day's answer is
  // only saved, and the second day's pair is regrouped in the same round.
  const { press, run, alert } = await open(twoPassages, { days: 2 });
  const regrouping = vi.spyOn(RiskedOverInvoicingSessionInfo.prototype, "setHourOnInvoiceItems");
  onTestFinished(() => regrouping.mockRestore());
  regrouping.mockImplementation(() => {
    throw new TypeError("panne");
  });
  vi.stubGlobal("tracer", { log: vi.fn(), error: vi.fn() });
  await press(at("08:00"));
  expect(alert().message).toContain("panne");
  await press("Ok");
  // The guard around the validation reports an exception as canceled, even one thrown after a
  // message was answered, so the phase ends instead of hanging.
  expect(run.endings).toEqual([{ step: "ValidateDurationBetweenCareSession", result: "Stopped" }]);
});
