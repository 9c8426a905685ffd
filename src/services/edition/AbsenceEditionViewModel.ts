import { Absence } from "../../records/people/patients/Absence.js";
import { EditionViewModel } from "./EditionViewModel.js";
import type { EditionViewModelHandlers } from "./EditionViewModelHandlers.js";

export class AbsenceEditionViewModel extends EditionViewModel<Absence> {
  uiIsEndDateKnown?: boolean;

  constructor(absence: object | null) {
    super(absence, Absence);
  }

  override initialize(handlers?: EditionViewModelHandlers | null): void {
    super.initialize(handlers);
    this.bind("change", ({ field }) => {
      if (field !== "uiIsEndDateKnown") return;
      this.change("uiIsEndDateVisible()");
      if (!this.uiIsEndDateKnown) this.setModel("EndDateTime", null);
    });
  }

  override onPropertyChanged(name: string): void {
    if (name === "Reason") this.change("uiReasonTextVisible()");
  }

  /** A saved absence is opened again to give it its end. */
  uiIsEndDateVisible(): boolean {
    return this.uiIsEndDateKnown === true || !this.model.isNew();
  }

  /** A text that the page hides is cleared, so that it isn't saved unseen. */
  uiReasonTextVisible(): boolean {
    if (this.model._isReasonTextRequired()) return true;
    this.setModel("ReasonText", null);
    return false;
  }

  getTitle(): string {
    return this.model.isNew() ? "Déclarer une absence " : "Finaliser l'absence ";
  }
}
