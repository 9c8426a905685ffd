/*
 * Tells whether a convention and a complementary both accept the mode of an invoice, with or
 * without third paying. The convention's agreement type is compared first, then the service opened
 * by the processing indicator. A refusal comes back as a message ready to be shown, and null means
 * acceptance. When no service is open at all, the text adds hints about what may be wrong, drawn
 * from where the data came from. Nothing is modified, so the check can be repeated.
 */
import { AmcProcessingIndicator } from "../../../codes/amc/AmcProcessingIndicator.js";
import { AmcThirdPayingService, AmcThirdPayingServiceHelper } from "../../../codes/amc/AmcThirdPayingService.js";
import { AmcNormedTableAgreementType } from "../../../codes/amcPhase/AmcNormedTableAgreementType.js";
import { AmcNormedTableAttestationUseIndicator } from "../../../codes/amcPhase/AmcNormedTableAttestationUseIndicator.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { globals } from "../../../shared.js";
import { getOpenedService } from "./processingIndicator.js";

const { isThirdPayingAtLeast, isOffThirdPayingAtLeast } = AmcThirdPayingServiceHelper;

/**
 * Turns the agreement type into the same boolean as the invoice's mode, so that the two can be
 * compared directly.
 */
const isForThirdPaying = chooseBy<AmcNormedTableAgreementType, boolean>("svEnums.AmcNormedTableAgreementType", {
  [AmcNormedTableAgreementType.ThirdPaying]: true,
  [AmcNormedTableAgreementType.OffThirdPaying]: false,
});

/** Why the convention, or else the complementary, doesn't accept the invoice's mode; null where both do. */
export function findThirdPayingRefusal(
  convention: AmcConvention,
  support: AmcSupportBase,
  isThirdPaying: boolean,
): MessageBoxInfo | null {
  const mode = isThirdPaying ? "Tiers-Payant" : "Hors Tiers-Payant";
  // Comes first because a convention of the wrong type is unfit whatever the indicator says; the
  // message then blames the convention and not the complementary.
  if (isForThirdPaying(convention.AgreementType) !== isThirdPaying) {
    const agreement = AmcNormedTableAgreementType.toText(convention.AgreementType);
    return new MessageBoxInfo(
      `Le type d'accord « ${agreement} » de la convention sélectionnée ne correspond pas au mode « ${mode} » de la facture.`,
      "Convention incompatible avec la facture",
    );
  }
  // Can throw, for example on an FSE indicator that isn't known. Callers get that exception and
  // not a refusal.
  const service = getOpenedService(support, convention);
  // A plain comparison with one mode would turn down `BothThirdPaying`, hence the "at least"
  // tests.
  if (isThirdPaying ? isThirdPayingAtLeast(service) : isOffThirdPayingAtLeast(service)) return null;
  // Past the line above, a service other than `None` can only be the opposite mode, so it can be
  // offered as the one that is accepted. With `None` there is no mode to name, and the message
  // looks for causes instead.
  const message =
    service === AmcThirdPayingService.None ? describeNoService(convention, support) : describeOtherMode(mode, service);
  return new MessageBoxInfo(message, "Service de Tiers-Payant AMC incompatible avec la facture");
}

/**
 * An FSE for an invoice off third paying, for example, is told that « Hors Tiers-Payant AMC » is
 * refused and « Tiers-payant AMC » accepted.
 */
const describeOtherMode = (mode: string, service: AmcThirdPayingService): string =>
  `La complémentaire <strong>n'autorise pas</strong> la télétransmission des factures établies dans <strong>le mode « ${mode} AMC »</strong>.` +
  `\n<strong>Mais</strong>, elle <strong>autorise</strong> celles établies dans <strong>le mode « ${AmcThirdPayingServiceHelper.toText(service)} AMC »</strong>`;

/** Names whatever was keyed in, since that is where a mistake is likely. */
function describeNoService(convention: AmcConvention, support: AmcSupportBase): string {
  let text = "La complémentaire n'autorise pas la télétransmission de la part complémentaire.";
  if (!support.isVitaleSourceAmcSupport()) {
    text +=
      "\nLes <strong>données saisies</strong> de la complémentaire sont <strong>peut-être erronées ou incomplètes</strong>.";
  }
  // Independent of the hint above: an attestation with a manual convention gets both sentences,
  // and a card with an imported convention gets neither.
  if (!convention.CsvImported) {
    text +=
      "\nLes données de la <strong>convention</strong> sélectionnée sont <strong>peut-être erronées</strong> (convention <strong>saisie manuellement</strong>).";
  }
  // An indicator that is present is quoted as the possible reason, even "00". It takes precedence
  // over the explanation for a missing one.
  if (support.ProcessingIndicator) return `${text}\n\n${describeIndicator(support, support.ProcessingIndicator)}`;
  // A missing indicator is worth mentioning only if the convention expects it from the
  // attestation; otherwise the message ends with the hints.
  const isExpected = convention.PaperAttestationUse === AmcNormedTableAttestationUseIndicator.FromAttestation;
  return isExpected ? `${text}\n\n${describeMissingIndicator(support)}` : text;
}

function describeMissingIndicator(support: AmcSupportBase): string {
  // Both endings complete the same sentence: data from the Vitale side should already contain the
  // indicator, whereas for an attestation the user is told in which part of the window to enter
  // it.
  const place = support.isVitaleSourceAmcSupport()
    ? "<strong>présent</strong> dans les données de la complémentaire <strong>en carte Vitale</strong>."
    : "<strong>saisi</strong> dans la partie <strong>données additionnelles</strong> dans la fenêtre de saisie des données de l'<strong>attestation de la complémentaire</strong>.";
  return `Pour information, la <strong>convention</strong> sélectionnée <strong>indique que l'indicateur de traitement doit être</strong> ${place}`;
}

function describeIndicator(support: AmcSupportBase, indicator: string): string {
  // The DRE list supplies the wording even in single management, so an FSE's "00" reads "Pas de
  // DRE possible". A value that isn't listed, such as "9<", is shown as "9&lt; - Code inconnu"; it
  // is escaped because the message contains markup.
  const designation = AmcProcessingIndicator.dataSource().find(({ value }) => value === indicator)?.text;
  return (
    `La valeur de l'indicateur de traitement ${indicatorSource(support)} est peut-être la raison.` +
    `\nCette valeur est : ${escapeText(indicator)} - ${designation ?? "Code inconnu"}`
  );
}

function indicatorSource(support: AmcSupportBase): string {
  if (support.isVitaleCardAmcSupport()) return "présente dans les données de la complémentaire en carte Vitale";
  // The card was handled above, so a support that isn't ADRi either is described as a keyed-in
  // attestation. What remains is ADRi, whose service name comes from the configuration.
  if (!support.isVitaleADRiAmcSupport()) return "indiquée lors de la saisie de l'attestation de la complémentaire";
  return `présente dans les données de la complémentaire ${globals.KelmConfig.adriServiceNameWithPreposition}`;
}
