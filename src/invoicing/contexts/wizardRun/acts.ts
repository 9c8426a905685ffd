/*
 * Gives the run's context its operations for entering acts: lookups by speciality, the list of
 * executing professionals, the first values of a new act and the check of its excess fee.
 * InvoiceStepContext takes the module in through WithOperations, so the functions reach each other
 * and the run's state through this and must be called on a context. The lookups get their tables
 * from getTreatmentEditingContext, which throws until these are loaded. checkAllowanceExcessAmount
 * needs no table and judges only the act it is given.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { QualifierCode, QualifierCodeHelper } from "../../../codes/acts/QualifierCode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { ValueTextTuple } from "../../../foundation/objects/ValueTextTuple.js";
import * as AllowanceHelper from "../../../records/acts/lookups/AllowanceHelper.js";
import { SingleTreatmentCare } from "../../../records/prescriptions/cares/SingleTreatmentCare.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { TreatmentCareBase } from "../../../records/prescriptions/cares/TreatmentCareBase.js";
import { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { globals } from "../../../shared.js";
import type { TreatmentEditingContext } from "../../referenceData/TreatmentEditingContext.js";
import type { InvoiceStepContext } from "./InvoiceStepContext.js";

const { ActeGratuit, DeplacementNonPrescrit, ExigenceMalade, NonRemboursableAMO } = QualifierCode;

/** For whoever can't work without the tables of act entry. */
export function getTreatmentEditingContext(this: InvoiceStepContext): TreatmentEditingContext {
  // Callers can use the result without a null check, but they mustn't run before
  // treatmentEditingContext has been set.
  if (this.treatmentEditingContext) return this.treatmentEditingContext;
  throw new InvalidOperationException("Les données pour la saisie de la prescription ne sont pas chargées.");
}

export function getHpHolderSpecialityCode(this: InvoiceStepContext): SpecialityCode {
  const code = this.hpHolder?.SpecialityCode;
  // The loose comparison catches a missing holder and a holder without a code. Like the explicit
  // None, both fall back on the speciality of the configuration.
  return code == null || code === SpecialityCode.None ? globals.KelmConfig.specialityCode : code;
}

export function getSpecilityPraticableAllowanceCodes(this: InvoiceStepContext): string[] {
  const tables = this.getTreatmentEditingContext();
  return AllowanceHelper.getSpecialityPraticableAllowanceCodes(tables, this.getHpHolderSpecialityCode());
}

export function getSpecilityIfdCodes(this: InvoiceStepContext): string[] {
  return AllowanceHelper.getSpecialityIfdCodes(this.getTreatmentEditingContext(), this.getHpHolderSpecialityCode());
}

export function isIfxAllowanceCode(this: InvoiceStepContext, code: string | null | undefined): boolean {
  return AllowanceHelper.isIfxAllowanceCode(this.getTreatmentEditingContext(), code);
}

/** A code that the speciality's table doesn't know may need a prior agreement. */
export function isAgreementRequirementPossible(
  this: InvoiceStepContext,
  care: TreatmentCareBase | null | undefined,
  applicationDate: Date,
): boolean {
  // Answered before any table is asked for, so a missing act is no error even while the tables
  // aren't loaded.
  if (!care) return false;
  // An act without a code is looked up in an empty list, which also spares it the exception for
  // tables that aren't loaded. It is then treated like a code that has no row.
  const rows = care.AllowanceCode ? this.getTreatmentEditingContext().allowanceSpecialities : [];
  const row = AllowanceHelper.getAllowanceSpeciality(rows, care.AllowanceCode, this.getHpHolderSpecialityCode());
  // The first argument is false only if a row exists and its AgreementRequired isn't exactly true.
  // A null in the row thus counts as not required, while a missing row counts as possible. The act
  // has the last word, with the date.
  return care.isAgreementRequirementPossible(!row || row.AgreementRequired === true, applicationDate);
}

export function getExcutingHps(this: InvoiceStepContext): ValueTextTuple<string | null>[] {
  const { executingHps } = this.getTreatmentEditingContext();
  // A professional without a full name stays in the list with an empty text.
  return executingHps.map(({ HpExecuteId, FullName }) => new ValueTextTuple(HpExecuteId, FullName ?? ""));
}

/** Whether acts were entered one by one. */
export function isAnyAllowances(this: InvoiceStepContext): boolean {
  // A missing list counts as empty.
  return Boolean(this.currentTreatment.treatmentSingleAllowances?.length);
}

/** It starts on the day and at the hour of the act before it. */
export function getNewSingleTreatmentCare(this: InvoiceStepContext): SingleTreatmentCare {
  const care = toObservable(new SingleTreatmentCare());
  const [ifdCode = AllowanceCode.None, ...otherIfdCodes] = this.getSpecilityIfdCodes();
  // A code is preset only where there is no choice. One code "A" gives "A"; "A" and "B" give None,
  // so that the user has to choose; no code at all gives None through the default above.
  care.IfdCode = otherIfdCodes.length ? AllowanceCode.None : ifdCode;
  // The last of the list, whatever its date; a first act keeps the values of its constructor.
  const previous = this.currentTreatment.treatmentSingleAllowances?.at(-1);
  if (previous) {
    // Dates are mutable, so the new act gets copies: changing its day or hour must not move the
    // previous act.
    care.rdvDate = new Date(previous.rdvDate);
    // A missing hour is passed on as it is, because new Date(null) would turn it into the start of
    // 1970.
    care.Hour = previous.Hour && new Date(previous.Hour);
  }
  // The act isn't part of the prescription yet; adding it is left to the caller.
  return care;
}

/** Whether the qualifier of an act and its excess fee go together. */
export function checkAllowanceExcessAmount(this: InvoiceStepContext, care: TreatmentCare): ModelInputsValidationResult {
  // Each act is held against one of two sets of rules, as the amount means something different for
  // an act outside the nomenclature.
  const problem = care.isHn() ? findHnProblem(care) : findExcessProblem(care);
  return problem ? new ModelInputsValidationResult(...problem) : new ModelInputsValidationResult(true);
}

/**
 * The order counts: the tuple is spread into the constructor of ModelInputsValidationResult.
 */
type Problem = readonly [property: keyof TreatmentCare, message: string, title: string];

const describe = (qualifier: QualifierCode) => `${qualifier} : ${QualifierCodeHelper.toText(qualifier)}`;

/** The excess amount of an act outside the nomenclature is its whole fee. */
function findHnProblem({ CostQualifier, ExcessAmount }: TreatmentCare): Problem | null {
  // No qualifier at all is accepted. A wrong one is reported before the amount is looked at, so an
  // act with both problems shows this one first.
  if (CostQualifier && CostQualifier !== NonRemboursableAMO) {
    return [
      "CostQualifier",
      `Le qualificatif de dépense sélectionné « ${describe(CostQualifier)} » est incompatible avec la prestation « ${AllowanceCode.HN} ».` +
        `\n\nCette prestation n'autorise que le qualificatif « ${describe(NonRemboursableAMO)} ».`,
      "Qualificatif de dépense incompatible",
    ];
  }
  // Zero is refused like null, since nothing else would give the act a fee.
  if (ExcessAmount) return null;
  return [
    "ExcessAmount",
    "Veuillez saisir le <b>montant</b> des honoraires souhaité pour la prestation <b>HN</b>.",
    "Montant des honoraires requis",
  ];
}

/**
 * ExigenceMalade and DeplacementNonPrescrit demand an amount, ActeGratuit forbids one, and other
 * qualifiers pass either way. An amount of 10 is thus refused with ActeGratuit and accepted with
 * ExigenceMalade; 0 gives the opposite results.
 */
function findExcessProblem({ CostQualifier, ExcessAmount }: TreatmentCare): Problem | null {
  if (!ExcessAmount && (CostQualifier === ExigenceMalade || CostQualifier === DeplacementNonPrescrit)) {
    return [
      "CostQualifier",
      `Veuillez saisir le montant du dépassement d'honoraires pour le qualificatif de dépense « ${describe(CostQualifier)} ».`,
      "Montant du dépassement requis",
    ];
  }
  if (!ExcessAmount || CostQualifier !== ActeGratuit) return null;
  return [
    "ExcessAmount",
    "Pour un qualificatif de dépense « Gratuit », le montant du dépassement doit être 0.\n\nVeuillez corriger.",
    "Montant du dépassement erroné",
  ];
}
