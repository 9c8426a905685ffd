import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { derogationSets } from "../tables/derogationSets.js";
import { NgapNamesNurseHelper as names } from "../tables/NgapNamesNurseHelper.js";
import type { BasicInformationForDerogation } from "./BasicInformationForDerogation.js";

/** Only a complete set is a group. An act may stand in several and the last one holds, so the largest come last. */
const cumulableSets = orderBy(derogationSets, ({ length }) => length);

const analgesiasWithDressing = [
  names.AtplePleNgapNames,
  names.AtpluPluNgapNames,
  names.AtpugcPugcNgapNames,
  names.AtpdPstdNgapNames,
];

const isTechnicalCode = isOneOf<string>(AllowanceCode.AMI, AllowanceCode.AMX);

const nameOf = ({ ngap }: BasicInformationForDerogation): string => ngap?.NgapName ?? "";

/** Derogation B of article 11B: certain acts share one rank, and so are all paid in full or all by half. */
export class NgapDerogation {
  /** The diabetes acts come last, as one group whatever their number. */
  getGroupedDerogationItems<Act extends BasicInformationForDerogation>(acts: readonly Act[]): Act[][] {
    const technical = acts.filter(({ allowanceCode }) => isTechnicalCode(allowanceCode));
    const diabetes = technical.filter((act) => names.DiabeteNgapNames.includes(nameOf(act)));
    const groups = cumulableSets.flatMap((set) => findCompleteSets(technical, set));
    return diabetes.length ? [...groups, diabetes] : groups;
  }

  /** The question for an analgesia and a heavy dressing that both stand alone; null where there is none to ask. */
  needInformForBadUseOfActe(acts: readonly BasicInformationForDerogation[]): string | null {
    const groups = this.getGroupedDerogationItems(acts);
    const ungrouped = acts.filter((act) => !groups.some((group) => group.includes(act)));
    const alone = [...groups.filter(({ length }) => length === 1).flat(), ...ungrouped].map(nameOf);
    const analgesia = alone.find((name) => names.AnalgesieNgapNames.includes(name));
    const dressing = alone.find((name) => names.PansementLourdNgapNames.includes(name));
    if (!analgesia || !dressing) return null;
    const pair = analgesiasWithDressing.find((pair) => pair.includes(analgesia));
    const suggestion = pair?.find((name) => name !== analgesia) ?? "le bon acte";
    return `Si l’acte <strong>${analgesia}</strong> doit se cumuler à taux plein avec le pansement, il faut saisir <strong>${suggestion}</strong> et non <strong>${dressing}</strong>.<br/><br/>Que voulez-vous faire ?`;
  }
}

/** The first act of each name forms one set, the second of each the next, and so on. */
function findCompleteSets<Act extends BasicInformationForDerogation>(
  acts: readonly Act[],
  set: readonly string[],
): Act[][] {
  const byName = set.map((name) => acts.filter((act) => nameOf(act) === name));
  const length = Math.min(...byName.map((namesakes) => namesakes.length));
  return Array.from({ length }, (_, i) => byName.flatMap((namesakes) => namesakes[i] ?? []));
}
