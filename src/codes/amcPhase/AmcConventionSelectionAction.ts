import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { PhaseAmcAction, PhaseAmcActionHelper } from "./PhaseAmcAction.js";

/** What becomes of an invoice's complementary part once a convention was sought. The host answers with these numbers. */
export enum AmcConventionSelectionAction {
  None = 0,
  NoAmcFlow = 1,
  NotRequired = 2,
  /** Always comes with the convention. */
  Selected = 3,
  /** The other third-paying mode of the complementary part. */
  OtherThirdPayingMode = 4,
  /** The CMU part goes into the FSE. */
  ActivateCoordinatedManagement = 5,
  /** A paper claim for reimbursement. */
  ActivateDrp = 6,
  DropDre = 7,
  ShowAmcConventionsList = 8,
  RetrySelection = 9,
  /** The screen was left without a choice. */
  Cancelled = 10,
  OtherAmoThirdPayingMode = 11,
  ActivateAcsTpiByCoordinatedPayment = 12,
  ActivateAcsTpiBySvStandardProcedure = 13,
}

/** What the choices depend on: the state of the invoice for which no convention was found. */
interface ConventionSelector {
  isAcsTpiByCoordinatedPaymentAllowed(): boolean;
  isCoordinatedManagementAllowed(): boolean;
  /** True for third paying; null when there is no other mode. */
  getOtherThirdPayingMode(): boolean | null;
  isAmcThirdPaying(): boolean;
}

export const AmcConventionSelectionActionHelper = {
  getValueTextTuplesForRadios(selector: ConventionSelector): ValueTextTuple<AmcConventionSelectionAction>[] {
    const choices: ValueTextTuple<AmcConventionSelectionAction>[] = [];
    const offer = (action: AmcConventionSelectionAction, text: string) =>
      choices.push(new ValueTextTuple(action, text));

    if (selector.isAcsTpiByCoordinatedPaymentAllowed()) {
      offer(
        AmcConventionSelectionAction.ActivateAcsTpiByCoordinatedPayment,
        PhaseAmcActionHelper.toText(PhaseAmcAction.AcsTpiFlowByCoordinatedPayment),
      );
    }
    if (selector.isCoordinatedManagementAllowed()) {
      offer(
        AmcConventionSelectionAction.ActivateCoordinatedManagement,
        "Télétransmettre la part complémentaire CMU en gestion unique (FSE en tiers-payant coordonné)",
      );
    }
    const otherMode = selector.getOtherThirdPayingMode();
    if (otherMode != null) {
      offer(
        AmcConventionSelectionAction.OtherThirdPayingMode,
        `Etablir la facture dans le mode « ${otherMode ? "Tiers-Payant" : "Hors tiers-Payant"} » pour la part complémentaire`,
      );
    }
    const isThirdPaying = selector.isAmcThirdPaying();
    if (isThirdPaying) {
      offer(
        AmcConventionSelectionAction.ActivateDrp,
        "Etablir une demande de remboursement papier pour la part AMC en tiers-payant",
      );
    }
    offer(
      AmcConventionSelectionAction.DropDre,
      `Abandonner la télétransmission de la part AMC en ${isThirdPaying ? "" : "hors "}tiers-payant`,
    );
    offer(AmcConventionSelectionAction.ShowAmcConventionsList, "Consulter la liste de toutes les conventions");
    offer(AmcConventionSelectionAction.RetrySelection, "Reprendre la recherche d'une convention applicable");
    return choices;
  },
};
