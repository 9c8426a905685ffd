import { toObservable } from "../../foundation/model/Observable.js";
import type { ObservableObject } from "../../platform/ObservableObject.js";
import { engine } from "../../shared.js";
import { AbsenceEditionViewModel } from "./AbsenceEditionViewModel.js";
import { CovidPositiveTestEditionViewModel } from "./CovidPositiveTestEditionViewModel.js";
import { NgapEditionViewModel } from "./NgapEditionViewModel.js";
import { PrescriberEditionViewModel } from "./PrescriberEditionViewModel.js";
import { SvTrustTransmitterEditionViewModel } from "./SvTrustTransmitterEditionViewModel.js";

const builders = new Map<string, (record: object | null) => ObservableObject>([
  ["Hp", (record) => new engine.HpEditionViewModel(record)],
  ["Absence", (record) => new AbsenceEditionViewModel(record)],
  ["CovidPositiveTest", (record) => new CovidPositiveTestEditionViewModel(record)],
  ["Prescriber", (record) => new PrescriberEditionViewModel(record)],
  ["Ngap", (record) => new NgapEditionViewModel(record)],
  ["SvTrustTransmitter", (record) => new SvTrustTransmitterEditionViewModel(record)],
]);

/** Chooses what edits a record by the server's controller that owns it. */
export class VqaEditionModelFactory {
  /** A record without a view model is edited as an observable copy, or itself where it is observable already. */
  buildEditionModel(controllerName: string, record: object | null): ObservableObject {
    return builders.get(controllerName)?.(record) ?? (record ? toObservable(record) : toObservable());
  }
}

export const EditionModelFactory = new VqaEditionModelFactory();
