/*
 * Checks the defaults that PrescriptionParameter gives by speciality, and the order and conditions
 * of its form's required values.
 */
import { expect, test } from "vitest";
import { CareDurationType } from "../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../codes/prescriptions/CareIntervalType.js";
import { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { PrescriptionParameter } from "./PrescriptionParameter.js";
import { newPractice, verdict } from "./settings.fixture.js";

// The three codes cover the branches of getDefault: 24 takes the nurse's values, 28 those of
// isLikeKine, and 27 neither, which leaves the class's initial values and the common ones.
test.each([
  [24, CareLocationType.Domicile, CareDurationType.Days, CareIntervalType.AllDays, true],
  [28, CareLocationType.Cabinet, CareDurationType.Rdvs, CareIntervalType.CalendarDates, false],
  [27, CareLocationType.Cabinet, CareDurationType.Days, CareIntervalType.AllDays, false],
])("the defaults of speciality %i", (specialityCode, location, duration, interval, isNurse) => {
  newPractice().config.specialityCode = specialityCode;
  // AmcPayingThird is false in all three cases although a new record starts with true, which shows
  // that the common defaults were applied.
  expect(PrescriptionParameter.getDefault()).toMatchObject({
    CareLocationType: location,
    CareDurationType: duration,
    CareIntervalType: interval,
    AmoPayingThird: isNurse,
    AutomaticMciAddingAllowed: isNurse,
    AmcPayingThird: false,
    HpExecuteId: null,
  });
});

// Null and undefined both count as missing, and so does the interval None. With two values
// missing, only the invoicing type is reported.
test.each([
  [{}, "valid"],
  [{ InvoicingType: null, CareLocationType: null }, "InvoicingType: Mode de facturation requis"],
  [{ CareLocationType: undefined }, "CareLocationType: Lieu requis"],
  [{ CareDurationType: null }, "CareDurationType: Type de durée requis"],
  [{ CareIntervalType: CareIntervalType.None }, "CareIntervalType: Type de répétition requis"],
])("the form with %o", (values, expected) => {
  // A new record is valid by itself, as the first case shows, so each problem comes from the
  // values laid over it.
  expect(verdict(Object.assign(new PrescriptionParameter(), values))).toBe(expected);
});
