/*
 * Builds the failure that findAldRate throws when an act is declared as related to an ALD and its
 * coverage doesn't show one. The message names the document that the rights come from, and the
 * buttons offer to force the ALD, go on without it or cancel. Rights from ADRi change both:
 * forcing then means ignoring them, and getWayPastADRi decides whether that can be offered. The
 * question itself is put through askForAldForcing, which the failure carries as a callback.
 */
import { AmoRightsDocumentType, AmoRightsDocumentTypeHelper } from "../../../codes/amo/AmoRightsDocumentType.js";
import { isDegradedInvoicing } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import type { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import * as CdcSvRuleExceptionBuilder from "../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePrescriptionException } from "../../../records/ruleFailures/CdcSvRulePrescriptionException.js";
import { globals } from "../../../shared.js";
import { giveUpButton, goOnButton } from "../loop/answerButtons.js";
import type { InvoiceItemInfos } from "./InvoiceItemInfos.js";

const { None, VitaleADRi } = AmoRightsDocumentType;

/**
 * Has no article, because the sentences that use it put « la » or « de » in front.
 */
const aldCover = "prise en charge au titre de l'<strong>ALD</strong>";

const outdatedCardNote =
  "\n\n<u>Note</u> :" +
  "\nLes données de la <strong>carte Vitale</strong> étant <strong>périmées</strong>, vous <strong>risquez</strong> un <strong>rejet</strong> ou de ne <strong>pas</strong> être <strong>remboursé à 100%</strong>, <strong>si</strong> vous <strong>forcez</strong> la prise en charge <strong>ALD</strong>.";

/** The failure of an act that is related to an ALD which its coverage doesn't show. */
export function buildAldQuestion(infos: InvoiceItemInfos): CdcSvRuleException {
  const { invoice, askForAldForcing, ignoreADRiDatasAlreadyAccepted = false } = infos.circumstances;
  // An act without a support is treated like one whose support has no document.
  const document = infos.amoSupport?.AmoRightsDocumentType ?? None;
  const isFromADRi = document === VitaleADRi;
  const [advice, forcingText] = isFromADRi ? getWayPastADRi(infos) : ["", "Forcer la prise en charge ALD"];
  const message = [
    `Vous avez indiqué que l'acte ${infos.getInvoiceItemTextInfos()} est <strong>en rapport avec</strong> le protocole <strong>ALD</strong>.`,
    isFromADRi ? "" : "\n",
    `\nMais, <strong>${AmoRightsDocumentTypeHelper.toShortText(document, true, true)}</strong> n'indique <strong>pas</strong> de ${aldCover}.`,
    advice,
    AmoRightsDocumentTypeHelper.isVitaleSourceAmoSupport(document) && isCardOutdated(infos) ? outdatedCardNote : "",
  ].join("");
  // A null forcingText leaves out the Yes button. The user can then go on without the ALD, or
  // cancel and correct the prescription.
  const buttons = [
    ...(forcingText ? [goOnButton(forcingText, DialogResult.Yes)] : []),
    goOnButton("Poursuivre sans ALD", DialogResult.No),
    giveUpButton("Annuler", DialogResult.Cancel),
  ];
  // Without askForAldForcing the last argument is undefined, and the failure carries its message
  // but no question. The flag given to the handler is true only for ADRi rights that the user has
  // already agreed to ignore; an earlier agreement has no effect on another document.
  return CdcSvRuleExceptionBuilder.build(
    CdcSvRulePrescriptionException,
    invoice,
    null,
    "Pas de prise en charge ALD",
    message,
    null,
    askForAldForcing && ((failure) => askForAldForcing(failure, buttons, isFromADRi && ignoreADRiDatasAlreadyAccepted)),
  );
}

/** A degraded invoice can only set the ADRi rights aside where its prescription holds another proof of rights. */
function getWayPastADRi(infos: InvoiceItemInfos): [advice: string, forcingText: string | null] {
  const { adriServiceName, adriServiceNamePreposition, adriServiceNameWithPreposition } = globals.KelmConfig;
  // The ADRi support is the current one here, so the other proof has to be looked for in the
  // original support.
  const otherProof = infos.originalAmoSupport?.AmoRightsDocumentType ?? None;
  // Outside degraded invoicing, ignoring ADRi is offered whatever the other proof. A degraded
  // invoice whose original support has the document None or VitaleADRi falls through to the manual
  // steps.
  if (!isDegradedInvoicing(infos.circumstances.secureType) || (otherProof !== None && otherProof !== VitaleADRi)) {
    return [
      `\n\n<strong>Pour forcer</strong> la ${aldCover}, vous devez <strong>ignorer les droits ${adriServiceNameWithPreposition}</strong>.`,
      `Ignorer les droits ${adriServiceNameWithPreposition}`,
    ];
  }
  const lines = [
    `<strong>Pour pratiquer</strong> la ${aldCover}, vous devez <strong>corriger l'onglet « AMO »</strong> de la <strong>prescription</strong> de la façon suivante :`,
    `- <strong>ignorer</strong> les droits provenant ${adriServiceNamePreposition} <strong>${adriServiceName}</strong>`,
    `- <strong>indiquer</strong> la <strong>période</strong> de ${aldCover}`,
    "- <strong>indiquer</strong> la pièce justificative des droits",
  ];
  // The null tells buildAldQuestion to offer no forcing, since the prescription has to be
  // corrected first.
  return [`\n\n${lines.join("\n")}`, null];
}

/**
 * Compared with false on purpose: if the invoice, card or beneficiary is absent, the chain gives
 * undefined and no warning about an outdated card is shown.
 */
const isCardOutdated = ({ circumstances, refDate }: InvoiceItemInfos) =>
  circumstances.invoice?.getPatientVitaleCard()?.VitaleBeneficiary?.isAmoRightsOpened(refDate) === false;
