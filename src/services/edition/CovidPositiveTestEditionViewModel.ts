/*
 * Supplies the title of a Covid-19 period's form, worded by whether the record is new.
 */
import { PatientPeriodEditionViewModel } from "./PatientPeriodEditionViewModel.js";

export class CovidPositiveTestEditionViewModel extends PatientPeriodEditionViewModel {
  getTitle(): string {
    return this.model.isNew() ? "Déclarer une période Covid-19 positif " : "Période Covid-19 positif ";
  }
}
