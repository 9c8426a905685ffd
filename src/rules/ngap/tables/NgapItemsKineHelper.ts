/*
 * Wraps the names of the assessments, HN, FAD and FRD in new rule items, without start date or
 * condition.
 */
import { NgapNamesKineHelper as names } from "./NgapNamesKineHelper.js";
import { NgapNoArticle11bItem } from "./NgapNoArticle11bItem.js";

export const NgapItemsKineHelper = {
  /** The physiotherapists' acts that escape article 11B. */
  NoArticle11bNgapItems: (): NgapNoArticle11bItem[] =>
    [...names.BdksNgapNames, names.HN, names.FAD, names.FRD].map((name) => new NgapNoArticle11bItem(name)),
};
