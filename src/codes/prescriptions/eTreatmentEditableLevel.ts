/** How far a treatment may still be changed. The host sends it and may know further levels. */
export enum eTreatmentEditableLevel {
  FullEditable = 0,
  Invoiced = 1,
}
