/*
 * Describes the payers whose payments are recorded: their wording, where an unpaid row holds their
 * name, and the means of payment they may use. A single table holds one record for each payer, and
 * every helper looks up that record and returns one part of it. A new payer thus needs just one
 * more complete record.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import * as Strings from "../../foundation/texts/Strings.js";
import { eWritingMode } from "./eWritingMode.js";

/** The payer whose payment is recorded. */
export enum eWritingTarget {
  Patient = 0,
  Amo = 1,
  Amc = 2,
  /** The organisation of home hospitalisation or home nursing. */
  HadSsiad = 3,
}

/**
 * Noemie is left out on purpose of the imports here, as no payer's list contains it;
 * isWritingModeVisible therefore gives false for it with each payer.
 */
const { Cash, BankCheck, CreditCard, Transfer, Lost } = eWritingMode;

/** A row of an unpaid-invoice list, as far as it names the payers. */
interface UnpaidRow {
  readonly PatientLastName: string | null;
  readonly PatientFirstName: string | null;
  readonly AmoName: string | null;
  readonly AmcName: string | null;
  readonly PrescriberLastName: string | null;
  readonly PrescriberFirstName: string | null;
}

interface Payer {
  readonly pageTitleSuffix: string;
  /** Completes a phrase about the payer. */
  readonly text: string;
  /** Completes a phrase about what is grouped into one revenue. */
  readonly revenueGrouping: string;
  /**
   * The lookup returns the whole record, so this function reaches the caller uncalled and can be
   * applied to many rows.
   */
  readonly getName: (row: UnpaidRow) => string | null;
  /** The first is the default. */
  readonly modes: readonly [eWritingMode, ...eWritingMode[]];
}

/**
 * Shared by the three organisations, which have neither cash nor card. Transfer must stay first,
 * since the first mode is the default. The const assertion keeps the tuple type that proves to the
 * compiler that the list is not empty.
 */
const organisationModes = [Transfer, BankCheck, Lost] as const;

const payerOf = chooseBy<eWritingTarget, Payer>("eWritingTarget", {
  [eWritingTarget.Patient]: {
    pageTitleSuffix: "patient",
    text: "du patient",
    revenueGrouping: "une même référence de chèque",
    getName: (row) => Strings.getFullName(row.PatientLastName, row.PatientFirstName),
    modes: [Cash, BankCheck, CreditCard, Transfer, Lost],
  },
  [eWritingTarget.Amo]: {
    pageTitleSuffix: "sécu",
    text: "de la sécu",
    revenueGrouping: "une même sécu",
    getName: (row) => row.AmoName,
    modes: organisationModes,
  },
  [eWritingTarget.Amc]: {
    pageTitleSuffix: "mutuelle",
    text: "de la mutuelle",
    revenueGrouping: "une même mutuelle",
    getName: (row) => row.AmcName,
    modes: organisationModes,
  },
  [eWritingTarget.HadSsiad]: {
    pageTitleSuffix: "HAD / SSIAD",
    text: "de l'organisme HAD / SSIAD",
    revenueGrouping: "un même organisme HAD/SSIAD",
    // For this payer the row carries the organisation's name in the prescriber columns.
    getName: (row) => Strings.getFullName(row.PrescriberLastName, row.PrescriberFirstName),
    modes: organisationModes,
  },
});

export const eWritingTargetHelper = {
  getPageTitleSuffix: (target: eWritingTarget): string => payerOf(target).pageTitleSuffix,
  getTargetText: (target: eWritingTarget): string => payerOf(target).text,
  getRevenueGroupingText: (target: eWritingTarget): string => payerOf(target).revenueGrouping,
  getNameGetter: (target: eWritingTarget): ((row: UnpaidRow) => string | null) => payerOf(target).getName,
  // Gives Cash for a patient and Transfer for the three organisations.
  getDefaultWritingMode: (target: eWritingTarget): eWritingMode => payerOf(target).modes[0],
  // Returns a copy, so that a caller who sorts or changes it does not alter the table, where three
  // payers share one list.
  getAvailableWritingModes: (target: eWritingTarget): eWritingMode[] => [...payerOf(target).modes],
  // BankCheck is visible for all four payers, Cash for the patient only.
  isWritingModeVisible: (mode: eWritingMode, target: eWritingTarget): boolean => payerOf(target).modes.includes(mode),
};
