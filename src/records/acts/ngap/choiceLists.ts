/*
 * Builds the entries of choice lists for allowance codes and for flat travel codes. Each builder
 * first settles which codes apply, from the act if there is one and otherwise from the speciality,
 * then maps them through toItems. The code itself stays the Id, so only the displayed text differs
 * between the lists.
 */
import type { Ngap } from "./Ngap.js";

/** An entry of a choice list of codes. */
export interface NgapDataSourceItem {
  Id: string;
  comboBoxDataText: string;
}

/** Without an act of the nomenclature, every code of the speciality is offered. */
type Offer = [specialityCodes: readonly string[], ngap: Ngap | null | undefined, date: Date];

export const getApplicableAllowanceCodes = (...[specialityCodes, ngap, date]: Offer): readonly string[] =>
  ngap ? ngap.getProperRule(date).getAllowanceCodes() : specialityCodes;

export const getAllowanceCodeComboBoxDataSource = (...offer: Offer): NgapDataSourceItem[] =>
  toItems(getApplicableAllowanceCodes(...offer));

/** The codes as the act is quoted: "2 AMI 1.5". */
export function getDetailledNgapComboBoxDataSource(...[specialityCodes, ngap, date]: Offer): NgapDataSourceItem[] {
  const codes = getApplicableAllowanceCodes(specialityCodes, ngap, date);
  if (!ngap) return toItems(codes);
  // A quantity of 1, or none at all, isn't written as a number; a quantity of 2 is, as in "2 AMI
  // 1.5".
  const quantity = (ngap.UI_Quantity ?? 1) === 1 ? "" : ngap.UI_Quantity;
  return toItems(codes, (code) => `${quantity} ${code} ${ngap.UI_Coefficient}`);
}

export function getIfdCodeDataSource(...[specialityCodes, ngap, date]: Offer): NgapDataSourceItem[] {
  if (!ngap) return toItems(specialityCodes);
  const defaultCode = ngap.getDefaultIfdCode(date);
  const codes = ngap.getApplicableIfdCodes(specialityCodes, date);
  // The default code is marked only where it is among the applicable codes; it is never added to
  // them.
  return toItems(codes, (code) => (code === defaultCode ? `${code} (acte NGAP)` : code));
}

const toItems = (codes: readonly string[], toText = (code: string) => code): NgapDataSourceItem[] =>
  codes.map((code) => ({ Id: code, comboBoxDataText: toText(code) }));
