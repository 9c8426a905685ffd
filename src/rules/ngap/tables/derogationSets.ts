import { NgapNamesNurseHelper as names } from "./NgapNamesNurseHelper.js";

/** Derogation B of article 11B: the acts of a set share one rank where a visit holds all of them. */
export const derogationSets = [
  names.AtpugcPugcNgapNames,
  names.AtplePleNgapNames,
  names.AtpluPluNgapNames,
  names.Prcc19Tac19NgapNames,
  names.Prcc19Taic19NgapNames,
  names.Prcc19Taid19NgapNames,
  names.ScapoRsupoCfrdpoNgapNames,
  names.ScapoRsupoNgapNames,
  names.ScapoCfrdpoNgapNames,
  names.ScpapoRsupoCfrdpoNgapNames,
  names.ScpapoRsupoNgapNames,
  names.ScpapoCfrdpoNgapNames,
];
