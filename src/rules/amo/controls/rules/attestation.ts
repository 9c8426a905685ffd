/*
 * Checks that an invoice holds the AMO cover data that its mode calls for. What is required
 * depends on the risk, the mode and whether the cover is taken from the card; the cover text and
 * the supporting document are required separately. The first gap found is thrown as a failure
 * about the prescription, and the user is asked nothing here.
 */
import { AmoRightsDocumentType } from "../../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../../codes/amo/RiskType.js";
import { SpecialityCodeHelper } from "../../../../codes/people/professionals/SpecialityCodeHelper.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import { isDegradedInvoicing, isFseWithVitale } from "../../../../codes/secureTypes/secureTypeRequirements.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import type { AmoSupport } from "../../../../records/amo/support/AmoSupport.js";
import { describePrescription } from "../../loop/describePrescription.js";
import { SchemaST } from "../../rates/SchemaST.js";
import type { Control } from "../Control.js";
import { prescriptionFailure } from "../failures.js";

/** The situation that the card gives suits the risk; the rate schema knows the situations. */
export function r18({ tables, invoice }: Control): void {
  new SchemaST(tables).regle_R18(invoice);
}

/** What the card would tell has to be entered where it isn't used. */
export function r33bis(control: Control): void {
  const { invoice } = control;
  const isDegraded = isDegradedInvoicing(invoice.SecureType);
  // A degraded invoice counts as covered by the card only if it was set to reuse the card's cover.
  const isCardCoverage = isFseWithVitale(invoice.SecureType) || (isDegraded && invoice.useVitaleCoverage);
  // A degraded invoice for disease that reuses the card's cover needs no cover text, but goes on
  // because it still needs a document. A work accident outside the degraded mode needs neither and
  // leaves at the next line.
  const needsCoverage = invoice.RiskType === RiskType.Disease && !isCardCoverage;
  if (!needsCoverage && !isDegraded) return;

  const support = invoice.AmoSupport;
  if (!support) {
    const message = `En mode non sécurisé, il faut saisir des données d'attestation AMO dans la prescription${describePrescription(invoice)}.\n\nVeuillez saisir ces informations dans l'onglet AMO de la prescription.`;
    throw prescriptionFailure(invoice, "Pas de données d'attestations AMO", message);
  }
  if (needsCoverage) checkCoverageText(control, support);
  // A document type that was never set counts as `None` and fails too.
  if (isDegraded && (support.AmoRightsDocumentType ?? AmoRightsDocumentType.None) === AmoRightsDocumentType.None) {
    const message = "La pièce justificative de la couverture AMO n'a pas été sélectionnée dans la prescription.";
    throw prescriptionFailure(invoice, "Couverture AMO requise", message);
  }
}

function checkCoverageText({ tables, invoice }: Control, { AmoCoverageText: text, Amo: fund }: AmoSupport): void {
  // An empty text fails only in the degraded mode; in the other modes the next test lets it
  // through.
  if (!text && isDegradedInvoicing(invoice.SecureType)) {
    throw prescriptionFailure(invoice, "R33bis", "La couverture AMO n'a pas été sélectionnée dans la prescription.");
  }
  const regime = fund?.RegimeCode;
  // This and the next test leave without a failure where there is no text or no regime to judge.
  if (invoice.SecureType === SecureType.HadSsiad || Strings.isNullOrWhiteSpace(text)) return;
  if (Strings.isNullOrWhiteSpace(regime) || tables.amoCoverages.some((row) => row.isCoverageForRegimeCode(regime)))
    return;
  const message = `La couverture AMO sélectionnée dans la prescription${describePrescription(invoice)} ne correspond pas au régime d'affiliation.\n\nVeuillez re-sélectionner la couverture AMO dans la prescription.`;
  throw prescriptionFailure(invoice, "Couverture AMO inconnue", message);
}

/** None of the professions that come this far may use the mode. */
export function r33({ invoice }: Control): void {
  // Only this one mode fails, whatever the speciality: that is read just for the message.
  if (invoice.SecureType !== SecureType.SV_Sans_Vitale) return;
  const message = `Le mode de sécurisation <strong>SESAM sans Vitale</strong> n'est pas autorisé pour la spécialité <strong>${SpecialityCodeHelper.toText(invoice.getHpHolderSpecialityCode())}</strong>.`;
  throw prescriptionFailure(invoice, "R33", message);
}
