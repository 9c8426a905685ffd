import { AmcSupportAction } from "../../../codes/amc/AmcSupportAction.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { InvoiceStepModeHelper } from "../../../codes/prescriptions/InvoiceStepMode.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { isEquals } from "../../../foundation/objects/Objects.js";
import { getInstanceOf } from "../../../foundation/objects/Type.js";
import * as AmcSupportManager from "../../../invoicing/amc/AmcSupportManager.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { AmcSupportFromVitaleCard } from "../../../records/amc/support/AmcSupportFromVitaleCard.js";
import { ownCopyIfAnswered } from "../../../records/amc/support/ownCopyIfAnswered.js";
import { PatientAmcSupport } from "../../../records/amc/support/PatientAmcSupport.js";
import { PrescriptionAmcSupport } from "../../../records/amc/support/PrescriptionAmcSupport.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { makeOwn } from "../../../records/core/sharedSupports.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import type { Step, ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { failure, runSteps, silentFailure, success } from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";
import { isOutsideSesamVitale } from "../../validation/isOutsideSesamVitale.js";
import { AmcSupportModelBase } from "./AmcSupportModelBase.js";
import { isSource, requireChoice } from "./choices.js";

const { SelectVitaleADRiAmc, SelectVitaleCardAmc, SelectAttestationAmo, SelectPatientFileAmc } = AmcSupportAction;
const { EditPrescriptionAmcSupport, IgnoreAmcSupport } = AmcSupportAction;

type Support = AmcSupportBase | null | undefined;

/** What a web page changes in place. */
interface EditedAttestation {
  attestation: AmcSupportBase;
  /** A copy from before the changes. */
  given: AmcSupportBase;
  /** What it was made from, and in which version. Missing once another choice was accepted. */
  source?: AmcSupportBase | null;
  version?: string | null;
}

/** The choice of where the complementary of a prescription or of an invoice comes from. It writes on neither. */
export abstract class SelectAmcSupportActionModel extends AmcSupportModelBase {
  static readonly properties = { amcSupportAction: "amcSupportAction" } as const;

  amcSupportAction: AmcSupportAction | null = null;
  /** What the last successful validation accepted. */
  amcSupport: AmcSupportBase | null = null;
  amoSupport: AmoSupport | null;
  patient: Patient | null;
  secureType: SecureType | null;
  /** Of the stored records that an attestation may be typed over, as they are when the step begins. */
  private readonly storedPayers: ReadonlyMap<string | null, string>;
  private edited: EditedAttestation | null = null;

  constructor(
    context: InvoiceStepContext,
    public pi: Prescription | Invoice,
  ) {
    super(context.invoiceStepMode);
    this.amoSupport = pi.AmoSupport ?? null;
    this.patient = pi.Patient ?? null;
    this.secureType = pi.SecureType;
    const known = [pi.AmcSupport, pi.Patient?.AttestationAmcSupport, pi.Patient?.VitaleAmcSupport];
    const stored = known.flatMap((support) => (support && !support.isNew() ? [support] : []));
    this.storedPayers = new Map(stored.map((support) => [support.Id, support.getPayerKey()]));
  }

  /** Null for an invoice. */
  abstract getPrescription(): Prescription | null;

  /** Whether the choices are shown at all. */
  abstract uiIsAmcVisible(): boolean;

  abstract isReadonly(): boolean;

  /** Writes the accepted support on the prescription or the invoice. */
  abstract transfertAfterValidation(): void;

  uiGetSelectVitaleADRiAmcRadioLabel(): string {
    return `Sélectionner la complémentaire retournée par ${globals.KelmConfig.adriServiceNameWithArticle}`;
  }

  uiIsSelectVitaleADRiAmcVisible(): boolean {
    if (this.amcSupportAction === SelectVitaleADRiAmc) return true;
    if (!SecureTypeHelper.isElectronicInvoicing(this.secureType)) return false;
    return this.getPrescription()?.ADRiAmcSupport?.isComplementary() ?? false;
  }

  /** The rights service knows better than the card, and the degraded mode doesn't use the card at all. */
  uiIsSelectVitaleCardAmcVisible(): boolean {
    if (!SecureTypeHelper.isSecureInvoicing(this.secureType)) return false;
    if (this.amcSupportAction === SelectVitaleCardAmc) return true;
    return !this.uiIsSelectVitaleADRiAmcVisible() && (this.patient?.isComplementaryInVitale() ?? false);
  }

  uiIsSelectAttestationAmoVisible(): boolean {
    if (!this._isAttestationBeneficiaryAmoServiceCode()) return false;
    return this.amoSupport?.toBeneficiaryAmoServiceInfos().isMutualInBeneficiaryAmoServiceWorkable() ?? false;
  }

  /** The attestation that the editor starts from. */
  getPrescriptionAmcSupport(): AmcSupportBase {
    const own = this.pi.AmcSupport ?? null;
    const version = own?.TimeStampDatas;
    const { edited } = this;
    // Each field of a page may ask for it. After a save, a correction of the former version wouldn't reach the file.
    const isCurrent = own === edited?.attestation || (own === edited?.source && version === edited.version);
    if (edited && isCurrent) return edited.attestation;
    // A page edits what it is given, and the patient's file or other invoices may hold the same support.
    const support = own && isAttestation(own.RightsSupportType) ? copyOf(own) : newAttestation();
    // The attestation of the AMO may show a service that stands for a complementary.
    support.setAmoSupport(this.pi.AmoSupport ?? null);
    const attestation = toObservable(support);
    if (globals.KelmConfig.isInHtml) this.edited = { attestation, given: copyOf(attestation), source: own, version };
    return attestation;
  }

  isSavingInputsWithoutValidationAllowed(): boolean {
    return false;
  }

  saveInputsWithoutValidation(): never {
    throw new NotImplementedException();
  }

  override validateInputs(callback: ValidateCallback): void {
    if (this.amcSupportAction === EditPrescriptionAmcSupport) this.takeEdited();
    const refusal = this._refuseChoice();
    const check = (support: Support) => this.checkSupport(support ?? null, callback);
    if (refusal) callback(refusal);
    else if (this.amcSupportAction === SelectVitaleADRiAmc)
      this.findADRiSupport(check, () => callback(silentFailure()));
    else check(this.getChosenSupport());
  }

  protected _isAttestationBeneficiaryAmoServiceCode(): boolean {
    return this.amoSupport?.isBeneficiaryAmoService() ?? false;
  }

  /** A page may also put an attestation on the prescription or the invoice itself, or show one that stays as it was. */
  private takeEdited(): void {
    const { edited, pi } = this;
    const held = pi.AmcSupport ?? null;
    if (!edited || held === edited.attestation) return;
    const { attestation, given, source } = edited;
    if (held !== source && held !== this.amcSupport) this.edited = null;
    // What is observable is never equal to anything else.
    else if (!isEquals(copyOf(attestation), given)) {
      Object.assign(pi, { AmcSupport: attestation, AmcSupportId: attestation.Id });
    }
  }

  /** The next form starts from the accepted choice. One that stays on show only counts once it is typed in again. */
  private dropEdited(): void {
    if (this.edited) this.edited = { attestation: this.edited.attestation, given: copyOf(this.edited.attestation) };
  }

  /** A prescription that is only saved can leave the choice for later. */
  protected _refuseChoice(): InputsValidationResult | null {
    const action = this.amcSupportAction;
    if (action === EditPrescriptionAmcSupport && !this.pi.AmcSupport) {
      return failure(
        "amcSupportAction",
        "Veuillez saisir <strong>l'attestation papier</strong> présentée par le patient ou <strong>ignorez</strong> la complémentaire.",
        "Attestation Papier non saisie",
      );
    }
    const isDue = !isOutsideSesamVitale(this.pi) && InvoiceStepModeHelper.isInvoicing(this.invoiceStepMode);
    return isDue && !isSource(action) && action !== IgnoreAmcSupport
      ? requireChoice("Sélectionnez la provenance des données de la complémentaire ou ignorez la complémentaire.")
      : null;
  }

  /** A stored prescription that is edited without a new request keeps the complementary of the former one. */
  private findADRiSupport(onFound: (support: Support) => void, onFailed: () => void): void {
    const { patient, amcSupport } = this;
    const known = this.getPrescription()?.ADRiAmcSupport;
    if (known) onFound(ownCopyIfAnswered(known));
    else if (patient?.isADRiQueryResult()) {
      AmcSupportManager.buildAmcSupportFromVitaleADRi(patient, true, (isBuilt, built) =>
        isBuilt ? onFound(ownCopyIfAnswered(built)) : onFailed(),
      );
    } else onFound(amcSupport?.isVitaleADRiAmcSupport() ? ownCopyIfAnswered(amcSupport) : null);
  }

  protected getChosenSupport(): Support {
    const action = this.amcSupportAction;
    if (action === SelectVitaleCardAmc) return ownCopyIfAnswered(this.patient?.VitaleAmcSupport);
    if (action === SelectPatientFileAmc) return ownCopyIfAnswered(this.patient?.AttestationAmcSupport);
    if (action === EditPrescriptionAmcSupport) return this.pi.AmcSupport;
    if (action !== SelectAttestationAmo || !this._isAttestationBeneficiaryAmoServiceCode()) return null;
    // A new record at each pass would count as another complementary.
    return (this.getPrescription()?.amcSupportAction === action && this.pi.AmcSupport) || newAttestation();
  }

  private checkSupport(chosen: AmcSupportBase | null, callback: ValidateCallback): void {
    // The run's other invoices may hold the patient's support too.
    const support = chosen && !this.getPrescription() ? chosen.withAmoSupport(this.amoSupport) : chosen;
    runSteps(support ? this.prepareChecks(support) : [], (result) => {
      if (result.success) {
        this.amcSupport = support;
        if (this.amcSupportAction !== EditPrescriptionAmcSupport) this.dropEdited();
        else if (support) this.separateOtherPayer(support);
      }
      callback(result);
    });
  }

  /** Other prescriptions may name the record that it was typed over. A correction of the same payer is for them too. */
  private separateOtherPayer(typed: AmcSupportBase): void {
    const { storedPayers, patient } = this;
    const onFile = patient?.AttestationAmcSupport;
    const isOfFile = typed instanceof PatientAmcSupport && typed.Id === onFile?.Id;
    // The file's was saved since, and the server would refuse what was typed over its former version.
    const isOutdated = isOfFile && !typed.isNew() && typed.TimeStampDatas !== onFile.TimeStampDatas;
    const isOverStored = !typed.isNew() || storedPayers.has(typed.Id);
    const isOfOther = isOverStored && storedPayers.get(typed.Id) !== typed.getPayerKey();
    if (isOutdated || isOfOther) makeOwn(typed);
    // The file's own record is saved with the correction. A web page may go on to type another payer over this one.
    else if (patient && isOfFile) patient.AttestationAmcSupport = toObservable(copyOf(typed));
  }

  private prepareChecks(support: AmcSupportBase): Step[] {
    const isCardsOwn = support instanceof AmcSupportFromVitaleCard && support.isVitaleCardAmcSupport();
    if (isCardsOwn && SecureTypeHelper.isSecureInvoicing(this.secureType)) {
      support.setVitaleBeneficiaryAmoService(this.patient?.VitaleAmcSupport);
    }
    support.setAmoSupport(this.amoSupport);
    const validator = this._getAmcSupportInputsValidator();
    const prescription = this.getPrescription();
    return [
      (report) =>
        report(prescription ? validator.validateADRiAmcSupportCompatibility(support, prescription) : success()),
      (report) => validator.validateRights(support, prescription, report),
      (report) => validator.validateAttestationRequirement(support, prescription, report),
    ];
  }
}

const isAttestation = isOneOf(RightsSupportType.OrganizationCertificate, RightsSupportType.PatientFile);

const copyOf = <Support extends AmcSupportBase>(support: Support): Support =>
  buildWithProperties(support, getInstanceOf(support));

/** Its identifier tells later whether the support has changed. */
const newAttestation = (): AmcSupportBase => Object.assign(new PrescriptionAmcSupport(), { Id: Guid.newGuid() });
