/*
 * Checks the texts on the age of a rights answer and the warning about a mandatory request. The
 * current date and the feature switch are set in the global configuration, and the hook resets
 * both so that no test inherits them.
 */
import { afterEach, expect, test, vi } from "vitest";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { globals } from "../../shared.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import * as AdrHelper from "./AdrHelper.js";

afterEach(() => {
  Object.assign(globals.KelmConfig, { dateNow: null, isADRiFeatureActivated: false });
});

test.each([
  [false, "momentanément désactivé dans Tarvo"],
  [true, "poursuivre sans <strong>le service ADR</strong>"],
])("the warning stops the caller (feature on: %s)", (isActivated, advice) => {
  globals.KelmConfig.isADRiFeatureActivated = isActivated;
  const host = HostDouble.install();
  const callback = vi.fn();
  AdrHelper.warnADRiCallIsMandatory(SecureType.SV_Visite, callback);
  const box = { title: "Appel du service ADR obligatoire", message: expect.stringContaining(advice) };
  expect(host.sent[0]?.request).toMatchObject(box);
  expect(callback).not.toHaveBeenCalled();
  host.press("Ok");
  expect(callback).toHaveBeenCalledExactlyOnceWith(false);
});

/**
 * One minute before midnight on 10 March 2021: validity follows the calendar day, not 24 hours, so
 * this answer lapses a minute later.
 */
const asked = new Date(2021, 2, 10, 23, 59);

// At 00:00 on the 11th the answer is already obsolete, because the comparison includes the
// boundary itself.
test.each([
  [10, false, "vérifié les droits du patient le 10/03/21 avec le service ADR."],
  [11, true, "périmées depuis le 11/03/21"],
])("an answer of the 10th, seen on the %ith", (day, isObsolete, note) => {
  globals.KelmConfig.dateNow = new Date(2021, 2, day);
  expect(AdrHelper.isDatasObsolete(asked)).toBe(isObsolete);
  expect(AdrHelper.addPrescriptionEditingWithADRiQueryDatasNotesHtml(asked)).toContain(note);
});

test("the short text shows the request's date, and no request counts as obsolete", () => {
  expect(AdrHelper.getDatasObsoleteShortTextHtml(asked)).toContain("périmées depuis le 10/03/21");
  expect(AdrHelper.isDatasObsolete(null)).toBe(true);
});

// Given lines are used as they stand, percent sign included; null leaves no heading behind.
test.each([
  [null, ""],
  [["100%le"], "\n\n<u>Note</u> :\n100%le"],
  [["a", "b"], "\n\n<u>Notes</u> :\na\nb"],
])("the notes of %j", (lines, text) => {
  expect(AdrHelper.addPrescriptionEditingWithADRiQueryDatasNotesHtml(lines)).toBe(text);
});
