import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Rank } from "../../../codes/acts/Rank.js";
import { removeAny } from "../removals/choices.js";
import { getSecondaryActs } from "../sessions/attachedActs.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem, NomenclatureAct } from "../sessions/NgapCareSessionItem.js";
import { orderByCoefficient } from "./coefficientOrder.js";
import { groupCumulableActs } from "./groupCumulableActs.js";

type Acts = readonly NomenclatureAct[];

const { HN } = AllowanceCode;

/**
 * What the speciality's rules settle before the ranking: which acts share a rank, and which are free beside another.
 * Returns the acts that remain, the greatest first.
 */
export function applySpecificRules(
  session: NgapCareSession,
  acts: readonly NgapCareSessionItem[],
): NgapCareSessionItem[] {
  const ordered = orderByCoefficient(session, acts);
  const remaining = () => ordered.filter((act) => session.careSessionItems.includes(act));
  const known = () =>
    remaining()
      .filter((act) => act.hasNgap())
      .filter(({ allowance }) => !allowance.isTravelAllowance());

  for (const act of ordered) act.startingRankInGroup = Rank.FullRatioRank;
  groupCumulableActs(known());
  removeAny(session, freeIncludedActs(session, known()));
  removeAny(session, freeIncompatibleActs(session, known()));
  return remaining();
}

/** A package may also just cap the rank of an act. Returns the acts to remove. */
function freeIncludedActs(session: NgapCareSession, acts: Acts): NgapCareSessionItem[] {
  const date = session.careSessionDateTime;
  // What is outside the nomenclature (HN) is outside its packages too.
  const supports = acts.filter(({ allowance, allowanceCode }) => allowance.isSupport() && allowanceCode !== HN);
  const toRemove: NgapCareSessionItem[] = [];
  // The packages of a day come first: a lesser one that they include frees nothing.
  for (const packageAct of [...session.omittedPackages, ...supports]) {
    if (!mayFreeOthers(packageAct)) continue;
    const type = packageAct.getPrescriptionType();
    // Those of the other payer are ranked apart, but an omitted package may be theirs.
    for (const act of supports.filter((act) => act !== packageAct && act.isHad() === packageAct.isHad())) {
      const rank = act.ngap.getCumulableWithPackageStartingNgapRank(packageAct.ngap, date, type);
      act.startingRankInGroup = Math.max(act.startingRankInGroup, rank);
      if (rank !== Rank.FreeRatioStartRank) continue;
      toRemove.push(...makeFree(session, act, acts));
      act.addPackageIncludedFreeMakerCareSessionItem(packageAct);
    }
  }
  return toRemove;
}

/** Of two acts that exclude each other, the greater is met first and stays. Returns the acts to remove. */
function freeIncompatibleActs(session: NgapCareSession, acts: Acts): NgapCareSessionItem[] {
  const supports = acts.filter(({ allowance }) => allowance.isSupport());
  const toRemove: NgapCareSessionItem[] = [];
  for (const staying of supports) {
    if (!mayFreeOthers(staying) || toRemove.includes(staying)) continue;
    for (const act of supports) {
      if (act === staying || !act.ngap.isIncompatibleWith(staying.ngap, session.careSessionDateTime)) continue;
      toRemove.push(...makeFree(session, act, acts));
      act.addIncompatibleCareFreeMakerCareSessionItem(staying);
    }
  }
  return toRemove;
}

/** Who forces an act's ratio has taken the cumulation in hand, and a free act pays for no other. */
const mayFreeOthers = (act: NgapCareSessionItem): boolean =>
  act.invoiceItem.isTreatmentCareAutomaticRatio() && act.getNcsiQualifierCode() !== QualifierCode.ActeGratuit;

/** Returns what must go instead: the act's new secondary acts, and the act itself where its code can't be free. */
function makeFree(session: NgapCareSession, act: NgapCareSessionItem, among: Acts): NgapCareSessionItem[] {
  const secondaries = getSecondaryActs(act, among).filter((secondary) => !secondary.isAlreadyInvoiced());
  const mayBeFree = session.allowanceQualifiers.some(
    (row) => row.AllowanceCode === act.allowanceCode && row.QualifierCode === QualifierCode.ActeGratuit,
  );
  if (!mayBeFree) return [act, ...secondaries];
  act.setNcsiQualifierCode(QualifierCode.ActeGratuit);
  return secondaries;
}
