import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { RightsPeriod } from "../../amc/rights/RightsPeriod.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import type { AmoSupportBase } from "./AmoSupportBase.js";
import type { PrescribedCare } from "./suitsADRiDatas.js";
import { suitsADRiDatas } from "./suitsADRiDatas.js";

type Complementary = AmcSupportBase | null;

/** Without any bound, the rights service gave no period. */
export function isADRiAmoRightsPeriod(this: AmoSupportBase): boolean {
  return (
    isFromADRi(this) &&
    !(Dates.isNullOrEmpty(this.ADRiRightsPeriodBegin) && Dates.isNullOrEmpty(this.ADRiRightsPeriodEnd))
  );
}

/** Under basic AME there are no mandatory rights of their own: they follow those of the AME. */
export function getADRiRightsPeriod(this: AmoSupportBase, amcSupport?: Complementary): RightsPeriod | null {
  if (this.isADRiAmoRightsPeriod()) return new RightsPeriod(this.ADRiRightsPeriodBegin, this.ADRiRightsPeriodEnd);
  return amcSupport?.getADRiAmeBRightsPeriod() ?? null;
}

export function isADRiAmoRightsPeriodFromADRiAmeB(this: AmoSupportBase, amcSupport?: Complementary): boolean {
  return !this.isADRiAmoRightsPeriod() && this.getADRiRightsPeriod(amcSupport) !== null;
}

export function isADRiRightsOpened(this: AmoSupportBase, refDate: Date, amcSupport?: Complementary): boolean {
  return this.getADRiRightsPeriod(amcSupport)?.isInPeriod(refDate) ?? false;
}

export function isADRiDatasUsable(this: AmoSupportBase, care: PrescribedCare): boolean {
  return isFromADRi(this) && suitsADRiDatas((date) => this.isAldBeneficiaryPeriod(date), care);
}

const isFromADRi = (support: AmoSupportBase) => support.AmoRightsDocumentType === AmoRightsDocumentType.VitaleADRi;
