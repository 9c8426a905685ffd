/*
 * Warns that third paying can't rest on the card because its AMO rights don't cover the reference
 * date. The guard restsOnCardRights picks the records concerned, the chosen beneficiary's periods
 * settle the matter, and the remaining code fits the text and the answers to an invoice or a
 * prescription.
 */
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { TsRuntimeModeHelper } from "../../../foundation/environment/TsRuntimeMode.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { chosenBeneficiary } from "../../../records/vitale/insured/chosenBeneficiary.js";
import { globals } from "../../../shared.js";
import { type CoveredRecord, rightsOf } from "../CoveredRecord.js";
import { rightsBox, toolTipOf } from "./rightsBox.js";

export const obsoleteVitaleCardAmoRightsMessageTitle = "Données de la carte Vitale périmées";
export const noVitaleCardAmoRightsMessageTitle = "Pas de Droits AMO ouverts";

const updateAdvice = "\nInvitez le patient à <strong>mettre à jour sa carte Vitale</strong>, puis relisez-la.";
const paymentWarning =
  "\n\n<strong><u>Important</u> !</strong>" +
  "\nSi vous basculez <strong>en hors TP AMO</strong>, le <strong>patient doit vous régler</strong> le montant correspondant à <strong>la part AMO</strong>.";

/** The box for third paying with a card whose AMO rights aren't open at the reference date, or null. */
export function getObsoleteVitaleCardAmoRightsMessageBoxInfo(record: CoveredRecord): MessageBoxInfo | null {
  // A record that doesn't rest on the card, a missing patient and a missing card all end in null.
  const card = restsOnCardRights(record) ? record.Patient?.getVitale() : null;
  if (!card) return null;
  const beneficiary = chosenBeneficiary(card);
  const refDateInfo = rightsOf(record).getAmoRightsReferenceDateInfo();
  if (beneficiary.isAmoRightsOpened(refDateInfo.refDate)) return null;

  // Two dates are at play: the box exists because of the reference date, but its title and update
  // advice depend on today. On 15 March 2024, rights that ended on 31 December 2023 are obsolete,
  // while rights running from 10 March aren't. With no period at all, the card counts as obsolete.
  const isInvoice = record instanceof Invoice;
  // A card that is up to date has rights for today, only not for the reference date.
  const isObsolete = beneficiary.getNearestAmoRightsPeriod(dateNow())?.isAfterPeriod(dateNow()) ?? true;
  const { tsRuntimeMode } = globals.KelmConfig;
  // The embedded runtime gets no tooltip in its text.
  const toolTip = TsRuntimeModeHelper.isRuntimeNativeEmbedded(tsRuntimeMode) ? "" : ` ${toolTipOf(record)} `;
  const message =
    beneficiary.getObsoleteVitaleAmoRightsMessageHtml(refDateInfo) +
    (isObsolete ? updateAdvice : "") +
    `\n\nLa facture ${toolTip} ne peut <strong>pas</strong> être établie en <strong>tiers-payant AMO sans forçage</strong>.` +
    (isInvoice ? paymentWarning : "");
  // Forcing is offered in every case. The other two exclude each other: an invoice can leave third
  // paying, whereas a prescription can be continued and checked later, except in the Cnda mode.
  return rightsBox(message, isObsolete ? obsoleteVitaleCardAmoRightsMessageTitle : noVitaleCardAmoRightsMessageTitle, {
    forceAmoRights: true,
    verifyBeforeInvoicing: !isInvoice && !isCndaMode(),
    switchToHtpAmo: isInvoice,
  });
}

/**
 * Forced rights need no warning. Records that use the service's rights are left to adriRights.ts,
 * which requires the very document type refused here, so one record can't raise both AMO boxes.
 */
const restsOnCardRights = (record: CoveredRecord): boolean =>
  record.AmoPayingThird === true &&
  !(record instanceof Invoice ? record.amoRightsForcing : record.AmoRightsForcing) &&
  SecureTypeHelper.isFseWithVitale(record.SecureType ?? SecureType.None) &&
  record.AmoSupport?.AmoRightsDocumentType !== AmoRightsDocumentType.VitaleADRi;
