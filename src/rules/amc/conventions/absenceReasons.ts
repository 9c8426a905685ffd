/*
 * Builds the messages shown when an invoice ends up without a convention: a CMU-C outside its
 * period, a selection that the user cancelled, or a search that found nothing. The functions only
 * read the invoice and the support and return a text with its title; showing it is left to the
 * caller. A fruitless search has two explanations, depending on whether the support's data settle
 * the management type. Its message ends with the identifiers that were searched for.
 */
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcThirdPayingService } from "../../../codes/amc/AmcThirdPayingService.js";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { eAcsTpiFlowType, eAcsTpiFlowTypeHelper } from "../../../codes/amc/eAcsTpiFlowType.js";
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { AccessCriteria } from "../../../invoicing/amc/normedTables/accessCriteria.js";
import type { AmcConventionAccessCriterion } from "../../../records/amc/support/AmcConventionAccessCriterion.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

// Why an invoice is left without a convention. Each heads the screen that offers what to do instead.

/** Outside the period in which its insurer takes claims, a CMU-C can only go through the mandatory insurer. */
export function findCmuDreRefusal(support: AmcSupportBase, refDate: Date): MessageBoxInfo | null {
  // Both conditions are needed: a CMU-C in single management goes with the FSE, so the period for
  // sending directly to the complementary doesn't concern it.
  const isCmuDre = support.getAmcSpecificityInfos(refDate).isCmuC() && support.isSeparateManagement();
  // The period is tested at `refDate`, the same date that the message quotes.
  if (!isCmuDre || support.isComplementaryRightsPeriodOpened(refDate)) return null;
  return new MessageBoxInfo(
    "Il n'est pas possible de télétransmettre la part complémentaire CMU directement à la complémentaire en gestion séparée (DRE) " +
      `car la période de télétransmission en direct n'est pas valide en date du ${Dates.getDefaultDateText(refDate)}.`,
    "CMU-C en gestion séparée impossible",
  );
}

export const describeCancelledSelection = (invoice: Invoice, support: AmcSupportBase): MessageBoxInfo =>
  new MessageBoxInfo(
    `Vous venez d'annuler la sélection d'une convention.\n\n${describeBeneficiary(invoice, support)}`,
    "Sélection de la convention annulée",
  );

export function describeFruitlessSearch(
  invoice: Invoice,
  support: AmcSupportBase,
  service: AmcThirdPayingService,
  criteria: AccessCriteria,
): MessageBoxInfo {
  const mode = serviceText(service);
  // While the management type is undecided, a message about a missing convention would mislead, as
  // it has to say whether a DRE was meant. The lack of data is then reported instead.
  const isUndecided = support.getComputedManagementType() === AmcManagementType.AttestationRequired;
  // In third paying and separate management, for instance, the title is "Convention en
  // tiers-payant non trouvée" and the problem ends with "en gestion séparée (DRE)".
  const [title, problem] = isUndecided
    ? ["Données AMC insuffisantes", describeUndecidedManagement(invoice, support)]
    : [`Convention ${mode} non trouvée`, describeMissingConvention(support, mode)];
  // Escaped apart from the rest, because the codes are data whereas `problem` may hold `<strong>`
  // tags that must survive.
  const identifiers = escapeText(listIdentifiers(invoice, support, criteria));
  return new MessageBoxInfo(`${describeBeneficiary(invoice, support)}\n\n${problem}.\n\n(${identifiers})`, title);
}

/**
 * Each phrase has to read well both after "Convention" in the title and inside the sentence about
 * the missing convention.
 */
const serviceText = chooseBy<AmcThirdPayingService, string>("svEnums.AmcThirdPayingService", {
  [AmcThirdPayingService.BothThirdPaying]: "en tiers-payant ou hors tiers-payant",
  [AmcThirdPayingService.ThirdPaying]: "en tiers-payant",
  [AmcThirdPayingService.OffThirdPaying]: "en hors tiers-payant",
});

const describeBeneficiary = (invoice: Invoice, support: AmcSupportBase): string =>
  support.getComplementaryBeneficiaryMessageInfos({
    refDate: invoice.getAmcRightsReferenceDate(),
    withoutAttestationRequirementMessage: true,
  });

function describeUndecidedManagement(invoice: Invoice, support: AmcSupportBase): string {
  const text =
    "Mais, les données AMC sont insuffisantes pour déterminer le mode de gestion Unique ou Séparée pour la télétransmission de la part complémentaire";
  const isAcsTpi = support.getAmcSpecificityInfos(invoice.getAmcRightsReferenceDate()).isAcsTpi();
  // The procedure is named only when the rights are ACS TPI at the invoice's reference date and
  // the invoice also follows the standard flow. With either one missing, the general sentence
  // stands alone.
  if (!isAcsTpi || !invoice.isAcsTpiFlowBySvStandard()) return text;
  return `${text} dans le mode « ${eAcsTpiFlowTypeHelper.toText(eAcsTpiFlowType.StandardSvProcedure)} »`;
}

/**
 * The text has no final full stop, since the caller adds it after whichever problem it describes.
 */
const describeMissingConvention = (support: AmcSupportBase, mode: string): string =>
  `Mais, il n'existe pas de convention de télétransmission <strong>${mode}</strong> applicable à la Complémentaire` +
  (support.isSeparateManagement() ? " en gestion séparée (DRE)" : "");

/** All that was searched for, so that the user can ask the insurer for the right convention. */
function listIdentifiers(invoice: Invoice, support: AmcSupportBase, criteria: AccessCriteria): string {
  // Collects one field over all the criteria, in their order. Blanks are dropped and repeats are
  // kept: "RO", nothing and "MU" give "RO,MU". The two lists below may thus differ in length, and
  // their positions don't correspond. Null criteria give an empty text.
  const joined = (piece: keyof AmcConventionAccessCriterion) =>
    (criteria ?? [])
      .map((criterion) => criterion[piece])
      .filter(Boolean)
      .join(",");
  const [types, endPoints] = [joined("conventionType"), joined("secondaryEndPoint")];
  // A missing service code counts as `None`, so that neither of them prints a line.
  const serviceCode = support.getBeneficiaryAmoServiceInfos().serviceCode ?? BeneficiaryAmoServiceCode.None;
  // False in separate management, where the insurer is identified by its AMC number alone.
  const mutnum = support.isSingleManagement() && support.getOriginalMutnum();
  // Entries that don't apply are falsy and get filtered out before joining. With a MUTNUM 11111111
  // and the AMC code 123456, the text holds "MUTNUM : 11111111 / n° AMC : 123456"; without a
  // MUTNUM it holds "N° AMC : 123456", or "aucun" if there is no code either. The convention type
  // is printed, even empty, as soon as there is an end point. The category is unconditional, so
  // the parentheses around the list are never empty.
  return [
    serviceCode !== BeneficiaryAmoServiceCode.None && `Code Service AMO bénéficiaire : ${serviceCode}`,
    mutnum ? `MUTNUM : ${mutnum}` : `N° AMC : ${support.AmcCode || "aucun"}`,
    mutnum && support.AmcCode && `n° AMC : ${support.AmcCode}`,
    (types || endPoints) && `Type de Convention : ${types}`,
    endPoints && `Critère Secondaire : ${endPoints}`,
    `Catégorie : ${CategoryCodeHelper.toTextWithCode(CategoryCodeHelper.getCategoryCode(invoice.Hp))}`,
  ]
    .filter(Boolean)
    .join(" / ");
}
