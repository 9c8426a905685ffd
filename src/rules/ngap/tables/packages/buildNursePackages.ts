/*
 * Builds the nurse's table of packages, each with the acts that stay payable beside it. The lists
 * grow from a common base: what no package includes, then what dependence care leaves out, then
 * the additions of a single row. They are built once when the module loads, and buildNursePackages
 * wraps them anew at each call.
 */
import { NgapNamesNurseHelper as names } from "../NgapNamesNurseHelper.js";
import { NurseConstants as constants } from "../NurseConstants.js";
import { NgapPackageExcludeData } from "./NgapPackageExcludeData.js";
import { NgapPackageExcludeDatas } from "./NgapPackageExcludeDatas.js";
import { NgapPackageExcludeItem } from "./NgapPackageExcludeItem.js";

/**
 * Items without start or end date, which keep the default full-ratio rank.
 */
const always = (...ngapNames: string[]) => ngapNames.map((name) => new NgapPackageExcludeItem(name));

/** What not even a guard includes. */
const besideAnyPackage = always(
  ...names.DsisNgapNames,
  ...names.BsisNgapNames,
  ...names.IpaNgapNames,
  ...names.FisNgapNames,
  names.TLS,
  names.VAC19,
  names.INJ19,
  names.PINJ19,
  names.PINJI19,
  names.TC19,
);

/** The technical acts that the care of a dependent patient doesn't include. No act may stand here twice. */
const besideDependenceCare = [
  ...besideAnyPackage,
  ...always(
    ...names.PansementLourdNgapNames,
    ...names.AnalgesieNgapNames,
    ...names.PerfusionNgapNames,
    ...names.PerfusionCancerNgapNames(),
    names.SICR,
    names.PC19,
    names.PSC19,
  ),
  new NgapPackageExcludeItem(names.PSG, constants.psgNoArticle11bApplicationStartDate),
  new NgapPackageExcludeItem(names.VC19, constants.vc19ApplicationStartDate),
  ...names.CumulableWithPackageAtMay2020NgapNames.map(
    (name) =>
      new NgapPackageExcludeItem(
        name,
        constants.cumulableWithPackageAtMay2020ApplicationStartDate,
        null,
        names.CumulableWithPackageAtMay2020StartingNgapRank,
      ),
  ),
];

/**
 * The names of a row share its list. GAR1's row adds GAR2 to the common base while GAR2's row adds
 * nothing, so the relation between the two isn't symmetrical.
 */
const packages: readonly (readonly [packageNames: readonly string[], payable: readonly NgapPackageExcludeItem[]])[] = [
  [
    names.NursingNgapNames,
    [...besideDependenceCare, ...always(...names.DependanceNgapNames(), names.IFI, names.IFIMP)],
  ],
  [names.BsxAndIfiNgapNames, [...besideDependenceCare, ...always(...names.BsxAndIfiNgapNames, names.IFIMP)]],
  [[names.GAR2], besideAnyPackage],
  [[names.GAR1], [...besideAnyPackage, ...always(names.GAR2)]],
  // Two SAP at one hour don't make each other free.
  [[names.SAP], [...besideAnyPackage, ...always(names.SAP)]],
];

/**
 * A row with three names yields three data objects over the same array of items.
 */
export const buildNursePackages = (): NgapPackageExcludeDatas =>
  new NgapPackageExcludeDatas(
    packages.flatMap(([packageNames, payable]) =>
      packageNames.map((name) => new NgapPackageExcludeData(name, payable)),
    ),
  );
