/*
 * Checks the message shown when a patient's age rules out an act, and the date at which a
 * treatment's acts are read. The age cases run the real control on a simulated practice, then turn
 * its answer into a message box.
 */
import { expect, test, vi } from "vitest";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { aTreatment } from "../../../records/prescriptions/prescriptions.fixture.js";
import { openPractice } from "../../../simulation/practice/practice.fixture.js";
import * as TreatmentHelper from "./TreatmentHelper.js";

/**
 * Fixes the care date at 01/03/2021, so that the birth date alone decides the age.
 */
function control(code: string, coefficient: number, Birthday: string) {
  const { editingContext, patient } = openPractice();
  const { allowanceBeneficiaries, allowances } = editingContext;
  const subject = [code, coefficient, day("01/03/2021")] as const;
  return TreatmentHelper.isAutorizedForNgapUtilization(
    ...subject,
    allowanceBeneficiaries,
    allowances,
    patient({ Birthday }),
  );
}

// The second birth tests the exact day: on 01/03/2021 a patient born on 02/03/1931 is one day
// short of 90, hence 89.
test.each([
  ["AIS", 3, "01/01/1930", "Patient trop âgé", "a <b>91</b> ans au <b>01/03/2021</b>"],
  ["DI", 1.2, "02/03/1931", "Patient trop jeune", "a <b>89</b> ans à la date du <b>01/03/2021</b>"],
])(
  "the refusal of %s %d for a birth on %s gives the age at the care date",
  (code, coefficient, birthday, title, age) => {
    const refusal = control(code, coefficient, birthday);
    const box = TreatmentHelper.getMessageBoxInfoForAutorizationNgapUtilization(refusal, vi.fn());
    expect(box).toMatchObject({ title, message: expect.stringContaining(age) });
  },
);

test("acts are read at the begin date, or else today", () => {
  openPractice();
  const treatments = [
    aTreatment({ CareBeginDate: day("01/03/2021") }),
    aTreatment({ CareBeginDate: emptyDate() }),
    null,
  ];
  // An empty begin date and a null treatment both fall back to today, 15/03/2021 in this practice.
  expect(treatments.map(TreatmentHelper.getApplicationDate)).toEqual(
    ["01/03/2021", "15/03/2021", "15/03/2021"].map((text) => day(text)),
  );
});
