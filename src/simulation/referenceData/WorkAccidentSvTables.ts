/*
 * Gives the four reference tables on work accidents, each in two forms. The `ReadDatas` functions
 * give plain rows as the server would send them, all completed by `table`; the others build
 * records from those same rows. A value is therefore changed in one place for both forms.
 */
import { RegimeCode } from "../../codes/amo/RegimeCode.js";
import { eMedicalType } from "../../codes/runtime/eMedicalType.js";
import { AmoAllowingAtFseSending } from "../../records/amo/accidents/AmoAllowingAtFseSending.js";
import { AmoRefusingAvpFse } from "../../records/amo/accidents/AmoRefusingAvpFse.js";
import { AmoRegimeAcceptingAtFse } from "../../records/amo/accidents/AmoRegimeAcceptingAtFse.js";
import { AmoRegimeCoveringAtRisk } from "../../records/amo/accidents/AmoRegimeCoveringAtRisk.js";
import { buildRows, publishedRows, withReferences } from "./storedRows.js";

const { None, General, Agricole, Ampi } = RegimeCode;

/**
 * `Key` repeats the row's `Id`, so it can only be added once `publishedRows` has made the rows.
 * The spread copies each row, and the lists above needn't state either field.
 */
const table = <Row extends object>(type: eMedicalType, rows: readonly Row[]) =>
  withReferences(2, publishedRows(type, rows)).map((row) => ({ ...row, Key: row.Id }));

/** Table 11.1. */
export const getAmoRegimeCoveringAtRiskReadDatas = () =>
  table(eMedicalType.AmoRegimeCoveringAtRisk, [{ RegimeCode: General, AtRiskCovered: true }]);

/** Table 11.2. */
export const getAmoAllowingAtFseSendingReadDatas = () =>
  table(eMedicalType.AmoAllowingAtFseSending, [
    { RegimeCode: General, CaisseCode: "", CentreCode: "", AtFseSendingAllowed: true },
  ]);

/** Table 11.3. The row without a regime stands for those that aren't listed. */
export const getAmoRegimeAcceptingAtFseReadDatas = () =>
  table(
    eMedicalType.AmoRegimeAcceptingAtFse,
    [None, General, Agricole, Ampi].map((regime) => ({ RegimeCode: regime, AtFseAccepted: regime === General })),
  );

/** Table 11.4. */
export const getAmoRefusingAvpFseReadDatas = () =>
  table(
    eMedicalType.AmoRefusingAvpFse,
    ["571", "575", "579", "671", "675", "679", "681", "685", "689"].map((CaisseCode) => ({
      RegimeCode: Agricole,
      CaisseCode,
      AvpFseRefused: true,
      TimeStamp: "2014-08-29T15:27:36.670Z",
    })),
  );

export const getAmoRegimeCoveringAtRisks = () =>
  buildRows(getAmoRegimeCoveringAtRiskReadDatas(), AmoRegimeCoveringAtRisk);

export const getAmoAllowingAtFseSendings = () =>
  buildRows(getAmoAllowingAtFseSendingReadDatas(), AmoAllowingAtFseSending);

/**
 * Gives four records, one for each listed regime, and only `General` accepts: the refusals are
 * written out as false, not left out.
 */
export const getAmoRegimeAcceptingAtFses = () =>
  buildRows(getAmoRegimeAcceptingAtFseReadDatas(), AmoRegimeAcceptingAtFse);

/**
 * Gives nine records, one for each `CaisseCode`, all under `Agricole`. A code that isn't listed
 * has no row at all, rather than one that says false.
 */
export const getAmoRefusingAvpFses = () => buildRows(getAmoRefusingAvpFseReadDatas(), AmoRefusingAvpFse);
