/*
 * Gives tests an answer of the rights service around the card they pass; null makes an answer
 * without rights, which _callADRi doesn't store.
 */
import { AmoSupportFromVitaleADRi } from "../../../records/amo/support/AmoSupportFromVitaleADRi.js";
import type { ADRiQueryResult } from "../../../records/vitale/frame/ADRiQueryResult.js";
import type { VitaleADRi } from "../../../records/vitale/insured/VitaleADRi.js";

/** What the rights service gives for 01/03/2021. */
export const anADRiResult = (Vitale: VitaleADRi | null, ReferenceDate = new Date(2021, 2, 1)): ADRiQueryResult => ({
  ReferenceDate,
  Vitale,
  getAmoSupportFromADRi: () => new AmoSupportFromVitaleADRi(),
  getAmcSupportFromADRi: () => null,
});
