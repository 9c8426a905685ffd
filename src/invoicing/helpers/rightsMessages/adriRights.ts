/*
 * Decides whether the rights service's answer stands in the way of an invoice or a prescription,
 * and words the box that says so. Both exported functions first pass a series of guards that
 * return null, so a box means that a real conflict was found. The first one may also change an
 * invoice on the way, by adopting an AME, before it tests the AMO rights. Its text then comes from
 * describeMissingRights, and offerSolutions adds advice and buttons. Both paths share
 * adviseIgnoring and the small predicates on the secure type at the end.
 */
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import {
  type AmoRightsReferenceDateInfo,
  AmoRightsReferenceDateType,
} from "../../../codes/amo/AmoRightsReferenceDateType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { firstCharUp } from "../../../foundation/texts/casing.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { getFormattedAmoCode } from "../../../records/amo/AmoHelper.js";
import { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { globals } from "../../../shared.js";
import { type CoveredRecord, rightsOf } from "../CoveredRecord.js";
import { rightsBox, toolTipOf } from "./rightsBox.js";

/**
 * The box for third paying where the rights service (ADRi) gives no AMO rights for the acts, or null. An invoice
 * without a complementary takes over a basic AME that the service reports, with both third payings.
 */
export function getNoVitaleADRiAmoRightsMessageBoxInfo(
  record: CoveredRecord,
  desiredAmoThirdPaying = record.AmoPayingThird,
  withSolutions = true,
): MessageBoxInfo | null {
  const { AmoSupport: support } = record;
  // The wish for third paying is a parameter, so a caller can ask about a choice that the record
  // doesn't hold yet. Rights from another document type end here, and cardRights.ts deals with
  // some of those.
  if (!desiredAmoThirdPaying || support?.AmoRightsDocumentType !== AmoRightsDocumentType.VitaleADRi) return null;
  if (!SecureTypeHelper.isElectronicInvoicing(record.SecureType)) return null;
  const isInvoice = record instanceof Invoice;
  const vitale = isInvoice ? record.getInvoiceUsableVitaleSupport() : record.getVitaleCardAndADRi();
  if (!vitale) return null;

  // The order matters: the adoption sets the invoice's AmcSupport, which describeMissingRights
  // reads later to find the period. Testing the rights first would leave that text without the
  // adopted support.
  const refDateInfo = rightsOf(record).getAmoRightsReferenceDateInfo();
  const complementary = vitale.toVitaleAmcSupport();
  const hasAdoptedAme = isInvoice && adoptBasicAme(record, complementary);
  if (support.isADRiRightsOpened(refDateInfo.refDate, complementary)) {
    // The flags are written only once the AMO rights turn out to be open. They are set even if the
    // caller passed a wish that differed from the record's own AmoPayingThird.
    if (hasAdoptedAme) Object.assign(record, { AmoPayingThird: true, AmcPayingThird: true });
    return null;
  }
  const [problem, title] = describeMissingRights(record, refDateInfo);
  // Without solutions the box holds the bare problem, with neither advice nor a list of answers.
  return withSolutions ? offerSolutions(record, problem, title) : new MessageBoxInfo(problem, title);
}

/** The box for a work accident whose organisation the rights service doesn't list for the patient, or null. */
export function getIncompatibleADRiAtDatasMessageBoxInfo(record: CoveredRecord): MessageBoxInfo | null {
  const { TreatmentWorkAccident: accident } = record;
  // An empty code counts as no code, so an accident that is still being filled in raises no box.
  if (!rightsOf(record).isAmoSupportFromADRiUsable() || !accident?.AmoCode) return null;
  const isInvoice = record instanceof Invoice;
  const answer = isInvoice ? record.getADRiQueryResult() : record.Patient?.getADRiQueryResult();
  // Without card data in the answer there is nothing to compare with, so silence is preferred to a
  // warning. In the tests 017510001 is found and gives null, while 016910001 isn't and goes on to
  // the message.
  if (!answer?.Vitale || answer.Vitale.getVitaleAt(accident)) return null;

  // A secured invoice gets the "Ignorer" button, so its advice needn't name a place. Other records
  // have no such button here, and the advice sends them to the prescription's "AMO" tab instead.
  const isSecured = isSecuredInvoice(record);
  const message =
    `Le <strong>code</strong> de l'organisme gestionnaire de l'AT « <strong>${escapeText(getFormattedAmoCode(accident.AmoCode))}</strong> » saisi` +
    `${isInvoice ? " dans la prescription" : ""} ${toolTipOf(record)}` +
    ` n'a <strong>pas</strong> été <strong>trouvé dans</strong> les données ${ofTheService()}.` +
    adviseIgnoring(record, !isSecured, "utiliser") +
    "\nSinon, <strong>vérifiez</strong> votre saisie dans <strong>l'onglet « AT »</strong>.";
  const title = `Caisse gestionnaire de l'AT introuvable dans ${globals.KelmConfig.adriServiceNameWithArticle}`;
  return rightsBox(message, title, { ignoreADRiDatas: isSecured, notInvoicingNow: isDegradedInvoice(record) });
}

/** The pricing then finds the AME, and applies an AMO rate of 0 %. */
function adoptBasicAme(invoice: Invoice, complementary: AmcSupportBase | null): boolean {
  // A complementary that the invoice already has wins over the service's one. The rights are then
  // tested at the invoice's AMC reference date, which is obtained separately from the AMO date
  // used by the caller.
  if (invoice.getMergedAmcSupport() || !complementary?.isADRiAmeB()) return false;
  if (!complementary.isRightsOpened(invoice.getAmcRightsReferenceDate())) return false;
  invoice.AmcSupport = complementary;
  return true;
}

function describeMissingRights(
  record: CoveredRecord,
  { refDate, refDateType }: AmoRightsReferenceDateInfo,
): [message: string, title: string] {
  // Each return pairs a message with its title, and the period checks run from "too early" to "too
  // late" before the general case.
  const { adriServiceName, adriServiceNameArticle, adriServiceNameWithArticle: service } = globals.KelmConfig;
  const refusal = `${firstCharUp(adriServiceNameArticle)} <strong>${adriServiceName}</strong> ne permet <strong>pas</strong> de <strong>facturer</strong>`;
  const toolTip = toolTipOf(record);
  // The verb follows the kind of reference date, so that the sentence speaks of the day that was
  // really compared.
  const verb = refDateType === AmoRightsReferenceDateType.PrescriptionDate ? "prescrits" : "exécutés";
  const refusalOfActs = (side: string) =>
    `${refusal}, en tiers-payant AMO, les <strong>actes ${toolTip} ${verb} ${side}</strong>`;
  const period = record.AmoSupport?.getADRiRightsPeriod(record.AmcSupport);

  // With a period from 5 March and a reference date of 1 March, the text reads "avant le
  // 05/03/2024".
  if (period?.isBeforePeriod(refDate)) {
    return [
      `${refusalOfActs("avant")} le ${Dates.getDefaultDateText(period.beginDate)} car il n'a pas fourni de période de droits pour ces actes.`,
      `Impossible de facturer des actes trop anciens avec ${service}`,
    ];
  }
  if (period?.isAfterPeriod(refDate)) {
    // The end date is named only if it has passed already. For a period that ended on 29 February
    // and acts of 1 March, the text says "le 29/02/2024" when today is 15 March, but "la date du
    // jour" when today is still 29 February.
    const end = period.isAfterPeriod(dateNow()) ? `le ${Dates.getDefaultDateText(period.endDate)}` : "la date du jour";
    return [`${refusalOfActs("après")} ${end}.`, `Impossible de facturer des actes à venir avec ${service}`];
  }
  // A period that holds the date comes from the record's own complementary, not from the service's answer.
  return [
    `${refusal} les <strong>actes</strong> ${toolTip} <strong>en tiers-payant AMO</strong> s'il ne fournit <strong>pas</strong> de période <strong>de droits</strong>.`,
    `Pas de période de droits avec ${service}`,
  ];
}

function offerSolutions(record: CoveredRecord, problem: string, title: string): MessageBoxInfo {
  const isInvoice = record instanceof Invoice;
  // Waiting helps only if the acts lie in the future, so the sentence about not invoicing now
  // depends on the start of the invoice's period. A degraded invoice gets the matching button
  // below without this sentence.
  const isAhead = isInvoice && isSecuredInvoice(record) && isAfterToday(record.PeriodBegin);
  const message =
    problem +
    adviseIgnoring(record, !isInvoice, " utiliser ") +
    (isInvoice ? "" : "\nSinon, <strong>sélectionnez « Pas de tiers payant »</strong>.") +
    (isAhead
      ? "\n<strong>Sinon</strong>, ne <strong>facturez pas</strong> ces actes <strong>maintenant</strong>."
      : "");
  return rightsBox(message, title, {
    ignoreADRiDatas: isInvoice,
    notInvoicingNow: isAhead || isDegradedInvoice(record),
  });
}

/**
 * The flag says whether the rights are ignored from the prescription's tab rather than by a button
 * of the box. The last argument is the verb set in bold, used for invoices alone, since only they
 * can name the rights that would replace the service's.
 */
function adviseIgnoring(record: CoveredRecord, isDoneInPrescription: boolean, use: string): string {
  const isInvoice = record instanceof Invoice;
  const where = isDoneInPrescription ? " depuis l'onglet « AMO » de la prescription" : "";
  const instead = isInvoice
    ? ` pour <strong>${use}</strong> ceux ${record.getADRiSubstituableAmoSupportTextHtml()}`
    : "";
  const aim = isInvoice ? "Pour facturer" : "Pour continuer";
  return `\n\n<strong>${aim}</strong>, vous devez <strong>ignorer</strong> les droits ${ofTheService()}${where}${instead}.`;
}

const ofTheService = (): string =>
  `${globals.KelmConfig.adriServiceNamePreposition} <strong>${globals.KelmConfig.adriServiceName}</strong>`;

/**
 * The time of day is cut off first, so a date of today doesn't count as later.
 */
const isAfterToday = (date: Date | null | undefined) => Dates.compare(Dates.getDatePart(date), dateNow()) > 0;

/**
 * A prescription gives false here whatever its secure type, and likewise in isDegradedInvoice.
 */
const isSecuredInvoice = (record: CoveredRecord) =>
  record instanceof Invoice && SecureTypeHelper.isFseWithVitale(record.SecureType);

const isDegradedInvoice = (record: CoveredRecord) =>
  record instanceof Invoice && record.SecureType === SecureType.SV_Degraded;
