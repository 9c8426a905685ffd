/*
 * Turns an act's ratio into a text, a rank or a set of billing choices, and a rank back into a
 * ratio. An absent ratio means automatic and is handled before the lookup tables, which know only
 * the four numeric ratios and throw on another number. The choices depend on the act's code, on
 * the certification mode and on the qualifier rows that the caller passes in.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { singleOrDefault } from "../../foundation/lists/elements.js";
import type { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { isCndaMode } from "../runtime/isCndaMode.js";
import { AllowanceCode } from "./AllowanceCode.js";
import { QualifierCode } from "./QualifierCode.js";
import { Rank } from "./Rank.js";
import { Ratio } from "./Ratio.js";

type OptionalRatio = Ratio | undefined;

interface AllowanceQualifier {
  readonly AllowanceCode: string;
  readonly QualifierCode: string;
}

const enumName = "NgapEnums.Ratio";

const textOf = chooseBy<NonNullable<Ratio>, string, [isBsx: boolean]>(enumName, {
  [Ratio.Full]: "Entier",
  [Ratio.Half]: "Demi",
  // A function entry receives the extra argument given to textOf, here whether the act is a
  // nursing package.
  [Ratio.Free]: (isBsx) => (isBsx ? "Ne pas facturer" : "Gratuit"),
  [Ratio.NotToInvoice]: "Ne pas facturer",
});

const rankOf = chooseBy<NonNullable<Ratio>, Rank | null>(enumName, {
  [Ratio.Full]: Rank.FullRatioRank,
  [Ratio.Half]: Rank.HalfRatioRank,
  [Ratio.Free]: Rank.FreeRatioStartRank,
  [Ratio.NotToInvoice]: null,
});

/**
 * The loose comparison catches null and undefined but not 0, which is Ratio.Free. As a type guard
 * it also narrows the ratio to what textOf and rankOf accept.
 */
const isAutomaticRatio = (ratio: OptionalRatio): ratio is null | undefined => ratio == null;

/** An act that is marked as automatic shows as such, whatever ratio it holds. */
const toEditableRatio = (ratio: OptionalRatio, isAutomatic?: boolean | null): Ratio =>
  isAutomatic ? Ratio.Automatic : (ratio ?? Ratio.Automatic);

/**
 * The automatic mark wins first, so toText(75, true) gives "Automatique" while toText(75) throws.
 */
function toText(ratio: OptionalRatio, isAutomatic?: boolean | null, isBsx = false): string {
  const editable = toEditableRatio(ratio, isAutomatic);
  return isAutomaticRatio(editable) ? "Automatique" : textOf(editable, isBsx);
}

export const RatioHelper = {
  isAutomaticRatio,
  toAutomaticRatio: (ratio: OptionalRatio): NonNullable<Ratio> => ratio ?? Ratio.Full,
  toEditableRatio,
  /** Whether the act isn't to be invoiced. */
  toNotToInvoiceRatio: (ratio: OptionalRatio): boolean => ratio === Ratio.NotToInvoice,
  toText,

  /** The billing rules that a user may choose for an act. */
  getOrderedInvoicingRatios(
    care: { readonly AllowanceCode: string | null },
    qualifiers: readonly AllowanceQualifier[],
  ): ValueTextTuple<Ratio>[] {
    const code = care.AllowanceCode;
    const isBsx = AllowanceCode.isBsxCode(code);
    // The order of the pushes is the order shown to the user. An AMI act with a "G" row ends with
    // null, 100, 50, 0.
    const ratios: Ratio[] = [Ratio.Automatic];
    // The certification tests invoice a nursing package in full.
    if (!isBsx || isCndaMode()) ratios.push(Ratio.Full);
    if (!isBsx && !AllowanceCode.isIfiCode(code)) ratios.push(Ratio.Half);
    // Without a code there is no row to look for, so the free choice is offered.
    if (!code || canBeFree(code, qualifiers)) ratios.push(Ratio.Free);
    // For a nursing package the free choice reads "Ne pas facturer", but its value stays
    // Ratio.Free, not Ratio.NotToInvoice.
    return toChoices(ratios, (ratio) => toText(ratio, false, isBsx));
  },

  toNgapRank: (ratio: OptionalRatio): Rank | null => (isAutomaticRatio(ratio) ? null : rankOf(ratio)),

  // Ranks 0 and 1 give Full, 2 gives Half, and any other number gives Free. NotToInvoice can't
  // come out of here, since toNgapRank turns it into null, which reads as automatic.
  toNgapRatio(rank: Rank | null | undefined): Ratio {
    if (rank == null) return Ratio.Automatic;
    if (rank === Rank.UndefinedRatioRank || rank === Rank.FullRatioRank) return Ratio.Full;
    return rank === Rank.HalfRatioRank ? Ratio.Half : Ratio.Free;
  },
};

/**
 * True if the table has one "G" row for the code. Two such rows make singleOrDefault throw, so the
 * table must hold each pair of code and qualifier once.
 */
const canBeFree = (code: string, qualifiers: readonly AllowanceQualifier[]) =>
  singleOrDefault(
    qualifiers,
    null,
    (row) => row.AllowanceCode === code && row.QualifierCode === QualifierCode.ActeGratuit,
  ) !== null;
