/*
 * Lists the processing codes of a complementary insurer, checks a code that was typed in, and
 * reads from its digits whether a DRE may be made and in which third-paying mode. The codes and
 * their checks share one exported name, and the list of known codes is derived from the same
 * object, so a code added there is recognised at once. The choices carry their own texts and must
 * be extended by hand.
 */
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";

const codes = {
  Empty: "",
  None: "00",
  DreInOffThirdPaying: "12",
  DreInOffThirdPayingRectifiable: "13",
  DreInThirdPaying: "22",
  DreInThirdPayingRectifiable: "23",
  DreInBothThirdPaying: "32",
  DreInBothThirdPayingRectifiable: "33",
  NoDreForCmuC: "60",
  DreForCmuC: "62",
  DreForCmuCRectifiable: "63",
  DreForCmuOutgoing: "72",
  DreForCmuOutgoingRectifiable: "73",
} as const;

/**
 * Which DRE a complementary in separate management accepts. The first digit says in which third-paying
 * mode, the second whether a flow of corrections runs between the two insurers.
 */
export type AmcProcessingIndicator = (typeof codes)[keyof typeof codes];

const isCode = isOneOf<string>(...Object.values(codes));

export const AmcProcessingIndicator = {
  ...codes,

  // The value must be a known code in either case; the flag only decides whether the empty one
  // passes too.
  isEditedCodeValid: (value: string, emptyValueAllowed: boolean): boolean =>
    isCode(value) && (emptyValueAllowed || value !== codes.Empty),

  // The empty code isn't offered here, even though isEditedCodeValid can accept it.
  dataSource: (): ValueTextTuple<AmcProcessingIndicator>[] => [
    new ValueTextTuple("00", "Pas de DRE possible, sans flux de rectification"),
    new ValueTextTuple("12", "DRE possible hors Tiers-Payant, sans flux de rectification"),
    new ValueTextTuple("13", "DRE possible hors Tiers-Payant, avec flux de rectification"),
    new ValueTextTuple("22", "DRE possible en Tiers-Payant, sans flux de rectification"),
    new ValueTextTuple("23", "DRE possible en Tiers-Payant, avec flux de rectification"),
    new ValueTextTuple("32", "DRE possible en et hors Tiers-Payant, sans flux de rectification"),
    new ValueTextTuple("33", "DRE possible en et hors Tiers-Payant, avec flux de rectification"),
    new ValueTextTuple("60", "Bénéficiaire de la CMU-C, pas de DRE possible, sans flux de rectification"),
    new ValueTextTuple("62", "Bénéficiaire de la CMU-C, DRE possible, sans flux de rectification"),
    new ValueTextTuple("63", "Bénéficiaire de la CMU-C, DRE possible, avec flux de rectification"),
    new ValueTextTuple("72", "Sortant de CMU-C, DRE possible, sans flux de rectification"),
    new ValueTextTuple("73", "Sortant de CMU-C, DRE possible, avec flux de rectification"),
  ],

  // A second digit of 2 or 3 means that a DRE is possible: "62" passes, "00" and "60" don't. The
  // check against the known codes comes on top, as the pattern alone would let "42" through.
  isDreAllowed: (value: string): boolean => isCode(value) && /^.[23]$/.test(value),
  // Looks at the first digit only. "60" passes here although isDreAllowed refuses it, so this
  // answers for the mode and not for whether a DRE is possible. A first digit of 3 passes both
  // this test and the next.
  isDreInThirdPayingAllowed: (value: string): boolean => /^[2367]/.test(value),
  isDreInOffThirdPayingAllowed: (value: string): boolean => /^[13]/.test(value),
  isPotentiallyCmuC: isOneOf<string>(codes.DreForCmuC, codes.DreForCmuCRectifiable),
};
