import { AmcNormedTableAgreementType } from "../../../codes/amcPhase/AmcNormedTableAgreementType.js";
import {
  AmcNormedTableAttestationUseIndicator,
  AmcNormedTableAttestationUseIndicatorHelper,
} from "../../../codes/amcPhase/AmcNormedTableAttestationUseIndicator.js";
import { AmcNormedTableGroupedType } from "../../../codes/amcPhase/AmcNormedTableGroupedType.js";
import { StsSwitchCode } from "../../../codes/amcPhase/StsSwitchCode.js";
import type { CategoryCode } from "../../../codes/people/professionals/CategoryCode.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import type { InputProblem } from "../../core/InputProblem.js";
import type { SvTrustTransmitter } from "../../flows/SvTrustTransmitter.js";
import { AbsAmcGroupingConvention } from "./AbsAmcGroupingConvention.js";
import { amcCodeLength, signatoryCodeLength, singleManagementSecondaryEndPointLength } from "./AmcHelper.js";
import { checkConvention } from "./conventionChecks.js";

export const AmcConventionProperties = {
  PAPER_ATTESTATION_USE: "PaperAttestationUse",
  OPERATOR_CODE: "OperatorCode",
} as const;

const zeroFilled = (value: string | number | null, width: number) => String(value ?? "").padStart(width, "0");
const blankFilled = (value: string | null, width: number) => (value ?? "").padEnd(width);
const allowedText = (isAllowed: boolean) => (isAllowed ? "acceptée (code 1)" : "refusée (code 0)");
const isFromAttestation = chooseBy<AmcNormedTableAttestationUseIndicator, boolean>(
  "svEnums.AmcNormedTableAttestationUseIndicator",
  {
    [AmcNormedTableAttestationUseIndicator.FromAttestation]: true,
    [AmcNormedTableAttestationUseIndicator.FromConvention]: false,
  },
);

/** A line of the table of conventions: how the complementary part is priced and where it is sent. */
export class AmcConvention extends AbsAmcGroupingConvention {
  /** Helps the professional with the import. */
  MessageForPs: string | null = "";
  ConventionGrouped = AmcNormedTableGroupedType.NotGrouped;
  AgreementType: AmcNormedTableAgreementType | null = null;
  PaperAttestationUse: AmcNormedTableAttestationUseIndicator | null = AmcNormedTableAttestationUseIndicator.None;
  StsDeactivated = false;
  /** A code of `StsSwitchCode` once validated, or empty. */
  StsSwitchCode = "";
  CancellationDreAllowed = false;
  CorrectionDreAllowed = false;
  /** The settlement operator. */
  OperatorCode: string | null = "";
  // The address of a DRE.
  RoutingCode: string | null = "";
  HostIdentifier: string | null = "";
  DomaineName: string | null = "";
  ChoiceConfirmationRequired = false;
  /** As the server sent it. */
  SvTrustTransmitter?: Pick<SvTrustTransmitter, "Name" | "Email"> | null;

  // Set during an invoicing.
  /** The professional accepted to send with this convention's switch code rather than the attestation's. */
  conventionStsSwitchCodeUsingAccepted = false;
  /** The switch code for the STS call, once the convention is validated. */
  validatedStsSwitchCode?: string | null;
  /** The operator of group 1330: this convention's, or else the AMC number that was searched for. */
  ssvGroup1330_OperatorCode?: string | null;

  static replaceAgreementTypeInCompositeKey(key: string, agreementType: AmcNormedTableAgreementType): string {
    return key.slice(0, -1) + agreementType;
  }

  static replaceCategoryCodeInCompositeKey(key: string, category: CategoryCode): string {
    return category + key.slice(1);
  }

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), MessageForPs: new CtorMappingInfoObject(String) };
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    // The server sends null for a convention without a code.
    this.StsSwitchCode ??= "";
  }

  protected _checkOwnInputs(): InputProblem | null {
    return checkConvention(this);
  }

  isThirdPaying(): boolean {
    return this.AgreementType === AmcNormedTableAgreementType.ThirdPaying;
  }

  isOffThirdPaying(): boolean {
    return this.AgreementType === AmcNormedTableAgreementType.OffThirdPaying;
  }

  isGrouped(): boolean {
    return this.ConventionGrouped === AmcNormedTableGroupedType.Grouped;
  }

  isStsActivated(): boolean {
    return !this.StsDeactivated;
  }

  /** Whether a paper attestation gives the SESAM-Vitale values, or else this convention. Refuses one that doesn't say. */
  isAttestationDecisive(): boolean {
    return isFromAttestation(this.PaperAttestationUse);
  }

  isFullDreAddressComponents(): boolean {
    return !this.isRO() && Boolean(this.RoutingCode && this.HostIdentifier && this.DomaineName);
  }

  /** Identifies the convention among all. Invoices and supports store it, so its layout can't change. */
  getCompositeKey(): string {
    return [
      zeroFilled(this.CategoryCode, 1),
      zeroFilled(this.SpecialityCode, 2),
      zeroFilled(this.SignatoryCode, signatoryCodeLength),
      blankFilled(this.ConventionType, 2),
      blankFilled(this.SecondaryEndPoint, singleManagementSecondaryEndPointLength),
      zeroFilled(this.AmcCode, amcCodeLength),
      blankFilled(this.AgreementType, 1),
    ].join("");
  }

  override getFilterValue(): string | null {
    return this.SignatoryName;
  }

  /** Lists find a convention by its signatory's name or code. */
  $$matchFilter(filter: { Value?: string | null }, item: AmcConvention): boolean {
    const typed = filter.Value?.toLowerCase() ?? "";
    return (
      !typed.trim() || [item.SignatoryName, item.SignatoryCode].some((text) => text?.toLowerCase().includes(typed))
    );
  }

  getAgreementTypeText(): string {
    if (this.isThirdPaying()) return "TP";
    return this.isOffThirdPaying() ? "HTP" : "?";
  }

  getConventionGroupedText(): string {
    return this.isGrouped() ? "Groupée" : "";
  }

  getConventionGroupedTextDetail(): string {
    return this.isGrouped() ? `Groupée (code ${this.ConventionGrouped})` : "";
  }

  uiGetStsSwitchText(): string {
    const code = this.StsSwitchCode;
    return code?.trim() ? `${code} - ${StsSwitchCode.toText(code)}` : "";
  }

  getStsStateText(): string {
    return this.StsDeactivated ? "Désactivé" : "Activé";
  }

  getStsStateInfoText(): string {
    const state = this.getStsStateText().toLowerCase();
    const switchText = this.uiGetStsSwitchText();
    return switchText ? `${switchText} (${state})` : state;
  }

  getAddressingStateText(): string {
    if (this.isRO()) return "";
    if (!this.isFullDreAddressComponents()) return "Incomplète";
    return `${this.RoutingCode} / ${this.HostIdentifier} / ${this.DomaineName?.toLowerCase()}`;
  }

  getSvTrustTransmitterText(): string {
    const transmitter = this.SvTrustTransmitter;
    return transmitter ? `${transmitter.Name ?? ""} (${transmitter.Email ?? ""})` : "";
  }

  uiIsSvTrustTransmitterTextVisible(): boolean {
    return this.SvTrustTransmitter != null;
  }

  uiGetAmcInfosText(): string {
    return this.isRO() ? this.getAmcText() : this.getAddressingStateText();
  }

  getPaperAttestationUseText(): string {
    const use = this.PaperAttestationUse ?? AmcNormedTableAttestationUseIndicator.None;
    return AmcNormedTableAttestationUseIndicatorHelper.toText(use);
  }

  getCancellationDreAllowedText(): string {
    return allowedText(this.CancellationDreAllowed);
  }

  getCorrectionDreAllowedText(): string {
    return allowedText(this.CorrectionDreAllowed);
  }
}
