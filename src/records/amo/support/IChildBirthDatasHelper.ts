import type { SupportFields } from "./copyFields.js";
import { copyFields } from "./copyFields.js";

const fields = ["ChildBirthAtOtherDate", "ChildBirthRealDate", "MaternityRiskEndDate"] as const;

type ChildBirthDatas = SupportFields<(typeof fields)[number]> | null | undefined;

export const apply = (from: ChildBirthDatas, to: ChildBirthDatas): void => copyFields(from, to, fields);
