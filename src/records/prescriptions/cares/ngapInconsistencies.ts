/*
 * Compares a care act with the rule of its NGAP act and words each difference for the user. Every
 * entry of the table pairs a test with a title and a message, and both functions read the same
 * `CheckedCare`. The entries share no state and change nothing, so one care can fail several of
 * them. Only their order in the array carries meaning. The wording helpers for the act's name and
 * the IFD code are exported so that the same sentences can be built outside the table.
 */
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { QualifierCodeHelper } from "../../../codes/acts/QualifierCode.js";
import { firstCharUp } from "../../../foundation/texts/casing.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import type { Ngap } from "../../acts/ngap/Ngap.js";
import type { NgapRule } from "../../acts/ngap/NgapRule.js";
import type { ICareInfo } from "./ICareInfo.js";
import type { TreatmentCare } from "./TreatmentCare.js";

/** A care act beside the rule of its NGAP act at a date. */
export interface CheckedCare {
  readonly care: TreatmentCare;
  /**
   * Quantity and coefficient are compared from here, not from `care`.
   */
  readonly info: ICareInfo;
  readonly ngap: Ngap;
  readonly rule: NgapRule;
  readonly context: TreatmentEditingContext;
  readonly date: Date;
}

/**
 * `message` makes sense only for a care for which `isFound` returned true. `property` is no unique
 * key: the extra visits and the increase code each have two entries.
 */
interface Inconsistency {
  readonly property: string;
  readonly title: string;
  isFound(checked: CheckedCare): boolean;
  message(checked: CheckedCare): string;
}

/**
 * The name is escaped here, so callers must not escape it again. The phrase starts in lower case
 * to fit inside a sentence.
 */
export const nameAct = (ngap: Ngap): string => `l'acte NGAP « ${escapeText(ngap.NgapName)} »`;

export const otherIfdCodeTitle = "Code IFD différent de celui de l'acte NGAP";

/**
 * The expected code is a parameter, so a caller can name one without holding an `NgapRule`.
 */
export const otherIfdCodeMessage = (care: TreatmentCare, ngap: Ngap, expectedCode: string): string =>
  `Le code IFD sélectionné (${care.IfdCode}) diffère de celui indiqué dans ${nameAct(ngap)} (${expectedCode}).`;

/** In the order in which the user hears of them. */
export const ngapInconsistencies: readonly Inconsistency[] = [
  {
    property: "Quantity",
    title: "Quantité saisie différente de celle de l'acte NGAP",
    // Strict comparison: a quantity missing on one side only is a difference too.
    isFound: ({ info, rule }) => info.Quantity !== rule.Quantity,
    message: ({ info, ngap, rule }) =>
      `La quantité saisie (${info.Quantity}) diffère de celle indiquée dans ${nameAct(ngap)} (${rule.Quantity}).`,
  },
  {
    property: "AllowanceCode",
    title: "Code Prestation saisi différent de celui de l'acte NGAP",
    // A rule can accept several codes, hence a membership test and a message that quotes the whole
    // list.
    isFound: ({ care, rule }) => !rule.isAllowanceCodeInList(care.AllowanceCode),
    message: ({ care, ngap, rule }) =>
      `Le code Prestation saisi (${care.AllowanceCode}) diffère de celui indiqué dans ${nameAct(ngap)} (${rule.AllowanceCodeList}).`,
  },
  {
    property: "Coefficient",
    title: "Coefficient saisi différent de celui de l'acte NGAP",
    isFound: ({ info, rule }) => info.Coefficient !== rule.Coefficient,
    message: ({ info, ngap, rule }) =>
      `Le coefficient saisi (${info.Coefficient}) diffère de celui indiqué dans ${nameAct(ngap)} (${rule.Coefficient}).`,
  },
  {
    property: "AgreementRequired",
    title: "Demande d'accord préalable nécessaire",
    // Works one way only: a request for agreement that the rule does not ask for is not reported.
    isFound: ({ care, rule }) => !care.AgreementRequired && rule.AgreementRequired === true,
    message: ({ ngap }) => `${firstCharUp(nameAct(ngap))} nécessite une demande d'accord préalable.`,
  },
  {
    property: "ExtraVisitCount",
    title: "Visites de contrôle supplémentaires non autorisées",
    // A missing count is taken as 0, so only a care with at least one extra visit can be found
    // here.
    isFound: ({ care, rule }) => (care.ExtraVisitCount ?? 0) > 0 && !rule.isAmoSupportedExtraVisitCount(),
    message: ({ ngap }) => `Les visites de contrôle supplémentaires ne sont pas autorisées pour ${nameAct(ngap)}.`,
  },
  {
    property: "ExtraVisitCount",
    title: "Nombre de visites de contrôle supplémentaires non autorisées",
    // The limit itself is allowed: with a limit of 2, 3 visits are found and 2 are not. A missing
    // limit counts as 0.
    isFound: ({ care, rule }) => (care.ExtraVisitCount ?? 0) > (rule.AmoSupportedExtraVisitCount ?? 0),
    message: ({ ngap, rule }) =>
      `Le nombre de visites de contrôle supplémentaires est limité à ${rule.AmoSupportedExtraVisitCount} pour ${nameAct(ngap)}.`,
  },
  {
    property: "IncreaseCode",
    title: "Majoration de Nuit non autorisée pour l'acte NGAP",
    // The care decides which of its codes count as a night increase, whereas the public holiday
    // below is a single code compared directly.
    isFound: ({ care, rule }) => care.isNightFixedIncrease() && rule.isNightIncreaseForbidden(),
    message: ({ ngap }) => `La majoration de Nuit n'est pas autorisée pour ${nameAct(ngap)}.`,
  },
  {
    property: "IncreaseCode",
    title: "Majoration de Jour Férié non autorisée pour l'acte NGAP",
    isFound: ({ care, rule }) =>
      care.IncreaseCode === FixedIncreaseCode.PublicHoliday && rule.isPublicHolidayIncreaseForbidden(),
    message: ({ ngap }) => `La majoration de Jour Férié n'est pas autorisée pour ${nameAct(ngap)}.`,
  },
  {
    property: "IfdCode",
    title: otherIfdCodeTitle,
    // Nothing is reported when the rule forbids the travel allowance or when no code is set. Only
    // then is the act asked, since the applicable codes depend on the context and the date.
    isFound: ({ care, ngap, rule, context, date }) =>
      !rule.isTravelAllowanceForbidden() &&
      Boolean(care.IfdCode) &&
      !ngap.isIfdCodeApplicable(care.IfdCode, context, date),
    // The message quotes the rule's default code, while the test accepts whichever code the act
    // finds applicable. A code other than the default can therefore pass.
    message: ({ care, ngap, rule }) => otherIfdCodeMessage(care, ngap, rule.defaultIfdCode),
  },
  {
    property: "CostQualifier",
    title: "Qualificatif de dépense non autorisé pour l'acte NGAP",
    // The allowed qualifiers come from the context and not from the rule. A care without a
    // qualifier passes.
    isFound: ({ care, context }) =>
      Boolean(care.CostQualifier) && !care.isQualifierCodeAllowed(context.allowanceQualifiers),
    message: ({ care, ngap }) =>
      `Le qualificatif de dépense sélectionné (${QualifierCodeHelper.toText(care.CostQualifier)}) n'est pas autorisé pour ${nameAct(ngap)}.`,
  },
];
