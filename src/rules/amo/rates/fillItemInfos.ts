/*
 * Fills an InvoiceItemInfos, the working record of the rate rules, from an invoice, from one of
 * its lines and from the billing context. The last two functions switch that record between the
 * invoice's present AMO support and its original one, each setting the support, the original
 * beside it and the current coverage together. All four write into the record passed in and return
 * nothing.
 */
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { required } from "../../../foundation/objects/required.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import * as CdcSvRuleExceptionBuilder from "../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePrescriptionException } from "../../../records/ruleFailures/CdcSvRulePrescriptionException.js";
import { isVitaleCoverageUsed } from "../../../records/vitale/vitaleReadTests.js";
import type { InvoiceItemInfos } from "./InvoiceItemInfos.js";

const missingCardMessage =
  "La carte vitale n'est pas renseignée sur la fiche patient alors que <b>la prescription indique</b> « Utiliser la couverture AMO présente en carte Vitale ».<br/><b>Vérifiez et validez</b> la saisie dans l'onglet AMO de la prescription.";

export function fillFromInvoice(infos: InvoiceItemInfos, invoice: Invoice): void {
  infos.avpRelated = invoice.isPrivacyAccident();
  infos.allowCheckCoverageKnowed = true;
  infos.allowCheckBestRate = true;
  infos.hpSpecialityCode = required(invoice, "Hp").SpecialityCode ?? SpecialityCode.None;
  infos.prescriberSNCF = invoice.SncfPrescriber;
  infos.prescriberSpecialityCode = invoice.Prescriber?.SpecialityCode ?? SpecialityCode.None;
  infos.amoSupport = invoice.AmoSupport ?? null;
  infos.amoRegimeCode = invoice.getAmo()?.RegimeCode ?? null;
  // For an invoice that doesn't use the card's coverage, vitaleRegimeCode keeps whatever the
  // record already held.
  if (!isVitaleCoverageUsed(invoice.SecureType, invoice.useVitaleCoverage, false)) return;

  const { vitale } = infos.circumstances;
  // A card in the circumstances is enough; the patient's own card is looked up only when that one
  // is absent.
  if (!vitale && !invoice.getPatientVitaleCard()) {
    throw CdcSvRuleExceptionBuilder.build(CdcSvRulePrescriptionException, invoice, null, missingCardMessage);
  }
  // Null when only the patient's own card was found: that card passes the check above, but its
  // regime isn't read here.
  infos.vitaleRegimeCode = vitale?.RegimeCode ?? null;
}

export function fillFromLine(infos: InvoiceItemInfos, line: InvoiceItem, context: BillingContext): void {
  infos.allowanceCode = line.AllowanceCode;
  infos.initialExemptionCode = line.ExemptionCode;
  infos.invoiceItemDate = line.RdvDate;
  infos.cotationName = line.toCotationName();
  // Only null and undefined fall through to QualifierCode, so an empty qualifierBeforeAmeB would
  // still win.
  infos.initialQualifierCode = line.qualifierBeforeAmeB ?? line.QualifierCode;
  infos.aldRelated = line.aldRelated;
  // An acceptance counts whether it was given for the whole context or on this line; a refusal is
  // read from the context alone.
  infos.isAldForcingAlreadyAccepted = context.aldForcingAlreadyAccepted || line.aldForcing;
  infos.isAldForcingAlreadyRefused = context.aldForcingAlreadyRefused;
}

export function useCurrentSupport(infos: InvoiceItemInfos, invoice: Invoice): void {
  infos.amoSupport = invoice.AmoSupport ?? null;
  infos.originalAmoSupport = invoice.getOriginalAmoSupport();
  infos.currentCoverageInfos = infos.amoSupportCoverageInfos;
}

/** The support that ADRi data replaced. */
export function useOriginalSupport(infos: InvoiceItemInfos, invoice: Invoice): void {
  infos.amoSupport = invoice.getOriginalAmoSupport();
  infos.originalAmoSupport = null;
  // Built on first use and kept on the record, so that switching supports again reuses the same
  // coverage infos.
  infos.originalAmoSupportCoverageInfos ??= infos.getNewCoverageInfos(infos.amoSupport);
  infos.currentCoverageInfos = infos.originalAmoSupportCoverageInfos;
}
