/*
 * Holds the codes that say whether a mutual accepts third-paying, with a check for typed input, a
 * test for the codes that allow it and the choices for a form. All of them work on the same set of
 * literals, which also yields the type.
 */
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { comboBoxDefaultEmptyValueText } from "../../foundation/objects/Values.js";
import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";

const codes = {
  Empty: "",
  None: "00",
  FseInThirdPayingByAccord: "01",
  FseInThirdPayingByRegulation: "02",
  FseInThirdPayingByCmuC: "62",
  FseInCmuOutgoing: "71",
} as const;

/** Whether a mutual in single management, whose part rides in the FSE, accepts third-paying. */
export type MutualProcessingIndicator = (typeof codes)[keyof typeof codes];

/**
 * The empty code is in this set too, so a caller that refuses it has to say so separately.
 */
const isCode = isOneOf<string>(...Object.values(codes));

export const MutualProcessingIndicator = {
  ...codes,

  // Compares to the letter, without trimming or padding: "62" passes, "1" and "62 " do not. An
  // empty value passes only if the flag allows it.
  isEditedCodeValid: (value: string, emptyValueAllowed: boolean): boolean =>
    isCode(value) && (emptyValueAllowed || value !== codes.Empty),

  isFseInThirdPayingAllowed: isOneOf<string>(
    codes.FseInThirdPayingByAccord,
    codes.FseInThirdPayingByRegulation,
    codes.FseInThirdPayingByCmuC,
    codes.FseInCmuOutgoing,
  ),

  // This list is kept by hand: a code added above does not appear here by itself.
  dataSource: (): ValueTextTuple<MutualProcessingIndicator>[] => [
    new ValueTextTuple("", comboBoxDefaultEmptyValueText()),
    new ValueTextTuple("00", "Pas de tiers-payant complémentaire autorisé"),
    new ValueTextTuple("01", "Tiers-payant complémentaire autorisé selon accord entre PS et AMC"),
    new ValueTextTuple("02", "Tiers-payant complémentaire autorisé selon réglementation"),
    new ValueTextTuple("62", "Bénéficiaire de la CMU Tiers payant réglementaire. Pas d'éclatement possible"),
    new ValueTextTuple("71", "Bénéficiaire sortant de CMU complémentaire. Pas d’éclatement possible"),
  ],
};
