/*
 * Puts the checks and offers for a professional's form in order and adapts them to the shape that
 * the validation takes. Plain checks on the record are grouped into steps by `inTurn`; the others
 * receive the whole form and answer through `report`, at once or after a server call or a
 * question. A step that finds its answer outdated calls `restart` in place of `report`.
 */
import * as Strings from "../../../foundation/texts/Strings.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import { PublicHoliday } from "../../../records/planning/holidays/PublicHoliday.js";
import {
  type Finding,
  failure,
  firstFailure,
  type Step,
  silentFailure,
  success,
  type ValidateCallback,
  watchEntry,
} from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";
import type { HpEditionViewModel } from "../HpEditionViewModel.js";
import { isPersonChanged, isSignatureChanged } from "../OpeningValues.js";
import { identityChecks } from "./identityChecks.js";
import { invoicingContextChecks } from "./invoicingContextChecks.js";
import { checkInvoicingNumber, confirmHealthCenterNumber, confirmSubstituteNumber } from "./invoicingNumberChecks.js";
import { offerFeature } from "./offerFeature.js";
import { checkMailboxChange, offerMailbox, offerScor } from "./teletransmissionChecks.js";

/** `restart` begins the whole validation again, in place of the report. */
type FormStep = (form: HpEditionViewModel, report: ValidateCallback, restart: () => void) => void;

/**
 * Makes one step out of several checks. Each is wrapped in a function, so `firstFailure` decides
 * when it runs, and the model is read when the step runs, not when the list is built.
 */
const inTurn =
  (checks: readonly ((hp: Hp) => Finding)[]): FormStep =>
  ({ model }, report) =>
    report(firstFailure(...checks.map((check) => () => check(model))));

/** What blocks the record comes before what is only offered. */
const steps: readonly FormStep[] = [
  inTurn(identityChecks),
  confirmSubstituteNumber,
  checkInvoicingNumber,
  confirmHealthCenterNumber,
  inTurn(invoicingContextChecks),
  offerScor,
  offerMailbox,
  checkMailboxChange,
  checkExistingSubstitute,
  offerSignature,
  offerRegionalHolidays,
];

/**
 * Only binds the form and `restart` to each step, in the same order; no check runs until the
 * returned step is called.
 */
export const validationSteps = (form: HpEditionViewModel, restart: () => void): Step[] =>
  steps.map((step) => (report) => step(form, report, restart));

/** A substitute with a card is known by their national number, as others are by their invoicing number. */
function checkExistingSubstitute(
  { model, opening }: HpEditionViewModel,
  report: ValidateCallback,
  restart: () => void,
): void {
  const number = model.NationalIdentificationNumber;
  // The request below carries no record id, so the server couldn't tell this record from another
  // one with the same number. A number unchanged since the opening is therefore not looked up.
  if (!model.isSubstituteWithCPS() || number === opening.NationalIdentificationNumber) {
    report(success());
    return;
  }
  const params = {
    _nationalIdentificationType: model.NationalIdentificationType,
    _nationalIdentificationNumber: number,
  };
  // Must be taken before the request leaves, so that an edit made while the server answers is
  // noticed.
  const isEdited = watchEntry(model);
  globals.KelmTools.Ajax.getItemResult({ url: "Hp/GetExistingSubstitute", params }, (result) => {
    // The report waits until the message has been shown, and is silent because that message
    // already told the reason.
    if (!result.isSuccess()) return result.showMessage(() => report(silentFailure()));
    // The answer is about the number that was sent. If the user has typed another one since,
    // neither this result nor those of the earlier steps can be relied on.
    if (isEdited()) return restart();
    // `== null` covers `undefined` as well: no existing record was found.
    if (result.Data == null) return report(success());
    const message = "Une fiche avec le même numéro d'identification national existe déjà.";
    report(failure("NationalIdentificationNumber", message, "Professionnel déjà en base de données"));
  });
}

function offerSignature(form: HpEditionViewModel, report: ValidateCallback): void {
  const { model, opening } = form;
  const isOtherPerson = isPersonChanged(model, opening);
  // The former person's signature mustn't stay on the record, but one that was replaced along with
  // the person is kept. This comes before the offer, whose condition reads `signatureExists()`.
  if (isOtherPerson && !isSignatureChanged(model, opening)) form.removeSignature();
  offerFeature(!model.isFictional() && !model.signatureExists() && (model.isNew() || isOtherPerson), report, {
    title: "Signature non numérisée",
    purpose:
      "La signature numérisée permet d'apposer votre signature automatiquement sur les feuilles de soins Papier que vous devez fournir notamment pour les factures non sécurisées.",
    need: "numériser votre signature",
    question: "Désirez-vous numériser votre signature ?",
    toDo: [
      "Signature",
      "Veuillez numériser votre signature en cliquant sur le bouton correspondant.",
      "Numérisation de la signature",
    ],
  });
}

function offerRegionalHolidays({ model }: HpEditionViewModel, report: ValidateCallback): void {
  const zipCode = model.Locality?.ZipCode;
  // Only a new record asks, and it needs an invoicing number or a zip code; either is enough.
  // `report` is then handed over, so nothing more may be reported here.
  if (model.isNew() && (model.hasInvoicingNumber() || !Strings.isNullOrWhiteSpace(zipCode))) {
    PublicHoliday.checkSpecificHolidaysActivationForInvoicingNumber(model.InvoicingNumber, zipCode, report);
  } else report(success());
}
