/*
 * Works out who receives the invoices of an organisation from its regime, fund and centre codes.
 * Two ordered lists of rules are joined, those for test flows before those for the regimes, and
 * the first rule that applies gives the name and the codes. Order therefore carries meaning: a
 * narrow rule has to stand before the wider one that would also match.
 */
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import * as Enum from "../../../foundation/enums/Enum.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { right } from "../../../foundation/texts/characters.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import * as AmoHelper from "../../../records/amo/AmoHelper.js";
import { isLike } from "./isLike.js";

/**
 * All three are plain strings read by position, so swapped codes would compile and simply match
 * the wrong rule.
 */
export type AmoCodes = readonly [regimeCode: string, caisseCode: string, centreCode: string];

interface Recipient {
  readonly Name: string;
  readonly RecipientCode: string;
  readonly ServerCode: string;
}

type Rule = readonly [applies: boolean, name: string, recipientCode: string, serverCode?: string];

const { General, Agricole, Sncf, Ccip, Mgen, Mgp, Mfp, Mnam } = RegimeCode;

/**
 * For these regimes the fund code is itself the recipient: 01 751 0001 gives "CPAM 751 0001" with
 * recipient 751.
 */
const isOwnRecipient = isOneOf<string>(
  General,
  RegimeCode.Ratp,
  RegimeCode.Enim,
  RegimeCode.Mines,
  RegimeCode.Cnmss,
  RegimeCode.Bdf,
  RegimeCode.Crpcen,
  RegimeCode.Fan,
  RegimeCode.Csss,
  RegimeCode.PortBordeaux,
  RegimeCode.Cfe,
  RegimeCode.Cavimac,
  RegimeCode.Mgptt,
  RegimeCode.Mnh,
);

/** The civil servants' mutual funds don't follow the departments of the Paris region. */
const isParisRegionFund = isOneOf<string>("751", "781", "911", "921", "931", "941", "951");

/** Who receives the invoices of an organisation, by the rules of the CDC SV (annex 1, A0); null where none says. */
export function deriveRecipient(codes: AmoCodes, isFseTranslation: boolean): Recipient | null {
  const rule = [...testRules(codes, isFseTranslation), ...regimeRules(codes)].find(([applies]) => applies);
  if (!rule) return null;
  // Only the demonstration flow names a server code of its own, 999; the other rules leave it out
  // and get "000".
  const [, Name, RecipientCode, ServerCode = "000"] = rule;
  return { Name, RecipientCode, ServerCode };
}

/** Demonstration cards and those of the approval centre must never reach a real fund, so these come first. */
function testRules([regime, fund, centre]: AmoCodes, isFseTranslation: boolean): Rule[] {
  const code = AmoHelper.getAmoCode({ RegimeCode: regime, CaisseCode: fund, CentreCode: centre });
  // The patterns are as long as the nine-character code, two for the regime, three for the fund
  // and four for the centre, so each position is compared with its own.
  const like = (...patterns: string[]) => patterns.some((pattern) => isLike(pattern, code));
  // The FSE translation switches off the last rule only. Code 017510349 normally goes to 349 as
  // "FLUX CNDA 01 751 0349", but in a translation it falls through to the regimes and goes to 751.
  return [
    [code === "019999999", "FLUX DEMO", "999", "999"],
    [like("04???3490", "04349????"), "FLUX SNCF CNDA", "349"],
    [!isFseTranslation && like("??349????", "?????0349"), `FLUX CNDA ${regime} ${fund} ${centre}`, "349"],
  ];
}

function regimeRules([regime, fund, centre]: AmoCodes): Rule[] {
  const code = AmoHelper.getAmoCode({ RegimeCode: regime, CaisseCode: fund, CentreCode: centre });
  const named = (organisation: string) => `${organisation} ${fund} ${centre}`;
  // Worked out for whatever regime comes in, even one that the enumeration doesn't know, hence the
  // fallback for a missing name.
  const regimeName = regime === General ? "CPAM" : (Enum.getName(RegimeCode, regime) ?? "").toUpperCase();
  const isParis = isParisRegionFund(fund);
  // Fund 675 of regime 02 goes to 671, which the wider agricultural rule below it would send to
  // 675. Likewise centre 0511 of regime 94 must meet its own rule first, or it would get 511
  // instead of 514. Every entry is built before one is chosen, so its expressions also run for
  // codes to which it doesn't apply.
  return [
    [isOwnRecipient(regime), named(regimeName), fund],
    [isLike("02??5????", code), named("MSA"), `${fund.slice(0, 2)}1`],
    [regime === Agricole, named(toInteger(fund) % 10 === 2 ? "GAMEX" : "MSA"), fund],
    [regime === Sncf, named("SNCF"), "110"],
    [regime === Ccip, named("CCIP"), "001"],
    [code === "917510501", "S.E.M. (Etranger)", "999"],
    [regime === Mgen, named("MGEN"), fund],
    [isParis && isLike("93???0???", code), named("MGP"), right(centre, 3)],
    [isParis && isLike("94???0511", code), named("MFP"), "514"],
    [isParis && isLike("94???0???", code), named("MFP"), right(centre, 3)],
    [regime === Mnam, named("MNAM"), isParis ? "751" : fund],
    [!isParis && regime === Mgp, named("MGP"), fund],
    [!isParis && regime === Mfp, named("MFP"), fund],
  ];
}
