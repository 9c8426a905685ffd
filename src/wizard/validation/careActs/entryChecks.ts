/*
 * Checks the fields entered for one act, apart from its fees. A check returns null when it has no
 * objection, or else a failure that names the field to correct, with a message and a title. They
 * read the act without assigning to it, so a restarted run can simply repeat them. Most run early,
 * in an order where the allowance code is known to be filled in before the coefficient and
 * increase checks use it, while the extra visits and the passages are checked at the end of the
 * run, after the forcings.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { CareLocationTypeHelper } from "../../../codes/prescriptions/CareLocationTypeHelper.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { AllowanceDiverse } from "../../../records/acts/allowances/AllowanceDiverse.js";
import * as AllowanceHelper from "../../../records/acts/lookups/AllowanceHelper.js";
import { type Finding, failure } from "../../../services/popups/inputsValidation.js";
import { coefficientOf, cotationOf, type EnteredCare, enteredAt, hourText } from "./EnteredCare.js";

/**
 * The BDK is optional, but once there it needs both a date and a type. With both missing, the date
 * is reported first.
 */
export function validateBDK({ care: { BDK } }: EnteredCare): Finding {
  if (!BDK) return null;
  if (Dates.isNullOrEmpty(BDK.InvoicingDate)) {
    return failure("BDK.InvoicingDate", "La date du BDK doit être renseignée", "Date du BDK requise");
  }
  // The comparison with null also catches undefined, yet lets a type whose value is 0 count as
  // filled in.
  return BDK.Type == null ? failure("BDK.Type", "Le type de BDK doit être renseigné.", "Type de BDK requis") : null;
}

/** Sessions get their hours from the agenda, and so do the acts of a physiotherapist. */
export function validateHour(checked: EnteredCare): Finding {
  const { care, treatment, date } = checked;
  if (hourText(care)) return null;
  const refuse = (message: string) => failure("Hour", message, "Heure de passage requise");
  const line = `<strong>ligne n° ${care.LineNumber ?? ""}</strong>`;
  // Tested before the exemptions below, so a BDK needs its hour even where other acts may go
  // without one.
  if (care.BDK) return refuse(`L'heure pour le bilan diagnostic kinésithérapique doit être indiquée à la ${line}.`);
  if (eSpecialityCodeHelper.isLikeKine() || treatment.isRdvCareDurationType()) return null;
  // This check runs before validateSelectedNgap, so there may be no NGAP act to name yet. The act
  // is then left out and the line number alone tells the user where to look.
  const act = care.getNullableCareInfo(date)?.Quantity ? ` pour l'acte <strong>${cotationOf(checked)}</strong>` : "";
  return refuse(
    `L'heure de passage doit être indiquée à la ${line}${act}.\n\nSinon, <strong>enlevez</strong> cette ligne.`,
  );
}

const forTheAct = ({ care }: EnteredCare): string => enteredAt(care, "pour l'acte saisi");

export const validateSelectedNgap = (checked: EnteredCare): Finding =>
  checked.care.ngap
    ? null
    : failure("ngap", `L'acte NGAP à exécuter doit être indiqué${forTheAct(checked)}.`, "Acte NGAP requis");

/** Ends the refusal of what only a visit at home can carry. */
export const notAtTheOffice =
  ` n'est pas compatible avec le lieu prescrit <strong>${CareLocationTypeHelper.toText(CareLocationType.Cabinet)}</strong> sélectionné.\n\n` +
  `Pour corriger, sélectionnez par exemple le lieu <strong>${CareLocationTypeHelper.toText(CareLocationType.Gratuit)}</strong>.`;

/**
 * Goes from the code itself to what surrounds it: a missing code, a travel code used as the act's
 * own, an IFI code at the office, and last an HN act for a patient under basic AME.
 */
export function validateAllowanceCode(checked: EnteredCare): Finding {
  const { care, treatment, prescription, context } = checked;
  const code = care.AllowanceCode;
  const refuse = (title: string, message: string) => failure("AllowanceCode", message, title);
  if (!code) return refuse("Code Prestation requis", `Le code « Prestation » doit être indiquée${forTheAct(checked)}.`);
  if (AllowanceHelper.isTravelAllowanceCode(context, code)) {
    return refuse(
      "Code Prestation interdit",
      `Le code « ${escapeText(code)} » est interdit comme clé de prestation d'acte.`,
    );
  }
  // Only the office is refused. Any other care location passes, and so does one that isn't set.
  if (AllowanceCode.isIfiCode(code) && treatment.CareLocation === CareLocationType.Cabinet) {
    return refuse(
      "Acte incompatible avec le lieu d'exécution",
      `L'acte de prestation <strong>${code}</strong>${notAtTheOffice}`,
    );
  }
  // Both conditions are needed for the refusal: an HN act passes for other patients, and other
  // acts pass here under basic AME.
  if (!care.isHn() || !prescription.isAmeB()) return null;
  return refuse(
    `Acte ${code} interdit`,
    `Un acte de type <strong>${code}</strong> n'est <strong>pas autorisé pour</strong> un patient bénéficiant de l'<strong>AME de base</strong>.`,
  );
}

export function validateCoefficient(checked: EnteredCare): Finding {
  const { care } = checked;
  const coefficient = coefficientOf(checked);
  // Zero is treated as not entered, so it gets the "required" refusal for every kind of act, HN
  // included.
  if (coefficient === 0) {
    return failure("Coefficient", `Le coefficient doit être indiqué${forTheAct(checked)}.`, "Coefficient requis");
  }
  // An HN act with coefficient 2 is refused and with 1 it passes. For other acts a 2 passes here,
  // and checkCoefficientForcing looks at it later in the run.
  if (!care.isHn() || coefficient === 1) return null;
  return failure(
    "Coefficient",
    `Pour une prestation ${care.AllowanceCode}, le coefficient${enteredAt(care, "de l'acte saisi")} doit avoir la valeur 1.`,
    "Coefficient incorrect",
  );
}

/**
 * Picks the column of the allowance row that answers for the increase. Boolean turns a column
 * without a value into "not allowed".
 */
const isIncreaseAllowed = chooseBy<string, boolean, [row: AllowanceDiverse]>("svEnums.FixedIncreaseCode", {
  [FixedIncreaseCode.Night]: (row) => Boolean(row.CompatibleWithNight),
  [FixedIncreaseCode.PublicHoliday]: (row) => Boolean(row.CompatibleWithPublicHoliday),
});

export function validateFixedIncrease({ care, treatment, context }: EnteredCare): Finding {
  const { IncreaseCode, AllowanceCode: code } = care;
  // A passage of a nursing package may be at night, whatever the table says.
  if (!IncreaseCode || (care.isNightFixedIncrease() && AllowanceCode.isBsxCode(code))) return null;
  // The row for the act's code says which increases go with it.
  const row = AllowanceHelper.getAllowanceDiverse(context.allowanceDiverses, code);
  // Without a row there is no column to read, so the check of the required data for this code and
  // speciality gives the answer instead.
  if (!row) return AllowanceHelper.checkAllowanceRequiredDatas(context, code, treatment.getSpecialityCode(), null);
  if (isIncreaseAllowed(IncreaseCode, row)) return null;
  return failure(
    "IncreaseCode",
    `La majoration « ${FixedIncreaseCode.toText(IncreaseCode)} » n'est pas compatible avec la prestation « ${escapeText(code)} »${enteredAt(care, "saisie")}.`,
    "Majoration incompatible",
  );
}

export function validateExtraVisitCount({ care, treatment }: EnteredCare): Finding {
  // A missing count is read as 0 and passes. A count of -1 is refused wherever the care takes
  // place, while 2 passes only when care at home is prescribed.
  const count = care.ExtraVisitCount ?? 0;
  if (count < 0) {
    return failure(
      "ExtraVisitCount",
      "Veuillez saisir un nombre de visites supplémentaires supérieure ou égale à 0.",
      "Nombre de visites supplémentaires négatif.",
    );
  }
  if (count === 0 || CareLocationTypeHelper.isCareAtHomePrescribed(treatment)) return null;
  return failure(
    "ExtraVisitCount",
    "Pour compter des visites de contrôle supplémentaires,vous devez indiquer que les soins sont exécutés à domicile.\n\n" +
      "Sinon, n'indiquez pas de visite supplémentaire.",
    "Nombre de visites supplémentaires incohérent.",
  );
}

export function validateCounting({ care }: EnteredCare): Finding {
  const code = care.AllowanceCode;
  // A missing number of passages is read as 0, which the general rule below reports as required
  // rather than as negative.
  const counting = care.Counting ?? 0;
  const refuse = (title: string, message: string) => failure("Counting", message, title);
  // These codes have an upper limit: 1 passes and 2 is refused. They return here, so the minimum
  // below doesn't apply to them.
  if (AllowanceCode.isIfx(code) || AllowanceCode.isIkx(code)) {
    if (counting <= 1) return null;
    return refuse(
      "Valeur du nombre de passages des soins incorrecte.",
      `Pour une prestation ${code}, veuillez saisir un nombre de passages de soins égal à 1.`,
    );
  }
  // For the remaining codes 1 is the least: 3 passes, 0 asks for the number, and -1 is refused as
  // negative.
  if (counting > 0) return null;
  return counting === 0
    ? refuse("Nombre de passages de soins requis", "Veuillez saisir le nombre de passages de soins.")
    : refuse(
        "Nombre de passages de soins négatif",
        "Veuillez saisir un nombre de passages de soins supérieur ou égale à 1.",
      );
}
