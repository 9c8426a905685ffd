/*
 * Builds the table that decides which act of a pair becomes free. Within a family the rules form a
 * chain: BSI3 yields to BSI1 and BSI2, BSI2 yields to BSI1, and BSI1 only to another BSI1. An act
 * that its own rule lists is paid once; TLL, which is not in its list, may be repeated. A second
 * rule for an act would have no effect, because the lookup keeps the first one found.
 */
import { globals } from "../../../../shared.js";
import { NgapNamesNurseHelper as names } from "../NgapNamesNurseHelper.js";
import { AlwaysIncompatibilityWithAllOtherNgapRule } from "./AlwaysIncompatibilityWithAllOtherNgapRule.js";
import { AlwaysIncompatibilityWithCareSeriesRule } from "./AlwaysIncompatibilityWithCareSeriesRule.js";
import { IncompatibilityRule } from "./IncompatibilityRule.js";
import type { IncompatibilityRuleBase } from "./IncompatibilityRuleBase.js";

const { BSI1, BSI2, BSI3, DSI1, DSI2, FIS, GAR1, GAR2, SAP, SHSD, SICR, SSCP, TLD, TLL, TLS } = names;
/**
 * With FSP, FAP and FPC together, FSP yields to both others and FAP yields to FPC.
 */
const { CFAP, CFFB, CFPC, CFPL, CFSP, FAP, FFB, FPC, FPL, FSP, MUCO } = names;
/**
 * In the last rule PINJ19 is the substitute for PINJI19, not an act it conflicts with.
 */
const { INJ19, PINJ19, PINJI19, TC19, VAC19, VC19, VDSI19 } = names;

/** The rules hold one way only: the act of the first list is the one that becomes free. An act has one rule at most. */
export function buildNurseIncompatibilities(): IncompatibilityRuleBase[] {
  // Read when the rules are built, so a date replaced in the configuration later does not reach
  // existing rules.
  const { obspIncompatibilityWithDiabeteEndDate } = globals.KelmConfig.ngapApplicationDates;
  return [
    new IncompatibilityRule([DSI2], [DSI1, DSI2, BSI1, BSI2, BSI3]),
    new IncompatibilityRule([DSI1], [DSI1, BSI1, BSI2, BSI3]),
    new IncompatibilityRule([BSI3], [BSI1, BSI2, BSI3]),
    new IncompatibilityRule([BSI2], [BSI1, BSI2]),
    new IncompatibilityRule([BSI1], [BSI1]),
    new IncompatibilityRule([TLL], [TLD]),
    new IncompatibilityRule([TLS], [TLL, TLD, TLS]),
    new IncompatibilityRule([TLD], [TLD]),
    new IncompatibilityRule([SSCP], [...names.IncludingSurveillanceNgapNames, SSCP]),
    new IncompatibilityRule(names.NursingNgapNames, [SAP, SSCP]),
    new IncompatibilityRule([GAR1], [GAR2]),
    new IncompatibilityRule([SHSD], [...names.DependanceNgapNames(), SICR, SHSD]),
    new IncompatibilityRule([SICR], [SICR, VC19]),
    new IncompatibilityRule([VC19], [VC19]),
    new IncompatibilityRule([VDSI19], [VDSI19]),
    new IncompatibilityRule([FAP, CFAP], [FPC, CFPC, MUCO]),
    new IncompatibilityRule([FFB, CFFB], [FPC, FPL, CFPC, CFPL, MUCO]),
    new IncompatibilityRule([FSP, CFSP], [FPC, FPL, FAP, CFPC, CFPL, CFAP, MUCO]),
    new IncompatibilityRule([names.CATF, names.CATH, names.CSUF, names.CSUH], [names.EDUC, names.REAV]),
    new IncompatibilityRule([PINJ19], [PINJ19]),
    new IncompatibilityRule([FIS], [FIS]),
    new IncompatibilityRule([names.OBSP], names.DiabeteNgapNames, null, obspIncompatibilityWithDiabeteEndDate),
    new AlwaysIncompatibilityWithAllOtherNgapRule([TC19, VAC19, INJ19]),
    new AlwaysIncompatibilityWithCareSeriesRule([PINJI19], PINJ19),
  ];
}
