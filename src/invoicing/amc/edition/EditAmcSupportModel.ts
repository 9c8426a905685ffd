/*
 * Validates the form of an attestation and prepares its support for use. validateInputs runs its
 * steps in order: the scheme is confirmed, the attestation's codes are checked, the shared checks
 * of the base class follow, and normalise then rewrites the support. The daxo methods run single
 * checks from the same set of imported functions and end in show, which stores the outcome in
 * modelIVR and displays a failure at once. Both paths read the same amcSupport, so the order
 * matters: normalise changes it and comes last.
 */
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { toValidationResult } from "../../../records/core/InputProblem.js";
import type { Finding, Step, ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { EditAmcSupportModelBase } from "./EditAmcSupportModelBase.js";
import {
  conventionTypeProblem,
  guarantiesProblem,
  identifierProblem,
  managementProblem,
  missingSchemeProblem,
  processingIndicatorProblem,
  stsSwitchCodeProblem,
} from "./validation/attestationChecks.js";
import { attestationTitles as titles } from "./validation/attestationTitles.js";
import { confirmScheme } from "./validation/confirmScheme.js";
import { reportTo, runAndKeep } from "./validation/outcomes.js";
import { reservedNumberRefusal } from "./validation/reservedNumbers.js";

const codes = [
  "AmcCode",
  "Mutnum",
  "ConventionType",
  "SecondaryEndPoint",
  "MembershipNumber",
  "AssuredIdentification",
  "ContractType",
  "StsSwitchCode",
  "RoutingCode",
  "HostIdentifier",
  "EffectiveGuaranties",
] as const;

/** The form of an attestation that the user keys in, for a prescription or for the patient's file. */
export class EditAmcSupportModel extends EditAmcSupportModelBase {
  static readonly incorrectMutualNumberMessageTitle = titles.incorrectMutualNumberMessageTitle;
  static readonly incorrectManagementTypeMessageTitle = titles.incorrectManagementTypeMessageTitle;
  static readonly mutnumAsAmcCodeForbiddenMessageTitle = titles.mutnumAsAmcCodeForbiddenMessageTitle;
  static readonly incompatibleManagementTypeWithAmeMessageTitle = titles.incompatibleManagementTypeWithAmeMessageTitle;
  static readonly ameComplementaryIsInvalidDuringAmcSupportValidation =
    titles.ameComplementaryIsInvalidDuringAmcSupportValidation;
  static readonly ameComplementaryIsInvalidDuringInvoicing = titles.ameComplementaryIsInvalidDuringInvoicing;
  static readonly amcRightNotOpened = titles.amcRightNotOpened;

  /** A failure whose box asks a question is followed, after the answer, by one without a box. */
  override validateInputs(onValidated: ValidateCallback): void {
    // Runs once the question about a reserved number is answered. The answer may have changed the
    // scheme, so the page's choices are brought into line before the caller hears of the failure.
    const onAnswered = () => {
      this.followScheme();
      this.modelIVR = new ModelInputsValidationResult(false);
      onValidated(this.modelIVR);
    };
    // Each step gets a report function to hand its outcome to, so a step may wait for a message
    // box before the next one depends on it.
    const steps: Step[] = [
      (report) => confirmScheme(this, reportTo(report)),
      (report) => report(this.checkAttestation(onAnswered)),
      (report) => this.validateSharedInputs(onValidated, report),
      (report) => {
        // Comes after every check, so the checks see the codes as they were typed.
        this.normalise();
        report(new ModelInputsValidationResult(true));
      },
    ];
    runAndKeep(this, steps, onValidated);
  }

  // One check each, for a host that validates field by field. They show their failure themselves.

  daxoValidateEffectivesGuaranties(): boolean {
    return this.show(toValidationResult(guarantiesProblem(this)));
  }

  daxoValidateProcessingIndicatorCode(): boolean {
    return this.show(toValidationResult(processingIndicatorProblem(this.amcSupport)));
  }

  daxoValidateStsSwitchCode(): boolean {
    return this.show(toValidationResult(stsSwitchCodeProblem(this.amcSupport)));
  }

  daxoValidateOrganismIdentifier(): boolean {
    return this.show(toValidationResult(identifierProblem(this.amcSupport)));
  }

  daxoValidateConsistency(): boolean {
    return this.show(reservedNumberRefusal(this.amcSupport));
  }

  daxoValidateGestionAndCmuAme(): boolean {
    // The same two checks in the same order as at the start of checkAttestation, so both paths
    // name the same problem first. Change them together.
    return this.show(toValidationResult(managementProblem(this.amcSupport) ?? missingSchemeProblem(this)));
  }

  private show(finding: Finding): boolean {
    // No finding counts as a success, so modelIVR is replaced on each call and an earlier failure
    // doesn't linger.
    const result = finding ?? new ModelInputsValidationResult(true);
    this.modelIVR = result;
    if (!result.success) result.showInvalidMsgBox();
    return result.success;
  }

  private checkAttestation(onAnswered: () => void): ModelInputsValidationResult {
    const support = this.amcSupport;
    // Management and scheme come first, and a problem there returns before the reserved number can
    // raise its question.
    const schemeProblem = managementProblem(support) ?? missingSchemeProblem(this);
    if (schemeProblem) return toValidationResult(schemeProblem);
    // The first check that finds something wins, and ?? leaves the later ones uncalled. With a bad
    // identifier and a bad STS code, only the identifier is reported.
    return (
      reservedNumberRefusal(support, onAnswered) ??
      toValidationResult(
        identifierProblem(support) ??
          stsSwitchCodeProblem(support) ??
          processingIndicatorProblem(support) ??
          conventionTypeProblem(support),
      )
    );
  }

  private normalise(): void {
    const support = this.amcSupport;
    for (const name of codes) {
      const code = support[name];
      // An empty or absent code stays as it is; "ab1" becomes "AB1".
      if (code) support[name] = code.toUpperCase();
    }
    // Comes after the loop, so in single management the guaranties ticked in the form replace the
    // upper-cased ones. In other managements the support keeps its own.
    if (support.ManagementType === AmcManagementType.Single) {
      support.EffectiveGuaranties = this.effectiveGuarantiesModel.getEffectiveGuaranties();
    }
    // What the support holds and how it is managed now follow the entry.
    support.setAmoSupport(support.getAmoSupport());
  }
}
