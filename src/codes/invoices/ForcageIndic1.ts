import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { CdcSvForcageCumul } from "./CdcSvForcageCumul.js";

/** Named after the sections of annex 1 that define them. */
const codes = {
  None: "",
  M_3211: "M",
  A_3212: "A",
  S_3213: "S",
  W_3214: "W",
  T_3214: "T",
  U_3216: "U",
  Y_3217: "Y",
  Z_3218: "Z",
  D_3222: "D",
  N_3222: "N",
  N_3223: "N",
} as const;

/** What was forced in the mandatory part of an invoice. */
export type ForcageIndic1 = (typeof codes)[keyof typeof codes];

const enumName = "svEnums.ForcageIndic1";

const nameOf = chooseBy<string, string | null>(
  enumName,
  {
    M: "Période maternité",
    A: "Exonération ALD",
    S: "Service AMO",
    W: "AT/MP ou AVP",
    T: "Parcours de soins",
    U: "Modification des tables 20.X ou 21.X",
    Y: "Tiers-payant AMO",
    Z: "SMG",
    D: "Période de droits AMC ou garanties effectives AMC",
    N: "Attestation autre mutuelle ou CMU-C",
  },
  null,
);

const couple = (pair: string, cumul: string) => new CdcSvForcageCumul(pair, cumul);

/** An invoice has room for one letter. Pairs that aren't listed can't be sent. */
const Couples: readonly CdcSvForcageCumul[] = [
  couple("DM", "O"),
  couple("MN", "P"),
  couple("MS", "R"),
  couple("DS", "G"),
  couple("NS", "H"),
  couple("AD", "I"),
  couple("AN", "J"),
  couple("TZ", "T"),
  // These letters absorb a W, a T or a U.
  ...[..."MNDSAOPRGHIJ"].flatMap((letter) => [..."WTU"].map((other) => couple(letter + other, letter))),
];

/** A pair is looked up as it is, and a merged letter by the two letters that it replaces. */
const findCouple = (value: string) =>
  Couples.find(({ codes, cumul }) =>
    value.length === 2 ? codes === value : cumul === value && !codes.includes(value),
  );

/** Explains a code, a merged letter or a pair. A merged letter within a pair is explained in its turn. */
function toText(value: string | null | undefined): string {
  if (!value) return "";
  const name = nameOf(value);
  if (name) return `AMO : Code ${value} = ${name}`;
  const merged = findCouple(value);
  const pair = merged?.codes ?? value;
  if (pair.length !== 2) throw new InvalidEnumException(enumName, value);
  const [first, second] = pair.split("");
  return `AMO : Code ${merged?.cumul ?? value} = ${first}+${second} = (${toText(first)}) + (${toText(second)})`;
}

export const ForcageIndic1 = { ...codes, Couples, toText };
