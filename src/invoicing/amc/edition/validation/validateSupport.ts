/*
 * Runs the checks on an edited support one after the other and hands the outcome to the caller.
 * The format, the contract type and the rights period come first, then the search for the insurer,
 * the formula, the answer about the prise en charge and the closed rights. The later ones may ask
 * the user, so each answers through a callback instead of returning. They work on the model's own
 * support, and some of them write to it: the formula may be dropped or put back, and missing
 * answers are filled in. Only a run that succeeds ties the formula to the support.
 */
import { isCndaMode } from "../../../../codes/runtime/isCndaMode.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../../foundation/messages/MessageBoxIcon.js";
import { setPropertyValue } from "../../../../foundation/model/Observable.js";
import type { AmcSupportBase } from "../../../../records/amc/support/AmcSupportBase.js";
import { toValidationResult } from "../../../../records/core/InputProblem.js";
import { type ValidateCallback, watchEntry } from "../../../../services/popups/inputsValidation.js";
import { globals } from "../../../../shared.js";
import type { EditAmcSupportModelBase as Model } from "../EditAmcSupportModelBase.js";
import { contractTypeProblem, formatProblem, pecResponseProblem, rightsPeriodProblem } from "./fieldChecks.js";
import { reportTo, runAndKeep } from "./outcomes.js";
import { reportOrganisation } from "./reportOrganisation.js";

/**
 * True lets the checks go on, and false ends them without a further message.
 */
type Answered = (goesOn: boolean) => void;

/** What a model's own validation runs before or after its own checks. */
export function validateSupport(model: Model, onValidated: ValidateCallback, restart: () => void): void {
  const support = model.amcSupport;
  runAndKeep(
    model,
    [
      (report) => report(toValidationResult(formatProblem(support) ?? contractTypeProblem(support))),
      (report) => {
        // The period is brought up to date before its check, which would otherwise judge the one
        // from before the last entry.
        model.updateRightsPeriodFromUI();
        report(toValidationResult(rightsPeriodProblem(support, model.rightsPeriodMode)));
      },
      (report) => checkOrganisation(model, restart, reportTo(report)),
      (report) => checkFormula(model, reportTo(report)),
      (report) => checkPecResponse(support, report),
      (report) => confirmClosedRights(support, reportTo(report)),
    ],
    (result) => {
      // A failed run leaves the formula's Id and the convention as they were. On success they are
      // settled before the callback, which may save the support.
      if (result.success) tieFormula(model);
      onValidated(result);
    },
  );
}

/** Only a web page can import conventions, and the approval tests use insurers without any. */
function checkOrganisation(model: Model, restart: () => void, report: Answered): void {
  const { isInHtml } = globals.KelmConfig;
  const isReported = isInHtml && !isCndaMode() && model.isConventionRequired();
  // Taken before the search starts, so that a change of insurer made while the reply is awaited is
  // noticed.
  const isEdited = watchEntry(model.amcSupport, "Amc", "AmcId");
  // When the entry has changed, restart takes over and this run never reports, so its remaining
  // checks don't run. A failed search reports false even if the entry was edited.
  model.searchAmc((success, found) => {
    model.updateRightsPeriodFromUI();
    // What the user has changed meanwhile is neither checked nor searched.
    if (success && isEdited()) restart();
    else if (success && isReported && model.amcSupport.AmcId == null)
      reportOrganisation(model, found ?? [], restart, report);
    else report(success);
  });
}

/** A phone chooses the formula when it invoices. */
function checkFormula(model: Model, report: Answered): void {
  const { isInHtml } = globals.KelmConfig;
  // This has to precede the test for a missing formula: a dropped one must be asked for again, and
  // one that is put back must not.
  if (isInHtml) dropFormulaOfOther(model);
  if (!isInHtml || !isFormulaMissing(model)) {
    report(true);
    return;
  }
  showAndCallback(
    "La formule de calcul de la part complémentaire n'a pas été sélectionnée." +
      "\n\nSélectionnez-la dès à présent pour éviter de devoir le faire au moment de la facturation.\n\nQue désirez-vous faire ?",
    "Formule de calcul non indiquée",
    [
      { buttonText: "Sélectionner une formule de calcul", dialogResult: DialogResult.Yes },
      { buttonText: "Enregistrer sans formule", dialogResult: DialogResult.No },
      { buttonText: "Annuler", dialogResult: DialogResult.Cancel },
    ],
    MessageBoxIcon.Warning,
    (answer) => {
      // Selecting a formula also fails this validation, since the choice is made in the form and
      // validated anew. Only saving without a formula goes on.
      if (answer === DialogResult.Yes)
        globals.TheNotifier.info("Cliquez sur « Rechercher » pour sélectionner la formule.");
      report(answer === DialogResult.No);
    },
  );
}

/** It would price the new insurer's part without a question. It returns with the number of its own. */
function dropFormulaOfOther({ amcSupport, formerFormula: former }: Model): void {
  // For example, a formula chosen for 87654321 is cleared when 11112222 is validated, and is put
  // back when 87654321 is validated again.
  const isOfOther = former.payer !== amcSupport.getPayerKey();
  const shown = amcSupport.AmcSupportFormula;
  // The comparison is by identity, so a formula object other than the remembered one is left
  // alone.
  if (isOfOther && shown && shown === former.formula) {
    // Marks that the formula was emptied here. Without the mark, a support that has no formula for
    // another reason would be given the former one.
    former.isDropped = true;
    setPropertyValue(amcSupport, "AmcSupportFormula", null);
  } else if (!isOfOther && !shown && former.isDropped) {
    setPropertyValue(amcSupport, "AmcSupportFormula", former.formula);
  }
}

/**
 * A formula without a code counts as missing, just like none at all. One exemption is enough to
 * skip the question: a default formula, one selected in the Vitale, or none needed.
 */
const isFormulaMissing = (model: Model) =>
  model.allowAmcFormulaValidation &&
  !model.amcSupport.isDefaultAmcFormulaApplicable() &&
  !model.amcSupport.AmcSupportFormula?.FormulaCode &&
  !model.isAmcFormulaInVitaleSelected() &&
  !model.isAmcFormulaNotNeeded();

/**
 * Without a presentation there is nothing to check. With one, the origin of the response must be
 * given. The response itself is checked at once when it is this insurer's, and otherwise only
 * after the user has accepted a paper invoice.
 */
function checkPecResponse(support: AmcSupportBase, report: ValidateCallback): void {
  const checkResponse = () => report(toValidationResult(pecResponseProblem(support)));
  const answer = reportTo(report);
  if (!support.PecResponsePresentation) {
    // The server takes no missing answer.
    support.PecResponseByThisAmc ??= false;
    // Only null or undefined is replaced here, so a true given earlier stays.
    support.PecPeriodValid ??= false;
    answer(true);
  } else if (support.PecResponseByThisAmc == null) {
    // Both null and undefined stop here. The first element names the field that the problem
    // belongs to.
    const message = "Veuillez indiquer si la réponse de prise en charge est émise par cette complémentaire.";
    report(toValidationResult(["PecResponseByThisAmc", message, "Réponse requise"]));
  } else if (support.PecResponseByThisAmc) checkResponse();
  else confirmPaperInvoice((goesOn) => (goesOn ? checkResponse() : answer(false)));
}

/**
 * No is the default button, so confirming without reading doesn't move the invoice to paper.
 */
function confirmPaperInvoice(callback: Answered): void {
  showAndCallback(
    "Comme la réponse de prise en charge n'est pas émise par cette complémentaire, la facture sera établie en mode Papier.\n\nDésirez-vous poursuivre ?",
    "Etablir la facture en mode Papier ?",
    MessageBoxButtons.YesNo,
    MessageBoxIcon.Warning,
    (answer) => callback(answer === DialogResult.Yes),
    MessageBoxDefaultButton.Button2,
  );
}

/**
 * Comes last, so the user is asked only about a support that has passed everything else. It relies
 * on the rights period updated after the search.
 */
function confirmClosedRights(support: AmcSupportBase, report: Answered): void {
  if (support.RightsPeriodOpened) {
    report(true);
    return;
  }
  showAndCallback(
    "Les droits ne sont pas ouverts.\n\nDésirez-vous tout de même enregistrer ?",
    "Droits non ouverts",
    MessageBoxButtons.YesNo,
    MessageBoxIcon.Question,
    (answer) => report(answer === DialogResult.Yes),
  );
}

/** A formula is stored under its support's identifier. A convention is only worth keeping with a formula. */
function tieFormula(model: Model): void {
  // With a support S1, the formula gets the Id S1 and AmcSupportFormulaId becomes S1. Without a
  // formula the reference is null, and the convention is cleared unless the formula is in the
  // Vitale.
  const support = model.amcSupport;
  const formula = support.AmcSupportFormula;
  if (formula) formula.Id = support.Id;
  else if (!model.isAmcFormulaInVitaleSelected()) support.SelectedConventionCompositeKey = "";
  // Reads the Id that was just set, so it can't move above that assignment.
  support.AmcSupportFormulaId = formula?.Id ?? null;
}
