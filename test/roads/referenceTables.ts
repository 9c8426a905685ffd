import { Response } from "../../src/codes/amo/AmoRateSearch.js";
import { ExemptionCode } from "../../src/codes/amo/ExemptionCode.js";
import * as WorkAccidentSvTables from "../../src/simulation/referenceData/WorkAccidentSvTables.js";
import type { Json } from "./json.js";

/** How a server names the tables 11.1 to 11.4 of work accidents, without which every accident counts as a disease. */
export const accidentTables = {
  amoesRegimeCoveringAtRisk: WorkAccidentSvTables.getAmoRegimeCoveringAtRiskReadDatas(),
  amoesAllowingAtFseSending: WorkAccidentSvTables.getAmoAllowingAtFseSendingReadDatas(),
  amoesRegimeAcceptingAtFse: WorkAccidentSvTables.getAmoRegimeAcceptingAtFseReadDatas(),
  amoesRefusingAvpFse: WorkAccidentSvTables.getAmoRefusingAvpFseReadDatas(),
};

const { NoExemption, Ald, Excempted } = ExemptionCode;

/** A maternity, and the local plan of Alsace-Moselle: the situation on the card, then what is paid beside an ALD. */
const furtherCovers = [
  [103, "100 % jusqu'au 12ème jour après accouchement", 100, Excempted],
  [105, "Taux Alsace-Moselle", 90, NoExemption],
] as const;

/** The simulation's samples with the covers that they lack. */
export function withAllCovers(tables: Json): Json {
  const inFull = tables.amoCoverages.find((row: Json) => row.ExemptionCode === Excempted);
  const added = furtherCovers.flatMap(([CoverageCode, CoverageText, Rate, ExemptionCode]) => {
    const row = { ...inFull, Id: `C${CoverageCode}`, CoverageCode, CoverageText, Rate, ExemptionCode };
    const besideAld = { ...row, CoverageText: `100 % si liés à une ALD sinon ${CoverageText}` };
    return [
      row,
      { ...besideAld, Id: `${row.Id}-ALD`, AldResponse: Response.Yes, Rate: 100, ExemptionCode: Ald },
      { ...besideAld, Id: `${row.Id}-other`, AldResponse: Response.No },
    ];
  });
  return { ...tables, amoCoverages: [...tables.amoCoverages, ...added] };
}
