/*
 * Enters the chosen AMC support action and, for a paper attestation, the support that goes with
 * it. The action goes into the model first; then, for EditPrescriptionAmcSupport alone,
 * buildAttestation makes a support from the options, and it is entered into model.pi along with
 * its Id. The management type decides which half of the attestation options is used.
 */
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcSupportAction } from "../../../codes/amc/AmcSupportAction.js";
import type { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { PrescriptionAmcSupport } from "../../../records/amc/support/PrescriptionAmcSupport.js";
import type { SelectPrescriptionAmcSupportActionModel } from "../../../wizard/steps/amc/SelectPrescriptionAmcSupportActionModel.js";
import { enter, enterSilently } from "../enter.js";
import { StepMockerBaseG, type UpdateCallback } from "../StepMockerBaseG.js";

/**
 * Only managementType is required. Options that belong to the other kind of management are
 * ignored: with Single, a routingCode never reaches the support.
 */
interface AttestationOptions {
  cmuOrAmeType?: CmuOrAmeType;
  managementType: AmcManagementType;
  amcCode?: string | null;
  rightsPeriodOpened?: boolean;
  rightsPeriodBegin?: Date | null;
  rightsPeriodEnd?: Date | null;
  stsSwitchCode?: string | null;
  processingIndicator?: string | null;
  // With single management.
  mutnum?: string | null;
  effectiveGuaranties?: string | null;
  // With separate management.
  conventionType?: string | null;
  secondaryEndPoint?: string | null;
  membershipNumber?: string | null;
  assuredIdentification?: string | null;
  routingCode?: string | null;
  hostIdentifier?: string | null;
  domainName?: string | null;
}

interface Options {
  amcSupportAction: AmcSupportAction;
  /** The paper attestation of `EditPrescriptionAmcSupport`. From any other source the step takes the support itself. */
  attestationAmcOptions?: AttestationOptions | null;
}

export class SelectAmcSupportActionMocker extends StepMockerBaseG<SelectPrescriptionAmcSupportActionModel, Options> {
  getStep(): InvoiceStep {
    return InvoiceStep.SelectAmcSupportAction;
  }

  updateModel(model: SelectPrescriptionAmcSupportActionModel, report: UpdateCallback): void {
    const { amcSupportAction, attestationAmcOptions } = this.options;
    enter(model, { amcSupportAction });
    if (amcSupportAction === AmcSupportAction.EditPrescriptionAmcSupport) {
      // Without attestation options, the support and its Id are both entered as null, so that the
      // Id never points to a support that isn't there.
      const attestation = attestationAmcOptions ? buildAttestation(attestationAmcOptions) : null;
      enter(model.pi, { AmcSupport: attestation, AmcSupportId: attestation?.Id ?? null });
    }
    report(null);
  }
}

/**
 * Enters what both kinds of management share, then what belongs to the one chosen. A type that is
 * neither Single nor Separate throws, and updateModel then ends before it reports.
 */
function buildAttestation(options: AttestationOptions): PrescriptionAmcSupport {
  const support = enterSilently(new PrescriptionAmcSupport(), {
    CmuOrAmeType: options.cmuOrAmeType,
    ManagementType: options.managementType,
    AmcCode: options.amcCode,
    RightsPeriodOpened: options.rightsPeriodOpened,
    RightsPeriodBegin: options.rightsPeriodBegin,
    RightsPeriodEnd: options.rightsPeriodEnd,
    StsSwitchCode: options.stsSwitchCode,
    ProcessingIndicator: options.processingIndicator,
  });
  if (options.managementType === AmcManagementType.Single) {
    support.setOriginalMutnum(options.mutnum);
    const EffectiveGuaranties = options.effectiveGuaranties;
    // Single management fixes the convention type to "RO" and empties the secondary end point,
    // whatever the options say about them.
    return enterSilently(support, { EffectiveGuaranties, ConventionType: "RO", SecondaryEndPoint: "" });
  }
  if (options.managementType !== AmcManagementType.Separate) {
    throw new InvalidEnumException("svEnums.AmcManagementType", options.managementType);
  }
  // Missing texts become empty strings here, whereas the shared fields above are handed over as
  // they come, undefined included.
  return enterSilently(support, {
    ConventionType: options.conventionType ?? "",
    SecondaryEndPoint: options.secondaryEndPoint ?? "",
    MembershipNumber: options.membershipNumber ?? "",
    AssuredIdentification: options.assuredIdentification ?? "",
    RoutingCode: options.routingCode ?? "",
    HostIdentifier: options.hostIdentifier ?? "",
    DomainName: options.domainName ?? "",
  });
}
