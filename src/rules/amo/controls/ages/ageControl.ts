/*
 * Decides whether a quotation such as AIS 3 may be invoiced at the patient's age, and builds the
 * warning shown when it may not. The quotation is matched to a link, the link names a related act,
 * and the beneficiary row of that act tells whether the age fits. A refusal carries a filled-in
 * copy of the link, from which the second function takes the message and title. Nothing here
 * records the user's answer: the callbacks given by the caller do.
 */
import { BeneficiaryTypeHelper } from "../../../../codes/people/patients/BeneficiaryType.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import { Exception } from "../../../../foundation/exceptions/Exception.js";
import { InvalidEnumException } from "../../../../foundation/exceptions/InvalidEnumException.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { iconHtml } from "../../../../foundation/messages/iconHtml.js";
import { MessageBoxDefaultButton } from "../../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../../foundation/messages/MessageBoxInfo.js";
import { required } from "../../../../foundation/objects/required.js";
import type { Allowance } from "../../../../records/acts/allowances/Allowance.js";
import type { AllowanceBeneficiary } from "../../../../records/acts/allowances/AllowanceBeneficiary.js";
import { getAllowance, getAllowanceBeneficiary } from "../../../../records/acts/lookups/rows.js";
import type { Patient } from "../../../../records/people/patients/Patient.js";
import { giveUpButton } from "../../loop/answerButtons.js";
import { LinkForControlActe } from "./LinkForControlActe.js";
import { linksForControlActePerPatientAge } from "./links.js";
import { ResultControlActe } from "./ResultControlActe.js";

const { Ok, Cancel } = DialogResult;

const missing = (what: string) =>
  new Exception(`Les informations ${what} n'ont pas été trouvées, veuillez en informer le service technique.`);

/** Whether a quotation may be used for the patient's age on the day of the care. */
export function isAutorizedForNgapUtilization(
  allowanceCode: string,
  coefficient: number,
  careDate: Date,
  beneficiaryRows: readonly AllowanceBeneficiary[] | null | undefined,
  allowances: readonly Allowance[] | null | undefined,
  patient: Patient | null | undefined,
): ResultControlActe {
  // Null tables throw even for a quotation that no link concerns. Empty arrays pass here and
  // matter only once a link has been found.
  if (!beneficiaryRows || !allowances) throw missing("nécessaires aux contrôles de l'utilisation des actes");
  const valid = new ResultControlActe(true);
  // Both code and coefficient must match exactly: AIS 3 finds a link, whereas AIS 4 finds none and
  // is accepted.
  const link = linksForControlActePerPatientAge.find(
    (other) => other.allowanceCode === allowanceCode && other.allowanceCoeficient === coefficient,
  );
  if (!link || !patient || !BeneficiaryTypeHelper.isDefined(patient.BeneficiaryType)) return valid;

  const relatedCode = link.relatedAllowanceCode;
  const related = getAllowance(allowances, relatedCode);
  if (!related) throw missing(`de la prestation ${relatedCode}`);
  // An age limit drawn from an act that does not apply on the day of the care would have no
  // ground, so the quotation stays valid.
  if (!related.isAllowanceApplicable(careDate)) return valid;

  const row = getAllowanceBeneficiary(
    beneficiaryRows,
    relatedCode,
    patient.BeneficiaryType,
    patient.Birthday,
    careDate,
  );
  if (!row) throw missing(`bénéficiaire de la prestation ${relatedCode}`);
  const birthday = patient.getBirthdayDate();
  // Refuses when both sides are equal. For AIS 3 the flag is true, so a patient whose age suits
  // BSA is refused; for DI 2.5 it is false, so a patient whose age does not suit BSA is refused.
  if (row.isAgeCompatible(birthday, careDate) !== link.allowApplication) return valid;
  const facts = {
    ageLimit: row.getAgeRangeText(),
    dateLimit: careDate,
    patient,
    age: Dates.getAge(birthday, careDate),
  };
  // The links are shared by all calls, so the facts of one patient go into a copy. Creating it
  // from the prototype keeps getMessage and getTitle, which a plain object spread would lose.
  return new ResultControlActe(false, Object.assign(Object.create(LinkForControlActe.prototype), link, facts));
}

/** The warning of a refusal, which the user may override. */
export function getMessageBoxInfoForAutorizationNgapUtilization(
  refusal: ResultControlActe,
  onContinue: () => void,
  onCancel?: (() => void) | null,
): MessageBoxInfo {
  // Only a refusal has a link, so callers must test isValid first.
  const link = required(refusal, "link");
  const buttons = [
    { buttonText: "Continuer quand même", dialogResult: Ok, htmlImage: iconHtml("warning") },
    giveUpButton("Annuler", Cancel),
  ];
  // Leaving out onCancel makes giving up do nothing, while an answer other than these two is an
  // error.
  const onAnswer = (answer: DialogResult) => {
    if (answer === Ok) onContinue();
    else if (answer === Cancel) onCancel?.();
    else throw new InvalidEnumException("KelmEnums.DialogResult", answer);
  };
  // This choice goes by position: the second button is the one that gives up, so reordering the
  // list above would change the default.
  const { Button2 } = MessageBoxDefaultButton;
  return new MessageBoxInfo(link.getMessage(), link.getTitle(), buttons, MessageBoxIcon.Warning, onAnswer, Button2);
}
