import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { KilometerType } from "./KilometerType.js";

/** The codes of acts, which carry a coefficient. */
const supports = {
  // Nurses.
  AIS: "AIS",
  AMI: "AMI",
  AMX: "AMX",
  BSA: "BSA",
  BSB: "BSB",
  BSC: "BSC",
  DI: "DI",
  FIS: "FIS",
  /** The travel that goes with a nursing package (BSx); billed like an act. */
  IFI: "IFI",
  INJ: "INJ",
  /** The packages of advanced-practice nurses. */
  PAI: "PAI",
  TLD: "TLD",
  TLL: "TLL",
  TLS: "TLS",
  VAC: "VAC",
  // Physiotherapists.
  AMC: "AMC",
  AMK: "AMK",
  AMS: "AMS",
  FAD: "FAD",
  FRD: "FRD",
  // Others.
  AMO: "AMO",
  AMY: "AMY",
  FDA: "FDA",
  FDC: "FDC",
  FDO: "FDO",
  FDR: "FDR",
  /** Outside the nomenclature. */
  HN: "HN",
  SGS: "SGS",
} as const;

/** The codes of what is added to an act. */
const secondaries = {
  // Flat travel allowances.
  IFA: "IFA",
  IFS: "IFS",
  // Kilometres: plain, mountain, and on foot or on skis.
  IK: "IK",
  IKM: "IKM",
  IKS: "IKS",
  // Increases: single act, coordination, patient's age, Sunday and holiday, night, middle of the night.
  MAU: "MAU",
  MCI: "MCI",
  MIE: "MIE",
  MIP: "MIP",
  MFD: "MFD",
  MFN: "MFN",
  MM: "MM",
  // Supplements of free medical care (SMG).
  DAP: "DAP",
  DPS: "DPS",
  SGA: "SGA",
  SGN: "SGN",
} as const;

const codes = { None: "", ...supports, ...secondaries } as const;

/** The allowance codes that the rules name. The insurer's table has more. */
export type AllowanceCode = (typeof codes)[keyof typeof codes];

const { BSA, BSB, BSC, DI, IFA, IFI, IFS, IK, IKM, IKS, MIE, MIP, PAI, TLD, TLL, TLS } = codes;

export const AllowanceCode = {
  ...codes,

  /** The acts that don't count when a session keeps the increase for a single act (MAU). */
  RemoveMauExcludedAllowanceCodeLogic: [DI, IFI] as readonly string[],

  getKilometerAllowanceCode: chooseBy<KilometerType, AllowanceCode>("KelmEnums.KilometerType", {
    [KilometerType.Plain]: IK,
    [KilometerType.Montain]: IKM,
    [KilometerType.Special]: IKS,
  }),

  isBsxCode: isOneOf<string>(BSA, BSB, BSC),
  isIfiCode: isOneOf<string>(IFI),
  isIfa: isOneOf<string>(IFA),
  isIfx: isOneOf<string>(IFA, IFI, IFS),
  isIkx: isOneOf<string>(IK, IKM, IKS),
  isTlxCode: isOneOf<string>(TLS, TLL, TLD),
  /** Remote care that comes without an act of care. */
  isTllOrTld: isOneOf<string>(TLL, TLD),
  isPaiCode: isOneOf<string>(PAI),
  isMipCode: isOneOf<string>(MIP),
  isSupport: isOneOf<string>(...Object.values(supports)),
  isSecondary: isOneOf<string>(...Object.values(secondaries)),

  getIkxAllowanceCodes: (): AllowanceCode[] => [IK, IKM, IKS],
  getAgeAutomaticIncreaseAllowanceCodes: (): AllowanceCode[] => [MIE, MIP],
};
