/*
 * Builds the options with which a scenario expects and answers the engine's warnings about acts
 * that can't be billed together or that need another prescriber. The exported factories differ in
 * the message builder they hand to answerBox, which makes the filter, the choice of button and the
 * report. The expected text comes from the engine's own builders, so a change of wording there
 * needs no change here. A matched box is recorded as a passed assertion, then the scenario's
 * callback runs.
 */
import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { toHtmlBr } from "../../foundation/texts/lines.js";
import { DoctorPrescriberRequiredForNgapChecker } from "../../rules/ngap/checks/DoctorPrescriberRequiredForNgapChecker.js";
import * as messages from "../../rules/ngap/checks/incompatibilityMessages.js";
import { NursePrescriberRequiredForNgapChecker } from "../../rules/ngap/checks/NursePrescriberRequiredForNgapChecker.js";
import type { AlertOpenMockOptions } from "../bridge/MobileAlertOpenMock.js";
import type { Assertions } from "../user/Assertions.js";

type Done = () => void;

/** Takes away the tags that the engine's own messages use; any other stays. */
export const removeHtmlTags = (text: string | null | undefined): string | null =>
  text?.replace(/<\/?(?:p|strong|u|i)>/g, "").replaceAll("<br/>", "\n") ?? null;

/** Answers an expected box, and tells the scenario that it came. The engine may add a summary to the message. */
const answerBox = (
  assert: Assertions,
  onAnswered: Done,
  buildExpected: () => MessageBoxInfo,
  selectedIndex = 0,
): AlertOpenMockOptions => ({
  // The expected box is built anew at each request, not when the options are made. Its message
  // goes through toHtmlBr before it is looked for, and titles must be equal. A request without a
  // message is compared as an empty text.
  filter({ title, message = "" }) {
    const expected = buildExpected();
    return title === expected.title && message.includes(toHtmlBr(expected.message));
  },
  selectedIndex,
  // This runs before the reply goes back to the engine, so onAnswered must not count on the engine
  // having moved on.
  done({ title, message, buttonsText }, index) {
    assert.ok(true, `Message : ${title} - ${removeHtmlTags(message)} => Réponse : ${buttonsText[index]}`);
    onAnswered();
  },
});

export const getPinji19UsageWarningAlertOpenMockOptions = (assert: Assertions, onAnswered: Done) =>
  answerBox(assert, onAnswered, () =>
    messages.buildIncompatibilityWithCareSeriesNgapUsageMessageBoxInfo("PINJI19", "PINJ19"),
  );

export const getIncompatibilityWithOtherNgapAlertOpenMockOptions = (
  assert: Assertions,
  onAnswered: Done,
  ngapName: string,
  rdvDateTimes: readonly Date[],
) =>
  answerBox(assert, onAnswered, () => messages.buildIncompatibilityWithOtherNgapMessageBoxInfo(ngapName, rdvDateTimes));

export function getIncompatibilityWithCareSeriesAlertOpenMockOptions(
  assert: Assertions,
  onAnswered: Done,
  ngapName: string,
  rdvDateTime: Date,
  alreadyInvoiced: boolean,
  substituteName: string | null,
  goesOn: boolean,
): AlertOpenMockOptions {
  const build = () =>
    messages.buildIncompatibilityWithCareSeriesMessageBoxInfo(ngapName, rdvDateTime, alreadyInvoiced, substituteName);
  // Going on picks the first button, index 0; declining picks the second, index 1.
  return answerBox(assert, onAnswered, build, goesOn ? 0 : 1);
}

/**
 * The act's name is used twice: as the one-item list the checker is made with, and as the act the
 * message is about.
 */
const prescriberWarning =
  (Checker: typeof NursePrescriberRequiredForNgapChecker | typeof DoctorPrescriberRequiredForNgapChecker) =>
  (assert: Assertions, onAnswered: Done, ngapName: string) =>
    answerBox(assert, onAnswered, () => new Checker([ngapName]).buildPrescriberIncompatibilityMessageBoxInfo(ngapName));

export const getNursePrescriberRequiredAlertOpenMockOptions = prescriberWarning(NursePrescriberRequiredForNgapChecker);

export const getDoctorPrescriberRequiredAlertOpenMockOptions = prescriberWarning(
  DoctorPrescriberRequiredForNgapChecker,
);
