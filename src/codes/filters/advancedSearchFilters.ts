/*
 * Supplies the choices, each a value with its French label, for the advanced search filters on
 * prescriptions, DSI, prescribers, patients, health professionals and FSE documents. Yes-or-no
 * criteria go through `filter`, which ties the labels to the three indeterminate states; the other
 * lists carry values of their own enums. Each call builds a new list, so changing one does not
 * affect the next.
 */
import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { globals } from "../../shared.js";
import { eFseDreDocumentState } from "./eFseDreDocumentState.js";
import { eFseDreTransmissionState } from "./eFseDreTransmissionState.js";
import { eIndeterminateState } from "./eIndeterminateState.js";
import { ePrescriptionFilterState, PrescriptionFilterStateItem } from "./ePrescriptionFilterState.js";

/** A filter that lets through both kinds, only the one that it names, or only the other. */
const filter = (both: string, checked: string, unchecked: string) => [
  new ValueTextTuple(eIndeterminateState.Indeterminate, both),
  new ValueTextTuple(eIndeterminateState.Checked, checked),
  new ValueTextTuple(eIndeterminateState.Unchecked, unchecked),
];

export const PrescriptionAdvSearchIndeterminateHelper = {
  // The second label goes with Checked and the third with Unchecked, so swapping them would invert
  // the meaning of the choice.
  showLivingDataSource: () => filter("En cours ou terminées", "En cours", "Terminées"),
  toRenewDataSource: () => filter("Renouvelable  ou non", "Renouvelable ", "Non renouvelable"),

  // Unlike the lists made by `filter`, this one has no entry that covers all states.
  prescriptionStateDataSource: () => [
    new PrescriptionFilterStateItem(ePrescriptionFilterState.New, "Nouvelle"),
    new PrescriptionFilterStateItem(ePrescriptionFilterState.Living, "En cours"),
    new PrescriptionFilterStateItem(ePrescriptionFilterState.Archived, "Archivée"),
  ],
};

export const DsiAdvSearchIndeterminateHelper = {
  showSignedStateDataSource: () => filter("Toutes", "Signées", "Brouillons"),
  showGotPrescptionStateDataSource: () => filter("Toutes", "Avec prescription", "Sans prescription"),
};

export const PrescriberAdvSearchIndeterminateHelper = {
  showHadDataSource: () => filter("Tous", "Que HAD / SSIAD", "Hors HAD / SSIAD"),
  // Checked means inactive here, so "Inactif" comes before "Actif".
  showInactiveDataSource: () => filter("Tous", "Inactif", "Actif"),
};

export const PatientAdvSearchIndeterminateHelper = {
  isDeadPatientDataSource: () => filter("Tous", "Décédés", "Actifs"),
};

export const HpAdvSearchIndeterminateHelper = {
  isInactiveHpDataSource: () => filter("Tous", "Inactifs", "Actifs"),

  // The configuration is asked at each call and changes only the words: Checked is labelled
  // "Centre de Soins" or "Titulaires", with the same value.
  showHolderDataSource: () =>
    globals.KelmConfig.isOnlyCentreSanteHps()
      ? filter("Tous", "Centre de Soins", "Salariés")
      : filter("Tous", "Titulaires", "Remplaçants"),
};

export const FseDocumentStateAdvSearchIndeterminateHelper = {
  showTransmissionStateDataSource: () => [
    new ValueTextTuple(eFseDreTransmissionState.All, "Tous les états de transmission"),
    new ValueTextTuple(eFseDreTransmissionState.NotReadyToTransmit, "Pas encore à transmettre"),
    new ValueTextTuple(eFseDreTransmissionState.ToTransmit, "A transmettre"),
    new ValueTextTuple(eFseDreTransmissionState.Transmited, "Transmis"),
  ],

  // All comes last here but first in the transmission list, so find it by its value and not by its
  // position.
  showDocumentStateDataSource: () => [
    new ValueTextTuple(eFseDreDocumentState.MissingDocument, "Document manquant"),
    new ValueTextTuple(eFseDreDocumentState.All, "Tous les états de document"),
  ],
};
