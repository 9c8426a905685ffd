/*
 * Splits the acts of a passage into invoiced and added ones, and words acts and increases for the
 * question. Each act falls on exactly one side, in its old order.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";

// What several kinds of over-invoicing look for in a passage, and how they name it.

type Acts = readonly NgapCareSessionItem[];

/**
 * A new array, so removing acts from the passage later doesn't disturb a walk through it.
 */
export const invoicedAmong = (acts: Acts): NgapCareSessionItem[] => acts.filter((act) => act.isAlreadyInvoiced());

export const addedAmong = (acts: Acts): NgapCareSessionItem[] => acts.filter((act) => !act.isAlreadyInvoiced());

export const isMau = ({ allowanceCode }: NgapCareSessionItem): boolean => allowanceCode === AllowanceCode.MAU;

export const mauDescription = "MAU (Majoration pour Acte Unique)";

export const describeAct = ({ invoiceItem }: NgapCareSessionItem): string => invoiceItem.toCotationDescription();

/**
 * For the night increase this gives "majoration de Nuit".
 */
export const describeFixedIncrease = (code: string): string => `majoration de ${FixedIncreaseCode.toText(code)}`;
