/*
 * Distinguishes the ways to open a prescription and translates those that end in a save into the
 * matching saving mode.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { ePrescriptionSavingMode } from "./ePrescriptionSavingMode.js";

/** How a prescription is opened in the wizard. */
export enum ePrescriptionEditingMode {
  CreatePrescription = 1,
  EditPrescription = 2,
  RenewPrescription = 3,
  DuplicatePrescription = 4,
  ViewPrescription = 5,
  StopPrescription = 6,
  /**
   * Extending is 7 here but 14 in `ePrescriptionSavingMode`; the numbers agree for 1 to 4 only, so
   * never cast one enum to the other.
   */
  ExtendPrescription = 7,
}

/**
 * `ViewPrescription` and `StopPrescription` have no entry, so check for them before asking for a
 * saving mode.
 */
export const ePrescriptionEditingModeHelper = {
  /** A prescription that is only viewed or stopped isn't saved. */
  toPrescriptionSavingMode: chooseBy<ePrescriptionEditingMode, ePrescriptionSavingMode>(
    "KelmEnums.ePrescriptionEditingMode",
    {
      [ePrescriptionEditingMode.CreatePrescription]: ePrescriptionSavingMode.CreatePrescription,
      [ePrescriptionEditingMode.EditPrescription]: ePrescriptionSavingMode.EditPrescription,
      [ePrescriptionEditingMode.RenewPrescription]: ePrescriptionSavingMode.RenewPrescription,
      [ePrescriptionEditingMode.DuplicatePrescription]: ePrescriptionSavingMode.DuplicatePrescription,
      [ePrescriptionEditingMode.ExtendPrescription]: ePrescriptionSavingMode.ExtendPrescription,
    },
  ),
};
