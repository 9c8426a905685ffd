/*
 * Answers two questions about an appointment's acts: whether they are all closed without an
 * invoice, and whether some aren't flagged as invoiced. The first collects the main acts from the
 * appointment afresh, while the second uses the list it is given.
 */
import { eRdvTreatmentCareState } from "../../../codes/planning/eRdvTreatmentCareState.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { all } from "../../../foundation/lists/querying.js";
import type { RdvItem } from "./RdvItem.js";
import type { RdvTreatmentCareItem } from "./RdvTreatmentCareItem.js";

const { ChargedForFictionalHp, ChargedForArchived, ChargedNotDone } = eRdvTreatmentCareState;

/** Closed without an invoice. */
const isArchived = isOneOf(ChargedForFictionalHp, ChargedForArchived, ChargedNotDone);

/**
 * An appointment without acts doesn't count as archived: the tests expect false for an empty list.
 */
export const areRdvActsArchived = (rdv: RdvItem): boolean => all(rdv.getAllActes(), (act) => isArchived(act.State));

export const atLeastOneRdvActIsNotInvoiced = (acts: readonly RdvTreatmentCareItem[] | undefined): boolean =>
  acts?.some((act) => !act.IsInvoiced) ?? false;
