/*
 * Drives the popup in which an appointment is created or changed. A kind object, for a patient or
 * a personal appointment, carries the part that differs: initialize picks it for a saved
 * appointment, and the user picks it for a new one. It writes its information into the model only
 * when getFinalizedRdvItem is called, so that call has to come before the instance is saved. The
 * done button works on the acts of the prescriptions selected in that same kind object.
 */
import { MenuPage } from "../../codes/dialogs/MenuPage.js";
import { eRtcDoneState } from "../../codes/planning/eRtcDoneState.js";
import { formatDate } from "../../foundation/dates/formatDate.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { setPropertyValue } from "../../foundation/model/Observable.js";
import { RdvItem } from "../../records/planning/agenda/RdvItem.js";
import type { RdvTreatmentCareItem } from "../../records/planning/agenda/RdvTreatmentCareItem.js";
import { globals } from "../../shared.js";
import type { AgendaComponents, RdvKindViewModel, SchedulerManager } from "./AgendaComponents.js";
import { EditionViewModel } from "./EditionViewModel.js";
import type { EditionViewModelHandlers } from "./EditionViewModelHandlers.js";

const { Unknown, Done, Unaccomplished } = eRtcDoneState;

/**
 * One press moves one step: Unknown, Done, Unaccomplished, then Unknown again. The keys also serve
 * switchDoneState as the list of valid states, so a new state needs an entry here.
 */
const followingState = { [Unknown]: Done, [Done]: Unaccomplished, [Unaccomplished]: Unknown };

const missingDataMessage =
  "<br/>Attention, des données n'ont pas été chargées. <br/><br/>Veuillez recharger la page pour corriger le soucis.";

/**
 * Read at each call rather than at import, so the agenda's components may be loaded after this
 * module.
 */
function agenda(): AgendaComponents {
  const components = globals.kelm?.agenda;
  if (!components) throw new InvalidOperationException("Les composants de l'agenda ne sont pas chargés.");
  return components;
}

/** An act that isn't saved yet has no identifier, and is only itself. */
const isSameAct = (a: RdvTreatmentCareItem, b: RdvTreatmentCareItem) => a === b || (a.Id != null && a.Id === b.Id);

/** The agenda's popup for one appointment. The agenda saves the very instance that it holds, so no copy is edited. */
export class RdvEditionViewModel extends EditionViewModel<RdvItem> {
  schedulerManager?: SchedulerManager;
  hpExecutesLoaded?: boolean;
  zonesLoaded?: boolean;
  ismodeRepetition = false;
  hasChanged = false;
  /** The kind of appointment, once it is known. */
  selectedAction?: RdvKindViewModel;
  possibilities?: RdvKindViewModel[];

  // The button that marks the acts as done.
  rdvDoneState?: eRtcDoneState;
  /**
   * These flags stay undefined until switchDoneState first runs. After it, isCheck and isClose are
   * opposites, and exactly one of the last three is true.
   */
  isCheck?: boolean;
  isClose?: boolean;
  isDone?: boolean;
  isUndone?: boolean;
  isUnknown?: boolean;

  constructor(
    schedulerManager: SchedulerManager,
    rdv: RdvItem,
    hpExecutesLoaded = false,
    zonesLoaded = false,
    ismodeRepetition = false,
  ) {
    super(rdv, RdvItem, true);
    if (!hpExecutesLoaded || !zonesLoaded) {
      showAndCallback(missingDataMessage, "Création/modification de rendez-vous");
      return;
    }
    // Has to follow super(), because the field initializers run just after it and would put
    // ismodeRepetition back to false. When data is missing the return above skips this, and
    // schedulerManager stays undefined.
    Object.assign(this, { schedulerManager, hpExecutesLoaded, zonesLoaded, ismodeRepetition });
  }

  override initialize(handlers?: EditionViewModelHandlers | null): void {
    super.initialize(handlers);
    // A new appointment keeps selectedAction undefined, which is what makes showToggle offer the
    // choice of kind.
    if (this.model.isNew()) return;
    const { RdvPatientViewModel, RdvPersoViewModel } = agenda();
    const kind = this.model.PatientId
      ? new RdvPatientViewModel(this.model, () => this.change(""))
      : new RdvPersoViewModel(this.model);
    this.set("selectedAction", kind);
  }

  getRdvsPossibility(): RdvKindViewModel[] {
    const { RdvPatientViewModel, RdvPersoViewModel } = agenda();
    // Built once, so a kind keeps what it holds when the page asks for the list again. Both work
    // on the same model.
    this.possibilities ??= [new RdvPatientViewModel(this.model), new RdvPersoViewModel(this.model)];
    return this.possibilities;
  }

  showTemplateForEditRdv({ data: kind }: { data: RdvKindViewModel }): void {
    this.setModel("Type", kind.getTypeRdv());
    this.set("selectedAction", kind);
  }

  /** The page binds the patient's link to it. */
  onPatientLinkClicked(): void {}

  getTitle(): string {
    const { start } = this.model;
    return `Rendez-vous du ${start ? formatDate(start, "dd/MM/yyyy à HH:mm") : ""}`;
  }

  showToggle(): boolean {
    return !this.selectedAction;
  }

  uiGetAlertIcons(): string {
    return `<div class="agenda-alertes">${agenda().AlertsHelper.getAllIcons(this.model, MenuPage.None)}</div>`;
  }

  getFinalizedRdvItem(): RdvItem {
    this.selectedAction?.setInformationToRdv(this.model);
    return this.model;
  }

  /**
   * Nothing in this class sets hasChanged; whoever changes the appointment does, and the kind then
   * has the last word.
   */
  needReloadPage(): boolean {
    return this.hasChanged && (this.selectedAction?.needReloadPage() ?? false);
  }

  deleteRdv(rdv: RdvItem): void {
    this.schedulerManager?.scheduler.removeEvent(rdv);
  }

  uiOnDoneStateButtonClicked(): void {
    const state = this.getNewDoneState();
    const prescriptions = this.selectedAction?.selectedPrescriptions ?? [];
    // Prescriptions that share an identifier end up sharing the acts, which would else double at each press.
    const acts = [...new Set(prescriptions.flatMap(({ Actes }) => Actes))];
    for (const act of acts) act.DoneState = state;
    // The page only redraws the acts of a list that it sees written.
    for (const prescription of prescriptions) {
      // Matches by identifier, so each prescription also gets the namesakes of its acts. With acts
      // a, s in one and another instance of s in the other, the lists become a, s, s and s, s.
      // Further presses leave those sizes alone, since the Set above drops repeated instances.
      const ownActs = acts.filter((act) => prescription.Actes.some((own) => isSameAct(own, act)));
      setPropertyValue(prescription, "Actes", ownActs);
    }
    this.set("rdvDoneState", state);
    this.setModel("allActes", acts);
    this.switchDoneState(state);
  }

  getNewDoneState(): eRtcDoneState {
    // A button that was never pressed counts as Unknown, so the first press gives Done, whatever
    // states the acts have.
    return followingState[this.rdvDoneState ?? Unknown];
  }

  switchDoneState(state: eRtcDoneState): void {
    const isCheck = state === Done || state === Unknown;
    this.set("isCheck", isCheck);
    this.set("isClose", !isCheck);
    // A value outside the cycle throws here, before the three flags that name a state are written.
    if (!(state in followingState)) throw new InvalidEnumException("eRtcDoneState", state);
    this.set("isDone", state === Done);
    this.set("isUndone", state === Unaccomplished);
    this.set("isUnknown", state === Unknown);
  }
}
