import type { SupportFields } from "./copyFields.js";
import { copyFields } from "./copyFields.js";

const fields = [
  "BeneficiaryAmoService",
  "BeneficiaryAmoServiceCode",
  "BeneficiaryAmoServiceBegin",
  "BeneficiaryAmoServiceEnd",
] as const;

type ServiceDatas = SupportFields<(typeof fields)[number]> | null | undefined;

export const apply = (from: ServiceDatas, to: ServiceDatas): void => copyFields(from, to, fields);
