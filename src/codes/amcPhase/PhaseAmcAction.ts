/*
 * Lists the actions on a complementary part under fixed numbers and gives the French text of each.
 * The texts sit in one table keyed by action, and the two ACS TPi entries borrow their mode's name
 * from the flow type helper. The convention choices reuse one of these texts, so a change of
 * wording here shows there as well.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { eAcsTpiFlowType, eAcsTpiFlowTypeHelper } from "../amc/eAcsTpiFlowType.js";

/** What the user can do with the complementary part of an invoice or an act. The host answers with these numbers. */
export enum PhaseAmcAction {
  /**
   * Not 0, which is a real action; it has no entry in the table of texts.
   */
  None = -1,
  /**
   * Being 0, this action is falsy, so test for a missing answer with null or None, not by
   * truthiness.
   */
  CorrectAmcInfos = 0,
  CorrectAmcFormulaParam = 1,
  /**
   * Applies to all the acts of the invoice, unlike the next member.
   */
  SelectAmcFormulaForInvoice = 2,
  SelectAmcFormulaForAct = 3,
  /** The act's AMC amount becomes the co-payment. */
  ForceRefoundableAmountApplyTicketModerateur = 4,
  /** The act's AMC amount becomes its total less the AMO part. */
  ForceRefoundableAmountPartMax = 5,
  ForceRefoundableAmountByTypingAmount = 6,
  DeleteForcedRefoundableAmount = 7,
  /**
   * The typed total is for the whole invoice, whereas ForceRefoundableAmountByTypingAmount is
   * about the complementary part's own amount.
   */
  ForceTotalRefoundableAmountByTyping = 8,
  SwitchToHTP = 9,
  SwitchToTP = 10,
  SelectOtherTeletransConvention = 11,
  PracticeCoordinateTP = 12,
  /**
   * Overrides the warning and keeps what was typed.
   */
  KeepTypedAmount = 13,
  /**
   * In spite of its name, this heeds the warning; KeepTypedAmount is the one that goes past it.
   */
  Continue = 14,
  DoNotTeletransAmc = 15,
  DoNothing = 16,
  ShowAmcConventionsList = 17,
  ShowSelectedAmcConvention = 18,
  CalculateInvoiceAmcAmount = 19,
  /**
   * This and the next switch the mandatory part's mode; SwitchToHTP and SwitchToTP do so for the
   * complementary part.
   */
  SwitchToHtpAmo = 20,
  SwitchToTpAmo = 21,
  RemoveInvoiceItemAmcFormula = 22,
  /**
   * The same choice is number 12 in AmcConventionSelectionAction, so the numbers of the two enums
   * can't be exchanged.
   */
  AcsTpiFlowByCoordinatedPayment = 23,
  AcsTpiFlowByStandardSvProcedure = 24,
}

/**
 * Puts the flow's own label between the quotes, so StandardSvProcedure ends in « TPi ACS -
 * Procédure standard SESAM-Vitale ».
 */
const acsText = (flow: eAcsTpiFlowType): string =>
  `Télétransmettre la part complémentaire dans le mode « ${eAcsTpiFlowTypeHelper.toText(flow)} »`;

export const PhaseAmcActionHelper = {
  toText: chooseBy<PhaseAmcAction, string>("KelmEnums.PhaseAmcAction", {
    [PhaseAmcAction.CorrectAmcInfos]: "Corriger les informations relatives à la complémentaire (attestation...)",
    [PhaseAmcAction.CorrectAmcFormulaParam]:
      "Corriger les paramètres de la formule de calcul de la part complémentaire",
    [PhaseAmcAction.SelectAmcFormulaForInvoice]:
      "Sélectionner une formule de calcul de la part complémentaire pour tous les actes de la facture",
    [PhaseAmcAction.SelectAmcFormulaForAct]: "Sélectionner une formule de calcul de la part complémentaire",
    [PhaseAmcAction.ForceRefoundableAmountApplyTicketModerateur]: "Appliquer le ticket modérateur",
    [PhaseAmcAction.ForceRefoundableAmountPartMax]: "Appliquer la part maximale ( = Total - Part AMO)",
    [PhaseAmcAction.ForceRefoundableAmountByTypingAmount]: "Saisir le montant de la part complémentaire",
    [PhaseAmcAction.DeleteForcedRefoundableAmount]: "Enlever le montant actuel de la part complémentaire",
    [PhaseAmcAction.ForceTotalRefoundableAmountByTyping]:
      "Saisir le montant total remboursable par la complémentaire pour la facture",
    [PhaseAmcAction.SwitchToHTP]: "Basculer la facture en Hors Tiers-Payant AMC",
    [PhaseAmcAction.SwitchToTP]: "Basculer la facture en Tiers-Payant AMC",
    [PhaseAmcAction.SelectOtherTeletransConvention]:
      "Sélectionner une autre convention de télétransmission de la part complémentaire",
    [PhaseAmcAction.PracticeCoordinateTP]: "Pratiquer le tiers-payant coordonné (bénéficiaire CMU)",
    [PhaseAmcAction.KeepTypedAmount]: "Passer outre (c'est-à-dire conserver le montant saisi)",
    [PhaseAmcAction.Continue]: "Continuer (c'est-à-dire respecter l'avertissement)",
    [PhaseAmcAction.DoNotTeletransAmc]: "Ne pas télétransmettre la part complémentaire",
    [PhaseAmcAction.DoNothing]: "Ne rien faire",
    [PhaseAmcAction.ShowAmcConventionsList]:
      "Consulter la liste des conventions de télétransmission de la part complémentaire",
    [PhaseAmcAction.ShowSelectedAmcConvention]: "Consulter la convention de télétransmission sélectionnée",
    [PhaseAmcAction.CalculateInvoiceAmcAmount]: "Relancer le calcul de la part complémentaire",
    [PhaseAmcAction.SwitchToHtpAmo]: "Basculer la facture en Hors Tiers-Payant AMO",
    [PhaseAmcAction.SwitchToTpAmo]: "Basculer la facture en Tiers-Payant AMO",
    [PhaseAmcAction.RemoveInvoiceItemAmcFormula]: "Enlever la formule de calcul",
    // These two entries are functions, so the flow's label is fetched when the text is asked for,
    // not while this table is built.
    [PhaseAmcAction.AcsTpiFlowByCoordinatedPayment]: () => acsText(eAcsTpiFlowType.AmoCoordinatedPayment),
    [PhaseAmcAction.AcsTpiFlowByStandardSvProcedure]: () => acsText(eAcsTpiFlowType.StandardSvProcedure),
  }),
};
