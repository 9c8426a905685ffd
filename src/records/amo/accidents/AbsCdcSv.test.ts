import { expect, test } from "vitest";
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import type { AbsCdcSv } from "./AbsCdcSv.js";
import { AmoAllowingAtFseSending } from "./AmoAllowingAtFseSending.js";
import { AmoRefusingAvpFse } from "./AmoRefusingAvpFse.js";
import { AmoRegimeAcceptingAtFse } from "./AmoRegimeAcceptingAtFse.js";
import { AmoRegimeCoveringAtRisk } from "./AmoRegimeCoveringAtRisk.js";

test.each<[Constructor<AbsCdcSv>, change: object, isSameEntry: boolean]>([
  [AmoRegimeCoveringAtRisk, { AtRiskCovered: true }, false],
  [AmoAllowingAtFseSending, { AtFseSendingAllowed: true, CaisseCode: null }, true],
  [AmoAllowingAtFseSending, { CentreCode: "0001" }, false],
  [AmoRegimeAcceptingAtFse, { AtFseAccepted: true }, true],
  [AmoRegimeAcceptingAtFse, { RegimeCode: "02" }, false],
  [AmoRefusingAvpFse, { AvpFseRefused: true }, true],
  [AmoRefusingAvpFse, { CaisseCode: "751" }, false],
])("row %# changed by %j", (Row, change, isSameEntry) => {
  expect(new Row().compareToCdcSv(Object.assign(new Row(), change))).toBe(isSameEntry);
  expect(new Row().compareToCdcSv(null)).toBe(false);
});

test("codes are shown at their full length, and missing ones not at all", () => {
  const row = Object.assign(new AmoAllowingAtFseSending(), { RegimeCode: "1", CentreCode: "123" });
  const texts = [row.getFormattedRegimeCodeText(), row.getFormattedCaisseCodeText(), row.getFormattedCentreCodeText()];
  expect(texts).toEqual(["01", "", "0123"]);
});
