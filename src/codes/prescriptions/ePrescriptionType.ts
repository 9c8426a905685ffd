/*
 * Numbers the kinds of prescription and ties each to its French display text.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

export enum ePrescriptionType {
  Standard = 0,
  RemoteInspection = 1,
  IPA = 2,
}

/**
 * Texts can differ from member names: `RemoteInspection` reads "Téléconsultation".
 */
export const ePrescriptionTypeHelper = enumHelper(
  ePrescriptionType,
  chooseBy("ePrescriptionType", {
    [ePrescriptionType.Standard]: "Standard",
    [ePrescriptionType.RemoteInspection]: "Téléconsultation",
    [ePrescriptionType.IPA]: "Infirmier en pratique avancée",
  }),
);
