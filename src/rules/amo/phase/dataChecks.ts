/*
 * Refuses invoices whose data don't allow them to be billed, either with a box that is followed by
 * `callback(false)` or with an exception built from the invoice. `validateInvoicesDatas` chains
 * several checks and stops at the first refusal; its last check is the one that calls back true.
 * `validateAmoRecipientCode` stands alone and reports both outcomes itself. `requireSecureType`
 * and `requireFreeCareAmount` judge a single invoice and simply return when nothing is missing.
 * Which type counts differs: some checks read the entered `SecureType`, others the real or the
 * final one.
 */
import { RegimeCodeHelper } from "../../../codes/amo/RegimeCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { eHadPsiadInvoicingMode } from "../../../codes/invoices/eHadPsiadInvoicingMode.js";
import { showInvalideTypeSecureCombinaisonMessage } from "../../../codes/secureTypes/incompatibleInvoicesMessage.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import {
  isElectronicInvoicing,
  isFseWithVitale,
  isSecureInvoicing,
} from "../../../codes/secureTypes/secureTypeRequirements.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { build, getPrescriptionSummaryMessage } from "../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePrescriptionException } from "../../../records/ruleFailures/CdcSvRulePrescriptionException.js";
import { CdcSvRulePrescriberException } from "../../../records/ruleFailures/ruleFailureKinds.js";
import { NgapEngine } from "../../ngap/NgapEngine.js";
import { finalSecureTypeOf, withChosenSecureType } from "./finalisation.js";
import { InvoicingHpRequiredDatasValidator } from "./InvoicingHpRequiredDatasValidator.js";
import type { CheckCallback } from "./Step.js";
import { validePeriodOverlap } from "./validePeriodOverlap.js";

/** Each check is satisfied, or shows its message and calls back false once that is read. */
export function validateInvoicesDatas(invoices: readonly Invoice[], callback: CheckCallback): void {
  // Each operand hands the callback to its box when it returns false, and leaves it alone when it
  // returns true. The `&&` therefore keeps a second refusal from calling back again.
  const isValid =
    valideInvoiceSecureTypeUtilisation(invoices, callback) &&
    valideInvoiceBasicData(invoices, callback) &&
    new InvoicingHpRequiredDatasValidator(invoices).validateHpsRequiredDatas(callback);
  // After a refusal the callback already belongs to a box, so calling it here too would report
  // twice.
  if (isValid) validateRegimeCodeExisting(invoices, callback);
}

const isHad = (invoice: Invoice) => invoice.SecureType === SecureType.HadSsiad;

/**
 * One of the three reasons is enough: no act at all, an authorisation on the line, or an act that
 * the rules name as payable beside a HAD.
 */
const mayStandBesideHad = (line: InvoiceItem) =>
  !line.NgapId ||
  line.isParallelPrescriptionHadAuthorized ||
  NgapEngine.SpecificRules.getInvoicableWithHadSsiadPrescriptionNgapNames().includes(line.ngapName ?? "");

/** A hospital at home or a nursing service pays for all the care of its days. */
function valideInvoiceSecureTypeUtilisation(invoices: readonly Invoice[], callback: CheckCallback): boolean {
  const hadInvoices = invoices.filter(isHad);
  // One line that may not stand there is enough to keep the invoice in this list. An invoice with
  // an authorised line and an ordinary one is compared with the HAD's days; an invoice without
  // lines is not.
  const others = invoices.filter((invoice) => !isHad(invoice) && !invoice.InvoiceItems.every(mayStandBesideHad));
  // True means that the two groups do not meet, despite the function's name.
  const areApart = validePeriodOverlap(others, hadInvoices);
  // The message receives both groups whole, including invoices whose own days do not clash.
  if (!areApart) showInvalideTypeSecureCombinaisonMessage([...others, ...hadInvoices], callback);
  return areApart;
}

function valideInvoiceBasicData(invoices: readonly Invoice[], callback: CheckCallback): boolean {
  // A null becomes an empty list, which `flatMap` drops, so `problems` holds texts only. An
  // exception from a later invoice ends the loop, and the problems gathered before it are then not
  // shown.
  const problems = invoices.flatMap((invoice) => controlHadInvoiceValidity(invoice) ?? []);
  if (!problems.length) return true;
  const message = [
    "Certaines factures ne possèdent pas les conditions requises pour pouvoir valider la facturation, veuillez <strong>compléter les informations</strong> manquantes :<br/>",
    ...problems,
  ].join("<br/>     - ");
  showRefusal(message, "Facturation", callback);
  return false;
}

/** Gives the problem of an invoice without a patient, and throws for those that the user can correct. */
function controlHadInvoiceValidity(invoice: Invoice): string | null {
  const { Patient: patient, Prescriber: prescriber } = invoice;
  // This exemption has to come first, as such an invoice may lack a patient, a prescriber and a
  // type of risk.
  if (invoice.SecureType === SecureType.HorsNomenclature) return null;
  const dated = `La facture du <strong>${invoice.getPrescriptionDateText()}</strong>`;
  if (!patient) return `${dated} <strong>n'est pas liée</strong> à un patient.`;

  // Needs the patient, so it can't be built before the test above. Names are escaped because the
  // message is markup.
  const subject = `${dated} (de ${escapeText(patient.getFullName())})`;
  if (!prescriber) {
    const message = `${subject} <strong>n'est pas liée</strong> à un prescripteur.`;
    throw build(CdcSvRulePrescriptionException, invoice, null, message);
  }
  if (invoice.RiskType === RiskType.None) {
    const message =
      "Le <strong>type de risque</strong> (Maladie, AT, Maternité...) doit être indiqué dans la prescription.";
    throw build(CdcSvRulePrescriptionException, invoice, null, message + getPrescriptionSummaryMessage(invoice));
  }
  if (!isHad(invoice)) return null;
  // Returns the exception instead of throwing it, so that the `throw` stays visible at each place
  // where the method ends.
  const refuse = (problem: string) => {
    const message = `${subject} est liée à l'organisme ${escapeText(prescriber.getFullName())} ${problem}`;
    return build(CdcSvRulePrescriberException, invoice, null, message);
  };
  if (!prescriber.IsHadSsiad) throw refuse("qui <strong>n'est pas de type HAD-SSIAD</strong>.");
  // A mode that was never set counts as `None`, so both are refused below.
  if ((prescriber.HadInvoicingMode ?? eHadPsiadInvoicingMode.None) !== eHadPsiadInvoicingMode.None) return null;
  throw refuse("<strong>n'a pas son mode de facturation renseigné</strong>.");
}

/** A phone stores the prescription of a patient whose card wasn't read without a secure type. */
export function requireSecureType(invoice: Invoice): void {
  // The type chosen at the start of the run is combined with the invoice's own before the test, so
  // what counts is whether the result is still `None`.
  if (withChosenSecureType(invoice) !== SecureType.None) return;
  const message = "Le <strong>mode de facturation</strong> doit être indiqué dans la prescription.";
  throw build(CdcSvRulePrescriptionException, invoice, null, message + getPrescriptionSummaryMessage(invoice));
}

/** A phone stores free care whose amount isn't known yet, but an electronic invoice names it. */
export function requireFreeCareAmount(invoice: Invoice): void {
  // Strictly null: an amount of 0 counts as known, and an invoice without an `AmoSupport` yields
  // undefined and passes.
  const isMissing = invoice.RiskType === RiskType.FreeCare && invoice.AmoSupport?.SmgAmount === null;
  // The final type decides, not the entered one, because an unread card or the holder's substitute
  // mode can still turn the invoice into a paper one.
  if (!isMissing || !isElectronicInvoicing(finalSecureTypeOf(invoice))) return;
  const message =
    "Le <strong>montant de prise en charge</strong> pour les « Soins Médicaux Gratuits » doit être indiqué dans la prescription.";
  throw build(CdcSvRulePrescriptionException, invoice, null, message + getPrescriptionSummaryMessage(invoice));
}

function validateRegimeCodeExisting(invoices: readonly Invoice[], callback: CheckCallback): void {
  const regimeOf = (invoice: Invoice) => invoice.getAmo()?.RegimeCode ?? "";
  // The first invoice found is the one that the message is about; others with the same problem
  // come up at a later attempt.
  const invoice = invoices.find((other) => RegimeCodeHelper.isRegimeNoStillExisting(regimeOf(other)));
  if (!invoice) {
    callback(true);
    return;
  }
  // The entered type tells the message whether the regime came from a card.
  const isFromCard = isSecureInvoicing(invoice.SecureType);
  RegimeCodeHelper.showNoStillExistenceRegimeMessage(regimeOf(invoice), isFromCard, false, callback);
}

/** Only a care sheet on paper finds its fund without a recipient code. */
export function validateAmoRecipientCode(invoices: readonly Invoice[], callback: CheckCallback): void {
  // Compared with `false` because an invoice without an AMO gives undefined, and is passed over
  // here.
  const invoice = invoices.find(
    (other) => other.realSecureType !== SecureType.Paper && other.getAmo()?.isRecipientCode() === false,
  );
  // The invoice that was found has a fund, since the search called a method on it. The second half
  // of the next condition tells the compiler so.
  const fund = invoice?.getAmo();
  if (!invoice || !fund) {
    callback(true);
    return;
  }
  const paragraphs = [
    fund.getRecipientCodeNotFoundMessage(),
    isFseWithVitale(invoice.SecureType)
      ? "Invitez le patient à mettre sa carte Vitale à jour."
      : "Veuillez vérifier les codes indiqués dans la fiche AMO.",
  ];
  // Regimes without rules for finding the fund get two more explanations: the software's own table
  // or the patient's card may be out of date.
  if (RegimeCodeHelper.isNoDisposingRulesToDefineCaisseAndCentre(fund.RegimeCode ?? "")) {
    paragraphs.push(
      "La table de codification AMO n'est peut-être pas à jour dans les réglages du logiciel.",
      "La carte Vitale du patient n'est peut-être pas à jour.",
    );
  }
  showRefusal(paragraphs.join("\n\n"), "Organisme destinataire non trouvé", callback);
}

/**
 * The callback runs when the box is closed, not when it is shown, and says false. As a `const` it
 * exists once the module is loaded, which is early enough for the functions above that use it.
 */
const showRefusal = (message: string, title: string, callback: CheckCallback) =>
  showAndCallback(message, title, MessageBoxButtons.Ok, MessageBoxIcon.Error, () => callback(false));
