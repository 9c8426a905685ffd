/*
 * Checks the form of single fields and of the rights period, then the answer to a coverage
 * request. Each function returns null or the first problem it meets, as property, message and
 * title, so the order of its tests decides which message the user sees. Blank optional fields
 * pass. Only formatProblem writes to the support; the other functions just read it.
 */
import { AmcContractType } from "../../../../codes/amc/AmcContractType.js";
import { AmcManagementType } from "../../../../codes/amc/AmcManagementType.js";
import { AmcPecResponseThirdPayingMode } from "../../../../codes/amc/AmcPecResponseThirdPayingMode.js";
import { PeriodPickerMode } from "../../../../codes/dialogs/PeriodPickerMode.js";
import { toInteger } from "../../../../foundation/texts/conversions.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import { formatSecondaryEndPoint, validateSecondaryEndPoint } from "../../../../records/amc/normedFiles/AmcHelper.js";
import type { AmcSupportBase } from "../../../../records/amc/support/AmcSupportBase.js";
import type { InputProblem } from "../../../../records/core/InputProblem.js";
import { getMode, isPeriodValid } from "../../../../services/widgets/PeriodPickerModeHelper.js";

/** Also gives the secondary criterion its stored form. An attestation only shows one of separate management. */
export function formatProblem(support: AmcSupportBase): InputProblem | null {
  const { AmcCode, ConventionType } = support;
  const title = "Organisme Complémentaire";
  // An empty code passes: whether one is required depends on the management, which
  // identifierProblem judges.
  if (AmcCode && !/[A-Z\d]{10}/.test(AmcCode)) {
    return [
      "AmcCode",
      `Le code AMC « ${escapeText(AmcCode)} » n'a pas un format cohérent, veuillez le modifier.`,
      title,
    ];
  }
  if (ConventionType && !/[A-Z\d]{2}/.test(ConventionType)) {
    return ["ConventionType", "Le type de convention n'a pas un format cohérent, veuillez le modifier.", title];
  }
  // Formatted before it is validated, so that the check sees the value that will be kept. An empty
  // or null criterion is left as it is. This is reached only if the code and the convention type
  // have passed, so a problem with either leaves the criterion unformatted.
  support.SecondaryEndPoint &&= formatSecondaryEndPoint(support.SecondaryEndPoint, AmcManagementType.Separate);
  const { errorMessage } = validateSecondaryEndPoint(support.SecondaryEndPoint, AmcManagementType.Separate);
  return errorMessage ? ["SecondaryEndPoint", errorMessage, "Critère secondaire incorrect"] : null;
}

export function contractTypeProblem({ ContractType }: AmcSupportBase): InputProblem | null {
  // The contract type is optional.
  if (Strings.isNullOrWhiteSpace(ContractType)) return null;
  const number = toInteger(ContractType);
  // Compared as integers, so leading zeros make no difference. Tested before the range, since the
  // user needs to know that the value is reserved and not merely wrong.
  if (number === toInteger(AmcContractType.OCT)) {
    return [
      "ContractType",
      `Le type de contrat doit être différent de « ${escapeText(ContractType)} ».\nCette valeur est réservée pour la télétransmission via un OCT.\n\nVeuillez corriger.`,
      "Type de contrat réservé",
    ];
  }
  // Both bounds are included: 1 and 98 pass, 0 and 99 do not. NaN would fail both comparisons and
  // so be refused as well.
  if (number >= 1 && number <= 98) return null;
  return [
    "ContractType",
    "Le type de contrat doit être compris entre « 01 » et « 98 ».\n\nVeuillez corriger.",
    "Type de contrat erroné",
  ];
}

/** The closed rights of a card are a fact, not a mistake of the user's: they get a question later. */
export function rightsPeriodProblem(
  support: AmcSupportBase,
  pickedMode: PeriodPickerMode | null | undefined,
): InputProblem | null {
  if (!support.RightsPeriodOpened) {
    // For a card the dates are not examined either, since closed rights end the check here.
    if (support.isVitaleCardAmcSupport()) return null;
    const message = "Les droits ne sont pas ouverts.\n\nVeuillez ouvrir et renseigner la période des droits.";
    return ["RightsPeriodOpened", message, "Droits non ouverts"];
  }
  const { RightsPeriodBegin: begin, RightsPeriodEnd: end } = support;
  // The mode picked in the form wins, and the dates suggest one only if none was picked. Because
  // of `??`, a picked None stays None and leads to the message below, even if dates are present.
  const mode = pickedMode ?? getMode(begin, end, true);
  if (mode === PeriodPickerMode.None) {
    return [
      "rightsPeriodMode",
      "La période d'ouverture des droits n'est pas renseignée.\n\nVeuillez renseigner la période des droits.",
      "Période d'ouverture des droits",
    ];
  }
  // What makes the dates valid depends on the mode, so the two have to be passed together.
  if (isPeriodValid(mode, begin, end)) return null;
  const message = "La date de début d'ouverture des droits doit être antérieure à la date de fin.";
  return ["RightsPeriodBegin", message, "Période incohérente"];
}

/** For a presented answer to a coverage request (PEC), once its issuer is settled. */
export function pecResponseProblem(support: AmcSupportBase): InputProblem | null {
  const { PecPeriodValid, PecThirdPayingMode, PecReference } = support;
  // Not answered yet, which differs from the answer false: that one is handled next, with advice
  // on how to go on.
  if (PecPeriodValid == null) {
    return [
      "PecPeriodValid",
      "Veuillez indiquer si la réponse de la prise en charge est valide durant la période de droits de cette complémentaire.",
      "Réponse requise",
    ];
  }
  if (!PecPeriodValid) {
    return [
      "PecPeriodValid",
      "Comme la réponse de prise en charge n'est pas valide durant la période de droits de la complémentaire, la facture ne peut pas être établie ainsi." +
        "\n\nSi vous souhaitez poursuivre, vous devez forcer la période de droits.",
      "Période incompatible",
    ];
  }
  // None stands for no choice made and is treated like null.
  if (PecThirdPayingMode == null || PecThirdPayingMode === AmcPecResponseThirdPayingMode.None) {
    const message = "Veuillez indiquer le mode de tiers-payant indiqué sur la réponse de prise en charge.";
    return ["PecThirdPayingMode", message, "Choix requis"];
  }
  // An empty reference counts as missing, just like null.
  if (PecReference) return null;
  const message = "Veuillez indiquer la référence de prise en charge indiqué sur la réponse.";
  return ["PecReference", message, "Référence requise"];
}
