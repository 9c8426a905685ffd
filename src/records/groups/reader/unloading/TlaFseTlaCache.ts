import { TlaCacheTreatment } from "../../../../codes/cards/TlaCacheTreatment.js";
import { chooseBy } from "../../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../../foundation/enums/isOneOf.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import { globals } from "../../../../shared.js";
import { Cache } from "../../../core/Cache.js";
import type { Patient } from "../../../people/patients/Patient.js";
import type { Group72 } from "../Group72.js";
import { FseTlaTranslateState } from "./FseTlaTranslateState.js";
import { importFse } from "./importFse.js";
import { TlaBeneficiaryCache } from "./TlaBeneficiaryCache.js";
import { type SyncCallback, TlaCache } from "./TlaCache.js";
import type { TlaCacheValue } from "./TlaCacheValue.js";
import { unloadingDriver } from "./unloadingDriver.js";

const { Undefined, Delete, Create, Update, Attach, Import, DependOnBeneficiaryTreatment } = TlaCacheTreatment;
const { AlreadyImported, Doublon, ImpossibleCodification, ImportImpossibleCodification } = TlaCacheTreatment;
const { ErrorDuringTranslate, B2IsCorrupt } = TlaCacheTreatment;

/** The treatment that a state imposes, then the others that it offers. */
const treatmentsOfState = chooseBy<FseTlaTranslateState, readonly TlaCacheTreatment[]>("FseTlaTranslateState", {
  [FseTlaTranslateState.None]: [],
  [FseTlaTranslateState.AlreadyImported]: [AlreadyImported],
  [FseTlaTranslateState.Doublon]: [Doublon],
  [FseTlaTranslateState.ImpossibleCodification]: [ImpossibleCodification, ImportImpossibleCodification],
  [FseTlaTranslateState.ErrorDuringTranslate]: [ErrorDuringTranslate],
  [FseTlaTranslateState.B2IsCorrupt]: [B2IsCorrupt],
});

const treatmentAfterBeneficiary = chooseBy<TlaCacheTreatment, TlaCacheTreatment>("KelmEnums.TlaCacheTreatment", {
  [Attach]: Import,
  [Create]: Import,
  [Update]: Import,
  [Delete]: Delete,
  [Undefined]: DependOnBeneficiaryTreatment,
});

const imports = isOneOf(Attach, Create, Import, ImportImpossibleCodification, Doublon);

/** The user hasn't chosen yet, or has given up choosing. */
const isOpen = isOneOf(Undefined, DependOnBeneficiaryTreatment);

const needsNoReaction = isOneOf(
  Undefined,
  Delete,
  Import,
  AlreadyImported,
  Doublon,
  ImpossibleCodification,
  ImportImpossibleCodification,
  ErrorDuringTranslate,
  B2IsCorrupt,
);

/** The row of an FSE that was made on a portable reader. */
export class TlaFseTlaCache extends TlaCache {
  declare Value: TlaCacheValue<Group72> | null;
  translateState: FseTlaTranslateState = FseTlaTranslateState.None;
  /** The row of the card that was read for this FSE. */
  beneficiary: TlaBeneficiaryCache | null = null;
  /** Whom the user has chosen for this FSE alone. */
  attachedPatient: Patient | null = null;
  /** What the beneficiary last asked of this row. */
  private askedTreatment: TlaCacheTreatment | null = null;

  override isMultiplePatient(): boolean {
    return this.beneficiary?.isMultiplePatient() ?? false;
  }

  /** From a state, or from the secured data of the stored invoice that has the same number, if there is one. */
  initTranslateState(stateOrStoredB2: FseTlaTranslateState | string | null | undefined): void {
    if (stateOrStoredB2 == null) return;
    if (typeof stateOrStoredB2 === "number") this.translateState = stateOrStoredB2;
    else if (stateOrStoredB2 === this.Value?.group.P01) this.translateState = FseTlaTranslateState.AlreadyImported;
    else this.translateState = FseTlaTranslateState.Doublon;
  }

  /** What the row offers beside its deletion. */
  getTreatmentAssociatedToDelete(): readonly TlaCacheTreatment[] {
    if (this.translateState !== FseTlaTranslateState.None) return treatmentsOfState(this.translateState);
    if (this.beneficiary?.treatment === Delete) return [];
    return [this.beneficiary?.linkedPatient ? Import : Attach];
  }

  /** Who gets the invoice. Without anybody, the invoice brings its own patient. */
  getPatient(): Patient | null {
    const chosen = this.treatment === Attach ? this.attachedPatient : null;
    return chosen ?? this.beneficiary?.linkedPatient ?? null;
  }

  getInvoiceNumber(): number | null {
    return this.Value?.group.translateResult?.getInvoiceNumber() ?? null;
  }

  /** Only the user overrules the state, through `set`. */
  override setTreatment(treatment: TlaCacheTreatment, raisesEvent = false): void {
    const imposed = treatment === DependOnBeneficiaryTreatment ? undefined : treatmentsOfState(this.translateState)[0];
    super.setTreatment(imposed ?? treatment, raisesEvent);
  }

  /** After a failed translation, the description that the unloading has set is the error. */
  buildDescription(): string {
    const fse = this.Value?.group;
    const translation = fse?.translateResult;
    if (!translation) return this.description;
    const amoCode = escapeText([fse.P05, fse.P06, fse.P07].join(" "));
    return [
      `<strong>${translation.getDescription()}</strong> - ${describePatient(this)}`,
      ...(this.treatment === ImpossibleCodification ? [`Code de l'AMO : <strong>${amoCode}</strong>`] : []),
      escapeText(translation.getInvoiceItemsDescription()),
    ].join("<br/>");
  }

  override getDescriptionTemplate(): string {
    return `<span>${this.buildDescription()}</span>`;
  }

  override syncWithServer(_deletesCache: boolean, callback: SyncCallback): void {
    if (this.treatment === AlreadyImported || this.treatment === Delete) Cache.delete(this, callback);
    else if (imports(this.treatment)) importFse(this, callback);
    else throw this.unhandledTreatment();
  }

  /** Without a beneficiary, the invoice gets a patient made of its own groups. */
  override onTreatmentChange(): void {
    if (this.treatment === Attach) this.selectPatient();
    else if (this.treatment === Create) this.beneficiary = null;
    else if (this.treatment === DependOnBeneficiaryTreatment) this.refreshDescription();
    else if (!needsNoReaction(this.treatment)) throw this.unhandledTreatment();
  }

  getTreatmentDependingUponBeneficiary(beneficiaryTreatment: TlaCacheTreatment): TlaCacheTreatment {
    if (this.translateState === FseTlaTranslateState.ImpossibleCodification) return ImpossibleCodification;
    return treatmentAfterBeneficiary(beneficiaryTreatment);
  }

  override makeStateSync(): void {
    super.makeStateSync();
    const { beneficiary, treatment } = this;
    if (!beneficiary) return;
    beneficiary.bind("change", ({ field }) => {
      if (field === "availablePatients") this.onFilesMerged(beneficiary);
    });
    if (treatment === DependOnBeneficiaryTreatment || treatment === Import) {
      this.askedTreatment = treatment;
      beneficiary.bind("change", ({ field }) => this.onBeneficiaryChange(beneficiary, field));
    } else if (treatment === Undefined && !beneficiary.linkedPatient && !beneficiary.availablePatients) {
      // Nobody to choose from: the import creates the patient.
      this.setTreatmentAndCheckAndLock(Import, true);
    }
  }

  /** The chosen file may be the one that is gone. While several are left, the user has to choose again. */
  private onFilesMerged(beneficiary: TlaBeneficiaryCache): void {
    const chosenId = this.attachedPatient?.Id;
    this.attachedPatient = beneficiary.availablePatients?.find(({ Id }) => Id === chosenId) ?? null;
    if (this.treatment !== Attach || this.attachedPatient || !beneficiary.isMultiplePatient()) return;
    this.set("treatment", Undefined);
    this.refreshDescription();
  }

  private onBeneficiaryChange(beneficiary: TlaBeneficiaryCache, field: string): void {
    const { treatment } = beneficiary;
    if (field === "linkedPatient") {
      this.follow(beneficiary);
      globals.TlaUnloadingPage?.refreshCacheGrid();
    } else if (field === "treatment") {
      if (treatment !== Attach && treatment !== Update) beneficiary.set("linkedPatient", null);
      this.follow(beneficiary);
    } else if (field === "isChecked") {
      const isSettled = treatment !== Undefined && (treatment !== Attach || beneficiary.linkedPatient !== null);
      if (isSettled || !beneficiary.isChecked) this.set("isChecked", beneficiary.isChecked);
    }
  }

  /** The user's own treatment of the FSE stays, also when the beneficiary turns from created to updated. */
  private follow(beneficiary: TlaBeneficiaryCache): void {
    this.refreshDescription();
    // A deletion that the beneficiary didn't ask for needs no beneficiary.
    if (this.treatment === Delete && this.askedTreatment !== Delete) return;
    const asked = this.getTreatmentDependingUponBeneficiary(beneficiary.treatment);
    if (asked === this.askedTreatment && !isOpen(this.treatment)) return;
    this.askedTreatment = asked;
    this.set("treatment", asked);
  }

  private refreshDescription(): void {
    this.set("description", this.buildDescription());
  }

  /** A beneficiary without a treatment takes the chosen patient over; an FSE that came without one gets one for it. */
  private selectPatient(): void {
    const duplicates = this.isMultiplePatient() ? this.beneficiary?.availablePatients : null;
    const among = duplicates ?? this.Value?.group.translateResult?.toVitale() ?? [];
    unloadingDriver().selectPatientFromList(among, (success, patient) => {
      if (success) {
        this.attachedPatient = patient;
        this.beneficiary ??= new TlaBeneficiaryCache();
        if (this.beneficiary.treatment === Undefined) this.beneficiary.linkedPatient = patient;
      } else {
        this.set("treatment", Undefined);
        globals.TlaUnloadingPage?.refreshCacheGrid();
      }
      this.refreshDescription();
    });
  }
}

function describePatient(row: TlaFseTlaCache): string {
  const { beneficiary } = row;
  if (!beneficiary) return "Bénéficiaire TLA";
  const patient = row.getPatient();
  const name = escapeText(patient?.getFullName() ?? beneficiary.getPatientDescription());
  if (beneficiary.treatment === Delete) return `${name}<br/><strong>(données bénéficiaire supprimées)</strong>`;
  if (patient) return name;
  const matches = beneficiary.availablePatients;
  if (matches) return `${name}<br/>(${matches.length} patients trouvés en base de données)`;
  return `${name}<br/><strong>(nouveau patient)</strong>`;
}
