/*
 * Settles which beneficiary of a card is the patient, and leaves the card with that person alone.
 * The expected description narrows the list: a single match is taken at once, several open a view,
 * none brings up the message about a wrong card. A chosen beneficiary then goes through the
 * century question before the result is reported. The card itself is changed along the way, so the
 * order of these steps matters. A wish to retry is only reported, and reading the next card is
 * left to the caller.
 */
import { eSuccess } from "../../codes/runtime/eSuccess.js";
import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import { ArgumentNullException } from "../../foundation/exceptions/ArgumentNullException.js";
import { guarded } from "../../foundation/exceptions/guarded.js";
import { ButtonInfo, type IDialogResultTextButton } from "../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxDefaultButton } from "../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import { aCenturyLater } from "../../records/vitale/beneficiary/aCenturyLater.js";
import type { IBeneficiaryInfo } from "../../records/vitale/beneficiary/IBeneficiaryInfo.js";
import type { VitaleBeneficiaryGeneric } from "../../records/vitale/beneficiary/VitaleBeneficiaryGeneric.js";
import type { VitaleCard } from "../../records/vitale/insured/VitaleCard.js";
import { VitaleGeneric } from "../../records/vitale/insured/VitaleGeneric.js";
import { withoutWaitPopup } from "../../services/popups/withoutWaitPopup.js";
import { engine } from "../../shared.js";
import { checkAndUpdateBirthdayCentury } from "./birthdayCentury.js";

type Beneficiaries = VitaleBeneficiaryGeneric[] | null;
type Chosen = (success: boolean, beneficiaries: Beneficiaries) => void;
/** `Retry` asks for another card. */
type Outcome = eSuccess.Success | eSuccess.Canceled | eSuccess.Retry;

/** Finds the patient on a card, asking only where several beneficiaries fit. Without a description all of them do. */
export function selectVitaleBeneficiary(
  vitale: VitaleCard | null,
  expected: IBeneficiaryInfo | null,
  callback: (outcome: Outcome, beneficiaries: Beneficiaries) => void,
): void {
  if (!vitale) throw new ArgumentNullException("vitale", "Le paramètre vitale est null");
  const everybody = beneficiariesOf(vitale);
  // The test on the century in `report` is needed because a match may differ from the expected
  // birthday by a hundred years.
  const candidates = expected ? VitaleGeneric.matchBeneficiary(vitale, expected) : everybody;
  const refuse = () => askAboutWrongCard(vitale, expected?.description, (outcome) => callback(outcome, null));
  // Runs after the century question, so the birthday on the card is the one that the user kept or
  // corrected.
  const report: Chosen = (success, list) => {
    const birthday = vitale.VitaleBeneficiary?.Birthday;
    // With 05/05/2015 expected and 05/05/1915 confirmed, a century later equals the expected day
    // and the card is refused. Had the user corrected it to 2015, the comparison would fail and
    // the choice would succeed.
    if (!success || !expected || !birthday || aCenturyLater(birthday) !== expected.Birthday)
      return callback(success ? eSuccess.Success : eSuccess.Canceled, list);
    // The user has confirmed the century that was read, so this is an ancestor who shares the patient's day.
    vitale.VitaleBeneficiaries = list;
    // The list has to be back on the card by now, because `choose` has emptied it and the message
    // offers to show who is present.
    refuse();
  };
  const [first, second] = candidates;
  if (!first) refuse();
  else if (!second) choose(vitale, first, report);
  else {
    // The view takes its list from the card, so the card is narrowed first and the caller later
    // receives only these candidates. A single match skips this step, and its caller receives
    // everybody.
    vitale.VitaleBeneficiaries = candidates;
    selectBeneficiary(vitale, report);
  }
}

export function selectBeneficiary(vitale: VitaleCard, callback: Chosen): void {
  const views = engine.Factory.build().getShowUiManager();
  const ask = (onAnswered: Parameters<typeof views.openSelectBeneficiaryView>[1]) =>
    views.openSelectBeneficiaryView(vitale, onAnswered);
  withoutWaitPopup(ask, (success, beneficiary) => {
    // A host may answer with a position that the list doesn't have.
    if (success && beneficiary) choose(vitale, beneficiary, callback);
    else callback(false, null);
  });
}

/**
 * `onClosed` also runs when the view can't be opened, once the error has been dismissed, so
 * whoever waits for it isn't left hanging.
 */
export function showBeneficiaries(vitale: VitaleCard, onClosed: () => void): void {
  guarded(onClosed, [], (done) => engine.Factory.build().getShowUiManager().openShowBefeciariesView(vitale, done));
}

/**
 * Null and empty lists throw different exceptions, so the code after it can count on at least one
 * beneficiary.
 */
function beneficiariesOf({ VitaleBeneficiaries }: VitaleCard): VitaleBeneficiaryGeneric[] {
  const subject = "La propriété VitaleBeneficiaries de l'objet vitale";
  if (!VitaleBeneficiaries) throw new ArgumentNullException("vitale.VitaleBeneficiaries", `${subject} est null`);
  if (!VitaleBeneficiaries.length) throw new ArgumentException(`${subject} est un tableau vide`);
  return VitaleBeneficiaries;
}

/** The card goes into one patient's file, so it keeps that person alone; the caller gets the family. */
function choose(vitale: VitaleCard, beneficiary: VitaleBeneficiaryGeneric, callback: Chosen): void {
  // Set before the question, because `report` reads the birthday through this property. It is the
  // same object that the view corrects.
  vitale.VitaleBeneficiary = beneficiary;
  checkAndUpdateBirthdayCentury(beneficiary, () => {
    // Taken before the property is cleared, as this is the last moment when the card still holds
    // the list.
    const beneficiaries = vitale.VitaleBeneficiaries;
    vitale.VitaleBeneficiaries = null;
    callback(true, beneficiaries);
  });
}

const { Yes, No, Cancel } = DialogResult;

/**
 * The order matters: the default button is given by its position, the second one.
 */
const wrongCardButtons: IDialogResultTextButton[] = [
  { buttonText: "Lire une autre carte Vitale", dialogResult: Yes, htmlImage: ButtonInfo.getYesIconHtml() },
  { buttonText: "Consulter les bénéficiaires présents", dialogResult: No, htmlImage: ButtonInfo.getYesIconHtml() },
  { buttonText: "Annuler", dialogResult: Cancel, htmlImage: ButtonInfo.getCancelIconHtml() },
];

function askAboutWrongCard(
  vitale: VitaleCard,
  name: string | null | undefined,
  callback: (outcome: Outcome) => void,
): void {
  showAndCallback(
    `Le bénéficiaire <strong>${escapeText(name)}</strong> n'est <strong>pas présent</strong> sur la carte Vitale lue.` +
      "\n\nInsérez une autre carte Vitale dans le lecteur.",
    "Mauvaise carte Vitale",
    wrongCardButtons,
    MessageBoxIcon.Question,
    (answer) => {
      // Consulting the list ends the choice as cancelled and doesn't return to this message. An
      // answer other than Yes or No cancels too.
      if (answer === No) showBeneficiaries(vitale, () => callback(eSuccess.Canceled));
      else callback(answer === Yes ? eSuccess.Retry : eSuccess.Canceled);
    },
    MessageBoxDefaultButton.Button2,
  );
}
