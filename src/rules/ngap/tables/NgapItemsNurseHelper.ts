/*
 * Lists the nurses' acts that stay out of the ranking of article 11B. Some names stand alone,
 * while others carry a start date and in part a condition on the whole session.
 * `NoArticle11bNgapItems` turns both lists into new rule items at each call, and the conditions
 * run only when such an item is asked about a session.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { NgapNamesNurseHelper as names } from "./NgapNamesNurseHelper.js";
import { NgapNoArticle11bItem, type SessionCondition } from "./NgapNoArticle11bItem.js";
import { NurseConstants as constants } from "./NurseConstants.js";

const { AIS, AMI } = AllowanceCode;

/**
 * A session without any AIS passes. A single AIS whose original coefficient isn't a nursing one
 * makes the condition fail, and PSG then loses its exemption.
 */
const noAisButNursing: SessionCondition = ({ careSessionItems }) =>
  careSessionItems.every(
    ({ allowance, invoiceItem }) =>
      allowance.AllowanceCode !== AIS || constants.isNursingCotation(AIS, invoiceItem.OriginalCoefficient),
  );

/** An act that has become AMX no longer counts. */
const withAmi: SessionCondition = ({ careSessionItems }) =>
  careSessionItems.some(({ allowance }) => allowance.AllowanceCode === AMI);

/** Beside PRCC19 the test forms a group with it, and the group is ranked. */
const withAmiWithoutPrcc19: SessionCondition = (session) =>
  withAmi(session) && !session.careSessionItems.some(({ ngap }) => ngap?.NgapName === names.PRCC19);

/**
 * A name belongs here only if neither the date nor the other acts of the session matter.
 */
const alwaysOutside = [
  ...names.DsisNgapNames,
  ...names.BsisNgapNames,
  ...names.NursingNgapNames,
  ...names.TlxNgapNames,
  ...names.BsxAndIfiNgapNames,
  ...names.IpaNgapNames,
  ...names.FisNgapNames,
  names.FSP,
  names.CFSP,
  names.SAP,
  names.HN,
];

/** The conditions of the Covid-19 acts are to be confirmed. */
const outsideSince: readonly (readonly [ngapName: string, start: Date, condition?: SessionCondition])[] = [
  [names.PSG, constants.psgNoArticle11bApplicationStartDate, noAisButNursing],
  [names.PC19, constants.pc19ApplicationStartDate, withAmi],
  [names.PSC19, constants.pc19ApplicationStartDate, withAmi],
  [names.VC19, constants.vc19ApplicationStartDate, withAmi],
  [names.VDSI19, constants.vdsi19ApplicationStartDate, withAmi],
  [names.TAID19, constants.taid19ApplicationStartDate, withAmiWithoutPrcc19],
  [names.TAIC19, constants.taic19ApplicationStartDate, withAmiWithoutPrcc19],
  [names.TAC19, constants.tac19ApplicationStartDate, withAmiWithoutPrcc19],
  [names.VAC19, constants.vac19ApplicationStartDate],
  [names.INJ19, constants.inj19ApplicationStartDate],
  [names.PINJ19, constants.pinj19ApplicationStartDate],
  [names.PINJI19, constants.pinji19ApplicationStartDate],
];

/**
 * Each row is spread in the order of the constructor's parameters. VAC19's row has no third
 * element, so the default condition applies, which accepts any session.
 */
export const NgapItemsNurseHelper = {
  /** The nurses' acts that escape article 11B. */
  NoArticle11bNgapItems: (): NgapNoArticle11bItem[] => [
    ...alwaysOutside.map((name) => new NgapNoArticle11bItem(name)),
    ...outsideSince.map((row) => new NgapNoArticle11bItem(...row)),
  ],
};
