/*
 * Checks the card API's result codes and the severity given to STS diagnoses against literal
 * numbers, names and French texts. The tests share no state, so their order does not matter.
 * Helper methods are taken off their objects and passed to `map` or called bare, so they must work
 * without `this`.
 */
import { expect, test } from "vitest";
import { getName } from "../../foundation/enums/Enum.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { StsDiaLevel, StsDiaLevelHelper } from "../amcPhase/StsDiaLevel.js";
import { StsResultState, StsResultStateHelper } from "../amcPhase/StsResultState.js";
import { ApiResult, ApiResultHelper } from "./ApiResult.js";

test("result codes are those of the API", () => {
  const { WrongCpsCode, TlaUnloadBeneficiaryMalFormatedData, TlaLinkedNotFindForCom } = ApiResult;
  expect([WrongCpsCode, TlaUnloadBeneficiaryMalFormatedData]).toEqual([61443, 2147483393]);
  // The number of TlaLinkedNotFindForCom gives back another name, so a name does not survive the
  // trip through its number.
  expect(getName(ApiResult, TlaLinkedNotFindForCom)).toBe("PortNotPresent");
});

test("certificate warnings are a range of codes", () => {
  // Probes both ends: 65025 and 65279 are inside, while their neighbours 65024 and 65280 are
  // outside.
  const codes = [65024, 65025, 65279, 65280, ApiResult.NeedReinstallFSV, ApiResult.InternalError];
  expect(codes.map(ApiResultHelper.isCertificatWarningResult)).toEqual([false, true, true, false, false, false]);
});

test("a card that was read in spite of a problem still tells who the patient is", () => {
  const { isShowOrSaveAdministrativeVitaleDataPossible: isPossible } = ApiResultHelper;
  const { TimeOutCpsCode, FormattingNotAllowedByCps, NoVitaleInserted } = ApiResult;
  expect([TimeOutCpsCode, FormattingNotAllowedByCps, NoVitaleInserted].map(isPossible)).toEqual([true, false, false]);
});

test("a diagnosis of the STS shows how serious it is", () => {
  const { toStsResultState, toMessageBoxIcon, isBlockingLevel } = StsDiaLevelHelper;
  const { None, Comment, Reporting, Blocking, Help } = StsDiaLevel;
  const levels = [Comment, Reporting, Blocking, Help];
  // Indexing the enum by the result turns numbers into names. Blocking and Help both end as Error.
  expect(levels.map((level) => StsResultState[toStsResultState(level)])).toEqual([
    ...["Information", "Warning", "Error", "Error"],
  ]);
  expect(levels.map((level) => MessageBoxIcon[toMessageBoxIcon(level)])).toEqual([
    ...["Information", "Warning", "Error", "Error"],
  ]);
  // None is accepted here as not blocking, whereas asking for its icon throws.
  expect([None, ...levels].map(isBlockingLevel)).toEqual([false, false, false, true, true]);
  expect(() => toMessageBoxIcon(None)).toThrow("La valeur « None » de l'enum « svEnums.StsDiaLevel »");
  expect(StsResultStateHelper.getStsTemplate(StsResultState.None)).toBe("");
  expect(StsResultStateHelper.getStsTemplate(StsResultState.Ok)).toContain("/Content/images/StsResultState_Ok.png");
});
