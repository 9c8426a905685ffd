/*
 * Checks which dates and answers a prior agreement accepts, and that each agreement is judged by
 * itself. `openAgreements` fills in the views up to the treatment, whose acts then appear as
 * agreements in the summary. The tests open these by position and enter changes, and `enter`
 * always ends with the view left, so that the next one can be opened.
 */
import { expect, test } from "vitest";
import * as DaxoWrapper from "../DaxoWrapper.js";
import { act, asHostData, openPhone, prescriber } from "../phone.fixture.js";

/**
 * Pads the day to two digits: 5 gives "2021-03-05T00:00:00".
 */
const march = (day: number) => `2021-03-${String(day).padStart(2, "0")}T00:00:00`;
const requiredDate = "Date d'accord préalable requise";
const inconsistentDate = "Date d'envoi de la demande d'accord préalable incohérente";

/** Acts of the 5th that need an agreement each, prescribed on the 1st. */
async function openAgreements(operation: "createPrescription" | "startInvoicing", names: string[]) {
  const phone = openPhone();
  phone.operations[operation](asHostData(phone.patient()), null);
  await phone.jump("PW_EditPrescriptionHeader");
  await phone.validate({ prescriptionDate: march(1), isolatedCare: false, prescriber });
  await phone.jump("PW_SelectAmcSupportAction");
  await phone.validate({ amc: 4, thirdPayingMode: false });
  await phone.jump("PW_EditAmoSupportedCareType");
  await phone.validate({ editingRiskType: 1, editingDiseaseSpecificity: 1 });
  await phone.jump("PW_CreateTreatment");
  const period = { careBeginDate: march(5), careEndDate: march(5), careDuration: 1 };
  await phone.validate({ ...period, cares: names.map((name) => act(name, { ap: true })) });
  // Makes sure that the preparation met no refusal, as any title would otherwise blur what the
  // tests look at.
  expect([phone.titles(), phone.view().view]).toEqual([[], "PW_PrescriptionSummary"]);

  const agreements = () => phone.view().data.agreements as { id: string; response: string; sentDate?: string }[];
  // Reads the identifier from the summary at each opening, since the list may have been rebuilt in
  // the meantime.
  const open = (index = 0) => phone.jump("PW_EditTreatmentAgreement", agreements()[index]?.id);
  /** Gives the titles of the refusals. The view stays after one, and is left. */
  async function enter(changes: object): Promise<string[]> {
    // The titles pile up over the whole run. With two from before and one new, `slice(2)` gives
    // just the new one.
    const count = phone.titles().length;
    await phone.validate({ ...changes });
    const titles = phone.titles().slice(count);
    if (titles.length) await phone.press("Ok");
    if (titles.length) await phone.answer("Back");
    return titles;
  }
  return { ...phone, agreements, open, enter };
}

test("two agreements are entered one after the other, though an invoicing needs both", async () => {
  const phone = await openAgreements("startInvoicing", ["IM", "PLU"]);
  await phone.open(1);
  expect(await phone.enter({ sentDate: null })).toEqual([requiredDate]);
  for (const index of [0, 1]) {
    await phone.open(index);
    // The dates are 2 and 3 March, between the prescription of the 1st and the acts of the 5th.
    // The first is accepted while the second agreement still has no date.
    expect(await phone.enter({ sentDate: march(2 + index), response: "4" })).toEqual([]);
  }
  expect(phone.agreements()).toMatchObject([{ response: "4" }, { response: "4" }]);
});

test("a date that is entered counts as sent, and one that is taken back no longer does", async () => {
  const phone = await openAgreements("createPrescription", ["PLU"]);
  // The rows build on each other: an accepted one stays, a refused one is undone. 28 February
  // precedes the prescription and 6 March follows the act, so both are refused, while 5 March, the
  // day of the act, passes. The answer "4" needs a date, but "9" doesn't.
  const answers: [object, string[]][] = [
    [{ sentDate: "2021-02-28T00:00:00" }, [inconsistentDate]],
    [{ sentDate: march(6) }, [inconsistentDate]],
    [{ response: "4" }, [requiredDate]],
    [{ response: "9" }, []],
    [{ sentDate: march(5), response: "" }, []],
    [{ sentDate: null }, []],
  ];
  for (const [changes, titles] of answers) {
    await phone.open();
    expect(await phone.enter(changes), JSON.stringify(changes)).toEqual(titles);
  }
});

test("an answer that the host notes counts as sent too", async () => {
  const phone = await openAgreements("createPrescription", ["PLU"]);
  await phone.open();
  // Noted while the view is open, which tells the step which agreement is meant. "Back" doesn't
  // take it away, so the final "Validate" finds an answer without a date and refuses it.
  DaxoWrapper.daxoSaveTreatmentAgreementResponse("4");
  await phone.answer("Back");
  await phone.answer("Validate");
  expect(phone.titles()).toEqual([requiredDate]);
});
