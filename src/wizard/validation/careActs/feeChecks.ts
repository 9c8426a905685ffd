/*
 * Checks the money side of an act: its invoicing ratio, its excess amount and its cost qualifier,
 * which restrict one another. The ratio is normalized first, since that step may rewrite what the
 * compatibility check reads. After that the fields are only read, and a forbidden combination is
 * reported on the field the user has to change. HN acts take a separate path for the amount,
 * because what is optional elsewhere is compulsory for them. The patient's AME narrows amounts and
 * qualifiers further.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { QualifierCode, QualifierCodeHelper } from "../../../codes/acts/QualifierCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { RatioHelper } from "../../../codes/acts/RatioHelper.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { type Finding, failure, type ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { cotationOf, type EnteredCare, enteredAt, enteredAtInBold } from "./EnteredCare.js";
import { notAtTheOffice } from "./entryChecks.js";
import { leadToFeeCell } from "./leadToFeeCell.js";

const { ExigenceMalade, DeplacementNonPrescrit, ActeGratuit, NonRemboursableAMO } = QualifierCode;

const incompatibleQualifier = "Qualificatif de dépense incompatible";
const forbiddenQualifier = "Qualificatif de dépense non autorisé";

/**
 * A missing amount counts as 0. Any other value is an excess, whatever its sign.
 */
const hasExcess = (care: TreatmentCare): boolean => (care.ExcessAmount ?? 0) !== 0;

/** Makes the flag and the ratio agree. The flag wins, but not over an act that isn't to be invoiced. */
export function normalizeInvoicingRatio({ care }: EnteredCare): null {
  // With the flag set and a forced ratio, an act to invoice gets the automatic ratio back, whereas
  // one not to invoice keeps its ratio and loses the flag. With the flag unset and an automatic
  // ratio, the flag is set.
  const isAutomatic = RatioHelper.isAutomaticRatio(care.InvoicingRatio);
  if (care.AutomaticInvoicingRatio && !isAutomatic && care.isToInvoice()) {
    setPropertyValue(care, "InvoicingRatio", Ratio.Automatic);
  } else setPropertyValue(care, "AutomaticInvoicingRatio", isAutomatic);
  // Never objects. The null lets this step sit in the same list as the checks.
  return null;
}

export function validateInvoicingRatioCompatibility({ care }: EnteredCare): Finding {
  const { InvoicingRatio: ratio, AllowanceCode: code } = care;
  // Comes before the rules on free acts, so an HN act forced to free is told to go back to the
  // automatic ratio, not to remove its amount.
  if (care.isHn() && !RatioHelper.isAutomaticRatio(ratio)) {
    return failure(
      "InvoicingRatio",
      `Le forçage de la règle de facturation ne peut pas être appliqué pour un acte « ${code} ».\n\n` +
        `Veuillez sélectionner la règle de facturation « ${RatioHelper.toText(Ratio.Automatic)} ».`,
      "Règle de facturation incompatible",
    );
  }
  // From here on the act is forced to free, which leaves no room for a qualifier or an excess.
  // With both present the qualifier is reported first, and the amount only once the qualifier is
  // gone.
  if (ratio !== Ratio.Free) return null;
  const ratioText = RatioHelper.toText(ratio, care.AutomaticInvoicingRatio, AllowanceCode.isBsxCode(code));
  const notOnFreeAct = `ne peuvent pas être appliqués pour un acte dont la règle de facturation a été forcée à « ${ratioText} ».\n\n`;
  if (care.CostQualifier) {
    return failure(
      "CostQualifier",
      `Les qualificatifs de dépenses ${notOnFreeAct}Veuillez enlever le qualificatif de dépense « ${care.CostQualifier} ».`,
      incompatibleQualifier,
    );
  }
  if (!hasExcess(care)) return null;
  return failure(
    "ExcessAmount",
    `Les dépassements d'honoraires ${notOnFreeAct}Veuillez enlever le montant du dépassement d'honoraire de ${care.getExcessAmountText()} €.`,
    "Dépassement d'honoraires incompatible",
  );
}

const refuseAmount = (title: string, message: string) => failure("ExcessAmount", message, title);

const nameAct = (checked: EnteredCare): string => `l'acte « ${cotationOf(checked)} »${enteredAt(checked.care)}`;

const nameQualifier = (checked: EnteredCare): string =>
  `qualificatif de dépense <strong>${QualifierCodeHelper.toSelectedItemText(checked.care.CostQualifier)}</strong> de l'acte <strong>${cotationOf(checked)}</strong>${enteredAtInBold(checked.care)}`;

export function validateExcessAmount(checked: EnteredCare, callback: ValidateCallback): Finding {
  const { care, prescription } = checked;
  const qualifier = care.CostQualifier;
  // HN acts leave first because the rule on a missing amount differs: an ordinary act may have
  // none, an HN act may not.
  if (care.isHn()) return validateHnFee(checked, callback);
  if (!hasExcess(care)) {
    // These two qualifiers stand for an excess, so they can't go without an amount. With another
    // qualifier, or none, a zero amount is fine.
    if (qualifier !== ExigenceMalade && qualifier !== DeplacementNonPrescrit) return null;
    return refuseAmount(
      "Montant du dépassement requis",
      `Le montant du dépassement d'honoraires doit être indiqué pour le ${nameQualifier(checked)}.`,
    );
  }
  if (qualifier === ActeGratuit) {
    return refuseAmount(
      "Montant du dépassement erroné",
      `Le montant du dépassement d'honoraires doit être 0 pour le qualificatif de dépense « Gratuit » de ${nameAct(checked)}.`,
    );
  }
  // An excess with a qualifier passes here even under basic AME. validateQualifierCode, which runs
  // next, refuses every qualifier but ActeGratuit for such a patient, and ActeGratuit with an
  // amount was refused just above. Changing one of these rules without the others would let an
  // excess through.
  if (qualifier || !prescription.isAmeB()) return null;
  return refuseAmount(
    "Montant du dépassement interdit",
    "Les dépassements d'honoraires ne sont <strong>pas autorisés</strong> pour un patient bénéficiant de l'<strong>AME de base</strong>.",
  );
}

/** An act outside the nomenclature has no tariff: its excess amount is its whole fee. */
function validateHnFee(checked: EnteredCare, callback: ValidateCallback): Finding {
  const { care } = checked;
  const qualifier = care.CostQualifier;
  // An HN act may have no qualifier or NonRemboursableAMO, nothing else. This is tested before the
  // amount, so a wrong qualifier is reported even when the fee is missing too.
  if (qualifier && qualifier !== NonRemboursableAMO) {
    return refuseAmount(
      incompatibleQualifier,
      `Le qualificatif de dépense « ${qualifier} : ${QualifierCodeHelper.toText(qualifier)} » n'est pas autorisé pour la prestation « ${care.AllowanceCode} » de ${nameAct(checked)}.`,
    );
  }
  if (hasExcess(care)) return null;
  const refusal = refuseAmount(
    "Montant des honoraires requis",
    "Veuillez saisir le <b>montant</b> des honoraires souhaités pour la prestation <b>HN</b>.",
  );
  // The callback goes along because the message box may get a closing action of its own, which
  // then has to report the failure itself.
  return leadToFeeCell(refusal, callback);
}

export function validateQualifierCode(checked: EnteredCare): Finding {
  const { care, treatment, prescription } = checked;
  const qualifier = care.CostQualifier;
  if (!qualifier) return null;
  const refuse = (title: string, message: string) => failure("CostQualifier", message, title);
  // A qualifier outside the permitted list is refused first, whatever the place of care or the
  // patient's cover.
  if (!QualifierCodeHelper.getAllowanceAllowedOrderedQualifierCodes().includes(qualifier)) {
    return refuse(forbiddenQualifier, `Le ${nameQualifier(checked)} n'est pas autorisé.`);
  }
  if (qualifier === DeplacementNonPrescrit && treatment.CareLocation === CareLocationType.Cabinet) {
    return refuse(
      "Qualificatif de dépense incompatible avec le lieu d'exécution",
      `Le ${nameQualifier(checked)}${notAtTheOffice}`,
    );
  }
  const isAmeC = prescription.isAmeC();
  // Under basic AME only ActeGratuit passes. Under complementary AME only NonRemboursableAMO is
  // refused, which also hits an HN act that validateHnFee let through with it. Without AME nothing
  // is refused here.
  const isRefused = prescription.isAmeB() ? qualifier !== ActeGratuit : isAmeC && qualifier === NonRemboursableAMO;
  if (!isRefused) return null;
  return refuse(
    forbiddenQualifier,
    `Le qualificatif de dépense « ${qualifier} » de ${nameAct(checked)} n'est pas autorisé dans le cadre d'une AME ${isAmeC ? "complémentaire" : "de base"}.`,
  );
}
