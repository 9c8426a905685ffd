import { AmcContractType } from "../../../codes/amc/AmcContractType.js";
import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcPecResponseThirdPayingMode } from "../../../codes/amc/AmcPecResponseThirdPayingMode.js";
import { AmcSupportContentType } from "../../../codes/amc/AmcSupportContentType.js";
import { AmcSupportType } from "../../../codes/amc/AmcSupportType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { eAcsTpiFlowType } from "../../../codes/amc/eAcsTpiFlowType.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import type { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import type { BeneficiaryAmoServiceInfos } from "../../amo/BeneficiaryAmoServiceInfos.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import { MutnumClient } from "../../vitale/complementary/MutnumClient.js";
import type { VitaleAmc } from "../../vitale/complementary/VitaleAmc.js";
import type { VitaleMutualGeneric } from "../../vitale/complementary/VitaleMutualGeneric.js";
import { AmcSupportFormula } from "../formulas/AmcSupportFormula.js";
import { requireText } from "../normedFiles/storedCodes.js";
import type { RightsPeriod } from "../rights/RightsPeriod.js";
import { Amc } from "./Amc.js";
import * as cardGroups from "./operations/cardGroups.js";
import * as comparison from "./operations/comparison.js";
import * as content from "./operations/content.js";
import * as conventions from "./operations/conventions.js";
import * as copies from "./operations/copies.js";
import * as defaultFormula from "./operations/defaultFormula.js";
import * as descriptions from "./operations/descriptions.js";
import * as management from "./operations/management.js";
import * as pecResponse from "./operations/pecResponse.js";
import * as rights from "./operations/rights.js";
import * as source from "./operations/source.js";
import * as specificity from "./operations/specificity.js";

const vitaleSupportType = chooseBy<AmcDataType, AmcSupportType>("svEnums.AmcDataType", {
  [AmcDataType.None]: AmcSupportType.None,
  [AmcDataType.Mutual]: AmcSupportType.VitaleMutual,
  [AmcDataType.BeneficiaryAmoServiceAndMutual]: AmcSupportType.VitaleMutual,
  [AmcDataType.Amc]: AmcSupportType.VitaleAmc,
  [AmcDataType.BeneficiaryAmoServiceAndAmc]: AmcSupportType.VitaleAmc,
  [AmcDataType.BeneficiaryAmoService]: AmcSupportType.VitaleBeneficiaryAmoService,
});

const supportType = chooseBy<RightsSupportType, AmcSupportType, [data: AmcDataType]>("svEnums.RightsSupportType", {
  [RightsSupportType.None]: AmcSupportType.None,
  [RightsSupportType.VitaleCard]: vitaleSupportType,
  [RightsSupportType.VitaleADRi]: vitaleSupportType,
  [RightsSupportType.AmcSupportedReference]: AmcSupportType.Attestation,
  [RightsSupportType.SocialSecurityCard]: AmcSupportType.Attestation,
  [RightsSupportType.OrganizationCertificate]: AmcSupportType.Attestation,
  [RightsSupportType.PatientFile]: AmcSupportType.Attestation,
});

/**
 * A beneficiary's complementary insurance: a mutual, an AMC, or a public scheme in their place. Its class says where
 * the data come from. Most questions need the beneficiary's AMO support first: see `setAmoSupport`.
 */
export abstract class AmcSupportBase extends WithOperations(
  MutnumClient(MedicalObject),
  source,
  management,
  content,
  rights,
  specificity,
  comparison,
  conventions,
  pecResponse,
  defaultFormula,
  descriptions,
  copies,
  cardGroups,
) {
  Amc?: Amc | null;
  DataType = AmcDataType.None;
  ContentType = AmcSupportContentType.None;
  /** As the user entered it on an attestation or a patient file; what holds is `getComputedManagementType`. */
  ManagementType = AmcManagementType.None;
  CmuOrAmeType = CmuOrAmeType.Unknown;
  ConventionType: string | null = "";
  SecondaryEndPoint: string | null = "";
  MembershipNumber: string | null = "";
  AssuredIdentification: string | null = "";
  ContractType: string | null = AmcContractType.None;
  RightsPeriodForcing = false;
  RightsPeriodOpened = false;
  RightsPeriodBegin?: Date | null;
  RightsPeriodEnd?: Date | null;
  GuarantiesForcing = false;
  /** Eight letters: see `MutualSupportedGuaranties`. */
  EffectiveGuaranties: string | null = "";
  /** The card's AMC zone packs the criteria of its conventions in this number. */
  VitaleEdi: string | null = "";
  StsSwitchCode: string | null = "";
  ProcessingIndicator: string | null = "";
  // The address of a DRE.
  RoutingCode: string | null = "";
  HostIdentifier: string | null = "";
  DomainName: string | null = "";
  AssociatedServicesType: string | null = "";
  AssociatedServicesContract: string | null = "";
  SelectedConventionCompositeKey: string | null = "";
  VitaleRuf: string | null = "";
  /** The patient showed the mandatory insurer's attestation of CMU-C; missing until the user is asked. */
  AmoCmuAttestation?: boolean | null;
  // The complementary's answer to a coverage request (PEC).
  PecResponsePresentation = false;
  PecResponseByThisAmc = false;
  PecPeriodValid = false;
  PecThirdPayingMode = AmcPecResponseThirdPayingMode.None;
  PecReference: string | null = "";
  AmcSupportFormula?: AmcSupportFormula | null;

  amoSupportSetted = false;
  /** The user chose to go on although the rights are closed, and isn't asked again. */
  continueWithClosedRightsAsked = false;
  /** The version of the formula as it was received. */
  amcSupportFormulaTimeStampDatas?: string | null;
  /** All the periods that the card or ADRi gave; the server only stores one. */
  rightsPeriods?: RightsPeriod[] | null;
  vitaleAmcData?: VitaleMutualGeneric | VitaleAmc | null;

  _rightsSupportType = RightsSupportType.None;
  _amoSupport: AmoSupport | null = null;
  _computedManagementType = AmcManagementType.None;
  /** The flow that an invoice asked for in place of the practice's setting. */
  _desiredAcsTpiFlowType = eAcsTpiFlowType.None;
  private _amcId: string | null = null;
  private _amcCode: string | null = "";
  private _amcSupportFormulaId: string | null = null;
  private _receivedFormulaId: string | null = null;

  get AmcId(): string | null {
    return this.Amc ? this.Amc.Id : this._amcId;
  }

  set AmcId(id: string | null) {
    this._amcId = checkedChildId(id, this.Amc, "Amc");
  }

  get AmcSupportFormulaId(): string | null {
    return this.AmcSupportFormula ? this.AmcSupportFormula.Id : this._amcSupportFormulaId;
  }

  set AmcSupportFormulaId(id: string | null) {
    this._amcSupportFormulaId = checkedChildId(id, this.AmcSupportFormula, "AmcSupportFormula");
  }

  get AmcCode(): string | null {
    return this._amcCode;
  }

  /** Padded like a mutual number; the groups and the conventions pad it further, to 10. */
  set AmcCode(code: string | null) {
    requireText(code);
    this._amcCode = code ? code.padStart(8, "0") : code;
  }

  get RightsSupportType(): RightsSupportType {
    return this._rightsSupportType;
  }

  /** Chooses the screen that edits the support and the request that saves it. */
  get amcSupportType(): AmcSupportType {
    return supportType(this.RightsSupportType, this.DataType);
  }

  /** Null where the support wasn't built from Vitale data, or came from the server, which doesn't keep it. */
  abstract getVitaleDataSource(): eVitaleDataSource | null;

  abstract isBeneficiaryAmoServiceInVitale(): boolean;

  abstract getVitaleBeneficiaryAmoServiceInfos(): BeneficiaryAmoServiceInfos | null;

  /** `amcSupportType` refuses inconsistent data, which must still be able to travel. */
  override _getPropertyNames(): string[] {
    return super._getPropertyNames().filter((name) => name !== "amcSupportType");
  }

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    if (name === "AmcSupportFormula") this.settleFormulaStamps();
    return super._isPropertySerializable(name, bag);
  }

  /** Takes the received source unchecked: the classes that have a source of their own set it again at the end. */
  override ctorMappings(received: { RightsSupportType?: RightsSupportType | null }): CtorMappings {
    this._rightsSupportType = received.RightsSupportType ?? RightsSupportType.None;
    const freeText = new CtorMappingInfoObject(String);
    return {
      ...super.ctorMappings(received),
      Amc: new CtorMappingInfoObject(Amc),
      AmcSupportFormula: new CtorMappingInfoObject(AmcSupportFormula),
      MembershipNumber: freeText,
      AssuredIdentification: freeText,
      PecReference: freeText,
    };
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    // Any other value than `None` and `Unknown` counts as a public scheme.
    this.CmuOrAmeType ??= CmuOrAmeType.Unknown;
    const formula = this.AmcSupportFormula;
    // The copy of a support already knows which `Id` its version came with.
    if (!formula || formula.TimeStampDatas === this.amcSupportFormulaTimeStampDatas) return;
    // Chosen anew under that `Id`, it gets the version when it travels.
    if (!formula.TimeStampDatas && formula.Id === this._receivedFormulaId) return;
    this.amcSupportFormulaTimeStampDatas = formula.TimeStampDatas;
    this._receivedFormulaId = formula.Id;
  }

  /**
   * A formula chosen anew under the stored `Id` replaces the stored one, and needs its version. Under another `Id`
   * it is a new record, which the server would refuse with that version.
   */
  private settleFormulaStamps(): void {
    const formula = this.AmcSupportFormula;
    const version = this.amcSupportFormulaTimeStampDatas;
    if (!formula || version == null) return;
    if (formula.Id === this._receivedFormulaId) {
      formula.TimeStampDatas ??= version;
    } else if (formula.TimeStampDatas === version) {
      formula.TimeStampDatas = null;
      formula.TimeStamp = null;
    }
  }
}

function checkedChildId(id: string | null, child: MedicalObject | null | undefined, childName: string): string | null {
  requireText(id);
  if (!child || child.Id === id) return id;
  throw new InvalidOperationException(
    `Impossible d'affecter un Id à la propriété « ${childName}Id » différent de celui actuellement affecté à l'objet « ${childName} ».`,
  );
}
