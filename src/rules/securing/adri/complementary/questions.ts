/*
 * Builds the boxes that ask the user what to do when the complementary on an invoice and the
 * answer of ADRi don't agree, or when ADRi names one that could be used for AMC third paying. The
 * builders turn a Reconciliation into HTML text and buttons, and adriQuestion adds the way to
 * cancel. The choice isn't carried out here: a button only carries a DialogResult, which the
 * answers of cases.ts map to an action, so labels and results must stay in step with that table.
 */
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import type { MessageBoxInfo } from "../../../../foundation/messages/MessageBoxInfo.js";
import { firstCharUp, toProperCase } from "../../../../foundation/texts/casing.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import type { AmcSupportBase } from "../../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import { globals } from "../../../../shared.js";
import { goOnButton } from "../../../amo/loop/answerButtons.js";
import { adriQuestion, ofTheService, prescriptionInfos, theService } from "../questionParts.js";
import type { Reconciliation } from "./Reconciliation.js";

const { Yes, No, Ok } = DialogResult;

/**
 * In the cases that show this button, No leads to spread(null), which takes the complementary off
 * the invoice and off the later ones that spread reaches.
 */
const ignoreButton = () => goOnButton("Ignorer la complémentaire", No);

/** The ways out beside the one that a question proposes. */
function otherButtons(invoice: Invoice) {
  // Ok is offered only if a substitute exists, since its answer spreads whatever
  // getADRiSubstituableAmcSupport returns.
  if (!invoice.isAnyADRiSubstituableAmcSupport()) return [ignoreButton()];
  const substitute = goOnButton(`Appliquer la complémentaire de la ${invoice.getADRiSubstituableAmcSupportText()}`, Ok);
  return [substitute, ignoreButton()];
}

/**
 * Gives HTML, so it goes into a message without escaping, and an empty text when there is no
 * support. Both sides of a comparison are described at the same reference date, that of the
 * invoice.
 */
const describe = (support: AmcSupportBase | null | undefined, invoice: Invoice) =>
  support?.getComplementaryDescriptionHtml(invoice.getAmcRightsReferenceDate()) ?? "";

export function noLongerReturnedQuestion({ invoice }: Reconciliation): MessageBoxInfo {
  const support = invoice.AmcSupport;
  // The computed name stands in only when the support has no Amc. The name is plain text that
  // lands in HTML, hence the escaping.
  const name = escapeText(support?.Amc ? support.Amc.Name : support?.getComputedAmcName());
  return adriQuestion(
    `Complémentaire ${ofTheService()} incompatible`,
    `La complémentaire <strong>${name}</strong> saisie sur la ${prescriptionInfos(invoice)} a été <strong>saisie</strong> sur la base des droits obtenus <strong>par ${theService()}</strong>.

Comme cette <strong>complémentaire</strong> n'est <strong>plus retournée par ${theService()}</strong>, il n'est <strong>pas possible</strong> de l'<strong>exploiter</strong> en tant que <strong>complémentaire</strong> provenant <strong>${ofTheService()}</strong>.
Mais, il est <strong>possible de la conserver</strong> en indiquant qu'elle a été saisie sur la base d'une attestation.`,
    [goOnButton("Conserver la complémentaire", Yes), ...otherButtons(invoice)],
  );
}

export function updateQuestion(reconciliation: Reconciliation): MessageBoxInfo {
  const { invoice } = reconciliation;
  // The two wordings match different(true) and different(false) in cases.ts: an entry that came
  // from ADRi has changed since, while one from elsewhere merely differs.
  const reason = invoice.AmcSupport?.isVitaleADRiAmcSupport()
    ? `La <strong>complémentaire ${ofTheService()} a changé</strong> depuis le moment où la ${prescriptionInfos(invoice)} a été <strong>saisie</strong>.`
    : `La <strong>complémentaire ${ofTheService()} est différente</strong> de celle qui a été saisie sur la ${prescriptionInfos(invoice)}.`;
  return adriQuestion(
    "Mise à jour de la Complémentaire",
    `${reason}

- sur la prescription : ${describe(invoice.AmcSupport, invoice)}
- ${ofTheService()} : ${describe(reconciliation.getUsableSupport(), invoice)}`,
    [goOnButton("Mettre à jour", Yes), ...otherButtons(invoice)],
  );
}

/**
 * Yes leaves the complementary as it was entered, whereas in updateQuestion it replaces it.
 */
export const absentQuestion = ({ invoice }: Reconciliation): MessageBoxInfo =>
  adriQuestion(
    `Complémentaire absente ${ofTheService()}`,
    `<strong>${firstCharUp(theService())}</strong> n'a <strong>pas</strong> retourné de <strong>complémentaire</strong> en <strong>gestion unique</strong> alors qu'une telle <strong>complémentaire a été saisie</strong> sur la ${prescriptionInfos(invoice)}.

Si vous n'avez pas <strong>récemment vérifié l'attestation</strong> du patient, vous pourriez <strong>ne pas être remboursé</strong> de la part complémentaire.`,
    [ignoreButton(), goOnButton("Poursuivre", Yes)],
  );

/**
 * No changes nothing here, unlike the No of ignoreButton, because the invoice has no complementary
 * to remove. Yes spreads the usable support and turns on AMC third paying as well.
 */
export function thirdPayingOffer(reconciliation: Reconciliation): MessageBoxInfo {
  const { invoice } = reconciliation;
  const { adriServiceNameArticle, adriServiceName } = globals.KelmConfig;
  return adriQuestion(
    `Complémentaire ${ofTheService()}`,
    `La ${prescriptionInfos(invoice)} n'est <strong>pas</strong> prise en charge <strong>à 100% par l'AMO</strong>.
<strong>${toProperCase(adriServiceNameArticle)} ${adriServiceName}</strong> indique que le patient bénéficie de la complémentaire ${describe(reconciliation.getUsableSupport(), invoice)}.

Si vous le souhaitez, vous pouvez pratiquer le tiers-payant AMC pour être aussi remboursé du montant du ticket modérateur.`,
    [goOnButton("Pratiquer le TP AMC", Yes), goOnButton("Poursuivre", No)],
  );
}
