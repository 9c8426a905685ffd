/*
 * Checks how the system date of these settings drives dateNow(), and which dates the form refuses.
 * The date is saved both directly through save and through the popup, with replies given by the
 * practice's fake server, and dateNow() is read after each outcome. The other tests cover the
 * form's verdicts and the conversion of a received hour.
 */
import { expect, test, vi } from "vitest";
import { datePart } from "../../foundation/dates/arithmetic.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { dateNow } from "../../foundation/objects/Values.js";
import { CndaParameter } from "./CndaParameter.js";
import { PopupDouble } from "./PopupDouble.fixture.js";
import { newPractice, verdict } from "./settings.fixture.js";

/**
 * Months count from 0, so 2 is March. march(15) equals the "2021-03-15T00:00:00" of the replies,
 * which is read as local time.
 */
const march = (day: number) => new Date(2021, 2, day);
const settings = (values: Partial<CndaParameter>) => Object.assign(new CndaParameter(), values);

test("the engine's date follows a successful save only", () => {
  const { host, request } = newPractice();
  const today = datePart(new Date());
  const done = vi.fn();
  const record = settings({ SystemDate: march(15) });

  record.save(done);
  request().fail(500);
  // The callback waits until the error message has been closed with Ok.
  expect(done).not.toHaveBeenCalled();
  host.press("Ok");
  expect(dateNow()).toEqual(today);

  record.save(done);
  expect(request().url).toBe("Parameter/SaveCndaParameter");
  request().reply({ Item: { TimeStampDatas: "v2", SystemDate: "2021-03-15T00:00:00" } });
  expect(dateNow()).toEqual(march(15));
  expect(record.TimeStampDatas).toBe("v2");

  record.save(done);
  // The null of the reply overwrites the record's 15 March, so the clock's date is back although
  // the save succeeded.
  request().reply({ Item: { SystemDate: null } });
  expect(dateNow()).toEqual(today);
  expect(done.mock.calls).toEqual([[false], [true], [true]]);
});

test("the popup sets the date when it ends with a save", () => {
  const { config, request } = newPractice();
  const popups = PopupDouble.install();
  // A date that differs from today shows that cancelling leaves the former one in place.
  config.dateNow = march(1);
  CndaParameter.show();
  popups.cancel();
  expect(dateNow()).toEqual(march(1));

  CndaParameter.show();
  popups.save({ SystemDate: march(15) });
  request().reply({ Item: { SystemDate: "2021-03-15T00:00:00" } });
  expect(dateNow()).toEqual(march(15));
});

// Without a system date nothing is compared. Equal dates pass, since a date must be strictly later
// to be refused. In the last case both dates are too late, and the prescription's is named because
// it is checked first.
test.each([
  [null, march(16), march(16), "valid"],
  [march(15), march(15), null, "valid"],
  [march(15), march(16), null, "VitaleReadReferenceDate: Date de référence postérieure"],
  [march(15), march(16), march(16), "PrescriptionDate: Date de prescription postérieure"],
])("the form, case %#", (SystemDate, VitaleReadReferenceDate, PrescriptionDate, expected) => {
  expect(verdict(settings({ SystemDate, VitaleReadReferenceDate, PrescriptionDate }))).toBe(expected);
});

test("the hour of the first care arrives as a text", () => {
  expect(buildWithProperties({ FirstCareHour: "08:30:00" }, CndaParameter).FirstCareHour?.getMinutes()).toBe(30);
});
