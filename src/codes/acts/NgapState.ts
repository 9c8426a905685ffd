import * as Dates from "../../foundation/dates/Dates.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { ArgumentNullException } from "../../foundation/exceptions/ArgumentNullException.js";

/** Whether an act of the nomenclature may be used during the period of its rule. */
export enum NgapState {
  Activated = 0,
  Deactivated = 1,
  /** The user's own act, from an earlier generation of the software. */
  Tarvo8Imported = 2,
}

interface Ngap {
  /** All rules, past and future ones included, each with its codes separated by ";". */
  readonly NgapRules: readonly { readonly AllowanceCodeList: string }[];
  /** The rule in force. */
  getProperRule(date: Date): { readonly ActivationState?: NgapState };
}

interface Allowance {
  readonly AllowanceCode: string;
  readonly StartApplicationDate?: Date | null;
  readonly EndApplicationDate?: Date | null;
}

const isUsable = isOneOf(NgapState.Activated, NgapState.Tarvo8Imported);

export const NgapStateHelper = {
  /** The acts that can be used at a date; with allowances, only those that name a code in force then. */
  getActiveNgap<N extends Ngap>(
    ngaps: readonly N[] | null | undefined,
    date: Date | null | undefined,
    allowances?: readonly Allowance[] | null,
  ): N[] {
    if (!ngaps?.length) return [];
    if (Dates.isNullOrEmpty(date)) {
      throw new ArgumentNullException(
        "La date d'application doit être passée en paramètre pour contrôler l'utilisation des NGAP.",
        null,
      );
    }
    const known = allowances ? withCodeInForce(ngaps, allowances, date) : ngaps;
    return known.filter((ngap) => isUsable(ngap.getProperRule(date).ActivationState));
  },
};

function withCodeInForce<N extends Ngap>(ngaps: readonly N[], allowances: readonly Allowance[], date: Date): N[] {
  const inForce = allowances.filter(
    ({ StartApplicationDate: start, EndApplicationDate: end }) => (!start || start <= date) && (!end || date <= end),
  );
  const codes = new Set(inForce.map(({ AllowanceCode }) => AllowanceCode));
  return ngaps.filter(({ NgapRules }) =>
    NgapRules.some(({ AllowanceCodeList }) => AllowanceCodeList.split(";").some((code) => codes.has(code))),
  );
}
