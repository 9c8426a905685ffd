/*
 * Chooses the style and the tooltip of an act from its invoicing and done states, then wraps the
 * escaped description in them. formatForState is the entry point: the invoiced flag picks which
 * state gives the style, while the tooltip combines both. The act class is imported as a type
 * only, because that class itself imports this module at run time.
 */
import { eRdvTreatmentCareState } from "../../../codes/planning/eRdvTreatmentCareState.js";
import { eRtcDoneState, eRtcDoneStateHelper } from "../../../codes/planning/eRtcDoneState.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { firstCharDown } from "../../../foundation/texts/casing.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { RdvTreatmentCareItem } from "./RdvTreatmentCareItem.js";

type State = eRdvTreatmentCareState | null | undefined;

const { Created, Charged, ChargedNotDone } = eRdvTreatmentCareState;

/**
 * The last argument is the text for a state that isn't listed.
 */
const stateText = chooseBy<eRdvTreatmentCareState, string>(
  "eRdvTreatmentCareState",
  {
    [Created]: "Non facturé",
    [Charged]: "Facturé",
    [eRdvTreatmentCareState.ChargedButExcludedByNgapEngine]: "Non facturable (nomenclature)",
    [eRdvTreatmentCareState.ChargedForFictionalHp]: "Non facturable (PS fictif)",
    [eRdvTreatmentCareState.ChargedForArchived]: "Archivé",
    [ChargedNotDone]: "Non facturable (non réalisé)",
  },
  "",
);

/**
 * Unknown isn't listed and so has no style, which the functions below read as "nothing to say
 * about it".
 */
const doneStateCss = chooseBy<eRtcDoneState, string>(
  "eRtcDoneState",
  { [eRtcDoneState.Done]: "rtcDone", [eRtcDoneState.Unaccomplished]: "rtcUnaccomplished" },
  "",
);

/**
 * Meant for acts flagged as invoiced, which Created contradicts, hence the exception. Charged is
 * the one state with the plain invoiced style; the others share the free one.
 */
export function getRdvInvoicedStateCss(state: State): string {
  if (state === Created) throw new InvalidEnumException(eRdvTreatmentCareState, state);
  return state === Charged ? "rtcInvoiced" : "rtcInvoicedFree";
}

/** "Réalisé et facturé". */
export function getRtcStateTooltip(state: State, doneState: eRtcDoneState | null | undefined): string {
  const invoicing = stateText(state);
  // The label for ChargedNotDone already says that the act wasn't done, so adding the done state
  // would repeat it.
  if (state === ChargedNotDone || !doneStateCss(doneState)) return invoicing;
  const done = eRtcDoneStateHelper.toText(doneState);
  // Done with Created gives "Réalisé" and "Non facturé", joined as "Réalisé et non facturé".
  return invoicing ? `${done} et ${firstCharDown(invoicing)}` : done;
}

/** The act's description as markup, in the style of its state. */
export function formatForState({ Description, IsInvoiced, State, DoneState }: RdvTreatmentCareItem): string {
  const text = escapeText(Description);
  // For an invoiced act the done state no longer affects the style, but it still appears in the
  // tooltip. Without a style the text is returned bare.
  const css = IsInvoiced ? getRdvInvoicedStateCss(State) : doneStateCss(DoneState);
  return css ? `<span class="${css}" title="${getRtcStateTooltip(State, DoneState)}">${text}</span>` : text;
}
