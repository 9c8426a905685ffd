/*
 * Builds the AMO coverages that can be chosen for a nurse's care, as four published rows. They all
 * start from `anyAct`, whose conditions ignore the circumstances, and a row then narrows what it
 * needs.
 */
import { AmoCoverageText } from "../../../codes/amo/AmoCoverageText.js";
import { Reimbursement, ReimbursementType, Response, SearchInList } from "../../../codes/amo/AmoRateSearch.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { eMedicalType } from "../../../codes/runtime/eMedicalType.js";
import { publishedRows } from "../storedRows.js";

/**
 * Two rows share this text and code 100, and only `AldResponse` tells them apart.
 */
export const aldCoverageText = "100 % si liés à une ALD sinon Non exonéré";

/** The railways (04) and the mines (07) have coverages of their own. */
const anyAct = {
  SpecialityList: "24",
  RegimeList: "01 02 03 05 06 08 09 10 12 14 15 16 17 90 91 92 93 94 95 96 99",
  ReimbursementType: Reimbursement.Yes,
  AldResponse: Response.Ignore,
  AccidentResponse: Response.Ignore,
  PrescriberResponse: Response.Ignore,
  PrescriberType: SearchInList.Ignore,
  AllowanceType: SearchInList.Ignore,
};

/**
 * Names the default rate as its source, so the 0 is no rate of its own.
 */
const atBaseRate = {
  ...anyAct,
  ExemptionType: ReimbursementType.DefaultRate,
  ExemptionCode: ExemptionCode.NoExemption,
  Rate: 0,
};

/**
 * The exemption code is the ground for the 100 %, so the callers pass it in.
 */
const inFull = (code: ExemptionCode) => ({
  ...anyAct,
  ExemptionType: ReimbursementType.ExemptionCode,
  ExemptionCode: code,
  Rate: 100,
});

/**
 * `AldResponse` has to follow the spread, or the `Ignore` of `anyAct` would win. Care linked to
 * the ALD then finds the row at 100, other care the one at the base rate.
 */
export const getCoverageTables = () => ({
  amoCoverages: publishedRows(eMedicalType.AmoCoverage, [
    { ...atBaseRate, CoverageCode: 100, CoverageText: AmoCoverageText.NoExemption },
    { ...inFull(ExemptionCode.Excempted), CoverageCode: 101, CoverageText: AmoCoverageText.CentPercentsAllPrestations },
    { ...inFull(ExemptionCode.Ald), CoverageCode: 100, CoverageText: aldCoverageText, AldResponse: Response.Yes },
    { ...atBaseRate, CoverageCode: 100, CoverageText: aldCoverageText, AldResponse: Response.No },
  ]),
  amoCoverageAllowances: [],
  amoCoverageSpecialities: [],
});
