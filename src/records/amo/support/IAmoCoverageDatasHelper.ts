import type { SupportFields } from "./copyFields.js";
import { copyFields } from "./copyFields.js";

const amoFields = ["Amo", "AmoCoverageText", "LocalPlan"] as const;
const miscFields = ["AldBeneficiary", "AldBeneficiaryBegin", "AldBeneficiaryEnd", "WarPensioner"] as const;

type AmoDatas = SupportFields<(typeof amoFields)[number] | "AmoRightsDocumentType"> | null | undefined;
type MiscDatas = SupportFields<(typeof miscFields)[number]> | null | undefined;

export function applyAmo(from: AmoDatas, to: AmoDatas, keepDocumentType = false): void {
  copyFields(from, to, amoFields);
  if (!keepDocumentType) copyFields(from, to, ["AmoRightsDocumentType"]);
}

export const applyMisc = (from: MiscDatas, to: MiscDatas): void => copyFields(from, to, miscFields);
