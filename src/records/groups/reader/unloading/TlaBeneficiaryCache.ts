/*
 * Carries a card read on a portable reader over to a patient file: creates one, updates one, or
 * drops the row. Choosing a treatment runs onTreatmentChange, which settles linkedPatient, if need
 * be by asking the user to merge duplicates or pick a file. syncWithServer later acts on the
 * treatment and linkedPatient, and reports through its callback. The stored row is deleted only
 * after the patient has been saved, or when deletion is itself the treatment.
 */
import { RiskType, RiskTypeHelper } from "../../../../codes/amo/RiskType.js";
import { TlaCacheTreatment } from "../../../../codes/cards/TlaCacheTreatment.js";
import { NullReferenceException } from "../../../../foundation/exceptions/NullReferenceException.js";
import { toMessageBoxInfo } from "../../../../foundation/exceptions/toMessageBoxInfo.js";
import { single } from "../../../../foundation/lists/elements.js";
import { MessageBoxInfo } from "../../../../foundation/messages/MessageBoxInfo.js";
import { required } from "../../../../foundation/objects/required.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import { engine } from "../../../../shared.js";
import { Cache } from "../../../core/Cache.js";
import type { Patient } from "../../../people/patients/Patient.js";
import { chosenBeneficiary } from "../../../vitale/insured/chosenBeneficiary.js";
import type { VitaleCard } from "../../../vitale/insured/VitaleCard.js";
import type { Group101 } from "../../vitale/Group101.js";
import { askToMerge } from "./askToMerge.js";
import { type SyncCallback, TlaCache } from "./TlaCache.js";
import type { TlaCacheValue } from "./TlaCacheValue.js";
import { unloadingDriver } from "./unloadingDriver.js";

const { Undefined, Delete, Create, Update, Attach } = TlaCacheTreatment;

/** The row of a Vitale card that was read on a round. */
export class TlaBeneficiaryCache extends TlaCache {
  /**
   * Narrows the inherited type without emitting a field, which could otherwise reset what the base
   * constructor stored.
   */
  declare Value: TlaCacheValue<Group101> | null;
  /** The stored patients who match the card; null where there are none. */
  availablePatients: Patient[] | null;
  /**
   * The file that an update writes to. A single match, a choice by the user, a merge or a
   * successful save fills it; Delete and Create clear it.
   */
  linkedPatient: Patient | null;

  /**
   * An empty list is stored as null. One match is linked at once, while two or more leave
   * linkedPatient null until the user decides.
   */
  constructor(patients: Patient[] | null = null) {
    super();
    this.availablePatients = patients?.length ? patients : null;
    this.linkedPatient = patients?.length === 1 ? single(patients) : null;
  }

  override isMultiplePatient(): boolean {
    return (this.availablePatients?.length ?? 0) > 1;
  }

  getMultipleAvailablePatientsDescriptionHtml(): string {
    if (!this.isMultiplePatient()) return "";
    return `<br/>(${this.availablePatients?.length} patients trouvés en base de données)`;
  }

  /**
   * A linked file takes precedence over the card. The group is tested first because readCard
   * throws when the row has no Value.
   */
  getPatientDescription(): string {
    if (this.linkedPatient) return this.linkedPatient.getFullName();
    return this.Value?.group ? chosenBeneficiary(this.readCard()).getFullName() : "Bénéficiaire TLA";
  }

  /** A reader that is short of memory keeps no context. */
  extractContextRiskType(): RiskType {
    return this.Value?.group.G110?.extractRiskType() ?? RiskType.Disease;
  }

  override getDescriptionTemplate(): string {
    const risk = RiskTypeHelper.toText(this.extractContextRiskType(), false);
    const matches = this.getMultipleAvailablePatientsDescriptionHtml();
    return `<div><span><strong>${risk}</strong> - </span>${super.getDescriptionTemplate()}${matches}</div>`;
  }

  /**
   * Update and Undefined leave the link alone, which lets the methods below set either of them
   * without starting another round of questions.
   */
  override onTreatmentChange(): void {
    if (this.treatment === Delete || this.treatment === Create) this.set("linkedPatient", null);
    else if (this.treatment !== Attach) return;
    else if (this.isMultiplePatient()) this.mergeDuplicates();
    else this.selectPatient();
  }

  override syncWithServer(deletesCache: boolean, callback: SyncCallback): void {
    // Both are read once here, so the callbacks below work on the patient who was linked at the
    // start.
    const { treatment, linkedPatient } = this;
    if (treatment === Delete) {
      // Deletion is the treatment itself, so deletesCache plays no part.
      Cache.delete(this, callback);
    } else if (treatment === Create) {
      this.withCard(callback, (card) => this.createPatient(card, deletesCache, callback));
    } else if (treatment === Attach || treatment === Update) {
      // A missing link is thrown to the caller and doesn't go through the callback, unlike a card
      // that can't be read.
      if (!linkedPatient) throw new NullReferenceException("Le patient doit être défini.");
      this.withCard(callback, (card) => this.updatePatient(linkedPatient, card, deletesCache, callback));
    } else {
      // Undefined ends here too: a row without a chosen treatment must not be carried out.
      throw this.unhandledTreatment();
    }
  }

  /** A reader keeps only the beneficiary who was chosen on it. */
  private readCard(): VitaleCard {
    const card = required<TlaBeneficiaryCache, "Value">(this, "Value").group.toVitale();
    card.VitaleBeneficiary = single(card.VitaleBeneficiaries ?? []);
    return card;
  }

  /**
   * Reports a card that can't be read through the callback, and then doesn't run the work.
   */
  private withCard(callback: SyncCallback, work: (card: VitaleCard) => void): void {
    let card: VitaleCard;
    try {
      card = this.readCard();
    } catch (error) {
      callback(toMessageBoxInfo(error), false);
      return;
    }
    // Outside the try on purpose of scope: an error thrown by the work isn't reported as a reading
    // failure, and the callback isn't called a second time for it.
    work(card);
  }

  /**
   * Repeats until at most one file is left. Three files merged into two bring the question up
   * again; once one remains, it is linked and the treatment becomes Update.
   */
  private mergeDuplicates(): void {
    askToMerge(this.availablePatients ?? [], (remaining) => {
      // No list means that the merge was given up, so the row goes back to having no treatment.
      if (!remaining) return this.setTreatmentAndCheckAndLock(Undefined, true);
      // An FSE may have linked the file that is gone.
      if (!remaining.some(({ Id }) => Id === this.linkedPatient?.Id)) this.linkedPatient = null;
      // Must come before the next test, because isMultiplePatient counts this list.
      this.set("availablePatients", remaining);
      // The treatment is still Attach, so this leads back to mergeDuplicates with the shorter
      // list.
      if (this.isMultiplePatient()) return this.onTreatmentChange();
      this.set("linkedPatient", remaining[0] ?? null);
      this.setTreatmentAndCheckAndLock(Update, true);
    });
  }

  private selectPatient(): void {
    unloadingDriver().selectPatientFromList(this.readCard(), (success, patient) => {
      if (success) this.set("linkedPatient", patient);
      else this.set("treatment", Undefined);
    });
  }

  /** The update shows its own failures. */
  private updatePatient(patient: Patient, card: VitaleCard, deletesCache: boolean, callback: SyncCallback): void {
    engine.PatientManager.updatePatient(patient, card, true, (success, saved) => {
      if (!success) return callback(null, false);
      // Set before deleteCache, whose callback may run at once and lead to code that reads the
      // linked patient.
      this.linkedPatient = saved ?? null;
      this.deleteCache(deletesCache, callback);
    });
  }

  /** The row keeps its new patient: if the invoicing that follows is cancelled, a second try must not create another. */
  private createPatient(card: VitaleCard, deletesCache: boolean, callback: SyncCallback): void {
    engine.PatientManager.createPatient(card, true, (success, created) => {
      if (!success) return callback(creationFailure(card), false);
      // A second run then takes the update branch with the patient linked just below. The change
      // event does no harm, as onTreatmentChange ignores Update.
      this.set("treatment", Update);
      this.linkedPatient = created ?? null;
      this.deleteCache(deletesCache, callback);
    });
  }
}

/**
 * The name and number are escaped before they are put into the message.
 */
function creationFailure(card: VitaleCard): MessageBoxInfo {
  const patient = escapeText(`${chosenBeneficiary(card).getFullName()} (${card.getFullSocialSecurityNumber()})`);
  const message = `Une erreur s'est produite lors de la création du patient ${patient}`;
  return new MessageBoxInfo(message, "Erreur lors de l'enregistrement");
}
