/*
 * Validates the invoicing number, then has the user confirm those that are easily mistaken. The
 * exported checks that take a report callback answer through it, possibly well after they return,
 * as a database lookup or a question may come in between. They share the form: opening holds the
 * number to compare with, and confirmedNumbers remembers what the user vouched for, so that
 * validating again doesn't repeat a question. checkInvoicingNumber may also call restart in place
 * of report.
 */
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { SpecialityCodeHelper } from "../../../codes/people/professionals/SpecialityCodeHelper.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { isTestNumber } from "../../../foundation/identifiers/Checker.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import {
  type Finding,
  failure,
  questionBox,
  silentFailure,
  success,
  type ValidateCallback,
  watchEntry,
} from "../../../services/popups/inputsValidation.js";
import { checkExistenceInDatabase } from "../../../services/professionals/HpManager.js";
import { globals } from "../../../shared.js";
import type { HpEditionViewModel } from "../HpEditionViewModel.js";

const { Yes, No, Ok, Cancel } = DialogResult;

/** Null where the number's category has several specialities, or where it has no category ("2A6..."). */
export function specialityOfNumber(hp: Hp): SpecialityCode | null {
  // None covers both cases, and null lets callers fall back with ??.
  const speciality = CategoryCodeHelper.toSpecialityCode(CategoryCodeHelper.getCategoryCode(hp));
  return speciality === SpecialityCode.None ? null : speciality;
}

/** A substitute may have another speciality (approval test 1.03), and so may a test card. */
export const mustHaveSoftwareSpeciality = (hp: Hp): boolean => hp.isTitular() && !isTestNumber(hp.InvoicingNumber);

/** A number that is there is always checked, even where it is optional. */
export function checkInvoicingNumber(
  { model, opening }: HpEditionViewModel,
  report: ValidateCallback,
  restart: () => void,
): void {
  // What can be judged from the record comes first, so the database is asked only about a number
  // without a problem that differs from the opening one.
  const problem = findProblem(model);
  if (problem) report(problem);
  else if (!model.hasInvoicingNumber() || model.InvoicingNumber === opening.InvoicingNumber) report(success());
  else lookUpNumber(model, report, restart);
}

function lookUpNumber(model: Hp, report: ValidateCallback, restart: () => void): void {
  // Must be set up before the lookup starts, so that isEdited() can tell whether the entry changed
  // while the answer was awaited.
  const isEdited = watchEntry(model);
  checkExistenceInDatabase(model, (isFree) => {
    // A number already taken stops the validation with no message from here. If it is free but the
    // record was edited meanwhile, earlier results no longer fit the entry, so everything starts
    // again and report isn't called in this run.
    if (!isFree) report(silentFailure());
    else if (isEdited()) restart();
    else report(success());
  });
}

function findProblem(hp: Hp): Finding {
  const refuse = (message: string, title: string) => failure("InvoicingNumber", message, title);
  if (!hp.hasInvoicingNumber()) {
    // Having no number is a problem only where the invoicing context is required.
    if (!hp.isInvoicingContextInfosRequired()) return null;
    return refuse("Veuillez renseigner le numéro de facturation.", "N° de facturation requis");
  }
  if (!hp.isInvoicingNumberValid()) {
    return refuse("Le numéro de facturation est incomplet ou incorrect.", "N° de facturation incorrect");
  }
  const { specialityCode } = globals.KelmConfig;
  // With software for nurses, a number whose category means MasseurKine alone is refused. A
  // category with several specialities gives null, which is replaced by the software's own
  // speciality and so passes.
  if (!mustHaveSoftwareSpeciality(hp) || (specialityOfNumber(hp) ?? specialityCode) === specialityCode) return null;
  // A number read from a card isn't to be retyped, hence the different advice.
  const remedy = hp.SmartcardRead
    ? "Veuillez lire une autre CPS ou sélectionner une autre situation de facturation."
    : "Veuillez saisir un autre numéro de facturation.";
  return refuse(
    `Le code catégorie intégré dans le numéro de facturation ne correspond pas à la spécialité ${SpecialityCodeHelper.toTextWithCode(specialityCode)} gérée par le logiciel.\n\n${remedy}`,
    "N° de facturation incohérent",
  );
}

/** Whether a valid number came with this editing, and the user hasn't vouched for it yet. */
function isUnconfirmed({ model, opening }: HpEditionViewModel, confirmed: string | null | undefined): boolean {
  // An invalid number is never put to the user for confirmation. Only the last confirmed number is
  // remembered: after confirming A and then B, going back to A asks again, unless an existing
  // record opened with A. For a new record the opening number doesn't count.
  const number = model.InvoicingNumber;
  return (
    model.isInvoicingNumberValid() && number !== confirmed && (model.isNew() || number !== opening.InvoicingNumber)
  );
}

/**
 * The number is escaped because the sentence is markup.
 */
const youIndicated = (hp: Hp) =>
  `Vous avez indiqué le n° de facturation « <strong>${escapeText(hp.InvoicingNumber)}</strong> »`;

/** An ADELI number passes for an invoicing number, and gets every invoice rejected. Approval test 3.52 forbids asking. */
export function confirmSubstituteNumber(form: HpEditionViewModel, report: ValidateCallback): void {
  const { model, confirmedNumbers } = form;
  // A number read from a card raises no question here, unlike in confirmHealthCenterNumber.
  const isTyped = model.isSubstitute() && !model.SmartcardRead && isUnconfirmed(form, confirmedNumbers.ofSubstitute);
  if (!isTyped || isCndaMode()) {
    report(success());
    return;
  }
  // Keeping and erasing the number both end here and let the validation go on. Erasing passes an
  // empty text, remembered as null, so a number typed later will be asked about.
  const settle = (number: string) => {
    confirmedNumbers.ofSubstitute = number || null;
    form.setModel("InvoicingNumber", number);
    report(success());
  };
  showAndCallback(
    questionBox({
      title: "Avertissement !",
      message: substituteWarning(model),
      icon: MessageBoxIcon.Information,
      buttons: [
        textButton("Je confirme que c'est un n° de facturation", Yes),
        textButton("Je veux effacer le n° indiqué", Ok),
        textButton("Annuler", Cancel),
      ],
      answers: {
        // Yes keeps the number as it stands when the button is pressed. Ok belongs to the erasing
        // button, not to agreement, and Cancel alone stops the validation.
        [Yes]: () => settle(model.InvoicingNumber ?? ""),
        [Ok]: () => settle(""),
        [Cancel]: () => report(silentFailure()),
      },
    }),
  );
}

function substituteWarning(hp: Hp): string {
  const withoutPractice =
    "Or, à ce jour, un(e) remplaçant(e) n'ayant pas de cabinet, n'a pas de n° de facturation mais uniquement un n° ADELI.";
  // The parts are joined by blank lines. For a health centre the sentence on having no practice is
  // spread from an empty array, which leaves four parts instead of five and no gap in the text.
  return [
    `${youIndicated(hp)} pour un professionnel de type « <strong>${hp.getExecutePracticeModeText()}</strong> ».`,
    ...(CategoryCodeHelper.isHealthCenter(hp) ? [] : [withoutPractice]),
    "Si ce numéro est plutôt un n° ADELI ou FINESS, vous devez l'effacer sinon toutes les factures établies seront rejetées.\n" +
      "En effet, un n° ADELI ou FINESS n'est pas reconnu comme étant un n° de facturation par les systèmes informatiques de la sécurité sociale traitant les factures.",
    "En cas de doute, vous devez effacer le n° indiqué.",
    "Que désirez-vous faire ?",
  ].join("\n\n");
}

/** Also where a card gave the number. */
export function confirmHealthCenterNumber(form: HpEditionViewModel, report: ValidateCallback): void {
  const { model, confirmedNumbers } = form;
  // Employees of a centre aren't asked, as only the titular record stands for the centre itself.
  // isCndaMode isn't consulted, so the question also appears in the approval tests.
  const isHealthCenter = model.isTitular() && CategoryCodeHelper.isHealthCenter(model);
  if (!isHealthCenter || !isUnconfirmed(form, confirmedNumbers.ofHealthCenter)) {
    report(success());
    return;
  }
  // Taken before the question opens, so that the number remembered is the one the user was shown.
  const number = model.InvoicingNumber;
  // The record already holds the number, so confirming only remembers it. Declining reports a
  // silent failure, and the question returns at the next validation if the number is still there.
  const confirm = () => {
    confirmedNumbers.ofHealthCenter = number;
    report(success());
  };
  showAndCallback(
    questionBox({
      title: "Confirmation du n° de facturation",
      message:
        `${youIndicated(model)} pour le centre de soins « <strong>${escapeText(model.getFriendlyFullName())}</strong> ».\n\n` +
        "Veuillez vérifier, par exemple sur les feuilles de soins Papier, que c'est bien le bon n° de facturation.\n\n" +
        "Confirmez-vous ce n° pour ce centre de soins ?",
      icon: MessageBoxIcon.Information,
      buttons: [
        textButton(`Oui, je confirme que le n° ${number} est bien celui de ce centre de soins`, Yes),
        textButton("Annuler", No),
      ],
      answers: { [Yes]: confirm, [No]: () => report(silentFailure()) },
    }),
  );
}
