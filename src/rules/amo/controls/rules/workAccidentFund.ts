/*
 * Decides whether an invoice for a work accident can go to its fund in the chosen mode. Without an
 * entered accident fund, the patient's own fund is judged by r25_4 alone. With one, the regime's
 * cover and then its acceptance of electronic invoices are looked up in tables, unless the card
 * vouches for the fund or the invoice is on paper, and r25_6 finally compares the fund with the
 * card. A refusal is thrown as a failure that proposes a fallback: disease risk, a paper sheet or
 * degraded mode. A pass may still leave a forcing code on the invoice.
 */
import { RegimeCode } from "../../../../codes/amo/RegimeCode.js";
import { ForcageIndic1 } from "../../../../codes/invoices/ForcageIndic1.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import { isDegradedInvoicing, isSecureInvoicing } from "../../../../codes/secureTypes/secureTypeRequirements.js";
import { ArgumentNullException } from "../../../../foundation/exceptions/ArgumentNullException.js";
import { InvalidOperationException } from "../../../../foundation/exceptions/InvalidOperationException.js";
import { singleOrDefault } from "../../../../foundation/lists/elements.js";
import { orderByDescending } from "../../../../foundation/lists/ordering.js";
import { required } from "../../../../foundation/objects/required.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import type { Amo } from "../../../../records/amo/Amo.js";
import type { AmoAllowingAtFseSending } from "../../../../records/amo/accidents/AmoAllowingAtFseSending.js";
import type { AmoRegimeAcceptingAtFse } from "../../../../records/amo/accidents/AmoRegimeAcceptingAtFse.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import type { Control } from "../Control.js";
import { degradedMode, diseaseRisk, fallbackFailure, paperSheet } from "../questions/fallbacks.js";
import * as texts from "./workAccidentTexts.js";

/** The invoice can go to its fund, which is the one that manages the accident or, if none was entered, the patient's. */
export function r25(control: Control): void {
  const { invoice } = control;
  if (Strings.isNullOrWhiteSpace(invoice.TreatmentWorkAccident?.AmoCode)) {
    r25_4(control);
    return;
  }
  // An accident fund named on the card needs no table lookup, but only while the invoice is
  // secure.
  const isVouchedByCard = isSecureInvoicing(invoice.SecureType) && isAccidentFundOfCard(invoice);
  if (!isVouchedByCard && invoice.realSecureType !== SecureType.Paper) {
    r25_1(control);
    r25_2(control);
  }
  r25_6(control);
}

/**
 * Without a usable card or accident data on it the list is empty, so callers need no null check.
 */
const accidentFundsOfCard = (invoice: Invoice) =>
  invoice
    .getInvoiceUsableVitaleSupport()
    ?.VitaleWorkAccident?.getBlocs()
    .map((bloc) => bloc.AmoCode) ?? [];

/**
 * The test for an empty code comes first, because two missing codes would otherwise compare as
 * equal and count as the same fund.
 */
const isFundOf = (invoice: Invoice, code: string | null | undefined) =>
  !!code && code === invoice.getAmo()?.getAmoCode();

const isAccidentFundOfCard = (invoice: Invoice) => accidentFundsOfCard(invoice).some((code) => isFundOf(invoice, code));

const isOwnFundOfCard = (invoice: Invoice) => isFundOf(invoice, invoice.getInvoiceUsableVitaleSupport()?.getAmoCode());

function r25_1(control: Control): void {
  assertRegimeCoversRisk(control, "R25.1", control.invoice.getAmo()?.RegimeCode, null);
}

/** Judges the regime of the accident's fund or else that of the patient's. A paper prescription needs neither. */
function assertRegimeCoversRisk(
  control: Control,
  ruleName: string,
  accidentRegime: string | null | undefined,
  ownFund: Amo | null,
): void {
  if (control.invoice.SecureType === SecureType.Paper) return;
  // At least one source is needed. As r25_1 passes no own fund, an accident fund without a regime
  // code ends here; so does r25_4 when the invoice has no fund.
  if (!accidentRegime && !ownFund) {
    throw new ArgumentNullException("_atRiskRegimeCode et _diseaseRiskAmo ne peuvent pas tous les 2 être null.", null);
  }
  // An empty accident regime counts as missing too, hence the fallback on falsy values and not
  // just on null.
  const regime = accidentRegime || (ownFund?.RegimeCode ?? "");
  const row = singleOrDefault(control.tables.amoRegimeCoveringAtRisk, null, (other) => other.RegimeCode === regime);
  // A regime that has no row in the table is treated as not covered.
  if (row?.AtRiskCovered) return;
  const question = "Désirez-vous établir cette facture en <strong>risque Maladie</strong> ?";
  throw fallbackFailure(control, diseaseRisk, ruleName, texts.riskNotCovered(regime, ownFund), question);
}

/** The accident's fund takes electronic invoices. */
function r25_2(control: Control): void {
  const { tables, invoice } = control;
  const fund = required(required(invoice, "AmoSupport"), "Amo");
  const row = findSendingRow(tables.amoAllowingAtFseSending, fund);
  // Builds the failure without throwing it, so that the throw stays visible at each case below.
  const offerPaper = (message: string) =>
    fallbackFailure(
      control,
      paperSheet,
      "R25.2",
      message,
      "Désirez-vous établir une <strong>facture Papier</strong> ?",
    );

  if (!row) throw offerPaper(texts.sendingUnknown(fund));
  // The row's fund code tells the text who refuses: with a code it is the fund, without one the
  // whole regime.
  if (!row.AtFseSendingAllowed) throw offerPaper(texts.sendingRefused(invoice, !!row.CaisseCode));
  // Checked after the table, so this refusal applies even where the row allows sending.
  if (fund.RegimeCode === RegimeCode.Enim && invoice.TreatmentWorkAccident?.AccidentCoveredByShipOwner) {
    throw offerPaper(texts.shipOwnerPays);
  }
  // Sending is allowed, but by a row not marked IsCdcSv, so the invoice carries a forcing code.
  // This comes last, so that a refused invoice isn't marked.
  if (!row.IsCdcSv) invoice.setAmoForcing_1(ForcageIndic1.W_3214);
}

/** A centre's row prevails over that of its fund, and a fund's over that of its regime. */
function findSendingRow(rows: readonly AmoAllowingAtFseSending[], fund: Amo): AmoAllowingAtFseSending | undefined {
  // A blank fund or centre code in a row fits any fund of the regime; a filled one must be equal.
  const candidates = rows.filter(
    (row) =>
      row.RegimeCode === fund.RegimeCode &&
      (!row.CaisseCode || row.CaisseCode === fund.CaisseCode) &&
      (!row.CentreCode || row.CentreCode === fund.CentreCode),
  );
  // Fixed widths make the text order follow the precision of the row. For fund 751 and centre
  // 1234, the centre's row gives "7511234", the fund's "7510000" and the regime's "0000000", so
  // descending order puts the centre first. With no candidate the result is undefined.
  const key = (row: AmoAllowingAtFseSending) =>
    (row.CaisseCode ?? "").padStart(3, "0") + (row.CentreCode ?? "").padStart(4, "0");
  return orderByDescending(candidates, key)[0];
}

/** The patient's own fund takes the invoice of an accident whose fund isn't known. */
function r25_4(control: Control): void {
  const { tables, invoice } = control;
  // The first accident fund on the card is the one compared. If it is the patient's fund, the card
  // settles the matter and no table is read.
  if (isSecureInvoicing(invoice.SecureType) && isFundOf(invoice, accidentFundsOfCard(invoice)[0])) return;
  const fund = invoice.getAmo();
  assertRegimeCoversRisk(control, "R25.4", null, fund);

  const mode = invoice.realSecureType;
  // The acceptance table only matters for a degraded invoice, or a secure one whose fund is the
  // card's own. Other modes are done once the cover of the risk is checked.
  if (!isDegradedInvoicing(mode) && !(isSecureInvoicing(mode) && isOwnFundOfCard(invoice))) return;
  const row = getAcceptingRow(tables.amoRegimeAcceptingAtFse, fund?.RegimeCode ?? "");
  if (!row.AtFseAccepted) {
    const question = "Désirez-vous établir une <strong>feuille de soins Papier</strong> ?";
    throw fallbackFailure(control, paperSheet, "R25.4", texts.ownFundRefuses(fund), question);
  }
  if (!row.IsCdcSv) invoice.setAmoForcing_1(ForcageIndic1.W_3214);
}

/** The row without a regime stands for all that have none of their own. */
function getAcceptingRow(rows: readonly AmoRegimeAcceptingAtFse[], regime: string): AmoRegimeAcceptingAtFse {
  // The regime's own row must be tried first, since the general row would otherwise hide its
  // exceptions. The table has to hold a general row: when both lookups fail, the exception reports
  // incomplete table data and not an error of the user.
  const row =
    singleOrDefault(rows, null, (other) => other.RegimeCode === regime) ??
    singleOrDefault(rows, null, (other) => !other.RegimeCode);
  if (row) return row;
  throw new InvalidOperationException(
    "Dans la table AmoRegimeAcceptingAtFse (Table 11.3), il manque l'enregistrement pour lequel le code régime n'est pas indiqué.",
  );
}

/** A card only secures invoices to the funds that it names. */
function r25_6(control: Control): void {
  const { invoice } = control;
  // Either fund of the card will do, the patient's own or one from its accident data. An invoice
  // that isn't secure has nothing to match.
  if (!isSecureInvoicing(invoice.realSecureType) || isOwnFundOfCard(invoice) || isAccidentFundOfCard(invoice)) return;
  const question = "Désirez-vous établir la facture en <strong>mode dégradé</strong> ?";
  throw fallbackFailure(control, degradedMode, "R25.6", texts.fundNotOnCard(invoice), question);
}
