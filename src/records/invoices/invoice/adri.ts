/*
 * Decides why an invoice would call the ADRi service, and swaps its AMO support for the service's
 * answer or back to the rights it had before. Both directions end in `replaceAmoSupport`, which
 * remembers the first support, carries the prescription's details over, and puts in the
 * organisation that the risk requires. Three fields of the invoice hold the state: its own answer,
 * the cached merge of that answer with the card, and the original support. The merge belongs to
 * one answer, so the two must be reset together. Supports can be shared between records, hence the
 * copies before a change.
 */
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { eADRiCallType } from "../../../codes/cards/eADRiCallType.js";
import { eADRiFeatureLevel } from "../../../codes/cards/eADRiFeatureLevel.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import {
  isDegradedInvoicing,
  isElectronicInvoicing,
  isSecureInvoicing,
} from "../../../codes/secureTypes/secureTypeRequirements.js";
import { required } from "../../../foundation/objects/required.js";
import type { AmoCodificationManager } from "../../../invoicing/referenceData/AmoCodificationManager.js";
import type { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import { globals } from "../../../shared.js";
import { Amo } from "../../amo/Amo.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { ownCopyOf } from "../../core/sharedSupports.js";
import { CdcSvRuleException } from "../../ruleFailures/CdcSvRuleException.js";
import * as CdcSvRuleExceptionBuilder from "../../ruleFailures/CdcSvRuleExceptionBuilder.js";
import type { ADRiQueryResult } from "../../vitale/frame/ADRiQueryResult.js";
import { type AnyVitale, VitaleCardAndADRi } from "../../vitale/insured/VitaleCardAndADRi.js";
import { VitaleGeneric } from "../../vitale/insured/VitaleGeneric.js";
import type { Invoice } from "./Invoice.js";

const { VitaleADRi, VitaleCard, SocialInsuranceCard } = AmoRightsDocumentType;

/** Without an argument the invoice's own support is meant; a missing support is no support. */
type JudgedSupport = [] | [support: AmoSupport | null | undefined];

export function isAmoSupportFromADRiUsable(this: Invoice, ...judged: JudgedSupport): boolean {
  // The test is on the length and not on the value: a caller who passes a missing support must get
  // false, not a judgement on the invoice's own support.
  return (judged.length ? judged[0] : this.AmoSupport)?.AmoRightsDocumentType === VitaleADRi;
}

export function getPatientVitaleCard(this: Invoice): VitaleGeneric | null {
  return this.Patient?.getVitale() ?? null;
}

/** The card's data, merged with the ADRi answer where the AMO support comes from one. */
export function getInvoiceUsableVitaleSupport(this: Invoice, ...judged: JudgedSupport): AnyVitale | null {
  const patient = this.Patient;
  if (!patient) return null;
  // The arguments are spread on, so that a call without any still means the invoice's own support
  // one level down.
  if (!this.isAmoSupportFromADRiUsable(...judged)) return patient.getVitale();
  const answer = this._invoiceADRiQueryResult;
  // Without an answer of its own the invoice relies on the one held by the patient, whose merge is
  // not cached here.
  if (!answer) return patient.getVitaleCardAndADRi();
  // Built once per answer; `setInvoiceADRiQueryResultAndReplaceAmoSupport` clears it when another
  // answer arrives.
  this._invoiceVitaleCardAndADRi ??= VitaleCardAndADRi.buildVitaleCardAndADRi(patient.getVitale(), answer);
  return this._invoiceVitaleCardAndADRi;
}

export function isInvoiceADRiQueryResult(this: Invoice): boolean {
  return this._invoiceADRiQueryResult != null;
}

export function getInvoiceADRiQueryResult(this: Invoice): ADRiQueryResult | null {
  return this._invoiceADRiQueryResult ?? null;
}

export function getADRiQueryResult(this: Invoice): ADRiQueryResult | null {
  // The invoice's own answer goes before the patient's, whereas `isInvoiceADRiQueryResult` looks
  // at the invoice's alone.
  return this._invoiceADRiQueryResult ?? this.Patient?.getADRiQueryResult() ?? null;
}

/** The support that the invoice had before it was first replaced. */
export function getOriginalAmoSupport(this: Invoice): AmoSupport | null {
  return this._originalAmoSupport ?? null;
}

export function setInvoiceADRiQueryResultAndReplaceAmoSupport(
  this: Invoice,
  answer: ADRiQueryResult,
  context: AmoRateGettingContext,
  codification: AmoCodificationManager,
): void {
  // The answer is stored and the old merge dropped before the support is replaced, so that
  // whatever reads the merged card during the replacement sees the new answer.
  this._invoiceADRiQueryResult = answer;
  this._invoiceVitaleCardAndADRi = null;
  this.setAmoSupportFromADRi(answer.getAmoSupportFromADRi(context), codification);
}

export function setAmoSupportFromADRi(this: Invoice, support: AmoSupport, codification: AmoCodificationManager): void {
  replaceAmoSupport(this, support, codification);
}

/** Goes back to the card's rights in a secure mode, and to the prescription's in any other. */
export function ignoreAmoSupportFromADRi(this: Invoice, codification: AmoCodificationManager): void {
  if (!this.isAmoSupportFromADRiUsable()) return;
  const support = isSecureInvoicing(this.SecureType) ? supportFromCard(this) : supportFromPrescription(this);
  replaceAmoSupport(this, support, codification);
}

/** Names the rights that `ignoreAmoSupportFromADRi` would take. */
export function getADRiSubstituableAmoSupportTextHtml(this: Invoice): string {
  return isSecureInvoicing(this.SecureType)
    ? "de <strong>la carte Vitale</strong>"
    : "saisies dans <strong>la prescription</strong>";
}

/** Why the invoice needs the rights service. Whether that service is switched on is the caller's concern. */
export function getADRiCallType(this: Invoice): eADRiCallType {
  // The order of the checks decides which reason is reported. An answer already obtained for this
  // invoice ends the matter, even if its support comes from ADRi.
  if (this.SecureType === SecureType.HadSsiad || this.isInvoiceADRiQueryResult()) return eADRiCallType.None;
  // Stands before the check for electronic invoicing, so a paper invoice with an ADRi support gets
  // a reason as well.
  if (this.isAmoSupportFromADRiUsable()) {
    return this.AmoSupport?.isADRiQueryDatasObsolete()
      ? eADRiCallType.InvoiceWithObsoleteAmoSupportFromADRi
      : eADRiCallType.InvoiceWithAmoSupportFromADRi;
  }
  if (!isElectronicInvoicing(this.SecureType)) return eADRiCallType.None;
  const card = this.getPatientVitaleCard();
  // Checked before the degraded mode: a degraded invoice without a card is reported as missing its
  // card.
  if (!card) return eADRiCallType.TargetedVitaleMissing;
  if (isDegradedInvoicing(this.SecureType)) return eADRiCallType.InvoiceInDegradedMode;

  const reason = VitaleGeneric.getADRiCallType(
    card,
    this.getAmoRightsReferenceDate(),
    this.getAmcRightsReferenceDate(),
  );
  const isSystematic = globals.KelmConfig.invoicingParams?.ADRiFeatureLevel === eADRiFeatureLevel.SystematicCall;
  // The systematic call only replaces None; a reason found on the card is more precise and is
  // kept.
  return reason === eADRiCallType.None && isSystematic ? eADRiCallType.Systematic : reason;
}

function supportFromCard(invoice: Invoice): AmoSupport {
  // The order is a preference: the invoice's original support, then the patient's, and only then
  // one built afresh from the card. The first two count only if they were themselves read from a
  // card.
  const known = [invoice._originalAmoSupport, invoice.Patient?.AmoSupport];
  const support =
    known.find((other) => other?.AmoRightsDocumentType === VitaleCard) ??
    invoice.getPatientVitaleCard()?.toAmoSupport();
  if (support) return support;
  const message = `Il n'est pas possible d'ignorer les données ${globals.KelmConfig.adriServiceNameWithPreposition} car les données de la carte Vitale sont manquantes.`;
  throw CdcSvRuleExceptionBuilder.build(CdcSvRuleException, invoice, null, message);
}

/** A prescription that was itself entered with ADRi has no other proof: its rights pass for an insurance card's. */
function supportFromPrescription(invoice: Invoice): AmoSupport {
  const original = invoice._originalAmoSupport;
  if (original && !invoice.isAmoSupportFromADRiUsable(original)) return original;
  // The type is changed on a copy, because the present support is about to be remembered as the
  // original and must go on saying that it came from ADRi.
  const copy = ownCopyOf(required(invoice, "AmoSupport"));
  copy.AmoRightsDocumentType = SocialInsuranceCard;
  return copy;
}

function replaceAmoSupport(invoice: Invoice, incoming: AmoSupport, codification: AmoCodificationManager): void {
  // Set by the first replacement only, and before the new support is taken. Later swaps leave it
  // alone, so the way back leads to what was entered and not to an earlier answer.
  invoice._originalAmoSupport ??= invoice.AmoSupport;
  // Done before the organisation is settled, so that a copy made there has the prescription's
  // details too.
  if (invoice._originalAmoSupport) incoming.applyPrescriptionInfos(invoice._originalAmoSupport, invoice.RiskType);
  invoice.takeAmoSupport(withRiskAmo(invoice, incoming, codification));
  // Judged after the new support is in place. With neither a card nor an ADRi support, no Vitale
  // data is left for the coverage to rest on.
  if (!invoice.getPatientVitaleCard() && !invoice.isAmoSupportFromADRiUsable()) invoice.useVitaleCoverage = false;
}

/** The support may be the patient's or another invoice's, so only a copy of it takes another organisation. */
function withRiskAmo(invoice: Invoice, support: AmoSupport, codification: AmoCodificationManager): AmoSupport {
  const code = invoice.getRiskAmoCode(support);
  // With the right fund already there the same object is returned, uncopied. A support of fund
  // 017510001 for a risk that needs 029990000 goes on to be copied, and itself keeps 017510001.
  if (support.Amo && support.getAmoCode() === code) return support;
  const amo = new Amo(code ?? "");
  codification.completeAmo(amo);
  const copy = ownCopyOf(support);
  copy.Amo = amo;
  // The id must follow the object, or the copy would still refer to the former organisation.
  copy.AmoId = amo.Id;
  return copy;
}
