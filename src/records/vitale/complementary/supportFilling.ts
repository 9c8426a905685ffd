import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import type { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import { AmcSupportFromVitaleADRi } from "../../amc/support/AmcSupportFromVitaleADRi.js";

/** A new support for a complementary record's data. */
export function createSupport<S extends AmcSupportBase>(build: () => S, cmuOrAmeType: CmuOrAmeType): S {
  const support = build();
  support.Id = Guid.newGuid();
  support.CmuOrAmeType = cmuOrAmeType;
  return support;
}

/** Whether the support so far only holds the beneficiary's AMO service. */
export const holdsService = (support: AmcSupportBase | null): boolean =>
  support?.DataType === AmcDataType.BeneficiaryAmoService;

/** An invoice needs a code on every support from the rights service: a record without one leaves the service's. */
export function copyRightsSupportCode(support: AmcSupportBase, code: string | null | undefined): void {
  if (code && support instanceof AmcSupportFromVitaleADRi) support.ADRiRightsSupportCode = code;
}
