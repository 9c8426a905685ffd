/*
 * Checks which choices are offered when no convention was found, in which order and with which
 * words. A stub selector answers the helper's four questions, so no invoice is needed.
 */
import { expect, test } from "vitest";
import { AmcConventionSelectionAction, AmcConventionSelectionActionHelper } from "./AmcConventionSelectionAction.js";

const { ActivateAcsTpiByCoordinatedPayment, ActivateCoordinatedManagement, OtherThirdPayingMode, ActivateDrp } =
  AmcConventionSelectionAction;
const { DropDre, ShowAmcConventionsList, RetrySelection } = AmcConventionSelectionAction;

/**
 * One flag drives both permissions, so the two are offered or withheld together here.
 */
const choices = (isAllowed: boolean, otherMode: boolean | null, isThirdPaying: boolean) =>
  AmcConventionSelectionActionHelper.getValueTextTuplesForRadios({
    isAcsTpiByCoordinatedPaymentAllowed: () => isAllowed,
    isCoordinatedManagementAllowed: () => isAllowed,
    getOtherThirdPayingMode: () => otherMode,
    isAmcThirdPaying: () => isThirdPaying,
  });

test("what to do without a convention", () => {
  const always = [DropDre, ShowAmcConventionsList, RetrySelection];
  expect(choices(false, null, false).map(({ value }) => value)).toEqual(always);
  // A false other mode still yields its choice, as only null means that there is none.
  expect(choices(true, false, true).map(({ value }) => value)).toEqual([
    ...[ActivateAcsTpiByCoordinatedPayment, ActivateCoordinatedManagement, OtherThirdPayingMode, ActivateDrp],
    ...always,
  ]);

  expect(choices(true, false, true)[0]?.text).toBe(
    "Télétransmettre la part complémentaire dans le mode « TPi ACS - Paiement coordonné par l'AMO (gestion unique dans FSE sans convention) »",
  );
  // Here the other mode is third paying while the current one isn't, hence "Tiers-Payant" in the
  // first text and "hors tiers-payant" in the second.
  expect(choices(false, true, false).map(({ text }) => text)).toEqual([
    "Etablir la facture dans le mode « Tiers-Payant » pour la part complémentaire",
    "Abandonner la télétransmission de la part AMC en hors tiers-payant",
    "Consulter la liste de toutes les conventions",
    "Reprendre la recherche d'une convention applicable",
  ]);
});
