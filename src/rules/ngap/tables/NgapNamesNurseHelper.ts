import { bsiNames } from "../../../codes/acts/isBsiName.js";
import { Rank } from "../../../codes/acts/Rank.js";
import * as unconfirmed from "./unconfirmedValues.js";

const acts = (...names: string[]): readonly string[] => names;

/** Constants that each hold their own name. */
const constants = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, name])) as { readonly [N in Name]: N };

const nursing = acts("NUR1", "NUR2", "SSI1", "SSI2");

/** The nurses' acts, by the names under which the rules know them. */
export const NgapNamesNurseHelper = {
  ...constants("BSI1", "BSI2", "BSI3", "DSI1", "DSI2", "FIS", "HN", "IFI", "IFIMP", "TLD", "TLL", "TLS"),
  ...constants("GAR1", "GAR2", "OBSP", "PSG", "SAP", "SHSD", "SICR", "SSCP"),
  ...constants("CATF", "CATH", "CSUF", "CSUH", "EDUC", "REAV"),
  ...constants("FAP", "FFB", "FPC", "FPL", "FSC", "FSP", "CFAP", "CFFB", "CFPC", "CFPL", "CFSP", "MUCO"),
  ...constants("PC19", "PRCC19", "PSC19", "TAC19", "TAIC19", "TAID19", "TC19", "VC19", "VDSI19"),
  ...constants("INJ19", "PINJ19", "PINJI19", "VAC19"),

  IfiCoefficient: unconfirmed.ifiCoefficient,
  /** That of the IFI for each further patient at one place (IFIMP). */
  IfiMultiPatientsCoefficient: 0.01,

  DsisNgapNames: acts("DSI1", "DSI2"),
  BsisNgapNames: bsiNames,
  /** AIS 3. */
  NursingNgapNames: nursing,
  /** AIS 3, AIS 3.1 and AIS 4. */
  DependanceNgapNames: (): readonly string[] => [...nursing, "SAP", "SSCP"],
  TlxNgapNames: acts("TLS", "TLL", "TLD"),
  BsxAndIfiNgapNames: acts("BSA", "BSB", "BSC", "IFI"),
  IpaNgapNames: acts("FPAE", "FPAI", "FPAS"),
  FisNgapNames: acts("FIS"),
  DiabeteNgapNames: acts("PSTD", "ISCI", "OBSD", "SHSD", ...unconfirmed.furtherDiabetesActs),
  PerfusionNgapNames: acts("FPL", "FAP", "FSP", "FFB", "FPC", "FSC"),
  PerfusionCancerNgapNames: (): readonly string[] => acts("CFPL", "CFAP", "CFSP", "CFFB", "CFPC", "CFSC"),
  /** The heavy and complex dressings. */
  PansementLourdNgapNames: acts("PSTD", "PSTL", "PLA", "PLB", "PLE", "PLF", "PLM", "PLO", "PLP", "PLU"),
  AnalgesieNgapNames: unconfirmed.analgesiaActs,
  IncludingSurveillanceNgapNames: unconfirmed.actsIncludingSurveillance,
  /** The acts to which the age increases are never added. */
  MieMipIncompatibleNgapNames: unconfirmed.actsWithoutAgeIncrease,

  CumulableWithPackageAtMay2020NgapNames: unconfirmed.actsCumulableWithPackageSinceMay2020,
  CumulableWithPackageAtMay2020StartingNgapRank: Rank.HalfRatioRank,

  // The acts of each list below cumulate at full rate. First a topical analgesia with its dressing.
  AtplePleNgapNames: acts("ATPLE", "PLE"),
  AtpluPluNgapNames: acts("ATPLU", "PLU"),
  AtpugcPugcNgapNames: acts("ATPUGC", "PUGC"),
  AtpdPstdNgapNames: acts("ATPD", "PSTD"),
  // Covid-19.
  Prcc19Tac19NgapNames: acts("PRCC19", "TAC19"),
  Prcc19Taic19NgapNames: acts("PRCC19", "TAIC19"),
  Prcc19Taid19NgapNames: acts("PRCC19", "TAID19"),
  // Post-operative care.
  ScapoRsupoNgapNames: acts("SCAPO", "RSUPO"),
  ScapoCfrdpoNgapNames: acts("SCAPO", "CFRDPO"),
  ScpapoRsupoNgapNames: acts("SCPAPO", "RSUPO"),
  ScpapoCfrdpoNgapNames: acts("SCPAPO", "CFRDPO"),
  ScapoRsupoCfrdpoNgapNames: acts("SCAPO", "RSUPO", "CFRDPO"),
  ScpapoRsupoCfrdpoNgapNames: acts("SCPAPO", "RSUPO", "CFRDPO"),
};
